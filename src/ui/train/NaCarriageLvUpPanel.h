// What a train needs for one more carriage for the zone's cargo.
#pragma once

#include "text/NaCarriageLvUpPanel.h"
#include "ui/train/ZoneSheet.h"

class NaCarriageLvUpPanel : public ZoneSheet {
 public:
    NaCarriageLvUpPanel() : ZoneSheet(texts::NaCarriageLvUpPanel::add) {}
    void open(const PanelArgs& args) override;

 private:
    void refresh() override;
    void act() override;

    int train_ = InvalidID;
};
