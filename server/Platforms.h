// The passengers and the cargo that wait at a player's stations.
#pragma once

#include <vector>

#include "server/Player.h"

Platform& platformOf(Player& player, int station);

/// New goods for the half hour, in place of those that nobody has loaded; what changes trains there stays, as
/// far as the station has room for it.
void refresh(Player& player, Platform& platform, double now,
             const std::vector<CGUnFreshGoodsListElement>& loaded);
bool isStale(const Platform& platform, double now);
/// What an advertisement brings at once, beside those who wait. On a stale platform they come with the rest.
void bringAdvertised(Player& player, int station, bool targeted);

inline constexpr size_t kFirstStations = 3;  // that everybody begins with
std::vector<int> stationsOf(Player& player);
/// Where somebody at this station may want to go: no further than a train in service can take him.
std::vector<int> stationsServed(Player& player, int from);
/// Whether a train gets from any station to another: without that nobody earns.
bool hasTraffic(Player& player);

// Today's refreshes
int refreshesLeft(const Platform& platform, double now);  // free ones
int refreshesPaid(Player& player, double now);            // at all stations
