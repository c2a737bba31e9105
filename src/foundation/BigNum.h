// Signed decimal number of any size: every amount of gold, income or score. A plain value.
#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <iosfwd>
#include <string>
#include <string_view>
#include <vector>

struct DividedByZeroException {};

class BigNum {
 public:
    static const BigNum ZERO, ONE, TEN;
    static const BigNum MIN_NUM;  // 10^12, the least amount that is shown with a unit letter

    BigNum() = default;
    template <std::integral T>
    BigNum(T value) : negative_(value < T{}) {
        const auto bits = static_cast<uint64_t>(value);
        initMagnitude(negative_ ? -bits : bits);
    }
    BigNum(double value);  // keeps six decimals
    BigNum(const char* text) : BigNum(std::string_view(text)) {}
    // Characters that don't belong to a number are skipped. The game form is "1.5A".
    explicit BigNum(std::string_view text, bool allowGameForm = true);

    static BigNum fromGameStr(std::string_view text);
    static std::string toGameStr(const BigNum& value);  // the short form that players see

    std::string toBigIntStr() const;  // without the fraction: the form on the wire
    std::string toStr() const;        // always with a point: "12.0"
    int64_t toI64() const;            // 0 and a log line when out of range
    double toDouble() const;
    int strLen() const { return static_cast<int>(toBigIntStr().size()); }

    bool isNegative() const { return negative_; }
    void toBigInt();  // drops the fraction
    BigNum abs() const;
    BigNum pow(int n) const;  // 1 for n <= 0
    static BigNum min(const BigNum& a, const BigNum& b) { return a < b ? a : b; }

    BigNum operator-() const;
    BigNum& operator+=(const BigNum& other) { return addSigned(other, other.negative_); }
    BigNum& operator-=(const BigNum& other) { return addSigned(other, !other.negative_); }
    BigNum& operator*=(const BigNum& other);
    BigNum& operator/=(const BigNum& other);  // cut after 16 decimals; throws DividedByZeroException

    friend BigNum operator+(BigNum a, const BigNum& b) { return a += b; }
    friend BigNum operator-(BigNum a, const BigNum& b) { return a -= b; }
    friend BigNum operator*(BigNum a, const BigNum& b) { return a *= b; }
    friend BigNum operator/(BigNum a, const BigNum& b) { return a /= b; }
    friend bool operator==(const BigNum& a, const BigNum& b) = default;
    friend std::strong_ordering operator<=>(const BigNum& a, const BigNum& b);
    friend std::ostream& operator<<(std::ostream& out, const BigNum& value);

 private:
    using Limbs = std::vector<uint32_t>;

    void initMagnitude(uint64_t value);
    void trim();
    int wholeLimbs() const { return static_cast<int>(limbs_.size()) - fraction_; }
    uint32_t limb(int place) const;  // place 0 holds the units, -1 the first nine decimals
    std::strong_ordering compareMagnitude(const BigNum& other) const;
    BigNum& addSigned(const BigNum& other, bool otherNegative);

    // Nine digits each, least significant first. No zero limb at the top of the whole part or at the
    // end of the fraction, and zero is empty and not negative, so equal values have equal members.
    Limbs limbs_;
    int fraction_ = 0;  // how many of them stand behind the point
    bool negative_ = false;
};
