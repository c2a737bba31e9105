// Sums of what a server sends: they stop at the ends of their range.
#pragma once

#include <algorithm>
#include <climits>
#include <cstdint>

inline void addAmount(int& amount, int64_t change) {
    amount = static_cast<int>(std::clamp<int64_t>(amount + change, INT_MIN, INT_MAX));
}
