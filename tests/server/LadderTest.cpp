#include "server/Ladder.h"
#include "tests/server/PlayedGame.h"

namespace {

constexpr int64_t kDay = 86'400'000, kFortune = 1'000'000'000'000;

struct Ladder : testing::Test {
    struct Wednesday {
        Wednesday() { Clock::setManual(static_cast<int64_t>(calendar::ladderWeek.start(740)) + kDay / 2); }
        ~Wednesday() { Clock::setReal(); }
    } wednesday;
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }

    static auto info(PlayedGame& game) {
        return game.ask(CGFGUserLadderMatchInfoReq{.CheckUserID = game.player->id});
    }
    /// In the order of the rounds.
    static std::vector<int> opponents(PlayedGame& game) {
        std::vector<int> ids;
        for (const auto& record : game.ask(CGFGUserLadderMatchInfoLogReq{}).MatchInfoList)
            if (record.CheckUserID != game.player->id) ids.push_back(record.CheckUserID);
        return ids;
    }
    static int signUp(PlayedGame& game) { return game.ask(CGFGSignUpLadderMatchReq{}).Res; }
    /// The tokens that the ladder gave at the next midnight.
    static int64_t playDay(PlayedGame& game, int64_t income) {
        count(*game.player, {.Income = income});
        const int before = game.token;
        game.pass(kDay);
        return game.token - before;
    }

    Store store{""};
    World world{store, 1};
};

TEST_F(Ladder, SigningUpIsForThisWeekThenForTheNext) {
    PlayedGame beginner(world, 1001), anna(world, 1002, {"rich"});
    EXPECT_EQ(signUp(beginner), Error::level);
    EXPECT_EQ(beginner.ask(CGAutoSignUpReq{.IsAutoSign = 1}).Res, Error::level);

    anna.pass(2 * kDay);
    EXPECT_EQ(signUp(anna), 0);
    EXPECT_EQ(opponents(anna), (std::vector{-2, -2, -1}));
    EXPECT_FALSE(info(anna).IsJoinNext);
    EXPECT_EQ(signUp(anna), 0);
    EXPECT_TRUE(info(anna).IsJoinNext);
    EXPECT_EQ(signUp(anna), Error::joined);

    anna.pass(5 * kDay);
    EXPECT_TRUE(info(anna).IsJoin);
    EXPECT_EQ(opponents(anna).size(), 1u);
    anna.pass(7 * kDay);
    EXPECT_FALSE(info(anna).IsJoin);
    EXPECT_TRUE(opponents(anna).empty());

    anna.pass(6 * kDay);  // the day of rest
    EXPECT_EQ(signUp(anna), 0);
    EXPECT_FALSE(info(anna).IsJoin);
    EXPECT_TRUE(info(anna).IsJoinNext);

    anna.pass(8 * kDay);  // the first day of play
    EXPECT_EQ(signUp(anna), 0);
    EXPECT_GT(opponents(anna).at(0), 0) << "only newcomers meet a robot";
    anna.pass(8 * kDay);
    EXPECT_EQ(signUp(anna), 0);
    EXPECT_FALSE(info(anna).IsJoin) << "nor may others come late";
    EXPECT_TRUE(info(anna).IsJoinNext);
}

TEST_F(Ladder, TellsOfTodaysOpponentOnly) {
    PlayedGame anna(world, 1001, {"rich"});
    const auto told = [&] { return anna.ask(CGFGOppLadderMatchInfoReq{}); };
    signUp(anna);
    EXPECT_EQ(told().CheckUserID, 0) << "a robot";
    anna.pass(2 * kDay);
    const int opponent = opponents(anna).back();
    EXPECT_EQ(told().CheckUserID, opponent);
    EXPECT_EQ(told().LoseCount, anna.ask(CGFGUserLadderMatchInfoReq{.CheckUserID = opponent}).LoseCount);
    anna.pass(4 * kDay);
    EXPECT_EQ(told().CheckUserID, 0) << "the day of rest";
}

TEST_F(Ladder, EachDayPaysOnceAndTheWeekMovesTheClass) {
    PlayedGame anna(world, 1001, {"rich"});
    signUp(anna);
    anna.ask(CGAutoSignUpReq{.IsAutoSign = 1});
    EXPECT_EQ(playDay(anna, kFortune), 10);  // against the robot
    EXPECT_EQ(anna.last<CGFGUserLadderMatchInfoRes>().value().WinCount, 1);
    for (int day = 0; day < 3; ++day) EXPECT_EQ(playDay(anna, kFortune), 10);
    anna.logIn();
    EXPECT_FALSE(anna.last<CGAwardGettedNotice>());
    playDay(anna, 0);  // the rankings' week ends here
    EXPECT_EQ(playDay(anna, 0), 0);

    const std::vector<int> met = opponents(anna);
    EXPECT_EQ(std::set(met.begin(), met.end()).size(), 6u);
    EXPECT_EQ(info(anna).MatchClass, 2);
    EXPECT_EQ(playDay(anna, 5), 0);  // rest
    EXPECT_EQ(playDay(anna, kFortune), 20);

    anna.logOut();
    Clock::advance(52 * 7 * kDay);
    anna.logIn();
    const auto later = info(anna);
    EXPECT_EQ(later.MatchClass, 1);
    EXPECT_EQ(later.WinCount, 5);
    EXPECT_EQ(later.WinCount + later.LoseCount + later.DrawCount, 7 + 52 * 6);
}

