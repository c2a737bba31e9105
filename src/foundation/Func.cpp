/*
 * Formats amounts, dates and durations, and works out ladder rounds and random numbers. Times come
 * in as UTC milliseconds; calendar shifts them by eight hours before splitting them, and the date
 * functions end in FmtDDm, which uses it. Round numbers and the current day start from
 * GetServerTm, which asks the clock given to setServerClock and falls back to the local one. Two
 * random generators are kept apart: the one seedRandom sets and one for looks.
 */
#include "foundation/Func.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <climits>
#include <cstdlib>
#include <ctime>
#include <random>

#include "base/Clock.h"
#include "foundation/Amounts.h"
#include "text/Func.h"

namespace text = texts::Func;

namespace {

constexpr int64_t kSecond = 1000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour;
// Midnight at the start of round 1. Rounds change at midnight in UTC+8 because this moment does.
constexpr int64_t kFirstRound = 1355846400000;  // 2012-12-19 00:00 in UTC+8

// Shared by the whole program; empty means that the local clock answers.
std::function<int64_t()> serverClock;

// Seconds of the game's calendar, which is always that of UTC+8.
int64_t localSeconds(int64_t ms) { return ms / kSecond + 8 * 3600; }

/// Without the system's functions, whose seconds end in 2038 on 32-bit phones.
std::tm calendar(int64_t ms) {
    using namespace std::chrono;
    // The eight hours are already added, so cutting to whole days gives the day in the game's
    // zone.
    const sys_seconds time{seconds(localSeconds(ms))};
    const sys_days day = floor<days>(time);
    const year_month_day date = day;
    const hh_mm_ss clock(time - day);
    std::tm result{};
    // std::tm counts years from 1900 and months from 0, but days of the month from 1.
    result.tm_year = static_cast<int>(date.year()) - 1900;
    result.tm_mon = static_cast<int>(static_cast<unsigned>(date.month())) - 1;
    result.tm_mday = static_cast<int>(static_cast<unsigned>(date.day()));
    result.tm_hour = static_cast<int>(clock.hours().count());
    result.tm_min = static_cast<int>(clock.minutes().count());
    result.tm_sec = static_cast<int>(clock.seconds().count());
    result.tm_wday = static_cast<int>(weekday(day).c_encoding());
    result.tm_yday = static_cast<int>((day - sys_days(date.year() / January / 1)).count());
    return result;
}

std::string twoDigits(int64_t value) { return Func::Fmt0(static_cast<int>(value), 2); }

// "1:02:03" or "02:03", in the words of the two given texts.
std::string duration(int64_t ms, Phrase<'d', 's', 's'> withHours, Phrase<'s', 's'> withoutHours) {
    // Hours are not folded into days: 3723000 ms gives 1, "02" and "03", and 25 hours stay 25.
    const std::string minutes = twoDigits(ms % kHour / kMinute), seconds = twoDigits(ms % kMinute / kSecond);
    if (ms < kHour) return withoutHours(minutes, seconds);
    return withHours(ms / kHour, minutes, seconds);
}

// Created and seeded at random on first use; seedRandom later restarts this same generator.
std::mt19937& generator() {
    static std::mt19937 random(std::random_device{}());
    return random;
}

}  // namespace

