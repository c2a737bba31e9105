#include "server/Overload.h"
#include "server/Ranking.h"
#include "server/records/DailyCity.h"
#include "server/records/League.h"
#include "server/records/StationFight.h"
#include "staticdata/FuncFormulas.h"
#include "tests/server/AllianceWorld.h"

namespace {

constexpr int kBeijing = 1, kShanghai = 2;  // rows of the stations' awards
constexpr int64_t kFortune = 1'000'000'000'000;

/// It begins on a Wednesday, the third day of a task.
class Contests : public AllianceWorld {
 protected:
    void skipDays(int days) { passTo(now() + days * kDayMs); }
    static int stationOf(int row) {
        return StaticMgr::GetAllianceStationFightAwardKV()->m_vec[row - 1]->station;
    }
    static void earn(PlayedGame& game, int64_t gold, int station = 0, int trainType = 1, int times = 1) {
        arrived(*game.player, {1, trainType, 0, station, gold, {}, times});
    }
    static BigNum honour(PlayedGame& game) { return game.player->purse(BagType_AllianceHonor); }
    void foundAnother() { ASSERT_EQ(outsider.ask(CGCreateAlliedReq{1004, "另一个", "", 10}).Res, 0); }
    static int sign(PlayedGame& game, int row) {
        return game.ask(CGAllianceMemberStationFightSignReq{row}).Res;
    }
    static int invite(PlayedGame& game, int id) { return game.ask(CGAllianceStationFightInviteReq{id}).Res; }
    static int answer(PlayedGame& game, int inviter, bool yes) {
        return game.ask(CGAllianceStationFightAnswerReq{inviter, yes}).Res;
    }
    BigNum pointsOf(const PlayedGame& game) {
        for (const FightPoints& one : world.peek<StationFight>().Points)
            if (one.PlayerID == game.player->id) return one.Score;
        return {};
    }
    /// That station and two near it, all of them the player's.
    static std::vector<int> openAround(int station, PlayedGame& game) {
        constexpr double kNear = 300;
        std::vector<int> open{station};
        for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec)
            if (row->id != station && open.size() < 3 &&
                Func::GetStationDistanceByID(station, row->id) < kNear)
                open.push_back(row->id);
        for (const int id : open)
            if (!game.player->station(id))
                game.player->my<PlayerStations>().Stations.StationList.push_back(
                    {.StationID = id, .Level = 1});
        return open;
    }
    /// With the train of his number.
    static void sendCaptain(PlayedGame& game, int id, const std::vector<int>& route) {
        game.player->train(id)->ItmeTrain.SrcStationID = route[0];
        game.player->captain(id)->ItemCaptain.Slot0 = CaptainSkillIndex_AutoSend;
        ASSERT_EQ(game.ask(CGCapSetWorkReq{.CaptainID = id, .IsWork = 1}).Res, 0);
        ASSERT_EQ(game.ask(CGAppointCapReq{.CaptainID = id, .TrainID = id}).Res, 0);
        CGCapSetWPReq request{.CaptainID = id};
        for (size_t i = 1; i < route.size(); ++i) request.List.push_back({route[i]});
        ASSERT_EQ(game.ask(request).Res, 0);
    }
};

