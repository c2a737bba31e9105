// Today's round of the ladder: the player and the opponent side by side.
#pragma once

#include <array>

#include "ui/ladder/LadderPage.h"

class LadderMatchCurRoundPanel : public LadderPage {
    void opened() override { hub().reqOwnLadder(); }
    void build() override;
    void refresh() override;

    struct Side {
        float x;
        std::array<MyLabelTTF*, 3> counts{};  // won, lost, drawn
        MyLabelTTF *name = nullptr, *income = nullptr;
        Node* head = nullptr;
        std::pair<int, int> shown{};  // whose head, in which round
    };
    void build(Side& side);
    void showHead(Side& side, int player);
    static void showFigures(Side& side, const std::array<int, 3>& counts, const BigNum& income);

    Side own_{323}, opponent_{637};
};
