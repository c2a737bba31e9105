// Whether a room of the museum shows the slots that are done.
#pragma once

#include "text/MuseumTrainSetPanel.h"
#include "ui/train/OptionsPanel.h"

class MuseumTrainSetPanel : public OptionsPanel {
 public:
    MuseumTrainSetPanel()
        : OptionsPanel(texts::MuseumTrainSetPanel::title, {{-7, texts::MuseumTrainSetPanel::hideFinished}}) {}
};
