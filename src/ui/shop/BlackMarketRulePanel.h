// What the black market sells, and for how long.
#pragma once

#include "ui/main/TextPage.h"

class BlackMarketRulePanel : public TextPage {
 public:
    BlackMarketRulePanel() : TextPage("BlackMarketRulePanel") {}
};
