// The rules of one tab of the alliance's task. Opened with that tab.
#pragma once

#include "ui/main/RulePanel.h"

class AllianceTaskRulePanel : public RulePanel {
 public:
    void open(const PanelArgs& args) override {
        constexpr int kFirstRule = 13, kTabs = 5;
        const int64_t tab = args[0] >= 0 && args[0] < kTabs ? args[0] : 0;
        titleRule_ = kFirstRule;
        RulePanel::open({.numbers = {kFirstRule + tab}, .record = {}});
    }
};
