#include "tests/robot/Trader.h"

#include <gtest/gtest.h>

#include "server/State.h"
#include "server/Zone.h"
#include "tests/player/Edit.h"

void Trader::trade() {
    std::vector<int> haulers;
    for (const TrainData& train : hub().railway.trains())
        if (train.train.NaCarriageNum) haulers.push_back(train.id());
    const int id = any(haulers.empty() ? hub().railway.trains().ids() : haulers);
    const TrainData& train = *hub().railway.GetTrainDataByID(id);
    const std::function<void()> kDeeds[] = {
        [&] { load(id); },     [&] { load(id); },     [&] { load(id); },  [&] { drive(train); },
        [&] { drive(train); }, [&] { drive(train); }, [&] { equip(id); }, [&] { dispose(); },
        [&] { produce(); },    [&] { doTask(); }};
    kDeeds[dice_(std::size(kDeeds))]();
    wait_();
}

void Trader::load(int trainId) {
    const int station = hub().railway.GetTrainDataByID(trainId)->train.SrcStationID;
    const bool inZone = station == ZiMaoQu_StationID;
    const auto look = [&] { inZone ? hub().reqNaZmqInfo() : hub().reqNaStationCargo(station); };
    look();
    if (!inZone && dice_(2)) hub().reqNaBuyXkz(station, dice_(2));
    if (!wait_()) return;

    const ZoneCargoData& zone = hub().zoneCargo;
    const TrainData& train = *hub().railway.GetTrainDataByID(trainId);
    const bool up = train.naCargo.empty() || dice_(3) < (inZone ? 1 : 2);
    std::vector<int> kinds = {dice_(40)};
    for (const auto& [cargo, units] : up&& inZone ? zone.stock : train.naCargo)
        if (orEmpty(StaticMgr::GetStaticNaCargoBean(cargo)).type == train.type().cargoType)
            kinds.push_back(cargo);
    const auto offer = zone.offers.find(station);
    if (offer != zone.offers.end()) {
        for (const auto& offered : offer->second.List) kinds.insert(kinds.end(), 3, offered.Cid);
        if (offer->second.List.empty()) mayChangeAnyhow();  // an event may have left less than was taken
    }
    const int cargo = any(kinds), aboard = train.getNaCargoNum();
    // The dialog asks for no such train: the answer may be of the station that it has reached meanwhile.
    const bool wasRunning = train.IsRunning();
    hub().reqNaTrainCargoChg(trainId, cargo,
                             count(up ? train.getNaCargoNumMax(hub().railway) - aboard : aboard), up);
    if (!wait_()) return;
    moves += hub().railway.GetTrainDataByID(trainId)->getNaCargoNum() != aboard;
    if (wasRunning) return;

    // What the client has worked out is what the server would say.
    const auto shown = [&] {
        return inZone ? describe(CGNaZmqInfoRes{
                            .CangkuList = zone.warehouses.value_or(decltype(zone.warehouses)::value_type{})})
                      : describe(zone.offers.contains(station) ? zone.offers.at(station)
                                                               : CGNaStationCargoRes{});
    };
    const std::string reckoned = shown();
    look();
    if (!wait_() || zoneEventRound() != std::get<0>(periods_)) return;
    EXPECT_EQ(shown(), reckoned);
}

void Trader::drive(const TrainData& train) {
    const int id = train.id(), from = train.train.SrcStationID;
    if (train.IsRunning()) return hub().ReqDirectArrival(id);
    if (train.train.TrainPlace) return hub().reqPutTrainPlace(id, 0);
    std::vector<int> goals = {ZiMaoQu_StationID, ZiMaoQu_StationID};
    for (const StationData& station : hub().railway.stations()) {
        const int cargo = orEmpty(StaticMgr::GetStaticNaCargoFreshBean(station.id())).cargo;
        if (orEmpty(StaticMgr::GetStaticNaCargoBean(cargo)).type == train.type().cargoType)
            goals.push_back(station.id());
    }
    for (const CGZoneTradeTaskElement& task : hub().zoneCargo.dayTasks.tasks)
        if (task.State == NA_TASK_Trade_STATE_RECEIVE) goals.push_back(task.City);
    hub().SwitchTrain(id);
    hub().ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
    if (!wait_() || hub().railway.curTrain != id) return;
    edit(hub().railway).setRoute(id, {from, any(goals)});
    mayChangeBy(-hub().railway.GetTrainDataByID(id)->getCargoRunCostNum(hub().railway));
    hub().ReqStartTrain();
}

