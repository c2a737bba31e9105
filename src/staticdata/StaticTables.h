// The records of the game tables and the containers that hold them, made from tables.txt.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "staticdata/KeyVector.h"

union StaticCell {
    int64_t number;
    const char* text;
};

// One row of a table; tables.txt says what its columns hold.
class StaticRow {
 public:
    StaticRow() = default;
    StaticRow(const StaticCell* cells, const std::string& columns) : cells_(cells), columns_(&columns) {}

    int i(int column) const { return static_cast<int>(l(column)); }
    int64_t l(int column) const { return holds(column, false) ? cells_[column].number : 0; }
    std::string s(int column) const { return view(column); }
    // Valid for good, like the row.
    const char* view(int column) const { return holds(column, true) ? cells_[column].text : ""; }

 private:
    bool holds(int column, bool text) const {
        const auto i = static_cast<size_t>(column);
        return (columns_ && i < columns_->size() && ((*columns_)[i] == 's') == text) || complain(column);
    }
    static bool complain(int column);  // false

    const StaticCell* cells_ = nullptr;
    const std::string* columns_ = nullptr;
};

template <class T>
using RowList = std::vector<T*>;
template <class T>
using RowMap = std::map<int, T*>;
template <class T>
using TextMap = std::map<std::string, T*>;
template <class T>
using Groups = std::map<int64_t, RowList<T>>;
template <class T>
using KeyGroups = std::map<int, KeyVector<T>>;
template <class T>
using FourLists = std::array<RowList<T>, 4>;

#include "staticdata/Records.h"
using StaticActiveRulesBean = StaticActiveRuleBean;

// For reading a row that may be missing: then its columns are 0 or empty.
template <class Row>
const Row& orEmpty(const Row* row) {
    static const Row none{};
    return row ? *row : none;
}

struct StaticTables {
#include "staticdata/Holders.inc"
};
