#include "data/Railway.h"

#include <algorithm>

#include "data/FuncRailway.h"
#include "foundation/Amounts.h"
#include "foundation/Func.h"

namespace {

bool contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

std::vector<int> idsOf(const std::vector<CGWayStationListElement>& list) {
    std::vector<int> ids;
    for (const CGWayStationListElement& element : list) ids.push_back(element.StationID);
    return ids;
}

}  // namespace

// --- Trains

void Railway::SetTrainListData(const CGItemListRes& list) {
    for (size_t i = 0; i < std::min(list.ItemList.size(), list.ItmeListTrain.size()); ++i)
        NewTrainData(list.ItemList[i], list.ItmeListTrain[i]);
}

void Railway::NewTrainData(const CGItemListElement& item, const CGItemListElementTrain& element) {
    const int id = item.InBagID;
    const bool inService = element.InService == TRAIN_IN_SERVICE;
    Table<TrainData>&table = inService ? trains_ : backupTrains_,
    &other = inService ? backupTrains_ : trains_;

    std::vector<int> route;
    if (const TrainData* known = trains_.find(id) ? trains_.find(id) : backupTrains_.find(id))
        route = known->route;
    TrainData& train = table.put(id, {item, element, std::move(route), {}});

    const bool stands = inService && !train.IsRunning();
    const StationData* station = standsAt(id);
    const bool stays = stands && station && station->id() == train.train.SrcStationID;
    // Until it leaves, only we know what the player has loaded. Otherwise that goes back to the platform, or
    // was brought somewhere that we don't know.
    if (!stays || train.isOnIdleRuns() || !train.train.GoodsList.empty())
        for (const int goods : std::vector<int>(GetVecLoadGoods(id)))
            if (!unload(id, goods)) goods_.remove(goods);
    for (const CGGoodsListElement& goods : std::exchange(train.train.GoodsList, {}))
        goods_.put(goods, {GoodsPlace::Train, id});
    if (const auto stops = std::exchange(train.train.WayStationIDList, {}); !stops.empty())
        train.route = idsOf(stops);
    for (const auto& cargo : std::exchange(train.train.NaCargoList, {}))
        train.setNaTrainCargo(cargo.Cid, cargo.Num);

    if (station && !stays) depart(id, true);
    other.take(id);
    if (stands && !stays) arrive(train, train.train.SrcStationID);
    if (!inService) deselectTrain(id);
    if (inService && id == restoreTrain_) {
        curTrain = std::exchange(restoreTrain_, InvalidID);
        changes.report(Change::Selection);
    }
    changes.report(Change::Trains);
    changes.report(Change::Train, id);
}

View Railway::EnableTrain(int id, int station) {
    std::optional<TrainData> stored = backupTrains_.take(id);
    if (!stored) return View::None;
    TrainData& train = trains_.put(id, std::move(*stored));
    train.train.InService = TRAIN_IN_SERVICE;
    train.train.SrcStationID = station;
    arrive(train, station);
    changes.report(Change::Trains);
    return SwitchTrain(id);
}

View Railway::DisableTrain(int id) {
    const TrainData* train = trains_.find(id);
    if (!train) return View::None;
    const int station = train->train.SrcStationID;
    depart(id, false);
    backupTrains_.put(id, std::move(*trains_.take(id))).train.InService = TRAIN_NOT_IN_SERVICE;
    deselectTrain(id);
    curTrain = InvalidID;
    changes.report(Change::Trains);
    const StationData* left = stations_.find(station);
    return left && isId(firstReady(*left)) ? RefreshEnterStation(station) : View::Map;
}

std::string Railway::DelTrain(int id) {
    depart(id, false);
    const std::optional<TrainData> train = trains_.take(id);
    backupTrains_.take(id);
    goods_.removeAll({GoodsPlace::Train, id});
    chaoZai.erase(id);
    deselectTrain(id);
    changes.report(Change::Trains);
    return train ? train->train.TrainName : "";
}

void Railway::dropTrainsAndGoods() {
    restoreTrain_ = std::exchange(curTrain, InvalidID);
    trainGuaJi = InvalidID;
    trains_.clear();
    backupTrains_.clear();
    goods_ = {};
    for (StationData& station : stations_) station = {station.station};
    changes.report(Change::Trains);
    changes.report(Change::Selection);
}

void Railway::parkStandingTrains() {
    for (TrainData& train : trains_) {
        const StationData* station = stations_.find(train.train.SrcStationID);
        if (station && !contains(station->trains, train.id()) && !train.IsRunning() && !standsAt(train.id()))
            arrive(train, station->id());
    }
}

