// A player's buildings in the free trade zone, as the other rules need them, and the zone's events.
#pragma once

#include "server/Player.h"

/// Of a trade centre, design office, institute, factory or warehouse; 0 unless it stands on the plot.
int buildingLevel(Player& player, int building);
/// A `NaBuildingEff_` that a building has by its own level, and what the landscapes add to it.
int ownEffect(Player& player, int building, int effect);
int landscapeEffect(Player& player, int building, int effect);
/// Both together: a warehouse's room, a factory's output, the draws of a day. 0 unless it stands.
int buildingEffect(Player& player, int building, int effect);
int prosperity(Player& player);

enum { kInTheBag, kOnThePlot };  // a building's scene
inline bool stands(const ZoneBuilding& building) { return building.Place.Scene == kOnThePlot; }
/// The player's zone. Whoever comes for the first time finds the buildings that the tables put there.
PlayerZone& enterZone(Player& player);
/// Puts a new building on the plot, without asking whether it may be there. Gives its record.
ZoneBuilding& erect(Player& player, int building, int x, int y, bool mirror = false);

int buildingDrawings(Player& player, int building);
void addBuildingDrawings(Player& player, int building, int change);  // tells the client

/// The `NaEventID_` that lies on a station now, for everybody; 0 without one.
int zoneEvent(int station);
int zoneEventRound();  // events begin and end when it changes, every four hours
