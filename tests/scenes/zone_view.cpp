// The zone view under a finger, with the test in the server's place.
#include <filesystem>

#include "foundation/Errors.h"
#include "panel/NaCangKuPanel.h"
#include "panel/ZoneBuildingCreatePanel.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/ZoneScene.h"
#include "tests/player/HubStage.h"

namespace {

using testing::Contains;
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
    void tap(ZoneCell cell) {
        director::touchBegan(1, onScreen(cell));
        director::touchEnded(1, onScreen(cell));
    }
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

TEST_F(ZoneViewTest, ABuildingOpensItsDialogAndTheGroundIsDraggedByOneFinger) {
    enter();
    const Vec2 before = scene->camera().layerPosition(), step{-10, -10};
    const auto drag = [&](Vec2 from) {
        director::touchBegan(1, from);
        director::touchMoved(1, from + step);
    };
    drag(onScreen({4, 3}));
    director::touchEnded(1, {});
    EXPECT_EQ(openedWith<panel::NaCangKuPanel>().building, kWarehouse);
    EXPECT_EQ(scene->camera().layerPosition(), before);

    const Vec2 ground = onScreen({6, 9});
    drag(ground);
    director::touchBegan(2, ground);
    director::touchMoved(1, ground + step * 3);
    EXPECT_EQ(scene->camera().layerPosition(), before + step);
    director::touchEnded(2, ground);
    director::touchMoved(1, ground + step * 4);
    director::touchEnded(1, ground);
    EXPECT_EQ(scene->camera().layerPosition(), before + step * 2);

    tap({9, 3});
    EXPECT_THAT(sent, ElementsAre("CGNaBuildLvupCheckReq"));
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
