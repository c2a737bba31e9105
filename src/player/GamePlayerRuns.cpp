// Loading, planning, departing, arriving.
#include <algorithm>

#include "data/FuncRailway.h"
#include "foundation/Errors.h"
#include "panel/TrainListUI.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "staticdata/FuncFormulas.h"
#include "widgets/Ui.h"

// --- Goods

int GamePlayer::LoadGoods(int goodsId, bool quiet) {
    const int result = railway_.LoadGoods(goodsId);
    if (result == -1) {
        ui::notice(text::noTrainToStart(stationName(railway.curSrcStation)));
    } else if (result == -2) {
        const StaticTrainBean* type = railway.GetTrainData()->GetStb();
        ui::notice(text::trainFull(type ? type->name : ""));
    } else if (!quiet) {
        LoadGoodsRefsh();
    }
    return result;
}

int GamePlayer::UnloadGoods(int goodsId, bool quiet) {
    const int result = railway_.UnloadGoods(goodsId);
    if (result == -1) ui::notice(text::noTrainToStart(stationName(railway.curSrcStation)));
    else if (!quiet) UnloadGoodsRefsh();
    return result;
}

void GamePlayer::LoadGoodsRefsh() { playSound(SND_ABOARD); }
void GamePlayer::UnloadGoodsRefsh() { playSound(SND_TAKE_OFF); }

bool GamePlayer::isMissionGoods(const GoodsData& goods) const {
    for (const CGMissionListElement* mission : GetDailyQuestVec()) {
        const StaticQuestBean* row = StaticMgr::GetQuest(mission->MissionTypeID);
        if (row->goal == QuestSubType_Cargo && row->target == goods.goods.GoodsTypeID) return true;
    }
    return false;
}

void GamePlayer::ReqSrcStationGoodsList(int type) {
    StationData* station = railway_.GetCurSrcStationData();
    if (!station) return;
    const int stationId = station->id();
    if (type == REQ_TYPE_NORMAL && !station->CanRefresh(GetSvrTm())) {
        changes.report(Change::Goods, stationId);
    } else if (type == REQ_TYPE_FORCE && info.Token < Func::GetFreshTokenUse(stationId) &&
               goodsRefreshFreeTimes_ < 1) {
        ShowError(Error::tokens);
    } else {
        const auto take = [=, this, asked = GetSvrTm()](const CGGoodsListRes& reply) {
            StationData* refreshed = railway_.GetStationDataByID(stationId);
            if (refreshed && type == REQ_TYPE_NORMAL) refreshed->Refreshed(asked);
            if (reply.RefreshStatus == 1) railway_.SetGoodsDataList(stationId, reply);
            else if (type == REQ_TYPE_FORCE) ShowError(Error::no_new_goods);
            changes.report(Change::Goods, stationId);
        };
        const bool asks = ask(railway.goodsListReq(type), take, {.wait = text::working});
        if (asks && type == REQ_TYPE_FORCE && goodsRefreshFreeTimes_ > 0) --goodsRefreshFreeTimes_;
    }
    reqGoodsRefreshTimes(stationId);
}

/// What isn't known isn't free: until the answer comes, another station has no free refresh.
void GamePlayer::reqGoodsRefreshTimes(int stationId) {
    if (std::exchange(refreshesOf_, stationId) != stationId) goodsRefreshFreeTimes_ = 0;
    ask(CGGoodsRefreshTimesReq{.Stationid = stationId},
        [this](CGGoodsRefreshTimesRes reply) {
            // An older answer is another station's, or doesn't know of the latest refresh.
            if (!pending<CGGoodsRefreshTimesReq>()) on(reply);
        },
        {.wait = kNoWaitBox, .repeat = Repeat::Sent});
}

void GamePlayer::on(CGGoodsRefreshTimesRes& reply) {
    goodsRefreshFreeTimes_ = reply.Times;
    changes.report(Change::Station, railway.curSrcStation);
}

// --- Departure

void GamePlayer::plan(int usetage, const TrainData* train) {
    if (!train) return;
    railway_.trainGuaJi = usetage == CHINA_MAP_USETAGE_START_TRAIN_GUAJI ? train->id() : InvalidID;
    if (views().current() != CUR_PANEL_MAP_WP) plannedFrom_ = views().current();
    views().showMap(usetage, train->id());
    views().focusStation(train->train.SrcStationID);
}

void GamePlayer::WillStartTrain() { plan(CHINA_MAP_USETAGE_START_TRAIN, railway.GetTrainData()); }

