#include "server/Calendar.h"

namespace {
constexpr double kGameZoneMs = 8 * kHourMs;
}

double now() {
    if (worldTime::settling) return worldTime::settling;
    return worldTime::ahead ? static_cast<double>(Clock::steadyMs()) + *worldTime::ahead
                            : static_cast<double>(Clock::wallMs());
}

int today(double time) { return static_cast<int>((time + kGameZoneMs) / kDayMs); }
double startOfDay(int day) { return day * kDayMs - kGameZoneMs; }
int firstDayOfWeek() { return calendar::week.days(calendar::week.number()).first; }
