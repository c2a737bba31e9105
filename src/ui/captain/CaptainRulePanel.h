// What captains do and cost.
#pragma once

#include "text/CaptainRulePanel.h"
#include "ui/main/TextPage.h"

class CaptainRulePanel : public TextPage {
 public:
    CaptainRulePanel() : TextPage(texts::CaptainRulePanel::title, texts::CaptainRulePanel::body) {}
};
