// How discount tickets are bought and used.
#pragma once

#include "ui/main/RulePanel.h"

class DiscountRulePanel : public RulePanel {
 public:
    DiscountRulePanel() : RulePanel({18}) {}
};
