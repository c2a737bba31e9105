// The design office: draws drawings of buildings, some each day, and any number during its event.
#pragma once

#include "panel/ZoneBuildingDesignPanel.h"
#include "ui/zone/ZoneDrawPanel.h"

class ZoneBuildingDesignPanel : public GameDialogWith<panel::ZoneBuildingDesignPanel, ZoneDrawPanel> {
 private:
    void build() override;
    void refresh() override;
    bool onEventTab() const { return tabs_->current() == 1; }

    MyButton* design_ = nullptr;
};
