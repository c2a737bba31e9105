// The geometry of the zone's plot: cells and world pixels, where pictures stand, and which covers which.
#pragma once

#include <optional>
#include <string>

#include "data/ZoneData.h"
#include "engine/Types.h"

inline constexpr int NA_GRID_PIXEL_WIDTH = 112, NA_GRID_PIXEL_HEIGHT = 56;  // of a cell's diamond
inline constexpr int NA_GRID_PIXEL_WIDTH_HALF = 56, NA_GRID_PIXEL_HEIGHT_HALF = 28;
inline constexpr int NA_MAP_W = 4137, NA_MAP_H = 2537;

struct ZoneUtil {
    Vec2 origin;  // the upper left corner of the first cell's picture

    static Vec2 calcPixel(float cols, float rows);  // a step of so many cells
    Vec2 calcWorld(ZoneCell cell) const;            // the upper left corner of its picture
    Vec2 foot(ZoneCell cell) const;                 // its lowest point
    Vec2 centre(const Footprint& footprint) const;
    /// None below the plot's two lower edges; where the plot ends above is the caller's business.
    std::optional<ZoneCell> cellAt(Vec2 world) const;
    /// The lower left corner of its picture, which lies to the right when it is mirrored.
    Vec2 calcShow(const ZoneBuildData& building) const;

    /// The frame with arrows around a footprint; no picture for an unusual one.
    struct Arrows {
        std::string picture;
        bool mirrored = false;
    };
    static Arrows getSelectRes(int width, int depth);

    /// The order in which to draw footprints that don't overlap, as indices: what stands behind comes first.
    static std::vector<size_t> backToFront(const std::vector<Footprint>& footprints);
};
