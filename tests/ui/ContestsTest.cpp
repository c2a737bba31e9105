#include "tests/player/HubStage.h"
#include "text/AllianceDetailPanel.h"
#include "text/AllianceGroupBuyCellRenderer.h"
#include "text/AllianceOvoMyPanel.h"
#include "text/AllianceTaskPanel.h"
#include "text/GamePlayer.h"
#include "ui/alliance/AllianceDetailPanel.h"
#include "ui/alliance/AllianceGroupBuyPanel.h"
#include "ui/alliance/AllianceMgrPanel.h"
#include "ui/alliance/AllianceShopPermissionPanel.h"
#include "ui/contests/AllianceOvoMemberPanel.h"
#include "ui/contests/AllianceOvoMyPanel.h"
#include "ui/contests/AllianceOvosingleShopPanel.h"
#include "ui/contests/AllianceStationFightSendAwardPanel.h"
#include "ui/contests/AllianceStationFightTeamPanel.h"
#include "ui/contests/AllianceTaskPanel.h"

namespace {

using testing::ElementsAre;

constexpr int kOwn = 3, kMe = 7;
constexpr int64_t kHour = 3'600'000;

struct Contests : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        frames::load("ui/rgba4444_004.plist");
        tell(CGAlliedInfoNotice{.AlliedID = kOwn, .AlliedName = "ours", .LeaderCustomerID = kMe});
    }
    template <class T>
    void open(const Given<T>& values = Given<T>{}) {
        if (dialog) dialog->removeFromParent();
        dialog = begin<T>(values);
        director::step(1.1f);  // it may fly in
        sent.clear();
    }
    /// Keeps the last request of this kind.
    template <class Req>
    void watch(std::optional<Req>& last) {
        hub->setLine([&last](const Outgoing& out) {
            if (const Req* request = out.as<Req>()) last = *request;
            return true;
        });
    }
    GameDialog* dialog = nullptr;
};

/// A server answers a page that has gone with its last one, or with no rows at all.
TEST_F(Contests, WithoutItsOnlyMemberAPageGivesWayToTheOneBefore) {
    constexpr int kOfPage = 6, kFirst = 11;
    for (const bool sendsItsLast : {true, false}) {
        int members = kOfPage + 1;
        const auto serve = [&] {
            while (const auto* asked = hub->pending<CGAlliedMemberListReq>()) {
                const int last = (members + kOfPage - 1) / kOfPage;
                const int page = sendsItsLast ? std::min(asked->Page, last) : asked->Page;
                CGAlliedMemberListRes reply{.AllNumber = members};
                for (int i = (page - 1) * kOfPage; i < std::min(page * kOfPage, members); ++i)
                    reply.MemberList.push_back({.PlayerID = kFirst + i});
                tell(reply);
                director::step(0.05f);
                director::step(0.05f);
            }
        };
        open<AllianceDetailPanel>();
        ASSERT_TRUE(play("tap 309,480"));
        serve();
        ASSERT_TRUE(play("tap 786,280"));
        serve();
        EXPECT_TRUE(reads("002/002") && reads("\"7\"")) << "its number";
        hub->ReqAlliedRemoveMember(kFirst + --members);
        tell(CGAlliedRemoveMemberRes{});
        serve();
        EXPECT_TRUE(reads("001/001") && reads("\"6\"") && !reads("\"7\""));
        ui::box().closeTop();
    }
}

TEST_F(Contests, TheRoundsCodeSaysWhatAnAllianceMayDo) {
    const struct {
        int code, allied, round;
        bool reports, sends;
    } cases[] = {{12345, kOwn, 3, true, true},
                 {600, kOwn, 6, true, false},
                 {50, kOwn, 0, false, false},
                 {345, 9, 3, false, false}};
    for (const auto& c : cases) {
        const AllianceLeague league{CGAllianceOvoInfoRes{.Round = c.code, .List = {{.Alliedid = kOwn}}}};
        EXPECT_EQ(league.getOvoSmallRound(), c.round);
        EXPECT_EQ(league.hasReports(c.allied), c.reports) << c.code;
        EXPECT_EQ(league.sendsMembers(c.allied), c.sends) << c.code;
    }
    EXPECT_EQ((AllianceLeague{CGAllianceOvoInfoRes{.StartTm = 5, .Round = 12345}}.getOvoTmBySmallRound(3)),
              5 + 87 * ONE_DAY);
    EXPECT_FALSE(AllianceLeague{}.hasReports(kOwn));
}

