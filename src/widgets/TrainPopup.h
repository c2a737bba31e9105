// What the information sheets say: about a train type (or a player's own train) and about a zone building.
#pragma once

#include "staticdata/StaticTables.h"
#include "widgets/Popup.h"

/// What a player's own train has in place of its type's figures. The player's data fills it.
struct TrainFigures {
    int passengerBonus = 0, cargoBonus = 0;  // places added to those of the type
    int comfort = 0, evolution = 0, speed = 0, range = 0, weight = 0, power = 0;
    int carriages = 0, zoneCarriages = 0;
};

namespace Func {

/// On a Popup of "shuxing.png". Without figures: the type alone.
void createTranInfoPop(Popup* popup, const StaticTrainBean* train, const TrainFigures* own = nullptr);
/// What a level of a building gives, in words.
std::string getNaEffStr(const StaticNaBuildingLevelEffBean& effect);
/// On a Popup of "shuxing_build.png".
void createBuildInfoPop(Popup* popup, int buildingId);

}  // namespace Func
