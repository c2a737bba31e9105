// Whatever a player sells, wastes or does too early, he gets on with the main line every day.
#include <gtest/gtest.h>

#include "tests/pace/NewWorld.h"
#include "tests/pace/Robot.h"

namespace {
struct Lives : NewWorld, testing::WithParamInterface<Robot::Way> {};

TEST_P(Lives, GetOnFromEveryHome) {
    constexpr int kMoreOfTheSame = 42;  // what the quests ask for from then on
    World world(store, 1);
    for (const StaticProvinceBean* home : StaticMgr::GetProvinceVec()->m_vec) {
        SCOPED_TRACE(home->name);
        Robot robot(world, GetParam(), home->id);
        for (std::pair<int, double> last; !robot.levelAtQuest.contains(kMoreOfTheSame);) {
            robot.playDay();
            const Robot::Day& day = robot.days.back();
            const std::pair now{day.quest, day.progress};
            EXPECT_NE(now, last) << StaticMgr::GetQuest(day.quest)->title << " on day " << robot.days.size();
            if (std::exchange(last, now) == now) break;
        }
        if (std::getenv("PACE")) std::printf("%s: %zu days\n", home->name.c_str(), robot.days.size());
    }
}

INSTANTIATE_TEST_SUITE_P(Odd, Lives, testing::Values(Robot::Hasty, Robot::Wasteful));
}  // namespace
