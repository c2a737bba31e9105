// How trains are built of parts.
#pragma once

#include "text/AssembleRulePanel.h"
#include "ui/main/TextPage.h"

class AssembleRulePanel : public TextPage {
 public:
    AssembleRulePanel() : TextPage(texts::AssembleRulePanel::title, texts::AssembleRulePanel::body, 16) {}
};
