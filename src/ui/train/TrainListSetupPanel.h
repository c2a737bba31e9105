// Which trains the train list shows, and whether by power.
#pragma once

#include "ui/train/OptionsPanel.h"

class TrainListSetupPanel : public OptionsPanel {
 public:
    TrainListSetupPanel() : OptionsPanel("TrainListSetupPanel", 3, {{62, 1}, {-7, 0}, {-76, 2}}) {}
};
