#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "scenes/ZoneCamera.h"
#include "scenes/ZoneUtil.h"

namespace {

constexpr ZoneUtil kGrid{{2012, 326}};

TEST(ZoneGrid, APointBelongsToTheDiamondAroundIt) {
    EXPECT_EQ(kGrid.calcWorld({3, 1}), (Vec2{2012 + 112, 326 + 112}));
    for (const ZoneCell cell : Footprint{{}, 24, 24}.cells()) {
        const Vec2 foot = kGrid.foot(cell);
        for (const Vec2 inside : {Vec2{0, 0}, Vec2{0, 28}, Vec2{0, 55}, Vec2{-54, 28}, Vec2{54, 28}})
            ASSERT_EQ(kGrid.cellAt(foot + inside), cell);
        ASSERT_EQ(kGrid.cellAt(foot + Vec2{28, 42}), (ZoneCell{cell.col + 1, cell.row})) << "on an edge";
    }
    for (const Vec2 outside : {Vec2{0, -1}, Vec2{100, 49}, Vec2{-100, 49}})
        EXPECT_FALSE(kGrid.cellAt(kGrid.foot({}) + outside));
}

TEST(ZoneGrid, TheMatrixHasNoCellsBeyondItsEdges) {
    ZoneMatrix matrix(2, 3);
    matrix.set({{2, 0}, 2, 1}, 7);  // half of it outside
    EXPECT_EQ(matrix.At({2, 0}), 7);
    EXPECT_EQ(matrix.At({0, 1}), 0);
    for (const ZoneCell outside : {ZoneCell{3, 0}, {-1, 1}, {0, 2}, {0, -1}})
        EXPECT_EQ(matrix.At(outside), -1);
}

TEST(ZoneGrid, ATurnedFootprintHasMirroredArrows) {
    EXPECT_EQ(ZoneUtil::getSelectRes(3, 2).picture, "arrow_2x3.png");
    EXPECT_TRUE(ZoneUtil::getSelectRes(3, 2).mirrored);
    EXPECT_FALSE(ZoneUtil::getSelectRes(2, 3).mirrored);
    EXPECT_EQ(ZoneUtil::getSelectRes(4, 4).picture, "");
}

/// Judged as the eye does: along each upright line of the screen, the lower cell is the nearer one.
TEST(ZoneGrid, WhatIsNearerIsDrawnLater) {
    constexpr int kSide = 16;
    std::mt19937 dice(1);
    const auto below = [&](int n) { return static_cast<int>(dice() % n); };
    for (int plot = 0; plot < 200; ++plot) {
        ZoneMatrix matrix(kSide, kSide);
        std::vector<Footprint> footprints;
        for (int tries = 0; tries < 300; ++tries) {
            const Footprint one{{below(kSide), below(kSide)}, 1 + below(5), 1 + below(5)};
            if (std::ranges::any_of(one.cells(), [&](ZoneCell cell) { return matrix.At(cell); })) continue;
            footprints.push_back(one);
            matrix.set(one, static_cast<int>(footprints.size()));
        }
        const std::vector<size_t> order = ZoneUtil::backToFront(footprints);
        ASSERT_EQ(order.size(), footprints.size());
        const auto turn = [&](ZoneCell cell) {
            return std::ranges::find(order, size_t(matrix.At(cell) - 1));
        };
        for (const ZoneCell near : matrix.whole().cells()) {
            for (const ZoneCell far : matrix.whole().cells()) {
                const bool inLine = std::abs(near.col - near.row - far.col + far.row) <= 1;
                if (!inLine || near.col + near.row >= far.col + far.row) continue;
                ASSERT_TRUE(!matrix.At(near) || !matrix.At(far) || turn(far) <= turn(near)) << plot;
            }
        }
    }
}

TEST(ZoneCamera, StaysOnThePictureAndZoomsAboutItsMiddle) {
    ZoneCamera camera({960, 640}, {NA_MAP_W, NA_MAP_H}, 0.5, 1);
    camera.focusOn({2000, 1200});
    for (const double zoom : {0.9, 0.5, 0.7, 1.1, 0.2}) {
        camera.setZoom(zoom);
        EXPECT_EQ(camera.getZoom(), std::clamp(zoom, 0.5, 1.));
        EXPECT_LT(camera.toWorld({480, 320}).distance({2000, 1200}), 8);
    }
    camera.focusOn({NA_MAP_W, NA_MAP_H});
    EXPECT_EQ(camera.layerPosition(), (Vec2{-1108, -628}));
    for (int i = 0; i < 10; ++i) camera.moveBy({0.5f, 0});
    EXPECT_EQ(camera.layerPosition(), (Vec2{-1103, -628}));
    camera.moveBy({0, 9999});
    EXPECT_EQ(camera.layerPosition(), (Vec2{-1103, 0}));
}

TEST(ZoneCamera, APictureNarrowerThanTheScreenStaysInItsMiddle) {
    ZoneCamera camera({2400, 640}, {4000, 2000}, 0.5, 1);
    camera.setZoom(0.5);
    camera.moveBy({-50, -50});
    EXPECT_EQ(camera.layerPosition().x, 200);
    EXPECT_EQ(camera.toWorld({200, 0}).x, 0);
}

}  // namespace
