#include "foundation/BigNum.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <ostream>

#include "base/Log.h"
#include "foundation/Func.h"

namespace {

constexpr uint64_t kBase = 1'000'000'000;
constexpr int kLimbDigits = 9;
// A text from outside may be as long as its sender likes; no amount in the game comes near this.
constexpr size_t kMaxTextLength = 1024;
constexpr int kUnits = 101;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isLetter(char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

// Unit 1 is "A" (10^12), 26 "Z", 27 "AA", 100 "CV"; three more zeros each.
std::string unitText(int unit) {
    if (unit == 0) return "0";
    if (unit <= 26) return {static_cast<char>('A' + unit - 1)};
    return {static_cast<char>('A' + (unit - 27) / 26), static_cast<char>('A' + (unit - 27) % 26)};
}

int unitIndex(std::string_view text) {
    int unit = 0;
    if (text.size() == 1) unit = text[0] - 'A' + 1;
    if (text.size() == 2) unit = 27 + (text[0] - 'A') * 26 + (text[1] - 'A');
    return unit < kUnits ? unit : 0;
}

uint32_t readLimb(std::string_view digits) {
    uint32_t value = 0;
    for (char c : digits) value = value * 10 + static_cast<uint32_t>(c - '0');
    return value;
}

void writeLimb(std::string& out, uint32_t limb) {
    std::array<char, kLimbDigits> digits;
    for (auto c = digits.rbegin(); c != digits.rend(); ++c, limb /= 10)
        *c = static_cast<char>('0' + limb % 10);
    out.append(digits.data(), digits.size());
}

void scale(std::vector<uint32_t>& limbs, uint64_t factor) {
    uint64_t carry = 0;
    for (uint32_t& limb : limbs) {
        carry += limb * factor;
        limb = static_cast<uint32_t>(carry % kBase);
        carry /= kBase;
    }
    limbs.push_back(static_cast<uint32_t>(carry));
}

// Whole part of a / b, limb by limb: each is estimated from the leading limbs and put right after.
std::vector<uint32_t> divide(std::vector<uint32_t> a, std::vector<uint32_t> b) {
    while (b.back() == 0) b.pop_back();
    const size_t n = b.size();
    if (a.size() < n) return {};
    const uint64_t factor = kBase / (b.back() + 1);  // a large leading limb keeps the estimate close
    scale(a, factor);
    scale(b, factor);
    b.pop_back();

    std::vector<uint32_t> quotient(a.size() - n);
    for (size_t j = quotient.size(); j-- > 0;) {
        const uint64_t lead = a[j + n] * kBase + a[j + n - 1];
        uint64_t digit = lead / b[n - 1];
        uint64_t rest = lead % b[n - 1];
        while (n > 1 && rest < kBase && (digit >= kBase || digit * b[n - 2] > rest * kBase + a[j + n - 2])) {
            --digit;
            rest += b[n - 1];
        }
        int64_t carry = 0;
        for (size_t i = 0; i <= n; ++i) {
            carry += a[j + i] - (i < n ? static_cast<int64_t>(digit * b[i]) : 0);
            int64_t limb = carry % static_cast<int64_t>(kBase);
            carry /= static_cast<int64_t>(kBase);
            if (limb < 0) {
                limb += kBase;
                --carry;
            }
            a[j + i] = static_cast<uint32_t>(limb);
        }
        if (carry < 0) {  // the estimate was one too high
            --digit;
            uint64_t sum = 0;
            for (size_t i = 0; i <= n; ++i) {
                sum += uint64_t{a[j + i]} + (i < n ? b[i] : 0);
                a[j + i] = static_cast<uint32_t>(sum % kBase);
                sum /= kBase;
            }
        }
        quotient[j] = static_cast<uint32_t>(digit);
    }
    return quotient;
}

}  // namespace

const BigNum BigNum::ZERO;
const BigNum BigNum::ONE(1);
const BigNum BigNum::TEN(10);
const BigNum BigNum::MIN_NUM(1'000'000'000'000);

BigNum::BigNum(double value) {
    std::array<char, 400> text;  // the largest double has 309 digits before the point
    const int length = std::snprintf(text.data(), text.size(), "%f", value);
    *this = BigNum(std::string_view(text.data(), static_cast<size_t>(length)), false);
}

BigNum::BigNum(std::string_view text, bool allowGameForm) {
    text = text.substr(0, kMaxTextLength);
    if (allowGameForm && std::ranges::any_of(text, isLetter)) {
        *this = fromGameStr(text);
        return;
    }
    negative_ = text.starts_with('-');
    std::string whole, decimals;
    bool behindPoint = false;
    for (char c : text) {
        if (c == '.') behindPoint = true;
        if (isDigit(c)) (behindPoint ? decimals : whole) += c;
    }
    decimals.resize((decimals.size() + kLimbDigits - 1) / kLimbDigits * kLimbDigits, '0');
    fraction_ = static_cast<int>(decimals.size()) / kLimbDigits;
    whole += decimals;
    limbs_.reserve(whole.size() / kLimbDigits + 1);
    for (size_t end = whole.size(); end > 0;) {
        const size_t begin = end > kLimbDigits ? end - kLimbDigits : 0;
        limbs_.push_back(readLimb(std::string_view(whole).substr(begin, end - begin)));
        end = begin;
    }
    trim();
}

void BigNum::initMagnitude(uint64_t value) {
    for (; value; value /= kBase) limbs_.push_back(static_cast<uint32_t>(value % kBase));
}

void BigNum::trim() {
    const auto last =
        std::find_if(limbs_.begin(), limbs_.begin() + fraction_, [](uint32_t limb) { return limb; });
    fraction_ -= static_cast<int>(last - limbs_.begin());
    limbs_.erase(limbs_.begin(), last);
    while (wholeLimbs() > 0 && limbs_.back() == 0) limbs_.pop_back();
    if (limbs_.empty()) negative_ = false;
}

uint32_t BigNum::limb(int place) const {
    // Below the fraction the index wraps round, and is out of range as well.
    const auto i = static_cast<size_t>(place + fraction_);
    return i < limbs_.size() ? limbs_[i] : 0;
}

std::strong_ordering BigNum::compareMagnitude(const BigNum& other) const {
    if (wholeLimbs() != other.wholeLimbs()) return wholeLimbs() <=> other.wholeLimbs();
    for (int place = wholeLimbs() - 1; place >= -std::max(fraction_, other.fraction_); --place)
        if (limb(place) != other.limb(place)) return limb(place) <=> other.limb(place);
    return std::strong_ordering::equal;
}

std::strong_ordering operator<=>(const BigNum& a, const BigNum& b) {
    if (a.negative_ != b.negative_) return b.negative_ <=> a.negative_;
    return a.negative_ ? b.compareMagnitude(a) : a.compareMagnitude(b);
}

BigNum& BigNum::addSigned(const BigNum& other, bool otherNegative) {
    if (other.limbs_.empty()) return *this;
    const bool subtract = negative_ != otherNegative;
    const bool swapped = subtract && compareMagnitude(other) < 0;
    const BigNum& large = swapped ? other : *this;
    const BigNum& small = swapped ? *this : other;

    BigNum sum;
    sum.fraction_ = std::max(fraction_, other.fraction_);
    sum.negative_ = swapped ? otherNegative : negative_;
    const int top = std::max(wholeLimbs(), other.wholeLimbs());
    sum.limbs_.reserve(static_cast<size_t>(sum.fraction_ + top + 1));
    int64_t carry = 0;
    for (int place = -sum.fraction_; place <= top; ++place) {
        carry += large.limb(place);
        carry += subtract ? -int64_t{small.limb(place)} : int64_t{small.limb(place)};
        const int64_t borrow = carry < 0;
        carry += borrow * static_cast<int64_t>(kBase);
        sum.limbs_.push_back(static_cast<uint32_t>(carry % static_cast<int64_t>(kBase)));
        carry = carry / static_cast<int64_t>(kBase) - borrow;
    }
    sum.trim();
    return *this = std::move(sum);
}

BigNum& BigNum::operator*=(const BigNum& other) {
    BigNum product;
    product.limbs_.resize(limbs_.size() + other.limbs_.size());
    product.fraction_ = fraction_ + other.fraction_;
    product.negative_ = negative_ != other.negative_;
    for (size_t i = 0; i < limbs_.size(); ++i) {
        uint64_t carry = 0;
        for (size_t j = 0; j <= other.limbs_.size(); ++j) {
            uint32_t& place = product.limbs_[i + j];
            carry += place + uint64_t{limbs_[i]} * (j < other.limbs_.size() ? other.limbs_[j] : 0);
            place = static_cast<uint32_t>(carry % kBase);
            carry /= kBase;
        }
    }
    product.trim();
    return *this = std::move(product);
}

BigNum& BigNum::operator/=(const BigNum& other) {
    if (other.limbs_.empty()) throw DividedByZeroException();
    // Two limbs of decimals are 18 digits, of which 16 count.
    Limbs a = limbs_, b = other.limbs_;
    const int shift = 2 + other.fraction_ - fraction_;
    Limbs& shorter = shift > 0 ? a : b;
    shorter.insert(shorter.begin(), static_cast<size_t>(std::abs(shift)), 0);

    limbs_ = divide(std::move(a), std::move(b));
    if (limbs_.size() < 2) limbs_.resize(2);
    limbs_[0] -= limbs_[0] % 100;
    fraction_ = 2;
    negative_ = negative_ != other.negative_;
    trim();
    return *this;
}

BigNum BigNum::operator-() const {
    BigNum result = *this;
    result.negative_ = !negative_ && !limbs_.empty();
    return result;
}

BigNum BigNum::abs() const { return negative_ ? -*this : *this; }

BigNum BigNum::pow(int n) const {
    BigNum result = ONE;
    while (n-- > 0) result *= *this;
    return result;
}

void BigNum::toBigInt() {
    limbs_.erase(limbs_.begin(), limbs_.begin() + fraction_);
    fraction_ = 0;
    trim();
}

std::string BigNum::toBigIntStr() const {
    std::string out;
    out.reserve(limbs_.size() * kLimbDigits + 1);
    for (int place = wholeLimbs() - 1; place >= 0; --place) writeLimb(out, limb(place));
    out.erase(0, std::min(out.find_first_not_of('0'), out.size()));
    if (out.empty()) out = "0";
    if (negative_) out.insert(out.begin(), '-');
    return out;
}

std::string BigNum::toStr() const {
    std::string out = toBigIntStr() + '.';
    for (int place = -1; place >= -fraction_; --place) writeLimb(out, limb(place));
    if (fraction_ == 0) out += '0';
    else out.erase(out.find_last_not_of('0') + 1);
    return out;
}

std::ostream& operator<<(std::ostream& out, const BigNum& value) { return out << value.toStr(); }

int64_t BigNum::toI64() const {
    const std::string text = toBigIntStr();
    int64_t value = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc()) return value;
    log("BigNum: " + text + " does not fit into 64 bits");
    return 0;
}

double BigNum::toDouble() const { return std::strtod(toStr().c_str(), nullptr); }

std::string BigNum::toGameStr(const BigNum& value) {
    if (value.abs() < MIN_NUM) return Func::formatToE(value.toI64());
    const std::string digits = value.abs().toBigIntStr();
    const int length = static_cast<int>(digits.size());
    const int unit = (length - 12 + 2) / 3;
    const size_t lead = static_cast<size_t>(length - 3 * unit - 9);
    std::string out = (value.negative_ ? "-" : "") + digits.substr(0, lead);
    if (digits.compare(lead, 2, "00") != 0) out += '.' + digits.substr(lead, 2);
    return out + unitText(unit % kUnits);
}

BigNum BigNum::fromGameStr(std::string_view text) {
    std::string number, unit;
    for (char c : text) {
        if (isDigit(c) || c == '-' || c == '.') number += c;
        if (isLetter(c)) unit += static_cast<char>(c & ~0x20);
    }
    BigNum value(number, false);
    if (const int i = unitIndex(unit))
        value *= BigNum("1" + std::string(static_cast<size_t>(12 + std::min(3 * i - 3, 150)), '0'), false);
    return value;
}
