/*
 * Works out what overloaded trains and skilled captains earn on top of a trip's gold, and adds it
 * to the income that contests compare. On each arrival countGains stores the extras in
 * PlayerOverloadGains: one running sum for the celebration, entries by day for the alliance, the
 * league and the ladder. The functions below it read those sums back and, except for the alliance,
 * add them to the ordinary tallies, which don't contain them.
 */
#include "server/Overload.h"

#include <algorithm>

#include "server/Depot.h"
#include "server/Rules.h"
#include "server/records/Overload.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int kDaysKept = 62;  // as long as the tallies

// Returns a copy, or a default element for a train that has no entry, so callers need no null
// check.
CGTrainChaoZaiListElement overloadOf(Player& player, int trainId) {
    const auto& all = player.peek<PlayerWorkshop>().Overloads;
    const auto one = std::ranges::find(all, trainId, &CGTrainChaoZaiListElement::TrainID);
    return one == all.end() ? CGTrainChaoZaiListElement{} : *one;
}

BigNum gain(Contest contest, Player& player, const Trip& trip) {
    const CGTrainChaoZaiListElement one = overloadOf(player, trip.trainId);
    if (one.EndDt <= trip.time) return {};
    // The value of contest is the index, so this order has to match the enumerators of Contest.
    const int levels[] = {one.Lv1, one.Lv2, one.Lv3, one.Lv4};
    BigNum more = trip.gold * Func::getChaoZaiMut(levels[static_cast<size_t>(contest)]);
    // Made whole before the multiplication, so that ten trips give exactly ten times the gain of
    // one.
    more.toBigInt();
    return more * trip.times;
}

/// By a skill of the train's captain.
BigNum skillGain(int skill, Player& player, const Trip& trip) {
    CGAddItemCaptainNotice* captain = player.captainOfTrain(trip.trainId);
    if (!captain || !works(*captain, trip.time)) return {};
    BigNum more = trip.gold * (skillPercent(*captain, skill) / 100.0);
    more.toBigInt();
    return more * trip.times;
}

template <class Gain>
Gain& ofToday(std::vector<Gain>& days) {
    // On day 100 the entries up to day 38 go and days 39 to 100 stay.
    std::erase_if(days, [](const Gain& old) { return old.Day <= today() - kDaysKept; });
    // Entries are only added at the end, so today's can only be the last one. The reference
    // returned holds until the list changes again.
    if (days.empty() || days.back().Day != today()) days.push_back({.Day = today()});
    return days.back();
}

void countGains(Player& player, const Trip& trip) {
    const BigNum celebration = gain(Contest::Celebration, player, trip) +
                               skillGain(CaptainSkillIndex_Celebration, player, trip),
                 alliance = skillGain(CaptainSkillIndex_AlliContribution, player, trip),
                 league = gain(Contest::League, player, trip), ladder = gain(Contest::Ladder, player, trip);
    if (celebration > 0) player.my<PlayerOverloadGains>().Celebration += celebration;
    if (alliance > 0) ofToday(player.my<PlayerOverloadGains>().Alliance).Income += alliance;
    // A trip without such gains leaves no entry for the day.
    if (league == 0 && ladder == 0) return;
    OverloadGain& day = ofToday(player.my<PlayerOverloadGains>().List);
    day.League += league;
    day.Ladder += ladder;
}
}  // namespace

double overloadedUntil(Player& player, int trainId) { return overloadOf(player, trainId).EndDt; }

BigNum incomeFor(Contest contest, Player& player, const Trip& trip) {
    return trip.gold * trip.times + gain(contest, player, trip);
}

// The celebration's gains are kept without days, so they can't be had here: any contest but the
// league reads Ladder.
BigNum incomeFor(Contest contest, Player& player, int day) {
    BigNum income = tally(player, day).Income;
    for (const OverloadGain& one : player.peek<PlayerOverloadGains>().List)
        if (one.Day == day) income += contest == Contest::League ? one.League : one.Ladder;
    return income;
}

BigNum incomeForCelebration(Player& player) {
    return tallyOfAllTime(player).Income + player.peek<PlayerOverloadGains>().Celebration;
}

// Both ends of the range count. This is the gain alone, without the ordinary income.
BigNum gainForAlliance(Player& player, Days days) {
    BigNum gains;
    for (const AllianceGain& one : player.peek<PlayerOverloadGains>().Alliance)
        if (days.first <= one.Day && one.Day <= days.last) gains += one.Income;
    return gains;
}

void addOverloadRules(Rules& rules) { rules.onArrival(countGains); }
