// The four cards that every shop of the black market shows its goods on.
#pragma once

#include "ui/shop/GoodsCard.h"

inline MyPageList<Offer>* blackMarketList(Board& on, const GoodsCard::Words& words,
                                          bool drawEmptyCards = true) {
    auto* sheet = on.put(make<Popup>("shuxing.png"), {}, 50);
    return on.pagedList({480, 305}, 2, 2, {268, 147}, [=] { return make<GoodsCard>(words, sheet); },
                        {.previous = {181, 291.5f},
                         .next = {780, 291.5f},
                         .counter = {480, 139},
                         .digits = 3,
                         .drawEmptyCells = drawEmptyCards});
}