TEST_F(Contests, EveryRequestNeedsItsRoleAndWaitsForTheSettlement) {
    struct Case {
        const char* name;
        Role least;
        std::function<int(PlayedGame&)> result;
    };
    const auto row = []<class Req>(Role least, Req request) {
        return Case{Req::kName, least, [request](PlayedGame& game) { return game.ask(request).Res; }};
    };
    using enum Role;
    const Case cases[] = {
        row(Member, CGAllianceOvoMemberReq{}),
        row(Member, CGAllianceOvoMyReq{}),
        row(Member, CGAllianceOvosingleInfoReq{}),
        row(Member, CGOvosingleGiftBuyReq{}),
        row(Member, CGAllianceOvoReceiveGiftReq{}),
        row(Member, CGAllianceStationFightMyInfoReq{}),
        row(Member, CGAllianceStationFightGroupReq{}),
        row(Member, CGAllianceStationFightMemberInfoReq{}),
        row(Member, CGAllianceStationFightMainTlsReq{}),
        row(Member, CGAllianceStationFightHelpTlsReq{}),
        row(Member, CGAllianceStationFightAllPlayerReq{}),
        row(Member, CGAllianceStationFightAwardReq{}),
        row(Member, CGAllianceTaskInfoReq{}),
        row(Member, CGAllianceTaskTrainShopNumReq{}),
        row(Member, CGAllianceTaskTrainShopBuyReq{}),
        row(Member, CGAllianceTaskTrainShopTlsNumReq{}),
        row(Member, CGAllianceTaskTrainTlsShopBuyReq{}),
        row(Manager, CGAllianceOvoSendReq{}),
        row(Manager, CGAllianceStationFightInviteReq{}),
        row(Leader, CGAllianceMemberStationFightSignReq{}),
        row(Leader, CGAllianceStationFightAnswerReq{}),
        row(Leader, CGAllianceStationFightQuitHelpReq{}),
        row(Leader, CGAllianceStationFightKickHelpReq{}),
        row(Leader, CGAllianceStationFightSendAwardReq{}),
    };
    PlayedGame* const byRole[] = {&outsider, &member, &manager, &leader};
    for (const Case& one : cases)
        for (int role = 0; role < 4; ++role) {
            const int result = one.result(*byRole[role]);
            const bool lacksRight = result == Error::no_alliance || result == Error::alliance_right ||
                                    result == Error::leader_only;
            EXPECT_EQ(lacksRight, role < static_cast<int>(one.least)) << one.name << " " << role;
        }
    passTo(startOfDay(today() + 1) + 30 * kMinuteMs - 1);
    for (const Case& one : cases) {
        const bool waits = one.name != std::string_view(CGAllianceOvoReceiveGiftReq::kName);
        EXPECT_EQ(one.result(leader) == Error::settling, waits) << one.name;
    }
    EXPECT_GT(leader.ask(CGAllianceOvoGiftInfoReq{}).Biground, 0);
}

TEST_F(Contests, OnlyWhoWasSentScoresInAMatch) {
    const auto send = [&](int id) { return manager.ask(CGAllianceOvoSendReq{id}).Res; };
    EXPECT_EQ(send(1003), 0);
    EXPECT_EQ(send(1003), 2);
    EXPECT_EQ(send(1004), 2);
    EXPECT_EQ(send(1002), 0);
    for (AllianceMember& one : world.record<Alliance>(kOwn).Members) --one.SinceDay;
    member.player->my<PlayerWorkshop>().Overloads = {{.TrainID = 1, .Lv2 = 100, .EndDt = now() + kHourMs}};
    earn(member, kFortune);
    earn(leader, 7);
    const CGAllianceOvoMyListElement running = member.ask(CGAllianceOvoMyReq{}).List.at(0);
    EXPECT_GT(running.ScoreMy, BigNum(kFortune));
    EXPECT_EQ(running.ScoreMy, incomeFor(Contest::League, *member.player, today()));
    EXPECT_EQ(std::pair(running.CurRoundNum, running.CanSendNum), std::pair(2, 3));
    EXPECT_GT(running.Result, 2);
    EXPECT_EQ(send(kFellow), 0);
    EXPECT_EQ(send(1001), Error::fighters_complete);

    const BigNum before = honour(member);
    skipDays(1);
    const auto reports = member.ask(CGAllianceOvoMyReq{}).List;
    EXPECT_EQ(reports.at(0).CurRoundNum, 0);
    EXPECT_EQ(reports.at(1).Round, running.Round);
    EXPECT_EQ(reports.at(1).Result, 2);
    EXPECT_GT(honour(member), before);
    EXPECT_EQ(honour(manager), before);  // sent, but idle
    EXPECT_EQ(honour(leader), before);

    passTo(startOfDay(today()) + 23 * kHourMs);
    EXPECT_EQ(send(1003), Error::not_now);
}

