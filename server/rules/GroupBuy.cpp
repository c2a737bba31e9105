// Goods that a whole server buys together: whoever is in a run gets them when it is full. The residents join
// at an even pace, so that all runs are full by the end of the week.
#include "server/records/GroupBuy.h"

#include <algorithm>

#include "server/World.h"
#include "staticdata/StaticMgr.h"

namespace {
using Goods = StaticSvGroupBuyShopBean;

const Goods* goodsOf(int id) {
    const auto& table = StaticMgr::GetStaticSvGroupBuyShopKv()->m_map;
    const auto found = table.find(id);
    return found == table.end() ? nullptr : found->second;
}

bool has(const GroupBuy& buy, int playerId) {
    return std::ranges::count(buy.Buyers, playerId, &GroupBuyer::PlayerID) > 0;
}

void completeRun(World& world, GroupBuy& buy, const Goods& goods) {
    ++buy.FullRuns;
    for (const auto& [id] : std::exchange(buy.Buyers, {})) {
        Player* buyer = world.player(id);
        if (buyer && !buyer->isResident()) buyer->award(goods.award, AWARD_SOURCE_SvGroupBuy);
    }
    auto& all = world.record<GroupBuys>().Paid;
    for (const GroupPayment& paid : all)
        if (paid.GoodsId == goods.id) world.player(paid.PlayerID)->countSpending({.gems = paid.Gems});
    std::erase_if(all, [&](const GroupPayment& paid) { return paid.GoodsId == goods.id; });
}

void enter(World& world, GroupBuy& buy, const Goods& goods, int playerId) {
    buy.Buyers.push_back({playerId});
    if (std::ssize(buy.Buyers) >= goods.buyers) completeRun(world, buy, goods);
}

/// Those who are due by now, which fills runs and gives their awards. Returns how things stand.
GroupBuy& letResidentsJoin(World& world, const Goods& goods) {
    auto& all = world.record<GroupBuys>().List;
    auto buy = std::ranges::find(all, goods.id, &GroupBuy::GoodsId);
    if (buy == all.end()) buy = all.insert(buy, {.GoodsId = goods.id});
    const double gone = (now() - startOfDay(firstDayOfWeek())) / (calendar::week.length * kDayMs);
    const int due = static_cast<int>(gone * goods.buyers * goods.runs);
    for (; buy->ResidentsJoined < due && buy->FullRuns < goods.runs; ++buy->ResidentsJoined) {
        const int next = kFirstResident + (goods.id * 7 + buy->ResidentsJoined) % kResidents;
        if (!has(*buy, next)) enter(world, *buy, goods, next);
    }
    return *buy;
}

void followOwnRuns(Player& player) {
    // Nobody waits for a run without a real player in it.
    for (const GroupBuy& buy : player.world().peek<GroupBuys>().List) {
        const Goods* goods = has(buy, player.id) ? goodsOf(buy.GoodsId) : nullptr;
        if (goods) letResidentsJoin(player.world(), *goods);
    }
}

/// What is no longer sold is paid back.
void endWeek(World& world, int) {
    for (GroupBuy& buy : std::exchange(world.record<GroupBuys>().List, {}))
        if (const Goods* goods = goodsOf(buy.GoodsId)) completeRun(world, buy, *goods);
    for (const GroupPayment& paid : std::exchange(world.record<GroupBuys>().Paid, {}))
        world.player(paid.PlayerID)->addGems(paid.Gems);
}

int join(Player& player, int id, CGSvGroupBuyRes& reply) {
    const Goods* goods = goodsOf(id);
    if (!goods) return Error::not_for_sale;
    GroupBuy& buy = letResidentsJoin(player.world(), *goods);
    if (has(buy, player.id)) return Error::done_already;
    if (buy.FullRuns >= goods->runs) return Error::sold_out;
    if (const int error = player.payAhead({.gems = goods->price})) return error;
    player.world().record<GroupBuys>().Paid.push_back({goods->id, player.id, goods->price});
    enter(player.world(), buy, *goods, player.id);
    reply = {.CurBuyTimes = static_cast<int>(buy.Buyers.size()),
             .CompleteTimes = buy.FullRuns,
             .HaveBuy = has(buy, player.id)};
    return 0;
}
}  // namespace

void addGroupBuyRules(Rules& rules) {
    rules.regularly(followOwnRuns);
    rules.onFarewell([](Player& player) {
        const auto isPlayers = [&](const auto& one) { return one.PlayerID == player.id; };
        auto& all = player.world().record<GroupBuys>();
        for (GroupBuy& buy : all.List) std::erase_if(buy.Buyers, isPlayers);
        std::erase_if(all.Paid, isPlayers);
    });
    rules.onEnd(calendar::week, endWeek);
    rules.on<CGSvGroupBuyTimeReq>([](Player&, const CGSvGroupBuyTimeReq&, CGSvGroupBuyTimeRes& reply) {
        const int week = calendar::week.number();
        reply = {.StartTm = calendar::week.start(week), .EndTm = calendar::week.end(week)};
    });
    rules.on<CGSvGroupBuyInfoReq>([](Player& player, const CGSvGroupBuyInfoReq&, CGSvGroupBuyInfoRes& reply) {
        for (const Goods* goods : StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec) {
            const GroupBuy& buy = letResidentsJoin(player.world(), *goods);
            reply.List.push_back({.GoodsId = goods->id,
                                  .CurBuyTimes = static_cast<int>(buy.Buyers.size()),
                                  .CompleteTimes = buy.FullRuns,
                                  .HaveBuy = has(buy, player.id)});
        }
    });
    rules.on<CGSvGroupBuyReq>([](Player& player, const CGSvGroupBuyReq& request, CGSvGroupBuyRes& reply) {
        reply.Res = join(player, request.GoodsId, reply);
    });
}
