// Before a factory goes up one level.
#pragma once

#include "panel/NaFactoryLvUpPanel.h"
#include "text/NaFactoryLvUpPanel.h"
#include "ui/zone/WorksLvUpPanel.h"

class NaFactoryLvUpPanel : public GameDialogWith<panel::NaFactoryLvUpPanel, WorksLvUpPanel> {
    void open() override { WorksLvUpPanel::open(given().building, given().level); }
    Words words(int capacity, int prosperity, int level) const override {
        namespace text = texts::NaFactoryLvUpPanel;
        return {text::capacity(capacity), text::needsProsperity(prosperity), text::upgrade(),
                text::askUpgrade(), text::levels(level, level + 1)};
    }
};
