// What a saved route is good for, and when a train can go along it.
#pragma once

#include "text/WayPointRulePanel.h"
#include "ui/main/TextPage.h"

class WayPointRulePanel : public TextPage {
 public:
    WayPointRulePanel() : TextPage(texts::WayPointRulePanel::title, texts::WayPointRulePanel::body) {}
};
