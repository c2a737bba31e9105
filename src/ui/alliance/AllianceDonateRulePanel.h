// What donations bring.
#pragma once

#include "ui/main/RulePanel.h"

class AllianceDonateRulePanel : public RulePanel {
 public:
    AllianceDonateRulePanel() : RulePanel({kRule}) {}

 private:
    static constexpr int kRule = 3;
};
