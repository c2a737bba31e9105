// The celebration's two shops. The trips of a round unlock the goods of the one; all the gold that trains
// ever earned is score to spend in the other.
#include "server/records/Celebration.h"

#include "server/Gifts.h"
#include "server/Ladder.h"
#include "server/Overload.h"
#include "server/Promises.h"
#include "server/Tally.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kBaseOfALevelSquared = 10'000;  // gold
constexpr int kLeastLevel = 30;  // for prices: a newcomer's would be less than the trains sell for

int thisRound() { return calendar::celebration.number(); }

double worldScore(Player& player) {
    return 1.0 * promised::kScoreOfATrip * tally(player, calendar::celebration.days(thisRound())).Trips;
}
BigNum ownScore(Player& player) {
    return incomeForCelebration(player) - player.peek<PlayerCelebration>().Spent;
}

/// The first look of a round fills the shelves and fixes the prices: no purchase's reply could tell of
/// others.
const PlayerCelebration& look(Player& player) {
    auto& mine = player.my<PlayerCelebration>();
    const int64_t level = std::max(player.level(), kLeastLevel);
    if (mine.Round != thisRound())
        mine = {.Spent = mine.Spent, .Round = thisRound(), .Base = kBaseOfALevelSquared * level * level};
    return mine;
}

template <class Row, class Count>
int checkStock(Player& player, const Row* row, std::vector<Count>& bought) {
    if (player.peek<PlayerCelebration>().Round != thisRound()) return Error::week_changed;
    if (!row) return Error::not_for_sale;
    return timesBought(bought, row->id) >= row->limit ? Error::sold_out : 0;
}

int buyOfWorld(Player& player, const CGBuyWorldCeleGoodsReq& request, int& times) {
    const auto* row = goodsIn(*StaticMgr::GetWorldCelebrationShopVec(), request.GoodsId);
    auto& bought = player.my<PlayerCelebration>().World;
    if (const int error = checkStock(player, row, bought)) return error;
    if (ladderClass(player) < row->ladderClass) return Error::conditions;
    if (worldScore(player) < row->price) return Error::score;
    times = ++timesBought(bought, row->id);
    player.award(row->award, AWARD_SOURCE_CELEBRATION);
    return 0;
}

int buyOwn(Player& player, const CGBuyCeleGoodsReq& request) {
    const auto* row = goodsIn(*StaticMgr::GetCelebrationShopVec(), request.GoodsId);
    auto& mine = player.my<PlayerCelebration>();
    if (const int error = checkStock(player, row, mine.Own)) return error;
    const BigNum price = Func::GetCelebrationPrice(*row, mine.Base);
    if (ownScore(player) < price) return Error::score;
    if (const int error = player.pay({.gold = price})) return error;
    mine.Spent += price;
    ++timesBought(mine.Own, row->id);
    player.award(row->award, AWARD_SOURCE_CELEBRATION);
    return 0;
}
}  // namespace

void addCelebrationRules(Rules& rules) {
    rules.onBeginning("celebrating",
                      [](Player& player) { count(player, {.Income = 50'000'000, .Trips = 700}); });

    rules.on<CGGetWorldCelebrationPointReq>(
        [](Player& player, const CGGetWorldCelebrationPointReq&, CGGetWorldCelebrationPointRes& reply) {
            reply.Point0 = worldScore(player);
        });
    rules.on<CGWorldCeleNumReq>([](Player& player, const CGWorldCeleNumReq&, CGWorldCeleNumRes& reply) {
        reply = {.Round = thisRound(),
                 .Data0 = worldScore(player),
                 .LadderClass = ladderClass(player),
                 .List = look(player).World};
    });
    rules.on<CGBuyWorldCeleGoodsReq>(
        [](Player& player, const CGBuyWorldCeleGoodsReq& request, CGBuyWorldCeleGoodsRes& reply) {
            reply = {.Round = thisRound(), .Data0 = worldScore(player)};
            reply.Res = buyOfWorld(player, request, reply.Num);
        });
    rules.on<CGCeleScoreReq>([](Player& player, const CGCeleScoreReq&, CGCeleScoreRes& reply) {
        const PlayerCelebration& mine = look(player);
        reply = {.BaseScore = mine.Base, .Score = ownScore(player), .List = mine.Own};
    });
    rules.on<CGBuyCeleGoodsReq>(
        [](Player& player, const CGBuyCeleGoodsReq& request, CGBuyCeleGoodsRes& reply) {
            reply.Res = buyOwn(player, request);
            reply.Score = ownScore(player);
        });
}
