// The player's place among his stations, and what he does with them.
#include <set>

#include "foundation/Errors.h"
#include "panel/OpenStationPanel.h"
#include "panel/QuestPanel.h"
#include "panel/StationSysPanel.h"
#include "panel/TrainListUI.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "staticdata/FuncFormulas.h"
#include "text/MyMsgBox.h"
#include "widgets/Ui.h"

namespace {

constexpr int kNewcomer = 9;  // up to this level the missions open with the first station

}  // namespace

// --- The way from view to view

void GamePlayer::go(View view) {
    switch (view) {
        case View::None:
            return;
        case View::Map:
            return views().showMap();
        case View::Running:
            return views().showRunning(railway.curTrain);
        case View::Station:
            break;
    }
    views().showStation();
    const StationData* station = railway.GetCurSrcStationData();
    if (const StaticStationBean* row = station ? station->GetSs() : nullptr)
        SoundFactory::OnStation(row->size);
    if (missionsShown_ || !guidePassed() || info.Level > kNewcomer) return;
    missionsShown_ = true;
    panel::QuestPanel::open();
}

void GamePlayer::SwitchTrain(int trainId) { go(railway_.SwitchTrain(trainId)); }

void GamePlayer::EnterStation(int stationId) {
    const View view = railway_.RefreshEnterStation(stationId);
    view == View::None ? ui::tell(text::stationNotOpen()) : go(view);
}

void GamePlayer::NextTrain() {
    if (const int next = railway.NextTrain(); isId(next)) SwitchTrain(next);
}

void GamePlayer::PreTrain() {
    if (const int previous = railway.PreTrain(); isId(previous)) SwitchTrain(previous);
}

void GamePlayer::ClickStation(int stationId) {
    if (views().usetage() == CHINA_MAP_USETAGE_NORMAL) EnterStation(stationId);  // else the map plans
}

void GamePlayer::OnExit() {
    const int train = railway.waitingTrain();
    isId(train) ? SwitchTrain(train) : EnterStation();
}

void GamePlayer::OnGoBackStation() {
    const bool idleRun = isId(railway.trainGuaJi);
    ClearTrainDataGuaJi();
    const bool stillWaits = isId(railway.curTrain) && railway.waitingTrain() == railway.curTrain;
    stillWaits || plannedFrom_ == CUR_PANEL_MAP ? OnExit() : EnterStation();
    if (idleRun) panel::TrainListUI::open();
}

// --- Buying, improving, closing

void GamePlayer::reqUpgradeStation(int stationId) {
    ask(
        CGStationUpgradeReq{.StationID = stationId},
        [=, this](auto&) {
            if (StationData* station = railway_.GetStationDataByID(stationId)) ++station->station.Level;
            changes.report(Change::Station, stationId);
            playSound(SND_STATION_UPGRADE);
            ui::tell(text::stationUpgrading(stationName(stationId)));
        },
        everyTime(
            {{Error::building_max, text::stationAtHighest}}));  // else it speaks of the zone's buildings
}

void GamePlayer::ReqDirectStationUpgrade(int stationId) {
    if (info.Token < 1) return ShowError(Error::tokens);
    ask(
        CGDirectStationUpgradeReq{.StationID = stationId},
        [=, this](auto&) {
            if (EventData* upgrade = railway_.GetEdUpgrade(stationId))
                upgrade->en.EndTime = static_cast<double>(GetSvrTm());
            changes.report(Change::Station, stationId);
            ui::tell(text::spedUp());
        },
        everyTime());
}

void GamePlayer::reqSetStationCome(int stationId, bool accepts) {
    const auto report = [=, this] { changes.report(Change::Station, stationId); };  // a box waits ticked
    const auto take = [=, this](auto&) {
        if (StationData* station = railway_.GetStationDataByID(stationId))
            station->station.IsOpenCome = accepts;
    };
    if (!ask(CGSetStationComeReq{.StationID = stationId, .IsOpenCome = accepts}, take, {.always = report}))
        report();
}

