#include <gtest/gtest.h>

#include <random>
#include <sstream>

#include "foundation/BigNum.h"
#include "foundation/Lang.h"

namespace {

BigNum num(const char* text) { return BigNum(text); }

TEST(BigNum, ReadsAndWritesText) {
    struct {
        const char *text, *whole, *full;
    } cases[] = {
        {"", "0", "0.0"},
        {"-0", "0", "0.0"},
        {"0012.3400", "12", "12.34"},
        {"-0.05", "-0", "-0.05"},
        {"1000000000", "1000000000", "1000000000.0"},
        {"123456789012345678901234567890.000000000000000001", "123456789012345678901234567890",
         "123456789012345678901234567890.000000000000000001"},
        {"1,234", "1234", "1234.0"},
        {"7XYZ", "7", "7.0"},
        {"2b", "2000000000000000", "2000000000000000.0"},
        {"-3.5B", "-3500000000000000", "-3500000000000000.0"},
        {"A", "0", "0.0"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(num(c.text).toBigIntStr(), c.whole) << c.text;
        EXPECT_EQ(num(c.text).toStr(), c.full) << c.text;
    }
    EXPECT_EQ(num("1AY"), num("1AZ"));  // no unit reads as more than 10^162
    EXPECT_EQ(num("1AY").strLen(), 163);
    EXPECT_EQ(BigNum(std::string_view("5A"), false), 5);
    EXPECT_EQ(BigNum(std::string_view(std::string(60000, '9'))).strLen(), 1024);
    EXPECT_EQ(BigNum(0.1234567).toStr(), "0.123457");
    EXPECT_EQ(BigNum(INT64_MIN).toI64(), INT64_MIN);
    EXPECT_EQ(num("99999999999999999999").toI64(), 0);
}

TEST(BigNum, Computes) {
    const std::pair<BigNum, const char*> cases[] = {
        {BigNum(-2) + -3, "-5.0"},
        {BigNum(-5) - -3, "-2.0"},
        {BigNum(-3) - -5, "2.0"},
        {num("0.51") - 0.02, "0.49"},
        {num("1.0") - 0.5, "0.5"},
        {num("1000000000") - 1, "999999999.0"},
        {num("1.5") * 1.5, "2.25"},
        {num("0.1") * 0.1, "0.01"},
        {BigNum(-2) * 0, "0.0"},
        {BigNum(7) / 2, "3.5"},
        {BigNum(-7) / 2, "-3.5"},
        {BigNum(100) / 10, "10.0"},
        {BigNum(1) / 20, "0.05"},
        {BigNum(1) / 3, "0.3333333333333333"},
        {BigNum(10) / 3, "3.3333333333333333"},
        {BigNum(1) / 0.25, "4.0"},
        {num("0.000000000000000000001") / num("0.0000000000000000000005"), "2.0"},
        {BigNum(1) / num("100000000000000000"), "0.0"},
        // Here the estimate of a limb is one too high, which chance hardly ever finds.
        {num("999999998999999999000000000499999999999999998") / num("499999999500000001999999998"),
         "1999999999999999989.999999999"},
        {BigNum(2).pow(3), "8.0"},
        {BigNum(5).pow(0), "1.0"},
        {BigNum(-5).abs(), "5.0"},
    };
    for (const auto& [result, text] : cases) EXPECT_EQ(result.toStr(), text);

    BigNum seven = 7;
    EXPECT_THROW(seven /= 0, DividedByZeroException);
    EXPECT_EQ(seven, 7);
    BigNum part = -0.5;
    part.toBigInt();
    EXPECT_EQ(part, BigNum::ZERO);
    EXPECT_FALSE(part.isNegative());
}

TEST(BigNum, Orders) {
    const BigNum ascending[] = {num("-10000000000"), -10, -9, -0.5, 0, 0.25, 0.5, num("0.50000000001"), 1,
                                num("10000000000")};
    for (size_t i = 0; i + 1 < std::size(ascending); ++i) {
        EXPECT_LT(ascending[i], ascending[i + 1]);
        EXPECT_GT(ascending[i + 1], ascending[i]);
    }
    EXPECT_EQ(num("0.5"), num("0.50"));
}

// Every operation against the rules of arithmetic, with operands of very different length.
TEST(BigNum, AgreesWithItself) {
    std::mt19937 random(1);
    const auto any = [&] {
        std::string text(random() % 60 + 1, '0');
        for (char& c : text) c = "0099123456789"[random() % 13];
        if (random() % 2) text.insert(random() % text.size(), ".");
        return BigNum(std::string_view(random() % 2 ? "-" + text : text));
    };
    const BigNum step = num("0.0000000000000001");
    for (int i = 0; i < 20000; ++i) {
        const BigNum a = any(), b = any(), c = any();
        ASSERT_EQ(a + b - b, a);
        ASSERT_EQ((a + b) * c, a * c + b * c);
        ASSERT_EQ(a < b, (a - b).isNegative());
        ASSERT_EQ(BigNum(std::string_view(a.toStr())), a);
        if (b == 0) continue;
        const BigNum quotient = (a / b).abs(), size = b.abs();
        ASSERT_LE(quotient * size, a.abs()) << a << " / " << b;
        ASSERT_GT((quotient + step) * size, a.abs()) << a << " / " << b;
    }
}

TEST(BigNum, ShowsLargeAmountsWithUnits) {
    const std::pair<const char*, const char*> cases[] = {
        {"1000000000000", "1A"},
        {"1009999999999", "1A"},
        {"1050000000000", "1.05A"},
        {"1500000000000", "1.50A"},
        {"1234567890123", "1.23A"},
        {"12345678901234", "12.34A"},
        {"-123456789012345", "-123.45A"},
        {"1234567890123456", "1.23B"},
        {"1Z", "1Z"},
        {"1AA", "1AA"},
        {"999999", "999999"},
        {"-5", "-5"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(BigNum::toGameStr(value), text);

    // Below that the unit words come from the texts: here each shows its number and its values.
    static std::string shown;
    Lang::setSource([](std::string_view, int id) -> std::string_view {
        return shown = std::to_string(id) + ":%s%s" + (id == 61 || id == 62 ? ",%d" : "");
    });
    EXPECT_EQ(BigNum::toGameStr(1000000), "63:100");
    EXPECT_EQ(BigNum::toGameStr(-100000000), "60:-1");
    EXPECT_EQ(BigNum::toGameStr(101000000), "61:1,1");
    EXPECT_EQ(BigNum::toGameStr(123456789), "62:1,23");
    EXPECT_EQ(BigNum::toGameStr(999999999999), "62:9999,99");
    Lang::setSource(nullptr);
}

}  // namespace
