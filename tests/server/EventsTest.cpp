#include "tests/server/PlayedGame.h"

namespace {

constexpr int64_t kDay = 86'400'000, kFortune = 1'000'000'000'000;
constexpr int kAnna = 1001, kBert = 1002, kFreeResident = 150, kSeason = 24;

/// Noon of the first day of a season, which is the seventh of a task event.
struct Noon {
    Noon() { Clock::setManual(static_cast<int64_t>(calendar::fightSeason.start(kSeason)) + kDay / 2); }
    ~Noon() { Clock::setReal(); }
};

struct Events : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    static size_t trains(PlayedGame& game) { return game.player->peek<PlayerTrains>().List.size(); }

    Noon noon;
    Store store{""};
    World world{store, 1};
    PlayedGame anna{world, kAnna, {"rich"}}, bert{world, kBert, {"rich", "member"}};
};

struct FightGroupRules : Events {
    static int create(PlayedGame& game, const std::string& name) {
        return game.ask(CGFightGroupCreateReq{.Fname = name}).Res;
    }
    static int invite(PlayedGame& game, int id) { return game.ask(CGFightGroupInviteReq{id}).Res; }
    static int join(PlayedGame& game, int inviter) {
        return game.ask(CGFightGroupAnswerReq{.IsJoin = 1, .WhoInvite = inviter}).Res;
    }
    static int buy(PlayedGame& game, int goods) { return game.ask(CGFightGroupBuyReq{goods}).Res; }
    static CGFightGroupInfoNotice group(PlayedGame& game) {
        game.ask(CGFightGroupInfoReq{});
        return game.last<CGFightGroupInfoNotice>().value_or(CGFightGroupInfoNotice{});
    }
};

