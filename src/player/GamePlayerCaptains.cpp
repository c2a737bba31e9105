// Captains: at work or free, on a train, on their own way.
#include <algorithm>

#include "data/FuncRailway.h"
#include "foundation/Amounts.h"
#include "foundation/Errors.h"
#include "panel/CaptainRandomSkillPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "widgets/Ui.h"

namespace {

/// Whether it stands with too little power for its route, and what is stored can't fill it up.
bool mustCharge(const Railway& railway, int trainId, int stored) {
    const TrainData* train = railway.GetTrainDataByID(trainId);
    if (!train || train->IsRunning()) return false;
    if (train->train.TrainPower >= Func::GetPowerUse(railway, *train)) return false;
    const int full = wholePart<int>(train->GetTrainPower(railway));
    return !train->train.IsAutoRecharge || stored < full - train->train.TrainPower;
}

}  // namespace

/// The server pushes a changed captain before it answers.
template <class Req>
void GamePlayer::askCaptain(Req request, Phrase<> thenSay, ErrorTexts texts) {
    ask(
        std::move(request),
        [=, this](auto&) {
            changes.report(Change::Captains);
            if (thenSay) ui::tell(thenSay());
        },
        everyTime(std::move(texts)));
}

void GamePlayer::CapRandomDreamReq(int captain) { askCaptain(CGCapRandomDreamReq{.CaptainID = captain}); }
void GamePlayer::reqCapCurTrainDream(int captain) {
    constexpr int kNoTrain = 1;
    askCaptain(CGCapCurTrainDreamReq{.CaptainID = captain}, {}, {{kNoTrain, text::captainHasNoTrain}});
}
void GamePlayer::CapCashReq(int captain) { askCaptain(CGCapCashReq{.CaptainID = captain}); }
void GamePlayer::reqCapCashAll() { askCaptain(CGCapCashAllReq{}); }
void GamePlayer::CapAddSkillSlotReq(int captain) {
    askCaptain(CGCapAddSkillSlotReq{.CapID = captain}, text::skillSlotAdded);
}
void GamePlayer::CapSkillUpgradeReq(int captain, int slot) {
    askCaptain(CGCapSkillUpgradeReq{.CapID = captain, .SlotID = slot}, text::skillUpgraded);
}

void GamePlayer::CapRandomSkillReq(int captain, int slot, int skill) {
    ask(
        CGCapRandomSkillReq{.CaptainID = captain, .SlotID = slot, .SkillID = skill},
        [this](auto&) {
            changes.report(Change::Captains);
            panel::CaptainRandomSkillPanel::close();
        },
        everyTime());
}

template <class F>
void GamePlayer::changeCaptain(int captainId, F change) {
    if (CaptainData* captain = railway_.getCaptainDataByCapID(captainId)) change(*captain);
    changes.report(Change::Captains);
}

void GamePlayer::AppointCapReq(int captain, int train) {
    ask(
        CGAppointCapReq{.CaptainID = captain, .TrainID = train},
        [=, this](auto&) {
            // A train has one captain.
            if (const CaptainData* before = railway.GetCaptainDataByTrainID(train);
                before && before->id() != captain)
                railway_.getCaptainDataByCapID(before->id())->captain.TrainID = InvalidID;
            changeCaptain(captain, [=](CaptainData& data) { data.captain.TrainID = train; });
        },
        everyTime());
}

void GamePlayer::DispointCapReq(int captain) {
    ask(
        CGDispointCapReq{.CaptainID = captain},
        [=, this](auto&) {
            changeCaptain(captain, [](CaptainData& data) {
                data.captain.TrainID = InvalidID;
                data.wayStations.clear();
            });
        },
        everyTime());
}

void GamePlayer::CapSetWorkReq(int captain, bool works) {
    ask(
        CGCapSetWorkReq{.CaptainID = captain, .IsWork = works},
        [=, this](auto&) { changeCaptain(captain, [=](CaptainData& data) { data.captain.IsWork = works; }); },
        everyTime());
}

void GamePlayer::CapSoldReq(int captain) {
    ask(CGCapSoldReq{.CapID = captain}, [=, this](auto&) { railway_.delCaptain(captain); }, everyTime());
}

void GamePlayer::AddCapSlotReq() {
    ask(
        CGAddCapSlotReq{},
        [this](auto&) {
            ++info_.CapMaxNum;
            changes.report(Change::Captains);
            ui::tell(text::captainSlotAdded());
        },
        everyTime());
}

bool GamePlayer::ReqCaptainRename(const std::string& name, int captain) {
    for (const CaptainData& other : railway.captains())
        if (other.captain.Name == name) return false;
    ask(CGCaptainRenameReq{.CapID = captain, .NewName = name},
        [=, this](auto&) {
            changeCaptain(captain, [&](CaptainData& data) { data.captain.Name = name; });
            ui::tell(text::captainRenamed());
        },
        {.texts = {{kNameRefused, text::badCaptainName}}});
    return true;
}

// --- Sending the train again and again

void GamePlayer::CapSetWPReq(int savedRoute) {
    if (savedRoute == InvalidID && !railway.GetCurDestStationData())
        return ui::tell(text::autoRunNeedsDestination());
    const int trainId = railway.curTrain;
    const CaptainData* captain = railway.GetCaptainDataByTrainID(trainId);
    const std::vector<int> route = routeToGo(savedRoute);
    if (!captain) return;
    if (route.size() < 2) return ui::tell(text::autoRunNeedsDestination());
    CGCapSetWPReq request{.CaptainID = captain->id()};
    for (size_t stop = 1; stop < route.size(); ++stop) request.List.push_back({route[stop]});
    ask(
        std::move(request),
        [=, this](auto&) {
            railway_.setRoute(trainId, route);
            // He picks his load himself.
            for (const int goods : std::vector<int>(railway.GetVecLoadGoods(trainId)))
                railway_.unload(trainId, goods);
            changes.report(Change::Captains);
            SwitchTrain(trainId);
            if (mustCharge(railway, trainId, powerRecharge)) ShowError(Error::power);  // he waits for that
        },
        everyTime());
}

void GamePlayer::CapSendReq(int captain) {
    ask(
        CGCapSendReq{.CapID = captain}, [this](auto&) { views().showRunning(railway.curTrain); },
        everyTime());
}

void GamePlayer::CapStopAutoSendReq(int captain) {
    ask(CGCapStopAutoSendReq{.CapID = captain}, [](auto&) { ui::tell(text::autoRunStopped()); }, everyTime());
}

void GamePlayer::on(CGCapWpNotice& notice) {
    for (const CGCapWpElement& element : notice.CapList)
        changeCaptain(element.CaptainID, [&](CaptainData& captain) {
            captain.wayStations.clear();
            for (const auto& stop : element.WayStationIDList) captain.wayStations.push_back(stop.StationID);
        });
}

void GamePlayer::on(CGCapStopAutoSendNotice& notice) {
    changeCaptain(notice.CapID, [](CaptainData& captain) {
        captain.wayStations.clear();
        captain.captain.SendDt = static_cast<double>(NeverExpiredDt);
    });
    if (notice.Res) return ShowErrorFlyMsg(notice.Res);
    const CaptainData* captain = railway.getCaptainDataByCapID(notice.CapID);
    const TrainData* train = captain ? railway.GetTrainDataByID(captain->captain.TrainID) : nullptr;
    if (train && train->id() == railway.curTrain && train->train.DestStationID > 0 &&
        views().current() == CUR_PANEL_STATION)
        SwitchTrain(train->id());
}
