// Before a factory goes up one level.
#pragma once

#include "text/NaFactoryLvUpPanel.h"
#include "ui/zone/WorksLvUpPanel.h"

class NaFactoryLvUpPanel : public WorksLvUpPanel {
    Words words(int capacity, int prosperity, int level) const override {
        namespace text = texts::NaFactoryLvUpPanel;
        return {text::capacity(capacity), text::needsProsperity(prosperity), text::upgrade(),
                text::askUpgrade(), text::levels(level, level + 1)};
    }
};
