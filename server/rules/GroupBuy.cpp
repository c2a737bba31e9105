// Goods that a whole server buys together. Nobody else lives here, so the others are imagined: they join at
// an even pace, and all runs are full by the end of the week.
#include <algorithm>

#include "foundation/Func.h"
#include "server/Platforms.h"
#include "server/Rules.h"
#include "server/Welfare.h"
#include "staticdata/StaticMgr.h"

namespace {
const StaticSvGroupBuyShopBean* goodsOf(int id) {
    const auto& table = StaticMgr::GetStaticSvGroupBuyShopKv()->m_map;
    const auto found = table.find(id);
    return found == table.end() ? nullptr : found->second;
}

CGSvGroupBuyInfoListElement stateOf(Player& player, const StaticSvGroupBuyShopBean& goods) {
    const double gone = now() - startOfDay(firstDayOfWeek());
    const int target = std::max(goods.buyers, 1);
    const int others = static_cast<int>(gone / (7.0 * ONE_DAY) * target * goods.runs);
    const int run = others / target;
    const auto& mine = player.my<PlayerGroupBuys>().List;
    const bool joined = std::ranges::any_of(
        mine, [&](const auto& one) { return one.GoodsId == goods.id && one.CompleteTimes == run; });
    return {.GoodsId = goods.id,
            .CurBuyTimes = others % target + joined,
            .CompleteTimes = run,
            .HaveBuy = joined};
}

/// Whoever joined a run gets the goods when it is full.
void deliver(Player& player) {
    auto& mine = player.my<PlayerGroupBuys>();
    if (mine.List.empty()) return;
    const bool over = mine.Week != firstDayOfWeek();
    std::vector<int> awards;
    for (const auto& joined : std::vector(mine.List)) {
        const StaticSvGroupBuyShopBean* goods = goodsOf(joined.GoodsId);
        if (goods && !over && stateOf(player, *goods).CompleteTimes == joined.CompleteTimes) continue;
        if (goods) awards.push_back(goods->award);
        std::erase_if(mine.List, [&](const auto& one) { return one.GoodsId == joined.GoodsId; });
    }
    if (!awards.empty()) player.award(awards, AWARD_SOURCE_SvGroupBuy);
}

int join(Player& player, int id, CGSvGroupBuyRes& reply) {
    deliver(player);
    const StaticSvGroupBuyShopBean* goods = goodsOf(id);
    if (!goods) return Error::not_for_sale;
    CGSvGroupBuyInfoListElement state = stateOf(player, *goods);
    if (state.HaveBuy) return Error::done_already;
    if (state.CompleteTimes >= goods->runs) return Error::sold_out;
    if (const int error = player.pay({.gems = goods->price})) return error;
    auto& mine = player.my<PlayerGroupBuys>();
    mine.Week = firstDayOfWeek();
    mine.List.push_back(state);
    state = stateOf(player, *goods);
    reply = {
        .CurBuyTimes = state.CurBuyTimes, .CompleteTimes = state.CompleteTimes, .HaveBuy = state.HaveBuy};
    return 0;
}
}  // namespace

void addGroupBuyRules(Rules& rules) {
    rules.regularly(deliver);
    rules.on<CGSvGroupBuyTimeReq>([](Player&, const CGSvGroupBuyTimeReq&, CGSvGroupBuyTimeRes& reply) {
        reply = {.StartTm = startOfDay(firstDayOfWeek()), .EndTm = startOfDay(firstDayOfWeek() + 7)};
    });
    rules.on<CGSvGroupBuyInfoReq>([](Player& player, const CGSvGroupBuyInfoReq&, CGSvGroupBuyInfoRes& reply) {
        for (const auto* goods : StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec) {
            reply.List.push_back(stateOf(player, *goods));
        }
    });
    rules.on<CGSvGroupBuyReq>([](Player& player, const CGSvGroupBuyReq& request, CGSvGroupBuyRes& reply) {
        reply.Res = join(player, request.GoodsId, reply);
    });
}
