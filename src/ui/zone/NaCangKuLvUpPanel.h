// Before a warehouse goes up one level.
#pragma once

#include "panel/NaCangKuLvUpPanel.h"
#include "text/NaCangKuLvUpPanel.h"
#include "ui/zone/WorksLvUpPanel.h"

class NaCangKuLvUpPanel : public GameDialogWith<panel::NaCangKuLvUpPanel, WorksLvUpPanel> {
    void open() override { WorksLvUpPanel::open(given().building, given().level); }
    Words words(int capacity, int prosperity, int level) const override {
        namespace text = texts::NaCangKuLvUpPanel;
        return {text::capacity(capacity), text::needsProsperity(prosperity), text::upgrade(),
                text::askUpgrade(), text::levels(level, level + 1)};
    }
};
