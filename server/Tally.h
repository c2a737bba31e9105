// What each player has achieved, day by day: the one record from which rankings and contests score. A
// resident's follows from the seed and the clock.
#pragma once

#include "server/Player.h"

/// Of the last two months; a resident's today grows with the hours, and some days they don't play.
Tally tally(Player& player, Days days);
inline Tally tally(Player& player, int day) { return tally(player, Days{day, day}); }
Tally tallyOfAllTime(Player& player);
/// The sums less a part of them.
Tally without(Tally sum, const Tally& part);

/// Half an hour of loading by hand brings at least that much, whatever the player's level and luck. Who has
/// done less has no share in what others win.
bool hasWorked(Player& player, const BigNum& income);

/// Adds to today: count(player, {.Recharged = gems}). Trips and what pay() takes are counted already.
void count(Player& player, const Tally& more);

/// A train leaves, or reaches a stop.
struct Trip {
    int trainId, trainType;
    int from, to;                           // stations: where the run began, and its end or this stop
    BigNum gold;                            // of the whole run, or of this stop; of one trip
    std::vector<CGGoodsListElement> goods;  // delivered on it; none without the player's own hand
    int64_t times = 1;                      // captains and idle runs do many at once
    double time = now();                    // of the last arrival, which is settled later for who is away

    /// It counts nowhere: empty trains can go to and fro for ever.
    bool isEmpty() const { return goods.empty() && gold <= BigNum{}; }
};
/// Count it; the rules that listen hear of arrivals.
void departed(Player& player, const Trip& trip);
void arrived(Player& player, const Trip& trip);
