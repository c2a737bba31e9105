#include "data/TrainData.h"

#include <algorithm>
#include <cmath>

#include "data/FuncRailway.h"
#include "foundation/Func.h"

namespace {

bool paysGold(const GoodsData& item) {
    const int use = item.type().useType, result = item.type().resultType;
    return result == GOODS_RESULT_TYPE_NORMAL || use == GOODS_USE_TYPE_RED ||
           (result == GOODS_RESULT_TYPE_AWARD && use == GOODS_USE_TYPE_TARGETFRESH);
}

}  // namespace

std::string TrainData::name() const { return train.TrainName.empty() ? type().name : train.TrainName; }

bool TrainData::IsRunning() const {
    return train.DestStationID != 0 || train.GjEndTm > static_cast<double>(Func::GetServerTm());
}

double TrainData::GetTrainSpeedLv() const {
    return static_cast<double>(Func::GetTrainValue(GetStb(), Func::TrainValue::Speed, train.SpeedLevel));
}
double TrainData::GetTrainWeightLv() const {
    return static_cast<double>(Func::GetTrainValue(GetStb(), Func::TrainValue::Weight, train.WeightLevel));
}
double TrainData::GetTrainRangeLv(const Railway& railway) const {
    return static_cast<double>(
        Func::GetTrainValue(GetStb(), Func::TrainValue::Range, train.RangeLevel,
                            Func::getCapMutByTrainID(railway, id(), CaptainSkillIndex_Distance)));
}
double TrainData::GetTrainPowerLv(const Railway& railway) const {
    return static_cast<double>(
        Func::GetTrainValue(GetStb(), Func::TrainValue::Power, train.PowerLevel,
                            Func::getCapMutByTrainID(railway, id(), CaptainSkillIndex_Power)));
}

double TrainData::GetTrainSpeedAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getSpeed(type().kind));
}
double TrainData::GetTrainRangeAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getRange(type().kind));
}
double TrainData::GetTrainWeightAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getWeight(type().kind));
}
double TrainData::GetTrainPowerAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getPower(type().kind));
}
double TrainData::GetTrainComfortAchieve(const Railway& railway) const {
    return railway.achieve.getComfort(type().kind, type().country);
}

double TrainData::GetTrainRange(const Railway& railway) const {
    return Func::GetRangeWithOverload(GetTrainRangeLv(railway) + GetTrainRangeAchieve(railway),
                                      getChaoZhongMutAll(railway));
}

int TrainData::getTrainComfort(const Railway& railway) const {
    return type().comfort + railway.achieve.getComfort(type().kind, type().country);
}

int TrainData::getPersonSitAchieve(const Railway& railway) const {
    return static_cast<int>(railway.achieve.getPersionSit(type().kind, type().seats, type().cargoPlaces));
}
int TrainData::getCargoSitAchieve(const Railway& railway) const {
    return static_cast<int>(railway.achieve.getCargoSit(type().kind, type().seats, type().cargoPlaces));
}
int TrainData::getPersonSit(const Railway& railway) const {
    return (Func::getPersionSit(GetStb()) + getPersonSitAchieve(railway)) * (train.CarriageNum + 1);
}
int TrainData::getCargoSit(const Railway& railway) const {
    return (Func::getCargoSit(GetStb()) + getCargoSitAchieve(railway)) * (train.CarriageNum + 1);
}

int TrainData::GetCurPerson(const Railway& railway) const {
    return static_cast<int>(std::ranges::count_if(railway.GetVecLoadGoods(id()), [&](int goods) {
        return railway.goods().find(goods)->isPassengers();
    }));
}
int TrainData::GetCurCargo(const Railway& railway) const {
    return static_cast<int>(railway.GetVecLoadGoods(id()).size()) - GetCurPerson(railway);
}

// More may be aboard than there are places: the server loads trains before it tells the achievements.
bool TrainData::IsPersionFullLoad(const Railway& railway) const {
    return GetCurPerson(railway) >= getPersonSit(railway);
}
bool TrainData::IsCargoFullLoad(const Railway& railway) const {
    return GetCurCargo(railway) >= getCargoSit(railway);
}

