// What the gift shops have in common: four cards at a time, and how many of each goods were bought.
#pragma once

#include <map>

#include "ui/welfare/GiftCard.h"

using BoughtCounts = std::map<int, int>;  // by goods

/// The goods of shops that change by rounds have the round in their id.
inline int roundOfGoods(int id) { return id / 1000; }

template <class List>
BoughtCounts counted(const List& list) {
    BoughtCounts counts;
    for (const auto& one : list) counts[one.GoodsId] = one.Num;
    return counts;
}

inline MyPageList<Gift>* giftShelf(Board& on) {
    auto* sheet = on.put(make<Popup>("shuxing.png"), {}, 50);
    return on.pagedList(
        {480, 292}, 2, 2, {268, 147}, [sheet] { return make<GiftCard>(sheet); },
        {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 119}, .drawEmptyCells = true});
}
