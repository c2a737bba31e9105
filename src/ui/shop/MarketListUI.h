// The market: trains and parts for tokens and gems, for what the player's spending scores, and for fame.
#pragma once

#include <array>

#include "player/GameDialog.h"
#include "ui/shop/GoodsCard.h"

class MarketListUI : public GameDialog {
 public:
    void open() override;

 private:
    enum Tab { Parts, Trains, Gems, Score, Fame, kTabs };

    void build() override;
    void opened() override;  // and whenever the score may be another
    void refresh() override;
    std::vector<Offer> offers(Tab tab);
    std::vector<Offer> scoreOffers();
    std::vector<Offer> fameOffers();
    void showFame();

    std::string search_;  // a part of the name; none: everything is shown
    Tabs* tabs_ = nullptr;
    std::array<MyPageList<Offer>*, kTabs> lists_{};
    Node* searchRow_ = nullptr;
    MyLabelTTF *gems_ = nullptr, *score_ = nullptr, *fame_ = nullptr, *redrawsLeft_ = nullptr;
    MyButton* redraw_ = nullptr;
    Popup* sheet_ = nullptr;
};
