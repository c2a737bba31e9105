#include "ui/shop/BlackMarketPanel.h"

#include "text/BlackMarketPanel.h"
#include "text/GamePlayer.h"
#include "ui/shop/DiscountPages.h"
#include "ui/shop/SvGroupBuyPage.h"
#include "ui/shop/WeeklyGoodsPage.h"

namespace text = texts::BlackMarketPanel;

void BlackMarketPanel::build() {
    frame(text::title(),
          {.at = {480, 340}, .innerAt = {480, 297}, .closeAt = {793, 535}, .innerSize = {576, 365}});
    pages_ = {make<WeeklyGoodsPage>(WeeklyGoodsPage::Tokens),
              make<WeeklyGoodsPage>(WeeklyGoodsPage::Crystals), make<DiscountTicketPage>(discounts_),
              make<DiscountShopPage>(discounts_), make<SvGroupBuyPage>(groupBuyTime_)};
    tabs_ = tabPages({{{255, 500}, text::tabTokens()},
                      {{349, 500}, text::tabCrystals()},
                      {{443, 500}, text::tabDiscount()},
                      {{537, 500}, text::discountShop()},
                      {{631, 500}, text::tabGroupBuy()}},
                     pages_);
    for (const Tab tab : {Tickets, Discounts, GroupBuy})
        tabs_->item(tab)->setVisible(false);  // until the server says that they are open

    onPush<CGDiscountTicketMyNotice>([this](const auto& own) { takeTickets(own); });
    onPush<CGDiscountTicketShopNotice>(
        [this](const auto& stock) { discounts_.SetShopTicketNum(stock.Dtype, stock.Num); });
    onPush<CGDiscountGoodsBuyNumNotice>(
        [this](const auto& bought) { discounts_.SetBuyNum(bought.Coid, bought.BuyNum); });
}

void BlackMarketPanel::opened() {
    const GamePlayer::Ask quietly{
        .wait = kNoWaitBox, .repeat = GamePlayer::Repeat::Sent, .onError = [](int) {}};
    request(
        CGDiscountInfoReq{},
        [this](const CGDiscountInfoRes& reply) {
            discounts_.setInfo(reply);
            for (const Tab tab : {Tickets, Discounts}) tabs_->item(tab)->setVisible(true);
        },
        quietly);
    request(
        CGSvGroupBuyTimeReq{},
        [this](const CGSvGroupBuyTimeRes& reply) {
            groupBuyTime_ = reply;
            tabs_->item(GroupBuy)->setVisible(IsInGroupBuyTm(reply));
        },
        quietly);
    pages_[Tokens]->open();
}

void BlackMarketPanel::refresh() { pages_[tabs_->current()]->redraw(); }

void BlackMarketPanel::takeTickets(const CGDiscountTicketMyNotice& own) {
    const int64_t gained = discounts_.SetMyTicketNum(own.Dtype, own.Num);
    if (gained > 0) ui::tell(texts::GamePlayer::gotThings(ticketName(own.Dtype), gained));
}
