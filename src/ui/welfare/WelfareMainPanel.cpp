#include "ui/welfare/WelfareMainPanel.h"

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "panel/BuyGoldPanel.h"
#include "panel/WelfareMainPanel.h"
#include "scenes/SceneTrain.h"
#include "staticdata/FuncFormulas.h"
#include "text/WelfareMainPanel.h"
#include "ui/main/AwardTipsListUI.h"
#include "ui/shop/PriceTag.h"
#include "ui/welfare/GiftShopPage.h"

namespace {

constexpr int kFirstRechargeRules = 44;

namespace text = texts::WelfareMainPanel;

// --- The seven days

struct Day {
    Phrase<'s'> text;  // with the amount; none: the award's name
    Vec2 at, mark;
};
constexpr Day kDays[] = {
    {text::gold, {320, 378}, {340, 415}}, {text::tokens, {502, 378}, {522, 415}},
    {{}, {668, 300}, {712, 325}},         {text::crystals, {320, 288}, {340, 325}},
    {text::gems, {502, 288}, {522, 325}}, {text::tokens, {270, 156}, {270, 123}},
    {{}, {650, 235}, {460, 235}},
};

void showTrain(Board& on, const StaticTrainBean& train) {
    const int seats = Func::getPersionSit(&train) + Func::getCargoSit(&train);
    const std::string figures[] = {text::weight(train.weight), text::distance(train.range),
                                   text::speed(train.speed), text::power(train.power), text::seats(seats)};
    float y = 208;
    for (int i = 0; i < 5; ++i, y -= 22) on.line({360, y}, figures[i], 130, {.size = 18});
    on.put(SceneTrain::icon(train.id, {290, 110}), {625, 148}, 5);
}

void showAward(Board& on, const Day& day, const StaticAwardBean& award) {
    const StaticTrainBean* train =
        award.itemType == BagType_Train ? StaticMgr::GetTrain(award.item) : nullptr;
    const StaticPartBean* part = award.itemType == BagType_Part ? StaticMgr::GetPart(award.item) : nullptr;
    const std::string name = day.text ? day.text(award.mostAmount)
                             : train  ? train->name
                             : part   ? part->name
                                      : "";
    on.label(day.at, name, {.size = 20, .font = FN_HAIBAO, .fit = day.text ? 100.f : 170.f});
    if (train) showTrain(on, *train);
}

void signMissedDay() {
    if (hub().info.Rmb >= Func::kMissedDayGems) return hub().ReqSevenDaysGetAward(1);
    hub().ShowError(Error::gems);
    panel::WelfareMainPanel::close();
}

void showSignIn(Board& on) {
    on.picture({480, 280}, "pic/sign_bg.png");
    on.line({195, 62}, text::signInHint(), 215, {.size = 18});
    on.line({406, 62}, text::makeUpPrice(), 130, {.size = 18});
    on.picture({496, 62}, "56baoshi.png", {.z = 5, .fit = {26, 26}});
    auto* missed =
        on.button({600, 69}, Look::Blue, text::makeUp(), [] { ui::ask(text::askMakeUp(), signMissedDay); });
    auto* today = on.button({715, 69}, Look::Blue, text::tabSignIn(), [] { hub().ReqSevenDaysGetAward(0); });
    const auto& state = hub().sevenDays;
    missed->setEnabled(state && state->NotSignNum);
    today->setEnabled(state && state->SignNum + state->NotSignNum != state->CurDay);
    const auto* days = state ? StaticMgr::GetSevenDaysVec(state->Round) : nullptr;
    if (!days) return;
    for (const StaticSevenDaysBean* row : days->m_vec) {
        const int day = row->day;
        const StaticAwardBean* award = firstAward(row->award);
        if (day < 1 || day > static_cast<int>(std::size(kDays)) || !award) continue;
        showAward(on, kDays[day - 1], *award);
        if (day <= state->SignNum) on.picture(kDays[day - 1].mark, "invest_get.png", {.z = 15});
    }
}

// --- The cards

struct Card {
    float x;
    const char* picture;
    int commodity, type;
    Phrase<'s'> until;
    double CGMonthAndWeekCardNotice::*end, CGMonthAndWeekCardNotice::*next;
};
constexpr Card kCards[] = {
    {350, "pic/month_card.png", 250, 0, text::monthCardUntil, &CGMonthAndWeekCardNotice::EndTm,
     &CGMonthAndWeekCardNotice::GetTm},
    {620, "pic/week_card.png", 251, 1, text::weekCardUntil, &CGMonthAndWeekCardNotice::WEndTm,
     &CGMonthAndWeekCardNotice::WGetTm},
};

void showCards(Board& on) {
    const CGMonthAndWeekCardNotice mine = hub().cards.value_or(CGMonthAndWeekCardNotice{});
    const auto now = static_cast<double>(hub().GetSvrTm());
    for (const Card& card : kCards) {
        on.picture({card.x, 276}, card.picture, {.scale = 0.94f});
        on.button({card.x - 52, 140}, "openstation_place_btn.png", text::buy(),
                  [id = card.commodity] { hub().ReqThirdBuyTip(id); }, {.scale = 0.85f});
        priceTag(on, {card.x, 83}, card.commodity);
        const bool valid = mine.*card.end > now;
        on.button({card.x + 58, 140}, "jiashuui_b", text::take(),
                  [type = card.type] { hub().ReqGetMonthAndWeekAward(type); }, {.scale = 0.9f})
            ->setEnabled(valid && mine.*card.next <= now);
        if (valid)
            on.label({card.x, 59}, card.until(Func::FmtDtD(static_cast<int64_t>(mine.*card.end))),
                     {.size = 18, .fit = 250});
    }
}

// --- The first recharge

void showFirstRecharge(Board& on) {
    on.picture({342, 276}, "pic/first_recharge.png", {.scale = 0.95f});
    const auto* award = StaticMgr::GetActiveRules(kFirstRechargeRules);
    float y = 370;
    for (const std::string& words : {text::firstRechargeLine1(), text::firstRechargeLine2(),
                                     text::firstRechargeAwards(), award ? award->text : ""}) {
        on.label({625, y}, words, {.size = 24, .fit = 250});
        y -= 38;
    }
}

enum Tab { SignIn, Vip, Daily, Cards, FirstRecharge };

void toRecharge() {
    panel::WelfareMainPanel::close();
    panel::BuyGoldPanel::open({.page = BG_PANEL_TYPE_GEM});
}

}  // namespace

