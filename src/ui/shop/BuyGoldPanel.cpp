#include "ui/shop/BuyGoldPanel.h"

#include <algorithm>

#include "engine/Action.h"
#include "foundation/media/AniMgr.h"
#include "host/MyIapDelegate.h"
#include "panel/PeluOrderListUI.h"
#include "text/BuyGoldPanel.h"
#include "ui/shop/RechargeShopPage.h"

namespace {

constexpr int kCaptain = 212, kMostCaptains = 500;

namespace text = texts::BuyGoldPanel;

struct Pack {
    int commodity, pictures;  // how many lie in the pile
};
struct Page {
    int type;
    Phrase<> name, description;
    const char* picture;
    std::vector<Pack> packs;
};
const std::vector<Page> kPages = {
    {BG_PANEL_TYPE_GEM,
     text::tabGems,
     text::aboutGems,
     "56baoshi.png",
     {{138, 1}, {139, 2}, {140, 2}, {141, 3}, {142, 4}, {143, 5}, {144, 7}, {145, 10}}},
    {BG_PANEL_TYPE_TOKEN,
     text::tabTokens,
     text::aboutTokens,
     "diangjuandonghua.png",
     {{101, 1}, {102, 2}, {103, 3}, {104, 6}}},
    {BG_PANEL_TYPE_CAPTAIN,
     text::tabCaptains,
     {},
     "crystal.png",
     {{kCaptain, 0}, {219, 1}, {220, 2}, {221, 3}, {222, 4}}},
    {BG_PANEL_TYPE_GOLD,
     text::tabGold,
     text::aboutGold,
     "jingbidonghua.png",
     {{1, 1}, {11, 2}, {12, 3}, {13, 6}}},
    {BG_PANEL_TYPE_GreenCrystal,
     text::tabGreenCrystals,
     {},
     "emerald.png",
     {{1385, 1}, {1386, 2}, {1387, 3}, {1388, 4}}},
};

const int kShopTab = static_cast<int>(kPages.size());

int tabOf(int type) {
    if (type == BG_PANEL_TYPE_RechargeShop) return kShopTab;
    const auto page = std::ranges::find(kPages, type, &Page::type);
    return page == kPages.end() ? tabOf(BG_PANEL_TYPE_TOKEN) : static_cast<int>(page - kPages.begin());
}

MyLabelTTF* counter(Board& on, Vec2 at, const char* frame) {
    on.picture(at, frame, {.z = 2});
    return on.line(at + Vec2{85, 0}, "", 130,
                   {.size = 24, .align = Align::Right, .color = kGold, .stroke = 2, .font = FN_HAIBAO});
}

void showOrders() {
    if (hub().orders.IsNeedQueryList())
        hub().ReqPeluOrderOpt(PELU_ORDER_OPTTAG_LIST, hub().orders.GetLastOrderID());
    else panel::PeluOrderListUI::open();
}

void buyCaptain() {
    if (hub().info.CapMaxNum < kMostCaptains) hub().ReqThirdBuyTip(kCaptain);
    else ui::tell(text::captainSlotsFull());
}

}  // namespace

struct BuyGoldPanel::Card {
    const Page* page;
    Pack pack;
    int64_t price;
};

namespace {

struct PackCell : BoardCell<BuyGoldPanel::Card> {
    void show(int, const BuyGoldPanel::Card* offer) override {
        if (!offer) return;
        const auto& [page, pack, price] = *offer;
        const int id = pack.commodity;
        const auto* row = StaticMgr::GetCommodity(id);
        if (id == kCaptain) {
            picture({}, "pic/captain_buy.png");
            return sell(text::price(price), buyCaptain);
        }
        picture({}, "trainshopcard_market.png");
        AniMgr::NewAniRF(this, 0, 23, "marketstar", "marketstar0001.png")->setZ(3);
        pile(page->picture, pack.pictures);
        picture({0, 54}, "traingaragecellmarket1_slip.png", {.z = 4});
        if (page->type == BG_PANEL_TYPE_GEM) {
            const ProductInfo_t& product = MyIapDelegate::shared().GetProductInfoByCoid(id);
            name(product.title);
            picture({102, 20}, "halfprice.png", {.z = 7, .scale = 0.8f});
            return sell(product.price, [id] { hub().ReqBuyGem(id); });
        }
        name(row ? row->name : "");
        sell(text::gems(price), [id] { hub().ReqThirdBuyTip(id); });
    }

