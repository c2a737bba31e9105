// The player's free trade zone: the buildings that stand on its plot, and the drawings for more.
#pragma once

#include <map>
#include <vector>

#include "net/Messages.h"
#include "staticdata/StaticTables.h"

/// `col` runs to the upper right of the screen, `row` to the upper left.
struct ZoneCell {
    int col = 0, row = 0;
    bool operator==(const ZoneCell&) const = default;
};

/// A rectangle of cells; it begins at its lowest one on the screen.
struct Footprint {
    ZoneCell start;
    int width = 0, depth = 0;

    int endCol() const { return start.col + width; }  // the first one beyond
    int endRow() const { return start.row + depth; }
    std::vector<ZoneCell> cells() const;
};

/// The grid id of a building that the server doesn't know yet.
inline constexpr int NA_BUILD_EMPTY_GID = -1;

struct ZoneBuildData {
    int64_t dataId = 0;  // the server's; of a new building that of its place in the bag, or its drawing
    int buildId = 0;
    bool landscape = false, drawing = false, mirror = false;
    ZoneCell start;
    int gid = NA_BUILD_EMPTY_GID;  // under which it stands on the plot, also while a copy is moved about

    const StaticZoneBuildShowBean* getCfg() const;  // null for an unknown building
    Footprint footprint() const;                    // as it is turned
    bool isNew() const { return gid == NA_BUILD_EMPTY_GID; }
};

/// Which building covers a cell: its grid id, or 0.
class ZoneMatrix {
 public:
    ZoneMatrix(int rows = 0, int columns = 0);
    Footprint whole() const { return {{}, columns_, rows_}; }
    int At(ZoneCell cell) const;  // -1 outside
    void set(const Footprint& cells, int gid);
    void clear(int gid);

 private:
    int rows_, columns_;
    std::vector<int> cells_;
};

class ZoneData {
 public:
    // --- The plot
    const std::map<int, ZoneBuildData>& buildings() const { return buildings_; }  // by grid id
    const ZoneMatrix& matrix() const { return matrix_; }
    const ZoneBuildData* buildingAt(ZoneCell cell) const;
    int prosperity = 0;

    /// The cell is on the plot, and no other building's.
    bool isFreeFor(const ZoneBuildData& building, ZoneCell cell) const;
    /// It would stand on another one. Whether it may reach beyond the plot is for the server to say.
    bool isOccupyuConflict(const ZoneBuildData& building) const;
    bool standsAs(const ZoneBuildData& building) const;  // neither moved nor turned

    /// Of buildings that overlap the first one counts.
    void open(const CGNaOpenRes& reply, int rows, int columns);
    /// Where the server has let it stand, even when it doesn't fit: it then covers no cells.
    void place(ZoneBuildData building);
    void remove(int64_t dataId, bool landscape);

    // --- Drawings, by building
    const std::map<int, int>& getNabuildingDrawingMap() const { return drawings_; }
    int getNaBuildingDrawingNum(int building) const;
    void setDrawings(const std::vector<CGNaBuildingDrawingListElement>& all);
    void setDrawingNum(int building, int count);
    bool drawingsKnown = false;  // the whole list comes once; notices keep it up to date

 private:
    bool fits(const Footprint& footprint) const;

    std::map<int, ZoneBuildData> buildings_;
    ZoneMatrix matrix_;
    std::map<int, int> drawings_;
};
