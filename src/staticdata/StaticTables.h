// The records of the game tables and the containers that hold them, made from tables.txt.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "staticdata/KeyVector.h"
#include "staticdata/Records.h"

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
