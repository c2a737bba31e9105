// How the alliance's store sells.
#pragma once

#include "ui/main/RulePanel.h"

class AllianceShopRulePanel : public RulePanel {
 public:
    AllianceShopRulePanel() : RulePanel({kRule}) {}

 private:
    static constexpr int kRule = 2;
};
