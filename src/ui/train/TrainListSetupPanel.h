// Which trains the train list shows, and whether by power.
#pragma once

#include "panel/TrainListSetupPanel.h"
#include "text/TrainListSetupPanel.h"
#include "ui/train/OptionsPanel.h"

class TrainListSetupPanel : public GameDialogWith<panel::TrainListSetupPanel, OptionsPanel> {
 public:
    TrainListSetupPanel()
        : GameDialogWith(texts::TrainListSetupPanel::title,
                         {{62, texts::TrainListSetupPanel::standing},
                          {-7, texts::TrainListSetupPanel::running},
                          {-76, texts::TrainListSetupPanel::sortByPower}}) {}
    void open() override { OptionsPanel::open(given().on, given().changed); }
};
