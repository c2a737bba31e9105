// The idle run of one train: its route, who drives, and how often it goes in a day.
#pragma once

#include "panel/GjTrainInfoPanel.h"
#include "player/GameDialog.h"

class GjTrainInfoPanel : public GameDialogWith<panel::GjTrainInfoPanel> {
 public:
    GjTrainInfoPanel() : GameDialogWith(Entry::Appears) {}

 private:
    void build() override;
    void opened() override;
    void refresh() override;

    Node* values_ = nullptr;  // made anew with each change
    Tabs* recharge_ = nullptr;
};
