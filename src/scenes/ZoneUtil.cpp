#include "scenes/ZoneUtil.h"

#include "foundation/Format.h"

Vec2 ZoneUtil::calcPixel(float cols, float rows) {
    return {std::trunc(NA_GRID_PIXEL_WIDTH_HALF * (cols - rows)),
            std::trunc(NA_GRID_PIXEL_HEIGHT_HALF * (cols + rows))};
}

Vec2 ZoneUtil::calcWorld(ZoneCell cell) const { return origin + calcPixel(cell.col, cell.row); }

Vec2 ZoneUtil::foot(ZoneCell cell) const {
    return calcWorld(cell) + Vec2{NA_GRID_PIXEL_WIDTH_HALF, -NA_GRID_PIXEL_HEIGHT};
}

Vec2 ZoneUtil::centre(const Footprint& footprint) const {
    return foot(footprint.start) + calcPixel(footprint.width * 0.5f, footprint.depth * 0.5f);
}

std::optional<ZoneCell> ZoneUtil::cellAt(Vec2 world) const {
    const Vec2 from = world - foot({});
    // In whole numbers as long as possible, so that a point on an edge always belongs to the farther cell.
    const float col = (2 * from.y + from.x) / NA_GRID_PIXEL_WIDTH,
                row = (2 * from.y - from.x) / NA_GRID_PIXEL_WIDTH;
    if (col < 0 || row < 0) return {};
    return ZoneCell{static_cast<int>(col), static_cast<int>(row)};
}

Vec2 ZoneUtil::calcShow(const ZoneBuildData& building) const {
    const auto* kind = building.getCfg();
    if (!kind) return foot(building.start);
    return foot(building.start) -
           Vec2{float(building.mirror ? -kind->offsetX : kind->offsetX), float(kind->offsetY)};
}

ZoneUtil::Arrows ZoneUtil::getSelectRes(int width, int depth) {
    if (width == 3 && depth == 2) return {"arrow_2x3.png", true};
    const bool drawn = width == depth ? (width >= 1 && width <= 3) || width == 5 : width == 2 && depth == 3;
    return {drawn ? fmt("arrow_%dx%d.png", width, depth) : ""};
}

// No key can sort footprints of different shapes: a long building may be behind one neighbour and before
// another that begins nearer. So each is drawn after all that it may cover.
std::vector<size_t> ZoneUtil::backToFront(const std::vector<Footprint>& footprints) {
    const auto covers = [](const Footprint& near, const Footprint& far) {
        return near.start.col < far.endCol() && near.start.row < far.endRow();
    };
    std::vector<size_t> order;
    std::vector<bool> seen(footprints.size());
    const auto draw = [&](const auto& draw, size_t near) -> void {
        seen[near] = true;
        for (size_t far = 0; far < footprints.size(); ++far)
            if (!seen[far] && covers(footprints[near], footprints[far])) draw(draw, far);
        order.push_back(near);
    };
    for (size_t i = 0; i < footprints.size(); ++i)
        if (!seen[i]) draw(draw, i);
    return order;
}
