#include "server/Calendar.h"

namespace {
constexpr double kGameZoneMs = 8 * kHourMs;
}

double now() {
    return worldTime::settling ? worldTime::settling
                               : static_cast<double>(Clock::wallMs()) + worldTime::ahead;
}

int today(double time) { return static_cast<int>((time + kGameZoneMs) / kDayMs); }
double startOfDay(int day) { return day * kDayMs - kGameZoneMs; }
int firstDayOfWeek() { return calendar::week.days(calendar::week.number()).first; }
