// Missions, awards, guides, the secure pass, welfare.
#include <algorithm>

#include "foundation/Errors.h"
#include "panel/AwardTipsListUI.h"
#include "panel/QuestPanel.h"
#include "panel/SysSetupPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "widgets/Ui.h"

namespace {

// Holds the player's missions, awards, announcements, guide and welfare state as the server pushes
// them. The notice handlers store what arrives and mostly report a Change, while the requests
// themselves alter little. Missions live in one map, from which the normal and daily lists are
// picked anew at each call. Changes to a mission also steer the guide, and the boss mission can
// open the stations of the map.
constexpr int kSilentAnnouncement = 100;

// A mission without a static row counts as unknown and so falls out of both the normal and the
// daily list.
int questType(const CGMissionListElement& mission) {
    const StaticQuestBean* row = StaticMgr::GetQuest(mission.MissionTypeID);
    return row ? row->type : int{QuestType_Unknown};
}

// The pointers lead into the map itself. They survive the adding of other missions but not the
// removal of their own, so use them at once. They come in the order of the map's keys.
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
    return select(missions_, [](const CGMissionListElement& mission) {
        return mission.State == QuestState_Processing && questType(mission) == QuestType_Normal;
    });
}

std::vector<const CGMissionListElement*> GamePlayer::GetDailyQuestVec() const {
    return select(missions_, [](const CGMissionListElement& mission) {
        // Finished dailies stay in the list; only those not accepted or not seen are left out.
        return mission.State != QuestState_Unaccept && mission.State != QuestState_Unsee &&
               questType(mission) == QuestType_Daily;
    });
}

// Counts exactly the state Complete; dailies in any other state do not count.
int GamePlayer::GetFinishDailyQuestNumber() const {
    return static_cast<int>(
        std::ranges::count(GetDailyQuestVec(), int{QuestState_Complete}, &CGMissionListElement::State));
}

NewbieGuide GamePlayer::newbie() const {
    const auto quests = GetNormalQuestVec();
    // The guide gets the normal quest with the lowest id, or null if none is in progress.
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
        // Adds only missions not yet known. One that is already stored keeps its progress, which
        // on(CGMissionNotice&) alone overwrites.
        missions_.try_emplace(mission.MissionTypeID, mission);
        if (opensAllStations(mission)) info_.AllStationOpen = 1;
    }
    panel::QuestPanel::close();
    changes.report(Change::Missions);
    changes.report(Change::Provinces);
}

void GamePlayer::on(CGMissionNotice& notice) {
    CGMissionListElement& mission = missions_[notice.MissionTypeID];
    // Replaces the whole entry, also one just created by the line above, before the check for the
    // boss reads its type and state.
    mission = {notice.MissionTypeID, notice.Progress, notice.State};
    if (opensAllStations(mission)) {
        info_.AllStationOpen = 1;
        waitOpenProvince_ = 0;
        changes.report(Change::Provinces);
    }
    changes.report(Change::Missions);
    const StaticQuestBean* row = StaticMgr::GetQuest(notice.MissionTypeID);
    // Progress counts as well as the state: with an amount of 10, a progress of 10 is done even if
    // the state does not yet say so. Without a static row only the state decides.
    const bool isDone =
        notice.State >= QuestState_Complete || (row && notice.Progress >= BigNum(row->amount));
    isDone ? guide_.forgetQuest(notice.MissionTypeID) : guide_.CheckGuide_GetQuest(notice.MissionTypeID);
}

void GamePlayer::ReqMissionComplete(int mission, std::function<void()> then) {
    Ask how = everyTime();
    // Runs after a refusal too, so then must not assume that the mission was completed.
    how.always = std::move(then);
    ask(
        CGMissionCompleteReq{.MissionTypeID = mission},
        [=, this](auto&) {
            changes.report(Change::Missions);
            guide_.CheckGuide_QuestComplete(mission);
        },
        std::move(how));
}

void GamePlayer::ReqMissionTrigger(int trigger) { send(CGMissionTriggerReq{.TriggerID = trigger}); }

