// The zone's cargo: permits, loading, warehouses and factories, the bag, equipment, trade tasks.
#include <algorithm>

#include "foundation/Errors.h"
#include "panel/ZoneBagPanel.h"
#include "panel/ZoneTradePanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "staticdata/FuncZoneCargo.h"
#include "widgets/Ui.h"

void GamePlayer::onNaCargoChg(const std::vector<CGNaCargoListElement>& counts, bool clearFirst) {
    zoneCargo_.onNaCargoChg(counts, clearFirst);
    changes.report(Change::ZoneCargo);
}

// --- Permits

void GamePlayer::reqNaXkzInfo(int station, bool offer) {
    ask(CGNaXkzInfoReq{.Stationid = station}, [=, this](const CGNaXkzInfoRes& reply) {
        if (reply.List.empty()) return ui::tell(text::needsNoPermit());
        zoneCargo_.permits[station] = reply.List[0];
        if (offer) tipBuyXkz(station, reply.List[0].Price);
        changes.report(Change::ZoneCargo);
    });
}

void GamePlayer::tipBuyXkz(int station, int price) {
    const std::string& name = orEmpty(StaticMgr::GetStation(station)).name;
    const bool gems = info.GreenCrystal < price;
    ui::ask(gems ? text::askBuyPermitForGems(name, price) : text::askBuyPermit(name, price),
            weakly(this, [=, this] { reqNaBuyXkz(station, gems); }));
}

void GamePlayer::reqNaBuyXkz(int station, bool withGems) {
    ask(CGNaBuyXkzReq{.Stationid = station, .Type = withGems}, [=, this](auto&) {
        ui::notice(text::permitBought());
        zoneCargo_.permits[station].IsBuy = 1;
        changes.report(Change::ZoneCargo);
    });
}

// --- Loading

void GamePlayer::reqNaZmqInfo() {
    zoneCargo_.warehouses.reset();
    ask(CGNaZmqInfoReq{}, [this](const CGNaZmqInfoRes& reply) {
        zoneCargo_.warehouses = reply.CangkuList;
        onNaCargoChg(reply.CargoList, true);
    });
}

void GamePlayer::reqNaStationCargo(int station) {
    zoneCargo_.offers.erase(station);
    ask(CGNaStationCargoReq{.Sid = station}, [=, this](const CGNaStationCargoRes& reply) {
        zoneCargo_.offers[station] = reply;
        changes.report(Change::ZoneCargo);
    });
}

void GamePlayer::reqNaTrainCargoChg(int trainId, int cargo, int count, bool isUp) {
    const TrainData* train = railway.GetTrainDataByID(trainId);
    if (!train) return;
    const int station = train->train.SrcStationID;  // that of the dialog which asks, whatever happens next
    ask(CGNaTrainCargoChgReq{.TrainID = trainId, .Cid = cargo, .Num = count, .IsUp = isUp},
        [=, this](const CGNaTrainCargoChgRes& reply) {
            if (reply.IsZmq) zoneCargo_.chgZmqCargo(cargo, reply.Num);
            else zoneCargo_.chgStationCargo(station, cargo, reply.Num);
            changes.report(Change::ZoneCargo);
            changes.report(Change::Train, trainId);
        },
        {.onError = [=, this](int code) {
            code == Error::no_permit ? reqNaXkzInfo(station, true) : ShowError(code);
        }});
}

// --- Warehouses and factories

void GamePlayer::reqNaCargoInfo() {
    ask(CGNaCargoInfoReq{}, [this](const CGNaCargoInfoRes& reply) { onNaCargoChg(reply.List, true); });
}

void GamePlayer::reqNaCangKuInfo(int building) {
    zoneCargo_.works.erase(building);
    ask(CGNaCangKuInfoReq{.Bid = building}, [=, this](const CGNaCangKuInfoRes& reply) {
        zoneCargo_.works[building] = {.level = reply.Lv, .extra = reply.ExNum};
        changes.report(Change::ZoneCargo);
    });
}

void GamePlayer::reqNaCargoRemove(int cargo, int count) {
    ask(CGNaCargoRemoveReq{.Cid = cargo, .Num = count}, [=, this](const CGNaCargoRemoveRes& reply) {
        ui::notice(text::cargoDropped());
        onNaCargoChg({{.Cid = cargo, .Num = reply.Num}});
    });
}

void GamePlayer::reqNaGoodsSell(int cargo, int count) {
    ask(CGNaGoodsSellReq{.Cid = cargo, .Num = count}, [=, this](const CGNaGoodsSellRes& reply) {
        onNaCargoChg({{.Cid = cargo, .Num = zoneCargo.getHaveNaCargoNum(cargo) - count}});
        ui::notice(text::gotScore(wholeScore(reply.Score)));
    });
}