TEST_F(FightGroupRules, AreFoundedAndJoinedByInvitationOnly) {
    EXPECT_EQ(invite(anna, kBert), Error::no_team);
    for (const char* name : {"", "a", "  ", "a\nb", "七个字的车队名"})
        EXPECT_EQ(create(anna, name), Error::name_bad);
    EXPECT_EQ(create(anna, "铁三角"), Error::name_taken);
    ASSERT_EQ(create(anna, "安"), 0);
    EXPECT_EQ(create(anna, "再来"), Error::team_joined);
    EXPECT_EQ(join(bert, kAnna), Error::invite_old);
    EXPECT_EQ(invite(anna, 99), Error::no_player);
    EXPECT_EQ(invite(anna, kAnna), Error::yourself);
    EXPECT_EQ(invite(anna, kFirstResident), Error::other_in_team);

    bert.logOut();
    ASSERT_EQ(invite(anna, kBert), 0);
    bert.logIn();
    ASSERT_TRUE(bert.last<CGFightGroupInviteNotice>());
    ASSERT_EQ(join(bert, kAnna), 0);
    anna.hear();
    EXPECT_EQ(anna.last<CGFightGroupJoinNotice>()->JoinPlayer, kBert);
    EXPECT_EQ(invite(bert, kFreeResident), Error::team_leader_only);
    EXPECT_EQ(bert.ask(CGFightGroupKickReq{kAnna}).Res, Error::team_leader_only);

    EXPECT_EQ(invite(anna, kFreeResident), 0);
    EXPECT_EQ(invite(anna, kFreeResident + 1), 0);  // comes too late
    anna.pass(10'000);
    EXPECT_EQ(group(bert).PlayerID3, kFreeResident);
    EXPECT_EQ(invite(anna, kFreeResident + 2), Error::team_full);

    EXPECT_EQ(anna.ask(CGFightGroupKickReq{kFreeResident + 1}).Res, Error::not_in_group);
    EXPECT_EQ(anna.ask(CGFightGroupKickReq{kAnna}).Res, 0);
    bert.hear();
    EXPECT_TRUE(bert.last<CGFightGroupDismissNotice>());
    EXPECT_EQ(bert.ask(CGFightGroupLeaveReq{}).Res, Error::no_team);
}

TEST_F(FightGroupRules, ResidentsInviteWhoLooksAround) {
    anna.pass(3 * kDay);
    EXPECT_NE(anna.ask(CGFightGroupInfoReq{}).Res, 0);
    anna.pass(200'000);
    const auto invitation = anna.last<CGFightGroupInviteNotice>();
    ASSERT_TRUE(invitation);
    ASSERT_EQ(join(anna, invitation->WhoInvite), 0);
    EXPECT_EQ(group(anna).PlayerID3, kAnna);
    EXPECT_GT(anna.ask(CGFightGroupOppReq{1}).AllNumber, 1);  // also what the group did before
    EXPECT_EQ(anna.ask(CGFightGroupLeaveReq{}).Res, 0);
    EXPECT_EQ(anna.last<CGFightGroupLeaveNotice>()->LeavePlayer, kAnna);
}

TEST_F(FightGroupRules, ARoundBringsPointsToWhoEarnedAndTheShopTakesThem) {
    create(anna, "安"), invite(anna, kBert), join(bert, kAnna);
    count(*anna.player, {.Income = kFortune});
    const auto running = anna.ask(CGFightGroupOppReq{1});
    EXPECT_GT(running.OppFid, 0);
    EXPECT_GT(running.Result, 2);
    EXPECT_EQ(buy(anna, 1), Error::score);

    anna.pass(kDay);
    EXPECT_EQ(anna.last<CGFightGroupInfoNotice>()->MyScore, 20);
    EXPECT_EQ(group(bert).MyScore, 0);
    const auto won = anna.ask(CGFightGroupOppReq{2});
    EXPECT_EQ(std::tie(won.AllNumber, won.Round, won.Result, won.OppFid),
              std::tuple(2, 0, 1, running.OppFid));
    EXPECT_EQ(anna.ask(CGFightGroupOppReq{3}).OppFid,
              won.OppFid);  // the last page in place of one that is gone
    EXPECT_FALSE(anna.ask(CGFightGroupGetListReq{99}).List.empty());

    const size_t before = trains(anna);
    EXPECT_EQ(buy(anna, 99), Error::not_for_sale);
    EXPECT_EQ(buy(anna, 2), Error::team_level);
    EXPECT_EQ(buy(anna, 1), 0);
    EXPECT_EQ(buy(anna, 1), Error::score);
    EXPECT_EQ(trains(anna), before + 1);
}

TEST_F(FightGroupRules, AnOpponentMayDissolveAndAnOddGroupHasNone) {
    create(anna, "安"), create(bert, "贝");
    EXPECT_EQ(bert.ask(CGFightGroupOppReq{1}).OppFid, -1);
    const int leader = anna.ask(CGFightGroupOppReq{1}).OppList.at(0).PlayerID;
    world.player(leader)->act(CGFightGroupKickReq{leader});
    EXPECT_EQ(anna.ask(CGFightGroupOppReq{1}).OppFid, 0);
}

TEST_F(FightGroupRules, FoundingAGroupAnewEveryDayWinsNothing) {
    for (int day = 0; day < 5; ++day) {
        anna.ask(CGFightGroupLeaveReq{});
        ASSERT_EQ(create(anna, "安"), 0);
        count(*anna.player, {.Income = 10'000'000});
        anna.pass(kDay);
    }
    EXPECT_EQ(group(anna).MyScore, 20);  // of the first day, which had an opponent
}

TEST_F(FightGroupRules, ASeasonCrownsItsChampionOnceAndRestocksTheShop) {
    PlayedGame founder(world, 1003);
    create(anna, "安");
    for (int day = 0; day < 15; ++day) {
        count(*anna.player, {.Income = kFortune});
        if (day == 8) invite(anna, kBert), join(bert, kAnna), create(founder, "迟");
        for (PlayedGame* late : {&bert, &founder}) count(*late->player, {.Income = kFortune});
        anna.pass(kDay);
    }
    EXPECT_EQ(group(anna).Win, 14);
    for (const int result : {0, 0, 0, int{Error::sold_out}}) EXPECT_EQ(buy(anna, 1), result);

    const size_t before = trains(anna), latecomers = trains(bert) + trains(founder);
    anna.logOut();
    Clock::advance(40 * kDay);
    anna.logIn();
    EXPECT_EQ(trains(anna), before + 1);
    EXPECT_EQ(trains(bert) + trains(founder), latecomers);
    const auto champion = anna.ask(CGFightGroupWinListReq{1}).List.at(2);
    EXPECT_EQ(std::tie(champion.Sid, champion.Score, champion.PlayerID1), std::tuple(kSeason, 70, kAnna));
    EXPECT_EQ(group(anna).FgScore, 0);
    EXPECT_EQ(buy(anna, 1), 0);
}

TEST_F(FightGroupRules, TheBestResidentsWinNothingForWhoHardlyDrives) {
    std::vector<Player*> free = world.residents();
    std::erase_if(free, [](Player* one) { return one->id < kFreeResident - 20; });
    std::ranges::sort(free, std::greater{}, &Player::level);
    create(anna, "安");
    for (int i = 0; i < 2; ++i) invite(anna, free[i]->id);
    for (const int64_t income : {int64_t{300}, int64_t{300}, kFortune}) {
        count(*anna.player, {.Income = income});
        anna.pass(kDay);
        EXPECT_EQ(group(anna).Win, income == kFortune);
    }
    EXPECT_EQ(group(anna).MyScore, 2 * 20);  // all three drove
}

struct DailyCity : Events {
    /// As the next login tells it.
    static CGDailyCityNotice cities(PlayedGame& game) {
        game.player->world().rules.enter(*game.player);
        game.hear();
        return *game.last<CGDailyCityNotice>();
    }
    static void carry(PlayedGame& game, int from, int to, size_t goods) {
        arrived(*game.player, {0, 0, from, to, 1, std::vector<CGGoodsListElement>(goods)});
        game.hear();
    }
    static int invite(PlayedGame& game, int id, int kind = 1) {
        return game.ask(CGDailyCityInviteReq{id, kind}).Res;
    }
    static int join(PlayedGame& game, int inviter) {
        return game.ask(CGAnswerDailyCityReq{1, inviter, 1}).Res;
    }
    static int take(PlayedGame& game, int kind = 1) { return game.ask(CGGetDailyCityAwardReq{kind}).Res; }
};

TEST_F(DailyCity, OnlyTripsToTheGoalsCount) {
    const auto goals = cities(anna);
    ASSERT_NE(goals.StationID21, goals.StationID22);
    carry(anna, goals.StationID, 999, 5);
    carry(anna, 999, goals.StationID, 3);
    EXPECT_EQ(cities(anna).List.at(0).Num, 3);
    EXPECT_EQ(cities(anna).List2.at(0).Num, 0);
    carry(anna, goals.StationID21, goals.StationID22, 2);
    carry(anna, goals.StationID22, goals.StationID21, 2);
    EXPECT_EQ(cities(anna).List2.at(0).Num, 4);
}

TEST_F(DailyCity, ACrewSharesItsPointsUntilMidnight) {
    EXPECT_EQ(invite(anna, kAnna), Error::yourself);
    EXPECT_EQ(invite(anna, 99), Error::no_player);
    EXPECT_EQ(invite(anna, kBert, 3), Error::bad_request);
    EXPECT_EQ(join(bert, kAnna), Error::invite_old);
    ASSERT_EQ(invite(anna, kBert), 0);
    ASSERT_EQ(join(bert, kAnna), 0);

    carry(anna, 999, cities(anna).StationID, 70);  // 140 points
    bert.hear();
    EXPECT_EQ(bert.last<CGDailyCityNumNotice>()->Num, 70);
    EXPECT_EQ(take(bert), Error::crew_points);  // none of his own
    carry(bert, 999, cities(bert).StationID, 10);
    const int tokens = bert.token;
    for (const int result : {0, 0, int{Error::crew_points}}) EXPECT_EQ(take(bert), result);
    EXPECT_EQ(bert.token, tokens + 30);
    EXPECT_EQ(take(bert, 2), Error::crew_points);

    EXPECT_EQ(invite(bert, kFreeResident), 0);
    EXPECT_EQ(invite(anna, kFreeResident + 1), 0);  // comes too late
    bert.pass(10'000);
    EXPECT_EQ(cities(anna).List.size(), 3u);
    EXPECT_EQ(invite(anna, kFreeResident + 2), Error::crew_full);
    bert.pass(kDay / 4);
    EXPECT_EQ(bert.last<CGDailyCityNumNotice>()->PlayerId, kFreeResident);
    carry(bert, 999, cities(bert).StationID, 100);
    for (const int result : {0, 0, 0, int{Error::done_already}}) EXPECT_EQ(take(bert), result);

    bert.pass(kDay / 2);
    const auto next = bert.last<CGDailyCityNotice>();
    ASSERT_TRUE(next);
    EXPECT_EQ(next->Awardnum1, 0);
    ASSERT_EQ(next->List.size(), 1u);
    EXPECT_EQ(next->List[0].Num, 0);
}

TEST_F(DailyCity, ResidentsDoNoMoreThanTheirCrewsBestPlayer) {
    for (const int resident : {kFreeResident, kFreeResident + 1}) EXPECT_EQ(invite(anna, resident), 0);
    anna.pass(kDay * 2 / 5);
    ASSERT_EQ(cities(anna).List.size(), 3u);
    carry(anna, 999, cities(anna).StationID, 10);  // 5 points, and as many for each of them
    EXPECT_EQ(take(anna), Error::crew_points);
    carry(anna, 999, cities(anna).StationID, 70);
    EXPECT_EQ(take(anna), 0);
}

TEST_F(DailyCity, AnInvitationWaitsForALoginOfTheSameDay) {
    for (const bool sameDay : {false, true}) {
        bert.logOut();
        ASSERT_EQ(invite(anna, kBert), 0);
        anna.pass(sameDay ? kDay / 4 : kDay);
        bert.logIn();
        EXPECT_EQ(bert.last<CGDailyCityInviteNotice>().has_value(), sameDay);
    }
}

struct TaskEvent : Events {
    static int buy(PlayedGame& game, int goods) { return game.ask(CGTaskBuyReq{.GoodsID = goods}).Res; }
    static int send(PlayedGame& game, int to) {
        return game.ask(CGTaskGiftBuyReq{.GoodsId = 1, .ToPlayer = to}).Res;
    }
};

TEST_F(TaskEvent, ScoreBuysTrainsAndTheirGiftScorePresents) {
    count(*anna.player, {.Goods = 1'400});
    EXPECT_EQ(send(anna, kBert), Error::score);
    EXPECT_EQ(buy(anna, 99), Error::not_for_sale);
    for (const int result : {0, 0, int{Error::score}}) EXPECT_EQ(buy(anna, 4), result);
    for (const int result : {0, 0, 0, int{Error::sold_out}}) EXPECT_EQ(buy(anna, 1), result);
    const auto event = anna.ask(CGTaskTlsReq{});
    EXPECT_EQ(std::tie(event.Num, event.Score, event.Giftscore), std::tuple(1'400., 0., 1'100.));

    EXPECT_EQ(send(anna, kAnna), Error::yourself);
    for (const int nobody : {0, 99}) EXPECT_EQ(send(anna, nobody), Error::no_player);
    const size_t before = trains(bert);
    EXPECT_EQ(send(anna, kBert), 0);
    EXPECT_EQ(trains(bert), before + 1);
    EXPECT_EQ(send(anna, kFreeResident), 0);
    anna.pass(100'000);
    EXPECT_EQ(anna.ask(CGTaskGiftGetInfoReq{1}).List.at(0).FromPlayer, kFreeResident);
    EXPECT_EQ(anna.ask(CGTaskTlsReq{}).Giftscore, 300);
}

TEST_F(TaskEvent, WhoWasAwayReadsFromWhomAPresentIs) {
    world.record<PlayerName>(kAnna).NickName = "安娜";
    count(*anna.player, {.Goods = 1'400});
    for (int times = 0; times < 2; ++times) ASSERT_EQ(buy(anna, 4), 0);
    bert.logOut();
    ASSERT_EQ(send(anna, kBert), 0);
    anna.pass(100 * kDay);
    bert.logIn();
    const auto news = bert.last<CGSystemAnnounceNotice>().value();
    EXPECT_EQ(news.ParamList.at(0).Param, "安娜");
    EXPECT_GT(news.Enddt, now());
}

TEST_F(TaskEvent, ItsEndBringsAwardsAndTheNextBeginsAtNothing) {
    const auto prize = [&] { return bert.ask(CGTaskAllianceBuyReq{1}).Res; };
    count(*bert.player, {.Income = 10'000'000, .Goods = 100'000});
    EXPECT_EQ(buy(bert, 1), 0);
    EXPECT_EQ(bert.ask(CGTaskAllianceTlsReq{}).Rank, 1);
    EXPECT_EQ(anna.ask(CGTaskAllianceTlsReq{}).AlliedId, 0);
    EXPECT_EQ(prize(), Error::no_prizes);

    const int tokens = bert.token;
    bert.pass(4 * kDay);
    EXPECT_EQ(bert.token, tokens + 600 + 550);  // the first rank, and all ten steps
    EXPECT_NE(bert.ask(CGTaskTlsReq{}).Res, 0);
    EXPECT_EQ(buy(bert, 1), Error::closed);
    for (const int result : {0, 0, int{Error::no_prizes}}) EXPECT_EQ(prize(), result);

    bert.pass(4 * kDay);
    const auto next = bert.ask(CGTaskTlsReq{});
    EXPECT_EQ(std::tie(next.Res, next.Score, next.Giftscore), std::tuple(0, 0., 0.));
    const auto counts = bert.ask(CGTaskBuyNumReq{}).List;
    EXPECT_EQ(std::tie(counts.at(0).Idx, counts.at(0).Num), std::tuple(1, 0));
}

}  // namespace
