// A player with one station and one train in it.
#pragma once

#include "engine/Files.h"
#include "player/GamePlayer.h"
#include "scenes/PosMgr.h"
#include "tests/engine/Stage.h"
#include "tests/player/Edit.h"

class TrainStage : public Stage {
 protected:
    static constexpr int kHere = 47, kTrain = 5;

    static void SetUpTestSuite() {
        files::addSearchPath(ASSETS);
        StaticMgr::setReader(files::read);
        StaticMgr::init();
        PosMgr::Reset();
    }
    static void TearDownTestSuite() { files::clearSearchPaths(); }
    void SetUp() override {
        setScreen(960, 640);
        g_pGamePlayer = &hub;
        edit(hub.info).Level = 6;
        edit(hub.info).IsPassGuide = 1;
        edit(hub.railway).SetStationList({.StationList = {{.StationID = kHere, .Level = 1}}});
        addTrain(kTrain, 1);
        edit(hub.railway).SwitchTrain(kTrain);
    }
    void TearDown() override {
        Stage::TearDown();
        g_pGamePlayer = nullptr;
    }
    void addTrain(int id, int type) {
        edit(hub.railway)
            .NewTrainData({.BagID = 1, .InBagID = static_cast<uint16_t>(id)},
                          {.TrainTypeID = static_cast<uint16_t>(type),
                           .SrcStationID = kHere,
                           .InService = 1,
                           .RangeLevel = 1,
                           .SpeedLevel = 1});
    }

    GamePlayer hub;
};
