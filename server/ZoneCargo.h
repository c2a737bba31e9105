// The zone's cargo in a player's warehouses and on the trains, their equipment, and drawings of trains, as
// several rules need them.
#pragma once

#include "server/Player.h"
#include "staticdata/FuncZoneCargo.h"

int cargoInStock(Player& player, int cargo);
int storedIn(Player& player, int warehouse);  // of all its cargo together
/// Below zero: takes it away. No push tells the client of that: the new count is for the reply.
/// What is given goes in even when the warehouse is full.
CGNaCargoListElement addCargo(Player& player, int cargo, int change);

ZoneHaul haulOf(Player& player, const CGAddItemTrainNotice& train);
int cargoAboard(const CGAddItemTrainNotice& train, int cargo);
void addCargoAboard(Player& player, CGAddItemTrainNotice& train, int cargo, int change);  // tells the client
/// A run uses up some of the cargo: how much is settled as it begins, and taken at its first stop.
void cargoDeparts(Player& player, const CGAddItemTrainNotice& train);
void cargoArrives(Player& player, CGAddItemTrainNotice& train, int station);
/// What the accepted trade tasks want at that station leaves the train.
void deliverForTasks(Player& player, CGAddItemTrainNotice& train, int station);

/// A new piece for that slot of a train, 1 to 3, and for that type of cargo; 0: whichever comes.
void addEquipment(Player& player, int slot, int cargoType = 0);
void setEquipmentLevel(CGTrainEquipListElement& piece, int level);  // with its values
void takeOffEquipment(Player& player, int trainId);                 // all of it; tells the client
void pushEquipment(Player& player);

const std::vector<CGZoneDrawingUIElement>& trainDrawings(Player& player);
/// A full set becomes its train at once.
void addTrainDrawings(Player& player, int trainType, int change);
