#include "ui/shop/BlackMarketPanel.h"

#include <algorithm>

#include "foundation/Errors.h"
#include "player/FuncPlayer.h"
#include "text/BlackMarketCellRenderer.h"
#include "text/BlackMarketPanel.h"
#include "text/DiscountGoodsCellRenderer.h"
#include "text/GamePlayer.h"
#include "text/SvGroupBuyCellRenderer.h"
#include "ui/main/SearchField.h"

namespace {

constexpr int kFirstTicket = 451;  // its commodity
constexpr int kGroupBuyRules = 56;

namespace text = texts::BlackMarketPanel;
namespace cell = texts::BlackMarketCellRenderer;
namespace discount = texts::DiscountGoodsCellRenderer;
namespace groupBuy = texts::SvGroupBuyCellRenderer;

constexpr GoodsCard::Words kGoods{cell::buy, cell::hint, cell::empty},
    kDiscount{discount::buy, discount::hint},
    // Without a hint: a note stands in its place.
    kWithTicket{discount::buy}, kGroupBuy{groupBuy::join};

class RareCard : public GoodsCard {
 public:
    RareCard(const Words& words, Popup* sheet, const std::vector<Rarity>& all)
        : GoodsCard(words, sheet), all_(all) {}
    void show(int index, const Offer* offer) override {
        GoodsCard::show(index, offer);
        if (!offer) return;
        const Rarity& rarity = all_.at(index);
        line({112, 56}, rarity.left, 110,
             {.size = 18,
              .align = Align::Right,
              .color = rarity.soldOut ? Color{255, 0, 0} : Color{255, 255, 0},
              .stroke = 1.5f,
              .strokeColor = rarity.soldOut ? kWhite : kBlack,
              .z = 12});
        line({-118, -33}, rarity.note, 150, {.size = 14, .color = kWhite, .stroke = 1});
        if (rarity.soldOut) picture({}, "blackmarket_soldout.png", {.z = 99});
    }

 private:
    const std::vector<Rarity>& all_;  // of the dialog, which holds the card
};

}  // namespace

void BlackMarketPanel::open(const PanelArgs&) {
    OnShow();
    hub().ask(CGBlackmarketReq{}, weakly(this, [this](const CGBlackmarketRes& reply) {
                  market_ = reply;
                  refresh();
              }));
    askDiscounts();
    hub().ask(CGSvGroupBuyTimeReq{},
              weakly(this,
                     [this](const CGSvGroupBuyTimeRes& reply) {
                         groupBuyTime_ = reply;
                         faces_[GroupBuy]->setVisible(isInGroupBuyTime());
                     }),
              {.wait = kNoWaitBox});
}

void BlackMarketPanel::askDiscounts() {
    const auto take = weakly(this, [this](const CGDiscountInfoRes& reply) {
        discounts_ = reply;
        offerDiscounts(true);
        refresh();
    });
    const auto closed = weakly(this, [this](int) { offerDiscounts(false); });
    hub().ask(CGDiscountInfoReq{}, take,
              {.wait = kNoWaitBox, .repeat = GamePlayer::Repeat::Sent, .onError = closed});
}

void BlackMarketPanel::offerDiscounts(bool on) {
    for (const Tab tab : {Tickets, Discounts}) faces_[tab]->setVisible(on);
}

