// How trains are built of parts.
#pragma once

#include "ui/main/TextPage.h"

class AssembleRulePanel : public TextPage {
 public:
    AssembleRulePanel() : TextPage("AssembleRulePanel", 16) {}
};
