// Whether a room of the museum shows the slots that are done.
#pragma once

#include "panel/MuseumTrainSetPanel.h"
#include "text/MuseumTrainSetPanel.h"
#include "ui/train/OptionsPanel.h"

class MuseumTrainSetPanel : public GameDialogWith<panel::MuseumTrainSetPanel, OptionsPanel> {
 public:
    MuseumTrainSetPanel()
        : GameDialogWith(texts::MuseumTrainSetPanel::title,
                         {{-7, texts::MuseumTrainSetPanel::hideFinished}}) {}
    void open() override { OptionsPanel::open(given().on, given().changed); }
};
