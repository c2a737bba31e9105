// The lottery: draws for tokens, with a count that begins anew every day.
#include <algorithm>
#include <numeric>

#include "foundation/Func.h"
#include "server/Rules.h"

namespace {
constexpr int kForTokens = 1, kCost = 30, kMostCounted = 20000;
constexpr int kDrawsForACoupon = 10;  // at once, while coupons are taken
constexpr int kWeeksAhead = 8;
constexpr int kFirstGroup = 11;
/// How often each award group is drawn; a draw gives back a little less than it costs.
constexpr int kOdds[] = {44, 12, 48, 12, 20, 4, 18, 12, 18, 6, 5, 1};

int draw() {
    int left = Func::RandRange(1, std::accumulate(std::begin(kOdds), std::end(kOdds), 0));
    int prize = 0;
    while ((left -= kOdds[prize]) > 0) ++prize;
    return prize;
}

/// At midnight the client does so by itself.
void countAnew(Player& player) {
    if (std::exchange(player.my<PlayerLottery>().Day, today()) != today()) player.info().LotteryToday = 0;
}

int run(Player& player, int draws, int& shown) {
    if (draws != 1 && draws != 10 && draws != 100) return Error::bad_request;
    if (const int error = player.pay({.tokens = int64_t{kCost} * draws})) return error;
    std::vector<int> prizes(draws);
    std::ranges::generate(prizes, draw);
    const int rarest = *std::ranges::min_element(prizes, {}, [](int prize) { return kOdds[prize]; });
    player.my<PlayerLottery>().LastAwardGroupID = shown = kFirstGroup + rarest;
    player.info().LotteryToday = std::min(player.info().LotteryToday + draws, kMostCounted);
    for (int& prize : prizes) prize += kFirstGroup;
    player.award(prizes, AWARD_SOURCE_ADD2_LOTTERY);
    if (draws >= kDrawsForACoupon && calendar::coupons.isOpen())
        player.give(BagType_Coupon, 0, draws / kDrawsForACoupon);
    return 0;
}
}  // namespace

void addLotteryRules(Rules& rules) {
    rules.daily(countAnew);
    rules.on<CGLotteryInfoReq>([](Player& player, const CGLotteryInfoReq&, CGLotteryInfoRes& reply) {
        constexpr int kNone = -1;
        const int last = player.my<PlayerLottery>().LastAwardGroupID;
        // It never closes, and the client asks only at its login.
        reply = {.OpenType = kForTokens,
                 .Cost = kCost,
                 .StartTm = startOfDay(firstDayOfWeek()),
                 .EndTm = calendar::week.end(calendar::week.number() + kWeeksAhead),
                 .LastAwardGroupID = last ? last : kNone};
    });
    rules.on<CGLotteryRunReq>([](Player& player, const CGLotteryRunReq& request, CGLotteryRunRes& reply) {
        reply.Context = request.Context;
        reply.Res = run(player, request.Context, reply.AwardGroupId);
    });
}
