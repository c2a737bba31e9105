// How the alliance's store sells.
#pragma once

#include "ui/main/RulePages.h"

class AllianceShopRulePanel : public RulePages {
 public:
    AllianceShopRulePanel() : RulePages({kRule}) {}

 private:
    static constexpr int kRule = 2;
};
