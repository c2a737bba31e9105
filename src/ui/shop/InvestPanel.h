// Investment plans: bought once, they pay as the player's level rises.
#pragma once

#include "player/GameDialog.h"

class InvestPanel : public GameDialog {
    void build() override;
    void refresh() override;

    struct Mark {
        int plan, level;  // from which its reward has been received
        Node* node;
    };
    std::vector<Mark> marks_;
    Tabs* tabs_ = nullptr;
    MyButton* buy_ = nullptr;
};
