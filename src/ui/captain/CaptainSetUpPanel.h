// Which of the working captains are listed.
#pragma once

#include "ui/train/OptionsPanel.h"

class CaptainSetUpPanel : public OptionsPanel {
 public:
    CaptainSetUpPanel() : OptionsPanel("CaptainSetUpPanel", 2, {{-7, 0}, {62, 1}}) {}
};