void Railway::deselectTrain(int id) {
    if (trainGuaJi == id) trainGuaJi = InvalidID;
    if (curTrain != id) return;
    curTrain = InvalidID;
    changes.report(Change::Selection);
}

// --- Stations

void Railway::SetStationList(const CGStationListNotice& notice) {
    for (const CGStationListElement& element : notice.StationList) ActiveStation(element);
    if (!notice.StationList.empty() && curSrcStation == InvalidID)
        curSrcStation = notice.StationList.back().StationID;
    changes.report(Change::Selection);
}

void Railway::ActiveStation(const CGStationListElement& element) {
    const int id = element.StationID;
    if (StationData* known = stations_.find(id)) known->station = element;
    else stations_.put(id, {element});
    parkStandingTrains();  // they may have been told of before their station
    changes.report(Change::Stations);
}

void Railway::InactiveStation(int id) {
    if (!stations_.take(id)) return;
    goods_.removeAll({GoodsPlace::Station, id});
    if (curSrcStation == id) curSrcStation = stations_.empty() ? InvalidID : stations_.ids().front();
    changes.report(Change::Stations);
    changes.report(Change::Selection);
}

StationData* Railway::standsAt(int trainId) {
    for (StationData& station : stations_)
        if (contains(station.trains, trainId)) return &station;
    return nullptr;
}

int Railway::arrive(TrainData& train, int stationId) {
    if (StationData* station = stations_.find(stationId); station && !contains(station->trains, train.id())) {
        station->trains.push_back(train.id());
        changes.report(Change::Station, stationId);
    }
    if (train.isOnIdleRuns()) return 0;  // its idle runs are the server's
    train.train.SrcStationID = stationId;
    train.train.DestStationID = 0;
    train.train.DepartTm = 0;
    return deliver(train.id(), stationId);
}

void Railway::depart(int trainId, bool withGoods) {
    StationData* station = standsAt(trainId);
    if (!station) return;
    if (!withGoods)
        for (const int goods : std::vector<int>(GetVecLoadGoods(trainId))) unload(trainId, goods);
    std::erase(station->trains, trainId);
    changes.report(Change::Station, station->id());
}

int Railway::deliver(int trainId, int station) {
    int tokens = 0;
    for (const int id : std::vector<int>(GetVecLoadGoods(trainId))) {
        const GoodsData& item = *goods_.find(id);
        if (item.goods.EndStationID != station) continue;
        if (item.type().resultType == GOODS_RESULT_TYPE_GREEN) tokens += item.GetToken();
        goods_.remove(id);
    }
    changes.report(Change::Train, trainId);
    return tokens;
}

// --- Station events

void Railway::OnEventNotice(const CGEventNotice& notice) {
    const EventData event{notice};
    const int kind = event.eventClass();
    const bool ad = kind == EVENT_CLASS_AD || kind == EVENT_CLASS_TARGET_STATION_AD;
    if (!ad && kind != EVENT_CLASS_STATION_UPGRADE) return;
    // Of advertisements, and of upgrades, only the latest counts.
    std::vector<EventData>& events = events_[notice.StationID];
    std::erase_if(events, [&](const EventData& old) {
        return ad == (old.eventClass() != EVENT_CLASS_STATION_UPGRADE);
    });
    events.push_back(event);
    changes.report(Change::Station, notice.StationID);
}

EventData* Railway::eventAt(int station, bool upgrade) {
    const auto events = events_.find(station);
    if (events == events_.end()) return nullptr;
    for (EventData& event : events->second)
        if ((event.eventClass() == EVENT_CLASS_STATION_UPGRADE) == upgrade) return &event;
    return nullptr;
}

EventData* Railway::GetEdUpgrade(int station) { return eventAt(station, true); }

const EventData* Railway::GetCurEd(int station, int64_t now) const {
    for (const bool upgrade : {true, false})
        if (const EventData* event = const_cast<Railway*>(this)->eventAt(station, upgrade);
            event && event->IsValid(now))
            return event;
    return nullptr;
}

std::vector<EventData> Railway::GetEndEvent(int64_t now) {
    std::vector<EventData> ended;
    for (const int station : stations_.ids()) {
        EventData* event = GetEdUpgrade(station);
        if (!event || event->ended || event->IsValid(now)) continue;
        event->ended = true;
        ended.push_back(*event);
    }
    return ended;
}

// --- Captains

