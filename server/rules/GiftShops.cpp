// Shops with a few goods for those who recharge: by VIP level every week, by the recharges of the day, and
// now and then for the score that every gem recharged has brought.
#include "server/records/GiftShops.h"

#include <algorithm>

#include "server/Gifts.h"
#include "server/Welfare.h"
#include "server/World.h"
#include "staticdata/StaticMgr.h"

namespace {
/// What was bought counts until the next week, or day.
void forget(Player& player) {
    auto& mine = player.my<PlayerGiftShops>();
    const int week = firstDayOfWeek(), day = today();
    if (std::exchange(mine.Week, week) != week) mine.Vip.clear();
    if (std::exchange(mine.Day, day) != day) mine.Daily.clear();
}

/// For a row of the VIP gifts or of the daily ones.
template <class Row, class Count>
int buy(Player& player, GiftShop shop, const Row* row, bool allowed, std::vector<Count>& counts,
        int receiver) {
    if (!row) return Error::not_for_sale;
    if (!allowed) return Error::conditions;
    if (const int error = checkReceiver(player, receiver)) return error;
    if (timesBought(counts, row->id) >= row->limit) return Error::sold_out;
    const int64_t price = row->price;
    if (const int error = player.pay(row->currency == 0   ? Price{.tokens = price}
                                     : row->currency == 1 ? Price{.crystals = price}
                                                          : Price{.gems = price})) {
        return error;
    }
    ++timesBought(counts, row->id);
    deliverGift(player, receiver, shop, {row->id, row->award, row->name},
                shop == GiftShop::Vip ? AWARD_SOURCE_VIPWEEKAWARD : AWARD_SOURCE_DAILYGEM);
    return 0;
}

int scoreOfToday(Player& player) { return rechargedSince(player, startOfDay(today())); }

constexpr int kIdsOfARound = 1000;

/// The goods change with every turn of the calendar; the table has so many rounds of them.
template <class Table>
int roundOf(const Table* goods, int turn) {
    int rounds = 1;
    for (const auto* row : goods->m_vec) rounds = std::max(rounds, row->id / kIdsOfARound);
    return turn % rounds + 1;
}
int goodsOfWeek() { return roundOf(StaticMgr::GetRechargeDailyShopKv(), calendar::week.number()); }

// --- The recharge shop

constexpr int kOtherRound = 2;  // the client takes the new round from the refusal

PlayerRechargeShop& rechargeShopOf(Player& player) {
    auto& mine = player.my<PlayerRechargeShop>();
    const int round = calendar::rechargeRound.number();
    if (std::exchange(mine.Round, round) != round) mine.Bought.clear();
    return mine;
}
int rechargeRound() { return roundOf(StaticMgr::GetRechargeShopKv(), calendar::rechargeRound.number()); }
int rechargeScore(Player& player) { return rechargedSince(player, 0) - rechargeShopOf(player).Spent; }

template <class Reply>
void describeRound(Player& player, Reply& reply) {
    reply.Score = rechargeScore(player);
    reply.Round = rechargeRound();
    const Cycle& ending = calendar::rechargeShop.isOpen() ? calendar::rechargeRound : calendar::rechargeShop;
    reply.CurRoundEndTm = ending.end(ending.number());
}

void showRechargeShop(Player& player, const CGRechargeShopReq&, CGRechargeShopRes& reply) {
    describeRound(player, reply);
    reply.List = rechargeShopOf(player).Bought;
    // With the zeros: a client keeps its counts, and the same goods come round again.
    for (const auto* row : StaticMgr::GetRechargeShopKv()->m_vec)
        if (row->id / kIdsOfARound == reply.Round) timesBought(reply.List, row->id);
}

int exchange(Player& player, const CGRechargeGiftBuyReq& request) {
    const auto* row = goodsIn(StaticMgr::GetRechargeShopKv()->m_vec, request.GoodsId);
    if (!calendar::rechargeShop.isOpen()) return Error::closed;
    if (!row) return Error::not_for_sale;
    if (row->id / kIdsOfARound != rechargeRound()) return kOtherRound;
    if (const int error = checkReceiver(player, request.ToPlayer)) return error;
    PlayerRechargeShop& mine = rechargeShopOf(player);
    if (timesBought(mine.Bought, row->id) >= row->limit) return Error::sold_out;
    if (rechargeScore(player) < row->price) return Error::score;
    ++timesBought(mine.Bought, row->id);
    mine.Spent += row->price;
    deliverGift(player, request.ToPlayer, GiftShop::Recharge, {row->id, row->award, row->name},
                AWARD_SOURCE_RechargeShop);
    return 0;
}

/// Out of the others' logs, and out of the news that waits for them.
void leaveGifts(Player& player) {
    const auto isOfPlayer = [&](const LoggedGift& gift) { return gift.Other == player.id; };
    for (Player* other : player.world().players()) {
        for (auto log : {&PlayerGifts::Given, &PlayerGifts::Received})
            if (std::ranges::any_of(other->peek<PlayerGifts>().*log, isOfPlayer))
                std::erase_if(other->my<PlayerGifts>().*log, isOfPlayer);
        other->forgetNewsOf(player.name());
    }
}
}  // namespace