 private:
    void name(const std::string& name) {
        line({-112, 54}, name, 220, {.size = 22, .color = kGold, .stroke = 2, .font = FN_HAIBAO});
    }
    void sell(const std::string& price, std::function<void()> buy) {
        line({-118, -51}, price, 140, {.size = 22});
        button({84, -51}, "restart", text::buy(), std::move(buy), {.size = 20, .scale = 0.9f});
    }
    /// More than four lie in two rows, the lower one in front.
    void pile(const char* what, int count) {
        const int upper = count > 4 ? (count + 1) / 2 : count;
        const float apart = upper > 3 ? 32 : 42;
        for (int i = 0; i < count; ++i) {
            const bool lower = i >= upper;
            const int beside = lower ? count - upper : upper, place = lower ? i - upper : i;
            const float x = (static_cast<float>(place) - static_cast<float>(beside - 1) / 2) * apart;
            picture({x, count == upper ? 4.f : lower ? -8.f : 16.f}, what, {.z = lower ? 6 : 5});
        }
    }
};

}  // namespace

void BuyGoldPanel::open() {
    OnShow();
    tabs_->item(kShopTab)->setVisible(isRechargeShopOpen());
    tabs_->show(tabOf(given().page));
    showTab();
}

void BuyGoldPanel::build() {
    tabbedFrame(text::title());
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> pages;
    const auto addTab = [&](const std::string& name, Board on) {
        faces.push_back({{250 + 92 * static_cast<float>(faces.size()), 477}, name});
        pages.push_back(on);
    };
    for (const Page& kind : kPages) {
        Board on = page();
        packs_.push_back(
            on.pagedList({480, 293}, 2, 2, {268, 147}, [] { return make<PackCell>(); },
                         {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 119}}));
        on.label({315, 70}, kind.description(), {.size = 18, .box = {238, 70}});
        addTab(kind.name(), on);
        for (const auto& [id, pictures] : kind.packs)
            prices_[id] = hub().getThirdBuyPrice(id, orEmpty(StaticMgr::GetCommodity(id)).price);
    }
    rechargeShop_ = put(make<RechargeShopPage>(), {}, 5);
    addTab(text::tabShop(), rechargeShop_->board());
    tabs_ = tabs(faces, [this](int) { showTab(); });
    tabs_->setPages(pages);

    gems_ = counter(*this, {680, 70}, "baosixianshikuang.png");
    crystals_ = counter(pages[tabOf(BG_PANEL_TYPE_CAPTAIN)], {290, 70}, "crystalbg.png");
    Board& green = pages[tabOf(BG_PANEL_TYPE_GreenCrystal)];
    green.picture({226, 70}, "emerald.png", {.z = 2, .fit = {44, 44}});
    greenCrystals_ = green.line({256, 70}, "", 200, {.size = 24, .font = FN_HAIBAO});

    Board& gems = pages[tabOf(BG_PANEL_TYPE_GEM)];
    const Button small{.size = 26, .scale = 0.64f};
    gems.button({471, 70}, Look::Blue, text::orders(), showOrders, small);
    gems.button({545, 70}, Look::Blue, text::refresh(), [] { MyIapDelegate::shared().init(); }, small);
    wait_ = gems.picture({480, 293}, "set_up_icon.png", {.z = 30});
    wait_->run(forever(rotateBy(1, 360)));
    MyIapDelegate::shared().onReady = weakly(this, [this] { redraw(); });
    refreshOn({Change::Money, Change::Player});
}

void BuyGoldPanel::showTab() {
    const int tab = tabs_->current();
    if (tab == kShopTab) rechargeShop_->open();
    refresh();
}

void BuyGoldPanel::refresh() {
    gems_->SetString(text::price(hub().info.Rmb));
    crystals_->SetString(std::to_string(hub().info.Crystal));
    greenCrystals_->SetString(std::to_string(hub().info.GreenCrystal));

    const int tab = tabs_->current();
    if (tab == kShopTab) return;
    const Page& page = kPages[tab];
    const bool ready =
        page.type != BG_PANEL_TYPE_GEM || MyIapDelegate::shared().IsQueryProductFromAppStoreOk();
    wait_->setVisible(!ready);
    std::vector<Card> offers;
    for (const Pack& pack : page.packs)
        if (ready) offers.push_back({&page, pack, prices_.at(pack.commodity)});
    packs_[tab]->SetDataCurPage(offers);
}
