// Shops with a few goods for those who recharge: by VIP level every week, and by the recharges of the day.
#include <algorithm>

#include "server/Platforms.h"
#include "server/Rules.h"
#include "server/Welfare.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr size_t kLogged = 50, kOnAPage = 9;

int todayNow() { return today(now()); }

/// What was bought counts until the next week, or day.
void forget(Player& player) {
    auto& mine = player.my<PlayerGiftShops>();
    const int week = firstDayOfWeek(), day = todayNow();
    if (std::exchange(mine.Week, week) != week) mine.Vip.clear();
    if (std::exchange(mine.Day, day) != day) mine.Daily.clear();
}

/// For a row of the VIP gifts or of the daily ones.
template <class Row, class Count, class Entry>
int buy(Player& player, const Row* row, bool allowed, std::vector<Count>& counts, std::vector<Entry>& log,
        int key, int receiver) {
    if (!row) return Error::not_for_sale;
    if (!allowed) return Error::conditions;
    if (receiver && receiver != player.id) return Error::gone;  // nobody else lives here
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
    log.insert(log.begin(), {.GoodsId = row->id, .ToPlayer = player.id, .Dt = now()});
    if (log.size() > kLogged) log.pop_back();
    player.award(row->award, AWARD_SOURCE_GOODS);
    return 0;
}

template <class Rows>
auto find(const Rows* rows, int id) {
    const auto row = std::ranges::find_if(rows->m_vec, [=](const auto* row) { return row->id == id; });
    return row == rows->m_vec.end() ? nullptr : *row;
}

int scoreOfToday(Player& player) { return rechargedSince(player, startOfDay(todayNow())); }

/// The goods change every week; the table has so many weeks.
int goodsOfWeek() {
    int weeks = 1;
    for (const auto* row : StaticMgr::GetRechargeDailyShopKv()->m_vec)
        weeks = std::max(weeks, row->id / 1000);
    return firstDayOfWeek() / 7 % weeks + 1;
}

/// All that is given here is given to oneself, and so it is what was received.
template <class Reply, class Entry>
void fillPage(Reply& reply, const std::vector<Entry>& log, int page) {
    const int pages = std::max<int>((log.size() + kOnAPage - 1) / kOnAPage, 1);
    reply.AllPage = pages;
    reply.Page = std::clamp(page, 1, pages);
    for (size_t i = (reply.Page - 1) * kOnAPage; i < std::min(log.size(), reply.Page * kOnAPage); ++i) {
        reply.List.push_back({.GoodsId = log[i].GoodsId, .FromPlayer = log[i].ToPlayer, .Dt = log[i].Dt});
    }
}
}  // namespace

void addGiftShopsRules(Rules& rules) {
    rules.onReturn(forget);
    rules.regularly(forget);
    rules.on<CGVipGiftGiveInfoReq>(
        [](Player& player, const CGVipGiftGiveInfoReq&, CGVipGiftGiveInfoRes& reply) {
            reply.List = player.my<PlayerGiftShops>().VipLog;
        });
    rules.on<CGVipGiftGetInfoReq>(
        [](Player& player, const CGVipGiftGetInfoReq& request, CGVipGiftGetInfoRes& reply) {
            fillPage(reply, player.my<PlayerGiftShops>().VipLog, request.Page);
        });
    rules.on<CGRechargeDailyGiftGiveInfoReq>(
        [](Player& player, const CGRechargeDailyGiftGiveInfoReq&, CGRechargeDailyGiftGiveInfoRes& reply) {
            reply.List = player.my<PlayerGiftShops>().DailyLog;
        });
    rules.on<CGRechargeDailyGiftGetInfoReq>([](Player& player, const CGRechargeDailyGiftGetInfoReq& request,
                                               CGRechargeDailyGiftGetInfoRes& reply) {
        fillPage(reply, player.my<PlayerGiftShops>().DailyLog, request.Page);
    });
    rules.on<CGVipGiftNumReq>([](Player& player, const CGVipGiftNumReq&, CGVipGiftNumRes& reply) {
        const auto& mine = player.my<PlayerGiftShops>();
        reply = {.Week = mine.Week, .List = mine.Vip};
    });
    rules.on<CGVipGiftBuyReq>([](Player& player, const CGVipGiftBuyReq& request, CGVipGiftBuyRes& reply) {
        const auto* row = find(StaticMgr::GetVipGiftKv(), request.GoodsId);
        auto& mine = player.my<PlayerGiftShops>();
        reply.Week = mine.Week;
        reply.Res = buy(player, row, row && recharges(player).VipLv >= row->vipLevel, mine.Vip, mine.VipLog,
                        request.KeyCode, request.ToPlayer);
    });
    rules.on<CGRechargeDailyBuyNumReq>(
        [](Player& player, const CGRechargeDailyBuyNumReq&, CGRechargeDailyBuyNumRes& reply) {
            reply = {.Score = scoreOfToday(player),
                     .BuyEndTm = startOfDay(todayNow() + 1),
                     .Week = goodsOfWeek(),
                     .List = player.my<PlayerGiftShops>().Daily};
        });
    rules.on<CGRechargeDailyGiftBuyReq>([](Player& player, const CGRechargeDailyGiftBuyReq& request) {
        if (request.GoodsId / 1000 != goodsOfWeek())
            return Error::week_changed;  // the client asks again what there is
        const auto* row = find(StaticMgr::GetRechargeDailyShopKv(), request.GoodsId);
        auto& mine = player.my<PlayerGiftShops>();
        return buy(player, row, row && scoreOfToday(player) >= row->score, mine.Daily, mine.DailyLog,
                   request.KeyCode, request.ToPlayer);
    });
}
