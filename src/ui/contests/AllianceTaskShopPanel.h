// The trains that the alliance's task gives: for its steps, or for its rank. Opened with the purchases left
// in one of the two shops.
#pragma once

#include "panel/AllianceTaskShopPanel.h"
#include "ui/contests/ContestShop.h"

class AllianceTaskShopPanel : public GameDialogWith<panel::AllianceTaskShopPanel, ContestShop> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    template <class BuyReq>
    std::function<void()> buying(int goodsId);

    int buyTimes_ = 0;
    MyLabelTTF *times_ = nullptr, *rankLabel_ = nullptr;
};
