#include "ui/shop/BuyGoldPanel.h"

#include <algorithm>

#include "engine/Action.h"
#include "foundation/media/AniMgr.h"
#include "host/MyIapDelegate.h"
#include "text/BuyGoldPanel.h"

namespace {

constexpr Color kYellow{250, 250, 16}, kToken{0, 255, 255};
constexpr int kCaptain = 212, kMostCaptains = 500;

namespace text = texts::BuyGoldPanel;

struct Pack {
    int commodity, pictures;  // how many lie in the pile
};
struct Page {
    int type;
    Phrase<> name, description;
    const char* picture;
    Color color;
    std::vector<Pack> packs;
};
const std::vector<Page> kPages = {
    {BG_PANEL_TYPE_GEM,
     text::tabGems,
     text::aboutGems,
     "56baoshi.png",
     kYellow,
     {{138, 1}, {139, 2}, {140, 2}, {141, 3}, {142, 4}, {143, 5}, {144, 7}, {145, 10}}},
    {BG_PANEL_TYPE_TOKEN,
     text::tabTokens,
     text::aboutTokens,
     "diangjuandonghua.png",
     kToken,
     {{101, 1}, {102, 2}, {103, 3}, {104, 6}}},
    {BG_PANEL_TYPE_CAPTAIN,
     text::tabCaptains,
     {},
     "crystal.png",
     kYellow,
     {{kCaptain, 0}, {219, 1}, {220, 2}, {221, 3}, {222, 4}}},
    {BG_PANEL_TYPE_GOLD,
     text::tabGold,
     text::aboutGold,
     "jingbidonghua.png",
     kYellow,
     {{1, 1}, {11, 2}, {12, 3}, {13, 6}}},
    {BG_PANEL_TYPE_GreenCrystal,
     text::tabGreenCrystals,
     {},
     "emerald.png",
     kYellow,
     {{1385, 1}, {1386, 2}, {1387, 3}, {1388, 4}}},
};

const Page& pageOf(int type) {
    const auto page = std::ranges::find(kPages, type, &Page::type);
    return page == kPages.end() ? pageOf(BG_PANEL_TYPE_TOKEN) : *page;
}

void buyCaptain() {
    if (hub().info.CapMaxNum < kMostCaptains) hub().ReqThirdBuyTip(kCaptain);
    else ui::tell(text::captainSlotsFull());
}

}  // namespace

struct BuyGoldPanel::Card {
    const Page* page;
    Pack pack;
};

namespace {

struct PackCell : BoardCell<BuyGoldPanel::Card> {
    void show(int, const BuyGoldPanel::Card* offer) override {
        if (!offer) return;
        const auto& [page, pack] = *offer;
        const int id = pack.commodity;
        const auto* row = StaticMgr::GetCommodity(id);
        const int64_t price = hub().getThirdBuyPrice(id, row ? row->price : 0);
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
            name(product.title, page->color);
            return sell(product.price, [id] { hub().ReqBuyGem(id); });
        }
        name(row ? row->name : "", page->color);
        sell(text::gems(price), [id] { hub().ReqThirdBuyTip(id); });
    }

 private:
    void name(const std::string& name, Color color) {
        line({-112, 54}, name, 220, {.size = 22, .color = color, .stroke = 2, .font = FN_HAIBAO});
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

void BuyGoldPanel::open(const PanelArgs& args) {
    page_ = pageOf(static_cast<int>(args[0])).type;
    OnShow();
    showPage(page_);
    if (args[1] == 2) packs_->GotoPage(2);
}

void BuyGoldPanel::build() {
    frame(text::title(), {.innerAt = {480, 282}});
    std::vector<std::pair<Vec2, std::string>> faces;
    for (const Page& page : kPages)
        faces.push_back({{250 + 92 * static_cast<float>(faces.size()), 477}, page.name()});
    tabs_ = tabs(faces, [this](int tab) { showPage(kPages[static_cast<size_t>(tab)].type); });
    packs_ = pagedList({480, 293}, 2, 2, {268, 147}, [] { return make<PackCell>(); },
                       {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 119}});
    description_ = label({315, 70}, "", {.size = 18, .box = {238, 70}});
    const Button small{.size = 26, .scale = 0.64f};
    orders_ = button(
        {471, 70}, Look::Blue, text::orders(),
        [] {
            if (hub().orders.IsNeedQueryList())
                hub().ReqPeluOrderOpt(PELU_ORDER_OPTTAG_LIST, hub().orders.GetLastOrderID());
            else panels().open(Panel::PeluOrderListUI);
        },
        small);
    refresh_ = button(
        {545, 70}, Look::Blue, text::refresh(), [] { MyIapDelegate::shared().init(); }, small);
    moneyFrame_ = picture({680, 70}, "baosixianshikuang.png", {.z = 2});
    money_ =
        line({765, 70}, "", 130,
             {.size = 24, .align = Align::Right, .color = {255, 255, 0}, .stroke = 2, .font = FN_HAIBAO});

    auto* gear = picture({480, 293}, "set_up_icon.png", {.z = 30});
    gear->run(forever(rotateBy(1, 360)));
    wait_ = gear;
    MyIapDelegate::shared().onReady = weakly(this, [this] { refresh(); });
    refreshOn({Change::Money, Change::Player});
}

void BuyGoldPanel::showPage(int page) {
    page_ = page;
    packs_->Clear();
    refresh();
}

void BuyGoldPanel::refresh() {
    const Page& page = pageOf(page_);
    tabs_->show(static_cast<int>(&page - kPages.data()));
    description_->SetString(page.description());
    const auto& info = hub().info;
    const bool crystals = page.type == BG_PANEL_TYPE_CAPTAIN;
    moneyFrame_->setFrame(crystals ? "crystalbg.png" : "baosixianshikuang.png");
    money_->SetString(std::to_string(crystals ? info.Crystal : info.Rmb));

    const bool gems = page.type == BG_PANEL_TYPE_GEM;
    for (MyButton* ofOrders : {orders_, refresh_}) ofOrders->setVisible(gems);
    const bool ready = !gems || MyIapDelegate::shared().IsQueryProductFromAppStoreOk();
    wait_->setVisible(!ready);
    std::vector<Card> offers;
    for (const Pack& pack : page.packs)
        if (ready) offers.push_back({&page, pack});
    packs_->SetDataCurPage(offers);
}
