#include "ui/shop/LotteryPanel.h"

#include <algorithm>

#include "foundation/Errors.h"
#include "text/LotteryPanel.h"

namespace {

constexpr int kMostCounted = 20000;
constexpr int kShownAsWell = 3;  // a result code

namespace text = texts::LotteryPanel;

/// What a draw is paid with.
struct Money {
    Phrase<> name = text::tickets;
    int owned = 0;
    int missing = 0;  // the error; 0: nothing can be drawn
};
Money moneyOf(int openType) {
    const auto& me = g_pGamePlayer->info;
    switch (openType) {
        case 1:
            return {text::tokens, me.Token, Error::tokens};
        case 2:
            return {text::crystals, me.Crystal, Error::crystals};
        case 3:
            return {text::gems, me.Rmb, Error::gems};
        default:
            return {};
    }
}

void show(const CGLotteryRunRes& result, int draws) {
    GamePlayer& hub = *g_pGamePlayer;
    hub.lottery.curLrr = result;
    hub.info.LotteryToday = std::min(hub.info.LotteryToday + draws, kMostCounted);
    hub.changes.report(Change::Lottery);
    for (const int sound : {SND_VICTORY, SND_LEVEL_UP}) SoundFactory::SharedSoundFactory().PlaySound(sound);
}

void run(int draws) {
    const auto& lottery = g_pGamePlayer->lottery.GetLir();
    const Money money = moneyOf(lottery ? lottery->OpenType : 0);
    if (!money.missing) return;
    if (money.owned < int64_t{lottery->Cost} * draws) return g_pGamePlayer->ShowError(money.missing);
    g_pGamePlayer->ask(CGLotteryRunReq{.Context = draws},
                       [draws](const CGLotteryRunRes& result) { show(result, draws); },
                       {.wait = kNoWaitBox, .texts = {{kShownAsWell, kNoError}}});
}

void ask(Phrase<'d', 's'> question, int draws) {
    const auto& lottery = g_pGamePlayer->lottery.GetLir();
    if (!lottery) return;
    ui::ask(question(int64_t{lottery->Cost} * draws, moneyOf(lottery->OpenType).name()),
            [draws] { run(draws); });
}

}  // namespace

void LotteryPanel::build() {
    frame(text::title(), {.inner = ""});
    picture({480, 300}, "pic/award_bg.jpg");
    award_ = label({480, 138}, "", {.size = 20, .color = {255, 0, 0}, .font = FN_HAIBAO});
    today_ = label({609, 69}, "", {.size = 14, .box = {160, 60}, .color = {255, 0, 0}});
    button({240, 69}, Look::Blue, text::drawOnce(), [] { ask(text::askDrawOnce, 1); }, {.scale = 0.95f});
    button({355, 69}, Look::Blue, text::drawTen(), [] { ask(text::askDrawTen, 10); }, {.scale = 0.95f});
    button({470, 69}, Look::Blue, text::drawHundred(), [] { ask(text::askDrawHundred, 100); },
           {.scale = 0.95f});
    button({738, 69}, Look::Blue, text::rules(), [] { panels().open(Panel::LotteryRulePanel); },
           {.scale = 0.85f});
    refreshOn({Change::Lottery, Change::Player});
}

void LotteryPanel::update(float seconds) {
    GameDialog::update(seconds);
    const bool draws = hub().pending<CGLotteryRunReq>();
    if (menu()->isEnabled() == draws) menu()->setEnabled(!draws);
}

void LotteryPanel::refresh() {
    const auto& lottery = hub().lottery.GetLir();
    const auto now = static_cast<double>(hub().GetSvrTm());
    today_->setVisible(lottery && lottery->StartTm < now && now < lottery->EndTm);
    today_->SetString(text::drawnToday(hub().info.LotteryToday));
    const auto& drawn = hub().lottery.curLrr;
    const int award = drawn ? drawn->AwardGroupId : lottery ? lottery->LastAwardGroupID : InvalidID;
    award_->SetString(award < 0 ? " " : SystemAnnounceData::FixParam("agid:" + std::to_string(award)));
}
