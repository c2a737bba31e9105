// The pace that tables and rules give the game. With PACE=1 the robots print their days.
#include <gmock/gmock.h>

#include "server/Quests.h"
#include "server/Tally.h"
#include "staticdata/FuncFormulas.h"
#include "tests/pace/Robot.h"

namespace {
constexpr int64_t kEvening = 1'799'233'200'000;  // 6 January 2027, 19:00

struct Pace : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    void SetUp() override {
        Clock::setManual(kEvening);
        Func::seedRandom(1);
    }
    void TearDown() override { Clock::setReal(); }

    static void print(const Robot& robot) {
        if (!std::getenv("PACE")) return;
        std::printf("level 10 after %.0f minutes, biggest leap %d\n", robot.minutesToLevel.at(10), robot.biggestLeap);
        for (int id = 1; robot.levelAtQuest.contains(id); id = StaticMgr::GetQuest(id)->next)
            std::printf("quest %d: minute %.0f, level %d\n", id, robot.minutesToQuest.at(id), robot.levelAtQuest.at(id));
        std::printf("day level quest stations trains     income    by hand       gold next place tokens\n");
        for (int number = 0; const Robot::Day& day : robot.days)
            std::printf("%3d %5d %5d %8d %6d %10.0f %10.0f %10.0f %10.0f %6d\n", ++number, day.level, day.quest,
                        day.stations, day.trains, day.income, day.byHand, day.gold, day.nextPlace, day.tokens);
    }

    Store store{""};
};

TEST_F(Pace, Follower) {
    World world(store, 1);
    Robot robot(world, Robot::Follower);
    while (robot.quest() && robot.days.size() < 30) robot.playDay();
    print(robot);
}
TEST_F(Pace, Greedy) {
    World world(store, 1);
    Robot robot(world, Robot::Greedy);
    while (robot.quest() && robot.days.size() < 7) robot.playDay();
    print(robot);
}
}  // namespace