void WelfareMainPanel::open() {
    hub().ReqTotalNumAndVip();
    OnShow();
    ask();
}

void WelfareMainPanel::build() {
    tabbedFrame(text::title());
    tabs_ = tabs({{{245, 477}, text::tabSignIn()},
                  {{340, 477}, "VIP"},
                  {{435, 477}, text::tabDailyGems()},
                  {{530, 477}, text::tabCards()},
                  {{625, 477}, text::tabFirstRecharge()}},
                 [this](int) {
                     ask();
                     refresh();
                 });
    vipShop_ = put(make<VipShopPage>(), {}, 5);
    dailyShop_ = put(make<DailyShopPage>(), {}, 5);
    content_ = page().node();
    recharge_ = button({715, 69}, Look::Blue, text::recharge(), toRecharge);
    refreshOn({Change::Welfare, Change::Player});
}

GiftShopPage* WelfareMainPanel::shop() const {
    return tabs_->current() == Vip ? vipShop_ : tabs_->current() == Daily ? dailyShop_ : nullptr;
}

void WelfareMainPanel::ask() {
    switch (tabs_->current()) {
        case SignIn:
            return hub().ReqSevenDays();
        case Cards:
            return hub().ReqMonthAndWeekCard();
        case FirstRecharge:
            return hub().ReqTotalNumAndVip();
        default:
            return shop()->ask();
    }
}

void WelfareMainPanel::refresh() {
    const bool recharged = hub().totalAndVip && hub().totalAndVip->TotalNum > 0;
    tabs_->children()[FirstRecharge]->setVisible(!recharged);
    if (recharged && tabs_->current() == FirstRecharge) tabs_->show(SignIn);

    const int tab = tabs_->current();
    for (GiftShopPage* page : {vipShop_, dailyShop_}) page->setVisible(page == shop());
    recharge_->setVisible(shop() || tab == FirstRecharge);
    content_->removeAll();
    if (shop()) return shop()->refresh();
    Board on(content_);
    tab == SignIn ? showSignIn(on) : tab == Cards ? showCards(on) : showFirstRecharge(on);
}
