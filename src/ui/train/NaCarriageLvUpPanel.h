// What a train needs for one more carriage for the zone's cargo.
#pragma once

#include "ui/train/ZoneSheet.h"

class NaCarriageLvUpPanel : public ZoneSheet {
 public:
    NaCarriageLvUpPanel() : ZoneSheet("NaCarriageLvUpPanel", 7) {}
    void open(const PanelArgs& args) override;

 private:
    void refresh() override;
    void act() override;

    int train_ = InvalidID;
};
