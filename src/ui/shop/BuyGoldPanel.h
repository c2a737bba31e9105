// The store: gems for real money; gold, tokens, crystals and captains for gems; now and then the recharge
// shop.
#pragma once

#include "panel/BuyGoldPanel.h"
#include "player/GameDialog.h"

class BuyGoldPanel : public GameDialogWith<panel::BuyGoldPanel> {
 public:
    struct Card;

    void open() override;

 private:
    void build() override;
    void refresh() override;
    void showTab();

    Tabs* tabs_ = nullptr;
    std::vector<MyPageList<Card>*> packs_;  // by tab; the recharge shop's comes after them
    std::map<int, int64_t> prices_;         // by commodity, with the discounts at the time of laying out
    TabPage* rechargeShop_ = nullptr;
    MyLabelTTF *gems_ = nullptr, *crystals_ = nullptr, *greenCrystals_ = nullptr;
    Node* wait_ = nullptr;  // for the gems' store
};
