// The companies that live in every world beside its real players, from beginner to tycoon. Their figures
// follow from the seed and the clock.
#pragma once

#include <algorithm>
#include <vector>

#include "server/World.h"

int homeProvince(World& world, int residentId);
void moveIn(Player& resident);  // after the rules for every new player
void keepUp(Player& resident);  // level, money and railway as they are today

Tally residentTally(Player& resident, Days days);
Tally residentTallyOfAllTime(Player& resident);

/// Beside players no resident does more than the best of them: nobody wins by what residents do alone.
template <class Member, class Amount>
std::vector<Member> ledByPlayers(World& world, std::vector<Member> crew, int Member::* id,
                                 Amount Member::* amount) {
    const auto isResident = [&](const Member& one) { return world.player(one.*id)->isResident(); };
    const Member* best = nullptr;
    for (const Member& one : crew)
        if (!isResident(one) && (!best || best->*amount < one.*amount)) best = &one;
    for (Member& one : crew)
        if (best && isResident(one)) one.*amount = std::min(one.*amount, best->*amount);
    return crew;
}

/// Raises a player to a level, and adds the stations and trains that one has by then.
void buildRailway(Player& player, int level, int stations, int trains);
