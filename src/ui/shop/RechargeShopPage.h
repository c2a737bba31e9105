// The store's last tab, open now and then: the goods of a round, for the score that recharges have brought.
#pragma once

#include "player/GameDialog.h"
#include "ui/welfare/GiftShelf.h"

bool isRechargeShopOpen();

class RechargeShopPage : public TabPage {
    void build() override;
    void opened() override;
    void refresh() override;
    void buy(int goods, int receiver);

    struct Round {
        int number, score;
        double endsAt;
    };
    std::optional<Round> round_;
    BoughtCounts bought_;
    MyPageList<Gift>* goods_ = nullptr;
    MyLabelTTF *score_ = nullptr, *end_ = nullptr;
};
