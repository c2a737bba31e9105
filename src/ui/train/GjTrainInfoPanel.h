// The idle run of one train: its route, who drives, and how often it goes in a day.
#pragma once

#include "player/GameDialog.h"

class GjTrainInfoPanel : public GameDialog {
 public:
    GjTrainInfoPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void opened() override;
    void refresh() override;

    int train_ = InvalidID;
    Node* values_ = nullptr;  // made anew with each change
    Tabs* recharge_ = nullptr;
};
