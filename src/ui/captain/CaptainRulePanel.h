// What captains do and cost.
#pragma once

#include "player/GameDialog.h"

class CaptainRulePanel : public GameDialog {
    void build() override;
};
