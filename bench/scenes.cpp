// What the map costs with every station open and 200 trains on their way, and the zone with every cell built
// on: the frame's own work (touches, updates, and the list that goes to the graphics chip) and the memory of
// its pictures. Exits with 1 when a target is missed.
#include <time.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <functional>
#include <thread>

#include "bench/Targets.h"
#include "engine/Director.h"
#include "engine/DrawList.h"
#include "engine/Files.h"
#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/ZoneScene.h"
#include "tests/player/Edit.h"

namespace {

constexpr int kTrains = 200;
constexpr double kFrameMs = 2, kMapMb = 200, kZoneFrameMs = 1;
// Half of the 1136 x 640 screen that main sets.
constexpr Vec2 kMiddle{568, 320};

// Processor time of the calling thread in milliseconds: 1 s and 500,000,000 ns give 1500. Sleeping
// and the work of other threads do not count.
double now() {
    timespec t{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t);
    return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
}

void fill(GamePlayer& hub) {
    edit(hub.info).IsPassGuide = edit(hub.info).AllStationOpen = 1;
    edit(hub.info).Level = 50;
    CGStationListNotice stations;
    // Every station of the static table goes in at level 1; the list is also what the trains below
    // choose their stops from.
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec)
        stations.StationList.push_back({.StationID = static_cast<uint16_t>(row->id), .Level = 1});
    edit(hub.railway).SetStationList(stations);
    const auto start = static_cast<double>(Func::GetServerTm());
    for (int id = 1; id <= kTrains; ++id) {
        // Stop k of train id, spread over the list by the two factors; the remainder keeps the
        // index inside it. Train 1 has its stops at 37, 48, 59, 70 and 81, each modulo the number
        // of stations, so the list must not be empty.
        const auto stop = [&](int k) {
            return stations.StationList[size_t(id * 37 + k * 11) % stations.StationList.size()].StationID;
        };
        CGItemListElement item;
        item.InBagID = id;
        CGItemListElementTrain train;
        train.TrainTypeID = static_cast<uint16_t>(StaticMgr::GetTrainVec()->m_vec[0]->id);
        train.InService = TRAIN_IN_SERVICE;
        train.SrcStationID = stop(0);
        train.DestStationID = stop(4);
        train.DepartTm = start;
        train.ArriveTm = start + 3.6e6;
        edit(hub.railway).NewTrainData(item, train);
        // The train can be looked up only once NewTrainData has entered it. The route's ends are
        // the same stops as the source and destination above.
        edit(hub.railway).GetTrainDataByID(id)->route = {stop(0), stop(1), stop(2), stop(3), stop(4)};
    }
}

/// One frame after another, each after a change by the player.
void measure(const char* what, int frames, const std::function<void(int)>& play, double target = kFrameMs) {
    // Both buffers outlive the call, so later measurements reuse what earlier ones have grown.
    static DrawList list;
    static std::vector<char> chip;
    std::vector<double> times;
    for (int i = 0; i < frames; ++i) {
        const double start = now();
        play(i);
        director::step(1 / 30.f);
        list.build(*director::scene(), {SCR_W, SCR_H});
        const size_t bytes = list.quadCount() * 4 * sizeof(DrawList::Vertex);
        // Four vertices to a quad. Growing to twice the need keeps resizing rare: 1000 quads need
        // room for 4000 vertices and get it for 8000. The copy below takes the place of handing
        // the list to the graphics chip.
        if (chip.size() < bytes) chip.resize(2 * bytes);
        std::memcpy(chip.data(), list.vertices(), bytes);
        times.push_back(now() - start);
        // The pause comes after the frame's time is noted, so it is in no figure.
        if (i % 10 == 0) std::this_thread::sleep_for(std::chrono::milliseconds(5));  // pictures arrive
    }
    // The quads and calls are those of the last frame, the time is the median of all.
    std::printf("%s: usually %.2f ms; %zu quads in %zu calls\n", what, at(0.5, times), list.quadCount(),
                list.batches().size());
    judge("95 frames of 100", at(0.95, times), "ms", target);
}

