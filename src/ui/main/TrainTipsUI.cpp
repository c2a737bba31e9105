#include "ui/main/TrainTipsUI.h"

#include "data/Railway.h"
#include "staticdata/FuncNames.h"
#include "text/TrainTipsUI.h"

namespace text = texts::TrainTipsUI;

TrainTipsUI::TrainTipsUI(bool inOneRow) {
    Board on(this);
    setSize(inOneRow ? Size{484, 28} : frames::get("detail.png")->size);
    on.panel({size().w / 2, size().h / 2}, "detail.png", size())->setTouchMode(TouchMode::Cover);

    const struct {
        Phrase<> caption;
        float x, value, y;
        Color color;
        float inRow;
    } kLines[] = {{text::fameGoods, 55, 127, 59, kLightRed, 36},
                  {text::tokenGoods, 55, 127, 38, kLightGreen, 130},
                  {text::transitGoods, 55, 127, 17, kPink, 224},
                  {text::passengers, 175, 224, 59, kGold, 312},
                  {text::cargo, 175, 224, 38, kGold, 406}};
    for (int i = 0; i < 5; ++i) {
        const auto& line = kLines[i];
        const Vec2 caption = inOneRow ? Vec2{line.inRow, 14} : Vec2{line.x, line.y};
        const Vec2 value = inOneRow ? caption + Vec2{48, 0} : Vec2{line.value, line.y};
        on.label(caption, line.caption(), {.size = 18, .color = kWhite, .stroke = 1});
        values_[i] = on.label(value, "", {.size = 18, .color = line.color, .stroke = 1, .fit = 56});
    }
    setVisible(false);
}

void TrainTipsUI::setData(const Railway& railway, const TrainData* train) {
    const bool loaded = train && !train->isEmpty(railway);
    if (loaded) showLoad(railway, *train);
    if (loaded == IsShow()) return;
    SetShow(loaded);
    loaded ? FlyIn(1, Left) : FlyOut(1, Left);
}

void TrainTipsUI::showLoad(const Railway& railway, const TrainData& train) {
    int counts[3] = {};
    for (const int id : railway.GetVecLoadGoods(train.id())) {
        const GoodsData& goods = *railway.goods().find(id);
        const int type = Func::getGoodsType(goods.GetSgb());
        counts[Prestige] += type == GOODS_TYPE_PRESTIGE;
        counts[Token] += type == GOODS_TYPE_TOKEN;
        counts[Transit] += railway.isTransit(goods);
    }
    for (int i = 0; i < 3; ++i) values_[i]->SetString(std::to_string(counts[i]));
    values_[Passengers]->SetString(fmt("%d/%d", train.GetCurPerson(railway), train.getPersonSit(railway)));
    values_[Cargo]->SetString(fmt("%d/%d", train.GetCurCargo(railway), train.getCargoSit(railway)));
}
