#include <gtest/gtest.h>

#include "scenes/ChinaMapBg.h"
#include "scenes/CityLabels.h"
#include "scenes/MapGeometry.h"
#include "scenes/MapTrains.h"
#include "scenes/RouteProgress.h"

namespace {

constexpr Size kScreen{1000, 500};

void expectNear(Vec2 a, Vec2 b, float error = 0.5f) {
    EXPECT_NEAR(a.x, b.x, error);
    EXPECT_NEAR(a.y, b.y, error);
}

TEST(Map, ZoomStaysInItsLimitsAndKeepsTheMiddle) {
    for (const auto& [target, scale] : {std::pair{5.f, 2.f}, {0.f, 0.2f}, {0.7f, 0.7f}}) {
        MapGeometry map{kScreen};
        map.focus({15000, 6000});
        map.zoom(target);
        EXPECT_FLOAT_EQ(map.scale, scale);
        expectNear(map.view().centre(), {15000, 6000});
        // The layer that moves everything puts that point in the middle of the screen, too.
        expectNear(map.root() + map.inRoot({15000, 6000}), {500, 250});
    }
}

TEST(Map, AFifthOfTheScreenMayShowNoLand) {
    for (const float scale : {0.2f, 1.f, 2.f}) {
        MapGeometry map{kScreen, scale};
        map.focus({0, 0});
        expectNear(map.corner + MapGeometry::kOrigin * scale, {200, 100});
        map.focus({99999, 99999});
        expectNear(map.corner + Vec2{MapGeometry::kPicture.w, MapGeometry::kLand.top()} * scale, {800, 400});
    }
}

TEST(Map, AStepOverTheEdgeLeavesThatAxisAlone) {
    MapGeometry map{kScreen};
    map.focus({0, 6000});
    const Vec2 before = map.corner;
    map.pan({10, 10});
    expectNear(map.corner, before + Vec2{0, -10}, 0.01f);
    map.pan({-10, 0});
    expectNear(map.corner, before + Vec2{-10, -10}, 0.01f);
}

TEST(Map, TilesThatAnAreaTouches) {
    EXPECT_EQ(kFineTiles.touching({288, 422, 399, 554}), (std::vector{0}));
    EXPECT_EQ(kFineTiles.touching({-500, -500, 1200, 1500}), (std::vector{0, 1, 68, 69}));
    EXPECT_EQ(kFineTiles.touching({27300, 11400, 5000, 5000}), (std::vector{1359}));
    EXPECT_TRUE(kFineTiles.touching({-500, -500, 100, 100}).empty());
    EXPECT_EQ(kCoarseTiles.touching({0, 0, 99999, 99999}).size(), 40u);
    EXPECT_EQ(kFineTiles.path(70), "pic/map/w_0070.jpg");
    EXPECT_EQ(kCoarseTiles.path(39), "pic/map/xoy_39.jpg");
}

TEST(Map, NamesNeverCoverEachOther) {
    std::vector<CityLabel> cities;
    unsigned dice = 7;
    const auto roll = [&](float most) {
        return static_cast<float>((dice = dice * 1103515245 + 12345) >> 16 & 0x7fff) / 0x7fff * most;
    };
    for (int i = 0; i < 400; ++i)
        cities.push_back({.place = {roll(9000), roll(4000)},
                          .picture = {-40, -40, 80, 90},
                          .title = {40 + roll(120), 19},
                          .keepsSize = i < 100});
    for (const float scale : {0.2f, 0.4f, 0.7f}) {
        arrangeCities(cities, scale);
        std::vector<Rect> names;
        for (const CityLabel& city : cities) {
            if (city.titleScale == 0) continue;
            const Size size = city.title * (city.titleScale * 0.99f);
            names.push_back({city.place.x * scale - size.w / 2,
                             -city.place.y * scale - 40 * city.scale - size.h, size.w, size.h});
        }
        EXPECT_GT(names.size(), 60u);
        for (size_t i = 0; i < names.size(); ++i)
            for (size_t j = 0; j < i; ++j) ASSERT_FALSE(names[i].intersects(names[j])) << scale;
    }
}

TEST(Route, PlaceAndHeading) {
    const std::vector<Vec2> stops{{0, 0}, {100, 0}, {100, 300}};
    struct Case {
        double progress;
        Vec2 at;
        int heading;
    };
    for (const auto& [progress, at, heading] : {Case{0, {0, 0}, 0},
                                                {0.125, {50, 0}, 0},
                                                {0.25, {100, 0}, 0},
                                                {0.5, {100, 100}, 9},
                                                {1, {100, 300}, 9}}) {
        const auto place = placeOnRoute(stops, progress);
        ASSERT_TRUE(place);
        expectNear(place->at, at, 0.01f);
        EXPECT_EQ(place->heading, heading);
    }
    EXPECT_EQ(headingBetween({0, 0}, {-5, 0}), 18);
    EXPECT_EQ(headingBetween({0, 0}, {0, -5}), 27);
    EXPECT_FALSE(placeOnRoute({{1, 1}}, 0.5));
    // Two stops at one place, and a journey without length: there, not nowhere.
    expectNear(placeOnRoute({{7, 7}, {7, 7}}, 0.5)->at, {7, 7});
    EXPECT_EQ(journeyProgress(5, 5, 5), 1);
    EXPECT_EQ(journeyProgress(0, 100, 500), 1);
    EXPECT_EQ(journeyProgress(0, 100, 25), 0.25);
}

TEST(Route, PartOfALineOnTheScreen) {
    const Rect box{0, 0, 100, 100};
    Vec2 from, to;
    ASSERT_TRUE(ClipLineInRect({10, 10}, {90, 20}, box, from, to));
    expectNear(from, {10, 10}), expectNear(to, {90, 20});
    ASSERT_TRUE(ClipLineInRect({-100, 50}, {50, 50}, box, from, to));
    expectNear(from, {0, 50}), expectNear(to, {50, 50});
    ASSERT_TRUE(ClipLineInRect({-50, 50}, {50, 150}, box, from, to));  // through a corner
    expectNear(from, to);
    EXPECT_FALSE(ClipLineInRect({-100, 50}, {50, 300}, box, from, to));
    EXPECT_FALSE(ClipLineInRect({150, -10}, {150, 200}, box, from, to));
}

}  // namespace
