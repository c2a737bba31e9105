// The celebration's two shops: goods that a round's score and the ladder class unlock, and goods for the
// player's own score and as much gold.
#pragma once

#include "player/GameDialog.h"

class WorldCelebrationPanel : public GameDialog {
    void build() override;
    void opened() override;

    Tabs* tabs_ = nullptr;
};
