#include "base/Clock.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <ctime>

namespace {

#ifndef CLOCK_BOOTTIME
constexpr clockid_t CLOCK_BOOTTIME = CLOCK_MONOTONIC;  // the nearest that the platform has
#endif

std::atomic<bool> manual = false;
std::atomic<int64_t> advanced = 0, redated = 0;

struct Source {
    clockid_t id;
    std::atomic<int64_t> stopped = 0;

    int64_t now() const {
        if (manual) return advanced + stopped;
        timespec time{};
        clock_gettime(id, &time);
        return advanced + int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
    }
};
Source wall{CLOCK_REALTIME}, steady{CLOCK_BOOTTIME}, awake{CLOCK_MONOTONIC};

}  // namespace

int64_t Clock::wallMs() { return redated + wall.now(); }
int64_t Clock::steadyMs() { return steady.now(); }
int64_t Clock::awakeMs() { return awake.now(); }

void Clock::setManual(int64_t wallMs) {
    for (Source* source : {&steady, &awake}) source->stopped = source->now();
    wall.stopped = wallMs;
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