void GamePlayer::ReqSetWaitOpenProvince(int province) {
    ask(CGSetWaitOpenProvinceReq{.PorvinceID = province}, [=, this](auto&) {
        railway_.provinces[province] = 0;
        waitOpenProvince_ = province;
        changes.report(Change::Provinces, province);
        if (const auto* row = StaticMgr::GetProvinceNear(province)) guide_.ShowStep(row->guide);
    });
}

void GamePlayer::ReqOpenNewStation(int stationId, int reqType) {
    if (railway.GetStationDataByID(stationId)) return ui::tell(text::stationOwned(stationName(stationId)));
    Ask how = everyTime();
    how.onError = [=, this](int code) {
        showRefusal(code, texts::MyMsgBox::openWithTokens(),
                    weakly(this, [=, this] { TipsOpenNewStationByToken(stationId); }));
    };
    ask(
        CGOpenNewStationReq{.StationID = stationId, .ReqType = reqType},
        [=, this](auto&) {
            railway_.ActiveStation({.StationID = stationId, .Level = 1, .IsOpenCome = 1});
            panel::OpenStationPanel::close();
            playSound(SND_BUY_STATION);
        },
        std::move(how));
}

void GamePlayer::TipsOpenNewStationByToken(int stationId) {
    if (stationId < 1) return;
    ui::ask(text::askOpenStation(stationName(stationId),
                                 Func::GetBuyStationGold(stationId) / Func::kGoldForToken),
            weakly(this, [this, stationId] { ReqOpenNewStation(stationId, 1); }));
}

void GamePlayer::ReqPostAd(int stationId) { advertise<CGPostADReq>(stationId); }
void GamePlayer::ReqPostDirectAd(int stationId) { advertise<CGPostDirectADReq>(stationId); }

template <class Req>
void GamePlayer::advertise(int stationId) {
    if (!railway.GetStationDataByID(stationId)) return;
    ask(
        Req{.StationID = stationId},
        [=, this](auto&) {
            playSound(SND_AD);
            ui::tell(text::advertPlaced(stationName(stationId)));
            // Whom it brings doesn't wait for the next half hour.
            if (StationData* station = railway_.GetStationDataByID(stationId)) station->lastRefresh = 0;
            if (railway.curSrcStation == stationId) ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
        },
        everyTime());
}

void GamePlayer::ReqSaleStation(int stationId) {
    ask(
        CGCloseStationReq{.StationID = stationId},
        [=, this](auto&) {
            railway_.InactiveStation(stationId);
            panel::StationSysPanel::close();
            views().showMap();
            ui::tell(text::stationSold(stationName(stationId)));
        },
        everyTime());
}

// --- From the server

void GamePlayer::on(CGStationListNotice& notice) { railway_.SetStationList(notice); }

/// Silent: those that have long been running come at each login.
void GamePlayer::on(CGEventNotice& notice) { railway_.OnEventNotice(notice); }

void GamePlayer::on(CGProvinceOpenListNotice& notice) {
    for (const CGProvinceOpenListElement& province : notice.List) {
        if (province.Status == 0) {
            waitOpenProvince_ = province.ProvinceID;
            continue;
        }
        railway_.provinces[province.ProvinceID] = province.Status;
        if (waitOpenProvince_ == province.ProvinceID) waitOpenProvince_ = 0;
    }
    changes.report(Change::Provinces);
}

std::vector<int> GamePlayer::getVecNearProvince() const {
    std::set<int> near;
    for (const auto& [id, status] : railway.provinces) {
        const StaticProvinceNearBean* row = status ? StaticMgr::GetProvinceNear(id) : nullptr;
        for (const int neighbour : orEmpty(row).neighbours)
            if (neighbour > 0) near.insert(neighbour);
    }
    return {near.begin(), near.end()};
}
