/*
 * Keeps the plot in two forms: a map from grid id to building, and a matrix that holds for each
 * cell the id of the building on it, or 0. open() fills both from the server's reply, and place()
 * and remove() change them together. Queries read a cell's id in the matrix, then look it up in
 * the map. The counts of drawings live in a separate map that open() leaves alone.
 */
#include "data/ZoneData.h"

#include <algorithm>

#include "base/Log.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kOnThePlot = 1;  // the scene of a building that isn't in the bag

// Column 3, row 7 gives 100030007. Ids stay distinct while rows lie between 0 and 9999, and those
// of cells on the plot can't be mistaken for the matrix's 0 or -1.
int gridId(ZoneCell start) { return start.col * 10'000 + start.row + 100'000'000; }
}  // namespace

std::vector<ZoneCell> Footprint::cells() const {
    std::vector<ZoneCell> all;
    for (int col = start.col; col < endCol(); ++col)
        for (int row = start.row; row < endRow(); ++row) all.push_back({col, row});
    return all;
}

const StaticZoneBuildShowBean* ZoneBuildData::getCfg() const {
    return buildId > 0 ? StaticMgr::GetStaticZoneBuildShowBean(buildId) : nullptr;
}

Footprint ZoneBuildData::footprint() const {
    const auto* kind = getCfg();
    // Width and depth stay 0, so an unknown building covers no cells and passes fits(); place()
    // then turns it away.
    if (!kind) return {start};
    return mirror ? Footprint{start, kind->rows, kind->columns} : Footprint{start, kind->columns, kind->rows};
}

ZoneMatrix::ZoneMatrix(int rows, int columns)
    : rows_(std::max(rows, 0)), columns_(std::max(columns, 0)), cells_(size_t(rows_) * columns_) {}

int ZoneMatrix::At(ZoneCell cell) const {
    const bool inside = cell.col >= 0 && cell.col < columns_ && cell.row >= 0 && cell.row < rows_;
    return inside ? cells_[cell.row * columns_ + cell.col] : -1;
}

void ZoneMatrix::set(const Footprint& cells, int gid) {
    for (const ZoneCell cell : cells.cells())
        if (At(cell) >= 0) cells_[cell.row * columns_ + cell.col] = gid;
}

void ZoneMatrix::clear(int gid) { std::ranges::replace(cells_, gid, 0); }

const ZoneBuildData* ZoneData::buildingAt(ZoneCell cell) const {
    const auto found = buildings_.find(matrix_.At(cell));
    return found == buildings_.end() ? nullptr : &found->second;
}

bool ZoneData::isFreeFor(const ZoneBuildData& building, ZoneCell cell) const {
    const int holder = matrix_.At(cell);
    // A new building's gid is -1, which is also what a cell outside reads as; without holder > 0
    // such a cell would count as its own.
    return holder == 0 || (holder > 0 && holder == building.gid);
}

bool ZoneData::isOccupyuConflict(const ZoneBuildData& building) const {
    // Cells beyond the plot hold no building and so don't conflict, nor do those the building
    // itself covers.
    return std::ranges::any_of(building.footprint().cells(),
                               [&](ZoneCell cell) { return buildingAt(cell) && !isFreeFor(building, cell); });
}

bool ZoneData::standsAs(const ZoneBuildData& building) const {
    const auto stands = buildings_.find(building.gid);
    return stands != buildings_.end() && stands->second.start == building.start &&
           stands->second.mirror == building.mirror;
}

void ZoneData::open(const CGNaOpenRes& reply, int rows, int columns) {
    buildings_.clear();
    matrix_ = {rows, columns};
    prosperity = reply.Prosperity;
    for (const CGZoneBuildElement& one : reply.List) {
        const ZoneBuildData building{.dataId = static_cast<int64_t>(one.DataId),
                                     .buildId = one.Bid,
                                     .landscape = one.Landscape != 0,
                                     .mirror = one.Mirror == 1,
                                     .start = {one.X, one.Y}};
        // A building that doesn't fit is left out here, whereas place() alone would keep it
        // without cells.
        if (one.Scene == kOnThePlot && fits(building.footprint())) place(building);
    }
}

bool ZoneData::fits(const Footprint& footprint) const {
    return std::ranges::all_of(footprint.cells(), [this](ZoneCell cell) { return matrix_.At(cell) == 0; });
}

void ZoneData::place(ZoneBuildData building) {
    const Footprint footprint = building.footprint();
    if (!building.getCfg() || footprint.width < 0 || footprint.depth < 0)
        return log("The zone has a building that the tables lack: " + std::to_string(building.buildId));
    // The id follows from the start cell, so a moved building gets a new one. Call remove() before
    // placing it again, or its old entry and cells stay.
    building.gid = gridId(building.start);
    building.drawing = false;
    if (fits(footprint)) matrix_.set(footprint, building.gid);
    buildings_[building.gid] = building;
}

void ZoneData::remove(int64_t dataId, bool landscape) {
    const auto found = std::ranges::find_if(buildings_, [&](const auto& one) {
        return one.second.dataId == dataId && one.second.landscape == landscape;
    });
    if (found == buildings_.end()) return;
    // The cells go first, as the id is read from the entry that is then erased.
    matrix_.clear(found->first);
    buildings_.erase(found);
}

int ZoneData::getNaBuildingDrawingNum(int building) const {
    const auto found = drawings_.find(building);
    return found == drawings_.end() ? 0 : found->second;
}

void ZoneData::setDrawings(const std::vector<CGNaBuildingDrawingListElement>& all) {
    drawingsKnown = true;
    drawings_.clear();
    for (const auto& drawing : all) drawings_[drawing.Bid] = drawing.Num;
}

void ZoneData::setDrawingNum(int building, int count) {
    if (count > 0) drawings_[building] = count;
    else drawings_.erase(building);
}
