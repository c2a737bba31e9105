#include "scenes/PlatformLayout.h"

#include <algorithm>

PlatformLayout PlatformLayout::of(const std::vector<Item>& items, const std::function<bool(int)>& summary) {
    constexpr float kStart = 111, kBeforeBoard = 55, kStep = 78;
    PlatformLayout row{{}, std::vector<Place>(items.size()), kStart};
    int shown = 0;
    for (const Item& first : items) {
        const int destination = first.destination;
        if (std::ranges::find(row.boards, destination, &Board::destination) != row.boards.end()) continue;
        const Board& board =
            row.boards.emplace_back(destination, row.width + kBeforeBoard, summary(destination));
        row.width = board.x + kStep;
        for (size_t i = 0; i < items.size(); ++i) {
            if (items[i].destination != destination) continue;
            row.places[i] = {row.width, items[i].waits && !board.summary && shown < kMostShown};
            if (!row.places[i].shown) continue;
            row.width += kStep;
            ++shown;
        }
    }
    return row;
}
