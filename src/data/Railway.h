// The player's railway: trains, stations, goods, captains, parts and the current selection, with the rules by
// which they change. It knows no server and no screen: the hub feeds it messages and asks it for requests,
// the screens read it and listen to its changes.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/AchieveData.h"
#include "data/CaptainData.h"
#include "data/Changes.h"
#include "data/DepotData.h"
#include "data/GoodsData.h"
#include "data/StationData.h"
#include "data/Table.h"
#include "data/TrainData.h"
#include "foundation/Constants.h"

/// What the player should see after a step of the selection.
enum class View { None, Map, Station, Running };

class Railway {
 public:
    Railway() = default;
    Railway(const Railway&) = delete;
    Railway& operator=(const Railway&) = delete;

    Changes changes;
    AchieveData achieve;
    DepotData depot;
    std::map<int, int> provinces;                       // status by id
    std::map<int, int> naEvents;                        // zone event by station
    std::map<int64_t, CGTrainEquipListElement> equips;  // zone equipment by Gid; each knows its train
    std::map<int, CGTrainChaoZaiListElement> chaoZai;   // over-load by train
    std::optional<std::map<int, std::vector<int>>>
        savedRoutes;  // stations by route id; empty until asked for

    // --- Trains
    const Table<TrainData>& trains() const { return trains_; }              // in service
    const Table<TrainData>& backupTrains() const { return backupTrains_; }  // in the garage
    TrainData* GetTrainDataByID(int id) { return trains_.find(id); }
    const TrainData* GetTrainDataByID(int id) const { return trains_.find(id); }
    const TrainData* GetBackupTrainDataByID(int id) const { return backupTrains_.find(id); }

    void SetTrainListData(const CGItemListRes& list);
    void NewTrainData(const CGItemListElement& item, const CGItemListElementTrain& train);
    View EnableTrain(int id, int station);  // out of the garage
    View DisableTrain(int id);              // None: no such train in service
    std::string DelTrain(int id);           // the name of a train that was in service
    /// The forced guide's made-up ones go. The current train is chosen again when the server brings its like.
    void dropTrainsAndGoods();
    /// Trains that stand and that no station knows of yet: an idle run ends by the clock, without a word.
    void parkStandingTrains();

    // --- Stations
    const Table<StationData>& stations() const { return stations_; }
    StationData* GetStationDataByID(int id) { return stations_.find(id); }
    const StationData* GetStationDataByID(int id) const { return stations_.find(id); }
    void SetStationList(const CGStationListNotice& notice);
    void ActiveStation(const CGStationListElement& element);
    void InactiveStation(int id);

    // --- Station events
    /// Friend events and unknown ones are not kept.
    void OnEventNotice(const CGEventNotice& notice);
    const EventData* GetCurEd(int station, int64_t now) const;
    EventData* GetEdUpgrade(int station);
    const EventData* GetEdUpgrade(int station) const {
        return const_cast<Railway*>(this)->GetEdUpgrade(station);
    }
    /// Upgrades that have ended since the last call, each once.
    std::vector<EventData> GetEndEvent(int64_t now);

    // --- Captains
    const Table<CaptainData>& captains() const { return captains_; }
    CaptainData* getCaptainDataByCapID(int id) { return captains_.find(id); }
    const CaptainData* getCaptainDataByCapID(int id) const { return captains_.find(id); }
    const CaptainData* GetCaptainDataByTrainID(int trainId) const;
    void setCaptainList(const CGItemListRes& list);
    void setCaptain(const CGItemListElement& item, const CGItemListElementCaptain& captain);
    void delCaptain(int id);
    std::vector<int> getCapWorkVec() const { return captainIds(true); }
    std::vector<int> getCapWorkFree() const { return captainIds(false); }

    // --- Zone
    const CGTrainEquipListElement* getNaEquip(int trainId, int eid) const;
    bool isFitted(const CGTrainEquipListElement& piece) const;
    void putNaEquip(const CGTrainEquipListElement& equip);  // takes its slot from the piece that was there
    void setNaEquip(int64_t gid, int trainId);
    void naEquipOff(int trainId, int eid);