void GamePlayer::ReqDailyFinalReward() {
    ask(
        CGDailyFinalRewardReq{}, [this](auto&) { changes.report(Change::Missions); },
        everyTime({{Error::conditions, text::dailyQuestsFirst}}));
}

// --- Awards, announcements, guide

void GamePlayer::ReqGetAward(int source, int sourceExtra) {
    Ask how = everyTime();
    how.onError = [](int) {};  // what it brings is pushed; its result is not shown
    ask(CGGetAwardReq{.Source = source, .SrcExt = sourceExtra}, [](auto&) {}, std::move(how));
}

void GamePlayer::on(CGAwardGettedNotice& notice) {
    // The notice is moved away here and must not be read afterwards.
    awards_.AddAgn(std::move(notice));
    showAwards();
    changes.report(Change::Awards);
}

void GamePlayer::showAwards() {
    // Awards gather unseen until the forced guide is passed, and a panel that is already open is
    // not opened twice.
    if (!guidePassed() || panel::AwardTipsListUI::isShown()) return;
    // The next batch is fetched only if none is showing, as the || stops early; otherwise one
    // could be passed over unread.
    if (awards_.isShowing() || awards_.NextAgleVec()) panel::AwardTipsListUI::open();
}

void GamePlayer::awardsRead() {
    if (awards_.NextAgleVec()) showAwards();
}

void GamePlayer::on(CGSystemAnnounceNotice& notice) {
    if (notice.SysAnnTypeID != kSilentAnnouncement) announcements_.SetSan(notice);
}

std::string GamePlayer::nextAnnouncement(bool ofSystem) {
    // Checked against the current time first, so that the shift below works on an up-to-date
    // queue.
    announcements_.CheckSan(GetSvrTm());
    return ofSystem ? announcements_.ShiftInfoSys() : announcements_.ShiftInfo();
}

void GamePlayer::on(CGGuideNotice& notice) {
    guide_.Init(notice);
    if (guidePassed()) guide_.CheckGuide_LevelUp(info.Level);
    else if (!guide_.InitForceGuide()) guide_.skipForceGuide();
}

// --- Secure pass

void GamePlayer::ReqSetSecurePass(int oldPass, int newPass, std::function<void()> then) {
    ask(
        CGSetSecurePassReq{.OldPass = oldPass, .NewPass = newPass},
        [this, then = std::move(then)](auto&) {
            // A pass remembered from before no longer fits once the new one is set.
            forgetPass();
            info_.HasLock = 1;
            changes.report(Change::Player);
            ui::tell(text::passSet());
            if (then) then();
        },
        everyTime());
}

void GamePlayer::reqCreateAccountPwd(const std::string& account, const std::string& password) {
    ask(CGCreateAccountPwdReq{.Acc = account, .Pwd = password}, [=, this](auto&) {
        info_.Account = account;
        changes.report(Change::Player);
        panel::SysSetupPanel::close();
        ui::tell(text::accountSet());
    });
}

// --- Welfare and shops

void GamePlayer::reqRandomFameProduct() {
    ask(CGRandomFameProductReq{}, [this](auto&) {
        // Counted up here because the answer is not read; new goods come with CGFameStoreNotice.
        ++info_.FameStoreFreshNum;
        changes.report(Change::Market);
    });
}

void GamePlayer::on(CGMonthAndWeekCardNotice& notice) {
    cards_ = notice;
    changes.report(Change::Welfare);
}

void GamePlayer::on(CGSevenDaysNotice& notice) {
    sevenDays_ = notice;
    changes.report(Change::Welfare);
}

void GamePlayer::on(CGTotalNumAndVipNotice& notice) {
    totalAndVip_ = notice;
    changes.report(Change::Welfare);
}

void GamePlayer::on(CGFameStoreNotice& notice) {
    fameNotice_ = std::move(notice);
    changes.report(Change::Market);
}

void GamePlayer::on(CGInvestNotice& notice) {
    // The notice holds the full list, so old entries go first; an investment that it no longer
    // names disappears. If an id came twice, the later one would stay.
    invests_.clear();
    for (const CGInvestElement& invest : notice.InvestList) invests_[invest.InvestID] = invest;
    changes.report(Change::Market);
}
