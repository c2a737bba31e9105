// Trains, the parts that they are made of, the garage and the market.
#include <algorithm>

#include "data/FuncRailway.h"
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
    int CGItemListElementTrain::*level;
} kAttributes[] = {{text::speed, &CGItemListElementTrain::SpeedLevel},
                   {text::distance, &CGItemListElementTrain::RangeLevel},
                   {text::weight, &CGItemListElementTrain::WeightLevel},
                   {text::power, &CGItemListElementTrain::PowerLevel}};

}  // namespace

void GamePlayer::ReqUpgradeTrain(int attribute) {
    const int trainId = railway.curTrain;
    if (!railway.GetTrainData() || attribute < TRAINUPDATE_SPEED || attribute > TRAINUPDATE_POWER) return;
    ask(
        CGTrainUpgradeReq{.TrainID = trainId, .UpgradeType = attribute},
        [=, this](auto&) {
            TrainData* train = railway.GetTrainDataByID(trainId);
            if (!train) return;
            const auto& [name, level] = kAttributes[attribute];
            ++(train->train.*level);
            changes.report(Change::Train, trainId);
            ui::tell(text::trainUpgraded(train->name(), name()));
        },
        plain());
}

bool GamePlayer::ReqTrainRename(const std::string& name) {
    const auto taken = [&](const TrainData& train) { return train.train.TrainName == name; };
    for (const auto* trains : {&railway.trains(), &railway.backupTrains()})
        for (const TrainData& train : *trains)
            if (taken(train)) return false;
    const int trainId = railway.curTrain;
    if (!railway.GetTrainData()) return true;
    ask(
        CGTrainRenameReq{.TrainID = trainId, .NewName = name},
        [=, this](auto&) {
            if (TrainData* train = railway.GetTrainDataByID(trainId)) train->train.TrainName = name;
            changes.report(Change::Train, trainId);
            ui::tell(text::trainRenamed());
        },
        plain({{kNameRefused, text::badTrainName}}));
    return true;
}

void GamePlayer::ReqEnableTrain(int trainId) {
    if (!railway.GetCurSrcStationData()) return ui::tell(text::stationNotOpen());
    const int station = railway.curSrcStation;
    ask(
        CGEnableTrainReq{.StationID = station, .InBagID = trainId},
        [=, this](auto&) {
            go(railway.EnableTrain(trainId, station));
            ui::tell(text::trainInService());
        },
        plain());
}

void GamePlayer::ReqDisableTrain(int trainId) {
    ask(
        CGDisableTrainReq{.InBagID = trainId},
        [=, this](auto&) {
            panels().close(Panel::TrainDetailPanel);
            go(railway.DisableTrain(trainId));
            ui::tell(text::trainStored());
        },
        withPass());
}

void GamePlayer::ReqInstallTrain(int trainType, int count) {
    count = std::max(count, 1);
    ask(
        CGTrainInstallReq{.TrainTypeID = trainType, .Num = count},
        [=, this](auto&) {
            railway.depot.OnTrainInstalled(trainType, count);
            changes.report(Change::Parts);
            ui::notice(text::assembled(count));
        },
        plain());
}

void GamePlayer::ReqTrainFillPart(int trainType) {
    ask(
        CGTrainFillPartReq{.TrainTypeID = trainType},
        [=, this](const CGTrainFillPartRes& reply) {
            railway.depot.OnTrainInstalled(trainType, 1);
            info.FillPartTime = reply.Time;
            changes.report(Change::Parts);
            ui::tell(text::filledAndAssembled());
        },
        purchase());
}

void GamePlayer::ReqTrainGroupCompose(int grows, int material, bool isTrain, std::function<void()> then) {
    ask(
        CGTrainGroupComposeReq{.TrainID0 = grows, .TrainID1 = material, .IsTrain = isTrain},
        [=, this](auto&) {
            if (TrainData* train = railway.GetTrainDataByID(grows)) ++train->train.GroupNum;
            if (isTrain) railway.DelTrain(material);
            changes.report(Change::Train, grows);
            ui::tell(text::coupled());
            if (then) then();
        },
        plain());
}

// --- Garage

void GamePlayer::ReqGrarageUpgradeReq(int reqType) {
    Ask how = plain();
    how.onError = [this](int code) { showOffer(code, CON_TIPS_FLAG_BUY_GOLD_GARAGE); };
    ask(
        CGGarageUpgradeReq{.ReqType = reqType},
        [this](auto&) {
            ++info.TrainMaxNum;
            changes.report(Change::Player);
            ui::tell(text::slotAdded());
        },
        std::move(how));
}

