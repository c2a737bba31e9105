// Which of the working captains are listed.
#pragma once

#include "text/CaptainSetUpPanel.h"
#include "ui/train/OptionsPanel.h"

class CaptainSetUpPanel : public OptionsPanel {
 public:
    CaptainSetUpPanel()
        : OptionsPanel(texts::CaptainSetUpPanel::title, {{-7, texts::CaptainSetUpPanel::withoutTrain},
                                                         {62, texts::CaptainSetUpPanel::onTrain}}) {}
};
