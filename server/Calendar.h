// The world's time, and the one table of what comes round: rounds, weeks, seasons and the periods of events.
#pragma once

#include <optional>

#include "base/Clock.h"

inline constexpr double kSecondMs = 1000, kMinuteMs = 60 * kSecondMs, kHourMs = 60 * kMinuteMs,
                        kDayMs = 24 * kHourMs;

/// In milliseconds since 1970, as the records keep times. It never runs backwards, nor jumps while somebody
/// plays. While the world catches up on the past, it is the moment that is being settled.
double now();
int today(double time = now());  // days since 1970 in the game's zone, UTC+8
double startOfDay(int day);
int firstDayOfWeek();  // this week's Monday

/// From one day through another.
struct Days {
    int first, last;
};

/// What begins every so many days, and lasts until the next one or, as a period does, for fewer.
struct Cycle {
    int origin;  // the first day of number 0
    int length;
    int lasts = length;

    /// Of the one that began last.
    int number(int day = today()) const { return (day - origin) / length - ((day - origin) % length < 0); }
    int dayOf(int day = today()) const { return day - days(number(day)).first; }  // 0 on its first day
    bool isOpen(int day = today()) const { return dayOf(day) < lasts; }
    int openOrNext() const { return number() + !isOpen(); }

    Days days(int number) const { return {origin + number * length, origin + number * length + lasts - 1}; }
    double start(int number) const { return startOfDay(days(number).first); }
    double end(int number) const { return startOfDay(days(number).last + 1); }
};

namespace calendar {

inline constexpr int kMonday = 20'458;  // 2026-01-05

inline constexpr Cycle day{0, 1};  // its number is today()
inline constexpr Cycle week{4, 7};

// The client counts these by itself.
inline constexpr Cycle ladderRound{15'692, 1};   // round 1 was on 2012-12-19
inline constexpr Cycle ladderWeek{15'693, 7};    // from Wednesday
inline constexpr Cycle celebration{17'673, 30};  // round 0 began on 2018-05-22
inline constexpr Cycle allianceSeason{15'695, 14};

inline constexpr Cycle designEvent{2, 7, 2};  // in the zone, at weekends

inline constexpr Cycle allianceGroupBuy{kMonday, 7, 6};
inline constexpr Cycle allianceTask{kMonday, 14, 12}, allianceTokens{kMonday, 14, 7};
inline constexpr Cycle fightSeason{kMonday, 16};
inline constexpr Cycle taskEvent{kMonday, 14, 10};

// Periods. A session outlasts none of these by much: the client learns the open or next one with its login.
inline constexpr Cycle springPack{kMonday, 21, 7};
inline constexpr Cycle summerPack{kMonday + 7, 21, 7};
inline constexpr Cycle winterPack{kMonday + 14, 21, 7};
inline constexpr Cycle cheapCurrency{kMonday + 4, 14, 3};  // tokens and crystals, Friday to Sunday
inline constexpr Cycle cheapGreenCrystals{kMonday + 11, 14, 3};
inline constexpr Cycle halfPrice{kMonday + 5, 28, 2};
inline constexpr Cycle coupons{kMonday + 7, 28, 7};
inline constexpr Cycle carriageEvent{kMonday + 12, 28, 5};  // its first days with coupons
inline constexpr Cycle partsForGems{kMonday + 21, 28, 7};
inline constexpr Cycle rechargeShop{kMonday + 12, 14, 4};  // Saturday to Tuesday
inline constexpr Cycle rechargeRound{kMonday + 12, 2};     // of its goods

}  // namespace calendar

/// For the world alone: where now() comes from. Without a world, it is the computer's clock.
namespace worldTime {
inline std::optional<double> ahead;  // of the steady clock, which nobody can set
inline double settling = 0;          // the past moment, if one is being settled
}  // namespace worldTime