TEST_F(Contests, TheChampionsShareFiveGiftsAndEachGoesToOne) {
    passTo(calendar::week.start(calendar::week.number() + 1) + 12 * kHourMs);
    foundAnother();
    for (int day = 0; day < 7; ++day, skipDays(1)) {
        EXPECT_EQ(leader.ask(CGAllianceOvoInfoReq{}).Round % 1000, day * 100);
        EXPECT_EQ(leader.ask(CGAllianceOvoSendReq{1003}).Res == 0, day > 0 && day < 6) << day;
        earn(member, kFortune);
    }
    EXPECT_EQ(member.ask(CGOvosingleBuyNumReq{}).Score, 6 * 60);
    EXPECT_EQ(leader.ask(CGOvosingleBuyNumReq{}).Score, 0);

    const CGAllianceOvoGiftInfoRes gifts = member.ask(CGAllianceOvoGiftInfoReq{});
    ASSERT_EQ(gifts.List.size(), 5u);
    const auto take = [&](PlayedGame& game, size_t gift) {
        return game.ask(CGAllianceOvoReceiveGiftReq{gifts.List[gift].Idx, gifts.Biground}).Res;
    };
    const size_t before = trains(member);
    EXPECT_EQ(take(member, 4), 0);
    EXPECT_EQ(take(member, 1), Error::limit);
    EXPECT_EQ(take(manager, 4), Error::gone);
    EXPECT_EQ(take(manager, 1), Error::limit);  // who has earned nothing
    EXPECT_EQ(trains(member), before + 1);
    PlayedGame latecomer(world, 1005, {"member"});
    EXPECT_EQ(take(latecomer, 1), Error::limit);
    skipDays(7);
    EXPECT_EQ(take(manager, 0), Error::gone);
}

TEST_F(Contests, AnOpponentWhoDisbandsLeavesItsNameOffTheReport) {
    passTo(calendar::week.start(calendar::week.number() + 1) + 12 * kHourMs);
    foundAnother();
    earn(outsider, kFortune);  // qualifies first, so it isn't the one without a match
    skipDays(1);
    const int opponent = outsider.ask(CGAllianceOvoMyReq{}).List.at(0).Oppid;
    ASSERT_GT(opponent, 0);
    ASSERT_EQ(outsider.ask(CGAlliedDisbandReq{}).Res, 0);
    dismiss(world.record<Alliance>(kOwn), *member.player);
    enrol(world.record<Alliance>(opponent), *member.player);
    skipDays(1);
    const auto report = member.ask(CGAllianceOvoMyReq{}).List.at(1);
    EXPECT_GT(report.Oppid, 0);
    EXPECT_EQ(report.LeaderOpp, 0);
}

TEST_F(Contests, TheLeaguesShopTakesPointsOnlyForWhatItDelivers) {
    member.player->my<PlayerLeague>().Score = 220;
    const auto buy = [&](int goods, int to) {
        return member.ask(CGOvosingleGiftBuyReq{.GoodsId = goods, .ToPlayer = to}).Res;
    };
    const size_t before = trains(outsider);
    EXPECT_EQ(buy(99, 0), Error::not_for_sale);
    EXPECT_EQ(buy(1, 4711), Error::no_player);
    EXPECT_EQ(buy(5, 0), Error::score);
    for (const int to : {0, 1003, 1004}) EXPECT_EQ(buy(1, to), 0);
    EXPECT_EQ(buy(1, 0), Error::sold_out);
    EXPECT_EQ(member.ask(CGOvosingleBuyNumReq{}).Score, 70);
    EXPECT_EQ(trains(outsider), before + 1);
    EXPECT_EQ(outsider.ask(CGOvosingleGiftGetInfoReq{1, 1}).List.at(0).FromPlayer, 1003);
    skipDays(7);
    EXPECT_EQ(buy(1, 0), 0);
}

