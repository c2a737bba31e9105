// The institute: draws equipment for the three slots of a train, and drawings of trains.
#pragma once

#include "ui/zone/ZoneDrawPanel.h"

class ZoneResearchPanel : public ZoneDrawPanel {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    int left() const;  // draws of the tab in view

    CGNaResearchUIRes institute_;
    std::vector<MyButton*> draws_;
};
