// What the points of the single league buy, and behind a button the gifts that the alliance has won. Opened
// with the points and what was bought.
#pragma once

#include "panel/AllianceOvosingleShopPanel.h"
#include "ui/contests/ContestShop.h"

class AllianceOvosingleShopPanel : public GameDialogWith<panel::AllianceOvosingleShopPanel, ContestShop> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void showGifts(std::optional<CGAllianceOvoGiftInfoRes> gifts);
    void reqOvosingleGiftBuy(int goodsId, int toPlayer);
    void reqAllianceOvoReceiveGift(double idx);

    int score_ = 0;
    std::map<int, int> bought_;
    std::optional<CGAllianceOvoGiftInfoRes> gifts_;  // while they are shown in place of the shop
    Title* title_ = nullptr;
    MyLabelTTF* count_ = nullptr;
    MyButton* toGifts_ = nullptr;
};
