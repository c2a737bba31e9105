/*
 * Runs the quests of a player, from their start through their progress to the award and the next
 * one. Progress goes through questProgress, which fills the quests under way; completeQuest then
 * pays on the client's request and followMainLine starts what comes next. Daily quests are started
 * again by refreshDailyQuests, which has to run before anything judges them. The quests are in
 * PlayerQuests, while a boss quest also leans on the list of provinces, where an unset Status
 * marks the one being fought for.
 */
#include "server/Quests.h"

#include <algorithm>

#include "server/Alliances.h"
#include "server/Announcements.h"
#include "server/Platforms.h"
#include "server/Rules.h"
#include "server/Zone.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kFirstQuest = 1, kNewStationQuest = 4;
constexpr int kUpgradeLevel = 4;  // from which the client shows the button

// The pointer leads into the list and is good only until a quest is added or removed.
CGMissionListElement* questOf(Player& player, int id) {
    auto& quests = player.my<PlayerQuests>().List;
    const auto found = std::ranges::find(quests, id, &CGMissionListElement::MissionTypeID);
    return found == quests.end() ? nullptr : &*found;
}

// Callers change the quest first, so when nothing is pushed for lack of hasLists, the change
// itself still stands.
void pushQuest(Player& player, const CGMissionListElement& quest) {
    if (!player.hasLists) return;
    player.push(CGMissionNotice{
        .MissionTypeID = quest.MissionTypeID, .Progress = quest.Progress, .State = quest.State});
}

// Judged by how things stand now, not by an event, so a deed can become undone again. Deeds that
// aren't listed count as not done.
bool hasDone(Player& player, int deed) {
    const auto anyTrain = [&](auto is) {
        return std::ranges::any_of(player.peek<PlayerTrains>().List, is, &CGAddItemTrainNotice::ItmeTrain);
    };
    const auto isWarehouse = [](const ZoneBuilding& one) {
        return orEmpty(StaticMgr::GetStaticZoneBuildShowBean(one.Place.Bid)).type == NaBuilding_Type_CangKu;
    };
    switch (deed) {
        case kCaptainDrives:
            return !player.peek<PlayerCaptains>().Routes.CapList.empty();
        case kRunsIdle:
            return anyTrain([](const auto& train) { return train.GjEndTm > 0; });
        case kCoupled:
            return anyTrain([](const auto& train) { return train.GroupNum > 0; });
        case kHasWarehouse:
            return std::ranges::any_of(player.peek<PlayerZone>().Buildings, isWarehouse);
        case kInAlliance:
            return allianceOf(player) != nullptr;
    }
    return false;
}

/// What counts although it was done before the quest came.
int doneBefore(Player& player, const StaticQuestBean& quest) {
    const size_t stations = player.peek<PlayerStations>().Stations.StationList.size();
    switch (quest.goal) {
        case QuestSubType_OwnStaion:
            return static_cast<int>(stations);
        case QuestSubType_OpenStation:
            // This goal is a yes or no: 1 as soon as there are more stations than the first ones,
            // otherwise 0.
            return stations > kFirstStations;
        case QuestSubType_OpenUI:
            return hasDone(player, quest.target);
    }
    return 0;
}

// A quest that the player already has is overwritten, with its progress and state, which is how
// daily quests begin anew. An id without a row changes nothing.
void startQuest(Player& player, int id) {
    const StaticQuestBean* row = StaticMgr::GetQuest(id);
    if (!row) return;
    CGMissionListElement* quest = questOf(player, id);
    if (!quest) quest = &player.my<PlayerQuests>().List.emplace_back();
    *quest = {.MissionTypeID = id, .Progress = doneBefore(player, *row), .State = QuestState_Processing};
    pushQuest(player, *quest);
}

/// On with the main line, also for who was past a quest before there was one.
void followMainLine(Player& player) {
    int next = 0;
    for (const CGMissionListElement& quest : player.peek<PlayerQuests>().List) {
        const StaticQuestBean& row = orEmpty(StaticMgr::GetQuest(quest.MissionTypeID));
        if (row.type != QuestType_Normal) continue;
        // One main quest at a time: while one is under way, no other starts.
        if (quest.State == QuestState_Processing) return;
        // A successor that the player already has is passed over. With 1 and 2 complete, 1 leading
        // to 2 and 2 to 5, only 5 is left to start.
        if (row.next && !questOf(player, row.next)) next = row.next;
    }
    startQuest(player, next);
}

BigNum target(const StaticQuestBean& quest) { return BigNum(quest.amount); }

