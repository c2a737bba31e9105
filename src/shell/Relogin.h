// When to log in again by itself after the game connection was lost, and what the loading screen says
// meanwhile.
#pragma once

#include <cstdint>
#include <string>

struct Relogin {
    static constexpr int64_t kPauseMs = 5000;  // between two attempts

    bool isComing = false;  // without the player's help: one attempt for each loss
    int64_t next = 0;

    void lost(int64_t now) {
        isComing = true;
        if (next < now) next = now;
    }
    bool isDue(int64_t now) const { return isComing && now >= next; }
    void begun(int64_t now) {
        isComing = false;
        next = now + kPauseMs;
    }
    /// Seconds to count down, or 0.
    int countdown(int64_t now) const { return now < next ? static_cast<int>((next - now) / 1000 + 1) : 0; }
};

struct Progress {
    float percent, seconds;
};
std::string downloadText(Progress progress);
