// Shared functions of the game that need no tables: number texts, time, ladder rounds, random numbers.
// Higher rooms add theirs to the same namespace.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace Func {

// Number texts
std::string formatToE(int64_t amount);  // counted in ten thousands and hundred millions
std::string fmtNumber(int64_t value);
std::string Fmt0(int value, int width);                   // "07"; keeps the last digits of a longer number
std::string getRate(int hundredths);                      // 105 -> "1.05"
std::string getNaMutStr(int hundredths, bool atMost100);  // 1234 -> "12.34%"
std::string FormatDistanceStr(float metres);

// Clocks, in milliseconds since 1970 (UTC)
int64_t MillisecondNow();
int64_t GetServerTm();
void setServerClock(std::function<int64_t()> clock);  // the player hub's; empty: the local clock again

// Dates, always in the game's zone UTC+8
std::string FmtDtDm(int64_t ms);
std::string FmtDtDm2(int64_t ms);  // 2012-12-19 08:00
std::string FmtDtDm3(int64_t ms);  // 2012-12-19
std::string FmtDtDm4(int64_t ms);
std::string FmtDtD(int64_t ms);
std::string FmtDtD2(int64_t ms);
std::string FmtDtM(int64_t ms);                           // 08:00
std::string FmtDDm(int64_t ms, std::string_view format);  // %Y %m %d %H %M %S and their like
int GetDaysOfWeek(int64_t ms);                            // 0: Sunday
int64_t getToday0();  // 08:00 (UTC+8) of the current day: callers take their eight hours off

// Durations
std::string FmtCDMS(int64_t ms);
std::string FmtCDMSM(int64_t ms);
std::string GetTimeString(int64_t ms);

// Ladder match: a round a day, seven a week
inline constexpr int LadderMatchRoundInterval = 86400000, kRoundsPerWeek = 7;
int GetCurLadderMatchRoundID();
int64_t GetRoundDate(int round);
int GetStartRoundID();  // first round of the current week
std::string GetStartRoundDate();
std::string GetEndRoundDate();

int RandRange(int a, int b);          // both included
float RandRangeNF(float a, float b);  // for looks: who strolls about changes no luck of a seeded world
void seedRandom(unsigned seed);       // for tests and scripted runs

int JavaHash(std::string_view text);
int myStoi(const std::string& text);  // -1 without a number at the start
bool checkBet(int value, int bit);

int utf8Length(std::string_view text);  // in characters

}  // namespace Func
