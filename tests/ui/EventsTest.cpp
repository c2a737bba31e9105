#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "tests/player/HubStage.h"
#include "ui/events/DailyCityPanel.h"
#include "ui/events/DailyInvitePanel.h"
#include "ui/events/FightGroupPanel.h"
#include "ui/events/FightGroupTopListPanel.h"
#include "ui/events/TaskPanel.h"
#include "ui/welfare/GiftShopCellRenderer.h"

namespace {

constexpr int kMe = 7;

struct EventDialogs : HubStage {
    EventDialogs() { frames::load("ui/rgba4444_004.plist"); }
    void leadGroup(int second, int third) {
        tell(CGFightGroupInfoNotice{.LeaderID = kMe,
                                    .Fname = "七号",
                                    .MyScore = 100,
                                    .PlayerID1 = kMe,
                                    .PlayerID2 = second,
                                    .PlayerID3 = third});
    }
    std::pair<int, int> mates() const {
        return {hub->fightGroup.info->PlayerID2, hub->fightGroup.info->PlayerID3};
    }
    void openEvent(double endsInMs, double score) {
        open<TaskPanel>();
        EXPECT_FALSE(reads("任务商店"));
        tell(CGTaskTlsRes{.StartTm = 1, .EndTm = kNoon + endsInMs, .Score = score, .Round = 7});
    }
};

TEST_F(EventDialogs, SeatsFollowWhoComesAndGoes) {
    hub->reqFightGroupInfo();
    tell(CGFightGroupInfoRes{.SrData = 213});
    leadGroup(20, 30);
    tell(CGFightGroupLeaveNotice{20});
    EXPECT_EQ(mates(), std::pair(30, 0));
    for (const int player : {40, 40, 50, kMe}) tell(CGFightGroupJoinNotice{player});
    EXPECT_EQ(mates(), std::pair(30, 40));
    leadGroup(0, 50);
    tell(CGFightGroupJoinNotice{50});
    EXPECT_EQ(mates(), std::pair(0, 50));
    tell(CGFightGroupLeaveNotice{kMe});
    EXPECT_FALSE(hub->fightGroup.info);
    hub->reqFightGroupBuy(1);  // without a group nothing is followed, nothing counted
    tell(CGFightGroupBuyRes{});
    tell(CGFightGroupJoinNotice{40});
    EXPECT_EQ(hub->fightGroup.getBuyCount(1), 0);
    EXPECT_EQ(std::pair(hub->fightGroup.season, hub->fightGroup.round),
              std::pair(2, 13));  // for the next one
}

TEST_F(EventDialogs, NoGroupIsNoErrorAndOpensTheRanking) {
    leadGroup(0, 0);
    hub->reqFightGroupInfo();
    tell(CGFightGroupInfoRes{.Res = Error::busy, .StartTm = 1000, .SrData = 213});
    EXPECT_FALSE(reads("服务器正忙"));
    EXPECT_FALSE(hub->fightGroup.info);
    EXPECT_EQ(hub->fightGroup.startTm, 7'201'000);
    EXPECT_EQ(shown.back(), "open FightGroupTopListPanel");

    open<FightGroupTopListPanel>();
    tell(CGFightGroupGetListRes{.AllNumber = 7, .List = {{.Fname = "新人"}}});
    ASSERT_TRUE(play("until 未上榜\nuntil 01/03\ntap 780,291"));
    EXPECT_EQ(hub->pending<CGFightGroupGetListReq>()->Page, 2);
}

TEST_F(EventDialogs, AMemberLeavesTheGroupThatItsLeaderDissolves) {
    const struct {
        int leader, other;
        const char *button, *request;
    } cases[] = {{kMe, 20, "解散", "CGFightGroupKickReq"}, {20, kMe, "退出", "CGFightGroupLeaveReq"}};
    for (const auto& [leader, other, button, request] : cases) {
        tell(CGFightGroupInfoNotice{.LeaderID = leader, .PlayerID1 = leader, .PlayerID2 = other});
        Node* panel = open<FightGroupPanel>();
        ASSERT_TRUE(play(std::string("tap ") + button + "\ntap 是"));
        EXPECT_EQ(sent.back(), request);
        ui::box().closeAllWaits();
        panel->removeFromParent();
    }
}

TEST_F(EventDialogs, ARoundAndASeasonEndWithTheirDays) {
    constexpr int64_t kHoursAdded = 2 * 3'600'000, kSeason = 16 * ONE_DAY;
    const int64_t midnight = kNoon - ONE_DAY / 2;
    leadGroup(0, 0);
    hub->reqFightGroupInfo();
    tell(CGFightGroupInfoRes{
        .StartTm = static_cast<double>(midnight - 2 * kSeason - 13 * ONE_DAY - kHoursAdded), .SrData = 213});
    open<FightGroupPanel>();
    ASSERT_TRUE(play("until 第14轮"));
    Clock::setManual(midnight + ONE_DAY);
    ASSERT_TRUE(play("until 休赛期"));
    Clock::setManual(midnight + 3 * ONE_DAY);
    ASSERT_TRUE(play("until 第1轮"));
    EXPECT_TRUE(reads(Func::FmtDtDm3(midnight + 3 * ONE_DAY)));
}

TEST_F(EventDialogs, EarlierRoundsLieToTheLeft) {
    leadGroup(0, 0);
    open<FightGroupPanel>();
    ASSERT_TRUE(play("tap 邀请\nuntil 请先输入"));
    ASSERT_TRUE(play("tap 输入玩家ID\ntype 9999999999\\n\ntap 邀请\ntap 赛程"));
    EXPECT_EQ(std::ranges::count(sent, "CGFightGroupInviteReq"), 0);
    EXPECT_EQ(std::ranges::count(sent, "CGFightGroupOppReq"), 1);
    tell(CGFightGroupOppRes{.AllNumber = 3, .Round = 2, .Result = 9, .OppFid = -1});
    ASSERT_TRUE(play("until null.png\ntap 780,291"));
    EXPECT_FALSE(hub->pending<CGFightGroupOppReq>());
    ASSERT_TRUE(play("tap 181,291"));
    EXPECT_EQ(hub->pending<CGFightGroupOppReq>()->Page, 2);
    tell(CGFightGroupOppRes{.AllNumber = 3, .Round = 1, .Result = 1});
    EXPECT_TRUE(play("until disband.png\nuntil 胜利"));
}

TEST_F(EventDialogs, TheDailyCityStandsBeforeAnyNewsAndChecksAnInvitation) {
    open<DailyCityPanel>();
    EXPECT_TRUE(reads("等待队友"));
    tell(CGDailyCityNotice{.StationID = 9999, .Awardnum1 = 1, .List = {{kMe, 500}, {20, 1}}});
    tell(CGDailyCityNumNotice{.PlayerId = 20, .Num = 33, .Dctype = 1});
    EXPECT_TRUE(play("until 进度：33\nuntil tuzhang.png"));

    open<DailyInvitePanel>({.kind = DAILY_CITY_TYPE2});
    ASSERT_TRUE(play("tap 480,278\nuntil 请先输入\ntap 480,390\ntype 7\\n\ntap 480,278\nuntil 不能邀请自己"));
    ASSERT_TRUE(play("tap 480,390\ntype 0\\n\ntap 480,278"));
    const auto* invitation = hub->pending<CGDailyCityInviteReq>();
    ASSERT_TRUE(invitation);
    EXPECT_EQ(invitation->Dctype, DAILY_CITY_TYPE2);
}

TEST_F(EventDialogs, APurchaseTurnsScoreIntoGiftScoreAndKeepsTheSearch) {
    openEvent(1e9, 8000);
    ASSERT_TRUE(play("until 任务商店\ntap 任务商店"));
    tell(CGTaskBuyNumRes{.List = {{2, 1}}});
    ASSERT_TRUE(play("tap 输入商品名\ntype 海豚\\n\ntap 查找\nuntil 01/01\ntap 兑换\ntap 是"));
    tell(CGTaskBuyRes{});
    EXPECT_EQ(hub->taskEvent.taskTls->Score, 0);
    EXPECT_EQ(hub->taskEvent.taskTls->Giftscore, 200);
    EXPECT_TRUE(play("until 剩余：1\nuntil 01/01"));
    hub->reqTaskTls();
    EXPECT_EQ(hub->pending<CGTaskTlsReq>()->Round, 7);
}

TEST_F(EventDialogs, AnEventThatIsOverHidesItsShops) {
    openEvent(0, 8000);
    EXPECT_TRUE(play("until 现在没有活动\nuntil 联盟奖品"));
    EXPECT_FALSE(reads("任务商店"));
}

TEST_F(EventDialogs, EachKindOfGiftHasItsCondition) {
    using Cell = GiftShopCellRenderer;
    const auto works = [](const Gift& gift) { return gift.allowed && gift.left.value_or(1) > 0; };
    const auto& gift = *StaticMgr::GetTaskGiftShopBean(1);
    EXPECT_TRUE(works(Cell::of(gift, 2, true, 400, {})));
    EXPECT_FALSE(works(Cell::of(gift, 3, true, 400, {})));
    EXPECT_FALSE(works(Cell::of(gift, 0, false, 400, {})));
    EXPECT_FALSE(works(Cell::of(gift, 0, true, 399, {})));

    const auto& feast = *StaticMgr::GetCelebrationShopVec()->at(0);  // costs a fifth of the base score
    EXPECT_TRUE(works(Cell::of(feast, 0, 5000, 1000, {})));
    EXPECT_FALSE(works(Cell::of(feast, 0, 5000, 999, {})));
    EXPECT_FALSE(works(Cell::of(feast, 0, 5005, 9999, {})));  // more than the player's gold

    const auto& ranked = *StaticMgr::GetAllianceTaskTlsShopKv()->m_vec.at(0);
    for (const auto& [rank, allowed] :
         {std::pair(0, false), {ranked.worstRank, true}, {ranked.worstRank + 1, false}})
        EXPECT_EQ(works(Cell::of(ranked, 1, rank, {})), allowed);
}

}  // namespace