void GamePlayer::reqNaFactoryInfo(int building) {
    zoneCargo_.works.erase(building);
    ask(CGNaFactoryInfoReq{.Bid = building}, [=, this](const CGNaFactoryInfoRes& reply) {
        zoneCargo_.works[building] = {.level = reply.Lv,
                                      .extra = reply.ExNum,
                                      .produced = reply.Pnum,
                                      .stored = reply.CangKuCur,
                                      .room = reply.CangKuMax};
        changes.report(Change::ZoneCargo);
    });
}

void GamePlayer::reqNaFactoryProduce(int product, int count) {
    ask(CGNaFactoryProduceReq{.Cid = product, .Num = count}, [=, this](const CGNaFactoryProduceRes& reply) {
        ui::notice(text::produced());
        zoneCargo_.onProduceOk(product, count, reply.List);
        changes.report(Change::ZoneCargo);
    });
}

// --- The bag

void GamePlayer::reqNaBuildUI() {
    ask(CGNaBuildUIReq{}, [this](const CGNaBuildUIRes& reply) {
        zoneCargo_.storedBuildings = reply.List;
        zoneCargo_.trainDrawings = reply.DrawingList;
        changes.report(Change::ZoneCargo);
        if (!panel::ZoneBagPanel::isShown()) panel::ZoneBagPanel::open();
    });
}

void GamePlayer::reqNaBuildUIDel(int64_t dataId, bool landscape) {
    const CGNaBuildUIDelReq request{.Landscape = landscape, .DataId = static_cast<double>(dataId)};
    ask(request, [=, this](auto&) {
        std::erase_if(zoneCargo_.storedBuildings, [&](const CGZoneBuildUIElement& stored) {
            return stored.DataId == request.DataId && stored.Landscape == request.Landscape;
        });
        changes.report(Change::ZoneCargo);
    });
}

void GamePlayer::reqNaTrainDrawingSell(int trainType, int count) {
    ask(CGNaTrainDrawingSellReq{.TrainTypeId = trainType, .Num = count}, [=, this](auto&) {
        ui::notice(text::sold());
        auto& drawings = zoneCargo_.trainDrawings;
        const auto sold = std::ranges::find(drawings, trainType, &CGZoneDrawingUIElement::TrainTypeId);
        if (sold != drawings.end() && (sold->Num -= count) == 0) drawings.erase(sold);
        changes.report(Change::ZoneCargo);
    });
}

void GamePlayer::reqNaBuildingDrawingSell(int building, int count) {
    ask(CGNaBuildingDrawingSellReq{.Bid = building, .Num = count}, [](auto&) { ui::notice(text::sold()); });
}

// --- Equipment

void GamePlayer::reqNaEquipOnTrain(int64_t gid, int trainId) {
    ask(CGNaEquipOnTrainReq{.Gid = static_cast<double>(gid), .Trainid = trainId}, [=, this](auto&) {
        ui::notice(text::equipFitted());
        railway_.setNaEquip(gid, trainId);
    });
}

void GamePlayer::reqNaEquipSell(int64_t gid) {
    ask(CGNaEquipSellReq{.Gid = static_cast<double>(gid)}, [=, this](auto&) {
        ui::notice(text::sold());
        railway_.equips.erase(gid);
        changes.report(Change::Zone);
    });
}

// --- Trade tasks

void GamePlayer::reqNaTradeCenterUI() {
    const auto show = [this](const CGNaTradeCenterUIRes& reply) {
        zoneCargo_.tradeLevel = reply.Lv;
        zoneCargo_.dayTasks = {reply.DayNum, reply.DayMax, reply.Day};
        zoneCargo_.weekTasks = {reply.WeekNum, reply.WeekMax, reply.Week};
        changes.report(Change::ZoneCargo);
        if (!panel::ZoneTradePanel::isShown()) panel::ZoneTradePanel::open();
    };
    ask(CGNaTradeCenterUIReq{}, show, anyResult());
}

void GamePlayer::reqNaTradeTaskAcceptDrop(int taskId, bool accept) {
    ask(CGNaTradeTaskAcceptDropReq{.TaskId = taskId, .St = accept},
        [=, this](const CGNaTradeTaskAcceptDropRes& reply) {
            zoneCargo_.acceptOrDrop(taskId, reply.CurSt);
            changes.report(Change::ZoneCargo);
        },
        {.texts = {{Error::gone, text::taskChanged}}});
}

void GamePlayer::reqNaTradeTaskAward(int taskId) {
    ask(CGNaTradeTaskAwardReq{.TaskId = taskId}, [=, this](auto&) {
        zoneCargo_.onAwardSuccess(taskId);
        changes.report(Change::ZoneCargo);
    });
}
