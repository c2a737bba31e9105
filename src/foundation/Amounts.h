// Sums of what a server sends: they stop at the ends of their range.
#pragma once

#include <algorithm>
#include <climits>
#include <cstdint>
#include <limits>

inline void addAmount(int& amount, int64_t change) {
    amount = static_cast<int>(std::clamp<int64_t>(amount + change, INT_MIN, INT_MAX));
}

/// Of a number that travels as a double.
template <class Whole>
Whole wholePart(double number) {
    using Range = std::numeric_limits<Whole>;
    if (number >= static_cast<double>(Range::max())) return Range::max();
    return number > static_cast<double>(Range::min()) ? static_cast<Whole>(number) : Range::min();
}