/// Two members with the same trains and captains, one of whom looks on while the other is away.
TEST_F(Contests, TripsScoreAlikeWhetherThePlayerIsThereOrAway) {
    const std::vector<int> around = openAround(stationOf(kBeijing), member);
    const int home = around.at(0), near = around.at(1), between = around.at(2);
    const std::vector<int> routes[] = {{home, near}, {near, home}, {home, between, near}};
    for (int id = 0; const std::vector<int>& route : routes) sendCaptain(member, id++, route);
    member.player->my<PlayerWorkshop>().Overloads = {
        {.TrainID = 0, .Lv3 = 1000, .EndDt = now() + 4 * kHourMs}};
    const auto share = [&]<class... R>(std::tuple<R...>*) {
        ((manager.player->my<R>() = member.player->peek<R>()), ...);
    };
    share(static_cast<std::tuple<PlayerStations, PlayerTrains, PlayerCaptains, PlayerRuns, PlayerWorkshop>*>(
        nullptr));
    for (PlayedGame* game : {&member, &manager}) {
        auto& goals = game->player->my<PlayerDailyCity>();
        goals.City = goals.Twin1 = home;
        goals.Twin2 = near;
    }
    const auto watch = [&](int hours) {
        for (int minute = 0; minute < hours * 60; ++minute) member.pass(kMinuteMs);
    };
    manager.logOut();
    watch(3);
    ASSERT_EQ(sign(leader, kBeijing), 0);
    watch(5);
    manager.logIn();
    EXPECT_GT(pointsOf(member), 0);
    EXPECT_EQ(pointsOf(member), pointsOf(manager));
    const auto carried = [](const PlayedGame& game, size_t kind) {
        return game.player->peek<PlayerDailyCity>().Parts[kind].Num;
    };
    for (const size_t kind : {0, 1}) EXPECT_EQ(carried(member, kind), carried(manager, kind));

    for (PlayedGame* game : {&member, &manager}) {  // tomorrow's two cities are the only ones that are left
        ASSERT_EQ(game->ask(CGCapStopAutoSendReq{.CapID = 2}).Res, 0);
        std::erase_if(game->player->my<PlayerStations>().Stations.StationList,
                      [&](const auto& one) { return one.StationID != home && one.StationID != near; });
    }
    manager.logOut();
    watch(7);
    ASSERT_EQ(sign(leader, kShanghai), 0);
    watch(2);
    manager.logIn();
    EXPECT_EQ(pointsOf(member), pointsOf(manager));
    EXPECT_GT(carried(member, 1), 0);
    EXPECT_EQ(carried(member, 1), carried(manager, 1));
}

/// For as long as he is paid, whether the player looks on or not.
TEST_F(Contests, TwoSkillsOfACaptainCountForTheAllianceAndTheCelebration) {
    constexpr double kOfLevel30 = 1.6;
    const std::vector<int> around = openAround(stationOf(kBeijing), member);
    sendCaptain(member, 0, {around.at(0), around.at(1)});
    CGItemListElementCaptain& captain = member.player->captain(0)->ItemCaptain;
    captain.Slot3 = CaptainSkillIndex_AlliContribution, captain.Slot4 = CaptainSkillIndex_Celebration;
    captain.Levle3 = captain.Levle4 = 30;
    const AllianceMember self = *std::ranges::find(own().Members, 1003, &AllianceMember::PlayerID);
    const Days day{today(), today()};
    const auto factors = [&] {
        const double income = sinceJoining(world, self, day).Income.toDouble();
        EXPECT_GT(income, 0);
        return std::pair(contribution(world, self, day).toDouble() / income,
                         incomeForCelebration(*member.player).toDouble() / income);
    };
    member.pass(0);
    member.logOut();
    leader.pass(static_cast<int64_t>(3 * kHourMs));
    member.logIn();
    EXPECT_NEAR(factors().first, kOfLevel30, 0.01);
    EXPECT_NEAR(factors().second, kOfLevel30, 0.01);

    member.player->captain(0)->ItemCaptain.Workdt = now();
    arrived(*member.player, {0, 1, 0, 0, kFortune});
    EXPECT_NEAR(factors().first, 1, 0.01);
    EXPECT_NEAR(factors().second, 1, 0.01);
}

TEST_F(Contests, WhoJoinsWhileAwayBringsNoEarlierTrips) {
    ASSERT_EQ(sign(leader, kBeijing), 0);
    const std::vector<int> around = openAround(stationOf(kBeijing), outsider);
    sendCaptain(outsider, 0, {around.at(0), around.at(1)});
    outsider.pass(0);
    outsider.logOut();
    leader.pass(static_cast<int64_t>(3 * kHourMs));
    enrol(world.record<Alliance>(kOwn), *outsider.player);
    outsider.logIn();
    EXPECT_EQ(pointsOf(outsider), 0);
    outsider.pass(static_cast<int64_t>(kHourMs));
    EXPECT_GT(pointsOf(outsider), 0);
}

