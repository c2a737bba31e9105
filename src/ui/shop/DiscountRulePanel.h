// How discount tickets are bought and used.
#pragma once

#include "ui/main/RulePages.h"

class DiscountRulePanel : public RulePages {
 public:
    DiscountRulePanel() : RulePages({18}) {}
};
