// The pace that tables and rules give the game. With PACE=1 the robots print their days.
#include <gmock/gmock.h>

#include <numeric>

#include "server/Overload.h"
#include "server/Quests.h"
#include "server/Tally.h"
#include "staticdata/FuncFormulas.h"
#include "tests/pace/Currencies.h"
#include "tests/pace/NewWorld.h"
#include "tests/pace/Robot.h"

namespace {
using testing::AllOf, testing::Ge, testing::Le;

double sum(const std::vector<double>& prices) { return std::accumulate(prices.begin(), prices.end(), 0.0); }

struct Pace : NewWorld {
    static void print(const Robot& robot) {
        if (!std::getenv("PACE")) return;
        std::printf("level 10 after %.0f minutes, biggest leap %d\n", robot.minutesToLevel.at(10),
                    robot.biggestLeap);
        for (int id = 1; robot.levelAtQuest.contains(id); id = StaticMgr::GetQuest(id)->next)
            std::printf("quest %d: minute %.0f, level %d\n", id, robot.minutesToQuest.at(id),
                        robot.levelAtQuest.at(id));
        std::printf(
            "day level quest stations trains     income    by hand       gold     wishes tokens"
            " captains | green earned tasks buildings levels prosperity\n");
        for (int number = 0; const Robot::Day& day : robot.days)
            std::printf(
                "%3d %5d %5d %8d %6d %10.0f %10.0f %10.0f %10.0f %6d %8d | %5d %6d %5d %9d %6d %10d\n",
                ++number, day.level, day.quest, day.stations, day.trains, day.income, day.byHand, day.gold,
                sum(day.wishes), day.tokens, day.captains, day.zone.greenCrystals, day.zone.earned,
                day.zone.tasks, day.zone.buildings, day.zone.levels, day.zone.prosperity);
    }

