#include "net/ServerClock.h"

#include <cmath>

#include "base/Clock.h"

namespace {
constexpr int kFewest = 3, kMost = 11;
constexpr int64_t kQuickMs = 5'000;
constexpr double kLatestMs = 1e15;  // beyond it a time isn't one
}  // namespace

void ServerClock::ask() { askedAt_ = Clock::steadyMs(); }

ServerClock::Next ServerClock::answer(double serverMs) {
    if (!askedAt_) return Next::Ignore;
    const int64_t now = Clock::steadyMs(), delay = now - *askedAt_;
    askedAt_.reset();
    ++answers_;
    if (std::abs(serverMs) < kLatestMs && delay < bestDelay_) {
        bestDelay_ = delay;
        ahead_ = serverMs + static_cast<double>(delay) / 2 - static_cast<double>(now);
    }
    return answers_ >= kFewest && (bestDelay_ < kQuickMs || answers_ >= kMost) ? Next::Done : Next::AskAgain;
}

int64_t ServerClock::now() const {
    if (bestDelay_ == std::numeric_limits<int64_t>::max()) return Clock::wallMs();
    return static_cast<int64_t>(ahead_ + static_cast<double>(Clock::steadyMs()));
}
