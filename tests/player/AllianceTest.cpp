// What the hub makes of the alliance's answers, also of those that our own server never gives.
#include "foundation/Errors.h"
#include "tests/player/HubStage.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

class AllianceHub : public HubStage {
 protected:
    void lead(int applicants = 0) {
        tell(CGAlliedInfoNotice{.AlliedID = 3, .LeaderCustomerID = 7, .ApplicantNum = applicants});
    }
    void pass(int64_t ms) {
        Clock::advance(ms);
        hub->update();
    }
};

TEST_F(AllianceHub, WhoWasRemovedIsLedToTheList) {
    lead();
    hub->ReqAlliedInfo(7);
    tell(CGAlliedInfoRes{.Res = Error::no_alliance});
    EXPECT_FALSE(hub->alliance.ain || hub->alliance.isLeader);
    tell(CGAlliedListRes{.AlliedList = std::vector<CGAlliedListElement>(5)});
    EXPECT_THAT(shown, IsEmpty());
    tell(CGAlliedListRes{});
    EXPECT_THAT(shown, ElementsAre("open AllianceListUI"));

    hub->ReqJoinToAllied(9);
    EXPECT_TRUE(reads("申请太多"));
    EXPECT_THAT(sent, ElementsAre("CGAlliedInfoReq", "CGAlliedListReq", "CGAlliedListReq"));
}

TEST_F(AllianceHub, AnotherAllianceBeginsWithAnEmptyChat) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"left",
         [&] {
             hub->ReqAlliedRemoveMember(7);
             tell(CGAlliedRemoveMemberRes{});
         }},
        {"removed",
         [&] {
             hub->ReqAlliedInfo(7);
             tell(CGAlliedInfoRes{.Res = Error::no_alliance});
         }},
        {"taken in elsewhere", [&] { tell(CGAlliedInfoNotice{.AlliedID = 4}); }}};
    for (const auto& [why, change] : ways) {
        SCOPED_TRACE(why);
        lead();
        for (const int channel : {ChatData::TAG_WORLD, ChatData::TAG_ALLI})
            tell(CGChatNotice{.Sender = 8, .Channel = channel, .Content = "hello"});
        lead();
        EXPECT_THAT(hub->chat.getChatData(ChatData::TAG_ALLI), SizeIs(1));
        change();
        EXPECT_THAT(hub->chat.getChatData(ChatData::TAG_ALLI), IsEmpty());
    }
    EXPECT_THAT(hub->chat.getChatData(ChatData::TAG_WORLD), SizeIs(3));
}

TEST_F(AllianceHub, RefusingAllGoesAtItsPaceAndEndsByItself) {
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"nobody is left", [&] { tell(CGRefusedApplicantRes{}); }},
        {"a refusal", [&] { tell(CGRefusedApplicantRes{.Res = Error::alliance_right}); }},
        {"the settlement", [&] { Clock::advance(12 * 3'600'000); }},
    };
    for (const auto& [why, end] : ends) {
        SCOPED_TRACE(why);
        sent.clear();
        lead(2);
        hub->SetAutoRefusedApp(true);
        pass(1);
        tell(CGRefusedApplicantRes{});
        pass(3000);
        EXPECT_THAT(sent, SizeIs(1));
        pass(1);
        EXPECT_FALSE(ui::box().GetShow());
        end();
        pass(3001);
        EXPECT_FALSE(hub->alliance.autoRefusedApp);
        EXPECT_EQ(std::ranges::count(sent, "CGRefusedApplicantReq"), 2);
        pass(3001);
    }
}

TEST_F(AllianceHub, WhoIsTakenInReadsSo) {
    hub->ReqAlliedList(1);
    tell(CGAlliedListRes{.AllNumber = 1, .AlliedList = {{.AlliedID = 3, .AlliedName = "守车人"}}});
    tell(CGAlliedApprovedNotice{.AlliedID = 3, .ApplicantID = 7});
    EXPECT_TRUE(reads("你已加入联盟！ 守车人"));
}

