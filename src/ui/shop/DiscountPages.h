// The black market's discounts: tickets are bought on one page, and spent on the other.
#pragma once

#include <array>

#include "data/DiscountData.h"
#include "player/GameDialog.h"
#include "ui/shop/GoodsCard.h"

std::string ticketName(int type);

class DiscountTicketPage : public TabPage {
 public:
    explicit DiscountTicketPage(const DiscountData& ofDialog) : discounts_(ofDialog) {}

 private:
    void build() override;
    void refresh() override;

    struct Ticket {
        MyLabelTTF* stock;
        MyButton* buy;
    };
    const DiscountData& discounts_;
    std::array<Ticket, DiscountData::kTicketTypes> tickets_{};
};

class DiscountShopPage : public TabPage {
 public:
    explicit DiscountShopPage(const DiscountData& ofDialog) : discounts_(ofDialog) {}

 private:
    void build() override;
    void opened() override;
    void refresh() override;

    const DiscountData& discounts_;
    std::string search_;  // a part of the name; none: everything is shown
    MyLabelTTF* ownTickets_ = nullptr;
    MyPageList<Offer>* goods_ = nullptr;
};
