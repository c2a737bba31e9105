// The player's own fight group: its record and members, its rounds, and the shop.
#pragma once

#include "player/GameDialog.h"

class FightGroupPanel : public GameDialog {
 public:
    FightGroupPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void opened() override { tabs_->choose(tabs_->current()); }

    Tabs* tabs_ = nullptr;
};
