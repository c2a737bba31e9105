// The companies that live in every world beside its real players, from beginner to tycoon. Their figures
// follow from the seed and the clock.
#pragma once

#include "server/Player.h"

int homeProvince(World& world, int residentId);
void moveIn(Player& resident);  // after the rules for every new player
void keepUp(Player& resident);  // level, money and railway as they are today

Tally residentTally(Player& resident, Days days);
Tally residentTallyOfAllTime(Player& resident);

/// Raises a player to a level, and adds the stations and trains that one has by then.
void buildRailway(Player& player, int level, int stations, int trains);
