#include "ui/zone/NaSellMatchShopPanel.h"

#include "player/FuncPlayer.h"
#include "text/NaSellMatchShopCellRenderer.h"
#include "text/NaSellMatchShopPanel.h"
#include "ui/main/SearchField.h"

namespace text = texts::NaSellMatchShopPanel;
namespace word = texts::NaSellMatchShopCellRenderer;

void NaSellMatchShopPanel::build() {
    largeFrame(text::title());
    tabs_ = zoneCardTabs(
        *this,
        {text::tabBuildingDrawings(), text::tabTrainDrawings(), text::tabTrains(), text::tabGreenCrystals()},
        [this](int) {
            search_.clear();
            list_->Clear();
            refresh();
        });
    list_ = zoneCards(*this, 1, true);
    scoreLine_ = line({110, 66}, "", 300, {.font = FN_HAIBAO});
    searchField(*this, {670, 66}, 200, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
}

void NaSellMatchShopPanel::opened() {
    request(CGNaSellMatchShopInfoReq{},
            [this](const CGNaSellMatchShopInfoRes& reply) { score_ = wholeScore(reply.UseScore); });
}

void NaSellMatchShopPanel::buy(int goods) {
    request(CGNaSellMatchShopBuyReq{.GoodsId = goods}, [this](const CGNaSellMatchShopBuyRes& reply) {
        score_ = wholeScore(reply.UseScore);
        search_.clear();
    });
}

void NaSellMatchShopPanel::refresh() {
    if (!score_) return;
    scoreLine_->SetString(text::myScore(*score_));
    std::vector<ZoneCard> cards;
    for (const StaticNaSellMatchShopBean* goods : StaticMgr::GetStaticNaSellMatchShopKv()->m_vec)
        if (goods->tab == tabs_->current() && matches(goods->name, search_)) cards.push_back(cardOf(*goods));
    list_->SetDataCurPage(std::move(cards), search_);
}

ZoneCard NaSellMatchShopPanel::cardOf(const StaticNaSellMatchShopBean& goods) {
    ZoneCard card{.picture = goods.picture, .name = goods.name, .topRight = word::price(goods.price)};
    const auto* awards = StaticMgr::GetAwardVecByGroupId(goods.award);
    if (goods.picture.empty() && awards && !awards->m_vec.empty()) {
        const StaticAwardBean& first = *awards->m_vec.front();
        if (first.itemType == BagType_Na_BuildingDrawing) card.building = first.item;
        if (first.itemType == BagType_Train || first.itemType == BagType_Na_TrainDrawing)
            card.train = first.item;
    }
    card.buttons = {{Look::Blue, word::exchange(), {}}};
    if (*score_ < goods.price) return card;
    card.buttons[0].action = [this, id = goods.id, award = goods.award,
                              question = word::askExchange(goods.name, goods.price)] {
        ui::ask(question + Func::noPlaceNoteOfAward(award), weakly(this, [this, id] { buy(id); }));
    };
    return card;
}