/// Of two trains that begin at opposite ends, one comes home whenever the other leaves.
TEST_F(Contests, AnIdleRunScoresHalfOfItsTripsAtEitherEnd) {
    const std::vector<int> around = openAround(stationOf(kBeijing), member);
    ASSERT_EQ(sign(leader, kBeijing), 0);
    ASSERT_EQ(member.ask(CGSetSaveWpReq{.Wpid = 0, .List = {{around.at(0)}, {around.at(1)}}}).Res, 0);
    ASSERT_EQ(member.ask(CGGjTimeBuyReq{.Type = 1}).Res, 0);
    BigNum gold;
    for (const int id : {0, 1}) {
        auto& train = member.player->train(id)->ItmeTrain;
        train.TrainTypeID = member.train(0).TrainTypeID;
        train.TrainPower = 100;
        train.SrcStationID = around[static_cast<size_t>(id)];
        ASSERT_EQ(member.ask(CGPutTrainPlaceReq{.TrainID = id, .Type = 1}).Res, 0);
        gold += member.ask(CGGjStartReq{.TrainID = id}).ChgGold;
        EXPECT_GT(pointsOf(member), 0);
        EXPECT_LT(pointsOf(member), gold);
    }
    EXPECT_EQ(pointsOf(member) * 2, gold);
}

TEST_F(Contests, HelpIsAskedForAnsweredOnceAndTakesItsPointsAway) {
    foundAnother();
    EXPECT_EQ(invite(leader, 1004), Error::fight_unsigned);
    for (const int row : {1, 2, 3}) EXPECT_EQ(sign(leader, row), 0);
    EXPECT_EQ(sign(leader, 3), Error::joined);
    EXPECT_EQ(sign(leader, 4), Error::fight_stations);
    EXPECT_EQ(invite(leader, 1003), Error::not_a_leader);
    EXPECT_EQ(answer(outsider, 1001, true), Error::invite_old);

    outsider.logOut();
    EXPECT_EQ(invite(manager, 1004), 0);
    outsider.logIn();
    EXPECT_EQ(outsider.last<CGAllianceStationFightInviteNotice>().value().Inviter, 1002);
    EXPECT_EQ(answer(outsider, 1002, false), 0);
    EXPECT_EQ(answer(outsider, 1002, true), Error::invite_old);
    EXPECT_EQ(invite(leader, 1004), 0);
    EXPECT_EQ(answer(outsider, 1001, true), 0);
    EXPECT_EQ(sign(outsider, 4), Error::helps_another);
    EXPECT_EQ(outsider.ask(CGAllianceStationFightKickHelpReq{kOwn}).Res, Error::not_in_team);
    EXPECT_EQ(outsider.ask(CGAllianceStationFightMemberInfoReq{1, kOwn, stationOf(kBeijing)}).Res,
              Error::not_yours);

    const auto teamScore = [&] {
        return member.ask(CGAllianceStationFightMyInfoReq{}).StationScoreList.at(0).Score;
    };
    const BigNum before = teamScore();
    earn(outsider, 500, stationOf(kBeijing), 1, 2);
    earn(outsider, 70, stationOf(4));
    EXPECT_EQ(teamScore(), before + 1000);
    const int helper = allianceOf(*outsider.player)->ID;
    EXPECT_EQ(leader.ask(CGAllianceStationFightKickHelpReq{helper}).Res, 0);
    EXPECT_EQ(teamScore(), before);
    EXPECT_EQ(outsider.ask(CGAllianceStationFightQuitHelpReq{}).Res, Error::not_in_team);
}

