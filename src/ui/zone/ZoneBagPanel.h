// What the player owns of the zone and hasn't placed: buildings, drawings, equipment. Opened for a slot of a
// train, it offers the equipment that fits there.
#pragma once

#include "panel/ZoneBagPanel.h"
#include "player/GameDialog.h"
#include "ui/zone/ZoneParts.h"

class ZoneBagPanel : public GameDialogWith<panel::ZoneBagPanel> {
 private:
    void build() override;
    void refresh() override;
    std::vector<ZoneCard> equipment();

    Tabs* tabs_ = nullptr;
    MyPageList<ZoneCard>* list_ = nullptr;
    MyLabelTTF* material_ = nullptr;
};
