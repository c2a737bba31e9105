// The black market's few goods of this week, for one kind of money.
#pragma once

#include "player/GameDialog.h"
#include "ui/shop/GoodsCard.h"

class WeeklyGoodsPage : public TabPage {
 public:
    enum Money { Tokens, Crystals };  // as the week's table says it
    explicit WeeklyGoodsPage(Money money) : money_(money) {}

 private:
    void build() override;
    void opened() override { goods_->GotoPage(1); }
    void refresh() override;

    Money money_;
    MyPageList<Offer>* goods_ = nullptr;
};