// An item of a type that isn't listed counts as held in the full amount, so equip never finds it
// lacking.
BigNum owned(Player& player, const StaticAwardBean& item) {
    switch (item.itemType) {
        case BagType_Capt:
            return player.peek<PlayerCaptains>().List.size();
        case BagType_Crystal0:
            return player.peek<PlayerProfile>().Info.Crystal;
        case BagType_Na_BuildingDrawing:
            return buildingDrawings(player, item.item);
        case BagType_Na_GreenCrystal:
            return player.peek<PlayerProfile>().Info.GreenCrystal;
    }
    return BigNum(item.amount);
}

/// Who no longer has what a deed takes gets it again, once a day.
void equip(Player& player, int deed) {
    // There is one date for all deeds, so whoever was equipped for one today gets nothing for
    // another until tomorrow.
    if (deed < kCaptainDrives || player.peek<PlayerQuests>().Equipped == today()) return;
    if (deed == kHasWarehouse && !player.peek<PlayerZone>().GuideRead) return;  // the guide gives it
    // One item that is short is enough, and then the whole award group is given. The deed serves
    // as the number of that group.
    const auto lacks = [&](const auto* item) { return owned(player, *item) < BigNum(item->amount); };
    if (std::ranges::none_of(StaticMgr::GetAwardVecByGroupId(deed)->m_vec, lacks)) return;
    player.my<PlayerQuests>().Equipped = today();
    player.award(deed, AWARD_SOURCE_MISSION);
}

void watchDeeds(Player& player) {
    for (const auto& quest : player.peek<PlayerQuests>().List) {
        // doneBefore gives a total, not an increase, so it is handed on only while the progress is
        // still 0. Otherwise each round would count the same deed again.
        if (quest.State != QuestState_Processing || quest.Progress > 0) continue;
        const StaticQuestBean& row = orEmpty(StaticMgr::GetQuest(quest.MissionTypeID));
        if (const int done = doneBefore(player, row)) questProgress(player, row.goal, done, row.target);
        else if (row.goal == QuestSubType_OpenUI) equip(player, row.target);
    }
}

/// The boss is beaten: his province is the player's to build in.
void openProvince(Player& player, const StaticQuestBean& quest) {
    if (quest.target == 1) player.info().AllStationOpen = 1;
    // challengeBoss adds a province only when no other is waiting, so there is normally just one
    // to open here.
    for (auto& province : player.my<PlayerStations>().Provinces.List) {
        if (province.Status) continue;
        province.Status = 1;
        player.push(CGProvinceOpenListNotice{.List = {province}});
        const auto& names = StaticMgr::GetProvinceVec()->m_map;
        // A province without a row opens all the same, only without the headline.
        if (const auto row = names.find(province.ProvinceID); row != names.end())
            announce(player.world(), Headline::Boss, {player.name(), row->second->name});
    }
}

int completeQuest(Player& player, const CGMissionCompleteReq& request) {
    // This comes before questOf because it may add quests and so move the list. It also starts
    // yesterday's daily quests again, so they can't be completed today.
    refreshDailyQuests(player, now());
    CGMissionListElement* quest = questOf(player, request.MissionTypeID);
    const StaticQuestBean* row = StaticMgr::GetQuest(request.MissionTypeID);
    if (!quest || !row) return Error::gone;
    if (quest->State != QuestState_Processing) return Error::done_already;
    if (quest->Progress < target(*row)) return Error::conditions;
    // The state has to change before followMainLine, which stops at a quest that is under way.
    // That call may add to the list, so the quest isn't touched after it.
    quest->State = QuestState_Complete;
    pushQuest(player, *quest);
    if (row->goal == QuestSubType_Boss) openProvince(player, *row);
    player.award(row->award, AWARD_SOURCE_MISSION);
    followMainLine(player);
    return 0;
}

int takeFinalAward(Player& player, const CGDailyFinalRewardReq&) {
    refreshDailyQuests(player, now());
    auto& quests = player.my<PlayerQuests>();
    if (quests.FinalAward) return Error::done_already;
    // Only daily quests that are in the list can stand in the way. An upgrade quest held back for
    // the player's level isn't there and so blocks nothing.
    for (const auto& quest : quests.List) {
        const StaticQuestBean* row = StaticMgr::GetQuest(quest.MissionTypeID);
        if (row && row->type == QuestType_Daily && quest.State != QuestState_Complete)
            return Error::conditions;
    }
    quests.FinalAward = 1;
    player.award(player.info().DailyQuestAward, AWARD_SOURCE_MISSION);
    return 0;
}

