#include "tests/player/HubStage.h"
#include "ui/quest/QuestPanel.h"

namespace {

constexpr int kFirstQuest = 1, kBossQuest = 33, kFirstDaily = 101;

struct Quests : HubStage {
    void open(bool daily) { HubStage::open<QuestPanel>({.daily = daily}); }
    void quest(int id, int progress, int state = QuestState_Processing) {
        tell(CGMissionNotice{.MissionTypeID = id, .Progress = progress, .State = state});
    }
};

TEST_F(Quests, AnAwardWaitsForTheGoal) {
    const int goal = std::stoi(StaticMgr::GetQuest(kFirstQuest)->amount);
    const std::string reached = fmt("%d/%d", goal, goal);
    quest(kFirstQuest, goal - 1);
    open(1);  // no quests of the day: it shows the others
    EXPECT_TRUE(reads("主线任务") && reads(fmt("%d/%d", goal - 1, goal)));
    for (const auto* award : StaticMgr::GetAwardVecByGroupId(StaticMgr::GetQuest(kFirstQuest)->award)->m_vec)
        EXPECT_TRUE(reads("×" + BigNum::toGameStr(BigNum(award->amount)))) << award->amount;
    EXPECT_FALSE(play("tap 完成任务"));
    quest(kFirstQuest, goal + 2);
    EXPECT_TRUE(reads(reached));
    ASSERT_TRUE(play("tap 完成任务"));
    EXPECT_EQ(sent.back(), "CGMissionCompleteReq");
    quest(kFirstQuest, goal + 2, QuestState_Complete);
    EXPECT_TRUE(reads("N/A") && !reads(reached));
}

TEST_F(Quests, TheChosenOneOfTheDayStaysInView) {
    for (int id = kFirstDaily; id < kFirstDaily + 5; ++id) quest(id, 0);
    open(1);
    const std::string chosen = StaticMgr::GetQuest(kFirstDaily + 1)->description;
    EXPECT_FALSE(reads(chosen));
    ASSERT_TRUE(play("tap " + StaticMgr::GetQuest(kFirstDaily + 1)->title));
    EXPECT_TRUE(reads(chosen) && reads("0个"));
    quest(kFirstDaily, 10, QuestState_Complete);
    EXPECT_TRUE(reads(chosen) && reads("1个") && reads("已完成"));
    ASSERT_TRUE(play("tap 领取大奖"));
    EXPECT_EQ(sent.back(), "CGDailyFinalRewardReq");
}

TEST_F(Quests, TheWayLeadsToTheNearestBossWhoIsStillThere) {
    constexpr int kYunnan = 21, kGuangxi = 17, kHunan = 15, kChuanyu = 19;
    tell(CGStationListNotice{{{StaticMgr::GetProvinceVec()->m_map.at(kYunnan)->stations[0]}}});
    edit(hub->railway).provinces = {{kYunnan, 1}, {kGuangxi, 1}, {kHunan, 1}};
    quest(kBossQuest, 0);
    open(0);
    ASSERT_TRUE(play("tap 去挑战"));
    EXPECT_EQ(shown.back(), fmt("boss %d", kChuanyu));

    edit(hub->waitOpenProvince) = kChuanyu;
    hub->changes.report(Change::Provinces);
    EXPECT_FALSE(reads("去挑战"));
}

}  // namespace
