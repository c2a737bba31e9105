// What the black market sells, and for how long.
#pragma once

#include "text/BlackMarketRulePanel.h"
#include "ui/main/TextPage.h"

class BlackMarketRulePanel : public TextPage {
 public:
    BlackMarketRulePanel()
        : TextPage(texts::BlackMarketRulePanel::title, texts::BlackMarketRulePanel::body) {}
};
