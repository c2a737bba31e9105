// The rules of the daily city: a page for each of its kinds.
#pragma once

#include "ui/main/RulePanel.h"

struct DailyNewsRule : RulePanel {
    DailyNewsRule() : RulePanel({8, 9}) {}
};