void BlackMarketPanel::build() {
    frame(text::title(),
          {.at = {480, 340}, .innerAt = {480, 297}, .closeAt = {793, 535}, .innerSize = {576, 365}});
    auto* sheet = put(make<Popup>("shuxing.png"), {}, 50);
    std::vector<Board> pages;
    static constexpr Phrase<> kTabNames[] = {text::tabTokens, text::tabCrystals, text::tabDiscount,
                                             text::discountShop, text::tabGroupBuy};
    for (int tab = Tokens; tab < kTabs; ++tab) {
        const std::string name = kTabNames[tab]();
        faces_[tab] = make<ToggleItem>(std::vector<MenuItem*>{make<MyButton>(Look::Tab1Up, name, 20),
                                                              make<MyButton>(Look::Tab1Down, name, 20)});
        faces_[tab]->setPosition(255 + 94 * static_cast<float>(tab), 500);
        pages.push_back(page());
        if (tab == Tickets) continue;
        const auto card = [this, sheet, tab] {
            const auto& words = tab == GroupBuy    ? kGroupBuy
                                : tab != Discounts ? kGoods
                                : ticketsOf(0)     ? kWithTicket
                                                   : kDiscount;
            return make<RareCard>(words, sheet, rarities_[tab]);
        };
        lists_[tab] = pages[tab].pagedList({480, 305}, 2, 2, {268, 147}, card,
                                           {.previous = {181, 291.5f},
                                            .next = {780, 291.5f},
                                            .counter = {480, 139},
                                            .digits = 3,
                                            .drawEmptyCells = tab != GroupBuy});
    }
    for (const Tab tab : {Tokens, Crystals}) {
        pages[tab].label({335, 72}, text::hint(), {.size = 18, .box = {300, 70}, .valign = VAlign::Top});
        pages[tab].button({722, 70}, Look::Blue, text::rules(),
                          [] { panels().open(Panel::BlackMarketRulePanel); });
    }
    buildTickets(pages[Tickets]);
    buildDiscounts(pages[Discounts]);
    pages[GroupBuy].button({722, 70}, Look::Blue, text::discountRules(),
                           [] { panels().open(Panel::RulePanel, kGroupBuyRules); });
    for (const Tab tab : {Tickets, Discounts, GroupBuy})
        faces_[tab]->setVisible(false);  // until they are known to be open
    tabs_ = put(make<Tabs>(std::vector<ToggleItem*>(faces_.begin(), faces_.end()),
                           [this](int tab) {
                               search_.clear();
                               if (lists_[tab]) lists_[tab]->Clear();
                               if (tab == GroupBuy) askGroupBuy();
                               refresh();
                           }),
                {}, 10);
    tabs_->setPages(pages);
}

void BlackMarketPanel::buildTickets(Board& on) {
    static constexpr Vec2 kPlaces[kTickets] = {{704, 391}, {704, 283}, {704, 175}, {436, 175}, {436, 283}};
    on.picture({480, 292}, "pic/discount_couponing.png", {.z = 2});
    for (int i = 0; i < kTickets; ++i) {
        stock_[i] = on.label(kPlaces[i] + Vec2{28, 47}, text::noAmount(),
                             {.size = 17, .box = {56, 26}, .color = kWhite, .stroke = 2});
        buyTicket_[i] = on.button(kPlaces[i], Look::Fang4, text::buy(),
                                  [this, type = i + 1] { buyTicket(type); }, {.size = 20});
    }
    on.button({722, 70}, Look::Blue, text::discountRules(), [] { panels().open(Panel::DiscountRulePanel); });
}

void BlackMarketPanel::buildDiscounts(Board& on) {
    myTickets_ = on.line({200, 99}, text::ticketsLoading(), 420, {.size = 18});
    searchField(on, {320, 69}, 230, {text::searchHint(), text::search()}, [this](const std::string& name) {
        search_ = name;
        lists_[Discounts]->Clear();
        refresh();
    });
}

void BlackMarketPanel::refresh() {
    const Tab tab = static_cast<Tab>(tabs_->current());
    if (tab == Tickets) showTickets();
    else if (tab == Discounts) showDiscounts();
    else if (tab == GroupBuy) showGroupBuy();
    else showGoods(tab);
}

// --- Goods of the week: trains by their type, and parts by theirs below zero