void measureZone(GamePlayer& hub, GameSceneLayer& scenes) {
    // Read before the zone opens, as the base for both memory figures at the end.
    const size_t before = textures::bytes();
    // There is no server here: the line accepts whatever the hub sends, and the answers are made
    // below and handed to onAny.
    hub.setLine([](const Outgoing&) { return true; });
    scenes.ShowZone();
    CGNaGetAllBuildingDrawingRes drawings;
    hub.onAny({drawings.kId, drawings.kName, &drawings});
    CGNaOpenRes plot;  // lamp posts: the most buildings that can stand
    for (const ZoneCell cell : Footprint{{}, 24, 24}.cells())
        plot.List.push_back(
            {.DataId = double(plot.List.size() + 1), .Bid = 102, .X = cell.col, .Y = cell.row, .Scene = 1});
    const double start = now();
    hub.onAny({plot.kId, plot.kName, &plot});
    std::printf("%s: %.0f ms, %zu buildings\n", "opening the zone", now() - start,
                hub.zone.buildings().size());

    while (textures::isBusy()) director::step(1 / 30.f);
    auto* zone = static_cast<ZoneScene*>(scenes.GetZoneScene());
    const auto dragAndZoom = [&](const char* what) {
        const Vec2 sea{150, 130};
        director::touchBegan(1, sea);
        measure(
            what, 300,
            [&](int i) {
                // The finger moves up to 396 across and 118 up from its start, then jumps back as
                // the remainders wrap.
                director::touchMoved(1, sea + Vec2{float(i % 100) * 4, float(i % 60) * 2});
                // Five frames of zooming in one direction, then five in the other: 0 to 4 call
                // onZoomUp, 5 to 9 onZoomDown.
                i / 5 % 2 ? zone->onZoomDown() : zone->onZoomUp();
            },
            kZoneFrameMs);
        director::touchEnded(1, sea);
    };
    dragAndZoom("zone, dragged and zoomed");
    zone->enterEditMode();
    dragAndZoom("the same in edit mode");

    const size_t inZone = textures::bytes();
    scenes.HideAll();
    // Objects still waiting in the pool could hold on to pictures, so it is drained before the
    // second reading.
    Object::drainPool();
    // Subtracted as doubles because the unsigned sizes would wrap around if less is held now than
    // before.
    const double left = (double(textures::bytes()) - double(before)) / 1e6;
    std::printf("the zone's pictures: %.0f MB\n", (double(inZone) - double(before)) / 1e6);
    judge("left of them outside the zone", left, "MB", 1);
}

}  // namespace

int main() {
    setScreen(1136, 640);
    files::addSearchPath(ASSETS);
    // The reader has to be in place before init, which reads the tables through it.
    StaticMgr::setReader(files::read);
    StaticMgr::init();
    for (const auto& file : std::filesystem::directory_iterator(ASSETS "/ui"))
        if (const std::string name = file.path().filename();
            name.starts_with("rgb") && name.ends_with(".plist"))
            frames::load("ui/" + name);
    animations::load("ui/ani.plist");
    {
        // The block ends the hub's life before textures::shutDown.
        GamePlayer hub;
        fill(hub);
        auto* scenes = make<GameSceneLayer>();
        director::scene()->add(scenes);
        setViews(scenes);
        scenes->showMap();
        ChinaMap* map = scenes->GetMapLayer();
        // The peak over the five drags only; the zooming and resting measurements below do not
        // raise it.
        size_t most = 0;
        for (const float scale : {0.2f, 0.4f, 0.6f, 1.f, 2.f}) {
            map->OnZoom(scale);
            map->FocusTo({20000, 6500});
            // Three characters are enough for the label: 0.2 is printed as "0.200000" and cut to
            // "0.2".
            const std::string name = "dragging at scale " + std::to_string(scale).substr(0, 3);
            director::touchBegan(1, kMiddle);
            measure(name.c_str(), 300, [&](int i) {
                director::touchMoved(1, kMiddle + Vec2{float(i % 100) * 4, float(i % 60) * 2});
                most = std::max(most, textures::bytes());
            });
            director::touchEnded(1, kMiddle + Vec2{400, 0});
        }
        measure("zooming in and out", 300,
                [&](int i) { map->OnZoom(0.2f + 0.018f * float(std::abs(i % 200 - 100))); });
        map->OnZoom(0.3f);
        measure("nothing touched", 300, [](int) {});
        const double mb = double(most) / 1e6;
        judge("pictures in memory at most", mb, "MB", kMapMb);
        measureZone(hub, *scenes);
        // The global pointer to the views is cleared before the scene that holds them is reset,
        // and both happen while the hub still exists.
        setViews(nullptr);
        director::resetScene();
    }
    textures::shutDown();
    return missed;
}
