/*
 * Checks how planOverload spends gold on one kind after another within a step count and a top
 * level, with each rise priced as the sum of getChaoZaiCost over its single levels.
 */
#include <gtest/gtest.h>

#include <climits>

#include "staticdata/FuncPrices.h"

namespace {

TEST(Prices, TheGoldGoesToOneKindAfterTheOther) {
    const auto cost = [](int from, int to) {
        BigNum sum;
        while (from < to) sum += Func::getChaoZaiCost(40, ++from);
        return sum;
    };
    const struct {
        int Lv1 = 3, Lv2 = 7, Lv3 = 10, Lv4 = 0, Auto1 = 1, Auto2 = 0, Auto3 = 1, Auto4 = 0;
    } overload;
    // Kind 0 starts at Lv1 = 3 and kind 2 at Lv3 = 10; kinds 1 and 3 have their Auto at 0 and
    // don't rise. Steps count per kind: with 1 step, both 3 to 4 and 10 to 11 are planned.
    const struct {
        BigNum gold;
        int steps;
        std::vector<std::array<int, 3>> rises;  // kind, from, to
    } cases[] = {
        {cost(3, 8), 10, {{0, 3, 8}}},
        {cost(3, 4) + cost(10, 11), 1, {{0, 3, 4}, {2, 10, 11}}},
        {cost(0, 100), 1000, {{0, 3, 12}, {2, 10, 12}}},  // to the top
        {BigNum(0), 10, {}},
    };
    for (const auto& c : cases) {
        std::vector<std::array<int, 3>> rises;
        for (const Func::OverloadRise& rise : Func::planOverload(overload, 40, 12, c.steps, c.gold)) {
            rises.push_back({rise.kind, rise.from, rise.to});
            EXPECT_EQ(rise.gold, cost(rise.from, rise.to));
        }
        EXPECT_EQ(rises, c.rises) << &c - cases;
    }
    // Where a server names no sensible end, there is one.
    const BigNum endless(std::string(60, '9'));
    // That is 10'000 levels above the starting 3.
    EXPECT_EQ(Func::planOverload(overload, 40, INT_MAX, INT_MAX, endless).at(0).to, 10'003);
}

}  // namespace