TEST_F(Ladder, RealPlayersOfAClassMeetOnceAWeek) {
    PlayedGame anna(world, 1001, {"rich"}), bert(world, 1002, {"rich"});
    signUp(anna), signUp(bert);
    anna.pass(kDay);
    EXPECT_EQ(opponents(anna).back(), 1002);
    EXPECT_EQ(opponents(bert).back(), 1001);

    count(*bert.player, {.Income = kFortune});
    const int tokens = bert.token;
    bert.logOut();
    EXPECT_EQ(playDay(anna, kFortune - 1), 5);
    bert.logIn();
    EXPECT_EQ(bert.token, tokens + 10);
    EXPECT_EQ(info(bert).WinCount, 1);
    EXPECT_EQ(info(anna).LoseCount, 1);
    EXPECT_TRUE(world.player(opponents(anna).back())->isResident());
}

TEST_F(Ladder, ClassesAreSoldUpToTheSixth) {
    PlayedGame anna(world, 1001, {"rich"});
    const auto buy = [&](int coin = 1) { return anna.ask(CGLadderClassUpgradeReq{.CoinType = coin}).Res; };
    anna.player->addToken(200 + 400 + 800 + 1600 + 3199 - anna.token);
    EXPECT_EQ(buy(0), Error::bad_request);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(buy(), 0);
    EXPECT_EQ(buy(), Error::tokens);
    anna.player->addToken(6401);
    EXPECT_EQ(buy(), 0);
    EXPECT_EQ(buy(), Error::ladder_class);
    EXPECT_EQ(anna.token, 6400);
    EXPECT_EQ(ladderClass(*anna.player), 6);
}

// --- The weekly rankings

TEST_F(Ladder, RankingsArePagedInTheirOrder) {
    PlayedGame anna(world, 1001, {"rich"});
    EXPECT_TRUE(anna.ask(CGWeeklyIncomeToplistReq{.Page = 19}).WeeklyIncomeToplist.empty());
    EXPECT_EQ(anna.last<CGTopListSelfNotice>().value().IncomeRank, NetInvalidID);

    count(*anna.player, {.Income = 1});
    std::vector<CGWeeklyIncomeToplistElement> all;
    for (int page = 0; page < 20; ++page)
        for (const auto& row : anna.ask(CGWeeklyIncomeToplistReq{.Page = page}).WeeklyIncomeToplist) {
            all.push_back(row);
            EXPECT_EQ(row.WeekRank, std::ssize(all));
        }
    ASSERT_GT(all.size(), 55u);
    EXPECT_TRUE(std::ranges::is_sorted(all, std::greater(), &CGWeeklyIncomeToplistElement::WeekIncome));
    EXPECT_EQ(all.back().PlayerID, 1001);
    EXPECT_EQ(anna.last<CGTopListSelfNotice>().value().IncomeRank, std::ssize(all));
}

TEST_F(Ladder, TheWeeksWinnerIsPaidOnceAlsoWhenAway) {
    PlayedGame anna(world, 1001, {"rich"}), idle(world, 1002, {"rich"});
    count(*anna.player, {.Income = kFortune, .BestDeparture = kFortune});
    const int tokens = anna.token, idleTokens = idle.token;
    anna.logOut();
    idle.pass(30 * kDay);
    anna.logIn();
    EXPECT_EQ(anna.token, tokens + 500 + 200);  // first by points, too
    EXPECT_EQ(idle.token, idleTokens);
}

TEST_F(Ladder, GaragesOfResidentsAndOfNobody) {
    PlayedGame anna(world, 1001);
    const int leader = anna.ask(CGWeeklyCashToplistReq{}).WeeklyCashToplist.at(0).PlayerID;
    const auto garage = anna.ask(CGPlayerTrainListReq{.PlayerID = leader});
    EXPECT_GT(garage.PlayerTrainList.size(), 10u);
    EXPECT_GT(garage.PlayerStationNum, 10);
    EXPECT_FALSE(garage.AchieveList.empty());
    for (const int nobody : {0, -1, 77777}) {
        const auto refusal = anna.ask(CGPlayerTrainListReq{.PlayerID = nobody});
        EXPECT_EQ(refusal.Res, Error::no_player);
        EXPECT_EQ(refusal.PlayerID, nobody);
    }
}

}  // namespace
