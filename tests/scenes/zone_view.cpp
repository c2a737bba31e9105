// The zone view under a finger, with the test in the server's place.
#include <filesystem>

#include "foundation/Errors.h"
#include "panel/NaCangKuPanel.h"
#include "panel/ZoneBuildingCreatePanel.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/ZoneScene.h"
#include "tests/player/HubStage.h"
#include "widgets/MyMaskLayer.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kWarehouse = 21, kFountain = 103;  // 3 x 2 and 2 x 2

struct ZoneViewTest : HubStage {
    GameSceneLayer* scenes = nullptr;
    ZoneScene* scene = nullptr;

    void SetUp() override {
        HubStage::SetUp();
        for (const auto& file : std::filesystem::directory_iterator(ASSETS "/ui"))
            if (const std::string name = file.path().filename();
                name.starts_with("rgb") && name.ends_with(".plist"))
                frames::load("ui/" + name);
        director::scene()->add(scenes = make<GameSceneLayer>(), -1);
        setViews(scenes);
    }
    void enter(std::vector<CGZoneBuildElement> buildings = {
                   {.DataId = 1, .Bid = kWarehouse, .X = 2, .Y = 2, .Scene = 1},
                   {.DataId = 2, .Bid = kFountain, .Landscape = 1, .X = 8, .Y = 2, .Scene = 1}}) {
        scenes->ShowZone();
        scene = static_cast<ZoneScene*>(scenes->GetZoneScene());
        tell(CGNaGetAllBuildingDrawingRes{});
        tell(CGNaOpenRes{.Prosperity = 4711, .List = std::move(buildings)});
        do director::frame();
        while (textures::isBusy());
        sent.clear();
    }
    Vec2 onScreen(ZoneCell cell) const {
        return scene->grid().centre({cell, 1, 1}) * float(scene->camera().getZoom()) +
               scene->camera().layerPosition();
    }
    static void touch(Vec2 at) {
        director::viewSeen();
        director::touchBegan(1, at);
        director::touchEnded(1, at);
    }
    void tap(ZoneCell cell) { touch(onScreen(cell)); }
    int buildingAt(ZoneCell cell) const {
        const ZoneBuildData* building = hub->zone.buildingAt(cell);
        return building ? building->buildId : 0;
    }
};

TEST_F(ZoneViewTest, BuildingsThatCannotStandAreLeftOut) {
    enter({{.DataId = 1, .Bid = kWarehouse, .X = 2, .Y = 2, .Mirror = 1, .Scene = 1},
           {.DataId = 2, .Bid = kFountain, .X = 3, .Y = 4, .Scene = 1},   // on the turned warehouse
           {.DataId = 3, .Bid = kFountain, .X = 23, .Y = 0, .Scene = 1},  // over the edge
           {.DataId = 4, .Bid = kFountain, .X = -1, .Y = 9, .Scene = 1},
           {.DataId = 5, .Bid = kFountain, .X = 9, .Y = 9, .Scene = 0},  // in the bag
           {.DataId = 6, .Bid = 999, .X = 12, .Y = 12, .Scene = 1}});
    EXPECT_EQ(hub->zone.buildings().size(), 1u);
    EXPECT_EQ(buildingAt({3, 4}), kWarehouse);
    EXPECT_EQ(buildingAt({4, 2}), 0);
    EXPECT_TRUE(reads("4711"));
}

