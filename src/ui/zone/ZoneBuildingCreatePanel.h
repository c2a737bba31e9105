// What a building needs before it is made from its drawing; from here it goes into the player's hand.
#pragma once

#include "panel/ZoneBuildingCreatePanel.h"
#include "ui/zone/CostSheet.h"

class ZoneBuildingCreatePanel : public GameDialogWith<panel::ZoneBuildingCreatePanel, CostSheet> {
 private:
    void build() override;
    void refresh() override;
    void OnClickOK();
};
