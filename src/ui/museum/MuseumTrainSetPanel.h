// Whether a room of the museum shows the slots that are done.
#pragma once

#include "ui/train/OptionsPanel.h"

class MuseumTrainSetPanel : public OptionsPanel {
 public:
    MuseumTrainSetPanel() : OptionsPanel("MuseumTrainSetPanel", 0, {{-7, 1}}) {}
};
