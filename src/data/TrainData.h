// One train of the player with everything that is computed from it: stats, seats, load, income and cost.
// What depends on captains, achievements, goods or equipment asks the railway for them.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "net/Messages.h"
#include "staticdata/FuncZoneCargo.h"
#include "staticdata/StaticMgr.h"

class Railway;

struct TrainData {
    CGItemListElement item;
    CGItemListElementTrain train;  // its three lists are empty: see below, and the railway's goods
    std::vector<int> route;        // planned stops, the station of departure first
    std::map<int, int> naCargo;    // zone cargo: units by kind

    int id() const { return item.InBagID; }
    StaticTrainBean* GetStb() const { return StaticMgr::GetTrain(train.TrainTypeID); }
    const StaticTrainBean& type() const { return orEmpty(GetStb()); }
    std::string name() const;  // its own, or its type's
    bool IsRunning() const;
    bool isOnIdleRuns() const { return train.TrainPlace != 0; }

    // Stats: the table's value, with its level, and with the achievements
    double GetTrainBaseSpeed() const { return type().speed; }
    double GetTrainBaseRange() const { return type().range; }
    double GetTrainBaseWeight() const { return type().weight; }
    double GetTrainBasePower() const { return type().power; }
    double GetTrainSpeedLv() const;
    double GetTrainWeightLv() const;
    double GetTrainRangeLv(const Railway& railway) const;
    double GetTrainPowerLv(const Railway& railway) const;
    double GetTrainSpeedAchieve(const Railway& railway) const;
    double GetTrainRangeAchieve(const Railway& railway) const;
    double GetTrainWeightAchieve(const Railway& railway) const;
    double GetTrainPowerAchieve(const Railway& railway) const;
    double GetTrainComfortAchieve(const Railway& railway) const;
    double GetTrainSpeed(const Railway& railway) const {
        return GetTrainSpeedLv() + GetTrainSpeedAchieve(railway);
    }
    double GetTrainWeight(const Railway& railway) const {
        return GetTrainWeightLv() + GetTrainWeightAchieve(railway);
    }
    double GetTrainPower(const Railway& railway) const {
        return GetTrainPowerLv(railway) + GetTrainPowerAchieve(railway);
    }
    double GetTrainRange(const Railway& railway) const;  // overload shortens it
    int getTrainComfort(const Railway& railway) const;   // in 1/10000 of the income

    // Places and load
    int getPersonSitAchieve(const Railway& railway) const;  // for each unit
    int getCargoSitAchieve(const Railway& railway) const;
    int getPersonSit(const Railway& railway) const;
    int getCargoSit(const Railway& railway) const;
    int GetCurPerson(const Railway& railway) const;
    int GetCurCargo(const Railway& railway) const;
    bool isEmpty(const Railway& railway) const { return GetCurPerson(railway) + GetCurCargo(railway) == 0; }
    bool carriesNothing(const Railway& railway) const { return isEmpty(railway) && getNaCargoNum() == 0; }
    bool IsPersionFullLoad(const Railway& railway) const;
    bool IsCargoFullLoad(const Railway& railway) const;
    bool IsFullLoad(const Railway& railway) const {
        return IsCargoFullLoad(railway) && IsPersionFullLoad(railway);
    }
    bool isSameCity(const Railway& railway) const;  // full, and all for one station: pays more

    // Pulling power, drag and overload, the last in 1/10000
    int getTraction(const Railway& railway) const;
    int getDragforce(const Railway& railway, bool withCargo) const;
    int64_t getChaoZhongMut(const Railway& railway, int64_t traction, int64_t drag) const;
    int64_t getChaoZhongMutAll(const Railway& railway) const;

    // Zone cargo
    void setNaTrainCargo(int cid, int num);
    int getNaCargoNum() const;
    int getNaCargoNumMax(const Railway& railway) const;
    int64_t getCargoRunCostEff(const Railway& railway, bool withCargo, bool withEvent) const;  // in 1/10000
    int64_t getCargoRunCostNum(const Railway& railway) const;  // units spent on a run
    std::string getNaCargRunCostMutStr(const Railway& railway, bool withCargo, bool withEvent) const;

    // The planned run
    int GetTotalMil() const;
    BigNum GetIncomeThisDepart(const Railway& railway) const;
    BigNum IncomeThisDepartToStation(const Railway& railway, int destination) const;
    BigNum RunCost(const Railway& railway) const;

 private:
    ZoneHaul haul(const Railway& railway) const;
};