void addGiftShopsRules(Rules& rules) {
    rules.daily(forget);
    rules.onFarewell(leaveGifts);
    addGiftLogs<CGVipGiftGiveInfoReq, CGVipGiftGetInfoReq>(rules, GiftShop::Vip);
    addGiftLogs<CGRechargeDailyGiftGiveInfoReq, CGRechargeDailyGiftGetInfoReq>(rules,
                                                                               GiftShop::RechargeDaily);
    addGiftLogs<CGRechargeGiftGiveInfoReq, CGRechargeGiftGetInfoReq>(rules, GiftShop::Recharge);
    rules.on<CGRechargeShopReq>(showRechargeShop);
    rules.on<CGRechargeGiftBuyReq>(
        [](Player& player, const CGRechargeGiftBuyReq& request, CGRechargeGiftBuyRes& reply) {
            reply.Res = exchange(player, request);
            describeRound(player, reply);
        });
    rules.on<CGVipGiftNumReq>([](Player& player, const CGVipGiftNumReq&, CGVipGiftNumRes& reply) {
        const auto& mine = player.my<PlayerGiftShops>();
        reply = {.Week = mine.Week, .List = mine.Vip};
    });
    rules.on<CGVipGiftBuyReq>([](Player& player, const CGVipGiftBuyReq& request, CGVipGiftBuyRes& reply) {
        const auto* row = goodsIn(StaticMgr::GetVipGiftKv()->m_vec, request.GoodsId);
        auto& mine = player.my<PlayerGiftShops>();
        reply.Week = mine.Week;
        reply.Res = buy(player, GiftShop::Vip, row, row && recharges(player).VipLv >= row->vipLevel, mine.Vip,
                        request.ToPlayer);
    });
    rules.on<CGRechargeDailyBuyNumReq>(
        [](Player& player, const CGRechargeDailyBuyNumReq&, CGRechargeDailyBuyNumRes& reply) {
            reply = {.Score = scoreOfToday(player),
                     .BuyEndTm = startOfDay(today() + 1),
                     .Week = goodsOfWeek(),
                     .List = player.my<PlayerGiftShops>().Daily};
        });
    rules.on<CGRechargeDailyGiftBuyReq>([](Player& player, const CGRechargeDailyGiftBuyReq& request) {
        if (request.GoodsId / kIdsOfARound != goodsOfWeek())
            return Error::week_changed;  // the client asks again what there is
        const auto* row = goodsIn(StaticMgr::GetRechargeDailyShopKv()->m_vec, request.GoodsId);
        auto& mine = player.my<PlayerGiftShops>();
        const bool allowed = row && scoreOfToday(player) >= row->score &&
                             (row->sendable || !isPresent(player, request.ToPlayer));
        return buy(player, GiftShop::RechargeDaily, row, allowed, mine.Daily, request.ToPlayer);
    });
}
