#include "data/TrainData.h"

#include <algorithm>
#include <cmath>

#include "data/FuncRailway.h"
#include "foundation/Func.h"

namespace {

constexpr int64_t kWhole = 10000;  // 1/10000 is the unit of rates and shares

// The factor of a level row, in 1/1000
int factor(int level, int column) {
    const StaticTrainLevelBean* row = StaticMgr::GetTrainLevel(level);
    return row ? row->i(column) : 0;
}

// Range and power: the level and the captain both raise the base value.
double withCaptain(int64_t base, int factor, int percent) {
    return static_cast<double>((base * factor / 10 + percent * base) / 100);
}

double groupFactor(const CGItemListElementTrain& train) { return std::pow(2.0, train.GroupNum); }

bool paysGold(const GoodsData& item) {
    const int use = item.type(3), result = item.type(5);
    return result == GOODS_RESULT_TYPE_NORMAL || use == GOODS_USE_TYPE_RED ||
           (result == GOODS_RESULT_TYPE_AWARD && use == GOODS_USE_TYPE_TARGETFRESH);
}

BigNum whole(BigNum value) {
    value.toBigInt();
    return value;
}

}  // namespace

int TrainData::stb(int column) const {
    const StaticTrainBean* row = GetStb();
    return row ? row->i(column) : 0;
}

std::string TrainData::name() const {
    if (!train.TrainName.empty()) return train.TrainName;
    const StaticTrainBean* row = GetStb();
    return row ? row->s(1) : "";
}

bool TrainData::IsRunning() const {
    return train.DestStationID != 0 || train.GjEndTm > static_cast<double>(Func::GetServerTm());
}

double TrainData::GetTrainSpeedLv() const {
    return static_cast<double>(int64_t{stb(7)} * factor(train.SpeedLevel, 2) / 1000);
}
double TrainData::GetTrainWeightLv() const {
    return static_cast<double>(int64_t{stb(8)} * factor(train.WeightLevel, 3) / 1000);
}
double TrainData::GetTrainRangeLv(const Railway& railway) const {
    return withCaptain(stb(6), factor(train.RangeLevel, 1),
                       Func::getCapMutByTrainID(railway, id(), CaptainSkillIndex_Distance));
}
double TrainData::GetTrainPowerLv(const Railway& railway) const {
    return withCaptain(stb(9), factor(train.PowerLevel, 4),
                       Func::getCapMutByTrainID(railway, id(), CaptainSkillIndex_Power));
}

double TrainData::GetTrainSpeedAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getSpeed(stb(3)));
}
double TrainData::GetTrainRangeAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getRange(stb(3)));
}
double TrainData::GetTrainWeightAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getWeight(stb(3)));
}
double TrainData::GetTrainPowerAchieve(const Railway& railway) const {
    return static_cast<double>(railway.achieve.getPower(stb(3)));
}
double TrainData::GetTrainComfortAchieve(const Railway& railway) const {
    return railway.achieve.getComfort(stb(3), stb(4));
}

double TrainData::GetTrainRange(const Railway& railway) const {
    const double range = GetTrainRangeLv(railway) + GetTrainRangeAchieve(railway);
    const int64_t overload = getChaoZhongMutAll(railway);
    if (!overload) return range;
    return overload >= kWhole ? 0 : range * static_cast<double>(kWhole - overload) / 10000.0;
}

int TrainData::getTrainComfort(const Railway& railway) const {
    return stb(5) + railway.achieve.getComfort(stb(3), stb(4));
}

