// The rules of one tab of the alliance's task.
#pragma once

#include "panel/AllianceTaskRulePanel.h"
#include "ui/main/RulePages.h"

class AllianceTaskRulePanel : public GameDialogWith<panel::AllianceTaskRulePanel, RulePages> {
    void open() override {
        constexpr int kFirstRule = 13, kTabs = 5;
        const int tab = given().tab >= 0 && given().tab < kTabs ? given().tab : 0;
        titleRule_ = kFirstRule;
        rules_ = {kFirstRule + tab};
        RulePages::open();
    }
};
