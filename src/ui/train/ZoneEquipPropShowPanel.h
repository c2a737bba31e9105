// One piece of a train's zone equipment: what it does, and what its next level costs.
#pragma once

#include "text/ZoneEquipPropShowPanel.h"
#include "ui/train/ZoneSheet.h"

class ZoneEquipPropShowPanel : public ZoneSheet {
 public:
    ZoneEquipPropShowPanel() : ZoneSheet(texts::ZoneEquipPropShowPanel::upgrade) {}
    void open(const PanelArgs& args) override;

 private:
    void refresh() override;
    void act() override;

    int64_t equip_ = 0;
};
