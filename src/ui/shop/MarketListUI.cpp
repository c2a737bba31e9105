#include "ui/shop/MarketListUI.h"

#include "panel/BuyGoldPanel.h"
#include "panel/InputNumPanel.h"
#include "panel/RulePanel.h"
#include "player/FuncPlayer.h"
#include "text/MarketFameCellRenderer.h"
#include "text/MarketListCellReneerer.h"
#include "text/MarketListUI.h"
#include "ui/main/SearchField.h"

namespace {

constexpr int kFameRules = 47;

namespace text = texts::MarketListUI;
namespace cell = texts::MarketListCellReneerer;
namespace fameCell = texts::MarketFameCellRenderer;

constexpr GoodsCard::Words kMarket{
    cell::buy, cell::hint, cell::empty, {cell::heads, cell::bodies, cell::engines, cell::drawings}},
    kFame{fameCell::buy, fameCell::hint, fameCell::empty};

std::function<void()> asking(const std::string& question, std::function<void()> yes) {
    return [=] { ui::ask(question, yes); };
}

/// What is sold for gems is sold by number.
Offer trainOffer(const StaticTrainBean& row) {
    const int type = row.id, gems = row.gems;
    Offer offer{
        .train = type, .name = row.name, .price = gems >= 1 ? cell::gems(gems) : cell::tokens(row.price)};
    if (gems >= 1)
        offer.buy = [type] { panel::InputNumPanel::open({.purpose = InputNum_Type_BuyTrain, .id = type}); };
    else offer.buy = asking(cell::askBuy(row.price, row.name), [type] { hub().ReqBuyTrain(type, 1, false); });
    return offer;
}

Offer partOffer(const StaticPartBean& row, int commodity) {
    const int type = row.id;
    Offer offer{.train = row.train, .part = type, .name = row.name};
    if (const auto* pack = StaticMgr::GetCommodity(commodity)) {
        offer.price = cell::gems(pack->price);
        offer.buy = [=] {
            panel::InputNumPanel::open(
                {.purpose = InputNum_Type_BuyPart, .id = 0, .most = 0, .beside = commodity});
        };
    } else {
        offer.price = cell::tokens(row.price);
        offer.buy = asking(cell::askBuy(row.price, row.name), [type] { hub().ReqBuyPart(type, 0, 1); });
    }
    return offer;
}

std::vector<Offer> offersOf(const std::vector<TrainMarketData>& rows) {
    std::vector<Offer> offers;
    for (const TrainMarketData& row : rows) {
        const StaticPartBean* part = StaticMgr::GetPart(row.part);
        if (row.kind != TrainMarketData::Train && part) offers.push_back(partOffer(*part, row.commodity));
        else if (row.kind == TrainMarketData::Train && row.GetStb())
            offers.push_back(trainOffer(*row.GetStb()));
    }
    return offers;
}

}  // namespace

void MarketListUI::open() {
    search_.clear();
    if (tabs_->current() == Fame && hub().info.Level < Func::kFameLevel) tabs_->show(Trains);
    OnShow();
}