const CaptainData* Railway::GetCaptainDataByTrainID(int trainId) const {
    for (const CaptainData& captain : captains_)
        if (isId(trainId) && captain.captain.TrainID == trainId) return &captain;
    return nullptr;
}

void Railway::setCaptainList(const CGItemListRes& list) {
    for (size_t i = 0; i < std::min(list.ItemList.size(), list.ItemListCaptain.size()); ++i)
        setCaptain(list.ItemList[i], list.ItemListCaptain[i]);
}

void Railway::setCaptain(const CGItemListElement& item, const CGItemListElementCaptain& captain) {
    CaptainData data{item, captain, {}};
    if (CaptainData* known = captains_.find(item.InBagID)) data.wayStations = std::move(known->wayStations);
    captains_.put(item.InBagID, std::move(data));
    changes.report(Change::Captains);
}

void Railway::delCaptain(int id) {
    if (captains_.take(id)) changes.report(Change::Captains);
}

std::vector<int> Railway::captainIds(bool working) const {
    std::vector<int> ids;
    for (const CaptainData& captain : captains_)
        if (!!captain.captain.IsWork == working) ids.push_back(captain.id());
    std::ranges::sort(ids);
    return ids;
}

// --- Zone

const CGTrainEquipListElement* Railway::getNaEquip(int trainId, int eid) const {
    for (const auto& [gid, equip] : equips)
        if (equip.Trainid == trainId && equip.Eid == eid) return &equip;
    return nullptr;
}

// To some servers 0 is no train, to others the first one.
bool Railway::isFitted(const CGTrainEquipListElement& piece) const {
    return isId(piece.Trainid) && (piece.Trainid > 0 || trains_.find(0));
}

void Railway::putNaEquip(const CGTrainEquipListElement& equip) {
    if (equip.Trainid >= 0 && isId(equip.Trainid)) naEquipOff(equip.Trainid, equip.Eid);
    equips[static_cast<int64_t>(equip.Gid)] = equip;
}

void Railway::setNaEquip(int64_t gid, int trainId) {
    const auto equip = equips.find(gid);
    if (equip == equips.end()) return;
    naEquipOff(trainId, equip->second.Eid);
    equip->second.Trainid = trainId;
    changes.report(Change::Train, trainId);
}

void Railway::naEquipOff(int trainId, int eid) {
    for (auto& [gid, equip] : equips)
        if (equip.Trainid == trainId && equip.Eid == eid) equip.Trainid = NetInvalidID;
    changes.report(Change::Train, trainId);
}

const StaticNaEventBean* Railway::getNaEvent(int station) const {
    const auto event = naEvents.find(station);
    return event == naEvents.end() ? nullptr : StaticMgr::GetNaEventBean(event->second);
}

// --- Goods

/// On the platform, and in the trains that stand there.
static std::vector<const GoodsData*> goodsAt(const Railway& railway, int stationId) {
    std::vector<const GoodsData*> items;
    const auto add = [&](GoodsPlace place) {
        for (const int id : railway.goods().at(place)) items.push_back(railway.goods().find(id));
    };
    add({GoodsPlace::Station, stationId});
    if (const StationData* station = railway.GetStationDataByID(stationId))
        for (const int train : station->trains) add({GoodsPlace::Train, train});
    return items;
}

std::vector<const GoodsData*> Railway::GetGoodsVec(int stationId) const {
    std::vector<const GoodsData*> items = goodsAt(*this, stationId);
    std::map<int, int> weights;  // the busiest destinations come first
    for (const GoodsData* item : items)
        weights[item->goods.EndStationID] += 1 + (item->type().useType == GOODS_USE_TYPE_EVENT ? 100 : 0) +
                                             (item->type().resultType == GOODS_RESULT_TYPE_AWARD ? 50 : 0);
    std::ranges::sort(items, {}, [&](const GoodsData* item) {
        const int destination = item->goods.EndStationID;
        return std::tuple(-weights[destination], destination, item->isPassengers(), item->id());
    });
    return items;
}

std::vector<const GoodsData*> Railway::GetShowGoodsVec(int stationId) const {
    std::vector<const GoodsData*> items = GetGoodsVec(stationId);
    const TrainData* train = trainAt(stationId);
    std::erase_if(items, [&](const GoodsData* item) {
        return item->GetLoaded() && (!train || item->place.id != train->id());
    });
    return items;
}

