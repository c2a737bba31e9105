// Which trains the train list shows, and whether by power.
#pragma once

#include "text/TrainListSetupPanel.h"
#include "ui/train/OptionsPanel.h"

class TrainListSetupPanel : public OptionsPanel {
 public:
    TrainListSetupPanel()
        : OptionsPanel(texts::TrainListSetupPanel::title, {{62, texts::TrainListSetupPanel::standing},
                                                           {-7, texts::TrainListSetupPanel::running},
                                                           {-76, texts::TrainListSetupPanel::sortByPower}}) {}
};
