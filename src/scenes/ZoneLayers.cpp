#include "scenes/ZoneLayers.h"

#include <algorithm>
#include <ranges>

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

/// Whether a finger at this point of the screen is on the picture, or in a gap between its parts: those of
/// the big wheel are thin.
bool hasPixelsAt(const Sprite& picture, Vec2 at) {
    constexpr float kStep = 8, kFinger = 16;
    const Frame& frame = *picture.frame();
    const Vec2 in = picture.worldToLocal(at) - frame.offset;
    const auto isSeen = [&](float x, float y) {
        const Rect around{frame.pixels.x + x - kStep / 2, frame.pixels.top() - y - kStep / 2, kStep, kStep};
        return frame.texture->opaquePart(around).w > 0;
    };
    const float lowest = std::max(in.y - kFinger, 0.f), highest = std::min(in.y + kFinger, frame.pixels.h);
    const auto reaches = [&](float step) {  // to this side
        for (float x = in.x; x >= 0 && x <= frame.pixels.w; x += step)
            for (float y = lowest; y <= highest; y += kStep)
                if (isSeen(x, y)) return true;
        return false;
    };
    return reaches(-kStep) && reaches(kStep);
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
        if (Sprite* picture = addBuilding(*this, grid, *buildings[i]))
            pictures_.emplace_back(buildings[i]->gid, picture);
}

void ZoneAllBuildShow::hideOnly(int gid) {
    for (const auto& [of, picture] : pictures_) picture->setVisible(of != gid);
}

int ZoneAllBuildShow::buildingAt(Vec2 at) const {
    for (const auto& [gid, picture] : std::views::reverse(pictures_))
        if (hasPixelsAt(*picture, at)) return gid;
    return NA_BUILD_EMPTY_GID;
}

void ZoneAllBuildShow::showUpArrow(int gid) {
    removeUpArrow();
    const auto pressed = std::ranges::find(pictures_, gid, &std::pair<int, Sprite*>::first);
    if (pressed == pictures_.end()) return;
    const Rect box = pressed->second->box();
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

bool ZoneEditBuild::isAt(Vec2 at) const { return picture_ && hasPixelsAt(*picture_.get(), at); }

void ZoneEditBuild::select(const ZoneUtil& grid, const ZoneData& zone, const ZoneBuildData& building) {
    removeAll();
    const Footprint footprint = building.footprint();
    const auto cells = footprint.cells();
    for (const ZoneCell cell : cells) addCell(*this, NA_SHADOW_1X1, grid.calcWorld(cell));
    picture_ = addBuilding(*this, grid, building, kLift);
    for (const ZoneCell cell : cells)
        addCell(*this, zone.isFreeFor(building, cell) ? NA_GREEN_GRID : NA_RED_GRID,
                grid.calcWorld(cell) + kLift);
    const auto arrows = ZoneUtil::getSelectRes(footprint.width, footprint.depth);
    if (!arrows.picture.empty())
        addPicture(*this, arrows.picture, grid.centre(footprint) + kLift, {0.5f, 0.5f}, arrows.mirrored);
}
