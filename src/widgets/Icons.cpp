#include "widgets/Icons.h"

#include <algorithm>

#include "engine/Director.h"
#include "staticdata/StaticMgr.h"
#include "text/Func.h"

namespace Func {

static Vec2 toMiddle() { return {(SCR_W - 960) / 2, (SCR_H - 640) / 2}; }

void AdjustPos(Node* node, bool scale) {
    if (scale && SCR_SCALE != 1) node->setScale(SCR_SCALE);
    const auto children = node->children();
    for (const auto& child : children) AdjustPosChild(child);
}

void AdjustPosChild(Node* node) { node->setPosition(node->position() + toMiddle()); }

Sprite* NewTileSp(const std::string& prefix, const std::string& suffix, int count) {
    auto* strip = make<Sprite>();
    Size size{};
    for (int i = 1; i <= count; ++i) {
        auto* tile = make<Sprite>(prefix + std::to_string(i) + suffix);
        tile->setPlacedByCorner(true);
        tile->setPosition(size.w, 0);
        strip->add(tile);
        size = {size.w + tile->size().w, std::max(size.h, tile->size().h)};
    }
    strip->setSize(size);
    return strip;
}

Sprite* newIcon(const std::string& frame, Vec2 at, Size box, Fit fit) {
    Frame* picture = frames::find(frame);
    if (!picture) return nullptr;
    auto* icon = fitInto(make<Sprite>(picture), box, fit);
    icon->setPosition(at);
    return icon;
}

std::string getEquipRes(int kind) {
    return kind >= 1 && kind <= 3 ? "TrainAccessory" + std::to_string(kind) + ".png" : "";
}

Sprite* newNaCargoImg(int cargoType, Vec2 at, Size box) {
    return newIcon("sp_" + std::to_string(cargoType) + ".png", at, box);
}
Sprite* newNaEquipImg(int kind, Vec2 at, Size box) { return newIcon(getEquipRes(kind), at, box); }
Sprite* newEquipIcon(int kind, Vec2 at, Size box) { return newIcon(getEquipRes(kind), at, box, Fit::Cover); }

Sprite* newNaBuildingImg(int buildingId, Vec2 at, Size box) {
    const auto* row = StaticMgr::GetStaticZoneBuildShowBean(buildingId);
    return row ? newIcon(row->picture, at, box) : nullptr;
}

Sprite* newNaBuildingQualityImg(int quality, Vec2 at, Size box) {
    static const char* const frames[] = {"1_green_quality.png", "2_blue_quality.png", "3_purple_quality.png",
                                         "4_yellow_quality.png"};
    return quality >= 1 && quality <= 4 ? newIcon(frames[quality - 1], at, box) : nullptr;
}

std::string captainPicture(int looks) {
    const std::string frame = "captain_" + std::to_string(looks) + ".png";
    return frames::find(frame) ? frame : "captain_1.png";
}

std::string GetPartRes(int partId) {
    const auto* part = StaticMgr::GetPart(partId);
    const int quality = part ? part->partClass : 3;
    return "pic/part_icon/part_" + std::to_string(quality >= 0 && quality <= 3 ? quality : 3) + ".png";
}

void setTrainGroupLevelText(MyLabelTTF* label, int type) {
    static constexpr Color colors[] = {kLightGreen,     kLightBlue, {200, 160, 255},
                                       {255, 190, 100}, kLightRed,  kPink};
    label->setColor(type >= 1 && type <= 6 ? colors[type - 1] : kWhite);
}

void setTrainGroupLevelOnPale(MyLabelTTF* label, int level) {
    if (level < 1) return;
    setTrainGroupLevelText(label, level);
    label->SetStoke(kInk, 1);
}

void getFightGroupLvNameAndColor(MyLabelTTF* label, int level, const std::string& format) {
    static constexpr struct {
        int from;
        Phrase<> name;
        Color color;
    } ranks[] = {{60, texts::Func::teamLegend, kLightRed},
                 {36, texts::Func::teamAce, kPink},
                 {18, texts::Func::teamElite, kGold},
                 {6, texts::Func::teamRegular, kLightGreen},
                 {0, texts::Func::teamNovice, kWhite}};
    const auto* rank =
        std::find_if(std::begin(ranks), std::end(ranks) - 1, [&](auto& r) { return level >= r.from; });
    label->setColor(rank->color);
    label->SetString(fmt(format, rank->name()));
    label->SetStoke(kInk, 1);
}

}  // namespace Func
