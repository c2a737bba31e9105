// The institute: draws equipment for the three slots of a train, and drawings of trains.
#pragma once

#include "panel/ZoneResearchPanel.h"
#include "ui/zone/ZoneDrawPanel.h"

class ZoneResearchPanel : public GameDialogWith<panel::ZoneResearchPanel, ZoneDrawPanel> {
 private:
    void build() override;
    void refresh() override;
    int left() const;  // draws of the tab in view

    std::vector<MyButton*> draws_;
};