void Trader::equip(int trainId) {
    const auto& pieces = hub().railway.equips;
    const int64_t piece = pieces.empty() || !dice_(10) ? dice_(9) : any(pieces).first;
    const int what = dice_(10);
    if (what < 5) hub().reqNaEquipOnTrain(piece, dice_(4) ? trainId : any(hub().railway.trains().ids()));
    else if (what < 7) hub().reqNaEquipLvUp(piece);
    else if (what < 9) hub().reqNaEquipOffTrain(trainId, dice_(5));
    else hub().reqNaEquipSell(piece);
}

void Trader::dispose() {
    const int cargo = dice_(40), units = count(std::min(hub().zoneCargo.getHaveNaCargoNum(cargo), 10));
    mayChangeBy(-int64_t{units});
    dice_(2) ? hub().reqNaCargoRemove(cargo, units) : hub().reqNaGoodsSell(cargo, units);
}

void Trader::produce() {
    const int product = any(*StaticMgr::GetNaCargoProduceProductVec())->product;
    const int factory = StaticMgr::GetStaticNaCargoBean(product)->factory;
    hub().reqNaFactoryInfo(factory);
    if (!wait_()) return;
    const int units = count(std::min(hub().zoneCargo.mostToProduce(product), 5));
    int64_t gain = 1;
    for (const auto* need : *StaticMgr::GetNaCargoProduceNeedVec(product)) gain -= need->amount;
    mayChangeBy(gain * units);
    hub().reqNaFactoryProduce(product, units);
}

void Trader::doTask() {
    hub().reqNaTradeCenterUI();
    if (!wait_()) return;
    const auto& tasks = (dice_(4) ? hub().zoneCargo.dayTasks : hub().zoneCargo.weekTasks).tasks;
    if (tasks.empty()) return;
    const CGZoneTradeTaskElement task = dice_(2) ? tasks.front() : any(tasks);
    if (task.State != NA_TASK_Trade_STATE_FINISH && dice_(5))
        return hub().reqNaTradeTaskAcceptDrop(task.TaskId, dice_(5));
    const StaticNaTaskAwardBean& award = *StaticMgr::GetStaticNaTaskAwardBean(task.TaskId);
    mayChangeBy(award.withoutCargo ? 0 : award.amount);
    forgetStock();
    hub().reqNaTradeTaskAward(task.TaskId);
}

void Trader::compareBooks(Store& store, const std::function<void()>& listen) {
    const int me = hub().info.PlayerID;
    const auto& cargo = store.peek<PlayerZoneCargo>(me);
    const auto& tasks = store.peek<PlayerTradeTasks>(me);
    // A new day supplies the stations and ends the tasks; an event changes what a run costs.
    for (;;) {  // which may also happen while the robot listens
        const auto periods = std::tuple(zoneEventRound(), cargo.Day, tasks.Day, tasks.Week);
        if (std::exchange(periods_, periods) != periods) mayChangeAnyhow(), forgetStock();
        if (std::exchange(knowsStock_, true)) break;
        hub().reqNaCargoInfo();
        listen();
    }

    int64_t total = 0;
    std::map<int, int> stock;
    for (const auto& [kind, units] : cargo.Stock) total += stock[kind] = units;
    EXPECT_EQ(hub().zoneCargo.stock, stock);
    for (const auto* counts : {&cargo.Taken, &cargo.Fares})
        for (const ZoneCount& gone : *counts) total -= gone.Num;
    for (const auto* period : {&tasks.Daily, &tasks.Weekly})
        for (const CGZoneTradeTaskElement& task : *period) total += task.Curr;
    for (const auto& [item, train] : store.peek<PlayerTrains>(me).List) {
        std::map<int, int> aboard;
        for (const auto& [kind, units] : train.NaCargoList) total += aboard[kind] = units;
        const TrainData* my = hub().railway.GetTrainDataByID(item.InBagID);
        EXPECT_EQ(my ? my->naCargo : decltype(aboard){}, aboard) << "train " << item.InBagID;
        EXPECT_TRUE(!my || my->getNaCargoNum() <= my->getNaCargoNumMax(hub().railway));
    }
    const int64_t change = total - total_.value_or(total);
    EXPECT_TRUE(change == 0 || change == allowed_ || (twice_ && change == 2 * allowed_))
        << change << " units came from nowhere, not " << allowed_;
    total_ = total;
    allowed_ = 0;
    twice_ = false;

    CGTrainEquipNotice mine;
    for (const auto& [gid, piece] : hub().railway.equips) mine.List.push_back(piece);
    EXPECT_EQ(describe(mine), describe(CGTrainEquipNotice{.List = store.peek<PlayerEquipment>(me).List}));
}
