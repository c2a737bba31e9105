#include "server/Overload.h"

#include <algorithm>

#include "server/Rules.h"
#include "server/records/Overload.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int kDaysKept = 62;  // as long as the tallies

CGTrainChaoZaiListElement overloadOf(Player& player, int trainId) {
    const auto& all = player.peek<PlayerWorkshop>().Overloads;
    const auto one = std::ranges::find(all, trainId, &CGTrainChaoZaiListElement::TrainID);
    return one == all.end() ? CGTrainChaoZaiListElement{} : *one;
}

BigNum gain(Contest contest, Player& player, const Trip& trip) {
    const CGTrainChaoZaiListElement one = overloadOf(player, trip.trainId);
    if (one.EndDt <= trip.time) return {};
    const int levels[] = {one.Lv1, one.Lv2, one.Lv3, one.Lv4};
    BigNum more = trip.gold * Func::getChaoZaiMut(levels[static_cast<size_t>(contest)]);
    more.toBigInt();
    return more * trip.times;
}

void countGains(Player& player, const Trip& trip) {
    if (const BigNum more = gain(Contest::Celebration, player, trip); more > 0)
        player.my<PlayerOverloadGains>().Celebration += more;
    const BigNum league = gain(Contest::League, player, trip), ladder = gain(Contest::Ladder, player, trip);
    if (league == 0 && ladder == 0) return;
    auto& days = player.my<PlayerOverloadGains>().List;
    std::erase_if(days, [](const OverloadGain& old) { return old.Day <= today() - kDaysKept; });
    if (days.empty() || days.back().Day != today()) days.push_back({.Day = today()});
    days.back().League += league;
    days.back().Ladder += ladder;
}
}  // namespace

double overloadedUntil(Player& player, int trainId) { return overloadOf(player, trainId).EndDt; }

BigNum incomeFor(Contest contest, Player& player, const Trip& trip) {
    return trip.gold * trip.times + gain(contest, player, trip);
}

BigNum incomeFor(Contest contest, Player& player, int day) {
    BigNum income = tally(player, day).Income;
    for (const OverloadGain& one : player.peek<PlayerOverloadGains>().List)
        if (one.Day == day) income += contest == Contest::League ? one.League : one.Ladder;
    return income;
}

BigNum incomeForCelebration(Player& player) {
    return tallyOfAllTime(player).Income + player.peek<PlayerOverloadGains>().Celebration;
}

void addOverloadRules(Rules& rules) { rules.onArrival(countGains); }
