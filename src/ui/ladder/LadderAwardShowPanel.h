// What each class of the ladder earns.
#pragma once

#include "player/GameDialog.h"

class LadderAwardShowPanel : public GameDialog {
 public:
    LadderAwardShowPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
};
