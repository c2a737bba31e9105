// What a saved route is good for, and when a train can go along it.
#pragma once

#include "ui/main/TextPage.h"

class WayPointRulePanel : public TextPage {
 public:
    WayPointRulePanel() : TextPage("WayPointRulePanel") {}
};