int TrainData::getPersonSitAchieve(const Railway& railway) const {
    return static_cast<int>(railway.achieve.getPersionSit(stb(3), stb(14), stb(15)));
}
int TrainData::getCargoSitAchieve(const Railway& railway) const {
    return static_cast<int>(railway.achieve.getCargoSit(stb(3), stb(14), stb(15)));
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
bool TrainData::IsCargoFullLoad(const Railway& railway) const { return GetCurCargo(railway) >= getCargoSit(railway); }

bool TrainData::isSameCity(const Railway& railway) const {
    const std::vector<int>& loaded = railway.GetVecLoadGoods(id());
    if (loaded.size() < 2 || !IsFullLoad(railway)) return false;
    const auto destination = [&](int goods) { return railway.goods().find(goods)->goods.EndStationID; };
    return std::ranges::all_of(loaded, [&](int goods) { return destination(goods) == destination(loaded[0]); });
}

// Equipment acts on trains of its kind only; an effect is its first or its second one.
int64_t TrainData::equipValue(const Railway& railway, int eid, int effect) const {
    const CGTrainEquipListElement* equip = railway.getNaEquip(id(), eid);
    if (!equip) return 0;
    const auto [kind, value] = effect == 1 ? std::pair(equip->Ctype1, equip->Value1)
                                           : std::pair(equip->Ctype2, equip->Value2);
    return kind == stb(12) ? value : 0;
}

int TrainData::getTraction(const Railway& railway) const {
    return static_cast<int>(stb(10) * (equipValue(railway, 1, 2) + kWhole) / kWhole * (train.CarriageNum + 1));
}

int TrainData::getDragforce(const Railway& railway, bool withCargo) const {
    const int64_t carriages = int64_t{stb(11)} * train.NaCarriageNum;
    int64_t drag = (kWhole - std::min(equipValue(railway, 3, 1), kWhole)) * carriages / kWhole + stb(11);
    if (withCargo) {
        int64_t weight = 0;
        for (const auto& [cid, num] : naCargo)
            if (const StaticNaCargoBean* cargo = StaticMgr::GetStaticNaCargoBean(cid)) weight += cargo->l(2) * num;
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
    if (stb(10) >= 1 && train.NaCarriageNum != 0)
        share = getChaoZhongMut(railway, getTraction(railway), getDragforce(railway, withCargo)) + stb(13) -
                equipValue(railway, 2, 2);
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
    const double comfort = getTrainComfort(railway) / 10000.0, evolution = Func::getJinHuaMut(train.JinHuaLv);
    const int captain = Func::getCapMutByTrainID(railway, id(), CaptainSkillIndex_SameCity);

    if (isId(train.CaptainID) && train.IsCapSend == 1) {
        const double distance = std::floor(Func::GetStationDistanceByID(train.SrcStationID, destination));
        BigNum income = Func::getPersionSit(GetStb()) + Func::getCargoSit(GetStb()) + railway.achieve.getSit(stb(3));
        income *= BigNum(captain / 100.0 + 1.25 + evolution + comfort);
        income *= BigNum(std::pow(distance, 1.12) * 0.4);
        income -= 300;
        return whole(income * BigNum(groupFactor(train) * (train.CarriageNum + 1)));
    }

    BigNum income;
    for (const int goods : railway.GetVecLoadGoods(id())) {
        const GoodsData& item = *railway.goods().find(goods);
        if (!paysGold(item)) continue;
        for (const int stop : route)
            if (stop == item.goods.EndStationID)
                income += BigNum((Func::GetStationDistanceByID(item.goods.BeginStationID, stop) + 50) * groupFactor(train));
    }
    if (isSameCity(railway)) income *= BigNum(static_cast<double>(captain / 100.0f) + 1.25 + evolution + comfort);
    else if (train.JinHuaLv >= 1) income *= BigNum(evolution + 1 + comfort);
    return whole(income);
}

BigNum TrainData::RunCost(const Railway& railway) const {
    BigNum cost = GetTotalMil();
    cost *= BigNum(static_cast<int64_t>(GetTrainWeight(railway)));
    cost *= BigNum(static_cast<int64_t>(GetTrainSpeed(railway)));
    cost *= BigNum(groupFactor(train) * (train.CarriageNum + 1));
    return whole(cost / 400000);
}
