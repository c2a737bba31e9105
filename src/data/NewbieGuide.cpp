#include "data/NewbieGuide.h"

#include <algorithm>

#include "data/FuncRailway.h"

namespace {

constexpr int kNewcomer = 5, kPlayer = 199;     // highest levels that get the hints
constexpr int kBuyStation = 4, kBuyTrain = 29;  // missions
constexpr double kNeighbourhood = 301;

}  // namespace

bool NewbieGuide::check(int levelLimit, std::initializer_list<int> panels) const {
    return player.IsPassGuide && player.Level <= levelLimit &&
           std::ranges::find(panels, panel) != panels.end();
}

bool NewbieGuide::questOpen(int mission) const {
    if (!quest || quest->MissionTypeID != mission || quest->State != QuestState_Processing) return false;
    const StaticQuestBean* row = StaticMgr::GetQuest(mission);
    return row && quest->Progress < BigNum(row->amount);
}

int NewbieGuide::CSGFirstEnterGame() const {
    if (player.Level <= kNewcomer)
        for (const StationData& station : railway.stations())
            if (!station.trains.empty()) return station.id();
    return InvalidID;
}

bool NewbieGuide::CSGWillDepotTrain() const {
    const StationData* station = railway.GetCurSrcStationData();
    const TrainData* train = station ? railway.trainAt(station->id()) : nullptr;
    return check(kNewcomer, {CUR_PANEL_STATION}) && train && train->IsFullLoad(railway);
}

NewbieGuide::Free NewbieGuide::CSGLoadGoods() const {
    const StationData* station = railway.GetCurSrcStationData();
    const TrainData* train = station ? railway.trainAt(station->id()) : nullptr;
    if (!check(kNewcomer, {CUR_PANEL_STATION}) || CSGWillBuyStation() || CSGWillBuyTrain() || !train)
        return {};
    const int units = train->train.CarriageNum + 1;
    return {true, train->GetCurCargo(railway) < Func::getCargoSit(train->GetStb()) * units,
            train->GetCurPerson(railway) < Func::getPersionSit(train->GetStb()) * units};
}

bool NewbieGuide::CSGTargetDepart() const {
    return check(kNewcomer, {CUR_PANEL_MAP_WP}) && railway.plannedRoute().size() > 1;
}

int NewbieGuide::CSGTargetStation() const {
    const TrainData* train = railway.GetTrainData();
    if (!check(kNewcomer, {CUR_PANEL_MAP_WP}) || isId(railway.trainGuaJi) ||
        railway.plannedRoute().size() > 1 || !train)
        return InvalidID;
    int first = InvalidID;
    for (const int goods : railway.GetVecLoadGoods(train->id())) {
        const int end = railway.goods().find(goods)->goods.EndStationID;
        if (Func::GetStationDistanceByID(train->train.SrcStationID, end) <= train->GetTrainRange(railway))
            return end;
        if (!isId(first)) first = end;
    }
    return first;
}

bool NewbieGuide::CSGOtherStation() const {
    if (!check(kNewcomer, {CUR_PANEL_RUN}) || CSGWillBuyStation()) return false;
    for (const TrainData& train : railway.trains())
        if (!train.IsRunning()) return true;
    return false;
}

bool NewbieGuide::CSGWillBuyStation() const {
    return check(kPlayer, {CUR_PANEL_STATION, CUR_PANEL_RUN}) && questOpen(kBuyStation);
}

bool NewbieGuide::CSGWillBuyTrain() const {
    return check(kPlayer, {CUR_PANEL_STATION}) && questOpen(kBuyTrain);
}

std::vector<int> NewbieGuide::CSGBuyStation(const std::function<double(int a, int b)>& distance) const {
    std::vector<int> offers;
    if (!check(kPlayer, {CUR_PANEL_MAP}) || !questOpen(kBuyStation)) return offers;
    const std::vector<int>& own = railway.stations().ids();
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec) {
        const int id = row->id;
        if (railway.GetStationDataByID(id) || Func::GetBuyStationGold(id) > player.Gold) continue;
        if (std::ranges::any_of(own, [&](int station) { return distance(station, id) < kNeighbourhood; }) &&
            Func::isWithinReach(railway, id))
            offers.push_back(id);
    }
    return offers;
}