TEST_F(ZoneViewTest, TheZoneFollowsOneFinger) {
    enter();
    for (int zoom = 50; zoom <= 100; zoom += 10, scene->onZoomUp()) {
        const Vec2 from = onScreen({4, 3});  // also from a building
        for (const Vec2 step : {Vec2{-1, 0}, {0, -1}, {-0.25f, -0.25f}, {1, 0}, {0, 1}, {0.25f, 0.25f}}) {
            const Vec2 before = scene->camera().layerPosition();
            director::touchBegan(1, from);
            for (int i = 1; i <= 100; ++i) director::touchMoved(1, from + step * float(i));
            director::touchEnded(1, from + step * 100);
            EXPECT_LT(scene->camera().layerPosition().distance(before + step * 100), 0.01f) << zoom;
        }
    }
    const Vec2 before = scene->camera().layerPosition(), step{-10, -10}, ground{480, 320};
    director::touchBegan(1, ground);
    director::touchMoved(1, ground + step);
    director::touchBegan(2, ground);
    director::touchMoved(1, ground + step * 3);
    EXPECT_EQ(scene->camera().layerPosition(), before + step);
    director::touchEnded(2, ground);
    director::touchMoved(1, ground + step * 4);
    director::touchEnded(1, ground);
    EXPECT_EQ(scene->camera().layerPosition(), before + step * 2);

    director::touchBegan(1, ground);  // and rests; at first the two have come together
    for (const float moved : {2, 7, 12}) {
        director::touchBegan(2, ground);
        for (const float way : {1, 5}) director::touchMoved(2, ground + step * way);
        director::touchEnded(2, ground + step * 5);
        EXPECT_EQ(scene->camera().layerPosition(), before + step * moved);
        director::step(1);
    }
    MyMaskLayer::setRoot(director::scene());
    director::scene()->add(make<MyMaskLayer>(kBlack, Size{SCR_W, SCR_H}));  // of a dialog that has opened
    director::touchMoved(1, ground + step * 5);
    director::touchMoved(1, ground + step * 9);
    director::touchEnded(1, ground + step * 9);
    EXPECT_EQ(scene->camera().layerPosition(), before + step * 12);
    EXPECT_THAT(shown, IsEmpty());
    EXPECT_THAT(sent, IsEmpty());
}

TEST_F(ZoneViewTest, ATapOpensTheBuildingThatIsSeenThere) {
    constexpr int kTower = 108, kWheel = 109;
    enter({{.DataId = 1, .Bid = kWarehouse, .X = 4, .Y = 4, .Scene = 1},
           {.DataId = 2, .Bid = kTower, .Landscape = 1, .X = 2, .Y = 2, .Scene = 1},  // before it
           {.DataId = 3, .Bid = kWheel, .Landscape = 1, .X = 12, .Y = 2, .Scene = 1}});
    const auto opened = [&](Vec2 at) {
        shown.clear();
        sent.clear();
        touch(at);
        const auto* check = hub->pending<CGNaBuildLvupCheckReq>();
        const int landscape = check ? check->BuildId : 0;
        if (check) tell(CGNaBuildLvupCheckRes{.Res = Error::gone}), ui::box().closeTop();
        return shown.empty() ? landscape : kWarehouse;
    };
    const Vec2 tower = onScreen({2, 2}), wheel = onScreen({13, 3});
    EXPECT_EQ(opened(tower + Vec2{0, 80}), kTower);
    EXPECT_EQ(opened(onScreen({4, 4})), kTower) << "covers the other's ground";
    EXPECT_EQ(opened(onScreen({6, 4})), kWarehouse);
    EXPECT_EQ(opened(wheel + Vec2{15, 80}), kWheel) << "between its spokes";
    EXPECT_EQ(opened(tower + Vec2{-50, 80}), 0) << "beside it";
}

TEST_F(ZoneViewTest, ABuildingInTheHandIsDraggedAlong) {
    enter();
    scene->enterEditMode();
    tap({3, 3});
    ASSERT_TRUE(scene->edited());
    const Vec2 before = scene->camera().layerPosition(), from = onScreen({3, 3});
    director::touchBegan(1, from);
    director::touchMoved(1, onScreen({7, 9}));
    director::touchEnded(1, onScreen({7, 9}));
    EXPECT_EQ(scene->edited()->start, (ZoneCell{6, 8}));
    EXPECT_EQ(scene->camera().layerPosition(), before);
    director::touchBegan(1, from);
    director::touchMoved(1, from + Vec2{-30, 0});
    director::touchEnded(1, from + Vec2{-30, 0});
    EXPECT_EQ(scene->edited()->start, (ZoneCell{6, 8}));
    EXPECT_EQ(scene->camera().layerPosition(), (before + Vec2{-30, 0}));
}

TEST_F(ZoneViewTest, AMoveCountsOnlyOnceTheServerAgrees) {
    enter();
    scene->enterEditMode();
    for (const int result : {Error::no_room, 0}) {
        tap({4, 3});
        tap({3, 3});  // onto its own cells
        scene->rotateCurr();
        scene->saveCurr();
        const auto* request = hub->pending<CGNaMoveBuildReq>();
        ASSERT_TRUE(request);
        EXPECT_EQ(std::tuple(request->DataId, request->X, request->Y, request->Mirror),
                  std::tuple(1., 3, 3, 1));
        tell(CGNaMoveBuildRes{.Res = result});
        if (result) ui::box().closeTop();
        EXPECT_FALSE(scene->edited());
        EXPECT_EQ(buildingAt({2, 2}), result ? kWarehouse : 0);
        EXPECT_EQ(buildingAt({4, 5}), result ? 0 : kWarehouse);
        EXPECT_TRUE(reads("zone_21.png"));
    }
}