void GamePlayer::tipsGarageByToken() {
    ui::ask(texts::MyMsgBox::askAddSlot(Func::GetNextPlaceGold(info.TrainMaxNum) / Func::kGoldForToken),
            weakly(this, [this] { ReqGrarageUpgradeReq(1); }));
}

// --- Purchases

RequestRoad::Ask GamePlayer::purchase(ErrorTexts texts) {
    received_ = {};
    Ask how = plain(std::move(texts));
    how.always = [this] { received_ = {}; };
    return how;
}

void GamePlayer::ReqMarketList() { panels().open(Panel::MarketListUI); }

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
            railway.depot.OnSalePart(partId, count);
            changes.report(Change::Parts);
        },
        withPass());
}

// --- From the server

void GamePlayer::on(CGItemListRes& list) {
    switch (list.PacketType) {
        case BagType_Part:
            railway.depot.SetIlr(list);
            return changes.report(Change::Parts);
        case BagType_Capt:
            return railway.setCaptainList(list);
        case BagType_Train:
            break;
        default:
            return;
    }
    railway.SetTrainListData(list);
    followTrain();
    // A planned departure begins anew with the new list.
    const TrainData* train = railway.GetTrainData();
    if (views().usetage() == CHINA_MAP_USETAGE_START_TRAIN && train && !train->IsRunning()) WillStartTrain();
}

/// A captain may have left with the train on the screen.
void GamePlayer::followTrain() {
    const TrainData* train = railway.GetTrainData();
    if (train && views().current() == CUR_PANEL_STATION && train->train.TrainPlace == 0 && train->IsRunning())
        views().showRunning(train->id());
}

void GamePlayer::on(CGAddItemTrainNotice& notice) {
    railway.NewTrainData(notice.ItemElement, notice.ItmeTrain);
    received_.train = notice.ItemElement.InBagID;
    followTrain();
}

void GamePlayer::on(CGMarketTrainListRes& reply) {
    market.SetMtlr(reply);
    changes.report(Change::Market);
}

void GamePlayer::on(CGAddItemPartNotice& notice) {
    const auto& parts = railway.depot.GetPartDataVec();
    const PartData* known = parts.find(notice.ItemElement.InBagID);
    const int before = known ? known->item.Number : 0;
    railway.depot.AddPartData(notice.ItemElement, notice.ItemPart);
    received_.parts[notice.ItemPart.PartTypeID] += notice.ItemElement.Number - before;
    changes.report(Change::Parts);
}

void GamePlayer::on(CGTrainCargoChgNotice& notice) {
    TrainData* train = railway.GetTrainDataByID(notice.Trainid);
    if (!train) return;
    for (const CGItemListElementCargo& cargo : notice.List) train->setNaTrainCargo(cargo.Cid, cargo.Num);
    changes.report(Change::Train, notice.Trainid);
}

void GamePlayer::on(CGPowerChangeNotice& notice) {
    TrainData* train = railway.GetTrainDataByID(notice.TrainID);
    if (!train) return;
    train->train.TrainPower = notice.Power;
    changes.report(Change::Train, notice.TrainID);
}

void GamePlayer::on(CGPowerStorageNotice& notice) {
    powerRecharge = notice.Power;
    changes.report(Change::Player);
}

void GamePlayer::on(CGTrainMaterialNotice& notice) {
    for (const CGTrainMaterialListElement& material : notice.List) {
        if (material.Num) materials[material.TrainTypeId] = material.Num;
        else materials.erase(material.TrainTypeId);
    }
    changes.report(Change::Parts);
}

void GamePlayer::on(CGTrainChaoZaiNotice& notice) {
    for (const CGTrainChaoZaiListElement& overload : notice.List) {
        railway.chaoZai[overload.TrainID] = overload;
        changes.report(Change::Train, overload.TrainID);
    }
}

void GamePlayer::on(CGAchieveEffNotice& notice) {
    railway.achieve.onMsgAchieveEffNotice(notice);
    changes.report(Change::Achieve);
}

void GamePlayer::on(CGNaEventNotice& notice) {
    railway.naEvents.clear();
    for (const CGNaEventListElement& event : notice.List) railway.naEvents[event.Stationid] = event.Eid;
    changes.report(Change::Zone);
}

void GamePlayer::on(CGTrainEquipNotice& notice) {
    if (notice.IsAll == 1) railway.equips.clear();
    for (const CGTrainEquipListElement& equip : notice.List)
        railway.equips[static_cast<int64_t>(equip.Gid)] = equip;
    changes.report(Change::Zone);
}
