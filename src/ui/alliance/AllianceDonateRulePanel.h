// What donations bring.
#pragma once

#include "ui/main/RulePages.h"

class AllianceDonateRulePanel : public RulePages {
 public:
    AllianceDonateRulePanel() : RulePages({kRule}) {}

 private:
    static constexpr int kRule = 3;
};
