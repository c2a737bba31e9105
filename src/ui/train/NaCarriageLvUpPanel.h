// What a train needs for one more carriage for the zone's cargo.
#pragma once

#include "panel/NaCarriageLvUpPanel.h"
#include "text/NaCarriageLvUpPanel.h"
#include "ui/train/ZoneSheet.h"

class NaCarriageLvUpPanel : public GameDialogWith<panel::NaCarriageLvUpPanel, ZoneSheet> {
 public:
    NaCarriageLvUpPanel() : GameDialogWith(texts::NaCarriageLvUpPanel::add) {}

 private:
    void refresh() override;
    void act() override;
};
