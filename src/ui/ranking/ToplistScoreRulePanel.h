// How places in the weekly rankings become points.
#pragma once

#include "player/GameDialog.h"

class ToplistScoreRulePanel : public GameDialog {
 public:
    ToplistScoreRulePanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
};
