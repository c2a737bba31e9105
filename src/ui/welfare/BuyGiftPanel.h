// Gift packs, each sold once: two for everybody, and three that are there for a season.
#pragma once

#include "player/GameDialog.h"

class BuyGiftPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int page_ = 0;
    Tabs* tabs_ = nullptr;
    Node* content_ = nullptr;  // the pack in view
};
