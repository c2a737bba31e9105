// What an alliance costs in tokens, by its number of members; 0 where there is no such size.
#pragma once

#include "staticdata/StaticMgr.h"

namespace allianceFee {

inline constexpr int kStep = 10, kSizes = 10;  // alliances come in steps of ten members, up to a hundred
inline constexpr int kFirstCreate = 14, kFirstManage = 24, kFirstImprove = 34;  // commodities

inline constexpr int kCrystalsToHandOver = 2000;  // to have, not to pay

inline int ofSize(int first, int members) {
    const int size = members / kStep;
    return size >= 1 && size <= kSizes ? orEmpty(StaticMgr::GetCommodity(first + size - 1)).price : 0;
}
inline int create(int members) { return ofSize(kFirstCreate, members); }
inline int manage(int members) { return ofSize(kFirstManage, members); }

inline int improve(int members, int newMembers) {
    const int from = members / kStep, to = newMembers / kStep;
    if (from < 1 || to <= from || to > kSizes) return 0;
    // The commodities count through all pairs: 10 to 20, 10 to 30, ..., 20 to 30, ...
    const int before = (from - 1) * (2 * kSizes - from) / 2;
    return orEmpty(StaticMgr::GetCommodity(kFirstImprove + before + to - from - 1)).price;
}

}  // namespace allianceFee
