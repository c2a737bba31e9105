// Missions, awards, guides, the secure pass, welfare.
#include <algorithm>

#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "widgets/Ui.h"

namespace {

constexpr int kSilentAnnouncement = 100;

int questType(const CGMissionListElement& mission) {
    const StaticQuestBean* row = StaticMgr::GetQuest(mission.MissionTypeID);
    return row ? row->type : int{QuestType_Unknown};
}

template <class F>
std::vector<const CGMissionListElement*> select(const std::map<int, CGMissionListElement>& missions, F fits) {
    std::vector<const CGMissionListElement*> found;
    for (const auto& [id, mission] : missions)
        if (fits(mission)) found.push_back(&mission);
    return found;
}

}  // namespace

// --- Missions

std::vector<const CGMissionListElement*> GamePlayer::GetNormalQuestVec() const {
    return select(missions, [](const CGMissionListElement& mission) {
        return mission.State == QuestState_Processing && questType(mission) == QuestType_Normal;
    });
}

std::vector<const CGMissionListElement*> GamePlayer::GetDailyQuestVec() const {
    return select(missions, [](const CGMissionListElement& mission) {
        return mission.State != QuestState_Unaccept && mission.State != QuestState_Unsee &&
               questType(mission) == QuestType_Daily;
    });
}

int GamePlayer::GetFinishDailyQuestNumber() const {
    return static_cast<int>(
        std::ranges::count(GetDailyQuestVec(), int{QuestState_Complete}, &CGMissionListElement::State));
}

NewbieGuide GamePlayer::newbie() const {
    const auto quests = GetNormalQuestVec();
    return {railway, info, views().current(), quests.empty() ? nullptr : quests.front()};
}

/// The last boss opens all stations of the map.
bool GamePlayer::opensAllStations(const CGMissionListElement& mission) const {
    const StaticQuestBean* row = StaticMgr::GetQuest(mission.MissionTypeID);
    return !info.AllStationOpen && row && row->type == QuestType_Normal && row->goal == QuestSubType_Boss &&
           mission.State == QuestState_Complete && row->target == 1;
}

void GamePlayer::on(CGMissionListNotice& notice) {
    for (const CGMissionListElement& mission : notice.MissionList) {
        missions.try_emplace(mission.MissionTypeID, mission);
        if (opensAllStations(mission)) info.AllStationOpen = 1;
    }
    panels().close(Panel::QuestPanel);
    changes.report(Change::Missions);
    changes.report(Change::Provinces);
}

void GamePlayer::on(CGMissionNotice& notice) {
    CGMissionListElement& mission = missions[notice.MissionTypeID];
    mission = {notice.MissionTypeID, notice.Progress, notice.State};
    if (opensAllStations(mission)) {
        info.AllStationOpen = 1;
        waitOpenProvince = 0;
        changes.report(Change::Provinces);
    }
    changes.report(Change::Missions);
    guide.CheckGuide_GetQuest(notice.MissionTypeID);
}

void GamePlayer::ReqMissionComplete(int mission, std::function<void()> then) {
    Ask how = plain();
    how.always = std::move(then);
    ask(
        CGMissionCompleteReq{.MissionTypeID = mission},
        [=, this](auto&) {
            changes.report(Change::Missions);
            guide.CheckGuide_QuestComplete(mission);
        },
        std::move(how));
}

void GamePlayer::ReqMissionTrigger(int trigger) { send(CGMissionTriggerReq{.TriggerID = trigger}); }

void GamePlayer::ReqDailyFinalReward() {
    ask(
        CGDailyFinalRewardReq{}, [this](auto&) { changes.report(Change::Missions); }, plain());
}

// --- Awards, announcements, guide

void GamePlayer::on(CGAwardGettedNotice& notice) {
    awards.AddAgn(std::move(notice));
    if (!panels().isShown(Panel::AwardTipsListUI) && awards.NextAgleVec())
        panels().open(Panel::AwardTipsListUI);
    changes.report(Change::Awards);
}

void GamePlayer::on(CGSystemAnnounceNotice& notice) {
    if (notice.SysAnnTypeID != kSilentAnnouncement) announcements.SetSan(notice);
}

void GamePlayer::on(CGGuideNotice& notice) {
    guide.Init(notice);
    if (guidePassed()) guide.CheckGuide_LevelUp(info.Level);
    else if (!guide.InitForceGuide()) guide.skipForceGuide();
}

// --- Secure pass

void GamePlayer::ReqSetSecurePass(int oldPass, int newPass, std::function<void()> then) {
    ask(
        CGSetSecurePassReq{.OldPass = oldPass, .NewPass = newPass},
        [this, then = std::move(then)](auto&) {
            forgetPass();
            info.HasLock = 1;
            changes.report(Change::Player);
            ui::tell(text::passSet());
            if (then) then();
        },
        plain());
}

// --- Welfare and shops

void GamePlayer::on(CGMonthAndWeekCardNotice& notice) {
    cards = notice;
    changes.report(Change::Welfare);
}

void GamePlayer::on(CGSevenDaysNotice& notice) {
    sevenDays = notice;
    changes.report(Change::Welfare);
}

void GamePlayer::on(CGTotalNumAndVipNotice& notice) {
    totalAndVip = notice;
    changes.report(Change::Welfare);
}

void GamePlayer::on(CGFameStoreNotice& notice) {
    fameNotice = std::move(notice);
    changes.report(Change::Market);
}

void GamePlayer::on(CGInvestNotice& notice) {
    invests.clear();
    for (const CGInvestElement& invest : notice.InvestList) invests[invest.InvestID] = invest;
    changes.report(Change::Market);
}
