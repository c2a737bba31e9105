// Words and numbers about the player at hand, for dialogs. The formulas behind them stand in data/ and
// staticdata/.
#pragma once

#include "foundation/Amounts.h"
#include "player/GamePlayer.h"
#include "staticdata/FuncNames.h"
#include "staticdata/FuncPrices.h"
#include "widgets/TrainPopup.h"

namespace Func {

/// What it costs to get something back some day that goes to the garage now: so many trains in one.
int64_t tokensToUseLater(int type, int64_t trains);
/// What a question about new trains adds when they don't all find a place: those wait in the garage.
std::string noPlaceNote(int type, int trains = 1);
/// The same for goods that are an award group; empty without a train.
std::string noPlaceNoteOfAward(int group);
inline int64_t GetNewGarageGold() { return GetNextPlaceGold(hub().info.TrainMaxNum); }
inline int64_t getCapAddSlotGold() { return GetNextPlaceGold(hub().info.CapMaxNum); }
inline int64_t GetFameFreshToken() { return GetFameFreshToken(hub().info.FameStoreFreshNum); }

// Overload, as it is now
CGTrainChaoZaiListElement overloadOf(int train);
int mostOverload(const TrainData& train);
/// What its chosen kinds rise by, each by so many levels (0: all that there are) as far as the gold lasts.
std::vector<OverloadRise> overloadRises(const TrainData& train, int levels, const BigNum& gold);
std::vector<int> trainsToOverload();  // that the player has set to it
BigNum goldToOverloadAll();

// "(+12)", what the achievements add to a train type; empty for nothing
inline std::string achieveTip(int64_t bonus) { return getAchieveTipStr(static_cast<int>(bonus), true); }
inline const AchieveData& achieve() { return hub().railway.achieve; }
inline std::string getAchievePersionSitTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getPersionSit(train->kind, train->seats, train->cargoPlaces));
}
inline std::string getAchieveCargoSitTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getCargoSit(train->kind, train->seats, train->cargoPlaces));
}
inline std::string getAchieveSpeedTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getSpeed(train->kind));
}
inline std::string getAchieveRangeTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getRange(train->kind));
}
inline std::string getAchieveWeightTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getWeight(train->kind));
}
inline std::string getAchievePowerTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getPower(train->kind));
}
inline std::string getAchieveComfortTipStr(const StaticTrainBean* train) {
    return achieveTip(achieve().getComfort(train->kind, train->country));
}

/// The information sheet of one of the player's own trains.
inline void createTranInfoPop(Popup* popup, const TrainData& train) {
    const Railway& railway = hub().railway;
    const TrainFigures figures{.passengerBonus = train.getPersonSitAchieve(railway),
                               .cargoBonus = train.getCargoSitAchieve(railway),
                               .comfort = train.getTrainComfort(railway),
                               .evolution = train.train.JinHuaLv,
                               .speed = wholePart<int>(train.GetTrainSpeed(railway)),
                               .range = wholePart<int>(train.GetTrainRange(railway)),
                               .weight = wholePart<int>(train.GetTrainWeight(railway)),
                               .power = wholePart<int>(train.GetTrainPower(railway)),
                               .carriages = train.train.CarriageNum,
                               .zoneCarriages = train.train.NaCarriageNum};
    createTranInfoPop(popup, train.GetStb(), &figures);
}

}  // namespace Func