bool Railway::GetIsCanLoad(const StationData& station, const GoodsData& item) const {
    const TrainData* train = trainAt(station.id());
    if (!train) return false;
    // A captain takes only what begins here.
    if (item.goods.BeginStationID != train->train.SrcStationID && GetCaptainDataByTrainID(train->id()))
        return false;
    return !(item.isPassengers() ? train->IsPersionFullLoad(*this) : train->IsCargoFullLoad(*this));
}

bool Railway::isTransit(const GoodsData& item) const {
    const TrainData* train = item.GetLoaded() ? GetTrainDataByID(item.place.id) : nullptr;
    return (train ? int(train->train.SrcStationID) : item.place.id) != item.goods.BeginStationID;
}

int Railway::GetCurTransitGoodsNum(int station) const {
    return static_cast<int>(std::ranges::count_if(goodsAt(*this, station), [&](const GoodsData* item) {
        return item->goods.BeginStationID != station;
    }));
}

void Railway::SetGoodsDataList(int station, const CGGoodsListRes& reply) {
    if (!stations_.find(station)) return;
    goods_.removeAll({GoodsPlace::Station, station});
    for (const CGGoodsListElement& element : reply.GoodsList) {
        const GoodsData* known = goods_.find(element.GoodsID);
        if (!known || !known->GetLoaded()) goods_.put(element, {GoodsPlace::Station, station});
    }
    changes.report(Change::Goods, station);
}

int Railway::LoadGoods(int goodsId) {
    const TrainData* train = GetTrainData();
    if (!train) return -1;
    if (train->IsFullLoad(*this)) return -2;
    load(train->id(), goodsId);
    return 1;
}

int Railway::UnloadGoods(int goodsId) {
    if (!GetTrainData()) return -1;
    unload(curTrain, goodsId);
    return 1;
}

bool Railway::load(int trainId, int goodsId) {
    const GoodsData* item = goods_.find(goodsId);
    const StationData* station = standsAt(trainId);
    if (!item || !station || item->place != GoodsPlace{GoodsPlace::Station, station->id()}) return false;
    const TrainData& train = *trains_.find(trainId);
    if (item->isPassengers() ? train.IsPersionFullLoad(*this) : train.IsCargoFullLoad(*this)) return false;
    goods_.move(goodsId, {GoodsPlace::Train, trainId});
    changes.report(Change::Goods, station->id());
    return true;
}

bool Railway::unload(int trainId, int goodsId) {
    const GoodsData* item = goods_.find(goodsId);
    const StationData* station = standsAt(trainId);
    if (!item || !station || item->place != GoodsPlace{GoodsPlace::Train, trainId}) return false;
    goods_.move(goodsId, {GoodsPlace::Station, station->id()});
    changes.report(Change::Goods, station->id());
    return true;
}

// --- Selection

const TrainData* Railway::trainAt(int stationId) const {
    const StationData* station = stations_.find(stationId);
    return station && contains(station->trains, curTrain) ? GetTrainData() : nullptr;
}

int Railway::firstReady(const StationData& station) const {
    for (const int train : station.trains)
        if (!trains_.find(train)->isOnIdleRuns()) return train;
    return InvalidID;
}

void Railway::fillPlatform() {
    const StationData* station = GetCurSrcStationData();
    if (!station || trainAt(curSrcStation)) return;
    if (const int train = firstReady(*station); isId(train)) SwitchTrain(train);
}

View Railway::SwitchTrain(int id) {
    const TrainData* train = trains_.find(id);
    curTrain = train ? id : InvalidID;
    View view = View::None;
    if (train && train->IsRunning()) {
        view = View::Running;
    } else if (train) {
        StationData* station = stations_.find(train->train.SrcStationID);
        curSrcStation = station ? station->id() : InvalidID;
        view = station ? View::Station : View::Map;
    }
    changes.report(Change::Selection);
    return view;
}

View Railway::RefreshEnterStation(int id) {
    StationData* station = stations_.find(id == InvalidID ? curSrcStation : id);
    if (!station) return View::None;
    if (const int train = firstReady(*station); isId(train)) return SwitchTrain(train);
    curSrcStation = station->id();
    curTrain = InvalidID;
    changes.report(Change::Selection);
    return View::Station;
}

int Railway::PreTrain() const {
    const std::vector<int>& ids = trains_.ids();
    if (ids.empty()) return InvalidID;
    const auto current = std::ranges::find(ids, curTrain);
    return current == ids.begin() || current == ids.end() ? ids.back() : *std::prev(current);
}

bool Railway::GetCanPreTrain() const { return !GetTrainData() || trains_.ids().front() != curTrain; }

