// What the zone view draws on its ground: the buildings, the free and the taken cells, and the building that
// is being moved. They show what they are given and keep none of it.
#pragma once

#include "engine/Sprite.h"
#include "scenes/ZoneUtil.h"

class ZoneAllBuildShow : public Node {
 public:
    void refresh(const ZoneUtil& grid, const ZoneData& zone);
    void hideOnly(int gid);  // the edit tool shows that one
    int buildingAt(
        Vec2 at) const;  // whose picture is seen at this point of the screen; or NA_BUILD_EMPTY_GID

    /// Over a pressed building that has no dialog.
    void showUpArrow(int gid);
    void removeUpArrow();

 private:
    std::vector<std::pair<int, Sprite*>> pictures_;  // with their grid ids, back to front
    Weak<Sprite> arrow_;
};

class ZoneCanBuildShow : public Node {
 public:
    void refresh(const ZoneUtil& grid, const ZoneMatrix& matrix);
};

/// A building in the air, over its shadow, with the cells that it would take.
class ZoneEditBuild : public Node {
 public:
    void select(const ZoneUtil& grid, const ZoneData& zone, const ZoneBuildData& building);
    bool isAt(Vec2 at) const;  // a point of the screen lies on its picture

 private:
    Weak<Sprite> picture_;
};
