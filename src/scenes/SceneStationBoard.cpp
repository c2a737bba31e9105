#include "scenes/SceneStationBoard.h"

#include <algorithm>

#include "text/SceneStationBoard.h"
#include "widgets/Board.h"

SceneStationBoard::SceneStationBoard(int station) {
    Board on(this);
    if (const StaticStationBean* row = StaticMgr::GetStation(station)) {
        Sprite* picture =
            on.picture({-45, 0}, fmt("station_board%d.png", std::clamp(row->size, 1, 4)), {.z = 100});
        picture->setPlacedByCorner(true);
        auto* name = on.label({0, 85}, row->name, {.size = 18, .z = 120, .font = FN_HAIBAO});
        name->setScale(std::min(1.f, 78 / name->size().w));
    }

    add(info_ = make<Node>(), 105);
    info_->setVisible(false);
    auto* slate = make<Shapes>();
    slate->box({-60, -6, 120, 76}, 12, kInk);
    slate->box({-58, -4, 116, 72}, 10, {28, 76, 136});
    info_->add(slate);
    Board info(info_);
    namespace text = texts::SceneStationBoard;
    const struct {
        Phrase<> caption;
        Vec2 at;
        float size;
        Color color;
    } kCounts[] = {{text::ordinary, {-34, 54}, 20, kGold},
                   {text::tokens, {-54, 31}, 15, kLightGreen},
                   {text::alliance, {3, 31}, 15, kLightBlue},
                   {text::chests, {-54, 10}, 15, kPink},
                   {text::fame, {3, 10}, 15, kLightRed}};
    for (size_t i = 0; i < std::size(kCounts); ++i) {
        const auto& [caption, at, size, color] = kCounts[i];
        info.line(at, caption(), 2 * size, {.size = size, .color = color});
        counts_[i] = info.line(at + Vec2{2 * size + 3, 0}, "0", size * 1.3f, {.size = size, .color = kWhite});
    }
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
