// Trains, the parts that they are made of, the garage and the market.
#include <algorithm>

#include "data/FuncRailway.h"
#include "foundation/Amounts.h"
#include "panel/MarketListUI.h"
#include "panel/TrainDetailPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "staticdata/FuncFormulas.h"
#include "text/MyMsgBox.h"
#include "widgets/Ui.h"

namespace {

// By TRAINUPDATE_: the word for an attribute, and its level
constexpr struct {
    Phrase<> name;
    int CGItemListElementTrain::* level;
} kAttributes[] = {{text::speed, &CGItemListElementTrain::SpeedLevel},
                   {text::distance, &CGItemListElementTrain::RangeLevel},
                   {text::weight, &CGItemListElementTrain::WeightLevel},
                   {text::power, &CGItemListElementTrain::PowerLevel}};

}  // namespace

void GamePlayer::ReqUpgradeTrain(int trainId, int attribute) {
    if (!railway.GetTrainDataByID(trainId) || attribute < TRAINUPDATE_SPEED || attribute > TRAINUPDATE_POWER)
        return;
    ask(
        CGTrainUpgradeReq{.TrainID = trainId, .UpgradeType = attribute},
        [=, this](auto&) {
            TrainData* train = railway_.GetTrainDataByID(trainId);
            if (!train) return;
            const auto& [name, level] = kAttributes[attribute];
            ++(train->train.*level);
            changes.report(Change::Train, trainId);
            ui::tell(text::trainUpgraded(train->name(), name()));
        },
        everyTime());
}

void GamePlayer::ReqTrainLevelDown(int trainId, int attribute) {
    if (!railway.GetTrainDataByID(trainId) || attribute < TRAINUPDATE_SPEED || attribute > TRAINUPDATE_POWER)
        return;
    ask(
        CGTrainLevelDownReq{.TrainID = trainId, .LevelType = attribute},
        [=, this](auto&) {
            if (TrainData* train = railway_.GetTrainDataByID(trainId))
                --(train->train.*kAttributes[attribute].level);
            changes.report(Change::Train, trainId);
            ui::tell(text::downgraded());
        },
        everyTime());
}

bool GamePlayer::ReqTrainRename(int trainId, const std::string& name) {
    const auto taken = [&](const TrainData& train) { return train.train.TrainName == name; };
    for (const auto* trains : {&railway.trains(), &railway.backupTrains()})
        for (const TrainData& train : *trains)
            if (taken(train)) return false;
    if (!railway.GetTrainDataByID(trainId)) return true;
    ask(
        CGTrainRenameReq{.TrainID = trainId, .NewName = name},
        [=, this](auto&) {
            if (TrainData* train = railway_.GetTrainDataByID(trainId)) train->train.TrainName = name;
            changes.report(Change::Train, trainId);
            ui::tell(text::trainRenamed());
        },
        everyTime({{kNameRefused, text::badTrainName}}));
    return true;
}

void GamePlayer::ReqEnableTrain(int trainId) {
    if (!railway.GetCurSrcStationData()) return ui::tell(text::stationNotOpen());
    const int station = railway.curSrcStation;
    ask(
        CGEnableTrainReq{.StationID = station, .InBagID = trainId},
        [=, this](auto&) {
            go(railway_.EnableTrain(trainId, station));
            ui::tell(text::trainInService());
        },
        everyTime());
}

void GamePlayer::ReqDisableTrain(int trainId) {
    ask(
        CGDisableTrainReq{.InBagID = trainId},
        [=, this](auto&) {
            panel::TrainDetailPanel::close();
            go(railway_.DisableTrain(trainId));
            ui::tell(text::trainStored());
        },
        everyTime());
}

void GamePlayer::ReqInstallTrain(int trainType, int count) {
    count = std::max(count, 1);
    ask(
        CGTrainInstallReq{.TrainTypeID = trainType, .Num = count},
        [=, this](auto&) {
            railway_.depot.OnTrainInstalled(trainType, count);
            changes.report(Change::Parts);
            ui::notice(text::assembled(count));
        },
        everyTime());
}

