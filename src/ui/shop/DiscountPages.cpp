#include "ui/shop/DiscountPages.h"

#include <algorithm>

#include "foundation/Func.h"
#include "panel/DiscountRulePanel.h"
#include "player/FuncPlayer.h"
#include "text/BlackMarketPanel.h"
#include "text/DiscountGoodsCellRenderer.h"
#include "text/GamePlayer.h"
#include "ui/main/SearchField.h"
#include "ui/shop/BlackMarketList.h"
#include "ui/shop/PriceTag.h"

namespace {

namespace text = texts::BlackMarketPanel;
namespace card = texts::DiscountGoodsCellRenderer;

constexpr int kTicketCommodities = 450;  // plus the type

void askToBuyTicket(int type, double end) {
    const StaticCommodityBean* ticket = StaticMgr::GetCommodity(kTicketCommodities + type);
    if (!ticket) return;
    std::string question = text::askBuyForGems(ticket->name, ticket->price);
    if (end > 0) question += "\n" + text::ticketExpires(Func::FmtDtDm2(static_cast<int64_t>(end)));
    ui::ask(question, [type] { hub().reqDiscountTicketBuy(type); });
}

Offer offerOf(const StaticDiscountBean& goods, const DiscountData& discounts) {
    static constexpr Phrase<> kTickets[] = {card::noTicket, card::ticket1, card::ticket2,
                                            card::ticket3,  card::ticket4, card::ticket5};
    const int ticket = discounts.getCanUseDType(), toPay = Func::getDiscountGoodsPrice(goods.price, ticket);
    const int64_t left = int64_t{goods.limit} - discounts.GetBuyNum(goods.id);
    Offer offer{.picture = goods.picture,
                .name = goods.name,
                .price = card::price(toPay),
                .stock = card::left(left),
                .note = ticket ? card::oldPrice(goods.price) : "",
                .soldOut = left <= 0};
    offer.take(goods.award);
    if (offer.soldOut) return offer;

    const std::string question =
        ticket ? card::askBuyWithTicket(goods.name, goods.price, kTickets[ticket](), toPay)
               : card::askBuy(goods.name, goods.price);
    offer.buy = [question, ticket, id = goods.id, award = goods.award] {
        ui::box().YesOrNo(question + Func::noPlaceNoteOfAward(award),
                          [=] { hub().reqDiscountGoodsBuy(id, ticket); }, {},
                          {.yes = ticket ? card::buyWithTicket() : card::buy()});
    };
    return offer;
}

}  // namespace

std::string ticketName(int type) {
    using namespace texts::GamePlayer;
    static constexpr Phrase<> kNames[] = {ticket, ticket1, ticket2, ticket3, ticket4, ticket5};
    return kNames[type >= 1 && type <= DiscountData::kTicketTypes ? type : 0]();
}

// --- Tickets

void DiscountTicketPage::build() {
    static constexpr Vec2 kPlaces[] = {{704, 391}, {704, 283}, {704, 175}, {436, 175}, {436, 283}};
    picture({480, 292}, "pic/discount_couponing.png", {.z = 2});
    for (int type = 1; type <= DiscountData::kTicketTypes; ++type) {
        const Vec2 at = kPlaces[type - 1];
        priceTag(*this, at + Vec2{-126, -25}, kTicketCommodities + type);
        tickets_[type - 1] = {
            label(at + Vec2{28, 47}, "", {.size = 17, .box = {56, 26}}),
            button(at, Look::Fang4, text::buy(),
                   [this, type] { askToBuyTicket(type, discounts_.endOfRound()); }, {.size = 20})};
    }
    button({722, 81}, Look::Blue, text::discountRules(), [] { panel::DiscountRulePanel::open(); });
}

void DiscountTicketPage::refresh() {
    for (int type = 1; type <= DiscountData::kTicketTypes; ++type) {
        const int stock = discounts_.shopTickets(type);
        tickets_[type - 1].stock->SetString(text::amount(stock));
        tickets_[type - 1].buy->setEnabled(stock > 0);
    }
}

// --- Goods

void DiscountShopPage::build() {
    goods_ = blackMarketList(*this, {card::buy, card::hint});
    ownTickets_ = line({205, 106}, "", 420, {.size = 17});
    searchField(*this, {320, 76}, 230, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
}

void DiscountShopPage::opened() {
    search_.clear();
    redraw();
}

void DiscountShopPage::refresh() {
    const auto own = [this](int type) { return discounts_.myTickets(type); };
    ownTickets_->SetString(text::tickets(own(1), own(2), own(3), own(4), own(5)));

    std::vector<Offer> offers;
    for (const StaticDiscountBean* goods : StaticMgr::GetDiscountKV()->m_vec)
        if (matches(goods->name, search_)) offers.push_back(offerOf(*goods, discounts_));
    std::ranges::stable_partition(offers, [](const Offer& offer) { return !offer.soldOut; });
    goods_->SetDataCurPage(std::move(offers), search_);
}
