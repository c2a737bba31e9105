// A world on a Wednesday noon, with a real player in each role of one alliance and one outside it.
#pragma once

#include "server/Alliances.h"
#include "tests/server/PlayedGame.h"

inline constexpr int kFull = 1, kOwn = 2, kOpen = 4, kClosed = 5;  // of the residents' alliances
inline constexpr int kFellow = 160, kWaiting = 105,
                     kFree = 158;  // residents: in the own one, applying to it, in none

class AllianceWorld : public testing::Test {
 protected:
    struct Table {
        Table() {
            StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
            StaticMgr::init();
            Clock::setManual(static_cast<int64_t>(startOfDay(calendar::kMonday + 2) + 12 * kHourMs));
        }
        ~Table() { Clock::setReal(); }
    } table;
    Store store{""};
    World world{store, 1};
    PlayedGame leader{world, 1001, {"rich", "leader"}}, manager{world, 1002, {"rich", "manager"}},
        member{world, 1003, {"rich", "member"}}, outsider{world, 1004, {"rich"}};

    const Alliance& own() { return world.peek<Alliance>(kOwn); }
    void passTo(double time) { leader.pass(static_cast<int64_t>(time - now())); }
    static size_t trains(PlayedGame& game) { return game.player->peek<PlayerTrains>().List.size(); }
};