void BlackMarketPanel::showGoods(Tab tab) {
    const bool crystals = tab == Crystals;
    const auto* rows = StaticMgr::GetBlackmarketMap(market_.Week);
    std::vector<Offer> offers;
    rarities_[tab].clear();
    for (const CGBlackmarketListElement& goods : market_.List) {
        const int id = goods.TrainTypeID, price = goods.Price;
        if (!rows || !rows->m_map.contains(id) || rows->m_map.at(id)->currency != tab) continue;
        Offer offer{.price = (crystals ? cell::crystals : cell::tokens)(price)};
        if (id > 0) offer.train = id;
        else offer.takePart(-id);
        const StaticPartBean* part = StaticMgr::GetPart(offer.part);
        offer.name = part ? part->name : offer.trainName();
        if (goods.Num > 0)
            offer.buy = weakly(this, [=, this, name = offer.name] {
                if ((crystals ? hub().info.Crystal : hub().info.Token) < price) {
                    const int store = crystals ? BG_PANEL_TYPE_CAPTAIN : BG_PANEL_TYPE_TOKEN;
                    return ui::ask(crystals ? cell::askGetCrystals() : cell::askGetTokens(),
                                   [store] { panels().open(Panel::BuyGoldPanel, store, 0); });
                }
                const bool noPlace = id > 0 && Func::IsGarageFull();
                ui::ask(noPlace ? cell::askBuyIntoDepot()
                                : (crystals ? cell::askBuyForCrystals : cell::askBuyForTokens)(price, name),
                        weakly(this, [this, id] { buy(id); }));
            });
        offers.push_back(std::move(offer));
        rarities_[tab].push_back({discount::left(goods.Num), goods.Num <= 0});
    }
    lists_[tab]->SetDataCurPage(offers);
}

void BlackMarketPanel::buy(int id) {
    const CGBlackmarketBuyReq request{.TrainTypeID = id, .StationID = hub().railway.curSrcStation};
    hub().ask(request, weakly(this, [this, id](auto&) {
                  const auto goods =
                      std::ranges::find(market_.List, id, &CGBlackmarketListElement::TrainTypeID);
                  if (goods != market_.List.end()) --goods->Num;
                  refresh();
                  ui::tell(texts::GamePlayer::purchaseDone());
              }));
}

// --- Discounts

int BlackMarketPanel::ticketsOf(int type) const {  // 0: of any
    int number = 0;
    for (const auto& mine : discounts_.TicketMyList)
        if (!type || mine.Dtype == type) number += mine.Num;
    return number;
}

void BlackMarketPanel::showTickets() {
    for (MyButton* button : buyTicket_) button->setEnabled(false);
    for (const auto& stock : discounts_.TicketShopList) {
        if (stock.Dtype < 1 || stock.Dtype > kTickets) continue;
        stock_[stock.Dtype - 1]->SetString(text::amount(stock.Num));
        buyTicket_[stock.Dtype - 1]->setEnabled(stock.Num > 0);
    }
}

void BlackMarketPanel::buyTicket(int type) {
    static constexpr Phrase<> kNames[] = {texts::GamePlayer::ticket1, texts::GamePlayer::ticket2,
                                          texts::GamePlayer::ticket3, texts::GamePlayer::ticket4,
                                          texts::GamePlayer::ticket5};
    const StaticCommodityBean* ticket = StaticMgr::GetCommodity(kFirstTicket + type - 1);
    if (!ticket) return;
    ui::ask(text::askBuyForGems(ticket->name, ticket->price), weakly(this, [this, type] {
                hub().ask(CGDiscountTicketBuyReq{.Dtype = type}, weakly(this, [this, type](auto&) {
                              ui::tell(texts::GamePlayer::gotThings(kNames[type - 1](), 1));
                              askDiscounts();
                          }));
            }));
}

