#include "ui/welfare/GiftShopPage.h"

#include <algorithm>

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "player/Panels.h"
#include "text/GamePlayer.h"
#include "text/GiftSendPanel.h"
#include "text/GiftShopCellRenderer.h"
#include "text/WelfareMainPanel.h"
#include "ui/welfare/GiftCard.h"
#include "ui/welfare/GiftSendPanel.h"

namespace {

constexpr int kWeeklyLimitRules = 43, kVipRules = 29, kDailyRules = 30;

namespace text = texts::WelfareMainPanel;
namespace cell = texts::GiftShopCellRenderer;
namespace sending = texts::GiftSendPanel;

template <class List>
std::map<int, int> counted(const List& list) {
    std::map<int, int> counts;
    for (const auto& one : list) counts[one.GoodsId] = one.Num;
    return counts;
}

}  // namespace

GiftShopPage::GiftShopPage(int log, int rules) : Board(static_cast<Node*>(this)) {
    auto* sheet = put(make<Popup>("shuxing.png"), {}, 50);
    goods_ = pagedList(
        {480, 292}, 2, 2, {268, 147}, [sheet] { return make<GiftCard>(sheet); },
        {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 119}, .drawEmptyCells = true});
    button({500, 68}, "guide_uip.png", "", [rules] { panels().open(Panel::RulePanel, rules); });
    button({588, 66}, Look::Blue, text::log(), [log] { panels().open(Panel::GiftLogPanel, log); });
}

template <class Row>
Gift GiftShopPage::gift(const Row& row, bool allowed, const std::string& condition) {
    const int id = row.id;
    static constexpr Phrase<'d'> kPrices[] = {cell::tokens, cell::crystals, cell::gems};
    static constexpr Phrase<'d'> kPresentPrices[] = {sending::tokens, sending::crystals, sending::gems};
    const int money = std::clamp(row.currency, 0, 2);
    const std::string price = kPrices[money](row.price);
    const std::string question = cell::askBuy(row.name, cell::price(price));
    const auto known = bought_.find(id);
    return {.award = row.award,
            .picture = row.picture,
            .name = row.name,
            .condition = condition,
            .price = price,
            .left = row.limit - (known == bought_.end() ? 0 : known->second),
            .buy = [=, this] { ui::askGuarded(question, weakly(this, [=, this] { buy(id, 0); })); },
            .send =
                [present = Present{row.name, kPresentPrices[money](row.price),
                                   weakly(this, [=, this](int receiver) { buy(id, receiver); })}] {
                    panels().open(Panel::GiftSendPanel, present);
                },
            .allowed = allowed};
}

// --- For VIPs

VipShopPage::VipShopPage() : GiftShopPage(GIFTLOG_TYPE_VIP, kVipRules) {
    level_ = line({200, 80}, "VIP:0", 260, {});
    recharged_ = line({200, 54}, text::noWeekRecharge(), 260, {});
}

void VipShopPage::ask() {
    hub().ReqTotalNumAndVip();
    hub().ask(CGVipGiftNumReq{}, weakly(this, [this](const CGVipGiftNumRes& reply) {
                  week_ = reply.Week;
                  bought_ = counted(reply.List);
                  refresh();
              }));
}

void VipShopPage::refresh() {
    const CGTotalNumAndVipNotice mine = hub().totalAndVip.value_or(CGTotalNumAndVipNotice{});
    const StaticVipBean* next = StaticMgr::GetVip(mine.VipLv + 1);
    level_->SetString(
        next ? fmt("VIP:%d (%d/%d)", mine.VipLv, static_cast<int64_t>(mine.TotalNum), next->total)
             : text::highestVip(mine.VipLv));
    const auto* rule = StaticMgr::GetActiveRules(kWeeklyLimitRules);
    const int most = rule ? std::atoi(rule->text.c_str()) : 0;
    recharged_->SetString(text::weekRecharge(std::min(most, mine.WeekNum), most));

    std::vector<Gift> gifts;
    for (const StaticVipGiftBean* row : StaticMgr::GetVipGiftKv()->m_vec)
        gifts.push_back(gift(*row, mine.VipLv >= row->vipLevel, "VIP" + std::to_string(row->vipLevel)));
    goods_->SetDataCurPage(gifts);
}

void VipShopPage::buy(int goods, int receiver) {
    hub().ask(CGVipGiftBuyReq{.GoodsId = goods, .ToPlayer = receiver},
              weakly(this,
                     [=, this](const CGVipGiftBuyRes& reply) {
                         if (std::exchange(week_, reply.Week) != reply.Week) bought_.clear();
                         ++bought_[goods];
                         refresh();
                     }),
              {.pass = true});
}

// --- For the recharges of the day

DailyShopPage::DailyShopPage() : GiftShopPage(GIFTLOG_TYPE_RECHARGEDAILY, kDailyRules) {
    score_ = line({200, 66}, "", 260, {});
}

void DailyShopPage::ask() {
    hub().ask(CGRechargeDailyBuyNumReq{}, weakly(this, [this](const CGRechargeDailyBuyNumRes& reply) {
                  state_ = reply;
                  bought_ = counted(reply.List);
                  refresh();
              }));
}

void DailyShopPage::refresh() {
    score_->SetString(text::todayScore(Func::formatToE(state_.Score)));
    const bool open = static_cast<double>(hub().GetSvrTm()) < state_.BuyEndTm;
    std::vector<Gift> gifts;
    for (const StaticRechargeDailyShopBean* row : StaticMgr::GetRechargeDailyShopKv()->m_vec) {
        if (row->id / 1000 != state_.Week) continue;
        gifts.push_back(gift(*row, open && state_.Score >= row->score, cell::needsTodayScore(row->score)));
        if (row->sendable != 1) gifts.back().send = {};
    }
    goods_->SetDataCurPage(gifts);
}

void DailyShopPage::buy(int goods, int receiver) {
    RequestRoad::Ask how{.pass = true};
    how.onError = weakly(this, [this](int code) {
        if (code != Error::week_changed) return hub().ShowError(code);
        ask();
        ui::tell(texts::GamePlayer::buysChanged());
    });
    hub().ask(CGRechargeDailyGiftBuyReq{.GoodsId = goods, .ToPlayer = receiver},
              weakly(this,
                     [=, this](const CGRechargeDailyGiftBuyRes&) {
                         ++bought_[goods];
                         refresh();
                     }),
              std::move(how));
}
