#include "ui/shop/LotteryPanel.h"

#include "panel/LotteryRulePanel.h"
#include "text/LotteryPanel.h"

namespace {

namespace text = texts::LotteryPanel;

std::string moneyName(int money) {
    switch (money) {
        case LotteryData::Tokens:
            return text::tokens();
        case LotteryData::Crystals:
            return text::crystals();
        case LotteryData::Gems:
            return text::gems();
        default:
            return text::tickets();
    }
}

void askToDraw(int draws, Phrase<'d', 's'> question) {
    const auto priced = [=] {
        const auto& terms = hub().lottery.GetLir();
        return terms ? question(int64_t{terms->Cost} * draws, moneyName(terms->OpenType)) : "";
    };
    ui::askPrice(priced, [draws] { hub().ReqLotteryRun(draws); });
}

}  // namespace

void LotteryPanel::build() {
    frame(text::title(), {.inner = ""});
    picture({480, 300}, "pic/award_bg.jpg");
    award_ = label({480, 138}, "", {.size = 20, .color = kRed, .font = FN_HAIBAO});
    price_ = line({756, 138}, "", 130, {.size = 18, .align = Align::Right, .font = FN_HAIBAO});
    today_ = label({609, 69}, "", {.size = 14, .box = {160, 60}, .color = kRed});

    const Button narrow{.scale = 0.95f};
    button({240, 69}, Look::Blue, text::drawOnce(), [] { askToDraw(1, text::askDrawOnce); }, narrow);
    button({355, 69}, Look::Blue, text::drawTen(), [] { askToDraw(10, text::askDrawTen); }, narrow);
    button({470, 69}, Look::Blue, text::drawHundred(), [] { askToDraw(100, text::askDrawHundred); }, narrow);
    button({738, 69}, Look::Blue, text::rules(), [] { panel::LotteryRulePanel::open(); }, {.scale = 0.85f});
    refreshOn({Change::Lottery, Change::Player});
}

void LotteryPanel::refresh() {
    today_->setVisible(hub().lottery.isRunning(hub().GetSvrTm()));
    today_->SetString(text::drawnToday(hub().info.LotteryToday));
    const auto& terms = hub().lottery.GetLir();
    if (terms) price_->SetString(text::price(terms->Cost, moneyName(terms->OpenType)));
    const int won = terms ? terms->LastAwardGroupID : InvalidID;
    award_->SetString(won < 0 ? " " : SystemAnnounceData::FixParam(fmt("agid:%d", won)));
}

/// A draw has no wait box for its first ten seconds: the buttons rest instead, until nobody waits for it.
void LotteryPanel::update(float seconds) {
    GameDialog::update(seconds);
    const bool idle = !hub().pending<CGLotteryRunReq>();
    if (menu()->isEnabled() != idle) menu()->setEnabled(idle);
}
