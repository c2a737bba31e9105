// Lists of records that count something: a key, and its `Num`.
#pragma once

#include <algorithm>
#include <vector>

/// 0 for what isn't listed.
template <class Count>
int countIn(const std::vector<Count>& counts, int Count::* key, int wanted) {
    const auto count = std::ranges::find(counts, wanted, key);
    return count == counts.end() ? 0 : count->Num;
}

/// To read and to raise: what isn't listed is from now on.
template <class Count>
int& countOf(std::vector<Count>& counts, int Count::* key, int wanted, int Count::* number = &Count::Num) {
    const auto count = std::ranges::find(counts, wanted, key);
    if (count != counts.end()) return (*count).*number;
    counts.emplace_back().*key = wanted;
    return counts.back().*number;
}
