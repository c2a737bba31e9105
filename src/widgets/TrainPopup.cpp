#include "widgets/TrainPopup.h"

#include "foundation/Constants.h"
#include "foundation/Format.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "text/Func.h"

namespace {

std::string effectsOf(int building, bool landscape) {
    std::string lines;
    for (const auto* row :
         StaticMgr::GetStaticNaBuildingLevelEffVec(building, StaticMgr::getStaticNabuildMaxLv(landscape))) {
        const std::string line = Func::getNaEffStr(*row);
        if (!line.empty()) lines += (lines.empty() ? "" : "\n") + line;
    }
    return lines;
}

}  // namespace

void Func::createTranInfoPop(Popup* popup, const StaticTrainBean* train, const TrainFigures* own) {
    if (!train) return popup->write({});
    const TrainFigures type{.comfort = train->comfort,
                            .speed = train->speed,
                            .range = train->range,
                            .weight = train->weight,
                            .power = train->power};
    const TrainFigures& shown = own ? *own : type;
    namespace word = texts::Func;
    const auto number = [](Vec2 at, int value, float height = 26) {
        return Popup::Line{at, {100, height}, std::to_string(value)};
    };
    const auto* cargo = train->cargoType > 0 ? StaticMgr::GetNaCargoTypeBean(train->cargoType) : nullptr;
    popup->write({
        {{175, 337}, {230, 32}, getCountryStr(train->country)},
        {{175, 292}, {230, 50}, train->name, 20, VAlign::Top},
        number({162, 248}, getPersionSit(train) + shown.passengerBonus, 20),
        number({275, 248}, getCargoSit(train) + shown.cargoBonus),
        number({162, 217}, shown.comfort, 20),
        number({275, 217}, shown.evolution),
        number({162, 187}, shown.speed),
        number({275, 187}, shown.range),
        number({162, 154}, shown.weight),
        number({275, 154}, shown.power),
        {{198, 122}, {100, 26}, word::carriages(shown.carriages)},
        {{175, 93},
         {230, 26},
         own ? word::strengthened(own->carriages)
             : (train->mostCarriages ? word::canStrengthen() : word::cannotStrengthen())},
        {{175, 61},
         {230, 26},
         own ? word::zoneCarriages(own->zoneCarriages)
             : (train->mostZoneCarriages ? word::takesZoneCarriages() : word::takesNoZoneCarriages())},
        {{175, 28}, {230, 26}, cargo ? cargo->name : word::noCargo()},
    });
}

std::string Func::getNaEffStr(const StaticNaBuildingLevelEffBean& effect) {
    return fillIn(
        orEmpty(StaticMgr::GetNaEffBean(effect.effect)).text,
        {orEmpty(StaticMgr::GetStaticZoneBuildShowBean(effect.building)).name, std::to_string(effect.value)});
}

void Func::createBuildInfoPop(Popup* popup, int buildingId) {
    const auto* building = StaticMgr::GetStaticZoneBuildShowBean(buildingId);
    if (!building) return popup->write({});
    const bool landscape = building->type == NaBuilding_Type_Landscape;
    const auto* landscapeRow = landscape ? StaticMgr::GetNaLandscapeBean(buildingId) : nullptr;
    popup->write({
        {{194, 224}, {180, 36}, building->name},
        {{232, 172}, {100, 36}, landscapeRow ? std::to_string(landscapeRow->most) : "1"},
        {{151, 60}, {274, 90}, effectsOf(buildingId, landscape), 16, VAlign::Top},
    });
}