    /// What holds for every way of playing.
    static void expectGoodPace(const Robot& robot) {
        print(robot);
        EXPECT_THAT(robot.minutesToLevel.at(10), AllOf(Ge(30), Le(60)));
        EXPECT_LE(robot.biggestLeap, 3);
        for (const Robot::Day& day : robot.days) {
            SCOPED_TRACE(day.level);
            EXPECT_LT(std::ranges::min(day.wishes), day.income);
            EXPECT_GT(sum(day.wishes), day.gold);
        }
        // In the first weeks the hour of loading brings clearly more than an hour of captains and idle runs.
        double byHand = 0, unattended = 0;
        for (size_t day = 0; day < std::min<size_t>(robot.days.size(), 21); ++day) {
            byHand += robot.days[day].byHand;
            unattended += robot.days[day].income - robot.days[day].byHand;
        }
        EXPECT_GT(byHand, 1.5 * unattended / 24);
    }
};

TEST_F(Pace, WhoFollowsTheQuestsFinishesThemInSomeWeeks) {
    World world(store, 1);
    Robot robot(world, Robot::Follower);
    while (robot.quest() && robot.days.size() < 40) {
        robot.playDay();
        // The residents of this level are rivals: neither giants nor dwarfs.
        const Robot::Day& day = robot.days.back();
        for (Player* resident : world.residents()) {
            if (resident->level() != day.level) continue;
            const double usual = tally(*resident, Days{today() - 10, today() - 1}).Income.toDouble() / 10;
            EXPECT_THAT(usual / day.income, AllOf(Ge(0.1), Le(2))) << "level " << day.level;
        }
    }
    expectGoodPace(robot);
    EXPECT_FALSE(robot.quest());
    EXPECT_GT(robot.days.size(), 14u);
    std::vector<int> deeds;
    for (int id = 1; const StaticQuestBean* quest = StaticMgr::GetQuest(id); id = quest->next)
        if (quest->goal == QuestSubType_OpenUI) deeds.push_back(quest->target);
    EXPECT_THAT(deeds,
                testing::IsSupersetOf({kCaptainDrives, kRunsIdle, kCoupled, kHasWarehouse, kInAlliance}));
}

/// Buildings, their levels or the landscapes grow in every week, and trade tasks get done.
void expectGrowingZone(const std::vector<Robot::Day>& days) {
    for (size_t first = 0; first + 7 < days.size(); first += 7) {
        SCOPED_TRACE("from day " + std::to_string(first + 1));
        const Robot::Zone &before = days[first].zone, &after = days[first + 7].zone;
        int tasks = 0;
        for (size_t day = first + 1; day <= first + 7; ++day) tasks += days[day].zone.tasks;
        EXPECT_GE(tasks, 5);
        EXPECT_GT(after.prosperity, before.prosperity);
        EXPECT_GT(after.levels, before.levels);
    }
    EXPECT_EQ(days.back().zone.buildings, 15);  // of every kind
    EXPECT_LT(days.back().zone.levels, 15 * StaticMgr::getStaticNabuildMaxLv(false) / 2);
}

/// Three weeks, to the last days of a task event; PACE_DAYS=90 plays longer.
TEST_F(Pace, WhoTakesPartInEverythingNeverStallsAndUsesEveryCurrency) {
    World world(store, 1);
    Robot robot(world, Robot::Allrounder);
    Currencies currencies(robot.game());
    const char* wanted = std::getenv("PACE_DAYS");
    while (std::ssize(robot.days) < (wanted ? std::atoi(wanted) : 21) || !calendar::taskEvent.isOpen() ||
           calendar::taskEvent.dayOf() < 7) {
        robot.playDay();
        EXPECT_TRUE(hasWorked(*robot.game().player, robot.days.back().byHand / 2));  // in half an hour
        robot.game().logIn();
        currencies.look();
    }
    expectGoodPace(robot);
    EXPECT_FALSE(robot.quest());
    expectGrowingZone(robot.days);
    currencies.expectAllEarnedAndSpent();
}

TEST_F(Pace, AHaulerCanBeHadFromTheMarket) {
    World world(store, 1);
    PlayedGame game(world, 1001);
    constexpr int kFreightTrain = 71;
    game.player->addToken(2 * StaticMgr::GetTrain(kFreightTrain)->price);
    ASSERT_EQ(game.ask(CGNaGuideCompleteReq{}).Res, 0);  // for its crystals
    const int home = game.player->peek<PlayerStations>().Stations.StationList.front().StationID;
    for (const bool material : {false, true})
        ASSERT_EQ(game.ask(CGBuyTrainReq{kFreightTrain, home, 1, material}).Res, 0);
    ASSERT_EQ(game.ask(CGAchieveLvUpReq{kFreightTrain}).Res, 0);
    EXPECT_EQ(
        game.ask(CGNaCarriageLvUpReq{game.player->peek<PlayerTrains>().List.back().ItemElement.InBagID}).Res,
        0);
}

TEST_F(Pace, GreedSkipsNothing) {
    World world(store, 1);
    Robot robot(world, Robot::Greedy);
    while (robot.days.size() < 7) robot.playDay();
    expectGoodPace(robot);
    EXPECT_LT(robot.days.back().level, 60);
}

TEST_F(Pace, TheBlackMarketHasEnoughForANewcomerButNothingFarAhead) {
    World world(store, 1);
    PlayedGame game(world, 1001);
    game.player->info().Level = 1;
    for (int week = 0; week < 8; ++week, game.pass(7 * ONE_DAY)) {
        const auto offers = game.ask(CGBlackmarketReq{}).List;
        EXPECT_EQ(offers.size(), 8u);
        for (const auto& offer : offers)
            EXPECT_LT(orEmpty(StaticMgr::GetTrain(offer.TrainTypeID)).firstLevel, 20);
    }
}

/// For one of the first trains, and for a later one with its captain, who doubles the idle trips.
TEST_F(Pace, AnIdleHourEarnsLessThanAnAttendedOne) {
    for (const int days : {1, 6}) {
        SCOPED_TRACE(days);
        Store own("");
        World world(own, 1);
        Robot robot(world, Robot::Follower);
        for (int day = 0; day < days; ++day) robot.playDay();
        const auto [attended, idle] = robot.compareHours();
        if (std::getenv("PACE")) std::printf("day %d: attended %.0f, idle %.0f\n", days + 1, attended, idle);
        EXPECT_GT(idle, 0);
        EXPECT_LT(idle, attended);
    }
}

/// Even for a player who has had no experience but that of the main line.
TEST_F(Pace, NoQuestAsksForAButtonThatIsNotThereYet) {
    const auto levelFor = [](const StaticQuestBean& quest) {
        constexpr int kTrainInfo = 4, kAlliances = 10;
        if (quest.goal != QuestSubType_OpenUI) return quest.goal == QuestSubType_Upgrade ? kTrainInfo : 1;
        return quest.target == kInAlliance ? kAlliances : kTrainInfo;
    };
    World world(store, 1);
    Robot robot(world, Robot::Follower);
    Player& player = robot.player();
    std::set<int> daily;
    for (int id = 1; const StaticQuestBean* quest = StaticMgr::GetQuest(id); id = quest->next) {
        EXPECT_GE(player.level(), levelFor(*quest)) << quest->title;
        refreshDailyQuests(player, now());
        for (const auto& one : player.peek<PlayerQuests>().List) {
            const StaticQuestBean& given = *StaticMgr::GetQuest(one.MissionTypeID);
            EXPECT_GE(player.level(), levelFor(given)) << given.title;
            if (given.type == QuestType_Daily) daily.insert(given.id);
        }
        player.award(quest->award, AWARD_SOURCE_MISSION);
    }
    EXPECT_EQ(std::ssize(daily), std::ranges::count(StaticMgr::GetQuestVec()->m_vec, int{QuestType_Daily},
                                                    &StaticQuestBean::type));
}

TEST_F(Pace, OverloadCountsInItsContestForAWeek) {
    World world(store, 1);
    PlayedGame game(world, 1001, {"rich"});
    constexpr int kLadder = 4, kHundredLevels = 3;
    ASSERT_EQ(game.ask(CGTrainChaoZaiSetReq{.TrainID = 1, .Type = kLadder, .IsAuto = 1}).Res, 0);
    ASSERT_EQ(game.ask(CGTrainChaoZaiLvUpReq{.TrainID = 1, .Type = kHundredLevels}).Lv4, 100);
    for (const double factor : {1 + Func::getChaoZaiMut(100), 1.0}) {
        arrived(*game.player, {.trainId = 1, .gold = 1000, .times = 2});
        EXPECT_NEAR(incomeFor(Contest::Ladder, *game.player, today()).toDouble(), 2000 * factor, 1);
        EXPECT_EQ(incomeFor(Contest::League, *game.player, today()), 2000);
        game.pass(7 * ONE_DAY);
    }
}
}  // namespace
