// What the lottery gives, and when.
#pragma once

#include "ui/main/RulePanel.h"

class LotteryRulePanel : public RulePanel {
 public:
    void open(const PanelArgs&) override { RulePanel::open({.numbers = {10, 11}}); }
};
