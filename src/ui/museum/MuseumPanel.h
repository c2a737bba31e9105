// The train museum: its rooms, and the rooms of the achievements.
#pragma once

#include "player/GameDialog.h"

class MuseumPanel : public GameDialog {
    void build() override;
};
