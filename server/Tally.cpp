/*
 * Keeps a player's figures per day and for all time, and passes residents on to their computed
 * tallies. Trains report through departed, which counts trips and the best run, and arrived, which
 * counts income and goods, so neither counts the same thing twice.
 */
#include "server/Tally.h"

#include <algorithm>
#include <limits>

#include "server/Residents.h"
#include "server/World.h"

namespace {
constexpr int kDaysKept = 62;
constexpr int Tally::* kCounts[] = {&Tally::Trips,         &Tally::Goods,     &Tally::TokensSpent,
                                    &Tally::CrystalsSpent, &Tally::GemsSpent, &Tally::Recharged};

int fitting(int64_t number) {
    return static_cast<int>(std::min<int64_t>(number, std::numeric_limits<int>::max()));
}

void add(Tally& sum, const Tally& more) {
    sum.Income += more.Income;
    if (sum.BestDeparture < more.BestDeparture) sum.BestDeparture = more.BestDeparture;
    // Added in 64 bits and then capped: 2,000,000,000 twice gives 2,147,483,647 instead of
    // overflowing.
    for (int Tally::* figure : kCounts) sum.*figure = fitting(int64_t{sum.*figure} + more.*figure);
}
}  // namespace

Tally tally(Player& player, Days days) {
    if (player.isResident()) return residentTally(player, days);
    Tally sum;
    for (const DayTally& one : player.peek<PlayerTallies>().List)
        if (one.Day >= days.first && one.Day <= days.last) add(sum, one.Figures);
    return sum;
}

Tally without(Tally sum, const Tally& part) {
    sum.Income -= part.Income;
    // BestDeparture stays that of the whole sum, since a maximum can't be taken apart.
    for (int Tally::* figure : kCounts) sum.*figure -= part.*figure;
    return sum;
}

Tally tallyOfAllTime(Player& player) {
    if (player.isResident()) return residentTallyOfAllTime(player);
    Tally all = player.peek<PlayerTallies>().AllTime;
    add(all, {.BestDeparture =
                  player.peek<PlayerProfile>().Info.MaxOnceIncome});  // from before there were tallies
    return all;
}

bool hasWorked(Player& player, const BigNum& income) {
    constexpr int64_t kOfALevelSquared = 400;  // gold
    const int level = std::max(player.level(), 1);
    // Level 30 needs 400 * 30 * 30 = 360,000 gold.
    return income >= kOfALevelSquared * level * level;
}

void count(Player& player, const Tally& more) {
    if (player.isResident()) return;
    auto& mine = player.my<PlayerTallies>();
    if (mine.List.empty() || mine.List.back().Day != today()) {
        // Runs with the first count of a day: on day 100 the days up to 38 go, which leaves room
        // for 62 with today.
        std::erase_if(mine.List, [](const DayTally& old) { return old.Day <= today() - kDaysKept; });
        mine.List.push_back({.Day = today()});
    }
    add(mine.List.back().Figures, more);
    add(mine.AllTime, more);
}

void departed(Player& player, const Trip& trip) {
    if (!trip.isEmpty()) count(player, {.BestDeparture = trip.gold, .Trips = fitting(trip.times)});
}

void arrived(Player& player, const Trip& trip) {
    count(player, {.Income = trip.gold * trip.times, .Goods = static_cast<int>(trip.goods.size())});
    // Comes after the count, so the hooks find this stop in the player's tally.
    player.world().rules.arrives(player, trip);
}