TEST_F(Contests, TheTeamsStationsComeFirstAndEachOnce) {
    using enum AllianceStationFight::State;
    const auto& awards = StaticMgr::GetAllianceStationFightAwardKV()->m_vec;
    const int third = awards[2]->station;
    for (const auto& [main, state] : {std::pair{0, Main}, {-1, Main}, {kOwn, Main}, {9, Helping}}) {
        AllianceStationFight fight;
        fight.take({.AlliedId = kOwn,
                    .MainAlliedId = main,
                    .SignStationList = {{third}},
                    .MainStationList = {{third}},
                    .StationScoreList = {{awards[4]->station, 8}, {third, 5}}});
        EXPECT_EQ(fight.getAsfState(), state);
        EXPECT_EQ(fight.maySign(), state == Main);
        std::vector<int> order;
        for (const auto& row : fight.rows()) order.push_back(row.index);
        EXPECT_THAT(order, ElementsAre(3, 5, 1, 2, 4, 6));
        EXPECT_TRUE(fight.rows()[0].joined && !fight.rows()[1].joined);
    }
}

TEST_F(Contests, OneInvitationAtATimeHoweverItsBoxEnds) {
    std::optional<CGAllianceStationFightAnswerReq> answer;
    watch(answer);
    tell(CGAllianceStationFightInviteNotice{"first", 11});
    tell(CGAllianceStationFightInviteNotice{"second", 12});
    ASSERT_TRUE(play("tap " + texts::GamePlayer::join()));
    EXPECT_EQ(std::pair(answer->Inviter, answer->IsAgree), std::pair(11, 1));
    tell(CGAllianceStationFightAnswerRes{});
    EXPECT_FALSE(reads("second"));

    answer.reset();
    Clock::advance(12 * kHour);  // into the settlement
    tell(CGAllianceStationFightInviteNotice{"third", 13});
    ASSERT_TRUE(play("tap " + texts::GamePlayer::refuse()));
    EXPECT_TRUE(reads(texts::GamePlayer::alliancesSettling()));
    EXPECT_FALSE(answer);
    ui::box().closeTop();
    tell(CGAllianceStationFightInviteNotice{"fourth", 14});
    EXPECT_TRUE(reads("fourth"));
}

TEST_F(Contests, OnlyTheChosenTabAsksAgain) {
    const auto afterSigning = [&] {
        hub->reqAllianceMemberStationFightSign(1);
        sent.clear();
        tell(CGAllianceMemberStationFightSignRes{});
        tell(CGAllianceStationFightMyInfoRes{});
        ui::box().closeTop();
        return sent;
    };
    open<AllianceDetailPanel>();
    ASSERT_TRUE(play("tap 585,480"));
    tell(CGAllianceStationFightMyInfoRes{});
    EXPECT_THAT(afterSigning(), ElementsAre("CGAllianceStationFightMyInfoReq"));

    ASSERT_TRUE(play("tap 654,480"));
    EXPECT_TRUE(tell(CGAllianceStoreRightAllMemberRes{}) && tell(CGAllianceStoreGoodsRes{}));
    EXPECT_THAT(afterSigning(), ElementsAre());
    dialog->OnShow();
    EXPECT_THAT(sent, ElementsAre("CGAllianceStoreGoodsReq"));
}

TEST_F(Contests, DialogAndRunningViewEachGetTheirOwnMembers) {
    int passing = 0;
    hub->ReqAlliiedMemberList(1);
    for (int twice = 0; twice < 2; ++twice)
        hub->ReqAlliiedMemberList(2, [&](const auto& reply) { passing = reply.AllNumber; });
    EXPECT_EQ(sent.size(), 2u);
    tell(CGAlliedMemberListRes{.AllNumber = 8});
    tell(CGAlliedMemberListRes{.AllNumber = 9});
    EXPECT_EQ(std::pair(hub->alliance.members.reply->AllNumber, passing), std::pair(8, 9));
}

