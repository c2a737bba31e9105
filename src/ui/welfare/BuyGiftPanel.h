// Gift packs, each sold once: two for everybody, and three that are there for a season.
#pragma once

#include "panel/BuyGiftPanel.h"
#include "player/GameDialog.h"

class BuyGiftPanel : public GameDialogWith<panel::BuyGiftPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;

    int page_ = 0;
    Tabs* tabs_ = nullptr;
    Node* content_ = nullptr;  // the pack in view
};
