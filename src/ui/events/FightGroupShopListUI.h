// The fight groups' shop, a tab of the group's dialog and of the ranking: trains for the player's own points.
#pragma once

#include "player/GameDialog.h"
#include "ui/shop/GoodsCard.h"

class FightGroupShopListUI : public TabPage {
 protected:
    void opened() override { goods_->GotoPage(1); }

 private:
    void build() override;
    void refresh() override;

    MyPageList<Offer>* goods_ = nullptr;
    Node* account_ = nullptr;
};
