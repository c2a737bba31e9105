// Presents for the player: a week of daily ones for signing in, two gift shops, the month and week cards, and
// what the first recharge brings.
#pragma once

#include "player/GameDialog.h"

class GiftShopPage;

class WelfareMainPanel : public GameDialog {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void ask();  // for the news of the chosen tab
    GiftShopPage* shop() const;

    Tabs* tabs_ = nullptr;
    GiftShopPage *vipShop_ = nullptr, *dailyShop_ = nullptr;
    MyButton* recharge_ = nullptr;
    Node* content_ = nullptr;  // of the other tabs
};