void GamePlayer::ReqTrainFillPart(int trainType) {
    ask(
        CGTrainFillPartReq{.TrainTypeID = trainType},
        [=, this](const CGTrainFillPartRes& reply) {
            railway_.depot.OnTrainInstalled(trainType, 1);
            info_.FillPartTime = reply.Time;
            changes.report(Change::Parts);
            ui::tell(text::filledAndAssembled());
        },
        purchase());
}

void GamePlayer::ReqTrainGroupCompose(int grows, int material, bool isTrain, std::function<void()> then) {
    ask(
        CGTrainGroupComposeReq{.TrainID0 = grows, .TrainID1 = material, .IsTrain = isTrain},
        [=, this](auto&) {
            if (TrainData* train = railway_.GetTrainDataByID(grows)) ++train->train.GroupNum;
            if (isTrain) railway_.DelTrain(material);
            changes.report(Change::Train, grows);
            ui::tell(text::coupled());
            if (then) then();
        },
        everyTime());
}

// --- Garage

void GamePlayer::ReqGrarageUpgradeReq(int reqType) {
    Ask how = everyTime();
    how.onError = [this](int code) {
        showRefusal(code, texts::MyMsgBox::buyWithTokens(), weakly(this, [this] { tipsGarageByToken(); }));
    };
    ask(
        CGGarageUpgradeReq{.ReqType = reqType},
        [this](auto&) {
            ++info_.TrainMaxNum;
            changes.report(Change::Player);
            ui::tell(text::slotAdded());
        },
        std::move(how));
}

void GamePlayer::tipsGarageByToken() {
    const auto question = [] {
        return texts::MyMsgBox::askAddSlot(Func::GetNextPlaceGold(hub().info.TrainMaxNum) /
                                           Func::kGoldForToken);
    };
    ui::askPrice(question, [] { hub().ReqGrarageUpgradeReq(1); });
}

// --- Purchases

RequestRoad::Ask GamePlayer::purchase(ErrorTexts texts) {
    received_ = {};
    Ask how = everyTime(std::move(texts));
    how.always = [this] { received_ = {}; };
    return how;
}

void GamePlayer::ReqMarketList() { panel::MarketListUI::open(); }

void GamePlayer::ReqBuyTrain(int trainType, int count, bool fromMaterial) {
    constexpr int kDepotFull = 5;
    if (!railway.GetCurSrcStationData()) return ui::tell(text::stationNotOpen());
    const CGBuyTrainReq request{.TrainTypeID = trainType,
                                .StationID = railway.curSrcStation,
                                .Num = count,
                                .IsMaterial = fromMaterial};
    ask(
        request,
        [=, this](auto&) {
            const int train = received_.train;
            if (railway.GetTrainDataByID(train)) SwitchTrain(train);
            ui::tell(isId(train) ? text::bought() : text::boughtAmount(count));
        },
        purchase({{kDepotFull, text::depotFull}}));
}

/// Where no third buy waits, this is how a server ends the purchase of a train.
void GamePlayer::on(CGThirdBuyRes& reply) {
    if (!giveUp(CGBuyTrainReq::kId)) return;
    received_ = {};
    if (reply.Res) ShowError(reply.Res);
}

void GamePlayer::ReqBuyPart(int partType, int commodity, int count) {
    ask(
        CGBuyPartReq{.PartTypeID = partType, .Coid = commodity, .Num = count},
        [this](auto&) {
            std::string list = received_.parts.empty() ? "" : "\n";
            for (const auto& [type, number] : received_.parts) {
                const StaticPartBean* row = StaticMgr::GetPart(type);
                list += fmt("[%s×%d]\n", row ? row->name : "", number);
            }
            ui::tell(text::boughtAndGot(list));
        },
        purchase());
}

void GamePlayer::ReqSalePart(int partId, int count) {
    count = std::max(count, 1);
    ask(
        CGSalePartReq{.PartInBagID = partId, .Num = count},
        [=, this](auto&) {
            railway_.depot.OnSalePart(partId, count);
            changes.report(Change::Parts);
        },
        everyTime());
}

// --- From the server