TEST_F(Contests, SomeRefusalsLeadOn) {
    hub->reqAllianceTaskInfo();
    tell(CGAllianceTaskInfoRes{.Res = 5});
    EXPECT_THAT(sent, ElementsAre("CGAllianceTaskInfoReq", "CGAllianceTaskTrainShopTlsNumReq"));
    for (const auto& [result, opens] : {std::pair{1, true}, {3, false}}) {
        shown.clear();
        hub->reqAllianceStationFightAward();
        tell(CGAllianceStationFightAwardRes{.Res = result});
        EXPECT_EQ(shown.size(), opens);
    }
}

TEST_F(Contests, OnlyOfficersSendMembersAndNotInTheLastHour) {
    const CGAllianceOvoMemberRes members{.List = {{.Playerid = 21}}};
    const auto offered = [&] {
        return open<AllianceOvoMemberPanel>({.members = members}), reads("upgrade_up.png");
    };
    EXPECT_TRUE(offered());
    tell(CGAlliedInfoNotice{.AlliedID = kOwn, .LeaderCustomerID = 21});
    EXPECT_FALSE(offered());
    tell(CGAlliedInfoNotice{.AlliedID = kOwn, .LeaderCustomerID = 21, .MgrID = kMe});
    EXPECT_TRUE(offered());
    Clock::advance(11 * kHour);
    EXPECT_FALSE(offered());
}

TEST_F(Contests, ReportsOfEveryKind) {
    namespace text = texts::AllianceOvoMyPanel;
    open<AllianceOvoMyPanel>({.matches = {}});
    EXPECT_TRUE(reads(text::noReport()));
    open<AllianceOvoMyPanel>(
        {.matches = {.List = {{.Round = 3, .ScoreMy = 2, .Result = 3, .Oppid = 4, .LeaderOpp = 5},
                              {.Round = 2, .Result = 1, .Oppid = 4},
                              {.Round = 1, .Result = 2}}}});
    EXPECT_TRUE(reads("lingxian.png"));
    play("tap 161,280");
    EXPECT_TRUE(reads(text::opponentDisbanded()) && reads(text::drawn()) && !reads("lingxian.png"));
    play("tap 161,280\ntap 161,280");
    EXPECT_TRUE(reads("null.png") && reads(text::won()));
}

TEST_F(Contests, ATeamOffersEachOnlyWhatHeMayDo) {
    CGAllianceStationFightGroupRes team{.AList = {{"ours", kOwn, kMe}, {"theirs", 9, 21}}};
    open<AllianceStationFightTeamPanel>({.own = team});
    EXPECT_TRUE(reads("移出") && !reads("退出"));
    ASSERT_TRUE(play("tap 邀请\ntap 535,69\ntype 7\\n\ntap 722,69"));
    EXPECT_THAT(sent, testing::Not(testing::Contains("CGAllianceStationFightInviteReq")));
    team.MainAlliedId = 9;
    reopen(static_cast<AllianceStationFightTeamPanel*>(dialog), {.own = team});
    EXPECT_TRUE(reads("退出") && !reads("移出"));
    open<AllianceStationFightTeamPanel>({.helpers = {{9, "helper", 22}}});
    EXPECT_TRUE(reads("helper") && !reads("退出") && !reads("移出"));
}

TEST_F(Contests, AnAwardGoesToTheLastMemberTypedAndFromTheStationShown) {
    std::optional<CGAllianceStationFightSendAwardReq> award;
    watch(award);
    open<AllianceStationFightSendAwardPanel>(
        {.won = {.List = {{.Idx = 99, .Num = 1}, {.Idx = 2, .Num = 1}, {.Idx = 4, .Num = 2}}}});
    ASSERT_TRUE(play("tap 490,177\ntype 4294967297\\n\ntap 670,177\ntap 确定"));
    introduce(1234, "安娜");
    ASSERT_TRUE(
        play("tap 480,379\ntap 490,177\ntype 1234\\n\ntap 670,177\ntap 否\ntap 670,177\nuntil 安娜\ntap 是"));
    EXPECT_EQ(std::pair(award.value().TypeID, award.value().PlayerID), std::pair(4, 1234));
}

