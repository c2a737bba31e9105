// How a room of the museum is filled.
#pragma once

#include "ui/main/TextPage.h"

class MuseumRulePanel : public TextPage {
 public:
    MuseumRulePanel() : TextPage("MuseumRulePanel") {}
};
