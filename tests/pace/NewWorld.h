// The real tables, an empty store, and the same evening and luck for every test.
#pragma once

#include "tests/server/PlayedGame.h"

struct NewWorld : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    void SetUp() override {
        constexpr int64_t kEvening = 1'799'233'200'000;  // 6 January 2027, 19:00
        Clock::setManual(kEvening);
        Func::seedRandom(1);
    }
    void TearDown() override { Clock::setReal(); }

    Store store{""};
};
