// Gift packs and cards, which are paid for like other goods for gems, and what recharges bring.
#pragma once

#include "server/Player.h"
#include "staticdata/StaticTables.h"

/// 0, or why the player can't buy this pack or card now.
int checkPresent(Player& player, int commodity);
void givePresent(Player& player, const StaticCommodityBean& row);
/// Gems have been delivered: the first time there is more.
void giveForRecharge(Player& player);
/// What the player has paid real money for, in gems.
int rechargedSince(Player& player, double time);
CGTotalNumAndVipNotice recharges(Player& player);
