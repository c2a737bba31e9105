// The rules of the task event.
#pragma once

#include "ui/main/RulePages.h"

struct TaskRulePanel : RulePages {
    TaskRulePanel() : RulePages({4}) {}
};
