#include "base/Clock.h"

#include <atomic>
#include <chrono>

namespace {

std::atomic<bool> manual = false;
std::atomic<int64_t> stoppedWall = 0, stoppedSteady = 0, advanced = 0;

template <class C>
int64_t now() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(C::now().time_since_epoch()).count();
}

}  // namespace

int64_t Clock::wallMs() {
    return advanced + (manual ? stoppedWall.load() : now<std::chrono::system_clock>());
}

int64_t Clock::steadyMs() {
    return advanced + (manual ? stoppedSteady.load() : now<std::chrono::steady_clock>());
}

void Clock::setManual(int64_t wallMs) {
    stoppedSteady = steadyMs();
    stoppedWall = wallMs;
    advanced = 0;
    manual = true;
}

void Clock::advance(int64_t ms) { advanced += ms; }

void Clock::setReal() {
    manual = false;
    advanced = 0;
}