TEST_F(ZoneViewTest, ABuildingStandsWhereTheServerLetItEvenWhenItDoesNotFit) {
    enter();
    const ZoneBuildData warehouse = *hub->zone.buildingAt({2, 2});
    for (const ZoneCell to :
         {ZoneCell{22, 2}, ZoneCell{7, 2}, ZoneCell{2, 2}}) {  // over the edge, on another
        ZoneBuildData moved = warehouse;
        moved.start = to;
        hub->reqNaMoveBuild(moved);
        tell(CGNaMoveBuildRes{});
        std::vector<ZoneCell> places;
        for (const auto& [gid, building] : hub->zone.buildings())
            if (building.buildId == kWarehouse) places.push_back(building.start);
        EXPECT_THAT(places, ElementsAre(to));
        EXPECT_EQ(buildingAt({8, 2}), kFountain);
    }
    EXPECT_EQ(buildingAt({4, 3}), kWarehouse);
}

TEST_F(ZoneViewTest, NothingIsSentForAConflictOrWithoutAChange) {
    enter();
    scene->enterEditMode();
    tap({2, 2});
    tap({6, 2});
    scene->saveCurr();
    EXPECT_TRUE(play("until 这里放不下建筑 1000"));
    tap({2, 2});
    scene->rotateCurr();
    scene->rotateCurr();
    scene->saveCurr();
    scene->onUIDrawingBuild(kFountain, kFountain, true);
    scene->recycleCurr();
    EXPECT_FALSE(scene->edited());
    EXPECT_TRUE(play("wait 3000"));
    scene->saveCurr();
    EXPECT_TRUE(play("until 先点一座建筑 1000"));
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_EQ(buildingAt({2, 2}), kWarehouse);
}

TEST_F(ZoneViewTest, WhatTheServerBuiltIsShownAlsoWhenThePlayerGaveUpWaiting) {
    enter();
    scene->onUIDrawingBuild(108, 108, true);
    const ZoneCell start = scene->edited()->start;
    EXPECT_TRUE((Rect{0, 80, SCR_W, SCR_H - 80}.contains(onScreen(start))));
    scene->saveCurr();
    EXPECT_EQ(hub->pending<CGNaCreateBuildReq>()->DrawingId, 108);
    scene->leaveEditMode();
    tell(CGNaCreateBuildRes{.Prosperity = 4800, .DataId = 9, .List = {{.Cid = 4, .Num = 3}}});
    EXPECT_TRUE(reads("zone_108.png") && reads("4800"));
    EXPECT_EQ(hub->zoneCargo.getHaveNaCargoNum(4), 3);

    scene->enterEditMode();
    tap(start);
    scene->recycleCurr();
    EXPECT_EQ(hub->pending<CGNaRecycleBuildReq>()->DataId, 9);
    tell(CGNaRecycleBuildRes{.Prosperity = 4711});
    EXPECT_FALSE(reads("zone_108.png"));
}

TEST_F(ZoneViewTest, ARefusedCheckOpensItsSheetOnlyWithRows) {
    enter();
    hub->reqNaBuildDrawingCheck(kFountain);
    tell(CGNaBuildDrawingCheckRes{.Res = Error::gone});
    hub->reqNaBuildLvupCheck(kFountain, 2);
    tell(CGNaBuildLvupCheckRes{.Res = Error::gone});
    EXPECT_THAT(shown, IsEmpty());
    hub->reqNaBuildDrawingCheck(kFountain);
    tell(CGNaBuildDrawingCheckRes{.Res = Error::no_drawing, .List = {{.Need = 1}}});
    EXPECT_EQ(openedWith<panel::ZoneBuildingCreatePanel>().building, kFountain);
}

TEST_F(ZoneViewTest, LeavingFreesTheGround) {
    enter({});
    const size_t inZone = textures::bytes();
    scenes->showMap();
    EXPECT_FALSE(scenes->GetZoneScene());
    Object::drainPool();
    EXPECT_LE(textures::bytes() + size_t{2} * NA_MAP_W * NA_MAP_H, inZone);
}

}  // namespace
