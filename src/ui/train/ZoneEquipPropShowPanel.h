// One piece of a train's zone equipment: what it does, and what its next level costs.
#pragma once

#include "panel/ZoneEquipPropShowPanel.h"
#include "text/ZoneEquipPropShowPanel.h"
#include "ui/train/ZoneSheet.h"

class ZoneEquipPropShowPanel : public GameDialogWith<panel::ZoneEquipPropShowPanel, ZoneSheet> {
 public:
    ZoneEquipPropShowPanel() : GameDialogWith(texts::ZoneEquipPropShowPanel::upgrade) {}

 private:
    void refresh() override;
    void act() override;
};
