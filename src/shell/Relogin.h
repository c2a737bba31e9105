// When to log in again by itself after the game connection was lost, and what the loading screen says
// meanwhile.
#pragma once

#include <cstdint>
#include <string>

#include "base/Clock.h"

struct Relogin {
    static constexpr int64_t kPauseMs = 5000;  // between two attempts

    int64_t next = -1;  // -1: never lost yet
    int attempts = 0;   // since the last loss

    void lost(int64_t now) {
        attempts = 0;
        if (next < now) next = now;
    }
    /// An attempt will come without the player's help.
    bool isComing() const { return attempts == 0 && next >= 0; }
    bool isDue(int64_t now) const { return isComing() && now >= next; }
    void begun(int64_t now) {
        ++attempts;
        next = now + kPauseMs;
    }
    /// Seconds to count down, or 0.
    int countdown(int64_t now) const { return now < next ? static_cast<int>((next - now) / 1000 + 1) : 0; }
};

/// With a server that took the line and then says nothing.
class Patience {
 public:
    void begin() { since_ = Clock::steadyMs(); }
    void goOn() {
        if (since_) begin();
    }
    void end() { since_ = 0; }
    bool isOver() const { return since_ && Clock::steadyMs() - since_ > 30'000; }

 private:
    int64_t since_ = 0;
};

struct Progress {
    float percent, seconds;
};
std::string downloadText(Progress progress);
