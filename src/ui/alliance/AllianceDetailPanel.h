// The home of the player's alliance: a frame and a strip of tabs. Each tab is a TabPage of its own.
#pragma once

#include "player/GameDialog.h"

class AllianceDetailPanel : public GameDialog {
    void build() override;
    void opened() override;

    Tabs* tabs_ = nullptr;
    std::vector<TabPage*> pages_;
    int alliedId_ = 0;  // whose things the tabs hold
};
