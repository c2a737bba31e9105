#include "scenes/ZoneLayers.h"

#include "staticdata/StaticMgr.h"

namespace {

constexpr Vec2 kLift{0, 15};  // of the building in the hand, with its cells and arrows
constexpr const char *NA_GREEN_GRID = "ground001_1x1.png", *NA_RED_GRID = "ground002_1x1.png",
                     *NA_SHADOW_1X1 = "shadow_1x1.png", *NA_ARROW_BIG = "arrow_big.png";

Sprite* addPicture(Node& on, const std::string& frame, Vec2 at, Vec2 anchor, bool mirrored = false) {
    auto* picture = make<Sprite>(frame);
    picture->setAnchor(anchor);
    picture->setPosition(at);
    picture->setScale(mirrored ? -1 : 1, 1);
    on.add(picture);
    return picture;
}

void addCell(Node& on, const char* frame, Vec2 corner) { addPicture(on, frame, corner, {0, 1}); }

/// Null for a building without a picture.
Sprite* addBuilding(Node& on, const ZoneUtil& grid, const ZoneBuildData& building, Vec2 lift = {}) {
    const auto* kind = building.getCfg();
    if (!kind || kind->picture.empty()) return nullptr;
    return addPicture(on, kind->picture, grid.calcShow(building) + lift, {0, 0}, building.mirror);
}

}  // namespace

void ZoneAllBuildShow::refresh(const ZoneUtil& grid, const ZoneData& zone) {
    removeAll();
    pictures_.clear();
    std::vector<const ZoneBuildData*> buildings;
    std::vector<Footprint> footprints;
    for (const auto& [gid, building] : zone.buildings()) {
        buildings.push_back(&building);
        footprints.push_back(building.footprint());
    }
    for (const size_t i : ZoneUtil::backToFront(footprints))
        if (Sprite* picture = addBuilding(*this, grid, *buildings[i])) pictures_[buildings[i]->gid] = picture;
}

void ZoneAllBuildShow::hideOnly(int gid) {
    for (const auto& [of, picture] : pictures_) picture->setVisible(of != gid);
}

void ZoneAllBuildShow::showUpArrow(int gid) {
    removeUpArrow();
    if (!pictures_.contains(gid)) return;
    const Rect box = pictures_[gid]->box();
    arrow_ = addPicture(*this, NA_ARROW_BIG, {box.centre().x, box.top() + NA_GRID_PIXEL_HEIGHT}, {0.5f, 1});
}

void ZoneAllBuildShow::removeUpArrow() {
    if (arrow_) arrow_->removeFromParent();
}

void ZoneCanBuildShow::refresh(const ZoneUtil& grid, const ZoneMatrix& matrix) {
    removeAll();
    for (const ZoneCell cell : matrix.whole().cells())
        addCell(*this, matrix.At(cell) ? NA_RED_GRID : NA_GREEN_GRID, grid.calcWorld(cell));
}

void ZoneEditBuild::select(const ZoneUtil& grid, const ZoneData& zone, const ZoneBuildData& building) {
    removeAll();
    const Footprint footprint = building.footprint();
    const auto cells = footprint.cells();
    for (const ZoneCell cell : cells) addCell(*this, NA_SHADOW_1X1, grid.calcWorld(cell));
    addBuilding(*this, grid, building, kLift);
    for (const ZoneCell cell : cells)
        addCell(*this, zone.isFreeFor(building, cell) ? NA_GREEN_GRID : NA_RED_GRID,
                grid.calcWorld(cell) + kLift);
    const auto arrows = ZoneUtil::getSelectRes(footprint.width, footprint.depth);
    if (!arrows.picture.empty())
        addPicture(*this, arrows.picture, grid.centre(footprint) + kLift, {0.5f, 0.5f}, arrows.mirrored);
}
