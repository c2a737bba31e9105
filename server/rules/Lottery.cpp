// The lottery: draws for tokens, with a count that begins anew each day.
#include <algorithm>
#include <numeric>

#include "foundation/Func.h"
#include "server/Platforms.h"
#include "server/Rules.h"
#include "server/Welfare.h"

namespace {
constexpr int kForTokens = 1, kCost = 30, kMostCounted = 20000;
constexpr int kFirstGroup = 11;
/// How often each award group is drawn; a draw gives back a little less than it costs.
constexpr int kOdds[] = {44, 12, 48, 12, 20, 4, 18, 12, 18, 6, 5, 1};

int draw() {
    int left = Func::RandRange(1, std::accumulate(std::begin(kOdds), std::end(kOdds), 0));
    int prize = 0;
    while ((left -= kOdds[prize]) > 0) ++prize;
    return prize;
}

void countAnew(Player& player) {
    const int day = today(now());
    if (std::exchange(player.my<PlayerLottery>().Day, day) != day) player.info().LotteryToday = 0;
}

int run(Player& player, int draws, int& shown) {
    if (draws != 1 && draws != 10 && draws != 100) return Error::bad_request;
    if (const int error = player.pay({.tokens = int64_t{kCost} * draws})) return error;
    std::vector<int> prizes(draws);
    std::ranges::generate(prizes, draw);
    const int rarest = *std::ranges::min_element(prizes, {}, [](int prize) { return kOdds[prize]; });
    player.my<PlayerLottery>().LastAwardGroupID = shown = kFirstGroup + rarest;
    countAnew(player);
    player.info().LotteryToday = std::min(player.info().LotteryToday + draws, kMostCounted);
    for (int& prize : prizes) prize += kFirstGroup;
    player.award(prizes, AWARD_SOURCE_ADD2_LOTTERY);
    return 0;
}
}  // namespace

void addLotteryRules(Rules& rules) {
    rules.onReturn(countAnew);
    rules.on<CGLotteryInfoReq>([](Player& player, const CGLotteryInfoReq&, CGLotteryInfoRes& reply) {
        constexpr int kNone = -1;
        const int last = player.my<PlayerLottery>().LastAwardGroupID;
        reply = {.OpenType = kForTokens,
                 .Cost = kCost,
                 .StartTm = startOfDay(firstDayOfWeek()),
                 .EndTm = startOfDay(firstDayOfWeek() + 7),
                 .LastAwardGroupID = last ? last : kNone};
    });
    rules.on<CGLotteryRunReq>([](Player& player, const CGLotteryRunReq& request, CGLotteryRunRes& reply) {
        reply.Context = request.Context;
        reply.Res = run(player, request.Context, reply.AwardGroupId);
    });
}
