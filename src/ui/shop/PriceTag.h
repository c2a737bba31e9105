// The price beside the button that buys a commodity for gems.
#pragma once

#include "player/GamePlayer.h"
#include "text/BuyGoldPanel.h"
#include "widgets/Board.h"

inline MyLabelTTF* priceTag(Board& on, Vec2 at, int commodity) {
    const int64_t price =
        hub().getThirdBuyPrice(commodity, orEmpty(StaticMgr::GetCommodity(commodity)).price);
    return on.label(at, texts::BuyGoldPanel::priceTag(price), {.size = 22, .font = FN_HAIBAO, .fit = 190});
}