TEST_F(Contests, ResidentsAskForHelpAndGiveIt) {
    foundAnother();
    outsider.ask(CGAllianceStationFightMyInfoReq{});
    outsider.pass(30'000);
    EXPECT_EQ(answer(outsider, outsider.last<CGAllianceStationFightInviteNotice>().value().Inviter, true), 0);
    EXPECT_GT(outsider.ask(CGAllianceStationFightMyInfoReq{}).MainAlliedId, 0);

    sign(leader, kBeijing);
    size_t asked = 0;
    for (const Alliance* other : alliances(world)) asked += !invite(leader, other->LeaderID);
    leader.pass(10'000);
    EXPECT_GT(asked, 0u);
    EXPECT_EQ(leader.ask(CGAllianceStationFightGroupReq{}).AList.size(), 1 + asked);
}

/// Or founding an alliance would be enough to win.
TEST_F(Contests, ResidentsFollowARealLeaderWhereSomebodyDrives) {
    const auto score = [&] {
        return leader.ask(CGAllianceStationFightMyInfoReq{}).StationScoreList.at(0).Score;
    };
    ASSERT_EQ(sign(leader, kBeijing), 0);
    size_t members = own().Members.size();
    for (const Alliance* other : alliances(world))
        if (!invite(leader, other->LeaderID)) members += other->Members.size();
    skipDays(2);
    ASSERT_GT(leader.ask(CGAllianceStationFightGroupReq{}).AList.size(), 1u);
    EXPECT_EQ(score(), 0);
    earn(member, 100, stationOf(kBeijing));
    EXPECT_EQ(score(), 100 * (static_cast<int>(members) - 2));  // but for two idle ones
}

TEST_F(Contests, TheWinnersLeaderHandsOutWhatWasWonAndNoMore) {
    foundAnother();
    for (PlayedGame* game : {&leader, &outsider})
        for (const int row : {kBeijing, kShanghai}) sign(*game, row);
    earn(member, kFortune, stationOf(kBeijing));
    earn(outsider, kFortune / 2, stationOf(kBeijing));
    earn(outsider, kFortune, stationOf(kShanghai));
    const auto ranking = member.ask(CGAllianceStationFightMainTlsReq{stationOf(kBeijing), 1}).List;
    EXPECT_EQ(std::pair(ranking.at(1).Rank, ranking.at(1).LeaderID), std::pair(2, 1004));
    EXPECT_EQ(member.ask(CGAllianceStationFightAllPlayerReq{1, stationOf(kBeijing)}).List.at(0).PlayerID,
              1003);
    skipDays(5);
    EXPECT_EQ(leader.last<CGAllianceStationFightWinLastNotice>().value().List.at(0).LeaderID, 1001);

    const auto handOut = [&](int row, int to) {
        return leader.ask(CGAllianceStationFightSendAwardReq{row, to}).Res;
    };
    const size_t before = trains(member);
    EXPECT_EQ(handOut(kBeijing, 1004), 2);
    EXPECT_EQ(handOut(kShanghai, 1003), Error::items);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(handOut(kBeijing, 1003), i < 5 ? 0 : Error::items);
    EXPECT_EQ(trains(member), before + 5);
    ASSERT_EQ(leader.ask(CGChgAllianceOwnerReq{1003}).Res, 0);
    outsider.hear();
    EXPECT_EQ(outsider.last<CGAllianceStationFightWinLastNotice>().value().List.at(0).LeaderID, 1003);
    skipDays(7);
    EXPECT_EQ(outsider.ask(CGAllianceStationFightAwardReq{}).Res, 1);
    const auto holders = leader.last<CGAllianceStationFightWinLastNotice>().value().List;
    EXPECT_EQ(holders.size(), StaticMgr::GetAllianceStationFightAwardKV()->m_vec.size());
}

/// Neither as the leader of residents nor among them.
TEST_F(Contests, OnePassengerAWeekWinsNothingThatOthersDriveFor) {
    constexpr int kPassenger = 300;
    PlayedGame joined{world, 1005, {"rich"}};
    foundAnother();
    joined.ask(CGAlliedJoinReq{kOpen});
    joined.pass(30'000);
    ASSERT_TRUE(allianceOf(*joined.player));
    const auto driveEverywhere = [](PlayedGame& game, int64_t gold) {
        for (const auto* prize : StaticMgr::GetAllianceStationFightAwardKV()->m_vec)
            earn(game, gold, prize->station);
    };
    for (PlayedGame* game : {&outsider, &joined}) game->player->info().Level = 10;
    const size_t own = trains(outsider), others = trains(joined);
    for (int week = 0; week < 6; ++week) {
        for (const auto& one : std::vector(allianceOf(*outsider.player)->Applicants))
            outsider.ask(CGAlliedApprovalReq{one.PlayerID});
        for (int i = 1; i <= 3; ++i) sign(outsider, i + week % 2 * 3);
        driveEverywhere(outsider, kPassenger);
        driveEverywhere(joined, kPassenger);
        skipDays(7);
        for (const int type : {1, 2}) EXPECT_NE(outsider.ask(CGGiveAwardToSomeoneReq{1004, type}).Res, 0);
        EXPECT_NE(outsider.ask(CGAllianceStationFightAwardReq{}).Res, 0);
    }
    EXPECT_GT(allianceOf(*outsider.player)->Members.size(), 8u);
    EXPECT_EQ(std::pair(honour(outsider), honour(joined)), std::pair(BigNum{}, BigNum{}));
    EXPECT_EQ(std::pair(trains(outsider), trains(joined)), std::pair(own, others));
    EXPECT_EQ(joined.ask(CGOvosingleBuyNumReq{}).Score, 0);

    for (int week = 0; week < 4; ++week) {  // his alliance sits out some
        driveEverywhere(joined, kFortune);
        skipDays(7);
    }
    EXPECT_GT(trains(joined), others);
}

TEST_F(Contests, ResidentsWinNoRankingForALeaderWhoHardlyDrives) {
    foundAnother();
    outsider.player->info().Level = 10;
    for (int day = 0; day < 8; ++day) {
        for (const auto& one : std::vector(allianceOf(*outsider.player)->Applicants))
            outsider.ask(CGAlliedApprovalReq{one.PlayerID});
        if (day == 3) count(*outsider.player, {.Income = 21'000, .Goods = 60});  // enough for a share
        skipDays(1);
    }
    EXPECT_GT(allianceOf(*outsider.player)->Members.size(), 8u);
    EXPECT_GT(outsider.ask(CGTaskAllianceTlsReq{}).Rank, 3);
    EXPECT_EQ(outsider.ask(CGTaskAllianceBuyReq{1}).Res, Error::no_prizes);
    EXPECT_GT(rankOf(rankedAlliances(world, {today() - 7, today()}), &Standing::id,
                     allianceOf(*outsider.player)->ID),
              3);
}

TEST_F(Contests, TheSlowestLineCarriesTheTaskAndEachStepPaysOnce) {
    foundAnother();
    const auto drive = [&](int line, int trips, int gold = 1000) {
        const auto& all = StaticMgr::GetTrainVec()->m_vec;
        const int kind = StaticMgr::GetAllianceTaskTrainVec()->at(line - 1)->trainKind;
        earn(outsider, gold, 0, (*std::ranges::find(all, kind, &StaticTrainBean::kind))->id, trips);
    };
    const auto buy = [&] { return outsider.ask(CGAllianceTaskTrainShopBuyReq{55}).Res; };
    count(*member.player, {.Income = kFortune, .Trips = 100});
    for (const int line : {1, 2, 3}) drive(line, 5000);
    drive(4, 5000, 0);  // empty trains
    EXPECT_EQ(outsider.ask(CGAllianceTaskInfoReq{}).TrainSt, 0);
    EXPECT_EQ(outsider.ask(CGAllianceTaskTopListReq{}).MyRank, 0);
    EXPECT_EQ(buy(), Error::limit);
    drive(4, 150);
    for (int again = 0; again < 2; ++again) {
        EXPECT_EQ(outsider.ask(CGAllianceTaskInfoReq{}).TrainSt, 0b111);
        EXPECT_EQ(honour(outsider), BigNum(20 + 40 + 60));
    }
    EXPECT_EQ(buy(), 0);
    EXPECT_EQ(buy(), Error::limit);

    drive(4, 5000);
    skipDays(10);
    EXPECT_EQ(honour(outsider), BigNum(300));  // the steps that nobody looked at
    EXPECT_EQ(outsider.ask(CGAllianceTaskInfoReq{}).Res, Error::closed);
    EXPECT_EQ(outsider.ask(CGAllianceTaskTrainShopTlsNumReq{}).Rank, 1);
    EXPECT_EQ(member.ask(CGAllianceTaskTrainTlsShopBuyReq{6}).Res, Error::conditions);
    EXPECT_EQ(manager.ask(CGAllianceTaskTrainTlsShopBuyReq{6}).Res, Error::limit);  // who has earned nothing
    EXPECT_EQ(outsider.ask(CGAllianceTaskTrainTlsShopBuyReq{6}).Res, 0);
    EXPECT_EQ(outsider.ask(CGAllianceTaskTrainTlsShopBuyReq{6}).Res, Error::limit);
    skipDays(2);
    EXPECT_EQ(outsider.ask(CGAllianceTaskInfoReq{}).AttList.at(0).Score, BigNum{});
}

}  // namespace