TEST_F(Contests, TheLeaderGivesTheAwardBesideWhichHeTyped) {
    std::optional<CGGiveAwardToSomeoneReq> award;
    watch(award);
    introduce(1234, "安娜");
    open<AllianceMgrPanel>();
    tell(CGGetAllianceAwardRes{.Num1 = 8, .Num2 = 9});
    ASSERT_TRUE(
        play("wait 50\ntap 输入玩家ID beside 9\ntype 1234\\n\ntap 确定 beside 9\nuntil 安娜\ntap 是"));
    EXPECT_EQ(std::pair(award.value().GivePlayerID, award.value().Type), std::pair(1234, 2));
}

TEST_F(Contests, AGiftIsAskedForByItsWholeIndex) {
    std::optional<CGAllianceOvoReceiveGiftReq> taken;
    watch(taken);
    open<AllianceOvosingleShopPanel>({.bought = {.Score = 77}});
    ASSERT_TRUE(play("tap 礼物"));
    tell(CGAllianceOvoGiftInfoRes{.Biground = 4, .CanReceiveNum = 1, .List = {{5e12, 1}}});
    ASSERT_TRUE(play("tap 领取\ntap 是"));
    EXPECT_EQ(std::pair(taken.value().Idx, taken.value().Biground), std::pair(5e12, 4));
    tell(CGAllianceOvoReceiveGiftRes{});
    EXPECT_TRUE(reads("0份"));
    ASSERT_TRUE(play("tap close_up.png"));
    EXPECT_TRUE(reads("：77"));
}

TEST_F(Contests, APurchaseIsToldEvenWhenTheShopHasClosed) {
    open<AllianceOvosingleShopPanel>({.bought = {.Score = 9999}});
    ASSERT_TRUE(play("tap 购买\ntap 是"));
    dialog->removeFromParent();
    director::step(0.01f);
    tell(CGOvosingleGiftBuyRes{});
    EXPECT_TRUE(reads(texts::GamePlayer::bought()));
}

TEST_F(Contests, TheTaskShowsItsOpenPartsAndItsSlowestLine) {
    namespace text = texts::AllianceTaskPanel;
    const struct {
        int open;
        const char* picture;
        bool trains, tokens;
    } cases[] = {{111, "LM_bless.png", true, true},
                 {11, "LM_token", false, true},
                 {1, "LM_crytal", false, false},
                 {101, "LM_bless.png", true, false}};
    for (const auto& c : cases) {
        open<AllianceTaskPanel>({.task = {.OpenSt = c.open}});
        EXPECT_TRUE(reads(c.picture)) << c.open;
        EXPECT_EQ(reads(text::trainAwards()), c.trains) << c.open;
        EXPECT_EQ(reads(text::tokenEvent()), c.tokens) << c.open;
    }
    CGAllianceTaskInfoRes info{.OpenSt = 100, .AttList = {{1, 5}, {2, 3}, {3, 9}}};
    for (const char* progress : {"0", "3"}) {
        open<AllianceTaskPanel>({.task = info});
        ASSERT_TRUE(play("tap " + text::trainAwards()));
        EXPECT_TRUE(reads(text::progress(progress)));
        info.AttList.push_back({4, 8});
    }
}

TEST_F(Contests, OpenDialogsFollowAnswersThatComeLater) {
    edit(hub->alliance).isLeader = true;
    open<AllianceShopPermissionPanel>({.goods = 1});
    EXPECT_FALSE(reads("1234"));
    hub->reqAllianceStoreRightAllMember();
    tell(CGAllianceStoreRightAllMemberRes{.List = {{.Playerid = 1234}}});
    EXPECT_TRUE(play("until 1234"));

    const auto& goods = *StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec[0];
    open<AllianceGroupBuyPanel>();
    hub->reqAllianceGroupBuy(goods.id, 0);
    tell(CGAllianceGroupBuyRes{.CurBuyTimes = 3});
    EXPECT_TRUE(play("until " + texts::AllianceGroupBuyCellRenderer::bought(3, goods.purchases)));
}

}  // namespace
