// What the rule pages and the award pictures promise. They are made from these lines
// (content/tables/promises.py), so a figure changes everywhere at once.
#pragma once

namespace promised {
// Idle runs
struct IdleTime {
    int hours, tokens;
};
inline constexpr IdleTime kIdleTimes[] = {{2, 10}, {8, 30}, {24, 80}, {168, 500}};

// Fight groups: a drawn, a won and a lost round; where their levels begin; the last place of each award
struct RoundPoints {
    int group, member;
};
inline constexpr RoundPoints kRoundPoints[] = {{2, 10}, {5, 20}, {1, 5}};
inline constexpr int kGroupLevels[] = {0, 6, 18, 36, 60};
inline constexpr int kGroupRanks[] = {1, 2, 3, 10};

// Task event: step n takes n * n times the goods of the first
inline constexpr int kScoreOfGoods = 50;
inline constexpr int kEventSteps = 10;
inline constexpr int kFirstEventStep = 50;
inline constexpr int kEventRanks[] = {1, 2, 3, 10, 30, 50, 100};
inline constexpr int kAlliancePrizes[] = {2, 1, 1};  // by rank

// Alliances: the season's awards of both kinds, and the last places of the task's
struct SeasonAwards {
    int worstRank, first, second;
};
inline constexpr SeasonAwards kSeasonAwards[] = {{1, 3, 5}, {2, 2, 4}, {3, 2, 3}, {10, 1, 2}};
inline constexpr int kTaskRanks[] = {1, 2, 3, 10, 20, 50, 100};

// League: gifts by place, one for every other; points of a lost, drawn and won single match
inline constexpr int kLeagueGifts[] = {5, 3, 2, 2};
inline constexpr int kLeaguePoints[] = {20, 30, 60};

// Sell match
struct SellPrize {
    int lastRank, greenCrystals;
};
inline constexpr SellPrize kSellPrizes[] = {{1, 500}, {3, 300}, {10, 150}, {100, 50}};
}  // namespace promised