void GamePlayer::on(CGItemListRes& list) {
    switch (list.PacketType) {
        case BagType_Part:
            if (list.ItemListPart.empty()) return;
            railway_.depot.SetIlr(list);
            return changes.report(Change::Parts);
        case BagType_Capt:
            return railway_.setCaptainList(list);
        case BagType_Train:
            if (putOff(list)) return;
            break;
        default:
            return;
    }
    railway_.SetTrainListData(list);
    followTrain();
    // A planned departure begins anew with news of its train.
    const TrainData* train = railway.GetTrainData();
    if (views().usetage() == CHINA_MAP_USETAGE_START_TRAIN && train && !train->IsRunning() &&
        std::ranges::count(list.ItemList, train->id(), &CGItemListElement::InBagID))
        WillStartTrain();
}

/// A captain may have left with the train on the screen, or a train have come to an empty platform.
void GamePlayer::followTrain() {
    if (views().current() != CUR_PANEL_STATION) return;
    const TrainData* train = railway.GetTrainData();
    if (train && !train->isOnIdleRuns() && train->IsRunning()) views().showRunning(train->id());
    else railway_.fillPlatform();
}

void GamePlayer::on(CGAddItemTrainNotice& notice) {
    if (putOff(notice)) return;
    const int id = notice.ItemElement.InBagID;
    if (!railway.GetTrainDataByID(id) && !railway.GetBackupTrainDataByID(id)) received_.train = id;
    railway_.NewTrainData(notice.ItemElement, notice.ItmeTrain);
    followTrain();
}

void GamePlayer::on(CGMarketTrainListRes& reply) {
    market_.SetMtlr(reply);
    changes.report(Change::Market);
}

void GamePlayer::on(CGAddItemPartNotice& notice) {
    const auto& parts = railway.depot.GetPartDataVec();
    const PartData* known = parts.find(notice.ItemElement.InBagID);
    const int before = known ? known->item.Number : 0;
    railway_.depot.AddPartData(notice.ItemElement, notice.ItemPart);
    addAmount(received_.parts[notice.ItemPart.PartTypeID], int64_t{notice.ItemElement.Number} - before);
    changes.report(Change::Parts);
}

void GamePlayer::on(CGTrainCargoChgNotice& notice) {
    if (putOff(notice)) return;
    TrainData* train = railway_.GetTrainDataByID(notice.Trainid);
    if (!train) return;
    for (const CGItemListElementCargo& cargo : notice.List) train->setNaTrainCargo(cargo.Cid, cargo.Num);
    changes.report(Change::Train, notice.Trainid);
}

void GamePlayer::on(CGPowerChangeNotice& notice) {
    if (putOff(notice)) return;
    TrainData* train = railway_.GetTrainDataByID(notice.TrainID);
    if (!train) return;
    train->train.TrainPower = notice.Power;
    changes.report(Change::Train, notice.TrainID);
}

void GamePlayer::on(CGPowerStorageNotice& notice) {
    powerRecharge_ = notice.Power;
    changes.report(Change::Player);
}

void GamePlayer::on(CGTrainMaterialNotice& notice) {
    for (const CGTrainMaterialListElement& material : notice.List) {
        const int type = material.TrainTypeId;
        if (material.Num == 0) materials_.erase(type);
        else if (material.Num > 0 || materials_.contains(type)) materials_[type] = material.Num;
    }
    changes.report(Change::Parts);
}

void GamePlayer::on(CGTrainChaoZaiNotice& notice) {
    for (const CGTrainChaoZaiListElement& overload : notice.List) {
        railway_.chaoZai[overload.TrainID] = overload;
        changes.report(Change::Train, overload.TrainID);
    }
}

void GamePlayer::on(CGAchieveEffNotice& notice) {
    railway_.achieve.onMsgAchieveEffNotice(notice);
    changes.report(Change::Achieve);
}

void GamePlayer::on(CGNaEventNotice& notice) {
    railway_.naEvents.clear();
    for (const CGNaEventListElement& event : notice.List) railway_.naEvents[event.Stationid] = event.Eid;
    changes.report(Change::Zone);
}

void GamePlayer::on(CGTrainEquipNotice& notice) {
    if (notice.IsAll == 1) railway_.equips.clear();
    for (const CGTrainEquipListElement& equip : notice.List) railway_.putNaEquip(equip);
    changes.report(Change::Zone);
}
