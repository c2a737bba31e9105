// Runs of trains, and what the player does with a train in his garage.
#include <algorithm>

#include "foundation/Func.h"
#include "server/Depot.h"
#include "server/Journeys.h"
#include "server/Platforms.h"
#include "server/Quests.h"
#include "server/Rules.h"
#include "server/Texts.h"
#include "server/ZoneCargo.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kNameTaken = 2;  // has a text of its own
constexpr int kLongestName = 20;

int* level(CGItemListElementTrain& train, int upgradeType) {
    switch (upgradeType) {
        case TRAINUPDATE_SPEED:
            return &train.SpeedLevel;
        case TRAINUPDATE_RANGE:
            return &train.RangeLevel;
        case TRAINUPDATE_WEIGHT:
            return &train.WeightLevel;
        case TRAINUPDATE_POWER:
            return &train.PowerLevel;
        default:
            return nullptr;
    }
}

int upgrade(Player& player, const CGTrainUpgradeReq& request) {
    CGAddItemTrainNotice* train = player.train(request.TrainID);
    int* current = train ? level(train->ItmeTrain, request.UpgradeType) : nullptr;
    if (!current) return Error::gone;
    if (!StaticMgr::GetTrainLevel(*current) || !StaticMgr::GetTrainLevel(*current + 1))
        return Error::train_max_level;
    const int cost = Func::GetTrainLvUpCost(*current, player.halfPrice());
    const Func::LvUpBand band = Func::GetLvUpBand(*current);
    const int reduction = Func::GetLvUpReduction(band, achieved(player, Func::kLvUpToken, band.key), cost);
    if (const int error = player.pay({.tokens = std::max(cost - reduction, 0)})) return error;
    ++*current;
    questProgress(player, QuestSubType_Upgrade, 1);
    return 0;
}

int levelDown(Player& player, const CGTrainLevelDownReq& request) {
    CGAddItemTrainNotice* train = player.train(request.TrainID);
    int* current = train ? level(train->ItmeTrain, request.LevelType) : nullptr;
    if (!current) return Error::gone;
    if (*current < 2) return Error::not_now;
    --*current;
    if (request.LevelType == TRAINUPDATE_RANGE && !hasTraffic(player)) {
        ++*current;
        return Error::range_needed;
    }
    return 0;
}

int renameTrain(Player& player, const CGTrainRenameReq& request) {
    CGAddItemTrainNotice* train = player.train(request.TrainID);
    if (!train) return Error::gone;
    const bool taken = std::ranges::any_of(
        player.my<PlayerTrains>().List,
        [&](const CGAddItemTrainNotice& other) { return other.ItmeTrain.TrainName == request.NewName; });
    if (taken || request.NewName.empty() || !isWritten(request.NewName, kLongestName)) return kNameTaken;
    train->ItmeTrain.TrainName = request.NewName;
    return 0;
}

int enable(Player& player, const CGEnableTrainReq& request) {
    CGAddItemTrainNotice* train = player.train(request.InBagID);
    if (!train || !player.station(request.StationID)) return Error::gone;
    if (train->ItmeTrain.InService == TRAIN_IN_SERVICE) return Error::done_already;
    if (trainsInService(player) >= player.info().TrainMaxNum) return Error::garage_full;
    const int64_t tokens =
        Func::GetTrainUseToken(train->ItmeTrain.TrainTypeID, trainsIn(train->ItmeTrain), player.halfPrice());
    if (const int error = player.pay({.tokens = tokens})) return error;
    train->ItmeTrain.InService = TRAIN_IN_SERVICE;
    train->ItmeTrain.SrcStationID = request.StationID;
    return 0;
}

int disable(Player& player, const CGDisableTrainReq& request) {
    CGAddItemTrainNotice* train = player.train(request.InBagID);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    if (train->ItmeTrain.InService != TRAIN_IN_SERVICE) return Error::done_already;
    if (player.captainOfTrain(request.InBagID)) return Error::captain_busy;
    if (!train->ItmeTrain.NaCargoList.empty()) return Error::cargo_aboard;
    train->ItmeTrain.InService = TRAIN_NOT_IN_SERVICE;
    if (!hasTraffic(player)) {
        train->ItmeTrain.InService = TRAIN_IN_SERVICE;
        return Error::last_train;
    }
    takeOffEquipment(player, request.InBagID);
    return 0;
}

int addPlace(Player& player, const CGGarageUpgradeReq& request) {
    const int64_t gold = Func::GetNextPlaceGold(player.info().TrainMaxNum);
    if (const int error =
            player.pay(request.ReqType ? Price{.tokens = gold / Func::kGoldForToken} : Price{.gold = gold})) {
        return error;
    }
    ++player.info().TrainMaxNum;
    return 0;
}

}  // namespace

void addTrainsRules(Rules& rules) {
    rules.regularly([](Player& player) {
        if (player.hasLists && now() >= static_cast<double>(player.nextSettling)) settle(player);
    });
    rules.on<CGStartTrainsReq>([](Player& player, const CGStartTrainsReq& request) {
        const int result = depart(player, request);
        player.push(CGStartTrainsRes{.TrainID = request.TrainID, .Res = result});
        // The client reckons the power by itself; this is what is left.
        if (const auto* train = result ? nullptr : player.train(request.TrainID)) {
            player.push(
                CGPowerChangeNotice{.TrainID = request.TrainID, .Power = train->ItmeTrain.TrainPower});
        }
    });
    rules.on<CGDirectArrivalReq>(
        [](Player& player, const CGDirectArrivalReq& request) { return arriveNow(player, request.TrainID); });
    rules.on<CGTrainUpgradeReq>(upgrade);
    rules.on<CGTrainLevelDownReq>(levelDown);
    rules.on<CGTrainRenameReq>(renameTrain);
    rules.on<CGEnableTrainReq>(enable);
    rules.on<CGDisableTrainReq>(disable);
    rules.on<CGGarageUpgradeReq>(addPlace);
    rules.on<CGTrainAutoRechangeReq>([](Player& player, const CGTrainAutoRechangeReq& request) {
        CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
        if (!train) return Error::gone;
        train->ItmeTrain.IsAutoRecharge = request.IsAuto != 0;
        CGAddItemCaptainNotice* captain = player.captainOfTrain(request.TrainID);
        if (captain && request.IsAuto && !captainRoute(player, captain->ItemElement.InBagID).empty()) {
            captain->ItemCaptain.SendDt = now();  // he may have waited for power
            player.nextSettling = 0;
        }
        return 0;
    });
}
