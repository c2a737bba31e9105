// The ladder, for the rules that depend on a player's standing there.
#pragma once

#include "server/Player.h"

int ladderClass(Player& player);  // 1 to 10
