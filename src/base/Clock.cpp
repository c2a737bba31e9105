#include "base/Clock.h"

#include <atomic>
#include <chrono>
#include <cstdio>

namespace {

std::atomic<bool> manual = false;
std::atomic<int64_t> stoppedWall = 0, stoppedSteady = 0, advanced = 0, redated = 0;

template <class C>
int64_t now() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(C::now().time_since_epoch()).count();
}

}  // namespace

int64_t Clock::wallMs() {
    return advanced + redated + (manual ? stoppedWall.load() : now<std::chrono::system_clock>());
}

int64_t Clock::steadyMs() {
    return advanced + (manual ? stoppedSteady.load() : now<std::chrono::steady_clock>());
}

void Clock::setManual(int64_t wallMs) {
    stoppedSteady = steadyMs();
    stoppedWall = wallMs;
    advanced = redated = 0;
    manual = true;
}

void Clock::advance(int64_t ms) { advanced += ms; }

void Clock::setReal() {
    manual = false;
    advanced = redated = 0;
}

bool Clock::setDate(const std::string& date) {
    using namespace std::chrono;
    constexpr hours kGameZone{8};
    unsigned y = 0, m = 0, d = 0, hour = 0, minute = 0;
    char rest = 0;
    if (std::sscanf(date.c_str(), "%4u-%2u-%2uT%2u:%2u%c", &y, &m, &d, &hour, &minute, &rest) != 5)
        return false;
    const year_month_day named{year(static_cast<int>(y)), month(m), day(d)};
    if (!named.ok() || y < 2020 || y > 2200 || hour > 23 || minute > 59) return false;
    const auto time = sys_days(named) + hours(hour) + minutes(minute) - kGameZone;
    redated += duration_cast<milliseconds>(time.time_since_epoch()).count() - wallMs();
    return true;
}
