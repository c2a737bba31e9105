// A train's overload, bought with gold, makes its income count for more in one contest. So do two skills of
// its captain for the alliance and the celebration.
#pragma once

#include "server/Tally.h"

enum class Contest { Celebration, League, StationFight, Ladder };  // in the order of a train's four levels

/// 0 when it has never been.
double overloadedUntil(Player& player, int trainId);
/// What those trips count there.
BigNum incomeFor(Contest contest, Player& player, const Trip& trip);
/// What a day's income counts in the league or the ladder.
BigNum incomeFor(Contest contest, Player& player, int day);
/// What all income so far counts in the celebration.
BigNum incomeForCelebration(Player& player);
/// What captains have added on those days to what the player does for the alliance.
BigNum gainForAlliance(Player& player, Days days);
