// The design office: draws drawings of buildings, some each day, and any number during its event.
#pragma once

#include "ui/zone/ZoneDrawPanel.h"

class ZoneBuildingDesignPanel : public ZoneDrawPanel {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    bool onEventTab() const { return tabs_->current() == 1; }

    CGNaBuildingDesignUIRes office_;
    MyButton* design_ = nullptr;
};
