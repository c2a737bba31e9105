#include "data/TrainData.h"

#include <algorithm>
#include <cmath>

#include "data/FuncRailway.h"
#include "foundation/Func.h"

namespace {

constexpr int64_t kWhole = 10000;  // 1/10000 is the unit of rates and shares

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

// Equipment acts on trains of its kind only; an effect is its first or its second one.
int64_t TrainData::equipValue(const Railway& railway, int eid, int effect) const {
    const CGTrainEquipListElement* equip = railway.getNaEquip(id(), eid);
    if (!equip) return 0;
    const auto [kind, value] =
        effect == 1 ? std::pair(equip->Ctype1, equip->Value1) : std::pair(equip->Ctype2, equip->Value2);
    return kind == type().cargoType ? value : 0;
}

int TrainData::getTraction(const Railway& railway) const {
    return static_cast<int>(type().traction * (equipValue(railway, 1, 2) + kWhole) / kWhole *
                            (train.CarriageNum + 1));
}

int TrainData::getDragforce(const Railway& railway, bool withCargo) const {
    const int64_t carriages = int64_t{type().drag} * train.NaCarriageNum;
    int64_t drag = (kWhole - std::min(equipValue(railway, 3, 1), kWhole)) * carriages / kWhole + type().drag;
    if (withCargo) {
        int64_t weight = 0;
        for (const auto& [cid, num] : naCargo)
            if (const StaticNaCargoBean* cargo = StaticMgr::GetStaticNaCargoBean(cid))
                weight += int64_t{cargo->weight} * num;
        const int64_t less = equipValue(railway, 1, 1);
        drag += less >= kWhole ? 0 : weight - weight * less / kWhole;
    }
    return static_cast<int>(drag);
}

int64_t TrainData::getChaoZhongMut(const Railway& railway, int64_t traction, int64_t drag) const {
    const int64_t less = equipValue(railway, 2, 1);
    if (drag <= traction || traction == 0 || less >= kWhole) return 0;
    return (drag - traction) * kWhole / traction * (kWhole - less) / kWhole;
}

int64_t TrainData::getChaoZhongMutAll(const Railway& railway) const {
    return getChaoZhongMut(railway, getTraction(railway), getDragforce(railway, true));
}

void TrainData::setNaTrainCargo(int cid, int num) {
    if (num > 0) naCargo[cid] = num;
    else naCargo.erase(cid);
}

int TrainData::getNaCargoNum() const {
    int sum = 0;
    for (const auto& [cid, num] : naCargo) sum += num;
    return sum;
}

int TrainData::getNaCargoNumMax(const Railway& railway) const {
    const int places = Func::getPersionSit(GetStb()) + Func::getCargoSit(GetStb());
    return train.NaCarriageNum * (places + static_cast<int>(equipValue(railway, 3, 2)));
}

int64_t TrainData::getCargoRunCostEff(const Railway& railway, bool withCargo, bool withEvent) const {
    if (withCargo && getNaCargoNum() == 0) return 0;
    int64_t share = 0;
    if (type().traction >= 1 && train.NaCarriageNum != 0)
        share = getChaoZhongMut(railway, getTraction(railway), getDragforce(railway, withCargo)) +
                type().cargoCostRate - equipValue(railway, 2, 2);
    if (withEvent) share += Func::getNaEventGoodsCostMut(railway.getNaEvent(train.SrcStationID));
    return std::clamp<int64_t>(share, 0, kWhole);
}

int64_t TrainData::getCargoRunCostNum(const Railway& railway) const {
    return (getNaCargoNum() * getCargoRunCostEff(railway, true, true) + kWhole - 1) / kWhole;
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
