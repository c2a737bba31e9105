// The two gift shops of the welfare dialog: for VIPs every week, and for the recharges of the day.
#pragma once

#include "player/GamePlayer.h"
#include "ui/welfare/GiftShelf.h"
#include "widgets/Dialog.h"

class GiftShopPage : public Node, protected Board {
 public:
    virtual void ask() = 0;  // for what was bought
    virtual void refresh() = 0;

 protected:
    GiftShopPage(int log, int rules);  // a GIFTLOG_TYPE_, and a rule's number
    /// For a row of the VIP gifts or of the daily ones.
    template <class Row>
    Gift gift(const Row& row, bool allowed, const std::string& condition);
    virtual void buy(int goods, int receiver) = 0;  // 0: for oneself

    MyPageList<Gift>* goods_ = nullptr;
    BoughtCounts bought_;
};

class VipShopPage : public GiftShopPage {
 public:
    VipShopPage();
    void ask() override;
    void refresh() override;

 private:
    void buy(int goods, int receiver) override;
    MyLabelTTF *level_, *recharged_;
    int week_ = 0;
};

class DailyShopPage : public GiftShopPage {
 public:
    DailyShopPage();
    void ask() override;
    void refresh() override;

 private:
    void buy(int goods, int receiver) override;
    MyLabelTTF* score_;
    CGRechargeDailyBuyNumRes state_;
};
