// The rules of the daily city: a page for each of its kinds.
#pragma once

#include "ui/main/RulePages.h"

struct DailyNewsRule : RulePages {
    DailyNewsRule() : RulePages({8, 9}) {}
};
