// What the lottery gives, and when.
#pragma once

#include "ui/main/RulePanel.h"

class LotteryRulePanel : public RulePanel {
 public:
    LotteryRulePanel() : RulePanel({10, 11}) {}
};
