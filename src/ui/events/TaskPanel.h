// The task event: the rankings of players and alliances, and its three shops.
#pragma once

#include "player/GameDialog.h"

class TaskPanel : public GameDialog {
    void build() override;
    void opened() override;
    void refresh() override;

    Tabs* tabs_ = nullptr;
};
