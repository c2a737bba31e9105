// When to log in again by itself after the game connection was lost, and what the loading screen says meanwhile.
#pragma once

#include <cstdint>
#include <string>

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

struct Progress {
    float percent, seconds;
};
std::string downloadText(Progress progress);
