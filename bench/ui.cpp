// How long the train list takes to open again, for a player with a hundred trains. bench_shell_game measures
// first openings.
#include <benchmark/benchmark.h>

#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/FrameLists.h"
#include "engine/Texture.h"
#include "tests/player/Edit.h"
#include "ui/train/TrainListUI.h"

namespace {

void openTrainList(benchmark::State& state) {
    director::openWindow({.title = "bench", .width = 960, .height = 640, .offscreen = true});
    files::addSearchPath(ASSETS);
    StaticMgr::setReader(files::read);
    StaticMgr::init();
    StaticMgr::ReInit();
    for (const char* list : {"ui/rgba8888_001.plist", "ui/rgba4444_000.plist", "ui/rgba4444_002.plist"})
        frames::load(list);
    GamePlayer hub;
    edit(hub.info).TrainMaxNum = 110;
    edit(hub.railway).savedRoutes.emplace();
    for (int id = 1; id <= 100; ++id) {
        const auto& types = StaticMgr::GetTrainVec()->m_vec;
        edit(hub.railway)
            .NewTrainData({.InBagID = id}, {.TrainTypeID = types[id % types.size()]->id,
                                            .SrcStationID = 1,
                                            .DestStationID = id % 2 ? 2 : 0,
                                            .TrainName = "第" + std::to_string(id) + "列",
                                            .TrainPower = id,
                                            .InService = TRAIN_IN_SERVICE,
                                            .SpeedLevel = 1});
    }
    for (auto _ : state) {
        auto* list = make<TrainListUI>();
        director::scene()->add(list);
        list->give(panel::TrainListUI{});
        list->open();
        director::step(1);  // it has flown in
        state.PauseTiming();
        list->removeFromParent();
        director::step(0);
        state.ResumeTiming();
    }
    director::resetScene();
    director::closeWindow();
}
BENCHMARK(openTrainList)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
