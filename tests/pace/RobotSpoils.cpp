// How the odd robots make each new quest as hard as the rules let them, before they follow it.
#include "server/Zone.h"
#include "staticdata/FuncFormulas.h"
#include "tests/pace/Robot.h"

void Robot::spoil() {
    if (quest() && std::exchange(spoiledFor_, quest()->id) != quest()->id) {
        if (way_ == Wasteful) giveAwayAll();
        wasteTheZone();
        spendAll();
    }
    startAnew();
}

/// With some of the cheapest trains: to fill, to couple and to leave to a captain. And with a station in
/// reach of each train that gets nowhere any more.
void Robot::startAnew() {
    static constexpr int kCheapest = 1, kEnough = 3;
    const auto have = [this] {
        return std::ranges::count(trains(), kCheapest, [this](int id) { return stats(id).type->id; });
    };
    const auto wayOn = [this](const CGStationListElement& from) {
        double least = 1e9;
        for (const auto& to : stations())
            if (to.StationID != from.StationID)
                least = std::min(least, Func::GetStationDistanceByID(from.StationID, to.StationID));
        return least;
    };
    const int station = std::ranges::min(stations(), {}, wayOn).StationID;
    while (have() < kEnough && does(CGBuyTrainReq{kCheapest, station, 1})) {
    }
    for (const int train : trains()) {
        const int here = owned(train).ItmeTrain.SrcStationID;
        if (farthest(train) != here) continue;
        for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec)
            if (mayOpen(*row) && Func::GetStationDistanceByID(here, row->id) <= stats(train).range &&
                does(CGOpenNewStationReq{.StationID = row->id}, 10))
                break;
    }
}

void Robot::spendAll() {
    constexpr int kGoldForGems = 12, kDraw = 1, kCrystals = 3;
    while (does(CGThirdBuyReq{.Coid = kGoldForGems, .Num = 1})) {
    }
    const auto open = [this] { return openStation(gold()); };
    const auto addPlace = [this] { return does(CGGarageUpgradeReq{}) || does(CGAddCapSlotReq{}); };
    while (way_ == Wasteful ? addPlace() || open() : open() || addPlace()) {
    }
    for (const auto& offer : game_.ask(CGBlackmarketReq{}).List)
        while (does(CGBlackmarketBuyReq{offer.TrainTypeID, stations().front().StationID})) {
        }
    while (does(CGAllianceMemberDonateReq{.Type = kCrystals})) {
    }
    while (way_ == Wasteful ? does(CGLotteryRunReq{kDraw}) : upgrade(game_.token)) {
    }
}

void Robot::giveAwayAll() {
    for (const auto& captain : std::vector(player().peek<PlayerCaptains>().List)) {
        const int id = captain.ItemElement.InBagID;
        does(CGDispointCapReq{id});
        does(CGCapSetWorkReq{id, 0});
        does(CGCapSoldReq{id});
    }
    for (const int train : trains()) does(CGDisableTrainReq{train});
    game_.ask(CGTrainToMaterialAllReq{});
    for (const auto& material : std::vector(player().peek<PlayerWorkshop>().Materials))
        does(CGSellMaterialReq{material.TrainTypeId, material.Num});
    for (const auto& station : std::vector(stations())) does(CGCloseStationReq{station.StationID});
    for (const int train : trains())
        while (does(CGTrainLevelDownReq{train, TRAINUPDATE_RANGE})) {
        }
}

/// As soon as its tip has come.
void Robot::wasteTheZone() {
    constexpr int kTipLevel = 20;
    if (level_ < kTipLevel) return;
    game_.ask(CGNaGuideCompleteReq{});
    for (const auto& drawing : std::vector(player().peek<PlayerZone>().Drawings))
        does(CGNaBuildingDrawingSellReq{drawing.Bid, drawing.Num});
    while (does(CGNaBuildingDesignLottoryReq{.Type = NA_LOTTERY_DESIGN_NORMAL, .Num = 1}) ||
           does(CGNaResearchLottoryReq{.Type = NA_LOTTERY_RESEARCH_1, .Num = 1})) {
    }
}