bool TrainData::isSameCity(const Railway& railway) const {
    const std::vector<int>& loaded = railway.GetVecLoadGoods(id());
    if (loaded.size() < 2 || !IsFullLoad(railway)) return false;
    const auto destination = [&](int goods) { return railway.goods().find(goods)->goods.EndStationID; };
    return std::ranges::all_of(loaded,
                               [&](int goods) { return destination(goods) == destination(loaded[0]); });
}

ZoneHaul TrainData::haul(const Railway& railway) const {
    ZoneHaul haul(type(), train.CarriageNum, train.NaCarriageNum);
    for (const auto& [cargo, units] : naCargo) haul.load(cargo, units);
    for (const auto& [gid, piece] : railway.equips)
        if (piece.Trainid == id()) haul.fit(piece);
    return haul;
}

int TrainData::getTraction(const Railway& railway) const { return haul(railway).traction(); }
int TrainData::getDragforce(const Railway& railway, bool withCargo) const {
    return haul(railway).drag(withCargo);
}

int64_t TrainData::getChaoZhongMut(const Railway& railway, int64_t traction, int64_t drag) const {
    return haul(railway).overload(traction, drag);
}

int64_t TrainData::getChaoZhongMutAll(const Railway& railway) const { return haul(railway).overload(); }

void TrainData::setNaTrainCargo(int cid, int num) {
    if (num > 0) naCargo[cid] = num;
    else naCargo.erase(cid);
}

int TrainData::getNaCargoNum() const {
    int sum = 0;
    for (const auto& [cid, num] : naCargo) sum += num;
    return sum;
}

int TrainData::getNaCargoNumMax(const Railway& railway) const { return haul(railway).room(); }

int64_t TrainData::getCargoRunCostEff(const Railway& railway, bool withCargo, bool withEvent) const {
    return haul(railway).costShare(withCargo, withEvent ? railway.getNaEvent(train.SrcStationID) : nullptr);
}

int64_t TrainData::getCargoRunCostNum(const Railway& railway) const {
    return haul(railway).cost(railway.getNaEvent(train.SrcStationID));
}

std::string TrainData::getNaCargRunCostMutStr(const Railway& railway, bool withCargo, bool withEvent) const {
    const auto share = static_cast<int>(getCargoRunCostEff(railway, withCargo, withEvent));
    return share ? Func::getNaMutStr(share, false) : "0%";
}

int TrainData::GetTotalMil() const {
    int length = 0;
    for (size_t stop = 1; stop < route.size(); ++stop)
        length = static_cast<int>(length + Func::GetStationDistanceByID(route[stop - 1], route[stop]));
    return length;
}

BigNum TrainData::GetIncomeThisDepart(const Railway& railway) const {
    return IncomeThisDepartToStation(railway, train.DestStationID);
}

BigNum TrainData::IncomeThisDepartToStation(const Railway& railway, int destination) const {
    const int comfort = getTrainComfort(railway);
    const int captain = Func::getCapMutByTrainID(railway, id(), CaptainSkillIndex_SameCity);

    if (isId(train.CaptainID) && train.IsCapSend == 1) {
        const auto places =
            Func::getPersionSit(GetStb()) + Func::getCargoSit(GetStb()) + railway.achieve.getSit(type().kind);
        return Func::GetCaptainRunIncome(static_cast<int>(places),
                                         Func::GetStationDistanceByID(train.SrcStationID, destination),
                                         captain, train.JinHuaLv, comfort, train.GroupNum, train.CarriageNum);
    }
    BigNum income;
    for (const int goods : railway.GetVecLoadGoods(id())) {
        const GoodsData& item = *railway.goods().find(goods);
        if (!paysGold(item)) continue;
        for (const int stop : route)
            if (stop == item.goods.EndStationID)
                income += Func::GetGoodsGold(item.goods.BeginStationID, stop, train.GroupNum);
    }
    return Func::GetRunIncome(income, isSameCity(railway), captain, train.JinHuaLv, comfort);
}

BigNum TrainData::RunCost(const Railway& railway) const {
    return Func::GetRunCost(GetTotalMil(), static_cast<int64_t>(GetTrainWeight(railway)),
                            static_cast<int64_t>(GetTrainSpeed(railway)), train.GroupNum, train.CarriageNum);
}
