// The store: gems for real money; gold, tokens, crystals and captains for gems.
#pragma once

#include "player/GameDialog.h"

class BuyGoldPanel : public GameDialog {
 public:
    struct Card;

    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    void showPage(int page);  // a BG_PANEL_TYPE_

    int page_ = 0;
    Tabs* tabs_ = nullptr;
    MyPageList<Card>* packs_ = nullptr;
    MyLabelTTF *description_ = nullptr, *money_ = nullptr;
    Sprite* moneyFrame_ = nullptr;
    MyButton *orders_ = nullptr, *refresh_ = nullptr;
    Node* wait_ = nullptr;  // for the gems' store
};
