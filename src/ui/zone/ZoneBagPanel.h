// What the player owns of the zone and hasn't placed: buildings, drawings, equipment. Opened for a slot of a
// train, it offers the equipment that fits there.
#pragma once

#include "player/GameDialog.h"
#include "ui/zone/ZoneParts.h"

class ZoneBagPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    std::vector<ZoneCard> equipment();

    int slot_ = 0, train_ = InvalidID;
    Tabs* tabs_ = nullptr;
    MyPageList<ZoneCard>* list_ = nullptr;
    MyLabelTTF* material_ = nullptr;
};
