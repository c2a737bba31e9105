// Watches everything that a player pays with, for whether the rules let it be earned and spent.
#pragma once

#include "tests/server/PlayedGame.h"

class Currencies {
 public:
    explicit Currencies(PlayedGame& game);
    /// Notes what has risen or fallen since the last look.
    void look();
    /// Goes shopping with what the play has left, during a task event. Weeks pass, for the shops' periods.
    void expectAllEarnedAndSpent();

 private:
    struct Currency {
        std::string name;
        std::function<double()> balance;
        std::function<void()> spend = {};  // none: the play itself must have spent it
        std::function<void()> earn = {};   // what the play doesn't bring
        double last = balance();
        bool rose = false, fell = false;
    };
    void does(const auto& request) { EXPECT_EQ(game_.ask(request).Res, 0) << request.kName; }
    void waitFor(const Cycle& period);
    void spendFame();
    void spendPower();
    void spendCoupon();

    PlayedGame& game_;
    std::vector<Currency> all_;
};
