// Who stands where, and which part of a list a page shows: for every ranking and paged list of the rules.
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

/// The highest figure first; of equal ones, who stood earlier in the list. A row's rank is its index + 1.
/// `figure` is a member or a function of a row.
template <class Row, class Figure>
std::vector<Row> ranked(std::vector<Row> rows, Figure figure) {
    std::ranges::stable_sort(
        rows, [&](const Row& a, const Row& b) { return std::invoke(figure, b) < std::invoke(figure, a); });
    return rows;
}

/// The rank of the row whose `key` is `wanted`; 0 when there is none.
template <class Row, class Key, class Value>
int rankOf(const std::vector<Row>& rows, Key key, const Value& wanted) {
    const auto found = std::ranges::find(rows, wanted, key);
    return found == rows.end() ? 0 : static_cast<int>(found - rows.begin()) + 1;
}

/// One page of a list, counted from 1. In place of one that is gone it is the last one.
///
///     const Page page(rows.size(), request.Page, 6);
///     for (int rank : page.ranks()) reply.List.push_back({.Rank = rank, .Score = rows[rank - 1].score});
struct Page {
    Page(size_t rows, int64_t wanted, int perPage)
        : count(static_cast<int>(std::max<size_t>(1, (rows + perPage - 1) / perPage))),
          number(static_cast<int>(std::clamp<int64_t>(wanted, 1, count))),
          begin((number - 1) * perPage),
          end(std::min(begin + perPage, static_cast<int>(rows))) {}

    int count;       // of all pages; an empty list has one
    int number;      // of this one, for the replies that say it
    int begin, end;  // indexes of the list

    std::vector<int> ranks() const {
        std::vector<int> all;
        for (int index = begin; index < end; ++index) all.push_back(index + 1);
        return all;
    }
    template <class Row>
    std::vector<Row> cut(const std::vector<Row>& rows) const {
        return {rows.begin() + begin, rows.begin() + end};
    }
};
