// What the lottery gives, and when.
#pragma once

#include "ui/main/RulePages.h"

class LotteryRulePanel : public RulePages {
 public:
    LotteryRulePanel() : RulePages({10, 11}) {}
};