void GamePlayer::WillStartTrainGuaJi(int trainId) {
    panel::TrainListUI::close();
    plan(CHINA_MAP_USETAGE_START_TRAIN_GUAJI, railway.GetTrainDataByID(trainId));
}

std::vector<int> GamePlayer::routeToGo(int savedRoute) const {
    std::vector<int> route;
    if (savedRoute != InvalidID) {
        if (railway.savedRoutes && railway.savedRoutes->contains(savedRoute))
            route = railway.savedRouteFromHere(railway.savedRoutes->at(savedRoute));
    } else if (railway.GetCurDestStationData()) {
        route = railway.plannedRoute();
    }
    // A captain may have taken the train elsewhere since it was planned.
    const TrainData* train = railway.GetTrainData();
    const bool fromHere = train && !route.empty() && route.front() == train->train.SrcStationID;
    return fromHere ? route : std::vector<int>{};
}

void GamePlayer::ReqStartTrain(int savedRoute) {
    const std::vector<int> route = routeToGo(savedRoute);
    if (route.size() < 2) return ui::notice(text::chooseDestination());
    Ask how = everyTime();
    how.onError = [this](int code) {
        views().showStation();
        ShowError(code);
    };
    const int trainId = railway.curTrain;
    ask(
        railway.startTrainsReq(route),
        [=, this, aboard = railway.GetVecLoadGoods(trainId)](auto&) {
            // Others may have got in or out before a late answer.
            for (const int goods : std::vector(railway.GetVecLoadGoods(trainId)))
                if (!std::ranges::count(aboard, goods)) railway_.unload(trainId, goods);
            for (const int goods : aboard) railway_.load(trainId, goods);
            if (!railway_.ResStartTrain(trainId, route)) return;
            views().showRunning(trainId);
            checkFreeTrain();
            SoundFactory::OnDepart();
        },
        std::move(how));
}

// --- Arrival

void GamePlayer::ReqDirectArrival(int trainId) {
    const TrainData* train = railway.GetTrainDataByID(trainId);
    if (!train) return;
    if (info.Level > Func::kFreeArrivalLevel && info.Token < Func::GetTrainAccToken(*train))
        return ShowError(Error::tokens);
    Ask how = everyTime();
    how.onError = [=, this](int code) {
        const TrainData* still = railway.GetTrainDataByID(trainId);
        if (still && still->IsRunning()) ShowError(code);  // else it has just arrived by itself
    };
    ask(
        CGDirectArrivalReq{.TrainID = trainId},
        [=, this](auto&) {
            if (const CaptainData* captain = railway.GetCaptainDataByTrainID(trainId))
                railway_.getCaptainDataByCapID(captain->id())->wayStations.clear();
            if (guidePassed()) ui::tell(text::spedUp());  // else the guide says it
            SwitchTrain(trainId);
        },
        std::move(how));
}

void GamePlayer::on(CGArrivalNotice& notice) {
    if (putOff(notice)) return;
    if (railway_.OnTrainArrival(notice).what != Railway::Arrival::End) return;
    checkFreeTrain();
    playSound(SND_ARRIVE);
    // Whoever watched it gets out with it, unless its captain may leave at once again.
    const CaptainData* captain = railway.GetCaptainDataByTrainID(notice.TrainID);
    const bool goesOn = captain && Func::CanCaptainAutoSend(railway, captain->id());
    if (views().current() == CUR_PANEL_RUN && views().runningTrain() == notice.TrainID && !goesOn)
        SwitchTrain(notice.TrainID);
    followTrain();
}

// --- Saved routes

void GamePlayer::ReqSetSaveWp(int routeId, int trainId) {
    const TrainData* train = railway.GetTrainDataByID(trainId);
    if (!train || train->route.empty()) return;
    CGSetSaveWpReq request{.Wpid = routeId};
    for (const int station : train->route) request.List.push_back({station});
    ask(std::move(request),
        [=, this, route = train->route](auto&) {
            if (railway.savedRoutes) (*railway_.savedRoutes)[routeId] = route;
            changes.report(Change::Selection);
        },
        {.wait = text::working});
}

void GamePlayer::ReqGetSaveWp() {
    ask(
        CGGetSaveWpReq{},
        [this](const CGGetSaveWpRes& reply) {
            auto& routes = railway_.savedRoutes.emplace();
            for (const CGWpListElement& saved : reply.AllWpList) {
                std::vector<int>& route = routes[saved.Wpid];
                route.clear();
                for (const CGWayStationListElement& stop : saved.WpList) route.push_back(stop.StationID);
            }
            changes.report(Change::Selection);
        },
        everyTime());
}
