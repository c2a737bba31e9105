// The black market: three shops under five tabs. Each is a page of its own; the dialog keeps what they share.
#pragma once

#include "data/DiscountData.h"
#include "player/GameDialog.h"

class BlackMarketPanel : public GameDialog {
    enum Tab { Tokens, Crystals, Tickets, Discounts, GroupBuy };

    void build() override;
    void opened() override;
    void refresh() override;
    void takeTickets(const CGDiscountTicketMyNotice& own);

    DiscountData discounts_;
    CGSvGroupBuyTimeRes groupBuyTime_;
    Tabs* tabs_ = nullptr;
    std::vector<TabPage*> pages_;
};
