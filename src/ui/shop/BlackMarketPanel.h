// The black market: this week's few goods, for tokens and for crystals, the discount shop with its tickets,
// and what the whole server buys together.
#pragma once

#include <array>
#include <map>

#include "player/GameDialog.h"
#include "ui/shop/GoodsCard.h"

/// What the black market tells beside an offer.
struct Rarity {
    std::string left;  // how many
    bool soldOut;
    std::string note{};  // above the price
};

class BlackMarketPanel : public GameDialog {
 public:
    void open(const PanelArgs&) override;

 private:
    enum Tab { Tokens, Crystals, Tickets, Discounts, GroupBuy, kTabs };
    static constexpr int kTickets = 5;  // types; the first is the best

    void build() override;
    void refresh() override;
    void buildTickets(Board& on);
    void buildDiscounts(Board& on);
    void showTickets();
    void showGoods(Tab tab);
    void showDiscounts();
    void buy(int goods);
    void buyTicket(int type);
    void askDiscounts();
    void offerDiscounts(bool on);
    int ticketsOf(int type) const;
    void askGroupBuy();
    void showGroupBuy();
    void joinGroupBuy(int goods);
    bool isInGroupBuyTime() const;

    CGBlackmarketRes market_;
    CGDiscountInfoRes discounts_;
    CGSvGroupBuyTimeRes groupBuyTime_;
    std::map<int, CGSvGroupBuyInfoListElement> groupBuys_;  // by goods
    std::string search_;                                    // a part of the name; none: everything is shown
    Tabs* tabs_ = nullptr;
    std::array<ToggleItem*, kTabs> faces_{};
    std::array<MyPageList<Offer>*, kTabs> lists_{};
    std::array<std::vector<Rarity>, kTabs> rarities_;  // of the lists' goods
    std::array<MyButton*, kTickets> buyTicket_{};
    std::array<MyLabelTTF*, kTickets> stock_{};
    MyLabelTTF* myTickets_ = nullptr;
};