void BlackMarketPanel::showDiscounts() {
    myTickets_->SetString(
        text::tickets(ticketsOf(1), ticketsOf(2), ticketsOf(3), ticketsOf(4), ticketsOf(5)));
    static constexpr Phrase<> kTicketNames[] = {discount::noTicket, discount::ticket1, discount::ticket2,
                                                discount::ticket3,  discount::ticket4, discount::ticket5};
    int ticket = 1;  // the best there is
    while (ticket <= kTickets && ticketsOf(ticket) < 1) ++ticket;
    if (ticket > kTickets) ticket = 0;

    std::vector<std::pair<Offer, Rarity>> all;
    for (const StaticDiscountBean* row : StaticMgr::GetDiscountKV()->m_vec) {
        if (row->name.find(search_) == std::string::npos) continue;
        const int id = row->id, price = row->price;
        const int toPay = ticket ? static_cast<int>(int64_t{price} * ticket / 10) : price;
        const auto bought =
            std::ranges::find(discounts_.BuyNumList, id, &CGDiscountGoodsBuyNumListElement::Coid);
        const int left = row->limit - (bought == discounts_.BuyNumList.end() ? 0 : bought->BuyNum);
        Offer offer{.picture = row->picture, .name = row->name, .price = discount::price(toPay)};
        offer.take(row->award);
        const std::string question =
            ticket ? discount::askBuyWithTicket(row->name, price, kTicketNames[ticket](), toPay)
                   : discount::askBuy(row->name, price);
        if (left > 0)
            offer.buy = weakly(this, [=, this] {
                const auto buy = weakly(this, [=, this] {
                    hub().ask(CGDiscountGoodsBuyReq{.Coid = id, .Dtype = ticket},
                              weakly(this, [this](auto&) { askDiscounts(); }));
                });
                ui::box().YesOrNo(question, buy, {},
                                  {.yes = ticket ? discount::buyWithTicket() : discount::buy()});
            });
        all.push_back(
            {std::move(offer), {discount::left(left), left <= 0, ticket ? discount::oldPrice(price) : ""}});
    }
    std::ranges::stable_partition(all, [](const auto& goods) { return !goods.second.soldOut; });
    std::vector<Offer> offers;
    rarities_[Discounts].clear();
    for (auto& [offer, rarity] : all) {
        offers.push_back(std::move(offer));
        rarities_[Discounts].push_back(std::move(rarity));
    }
    lists_[Discounts]->SetDataCurPage(offers);
}

// --- What the whole server buys together

bool BlackMarketPanel::isInGroupBuyTime() const {
    const auto now = static_cast<double>(hub().GetSvrTm());
    return groupBuyTime_.StartTm < now && now < groupBuyTime_.EndTm;
}

void BlackMarketPanel::askGroupBuy() {
    hub().ask(CGSvGroupBuyInfoReq{}, weakly(this, [this](const CGSvGroupBuyInfoRes& reply) {
                  groupBuys_.clear();
                  for (const auto& state : reply.List) groupBuys_[state.GoodsId] = state;
                  refresh();
              }));
}

void BlackMarketPanel::showGroupBuy() {
    std::vector<Offer> offers;
    rarities_[GroupBuy].clear();
    for (const StaticSvGroupBuyShopBean* row : StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec) {
        const int id = row->id, price = row->price, target = row->buyers;
        const CGSvGroupBuyInfoListElement& state = groupBuys_[id];
        const int runs = row->runs - state.CompleteTimes;
        Offer offer{.picture = row->picture, .name = row->name, .price = groupBuy::gems(price)};
        offer.take(row->award);
        if (isInGroupBuyTime() && state.CurBuyTimes < target && !state.HaveBuy && runs > 0)
            offer.buy = weakly(this, [=, this, name = offer.name] {
                if (!isInGroupBuyTime()) return hub().ShowErrorFlyMsg(Error::closed);
                ui::ask(groupBuy::askBuy(name, 1, price), weakly(this, [this, id] { joinGroupBuy(id); }));
            });
        offers.push_back(std::move(offer));
        rarities_[GroupBuy].push_back(
            {groupBuy::roundsLeft(runs), runs <= 0, groupBuy::progress(state.CurBuyTimes, target)});
    }
    lists_[GroupBuy]->SetDataCurPage(offers);
}

void BlackMarketPanel::joinGroupBuy(int id) {
    hub().ask(CGSvGroupBuyReq{.GoodsId = id}, weakly(this, [this, id](const CGSvGroupBuyRes& reply) {
                  groupBuys_[id] = {id, reply.CurBuyTimes, reply.CompleteTimes, reply.HaveBuy};
                  refresh();
                  ui::tell(texts::GamePlayer::bought());
              }));
}
