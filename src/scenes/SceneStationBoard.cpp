#include "scenes/SceneStationBoard.h"

#include <algorithm>

#include "text/SceneStationBoard.h"
#include "widgets/Board.h"

SceneStationBoard::SceneStationBoard(int station) {
    Board on(this);
    if (const StaticStationBean* row = StaticMgr::GetStation(station)) {
        Sprite* picture = on.picture({-45, 0}, fmt("station_board%d.png", row->size), {.z = 100});
        picture->setPlacedByCorner(true);
        auto* name = on.label({0, 85}, row->name, {.size = 18, .z = 120, .font = FN_HAIBAO});
        name->setScale(std::min(1.f, 78 / name->size().w));
    }

    add(info_ = make<Node>(), 105);
    info_->setVisible(false);
    auto* slate = make<Shapes>();
    slate->polygon({{-43, -4}, {-43, 68}, {43, 68}, {43, -4}}, {24, 40, 72, 250}, 2, {255, 255, 255, 150});
    info_->add(slate);
    Board info(info_);
    const auto text = [&](Vec2 at, const std::string& words, float size, Color color) {
        return info.label(at, words, {.size = size, .align = Align::Centre, .color = color, .stroke = 2});
    };
    constexpr Color yellow{255, 255, 0}, green{0, 255, 0}, cyan{0, 255, 255}, pink{255, 130, 255},
        red{255, 90, 80};
    text({-14, 54}, texts::SceneStationBoard::fame(), 17, red);
    text({-14, 33}, texts::SceneStationBoard::chests(), 17, pink);
    const std::pair<Vec2, Color> counts[] = {
        {{-27, 11}, yellow}, {{0, 11}, green}, {{27, 11}, cyan}, {{27, 33}, pink}, {{27, 54}, red}};
    for (size_t i = 0; i < std::size(counts); ++i)
        counts_[i] = text(counts[i].first, "0", 18, counts[i].second);
}

void SceneStationBoard::InitInfo(const std::vector<const GoodsData*>& waiting) {
    int numbers[std::extent_v<decltype(counts_)>]{};
    for (const GoodsData* goods : waiting) {
        const int use = goods->type().useType;
        if (use >= GOODS_USE_TYPE_NORMAL && use <= GOODS_USE_TYPE_RED)
            ++numbers[use == GOODS_USE_TYPE_NORMAL && goods->type().resultType == GOODS_RESULT_TYPE_NORMAL
                          ? 0
                          : use + 1];
    }
    for (size_t i = 0; i < std::size(counts_); ++i) counts_[i]->SetString(std::to_string(numbers[i]));
}
