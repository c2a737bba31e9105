// What the first places of the weekly income ranking earn.
#pragma once

#include "player/GameDialog.h"

class TopListAwardPanel : public GameDialog {
 public:
    TopListAwardPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
};
