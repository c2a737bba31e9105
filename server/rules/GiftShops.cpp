// Shops with a few goods for those who recharge: by VIP level every week, and by the recharges of the day.
#include <algorithm>

#include "server/Gifts.h"
#include "server/Welfare.h"
#include "staticdata/StaticMgr.h"

namespace {
/// What was bought counts until the next week, or day.
void forget(Player& player) {
    auto& mine = player.my<PlayerGiftShops>();
    const int week = firstDayOfWeek(), day = today();
    if (std::exchange(mine.Week, week) != week) mine.Vip.clear();
    if (std::exchange(mine.Day, day) != day) mine.Daily.clear();
}

/// Older worlds kept a log for each of the two shops, of what players bought for themselves.
void moveOldLogs(Player& player) {
    const auto move = [&](auto& log, GiftShop shop) {
        for (const auto& entry : std::exchange(log, {})) {
            const LoggedGift gift{static_cast<int>(shop), entry.GoodsId, player.id, entry.Dt};
            player.my<PlayerGifts>().Given.push_back(gift);
            player.my<PlayerGifts>().Received.push_back(gift);
        }
    };
    move(player.my<PlayerGiftShops>().VipLog, GiftShop::Vip);
    move(player.my<PlayerGiftShops>().DailyLog, GiftShop::RechargeDaily);
}

/// For a row of the VIP gifts or of the daily ones.
template <class Row, class Count>
int buy(Player& player, GiftShop shop, const Row* row, bool allowed, std::vector<Count>& counts, int key,
        int receiver) {
    if (!row) return Error::not_for_sale;
    if (!allowed) return Error::conditions;
    if (const int error = checkReceiver(player, receiver)) return error;
    if (const int error = player.checkPass(key)) return error;
    auto count = std::ranges::find(counts, row->id, &Count::GoodsId);
    if ((count == counts.end() ? 0 : count->Num) >= row->limit) return Error::done_already;
    const int64_t price = row->price;
    if (const int error = player.pay(row->currency == 0   ? Price{.tokens = price}
                                     : row->currency == 1 ? Price{.crystals = price}
                                                          : Price{.gems = price})) {
        return error;
    }
    if (count == counts.end()) count = counts.insert(count, {.GoodsId = row->id});
    ++count->Num;
    deliverGift(player, receiver, shop, row->id, row->award,
                shop == GiftShop::Vip ? AWARD_SOURCE_VIPWEEKAWARD : AWARD_SOURCE_DAILYGEM);
    return 0;
}

template <class Rows>
auto find(const Rows* rows, int id) {
    const auto row = std::ranges::find_if(rows->m_vec, [=](const auto* row) { return row->id == id; });
    return row == rows->m_vec.end() ? nullptr : *row;
}

int scoreOfToday(Player& player) { return rechargedSince(player, startOfDay(today())); }

/// The goods change every week; the table has so many weeks.
int goodsOfWeek() {
    int weeks = 1;
    for (const auto* row : StaticMgr::GetRechargeDailyShopKv()->m_vec)
        weeks = std::max(weeks, row->id / 1000);
    return firstDayOfWeek() / 7 % weeks + 1;
}
}  // namespace

void addGiftShopsRules(Rules& rules) {
    rules.daily(forget);
    rules.onReturn(moveOldLogs);
    addGiftLogs<CGVipGiftGiveInfoReq, CGVipGiftGetInfoReq>(rules, GiftShop::Vip);
    addGiftLogs<CGRechargeDailyGiftGiveInfoReq, CGRechargeDailyGiftGetInfoReq>(rules,
                                                                               GiftShop::RechargeDaily);
    rules.on<CGVipGiftNumReq>([](Player& player, const CGVipGiftNumReq&, CGVipGiftNumRes& reply) {
        const auto& mine = player.my<PlayerGiftShops>();
        reply = {.Week = mine.Week, .List = mine.Vip};
    });
    rules.on<CGVipGiftBuyReq>([](Player& player, const CGVipGiftBuyReq& request, CGVipGiftBuyRes& reply) {
        const auto* row = find(StaticMgr::GetVipGiftKv(), request.GoodsId);
        auto& mine = player.my<PlayerGiftShops>();
        reply.Week = mine.Week;
        reply.Res = buy(player, GiftShop::Vip, row, row && recharges(player).VipLv >= row->vipLevel, mine.Vip,
                        request.KeyCode, request.ToPlayer);
    });
    rules.on<CGRechargeDailyBuyNumReq>(
        [](Player& player, const CGRechargeDailyBuyNumReq&, CGRechargeDailyBuyNumRes& reply) {
            reply = {.Score = scoreOfToday(player),
                     .BuyEndTm = startOfDay(today() + 1),
                     .Week = goodsOfWeek(),
                     .List = player.my<PlayerGiftShops>().Daily};
        });
    rules.on<CGRechargeDailyGiftBuyReq>([](Player& player, const CGRechargeDailyGiftBuyReq& request) {
        if (request.GoodsId / 1000 != goodsOfWeek())
            return Error::week_changed;  // the client asks again what there is
        const auto* row = find(StaticMgr::GetRechargeDailyShopKv(), request.GoodsId);
        auto& mine = player.my<PlayerGiftShops>();
        const bool allowed =
            row && scoreOfToday(player) >= row->score && (row->sendable || !request.ToPlayer);
        return buy(player, GiftShop::RechargeDaily, row, allowed, mine.Daily, request.KeyCode,
                   request.ToPlayer);
    });
}
