// The offer to rise one class of the ladder for tokens.
#pragma once

#include "player/GameDialog.h"

class LadderClassUpgradePanel : public GameDialog {
 public:
    LadderClassUpgradePanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;

    MyLabelTTF *price_ = nullptr, *nextClass_ = nullptr;
};
