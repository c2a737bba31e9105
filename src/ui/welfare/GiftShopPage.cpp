#include "ui/welfare/GiftShopPage.h"

#include <algorithm>
#include <array>

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "panel/GiftLogPanel.h"
#include "panel/GiftSendPanel.h"
#include "panel/RulePanel.h"
#include "player/Panels.h"
#include "text/GamePlayer.h"
#include "text/GiftSendPanel.h"
#include "text/GiftShopCellRenderer.h"
#include "text/WelfareMainPanel.h"
#include "ui/welfare/GiftSendPanel.h"

namespace {

constexpr int kWeeklyLimitRules = 43, kVipRules = 29, kDailyRules = 30;

namespace text = texts::WelfareMainPanel;
namespace cell = texts::GiftShopCellRenderer;
namespace sending = texts::GiftSendPanel;

/// By a row's currency; one that isn't known has no words.
using Prices = std::array<Phrase<'d'>, 3>;
std::string priceIn(const Prices& words, int currency, int price) {
    return currency >= 0 && currency < std::ssize(words) ? words[currency](price) : "";
}

}  // namespace

GiftShopPage::GiftShopPage(int log, int rules) : Board(static_cast<Node*>(this)) {
    goods_ = giftShelf(*this);
    button({500, 69}, "guide_uip.png", "", [rules] { panel::RulePanel::open({.rule = rules}); });
    button({588, 69}, Look::Blue, text::log(), [log] { panel::GiftLogPanel::open({.shop = log}); });
}

template <class Row>
Gift GiftShopPage::gift(const Row& row, bool allowed, const std::string& condition) {
    const int id = row.id;
    const std::string price = priceIn({cell::tokens, cell::crystals, cell::gems}, row.currency, row.price);
    const std::string asPresent =
        row.price < 1 ? ""
                      : priceIn({sending::tokens, sending::crystals, sending::gems}, row.currency, row.price);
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
                [present = panel::GiftSendPanel{.name = row.name,
                                                .price = asPresent,
                                                .send = weakly(
                                                    this, [=, this](int receiver) { buy(id, receiver); })}] {
                    panel::GiftSendPanel::open(present);
                },
            .allowed = allowed};
}

// --- For VIPs

VipShopPage::VipShopPage() : GiftShopPage(GIFTLOG_TYPE_VIP, kVipRules) {
    level_ = line({200, 83}, "VIP:0", 260, {});
    recharged_ = line({200, 60}, text::noWeekRecharge(), 260, {});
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
              weakly(this, [=, this](const CGVipGiftBuyRes& reply) {
                  if (std::exchange(week_, reply.Week) != reply.Week) bought_.clear();
                  ++bought_[goods];
                  refresh();
              }));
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
        if (roundOfGoods(row->id) != state_.Week) continue;
        gifts.push_back(gift(*row, open && state_.Score >= row->score, cell::needsTodayScore(row->score)));
        if (row->sendable != 1) gifts.back().send = {};
    }
    goods_->SetDataCurPage(gifts);
}

void DailyShopPage::buy(int goods, int receiver) {
    RequestRoad::Ask how;
    how.onError = [askAgain = weakly(this, [this] { ask(); })](int code) mutable {
        if (code != Error::week_changed) return hub().ShowError(code);
        askAgain();
        ui::tell(texts::GamePlayer::buysChanged());
    };
    hub().ask(CGRechargeDailyGiftBuyReq{.GoodsId = goods, .ToPlayer = receiver},
              weakly(this,
                     [=, this](const CGRechargeDailyGiftBuyRes&) {
                         ++bought_[goods];
                         refresh();
                     }),
              std::move(how));
}
