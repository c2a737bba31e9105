// Where everybody stands on a platform: the goods in one row, behind the board of their destination.
#pragma once

#include <functional>
#include <vector>

struct PlatformLayout {
    struct Item {
        int destination;
        bool waits;  // not on the train, and let through by the filter
    };
    struct Board {
        int destination;
        float x;
        bool summary;  // counts its goods instead of showing them
    };
    struct Place {
        float x;
        bool shown;
    };
    std::vector<Board> boards;
    std::vector<Place> places;  // one for each item
    float width;

    static constexpr int kMostShown = 41;

    /// `summary` says which destinations only count their goods.
    static PlatformLayout of(const std::vector<Item>& items,
                             const std::function<bool(int destination)>& summary);
};
