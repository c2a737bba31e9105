// The three boards of ranking points, each with its tables of awards to choose from.
#pragma once

#include "player/GameDialog.h"

class ToplistScoreAwardSelectPanel : public GameDialog {
 public:
    ToplistScoreAwardSelectPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
};