// Below a million all digits are shown, and below a hundred million whole ten thousands, so
// 1,234,567 shows 123 of them. Above that come hundredths of the unit: 1,234,567,890 gives 12 and
// 34. The rest is cut off, not rounded, so an amount is not shown as larger than it is.
std::string Func::formatToE(int64_t amount) {
    constexpr uint64_t kTenThousand = 10'000, kHundredMillion = 100'000'000, kTrillion = 1'000'000'000'000;
    const std::string sign = amount < 0 ? "-" : "";
    // Negating as unsigned also works for the smallest int64_t, whose positive size does not fit
    // in an int64_t.
    const uint64_t size = amount < 0 ? -static_cast<uint64_t>(amount) : static_cast<uint64_t>(amount);
    if (size < 100 * kTenThousand) return sign + std::to_string(size);
    if (size < kHundredMillion) return text::tenThousands(sign, std::to_string(size / kTenThousand));

    // Three texts for each unit: without hundredths, with one digit of them, with two.
    const bool trillions = size >= kTrillion;
    const uint64_t unit = trillions ? kTrillion : kHundredMillion;
    // Dividing by a hundredth of the unit avoids a multiplication that could overflow.
    const uint64_t hundredths = size / (unit / 100) % 100;
    const std::string whole = std::to_string(size / unit);
    if (hundredths == 0) return (trillions ? text::trillions : text::hundredMillions)(sign, whole);
    // The number is passed without a leading zero, so 5 hundredths need the text that brings its
    // own, or 12.05 would read as 12.5.
    if (hundredths < 10)
        return (trillions ? text::trillionsPointZero : text::hundredMillionsPointZero)(sign, whole,
                                                                                       hundredths);
    return (trillions ? text::trillionsPoint : text::hundredMillionsPoint)(sign, whole, hundredths);
}

std::string Func::fmtNumber(int64_t value) { return std::to_string(value); }

// Fmt0(7, 3) gives "007" and Fmt0(1234, 2) gives "34". The width is held between 0 and 32.
std::string Func::Fmt0(int value, int width) {
    const std::string digits = std::to_string(value);
    const auto size = static_cast<size_t>(std::clamp(width, 0, 32));
    if (digits.size() >= size) return digits.substr(digits.size() - size);
    return std::string(size - digits.size(), '0') + digits;
}

std::string Func::getRate(int hundredths) { return fmt("%d.%02d", hundredths / 100, hundredths % 100); }

std::string Func::getNaMutStr(int hundredths, bool atMost100) {
    // Only values above 10000 are shortened; exactly 10000 still gives "100.00%".
    if (atMost100 && hundredths > 10000) return "100%";
    return fmt("%d.%s%%", hundredths / 100, Fmt0(hundredths % 100, 2));
}

// Exactly 1000 stays in metres, while 1500 gives "1.50km".
std::string Func::FormatDistanceStr(float metres) {
    return metres > 1000 ? fmt("%.2fkm", metres / 1000) : fmt("%dm", wholePart<int>(metres));
}

int64_t Func::MillisecondNow() { return Clock::wallMs(); }

int64_t Func::GetServerTm() { return serverClock ? serverClock() : MillisecondNow(); }

void Func::setServerClock(std::function<int64_t()> clock) { serverClock = std::move(clock); }

std::string Func::FmtDDm(int64_t ms, std::string_view format) {
    // The format may come from a data file: only conversions that are known reach strftime, one by one.
    constexpr std::string_view kKnown = "YymdeHIMSjpaAbBFTRDu%";
    const std::tm time = calendar(ms);
    std::string out;
    for (size_t i = 0; i < format.size(); ++i) {
        // An unknown conversion or a percent sign at the very end is copied as plain text.
        if (format[i] != '%' || i + 1 == format.size() || kKnown.find(format[i + 1]) == kKnown.npos) {
            out += format[i];
            continue;
        }
        const char conversion[] = {'%', format[++i], '\0'};
        std::array<char, 80> buffer;
        // strftime returns the number of characters written, so an empty result adds nothing.
        out.append(buffer.data(), std::strftime(buffer.data(), buffer.size(), conversion, &time));
    }
    return out;
}

std::string Func::FmtDtDm(int64_t ms) { return FmtDDm(ms, text::dateAndTime()); }
std::string Func::FmtDtDm2(int64_t ms) { return FmtDDm(ms, "%Y-%m-%d %H:%M"); }
std::string Func::FmtDtDm3(int64_t ms) { return FmtDDm(ms, "%Y-%m-%d"); }
std::string Func::FmtDtDm4(int64_t ms) { return FmtDDm(ms, text::shortDateAndTime()); }
std::string Func::FmtDtD(int64_t ms) { return FmtDDm(ms, text::date()); }
std::string Func::FmtDtD2(int64_t ms) { return FmtDDm(ms, text::day()); }
std::string Func::FmtDtM(int64_t ms) { return FmtDDm(ms, "%H:%M"); }

