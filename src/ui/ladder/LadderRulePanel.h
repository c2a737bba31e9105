// The rules of the ladder, with a button to sign up.
#pragma once

#include "player/GameDialog.h"

class LadderRulePanel : public GameDialog {
 public:
    LadderRulePanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
};
