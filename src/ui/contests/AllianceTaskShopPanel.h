// The trains that the alliance's task gives: for its steps, or for its rank. Opened with the purchases left
// in one of the two shops.
#pragma once

#include "ui/contests/ContestShop.h"

class AllianceTaskShopPanel : public ContestShop {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    template <class BuyReq>
    std::function<void()> buying(int goodsId);

    int buyTimes_ = 0;
    std::optional<int> rank_;  // in the shop for the rank
    MyLabelTTF *times_ = nullptr, *rankLabel_ = nullptr;
};
