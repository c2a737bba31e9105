// What a building needs before it is made from its drawing; from here it goes into the player's hand.
#pragma once

#include "ui/zone/CostSheet.h"

class ZoneBuildingCreatePanel : public CostSheet {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    void OnClickOK();

    int building_ = 0;
    CGNaBuildDrawingCheckRes check_;
};