int Func::GetDaysOfWeek(int64_t ms) { return calendar(ms).tm_wday; }

// Whole days of the shifted time are turned back into milliseconds without removing the shift. For
// 2012-12-19 00:00 in UTC+8 the day number is 15693, and the result lies eight hours later.
int64_t Func::getToday0() { return localSeconds(GetServerTm()) / 86400 * kDay; }

std::string Func::FmtCDMS(int64_t ms) {
    return duration(ms, text::hoursMinutesSeconds, text::minutesSeconds);
}

// Seconds are dropped: 5,400,000 ms gives 1 and 30.
std::string Func::FmtCDMSM(int64_t ms) {
    return ms < kMinute ? text::underAMinute() : text::hoursAndMinutes(ms / kHour, ms % kHour / kMinute);
}

std::string Func::GetTimeString(int64_t ms) {
    return ms < 1 ? text::noTimeLeft() : duration(ms, text::hoursLeft, text::minutesLeft);
}

// Adding 1 makes the first day round 1, not 0.
int Func::GetCurLadderMatchRoundID() {
    return static_cast<int>((GetServerTm() - kFirstRound) / LadderMatchRoundInterval) + 1;
}

// The inverse of GetCurLadderMatchRoundID: gives the start of a round. The product must be 64 bits
// wide, since 25 days in milliseconds already exceed an int.
int64_t Func::GetRoundDate(int round) {
    return kFirstRound + int64_t{LadderMatchRoundInterval} * (round - 1);
}

// Rounds 1 to 7 give 1, and round 10 gives 9 / 7 * 7 + 1 = 8. Such a week begins on a Wednesday,
// the weekday of round 1, not on a Monday.
int Func::GetStartRoundID() { return (GetCurLadderMatchRoundID() - 1) / kRoundsPerWeek * kRoundsPerWeek + 1; }

std::string Func::GetStartRoundDate() { return FmtDtD(GetRoundDate(GetStartRoundID())); }

std::string Func::GetEndRoundDate() { return FmtDtD2(GetRoundDate(GetStartRoundID() + kRoundsPerWeek - 1)); }

// The distribution requires its lower bound first; min and max let callers pass the two in either
// order.
int Func::RandRange(int a, int b) {
    return std::uniform_int_distribution<int>(std::min(a, b), std::max(a, b))(generator());
}

// This generator has a fixed default seed and is untouched by seedRandom. The fraction runs from 0
// to 0.999999, and equal bounds return without drawing a number.
float Func::RandRangeNF(float a, float b) {
    static std::mt19937 looks;
    return a == b ? b : a + (b - a) * static_cast<float>(looks() % 1'000'000) / 1'000'000;
}

void Func::seedRandom(unsigned seed) { generator().seed(seed); }

// Starts at 0 and multiplies by 31 for each byte: "ab" gives 97 * 31 + 98 = 3105. Unsigned
// arithmetic makes the overflow wrap, and the cast to signed char gives the same result on
// platforms where char is unsigned.
int Func::JavaHash(std::string_view text) {
    uint32_t hash = 0;
    for (char c : text) hash = hash * 31 + static_cast<uint32_t>(static_cast<signed char>(c));
    return static_cast<int>(hash);
}

// Reads the leading number and ignores what follows, so "12abc" gives 12. A text "-1" cannot be
// told from one without a number. Values too large for an int end at its limits.
int Func::myStoi(const std::string& text) {
    char* end = nullptr;
    const long value = std::strtol(text.c_str(), &end, 10);
    return end == text.c_str() ? -1 : static_cast<int>(std::clamp<long>(value, INT_MIN, INT_MAX));
}

// Bits count from 0, so 5 has bits 0 and 2. Use 0 to 30; the sign bit does not pass the test for a
// positive result.
bool Func::checkBet(int value, int bit) { return (value & (1 << bit)) > 0; }

// Counts the bytes that begin a character, so a three-byte character counts as 1.
int Func::utf8Length(std::string_view text) {
    return static_cast<int>(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
}
