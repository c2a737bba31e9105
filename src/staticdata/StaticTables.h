// The records of the game tables and the containers that hold them, made from tables.def.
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

// One row of a table; tables.def says what its columns hold.
class StaticRow {
 public:
    StaticRow(const StaticCell* cells, const std::string& columns) : cells_(cells), columns_(&columns) {}

    int i(int column) const { return static_cast<int>(l(column)); }
    int64_t l(int column) const { return holds(column, false) ? cells_[column].number : 0; }
    std::string s(int column) const { return view(column); }
    // Valid for good, like the row.
    const char* view(int column) const { return holds(column, true) ? cells_[column].text : ""; }

 private:
    bool holds(int column, bool text) const {
        const auto i = static_cast<size_t>(column);
        return (i < columns_->size() && ((*columns_)[i] == 's') == text) || complain(column);
    }
    static bool complain(int column);  // false

    const StaticCell* cells_;
    const std::string* columns_;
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

#define TABLE(name, ...)                                                      \
    struct Static##name##Bean : StaticRow {                                   \
        explicit Static##name##Bean(const StaticRow& row) : StaticRow(row) {} \
    };
#include "staticdata/tables.def"
#undef TABLE
using StaticActiveRulesBean = StaticActiveRuleBean;

struct StaticTables {
#define TABLE(name, types, holder, ...) holder<Static##name##Bean> name;
#include "staticdata/tables.def"
#undef TABLE
};
