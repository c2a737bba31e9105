// Which of the working captains are listed.
#pragma once

#include "panel/CaptainSetUpPanel.h"
#include "text/CaptainSetUpPanel.h"
#include "ui/train/OptionsPanel.h"

class CaptainSetUpPanel : public GameDialogWith<panel::CaptainSetUpPanel, OptionsPanel> {
 public:
    CaptainSetUpPanel()
        : GameDialogWith(texts::CaptainSetUpPanel::title, {{-7, texts::CaptainSetUpPanel::withoutTrain},
                                                           {62, texts::CaptainSetUpPanel::onTrain}}) {}
    void open() override { OptionsPanel::open(given().on, given().changed); }
};
