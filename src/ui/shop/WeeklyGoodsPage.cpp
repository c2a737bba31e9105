#include "ui/shop/WeeklyGoodsPage.h"

#include "panel/BlackMarketRulePanel.h"
#include "panel/BuyGoldPanel.h"
#include "player/FuncPlayer.h"
#include "text/BlackMarketCellRenderer.h"
#include "text/BlackMarketPanel.h"
#include "ui/shop/BlackMarketList.h"

namespace {

namespace text = texts::BlackMarketPanel;
namespace card = texts::BlackMarketCellRenderer;

struct Currency {
    int CGPlayerInfoNotice::* owned;
    int storePage;
    Phrase<'d'> price;
    Phrase<'d', 's'> askBuy;
    Phrase<> askGetMore;
};
constexpr Currency kCurrencies[] = {
    {&CGPlayerInfoNotice::Token, BG_PANEL_TYPE_TOKEN, card::tokens, card::askBuyForTokens,
     card::askGetTokens},
    {&CGPlayerInfoNotice::Crystal, BG_PANEL_TYPE_CAPTAIN, card::crystals, card::askBuyForCrystals,
     card::askGetCrystals},
};

/// A train goes by its type, a part by its type below zero.
bool isTrain(const CGBlackmarketListElement& goods) { return goods.TrainTypeID > 0; }

void askToBuy(const CGBlackmarketListElement& goods, const std::string& name, const Currency& money) {
    if (hub().info.*money.owned < goods.Price)
        return ui::ask(money.askGetMore(),
                       [page = money.storePage] { panel::BuyGoldPanel::open({.page = page}); });
    ui::ask(money.askBuy(goods.Price, name) + (isTrain(goods) ? Func::noPlaceNote(goods.TrainTypeID) : ""),
            [id = goods.TrainTypeID] { hub().ReqBlackmarketBuy(id); });
}

Offer offerOf(const CGBlackmarketListElement& goods, const Currency& money) {
    Offer offer{.price = money.price(goods.Price),
                .stock = card::left() + std::to_string(goods.Num),
                .soldOut = goods.Num <= 0};
    if (isTrain(goods)) offer.train = goods.TrainTypeID;
    else offer.takePart(-goods.TrainTypeID);
    offer.name = isTrain(goods) ? offer.trainName() : orEmpty(StaticMgr::GetPart(offer.part)).name;
    if (!offer.soldOut) offer.buy = [goods, money, name = offer.name] { askToBuy(goods, name, money); };
    return offer;
}

}  // namespace

void WeeklyGoodsPage::build() {
    goods_ = blackMarketList(*this, {card::buy, card::hint, card::empty});
    label({335, 72}, text::hint(), {.size = 18, .box = {300, 70}, .valign = VAlign::Top});
    button({722, 81}, Look::Blue, text::rules(), [] { panel::BlackMarketRulePanel::open(); });
    refreshOn({Change::Market});
}

void WeeklyGoodsPage::refresh() {
    const auto* week = StaticMgr::GetBlackmarketMap(hub().blackmarket.Week);
    std::vector<Offer> offers;
    for (const CGBlackmarketListElement& goods : hub().blackmarket.List)
        if (week && week->m_map.contains(goods.TrainTypeID) &&
            week->m_map.at(goods.TrainTypeID)->currency == money_)
            offers.push_back(offerOf(goods, kCurrencies[money_]));
    goods_->SetDataCurPage(std::move(offers));
}
