// The buildings of the free trade zone: the plot, levels, drawings, and the draws of design and research.
#include "panel/NaHelpPanel.h"
#include "panel/NaTaskBuildPanel.h"
#include "panel/ZoneBuildLvUpPanel.h"
#include "panel/ZoneBuildingCreatePanel.h"
#include "panel/ZoneBuildingDesignPanel.h"
#include "panel/ZoneResearchPanel.h"
#include "panel/ZoneTradePanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "widgets/Ui.h"

namespace {
/// Good or bad, the answer ends the edit.
RequestRoad::Ask endsTheEdit() {
    return {.always = [] {
        if (ZoneView* view = views().GetZoneScene()) view->onEditAnswered();
    }};
}

/// Asks what something costs. A refusal that brings the costs is shown like a yes: they say what is missing.
template <class Req, class Show>
void askForCosts(Req request, Show show) {
    hub().ask(
        std::move(request),
        [show](const typename Req::Reply& reply) {
            if (reply.Res && reply.List.empty()) hub().ShowError(reply.Res);
            else show(reply);
        },
        RequestRoad::anyResult());
}
}  // namespace

// --- Drawings

void GamePlayer::reqNaGetAllBuildingDrawing() {
    if (zone.drawingsKnown) return;
    ask(CGNaGetAllBuildingDrawingReq{}, [this](const CGNaGetAllBuildingDrawingRes& reply) {
        zone_.setDrawings(reply.List);
        changes.report(Change::Zone);
    });
}

void GamePlayer::on(CGNaBuildingDrawingChgNotice& notice) {
    zone_.setDrawingNum(notice.Bid, notice.CurNum);
    changes.report(Change::Zone);
}

// --- The plot

void GamePlayer::reqNaOpen(int zoneId) {
    ask(CGNaOpenReq{},
        [=, this](const CGNaOpenRes& reply) {
            const auto* plot = StaticMgr::GetStaticNaZoneCommonBean(zoneId);
            if (!plot) return;
            zone_.open(reply, plot->rows, plot->columns);
            changes.report(Change::Zone);
            if (ZoneView* view = views().GetZoneScene()) view->onOpenZone(reply.IsShowGuide);
        },
        {.onError = [](int) {}});
}

void GamePlayer::reqNaCreateBuild(ZoneBuildData building) {
    ask(
        CGNaCreateBuildReq{.DrawingId = building.drawing ? static_cast<int>(building.dataId) : 0,
                           .DataId = building.drawing ? 0 : static_cast<double>(building.dataId),
                           .Landscape = building.landscape,
                           .X = building.start.col,
                           .Y = building.start.row,
                           .Mirror = building.mirror},
        [building, this](const CGNaCreateBuildRes& reply) mutable {
            building.dataId = static_cast<int64_t>(reply.DataId);
            zone_.place(building);
            zone_.prosperity = reply.Prosperity;
            onNaCargoChg(reply.List);
            changes.report(Change::Zone);
        },
        endsTheEdit());
}

void GamePlayer::reqNaMoveBuild(ZoneBuildData building) {
    ask(
        CGNaMoveBuildReq{.DataId = static_cast<double>(building.dataId),
                         .Bid = building.buildId,
                         .Landscape = building.landscape,
                         .X = building.start.col,
                         .Y = building.start.row,
                         .Mirror = building.mirror},
        [=, this](const CGNaMoveBuildRes&) {
            zone_.remove(building.dataId, building.landscape);
            zone_.place(building);
            changes.report(Change::Zone);
        },
        endsTheEdit());
}

void GamePlayer::reqNaRecycleBuild(ZoneBuildData building) {
    ask(
        CGNaRecycleBuildReq{.DataId = static_cast<double>(building.dataId),
                            .Bid = building.buildId,
                            .Landscape = building.landscape},
        [=, this](const CGNaRecycleBuildRes& reply) {
            zone_.remove(building.dataId, building.landscape);
            zone_.prosperity = reply.Prosperity;
            changes.report(Change::Zone);
        },
        endsTheEdit());
}

