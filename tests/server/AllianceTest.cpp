#include "tests/server/AllianceWorld.h"

namespace {

using Alliances = AllianceWorld;

TEST_F(Alliances, EveryRequestNeedsItsRoleAndWaitsForTheSettlement) {
    struct Case {
        const char* name;
        Role least;
        std::function<bool(PlayedGame&)> granted;
    };
    const auto row = []<class Req>(Role least, Req request) {
        return Case{Req::kName, least, [request](PlayedGame& game) {
                        const auto reply = game.ask(request);
                        if constexpr (requires { reply.Res; }) return reply.Res == 0;
                        else if constexpr (requires { reply.AllNumber; }) return reply.AllNumber > 0;
                        else return !reply.List.empty();
                    }};
    };
    using enum Role;
    const Case cases[] = {
        row(Member, CGAlliedMemberListReq{.Page = 1}),
        row(Member, CGAllianceDonateReq{}),
        row(Member, CGAllianceMemberDonateReq{.Type = 1}),
        row(Member, CGAllianceStoreGoodsReq{}),
        row(Member, CGAllianceStoreBuyGoodReq{.GoodsID = 1}),
        row(Member, CGAllianceStoreBuyLogReq{.Page = 1}),
        row(Member, CGAllianceSendAwardLogReq{}),
        row(Member, CGAllianceGroupInfoReq{}),
        row(Member, CGAllianceGroupBuyReq{.GoodsId = 1}),
        row(Member, CGAllianceGroupGoodsNamelistReq{.GoodsId = 1}),
        row(Member, CGAllianceGroupCostListReq{}),
        row(Manager, CGAlliedApplicantListReq{.Page = 1}),
        row(Manager, CGAlliedApprovalReq{.ApplicantID = kWaiting}),
        row(Manager, CGRefusedApplicantReq{.ApplicantID = 0}),
        row(Manager, CGAlliedUpdateDescReq{.NewDesc = "new"}),
        row(Manager, CGAlliedUpdateAnnReq{.NewAnn = "new"}),
        row(Manager, CGImproveAlliedReq{.Members = 30}),
        row(Manager, CGAlliedRemoveMemberReq{.MemberID = kWaiting}),
        {"invitation", Manager,
         [](PlayedGame& game) { return !game.ask(CGAlliedInviteToJoinReq{game.player->id, kFree}).Res; }},
        row(Leader, CGAlliedPayMgrFeeReq{.Amount = 1}),
        row(Leader, CGAlliedUpdateRecruitStatusReq{.RecruitStatus = 1}),
        row(Leader, CGAllianceStoreRightAllMemberReq{}),
        row(Leader, CGAllianceStoreRightReq{.GoodsID = 2, .Who = kFellow, .CanBuy = 1}),
        row(Leader, CGGetAllianceAwardReq{}),
        row(Leader, CGGiveAwardToSomeoneReq{.GivePlayerID = kFellow, .Type = 1}),
        row(Leader, CGSetAllianceMgrReq{.MgrID = 1002}),
        row(Leader, CGChgAllianceOwnerReq{.NewOwnerID = kFellow}),
    };
    passTo(startOfDay(today() + 1) + 30 * kMinuteMs - 1);
    for (const Case& one : cases) EXPECT_FALSE(one.granted(leader)) << one.name;
    EXPECT_EQ(outsider.ask(CGAlliedJoinReq{kOpen}).Res, Error::settling);
    leader.pass(1);

    for (PlayedGame* game : {&outsider, &member, &manager}) EXPECT_NE(game->ask(CGAlliedDisbandReq{}).Res, 0);
    PlayedGame* const byRole[] = {&outsider, &member, &manager, &leader};
    for (const Case& one : cases)
        for (int role = 0; role <= static_cast<int>(one.least); ++role)
            EXPECT_EQ(one.granted(*byRole[role]), role == static_cast<int>(one.least))
                << one.name << " " << role;
}

TEST_F(Alliances, NobodyRemovesAnEqualOrReachesIntoAnotherAlliance) {
    EXPECT_EQ(manager.ask(CGAlliedRemoveMemberReq{1001}).Res, Error::alliance_right);
    EXPECT_EQ(leader.ask(CGAlliedRemoveMemberReq{1001}).Res, Error::alliance_right);
    ASSERT_EQ(outsider.ask(CGCreateAlliedReq{1004, "另一个", "", 10}).Res, 0);
    EXPECT_NE(outsider.ask(CGAlliedRemoveMemberReq{1003}).Res, 0);
    EXPECT_NE(outsider.ask(CGAlliedApprovalReq{kWaiting}).Res, 0);
    EXPECT_NE(outsider.ask(CGSetAllianceMgrReq{1003}).Res, 0);
    EXPECT_NE(outsider.ask(CGChgAllianceOwnerReq{1003}).Res, 0);
    EXPECT_NE(outsider.ask(CGAllianceStoreRightReq{1, 1003, 1}).Res, 0);
    EXPECT_NE(leader.ask(CGGiveAwardToSomeoneReq{1004, 1}).Res, 0);
    outsider.ask(CGAlliedInfoReq{1001});
    EXPECT_FALSE(outsider.last<CGAlliedInfoNotice>());

    EXPECT_EQ(leader.ask(CGAlliedRemoveMemberReq{1002}).Res, 0);
    EXPECT_EQ(own().MgrID, 0);
    EXPECT_EQ(manager.ask(CGAllianceDonateReq{}).Res, Error::no_alliance);
    EXPECT_EQ(manager.ask(CGSendChatReq{.Channel = 1, .Content = "hello"}).ErrCode, Error::no_alliance);
}

TEST_F(Alliances, TheFirstToAcceptAnApplicationEndsTheOthers) {
    for (const auto& [id, result] : {std::pair{kFull, Error::alliance_full},
                                     {kClosed, Error::alliance_closed},
                                     {99, Error::alliance_gone},
                                     {kOwn, 0},
                                     {kOpen, 0},
                                     {kOpen, Error::applied}})
        EXPECT_EQ(outsider.ask(CGAlliedJoinReq{id}).Res, result) << id;
    EXPECT_EQ(outsider.ask(CGAlliedListReq{.Page = 0}).AllNumber, 2);
    outsider.pass(30'000);
    EXPECT_EQ(outsider.last<CGAlliedApprovedNotice>().value().AlliedID, kOpen);
    EXPECT_EQ(leader.ask(CGAlliedApprovalReq{1004}).Res, Error::application_gone);
}

TEST_F(Alliances, AnInvitationWaitsForWhoIsAwayAndHoldsOnce) {
    EXPECT_EQ(outsider.ask(CGAlliedInviteAcceptReq{1004, kOwn}).Res, Error::invite_old);
    outsider.logOut();
    ASSERT_EQ(manager.ask(CGAlliedInviteToJoinReq{1002, 1004}).Res, 0);
    outsider.logIn();
    EXPECT_EQ(outsider.last<CGAlliedInviteToJoinNotice>().value().AlliedID, kOwn);
    EXPECT_EQ(outsider.ask(CGAlliedInviteAcceptReq{1004, kOwn}).Res, 0);
    EXPECT_EQ(outsider.ask(CGAlliedRemoveMemberReq{1004}).Res, 0);
    EXPECT_EQ(outsider.ask(CGAlliedInviteAcceptReq{1004, kOwn}).Res, Error::invite_old);
}

TEST_F(Alliances, OfficersReadWhatTheyCanDo) {
    PlayedGame beginner(world, 1005);
    const auto invite = [&](int id) { return leader.ask(CGAlliedInviteToJoinReq{1001, id}).Res; };
    EXPECT_EQ(invite(1005), Error::guest_level);
    ASSERT_EQ(invite(1004), 0);
    world.record<Alliance>(kOwn).MaxMember = static_cast<int>(own().Members.size());
    EXPECT_EQ(invite(1004), Error::alliance_no_room);
    EXPECT_EQ(leader.ask(CGAlliedApprovalReq{kWaiting}).Res, Error::alliance_no_room);
    EXPECT_EQ(outsider.ask(CGAlliedInviteAcceptReq{1004, kOwn}).Res, 5);  // full, in a guest's words
}

TEST_F(Alliances, ResidentsInviteWhoLooksAroundOnceADay) {
    const auto invitation = [&] {
        outsider.ask(CGAlliedListReq{.Page = 1});
        outsider.pass(2 * kMinuteMs);
        const auto all = alliances(world);
        const auto host =
            std::ranges::find_if(all, [](const Alliance* one) { return !one->Invited.empty(); });
        return host == all.end() ? 0 : (*host)->ID;
    };
    EXPECT_EQ(outsider.ask(CGAlliedInviteRefusedReq{1004, invitation()}).Res, 0);
    EXPECT_EQ(invitation(), 0);
    outsider.pass(ONE_DAY);
    EXPECT_EQ(outsider.ask(CGAlliedInviteAcceptReq{1004, invitation()}).Res, 0);
}

TEST_F(Alliances, OnlyAGoodFoundingIsPaidAndResidentsCome) {
    const int tokens = outsider.token;
    const std::pair<CGCreateAlliedReq, int> refused[] = {
        {{1004, "", "", 10}, Error::alliance_name},  {{1004, "   ", "", 10}, Error::alliance_name},
        {{1004, "汽笛之家", "", 10}, 32766},         {{1004, "一二三四五六七八九十多", "", 10}, 32767},
        {{1004, "ab", "a\nb", 10}, 32767},           {{1004, "ab", "", 15}, Error::bad_request},
        {{1004, "ab", "", 110}, Error::bad_request}, {{1001, "ab", "", 10}, Error::bad_request}};
    for (const auto& [request, result] : refused)
        EXPECT_EQ(outsider.ask(request).Res, result) << request.AlliedName;
    EXPECT_EQ(outsider.ask(CGCreateAlliedReq{1004, "ab", "", 10}).Res, 0);
    EXPECT_EQ(outsider.ask(CGCreateAlliedReq{1004, "ac", "", 10}).Res, Error::in_alliance);
    EXPECT_EQ(outsider.token, tokens - 50);

    outsider.pass(31 * ONE_DAY);
    const auto waiting = outsider.ask(CGAlliedApplicantListReq{.Page = 1}).AlliedApplicantList;
    ASSERT_EQ(waiting.size(), 6u);
    EXPECT_EQ(outsider.ask(CGAlliedApprovalReq{waiting[0].ApplicantID}).Res, Error::alliance_overdue);
    EXPECT_EQ(outsider.ask(CGAlliedPayMgrFeeReq{1}).Res, 0);
    EXPECT_EQ(outsider.ask(CGAlliedApprovalReq{waiting[0].ApplicantID}).Res, 0);
    EXPECT_EQ(outsider.ask(CGAlliedDisbandReq{}).Res, 0);
    EXPECT_FALSE(allianceOf(*world.player(waiting[0].ApplicantID)));
    EXPECT_EQ(leader.ask(CGAlliedDisbandReq{}).Res, Error::conditions);  // eleven members
}

TEST_F(Alliances, TheLastPieceGoesToOneBuyerWhoHasTheRight) {
    const auto stock = [&] { return member.ask(CGAllianceStoreGoodsReq{}).List.at(0).GoodsNum; };
    const CGAllianceStoreBuyGoodReq buy{.GoodsID = 1};
    while (stock() > 1) ASSERT_EQ(leader.ask(buy).Res, 0);
    leader.ask(CGAllianceStoreRightReq{1, 1002, 1});
    EXPECT_EQ(member.ask(buy).Res, Error::goods_reserved);
    leader.ask(CGAllianceStoreRightReq{1, 1003, 1});
    const size_t before = trains(member);
    EXPECT_EQ(member.ask(buy).Res, 0);
    EXPECT_EQ(manager.ask(buy).Res, Error::out_of_stock);
    EXPECT_EQ(trains(member), before + 1);
    EXPECT_EQ(member.ask(CGAllianceStoreBuyLogReq{.Page = 1}).List.at(0).Awardid,
              StaticMgr::GetAllianceStoreGoods(1)->award);
    EXPECT_EQ(member.player->purse(BagType_AllianceHonor),
              manager.player->purse(BagType_AllianceHonor) - 150);
    leader.pass(7 * ONE_DAY);
    EXPECT_GT(stock(), 0);
}

TEST_F(Alliances, FiveDonationsADayInWhateverAlliance) {
    for (const int kind : {1, 1, 2, 3}) member.ask(CGAllianceMemberDonateReq{kind});
    EXPECT_EQ(member.ask(CGAllianceMemberDonateReq{3}).AllCount, 212);
    member.ask(CGAlliedRemoveMemberReq{1003});
    EXPECT_EQ(member.ask(CGAllianceMemberDonateReq{3}).AllCount, 212);
    member.ask(CGCreateAlliedReq{1003, "ab", "", 10});
    EXPECT_EQ(member.ask(CGAllianceMemberDonateReq{2}).Res, Error::donated);
    member.pass(ONE_DAY);
    EXPECT_EQ(member.ask(CGAllianceMemberDonateReq{2}).AllCount, 10);
}

TEST_F(Alliances, AFullRoundGivesItsTrainAndAnOpenOneIsPaidBack) {
    outsider.ask(CGCreateAlliedReq{1004, "ab", "", 10});
    const size_t before = trains(outsider);
    const CGAllianceGroupBuyReq buy{.GoodsId = 1, .BuyTimes = 7};
    const auto spent = [&] {
        return std::pair(outsider.player->purse(BagType_MoneyScore),
                         tallyOfAllTime(*outsider.player).TokensSpent);
    };
    const auto [score, counted] = spent();
    const int atFirst = outsider.token;
    outsider.ask(CGAllianceGroupBuyReq{.GoodsId = 2});
    const int roundsPrice = 10 * StaticMgr::getStaticAllianceGroupBuyCostBean(1, 0)->price;
    for (int lot = 0; lot < 10; ++lot) {
        EXPECT_EQ(spent(), std::pair(score, counted));
        EXPECT_EQ(outsider.ask(buy).CurBuyTimes, (lot + 1) % 10);
    }
    const std::pair afterRound(score + roundsPrice, counted + roundsPrice);
    EXPECT_EQ(spent(), afterRound);
    EXPECT_EQ(trains(outsider), before + 1);
    const int tokens = outsider.token;
    outsider.ask(buy);
    EXPECT_EQ(tokens - outsider.token, StaticMgr::getStaticAllianceGroupBuyCostBean(1, 1)->price);
    outsider.pass(4 * ONE_DAY);
    EXPECT_EQ(outsider.token, atFirst - roundsPrice);
    EXPECT_EQ(spent(), afterRound);
    EXPECT_EQ(outsider.ask(buy).Res, Error::closed);
}

TEST_F(Alliances, APageThatIsGoneIsTheLastOne) {
    for (const auto& [page, rows] : {std::pair{1, 6}, {2, 5}, {3, 5}, {0, 6}})
        EXPECT_EQ(leader.ask(CGAlliedMemberListReq{.Page = page}).MemberList.size(), rows) << page;
}

TEST_F(Alliances, OnlyWhatComesAfterFoundingCounts) {
    const Cycle& season = calendar::allianceSeason;
    const auto endSeason = [&] {
        passTo(season.end(season.number()) + kHourMs);
        return outsider.ask(CGGetAllianceAwardReq{}).Num1;
    };
    passTo(season.end(season.number()) - kMinuteMs);
    count(*outsider.player, {.Income = "1000000000000000"});
    ASSERT_EQ(outsider.ask(CGCreateAlliedReq{1004, "ab", "", 10}).Res, 0);
    EXPECT_EQ(outsider.last<CGAlliedMemberInfoNotice>().value().PersionContributions, 0);
    count(*outsider.player, {.Income = 7});
    outsider.ask(CGAlliedInfoReq{1004});
    EXPECT_EQ(outsider.last<CGAlliedMemberInfoNotice>().value().PersionContributions, 7);
    EXPECT_EQ(endSeason(), 0);
    count(*outsider.player, {.Income = "1000000000000000"});
    EXPECT_EQ(endSeason(), 3);
}

TEST_F(Alliances, ASeasonBringsAwardsByRankOnce) {
    const Cycle& season = calendar::allianceSeason;
    member.pass(ONE_DAY);
    count(*member.player, {.Income = "1000000000000000"});
    manager.player->info().Level = 10;
    count(*manager.player, {.Income = 20'000});
    passTo(season.end(season.number()) + kHourMs);
    manager.player->info().Level = 40;
    const auto won = leader.ask(CGGetAllianceAwardReq{});
    EXPECT_EQ(std::tuple(own().BestRank, won.Num1, won.Num2), std::tuple(1, 3, 5));
    member.hear();
    const int tokens = member.token;
    EXPECT_EQ(leader.ask(CGGiveAwardToSomeoneReq{1001, 1}).Res, 2);  // who has earned nothing
    EXPECT_EQ(leader.ask(CGGiveAwardToSomeoneReq{1002, 2}).Res, 0);  // enough for the level of that time
    for (const int result : {0, 0, 0, Error::items})
        EXPECT_EQ(leader.ask(CGGiveAwardToSomeoneReq{1003, 1}).Res, result);
    EXPECT_EQ(member.ask(CGAllianceSendAwardLogReq{}).List.at(0).Playerid, 1003);
    EXPECT_EQ(member.token, tokens + 900);

    ASSERT_EQ(leader.ask(CGChgAllianceOwnerReq{kFellow}).Res, 0);  // a resident, who gives at once
    EXPECT_EQ(world.peek<AllianceAwards>(kOwn).Num2, 0);
}

}  // namespace
