// The records of the game tables and the containers that hold them, made from tables.def.
#pragma once

#include <rapidjson/fwd.h>

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "staticdata/KeyVector.h"

// One row of a table; tables.def says what its columns hold.
class StaticRow {
public:
    explicit StaticRow(const rapidjson::Value& cells) : cells_(&cells) {}

    int i(int column) const { return static_cast<int>(l(column)); }
    int64_t l(int column) const;
    std::string s(int column) const { return std::string(view(column)); }
    std::string_view view(int column) const;  // valid for good, like the row

private:
    const rapidjson::Value* cells_;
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

#define TABLE(name, ...)                  \
    struct Static##name##Bean : StaticRow { \
        using StaticRow::StaticRow;       \
    };
#include "staticdata/tables.def"
#undef TABLE
using StaticActiveRulesBean = StaticActiveRuleBean;

struct StaticTables {
#define TABLE(name, types, holder, ...) holder<Static##name##Bean> name;
#include "staticdata/tables.def"
#undef TABLE
};
