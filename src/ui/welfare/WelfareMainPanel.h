// Presents for the player: a week of daily ones for signing in, those of the month and week cards, and what the
// first recharge brings.
#pragma once

#include "player/GameDialog.h"

class WelfareMainPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    void ask();

    Tabs* tabs_ = nullptr;
    Node* content_ = nullptr;  // of the chosen tab
};