void MarketListUI::build() {
    tabbedFrame(text::title());
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> pages;
    sheet_ = put(make<Popup>("shuxing.png"), {}, 50);
    static constexpr Phrase<> kTabNames[] = {text::tabParts, text::tabTrains, text::tabGems, text::tabScore,
                                             text::tabFame};
    for (int tab = Parts; tab < kTabs; ++tab) {
        faces.emplace_back(Vec2{250 + 92 * static_cast<float>(tab), 477}, kTabNames[tab]());
        pages.push_back(page());
        lists_[tab] = pages.back().pagedList(
            {480, 293}, 2, 2, {268, 147},
            [this, tab] { return make<GoodsCard>(tab == Fame ? kFame : kMarket, sheet_); },
            {.previous = {181, 291.5f},
             .next = {780, 291.5f},
             .counter = {480, 119},
             .digits = 3,
             .drawEmptyCells = true});
    }
    tabs_ = tabs(faces, [this](int) {
        search_.clear();
        refresh();
        opened();
    });
    tabs_->setPages(pages);
    tabs_->show(Trains);

    Board row = page(10);
    searchRow_ = row.node();
    searchField(row, {300, 70}, 230, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
    for (const Tab tab : {Parts, Trains})
        pages[tab].button({722, 70}, Look::Recharge, text::buyTokens(),
                          [] { panel::BuyGoldPanel::open({.page = BG_PANEL_TYPE_TOKEN}); });

    pages[Gems].picture({680, 70}, "baosixianshikuang.png", {.z = 2});
    gems_ =
        pages[Gems].line({765, 70}, "", 130,
                         {.size = 24, .align = Align::Right, .color = kGold, .stroke = 2, .font = FN_HAIBAO});

    score_ = pages[Score].line({205, 119}, text::noScore(), 200, {.size = 20});
    pages[Score].label({672, 70}, text::scoreHint(), {.size = 15, .box = {200, 58}});

    Board& fame = pages[Fame];
    fame_ = fame.line({205, 119}, "", 220, {.size = 20});
    redrawsLeft_ = fame.line({757, 119}, "", 200, {.size = 20, .align = Align::Right});
    fame.label({330, 70}, text::fameHint(), {.size = 16, .box = {250, 50}});
    redraw_ = fame.button({550, 70}, Look::Blue, text::change(),
                          asking(text::askChange(), [] { hub().reqRandomFameProduct(); }));
    fame.button({708, 70}, Look::Blue, text::rules(), [] { panel::RulePanel::open({.rule = kFameRules}); });
    refreshOn({Change::Market, Change::Money, Change::Level, Change::Parts, Change::Trains});
}

void MarketListUI::opened() {
    if (tabs_->current() != Score) return;
    request(CGMoneyScoreReq{},
            [this](const CGMoneyScoreRes& reply) { score_->SetString(text::score(reply.Score)); },
            {.wait = kNoWaitBox, .repeat = GamePlayer::Repeat::Sent});
}

void MarketListUI::refresh() {
    const Tab tab = static_cast<Tab>(tabs_->current());
    tabs_->item(Fame)->setVisible(hub().info.Level >= Func::kFameLevel);
    searchRow_->setVisible(tab != Gems && tab != Fame);
    gems_->SetString(text::gems(hub().info.Rmb));
    if (tab == Fame) showFame();
    lists_[tab]->SetDataCurPage(offers(tab), search_);
}

void MarketListUI::showFame() {
    const int redraws = hub().info.FameStoreFreshNum;
    redrawsLeft_->SetString(text::changesLeft(Func::kFameRedraws - redraws));
    redraw_->setEnabled(redraws < Func::kFameRedraws);
    fame_->SetString(text::fame(BigNum::toGameStr(hub().fameNum)));
}

std::vector<Offer> MarketListUI::offers(Tab tab) {
    const MarketData& market = hub().market;
    const int level = hub().info.Level;
    std::vector<Offer> all = tab == Parts    ? offersOf(market.GetPartDataVec(level))
                             : tab == Trains ? offersOf(market.GetTrainMarketDataVec(level))
                             : tab == Gems   ? offersOf(market.GetTrainRmbMarketDataVec())
                             : tab == Score  ? scoreOffers()
                                             : fameOffers();
    // A train's parts for score are found by the train's name.
    std::erase_if(all, [&](const Offer& offer) {
        return !matches(tab == Score ? offer.trainName() : offer.name, search_);
    });
    for (Offer& offer : all) offer.golden = tab == Gems;
    return all;
}

std::vector<Offer> MarketListUI::scoreOffers() {
    std::vector<Offer> offers;
    for (const StaticMoneyScoreShopBean* row : StaticMgr::GetMoneyScoreShopKv()->m_vec) {
        Offer offer{.price = cell::spendingScore(row->price)};
        offer.take(row->award);
        if (!offer.train) continue;
        const StaticPartBean* part = StaticMgr::GetPart(offer.part);
        offer.name = part ? part->name : offer.trainName();
        const std::string question =
            cell::askExchange(row->price, row->name) + Func::noPlaceNoteOfAward(row->award);
        offer.buy = asking(question, weakly(this, [this, index = row->id] {
                               request(CGMoneyScoreBuyReq{.Idx = index}, [this](auto&) { opened(); });
                           }));
        offers.push_back(std::move(offer));
    }
    return offers;
}

std::vector<Offer> MarketListUI::fameOffers() {
    std::vector<Offer> offers;
    if (!hub().fameNotice) return offers;
    for (const CGFameElement& element : hub().fameNotice->FameList) {
        const StaticFameStoreBean* row = StaticMgr::GetFameStore(element.ProductID);
        if (!row) {
            offers.emplace_back().blank = true;
            continue;
        }
        Offer offer{.picture = row->picture, .name = row->name, .price = fameCell::price(row->price)};
        offer.take(row->award);
        if (!element.HasBuy)
            offer.buy = asking(fameCell::askBuy(row->price) + Func::noPlaceNoteOfAward(row->award),
                               weakly(this, [this, id = row->id] {
                                   request(CGBuyFameProductReq{.ProductID = id}, [](auto&) {});
                               }));
        offers.push_back(std::move(offer));
    }
    return offers;
}
