// How a room of the museum is filled.
#pragma once

#include "text/MuseumRulePanel.h"
#include "ui/main/TextPage.h"

class MuseumRulePanel : public TextPage {
 public:
    MuseumRulePanel() : TextPage(texts::MuseumRulePanel::title, texts::MuseumRulePanel::body) {}
};