    const StaticNaEventBean* getNaEvent(int station) const;

    // --- Goods
    const Goods& goods() const { return goods_; }
    const std::vector<int>& GetVecLoadGoods(int trainId) const {
        return goods_.at({GoodsPlace::Train, trainId});
    }
    /// Everything at a station, aboard the trains there too, in the order in which it is shown.
    std::vector<const GoodsData*> GetGoodsVec(int station) const;
    /// Without what is aboard other trains than the one being loaded.
    std::vector<const GoodsData*> GetShowGoodsVec(int station) const;
    /// Whether the train at its platform can take such goods.
    bool GetIsCanLoad(const StationData& station, const GoodsData& item) const;
    int GetCurTransitGoodsNum(int station) const;
    bool isTransit(const GoodsData& item) const;  // waits, or set off, where it did not begin
    void SetGoodsDataList(int station, const CGGoodsListRes& reply);
    /// The current train takes an item, or gives it back. 1, -1 without a train, -2 when the train is full.
    int LoadGoods(int goodsId);
    int UnloadGoods(int goodsId);
    bool load(int trainId, int goodsId);
    bool unload(int trainId, int goodsId);

    // --- Selection
    int curTrain = InvalidID, curSrcStation = InvalidID;
    int trainGuaJi = InvalidID;  // chosen for an idle run
    TrainData* GetTrainData() { return trains_.find(curTrain); }
    const TrainData* GetTrainData() const { return trains_.find(curTrain); }
    StationData* GetCurSrcStationData() { return stations_.find(curSrcStation); }
    const StationData* GetCurSrcStationData() const { return stations_.find(curSrcStation); }
    /// The end of the planned route; null without one.
    const StationData* GetCurDestStationData() const;
    /// The current train while it stands in this station: the one at the platform, which is being loaded.
    const TrainData* trainAt(int station) const;
    /// For a player who looks at the current station: without a train at its platform, the first that is
    /// ready.
    void fillPlatform();
    View SwitchTrain(int id);
    View RefreshEnterStation(int station = InvalidID);  // the current one by default; None: it is not open
    // The train to switch to, or InvalidID
    int PreTrain() const;
    int NextTrain() const;
    int waitingTrain() const;  // the current one, or one beside it, or any that stands ready
    bool GetCanPreTrain() const;

    // --- Runs
    CGGoodsListReq goodsListReq(int type) const;
    std::vector<int> plannedRoute() const {
        return GetTrainData() ? GetTrainData()->route : std::vector<int>{};
    }
    /// In whichever direction fits the place of the current train.
    std::vector<int> savedRouteFromHere(std::vector<int> route) const;
    void setRoute(int trainId, const std::vector<int>& route);
    /// For the current train along a route that begins where it stands.
    CGStartTrainsReq startTrainsReq(const std::vector<int>& route) const;
    /// The server let the train go.
    bool ResStartTrain(int trainId, const std::vector<int>& route);
    struct Arrival {
        enum { Ignored, WayStation, End } what = Ignored;
        int tokens = 0;  // of the green goods that got there
    };
    Arrival OnTrainArrival(const CGArrivalNotice& notice);

 private:
    int firstReady(const StationData& station) const;  // of its trains that are not on idle runs
    std::vector<int> captainIds(bool working) const;
    StationData* standsAt(int trainId);
    int arrive(TrainData& train, int station);  // and stands there; gives the tokens
    void depart(int trainId, bool withGoods);   // leaves its station, if it stands in one
    int deliver(int trainId, int station);
    EventData* eventAt(int station, bool upgrade);
    void deselectTrain(int id);

    Table<TrainData> trains_, backupTrains_;
    Table<StationData> stations_;
    Table<CaptainData> captains_;
    Goods goods_;
    std::map<int, std::vector<EventData>> events_;  // by station; they outlive a closed one
    int restoreTrain_ = InvalidID;
};