int challengeBoss(Player& player, const CGSetWaitOpenProvinceReq& request) {
    const bool asked =
        std::ranges::any_of(player.my<PlayerQuests>().List, [](const CGMissionListElement& quest) {
            const StaticQuestBean* row = StaticMgr::GetQuest(quest.MissionTypeID);
            return row && row->goal == QuestSubType_Boss && quest.State == QuestState_Processing;
        });
    // Only one province may wait at a time, since openProvince opens whatever is waiting when the
    // boss is beaten.
    if (!asked || waitingProvince(player)) return Error::not_now;
    auto& provinces = player.my<PlayerStations>().Provinces.List;
    bool near = false;
    for (const auto& province : provinces) {
        // The loop has to see the whole list, as the requested province may come after a neighbour
        // of it.
        if (province.ProvinceID == request.PorvinceID) return Error::done_already;
        const StaticProvinceNearBean* row = StaticMgr::GetProvinceNear(province.ProvinceID);
        near |= row && std::ranges::count(row->neighbours, request.PorvinceID) > 0;
    }
    // The province needs a row of its own as well, not just a mention among the neighbours of
    // another.
    if (!near || !StaticMgr::GetProvinceNear(request.PorvinceID)) return Error::conditions;
    // Status stays unset, which makes this the waiting province until openProvince sets it.
    provinces.push_back({.ProvinceID = request.PorvinceID});
    return 0;
}
}  // namespace

// 0 means that none is waiting, and callers use the result as a yes or no.
int waitingProvince(Player& player) {
    for (const auto& province : player.my<PlayerStations>().Provinces.List) {
        if (!province.Status) return province.ProvinceID;
    }
    return 0;
}

void questProgress(Player& player, int goal, const BigNum& amount, int what) {
    for (auto& quest : player.my<PlayerQuests>().List) {
        const StaticQuestBean* row = StaticMgr::GetQuest(quest.MissionTypeID);
        if (quest.State != QuestState_Processing || !row || row->goal != goal) continue;
        // A boss quest ignores what and moves only while a province is waiting. For other goals a
        // target of 0 takes anything, and any other target has to equal what.
        if (goal == QuestSubType_Boss ? !waitingProvince(player) : row->target && row->target != what)
            continue;
        // For owned stations the amount is the new total; for the rest it is added. Either way it
        // stops at the target: 8 plus 5 with a target of 10 gives 10.
        const BigNum progress =
            BigNum::min(goal == QuestSubType_OwnStaion ? amount : quest.Progress + amount, target(*row));
        // A quest that is already full, or a total that is the same, sends no notice.
        if (progress == quest.Progress) continue;
        quest.Progress = progress;
        pushQuest(player, quest);
    }
}

void refreshDailyQuests(Player& player, double now) {
    auto& quests = player.my<PlayerQuests>();
    // The exchange stores the new day at once, so only the first call of a day sees it as new.
    const bool isNewDay = std::exchange(quests.Day, today(now)) != today(now);
    if (isNewDay) quests.FinalAward = 0;
    for (const StaticQuestBean* row : StaticMgr::GetQuestVec()->m_vec) {
        // On a new day all daily quests start again, later in the day only those that are missing.
        // So a player who reaches kUpgradeLevel at noon gets the upgrade quest with the next
        // refresh.
        if (row->type != QuestType_Daily || (!isNewDay && questOf(player, row->id))) continue;
        if (row->goal != QuestSubType_Upgrade || player.level() >= kUpgradeLevel) startQuest(player, row->id);
    }
}

void addQuestsRules(Rules& rules) {
    rules.onNewPlayer([](Player& player) { startQuest(player, kFirstQuest); });
    rules.onBeginning("expanding", [](Player& player) {
        std::erase_if(player.my<PlayerQuests>().List,
                      [](const auto& quest) { return quest.MissionTypeID == kFirstQuest; });
        startQuest(player, kNewStationQuest);
    });
    rules.onReturn(followMainLine);
    rules.regularly(watchDeeds);
    rules.on<CGMissionCompleteReq>(completeQuest);
    rules.on<CGDailyFinalRewardReq>(takeFinalAward);
    rules.on<CGSetWaitOpenProvinceReq>(challengeBoss);
    rules.on<CGMissionTriggerReq>([](Player& player, const CGMissionTriggerReq& request) {
        // The client reports only the deeds below kCaptainDrives. From there on hasDone looks at
        // the player's own records, by way of watchDeeds.
        if (request.TriggerID < kCaptainDrives)
            questProgress(player, QuestSubType_OpenUI, 1, request.TriggerID);
    });
}
