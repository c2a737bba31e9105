// The rules of the task event.
#pragma once

#include "ui/main/RulePanel.h"

struct TaskRulePanel : RulePanel {
    TaskRulePanel() : RulePanel({4}) {}
};
