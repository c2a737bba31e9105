// What captains do and cost.
#pragma once

#include "ui/main/TextPage.h"

class CaptainRulePanel : public TextPage {
 public:
    CaptainRulePanel() : TextPage("CaptainRulePanel") {}
};