// --- What a building or its next level needs

void GamePlayer::reqNaBuildDrawingCheck(int building) {
    askForCosts(CGNaBuildDrawingCheckReq{.BuildId = building}, [=](const CGNaBuildDrawingCheckRes& reply) {
        panel::ZoneBuildingCreatePanel::open({.building = building, .check = reply});
    });
}

void GamePlayer::reqNaBuildLvupCheck(int building, int64_t dataId) {
    askForCosts(CGNaBuildLvupCheckReq{.BuildId = building, .DataId = static_cast<double>(dataId)},
                [=](const CGNaBuildLvupCheckRes& reply) {
                    panel::ZoneBuildLvUpPanel::open({.building = building, .dataId = dataId, .check = reply});
                });
}

void GamePlayer::reqNaBuildingLvUp(int building) {
    ask(CGNaBuildingLvUpReq{.Bid = building}, [=, this](const CGNaBuildingLvUpRes& reply) {
        onNaCargoChg(reply.List);
        const auto* kind = StaticMgr::GetStaticZoneBuildShowBean(building);
        const int type = kind ? kind->type : 0;
        if (type == NaBuilding_Type_Factory || type == NaBuilding_Type_CangKu) zoneCargo_.raised(building);
        changes.report(Change::ZoneCargo);
        reopenZoneDialog(type);
    });
}

void GamePlayer::reqNalandscapeLvUp(int64_t dataId) {
    ask(CGNalandscapeLvUpReq{.Gid = static_cast<double>(dataId)}, [this](const CGNalandscapeLvUpRes& reply) {
        onNaCargoChg(reply.List);
        zone_.prosperity = reply.Prosperity;
        changes.report(Change::Zone);
    });
}

/// These three show the server's figures only, so after a change they are asked for anew.
void GamePlayer::reopenZoneDialog(int buildingType) {
    switch (buildingType) {
        case NaBuilding_Type_Research:
            panel::ZoneResearchPanel::close();
            return reqNaResearchUI();
        case NaBuilding_Type_Design:
            panel::ZoneBuildingDesignPanel::close();
            return reqNaBuildingDesignUI();
        case NaBuilding_Type_Trade:
            panel::ZoneTradePanel::close();
            return reqNaTradeCenterUI();
    }
}

// --- Design and research; what is drawn comes as notices

void GamePlayer::reqNaResearchUI() {
    ask(CGNaResearchUIReq{},
        [](const CGNaResearchUIRes& reply) { panel::ZoneResearchPanel::open({.institute = reply}); });
}

void GamePlayer::reqNaResearchLottory(int type, int count) {
    ask(CGNaResearchLottoryReq{.Type = type, .Num = count}, [=, this](const CGNaResearchLottoryRes&) {
        ui::notice(type == NA_LOTTERY_RESEARCH_TRAIN_DRAWING ? text::drewTrainDrawings(count)
                                                             : text::researched(count));
        reopenZoneDialog(NaBuilding_Type_Research);
    });
}

void GamePlayer::reqNaBuildingDesignUI() {
    ask(CGNaBuildingDesignUIReq{}, [](const CGNaBuildingDesignUIRes& reply) {
        panel::ZoneBuildingDesignPanel::open({.office = reply});
    });
}

void GamePlayer::reqNaBuildingDesignLottory(int type, int count) {
    ask(CGNaBuildingDesignLottoryReq{.Type = type, .Num = count},
        [=, this](const CGNaBuildingDesignLottoryRes&) {
            ui::notice(text::designed(count));
            reopenZoneDialog(NaBuilding_Type_Design);
        });
}

void GamePlayer::reqNaGuideComplete() {
    const auto goOn = [](const CGNaGuideCompleteRes&) {
        if (!panel::NaHelpPanel::isShown()) return;  // he has left without the answer
        panel::NaHelpPanel::close();
        panel::NaTaskBuildPanel::open();
    };
    ask(CGNaGuideCompleteReq{}, goOn, anyResult());
}