int Railway::NextTrain() const {
    const TrainData* current = GetTrainData();
    std::vector<int> running, standing, neighbours;
    for (const TrainData& train : trains_) {
        if (train.isOnIdleRuns()) continue;
        (train.IsRunning() ? running : standing).push_back(train.id());
        if (current && !train.IsRunning() && train.train.SrcStationID == current->train.SrcStationID)
            neighbours.push_back(train.id());
    }
    if (current && !current->isOnIdleRuns() && !current->IsRunning()) {
        const auto next = std::next(std::ranges::find(neighbours, curTrain));
        return next == neighbours.end() ? neighbours.front() : *next;
    }
    return !standing.empty() ? standing.front() : !running.empty() ? running.front() : InvalidID;
}

int Railway::waitingTrain() const {
    const auto waits = [](const TrainData& train) { return !train.isOnIdleRuns() && !train.IsRunning(); };
    const TrainData* current = GetTrainData();
    if (current && waits(*current)) return curTrain;
    int any = InvalidID;
    for (const TrainData& train : trains_) {
        if (!waits(train)) continue;
        if (current && !current->isOnIdleRuns() && current->train.SrcStationID == train.train.SrcStationID)
            return train.id();
        if (any == InvalidID) any = train.id();
    }
    return any;
}

// --- Runs

CGGoodsListReq Railway::goodsListReq(int type) const {
    CGGoodsListReq request{.StationID = curSrcStation, .ReqType = type};
    for (const GoodsData* item : GetGoodsVec(curSrcStation))
        if (item->GetLoaded()) request.UnfreshGoodsList.push_back({item->id()});
    return request;
}

const StationData* Railway::GetCurDestStationData() const {
    const std::vector<int> route = plannedRoute();
    return route.size() > 1 ? stations_.find(route.back()) : nullptr;
}

std::vector<int> Railway::savedRouteFromHere(std::vector<int> route) const {
    const TrainData* train = GetTrainData();
    if (train && !route.empty() && route.front() != train->train.SrcStationID) std::ranges::reverse(route);
    return route;
}

void Railway::setRoute(int trainId, const std::vector<int>& route) {
    TrainData* train = trains_.find(trainId);
    if (!train || route.empty()) return;
    train->route = route;
    changes.report(Change::Selection);
}

CGStartTrainsReq Railway::startTrainsReq(const std::vector<int>& route) const {
    CGStartTrainsReq request{.TrainID = curTrain};
    for (size_t stop = 1; stop < route.size(); ++stop) request.WayStationIDList.push_back({route[stop]});
    for (const int goods : GetVecLoadGoods(curTrain)) request.LoadedGoodsIDList.push_back({goods});
    return request;
}

bool Railway::ResStartTrain(int trainId, const std::vector<int>& route) {
    TrainData* train = trains_.find(trainId);
    if (!train || route.empty() || route.back() < 1) return false;  // 0 says that a train stands
    setRoute(trainId, route);
    depart(trainId, true);
    auto& element = train->train;
    element.DestStationID = route.back();
    element.DepartTm = static_cast<double>(Func::GetServerTm());
    element.ArriveTm = static_cast<double>(Func::GetArrivalTime(*this, *train));
    const int use = Func::GetPowerUse(*this, *train);
    const int power =
        use < element.TrainPower ? element.TrainPower : wholePart<int>(train->GetTrainPower(*this));
    element.TrainPower = std::max(power - use, 0);
    element.IsCapSend = 0;
    changes.report(Change::Train, trainId);
    return true;
}

Railway::Arrival Railway::OnTrainArrival(const CGArrivalNotice& notice) {
    TrainData* train = trains_.find(notice.TrainID);
    const int stops = train ? static_cast<int>(train->route.size()) : 0, index = notice.StationIndex;
    if (index < 1 || index > stops || !train->train.DestStationID) return {};
    if (index < stops) {
        const int station = train->route[index - 1];
        const bool delivers = stations_.find(station) && !train->isOnIdleRuns();
        return {Arrival::WayStation, delivers ? deliver(train->id(), station) : 0};
    }
    const int tokens = arrive(*train, train->train.DestStationID);
    const CaptainData* captain = GetCaptainDataByTrainID(train->id());
    if (captain && Func::CanCaptainAutoSend(*this, captain->id()))
        captains_.find(captain->id())->captain.SendDt = static_cast<double>(Func::GetServerTm() + 1);
    return {Arrival::End, tokens};
}
