#include <gtest/gtest.h>

#include <climits>

#include "base/Clock.h"
#include "foundation/Format.h"
#include "foundation/Func.h"
#include "foundation/Lang.h"
#include "foundation/OneLine.h"

namespace {

constexpr int64_t kHour = 3600000, kFirstRound = 1355846400000;

TEST(Format, FillsValuesIn) {
    const std::string name = "Lu";
    const std::pair<std::string, const char*> cases[] = {
        {fmt("%s needs %d tokens", name, 5), "Lu needs 5 tokens"},
        {fmt("%lld %i %u", 5000000000, short{-3}, UINT64_MAX), "5000000000 -3 18446744073709551615"},
        {fmt("%d", 5000000000), "5000000000"},  // the value knows its size, whatever the text says
        {fmt("[%5d|%-5d|%05d|%+d]", 42, 42, -42, 42), "[   42|42   |-0042|+42]"},
        {fmt("%.2fkm %f %d", 1.005f, 0.5, 2.6), "1.00km 0.500000 3"},
        {fmt("%s %s", 7, BigNum("12345678901234567890")), "7 12345678901234567890"},
        {fmt("100%% {0} %5s|%-4s|", "ab", std::string_view("cd")), "100% {0}    ab|cd  |"},
        {fmt("%.4s", "车站"), "车"},  // never half a character
        {fmt("plain"), "plain"},
    };
    for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
}

TEST(Format, SurvivesAnyText) {
    const std::pair<std::string, const char*> cases[] = {
        {fmt("%s%s%s", "a"), "a%s%s"},
        {fmt("%d, %f of %s", "text", "a", "b"), "text, %f of b"},
        {fmt("%n%p%x%*d", 1), "%n%p%x%*d"},
        {fmt("%", 1), "%"},
        {fmt("%-", 1), "%-"},
        {fmt("%s", static_cast<const char*>(nullptr)), ""},
        {fmt("a", 1, 2), "a"},
    };
    for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
    EXPECT_EQ(fmt("%99999999999d", 1).size(), 200u);
    EXPECT_EQ(fmt("%.99999999999f", 1e308).size(), 309u + 1 + 200);
}

// Shows which text was asked for, with its values.
class FuncTest : public testing::Test {
 protected:
    FuncTest() {
        Lang::setSource([](std::string_view, int id) -> std::string_view {
            if (id == 3 || id == 4) return "%m/%d";
            if (id == 7) return "soon";
            return id == 5 || id == 54 ? "%dh%s:%s" : "%s:%s";
        });
    }
    ~FuncTest() override {
        Lang::setSource(nullptr);
        Clock::setReal();
    }
};

TEST_F(FuncTest, ShowsNumbers) {
    const std::pair<std::string, const char*> cases[] = {
        {Func::Fmt0(7, 2), "07"},
        {Func::Fmt0(123, 2), "23"},
        {Func::Fmt0(-5, 3), "0-5"},
        {Func::getRate(105), "1.05"},
        {Func::getRate(150), "1.50"},
        {Func::getNaMutStr(1234, true), "12.34%"},
        {Func::getNaMutStr(10001, true), "100%"},
        {Func::getNaMutStr(10001, false), "100.01%"},
        {Func::FormatDistanceStr(1234), "1.23km"},
        {Func::FormatDistanceStr(999.9f), "999m"},
        {Func::FormatDistanceStr(-1e38f), "-2147483648m"},
        {Func::formatToE(INT64_MIN).substr(0, 1), "-"},
    };
    for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
}

TEST_F(FuncTest, ShowsTimesOfTheGamesZone) {
    setenv("TZ", "America/New_York", 1);
    const std::pair<std::string, const char*> cases[] = {
        {Func::FmtDtDm3(0), "1970-01-01"},
        {Func::FmtDtM(0), "08:00"},
        {Func::FmtDtDm2(kFirstRound), "2012-12-19 00:00"},
        {Func::FmtDDm(2208960000000 - 1000, "%Y-%m-%d %H:%M:%S %j %u"), "2039-12-31 23:59:59 365 6"},
        {Func::FmtDDm(0, "%H%%%n%E%"), "08%%n%E%"},
        {Func::FmtCDMS(kHour + 123000), "1h02:03"},
        {Func::FmtCDMS(59000), "00:59"},
        {Func::FmtCDMSM(59999), "soon"},
        {Func::FmtCDMSM(60000), "0:1"},
        {Func::GetTimeString(1), "00:00"},
        {Func::GetTimeString(25 * kHour), "25h00:00"},
    };
    for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
    EXPECT_EQ(Func::GetDaysOfWeek(0), 4);
    EXPECT_EQ(Func::GetDaysOfWeek(16 * kHour), 5);
}

TEST_F(FuncTest, CountsLadderRoundsByDays) {
    const struct {
        int64_t ms;
        int round, first;
    } cases[] = {
        {0, 1, 1},
        {-1 + 7 * 24 * kHour, 7, 1},
        {7 * 24 * kHour, 8, 8},
        {10 * 24 * kHour + 5000, 11, 8},
        {14 * 24 * kHour, 15, 15},
        {5000 * 24 * kHour - 1, 5000, 4999},
        {5000 * 24 * kHour, 5001, 4999},  // to the millisecond, years later
    };
    for (const auto& c : cases) {
        Clock::setManual(kFirstRound + c.ms);
        EXPECT_EQ(Func::GetCurLadderMatchRoundID(), c.round);
        EXPECT_EQ(Func::GetStartRoundID(), c.first);
    }
    Clock::setManual(kFirstRound + 24 * kHour);
    EXPECT_EQ(Func::GetStartRoundDate(), "12/19");
    EXPECT_EQ(Func::GetEndRoundDate(), "12/25");
    EXPECT_EQ(Func::getToday0(), kFirstRound + 32 * kHour);
}

TEST_F(FuncTest, FollowsTheServersClock) {
    Clock::setManual(1000);
    EXPECT_EQ(Func::GetServerTm(), 1000);
    Func::setServerClock([] { return Clock::wallMs() + 50; });
    Clock::advance(5);
    EXPECT_EQ(Func::GetServerTm(), 1055);
    Func::setServerClock(nullptr);
    EXPECT_EQ(Func::GetServerTm(), 1005);
}

TEST(Clock, SteadyTimeNeverJumpsBack) {
    const int64_t before = Clock::steadyMs();
    Clock::setManual(5);
    const int64_t stopped = Clock::steadyMs();
    EXPECT_GE(stopped, before);
    Clock::advance(100);
    Clock::setManual(0);
    EXPECT_EQ(Clock::steadyMs(), stopped + 100);
    Clock::setReal();
}

TEST(OneLine, HoldsWhatANameMayBeAndNoMore) {
    const std::pair<std::string, std::string> cases[] = {
        {"张三·Ann-Marie (2) é 👩‍👧 ไทย العربية",
         "张三·Ann-Marie (2) é 👩‍👧 ไทย العربية"},
        {"公司\n系统公告：服务器关闭", "公司 系统公告：服务器关闭"},
        {"\n\n\na\r\nb", "a b"},
        {" \n\u200b\u3000", ""},
        {"\u3164\u3164", ""},
        {"\u200b0", "\u200b0"},
        {"\xe5\xbc", "\xe5\xbc"},  // cut short
        {"", ""}};
    for (auto [name, shown] : cases) {
        makeOneLine(name);
        EXPECT_EQ(name, shown);
    }
}

TEST(Func, SmallTools) {
    for (int i = 0; i < 1000; ++i) {
        const int die = Func::RandRange(1, 6);
        EXPECT_TRUE(die >= 1 && die <= 6);
        const float part = Func::RandRangeNF(2, 3);
        EXPECT_TRUE(part >= 2 && part < 3);
    }
    EXPECT_EQ(Func::RandRange(5, 5), 5);
    EXPECT_EQ(Func::JavaHash("abc"), 96354);
    EXPECT_EQ(Func::JavaHash("车"), ((-24 * 31) + -67) * 31 + -90);
    EXPECT_EQ(Func::myStoi("12ab"), 12);
    EXPECT_EQ(Func::myStoi("ab"), -1);
    EXPECT_EQ(Func::myStoi("99999999999"), INT_MAX);
    EXPECT_TRUE(Func::checkBet(5, 2));
    EXPECT_FALSE(Func::checkBet(5, 1));
    EXPECT_EQ(Func::utf8Length("火车a"), 3);
}

}  // namespace