TEST_F(AllianceHub, AnAllianceHasOneInvitationOpenAtATime) {
    const CGAlliedInviteToJoinNotice invitation{.AlliedID = 3, .GuestID = 7, .AlliedName = "100%s"};
    tell(invitation);
    tell(invitation);
    ASSERT_TRUE(play("until “100%s”邀请\ntap 同意"));
    tell(invitation);
    tell(CGAlliedInviteAcceptRes{.Res = 5});
    ASSERT_TRUE(play("until 已经满员\ntap 确定\nwait 100"));
    EXPECT_FALSE(ui::box().GetShow());

    Clock::advance(12 * 3'600'000);  // an answer that the settlement holds back
    tell(invitation);
    ASSERT_TRUE(play("tap 拒绝\nuntil 结算\ntap 确定\nwait 100"));
    tell(invitation);
    EXPECT_TRUE(reads("邀请你加入"));
    EXPECT_THAT(sent, ElementsAre("CGAlliedInviteAcceptReq"));
}

TEST_F(AllianceHub, SomeRefusalsStillBringTheirFigures) {
    lead();
    for (const auto& [result, count, left] :
         {std::tuple{0, 100, 4}, {Error::donated, 500, 4}, {Error::busy, 123, -1}}) {
        hub->reqAllianceMemberDonate(AllianceDonations::Gold);
        tell(CGAllianceMemberDonateRes{.Res = result, .AllCount = count});
        EXPECT_EQ(hub->alliance.donations.value().left(), left);
        EXPECT_EQ(ui::box().GetShow(), result != 0);
        ui::box().closeTop();
    }
    hub->reqAllianceStoreGoods();
    tell(CGAllianceStoreGoodsRes{.Res = 1, .List = {{4, 2}}});
    EXPECT_TRUE(reads("联盟商店"));
    EXPECT_EQ(hub->alliance.store.getGoodsNum(4), 2);
}

TEST_F(AllianceHub, AListIsAskedForAnewWithoutAnotherTap) {
    lead(7);
    hub->ReqAlliedApplicantList(2);
    tell(CGAlliedApplicantListRes{.AllNumber = 7, .AlliedApplicantList = {{.ApplicantID = 8}}});
    hub->ReqAlliedApproval(8);
    tell(CGAlliedApprovalRes{});
    ASSERT_TRUE(hub->pending<CGAlliedApplicantListReq>());
    EXPECT_EQ(hub->pending<CGAlliedApplicantListReq>()->Page, 1);
    EXPECT_EQ(hub->alliance.applicants.page, 1);  // or the dialog would ask for it, too

    hub->ReqAlliiedMemberList(2);
    tell(CGAlliedMemberListRes{.AllNumber = 7, .MemberList = {{.PlayerID = 8}}});
    hub->ReqAlliedRemoveMember(8);
    tell(CGAlliedRemoveMemberRes{});
    ASSERT_TRUE(hub->pending<CGAlliedMemberListReq>());
    EXPECT_EQ(hub->pending<CGAlliedMemberListReq>()->Page, 2);
}

TEST_F(AllianceHub, CountsStopAtNothing) {
    lead();
    hub->ReqAlliedApproval(8);
    tell(CGAlliedApprovalRes{});
    EXPECT_EQ(hub->alliance.ain->ApplicantNum, 0);
    hub->ReqGetAllianceAward();
    tell(CGGetAllianceAwardRes{.Num1 = 0, .Num2 = 2});
    for (const int type : {1, 2}) {
        hub->ReqGiveAwardToSomeone(8, type);
        tell(CGGiveAwardToSomeoneRes{});
    }
    EXPECT_EQ(std::pair(hub->alliance.allAward->Num1, hub->alliance.allAward->Num2), std::pair(0, 1));
}

}  // namespace
