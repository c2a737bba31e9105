#include "scenes/SceneStationPlatform.h"

#include <algorithm>

#include "data/FuncRailway.h"
#include "engine/Director.h"
#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "scenes/SceneStationBoard.h"
#include "staticdata/FuncNames.h"
#include "text/SceneStationGoods.h"
#include "widgets/Board.h"

namespace text = texts::SceneStationGoods;

static constexpr int kSummaryLevel = 10;  // from here on, boards can count instead of showing
static constexpr float kButtons = 110;    // the head-up display's, at the left

SceneStationPlatform::SceneStationPlatform()
    : boardNode_(make<Node>()), goodsNode_(make<Node>()), figures_(goodsNode_) {
    setPosition(0, 119);
    container_->add(boardNode_, 100);
    container_->add(goodsNode_, 100);
    shelves_ = {goodsNode_, boardNode_};
    whyEmpty_ = Board(this).label({SCR_W2 + 20, -23}, "", {.size = 20, .color = kWhite, .stroke = 2});
    SetCanTouch(true);
    scheduleUpdate();
}

Rect SceneStationPlatform::touchArea() const { return {kButtons, position().y - 15, SCR_W - kButtons, 130}; }

/// Between the heads one reaches the train behind them.
bool SceneStationPlatform::touchBegan(const Touch& touch) {
    constexpr float kShoulders = 85;
    return (touch.location.y < position().y + kShoulders || figureAt(touch.location)) &&
           GoodsRow::touchBegan(touch);
}

/// Whoever is dragged under the buttons at the left leaves them readable.
void SceneStationPlatform::fadeAtButtons() {
    const auto fade = [this](SpFlyXObj* item) {
        const float seen = (container_->position().x + item->position().x - kButtons + 30) / 50;
        item->setOpacity(static_cast<uint8_t>(255 * std::clamp(seen, 0.f, 1.f)));
    };
    for (SceneStationGoods* figure : figures_.all()) fade(figure);
    for (const auto& [destination, board] : boards_) fade(board);
}

void SceneStationPlatform::update(float) {
    if (!isShown() || !hasHub()) return;
    fadeAtButtons();
    const int64_t now = hub().GetSvrTm();
    if (whyEmpty_->isVisible())
        whyEmpty_->SetString(hidden_   ? text::otherKinds()
                             : served_ ? text::nextGoods(Func::FmtCDMS(StationData::GetRefresRemainMs(now)))
                                       : text::outOfReach());
    if (now <= nextRefresh_ || !hub().railway.GetCurSrcStationData()) return;
    nextRefresh_ = now + StationData::GetRefresRemainMs(now);
    hub().ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
}

void SceneStationPlatform::SetShowGoodsMode(int mode) {
    mode_ = mode;
    anew_ = true;
    RefreshData();
}

bool SceneStationPlatform::isLetThrough(const GoodsData& goods) const {
    const bool transit = hub().railway.isTransit(goods);
    if (mode_ <= 1) return mode_ == 0 || transit;
    if (transit) return false;
    const int type = Func::getGoodsType(goods.GetSgb());
    switch (mode_) {
        case 2:
            return type == GOODS_TYPE_BOX || type == GOODS_TYPE_PRESTIGE;
        case 3:
            return type == GOODS_TYPE_TOKEN;
        case 4:
            return hub().isMissionGoods(goods);
        default:
            return false;
    }
}

void SceneStationPlatform::RefreshData() {
    const int station = hub().railway.curSrcStation;
    const bool walk = !std::exchange(anew_, false) && station == station_;
    station_ = station;
    if (!walk) container_->setX(0);

    std::vector<GoodsData> goods;
    std::vector<PlatformLayout::Item> items;
    for (const GoodsData* item : hub().railway.GetShowGoodsVec(station)) {
        goods.push_back(*item);
        items.push_back({item->goods.EndStationID, !item->GetLoaded() && isLetThrough(*item)});
    }
    const PlatformLayout row = PlatformLayout::of(items, [&](int destination) {
        return hub().info.Level >= kSummaryLevel && hub().guidePassed() &&
               !opened_[station].contains(destination);
    });

    const auto& figures = figures_.show(goods);
    for (size_t i = 0; i < figures.size(); ++i) {
        SceneStationGoods* figure = figures[i];
        const auto [x, shown] = row.places[i];
        figure->moveTo(x, walk && figure->isVisible());
        figure->show(shown);
        figure->onHeld = [this, destination = items[i].destination] { loadAll(destination); };
    }
    showBoards(row, goods, walk);
    setOverflow(row.width - SCR_W);

    const bool empty = std::ranges::none_of(items, &PlatformLayout::Item::waits);
    whyEmpty_->setVisible(empty && hub().guidePassed());
    hidden_ = !std::ranges::all_of(goods, &GoodsData::GetLoaded);
    if (empty) served_ = Func::isWithinReach(hub().railway, station);
}

void SceneStationPlatform::showBoards(const PlatformLayout& row, const std::vector<GoodsData>& goods,
                                      bool walk) {
    std::map<int, SceneStationBoard*> old = std::exchange(boards_, {});
    for (const auto& [destination, x, summary] : row.boards) {
        SceneStationBoard*& board = boards_[destination];
        if (const auto known = old.extract(destination)) {
            board = known.mapped();
            board->moveTo(x, walk);
        } else {
            boardNode_->add(board = make<SceneStationBoard>(destination), 10);
            board->moveTo(x, false);
            board->onTap = [this, destination] { toggle(destination); };
        }
        std::vector<const GoodsData*> waiting;
        for (const GoodsData& item : goods)
            if (item.goods.EndStationID == destination && !item.GetLoaded()) waiting.push_back(&item);
        board->InitInfo(waiting);
        board->ShowBoardInfo(summary);
    }
    for (const auto& [destination, board] : old) board->removeFromParent();
}

void SceneStationPlatform::toggle(int destination) {
    if (hub().info.Level < kSummaryLevel) return;
    std::set<int>& opened = opened_[station_];
    if (!opened.erase(destination)) opened.insert(destination);
    anew_ = true;
    RefreshData();
}

void SceneStationPlatform::loadAll(int destination) {
    bool any = false;
    for (const SceneStationGoods* figure : std::vector(figures_.all())) {
        const GoodsData goods = figure->GetGd();
        if (goods.GetLoaded() || goods.goods.EndStationID != destination || !isLetThrough(goods)) continue;
        if (hub().LoadGoods(goods.id(), true) < 1) break;
        any = true;
    }
    if (any) hub().LoadGoodsRefsh();
    hub().TryDoGuide(GuideOp_BoardTrain);
}

SceneStationGoods* SceneStationPlatform::GetFirstCanLoadGoodsBySubType(int subType) const {
    const Railway& railway = hub().railway;
    const StationData* station = railway.GetCurSrcStationData();
    for (SceneStationGoods* figure : figures_.all())
        if (station && figure->isVisible() && figure->GetGd().type().subType == subType &&
            railway.GetIsCanLoad(*station, figure->GetGd()))
            return figure;
    return nullptr;
}
