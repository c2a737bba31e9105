#include "scenes/SceneStation.h"

#include <algorithm>

#include "engine/Director.h"
#include "foundation/media/AniMgr.h"
#include "player/Views.h"
#include "scenes/HintMarker.h"
#include "widgets/Board.h"

namespace {

/// A point that keeps its distance from a corner, an edge or the middle of the screen.
struct Place {
    float x, y;             // in design points
    float alongX, alongY;  // and so much of the screen
    Vec2 at() const { return {x + alongX * SCR_W, y + alongY * SCR_H}; }
};

struct Piece {
    const char* frame;
    Place place;  // of its lower left corner
};

struct StationFrames_t {
    const char* background;
    Color sky;  // goes on above the background, on high screens
    std::vector<Piece> pieces;
    Place name;
    float nameSize, nameStroke;
    const char* welcome = nullptr;
    Place welcomePlace{};
};

const StationFrames_t& framesOf(int sizeClass, bool foreign) {
    static const StationFrames_t home[] = {
        {"station_1_bg.png", {69, 160, 225}, {{"station_1_fg.png", {}}, {"station_11_fg.png", {-242, -122, 1, 1}}}, {20, 550, 0.5f, 0}, 70, 1},
        {"station_2_bg.png", {70, 154, 224}, {{"station_2_fg.png", {}}, {"station_21_fg.png", {-202, -137, 1, 1}}}, {-39, 560, 0.5f, 0}, 70, 1},
        {"station_3_bg.png", {60, 144, 222},
         {{"station_3_fg.png", {}}, {"station_31_fg.png", {-195, -193, 0.5f, 1}}, {"station_32_fg.png", {-99, -630, 1, 1}}},
         {-68, -145, 0.5f, 1}, 38, 2},
    };
    static const StationFrames_t abroad[] = {
        {"station_1_bg.png", {69, 160, 225}, {{"station_1_fg.png", {}}}, {-68, -145, 0.5f, 1}, 38, 2},
        {"Fstation_2_bg.png", {87, 167, 220}, {{"station_2_fg.png", {}}, {"Fstation_2_fg.png", {325, -157, 0, 1}}}, {418, -122, 0, 1}, 20, 2,
         "welcome to", {418, -90, 0, 1}},
        {"Fstation_3_bg.png", {74, 111, 200},
         {{"station_3_fg.png", {}}, {"Fstation_31_fg.png", {292, -175, 0, 1}}, {"station_32_fg.png", {-99, -630, 1, 1}}},
         {380, -145, 0, 1}, 20, 2, "welcome\nto", {380, -112, 0, 1}},
    };
    return (foreign ? abroad : home)[sizeClass < 2 ? 0 : sizeClass == 2 ? 1 : 2];
}

}  // namespace

SceneStation::SceneStation() {
    add(picture_ = make<Node>(), 30);
    add(trainHolder_ = make<Node>(), 60);
    add(platform_ = make<SceneStationPlatform>(), 100);
    platform_->GetGoodsNode()->add(hints_ = make<Node>(), 100);
    scheduleUpdate();
}

void SceneStation::ShowStation() {
    watch_.take();
    const Railway& railway = g_pGamePlayer->railway;
    const StaticStationBean* station = StaticMgr::GetStation(railway.curSrcStation);
    if (station && station_ != railway.curSrcStation) showPicture(*station);
    station_ = railway.curSrcStation;
    platform_->SetNextShowRefreshTm(0);
    platform_->RefreshData();
    showTrain();
    showHints();
}

void SceneStation::update(float) {
    if (!isShown() || !g_pGamePlayer) return;
    const HubWatch::News news = watch_.take();
    if (g_pGamePlayer->railway.curSrcStation != station_) return ShowStation();
    if (!news.any({Change::Goods, Change::Selection, Change::Trains, Change::Train, Change::Station, Change::Captains,
                   Change::Level, Change::Player, Change::Missions, Change::Zone}))
        return;
    platform_->RefreshData();
    showTrain();
    showHints();
}

void SceneStation::showPicture(const StaticStationBean& station) {
    const bool foreign = station.i(10) >= 1;
    const StationFrames_t& frames = framesOf(station.i(4), foreign);
    picture_->removeAll();
    Board on(picture_);
    const auto cornered = [&](const char* frame, Vec2 at, int z) { on.picture(at, frame, {.z = z})->setPlacedByCorner(true); };
    const float top = 640;
    on.put(make<ColorLayer>(frames.sky, Size{SCR_W, std::max(SCR_H - top, 0.f)}), {0, top});
    cornered(frames.background, {(SCR_W - 1136) / 2, 180}, 1);
    for (const Piece& piece : frames.pieces) cornered(piece.frame, piece.place.at(), 20);

    const auto text = [&](const Place& place, const std::string& words, Color color) {
        auto* label = on.label(place.at(), words, {.size = frames.nameSize, .align = Align::Centre, .color = color,
                                                   .stroke = frames.nameStroke, .z = 50, .font = FN_HAIBAO});
        label->setScale(std::min(1.f, frames.nameSize * 4.2f / label->size().w));  // as wide as the sign
    };
    text(frames.name, station.s(1), foreign ? kWhite : Color{255, 0, 0});
    if (frames.welcome) text(frames.welcomePlace, frames.welcome, kWhite);
}

void SceneStation::showTrain() {
    const Railway& railway = g_pGamePlayer->railway;
    const StationData* station = railway.GetCurSrcStationData();
    const TrainData* train = station ? railway.GetTrainDataByID(station->curTrain) : nullptr;
    const int carriages = train ? train->train.CarriageNum : 0, zoneCarriages = train ? train->train.NaCarriageNum : 0;
    const int shape = std::min(carriages, 1) + 2 * std::min(zoneCarriages, 1);
    const int id = train ? train->id() : InvalidID;
    if (sceneTrain_ && (id != train_ || shape != shape_ || sceneTrain_->GetTypeId() != train->train.TrainTypeID)) {
        sceneTrain_->removeFromParent();
        sceneTrain_ = nullptr;
    }
    train_ = id;
    shape_ = shape;
    if (!train) return;
    if (!sceneTrain_) {
        sceneTrain_ = make<SceneTrain>(train->train.TrainTypeID, ACT_STOP, carriages, zoneCarriages);
        sceneTrain_->SetCanTouch(true);
        sceneTrain_->onDriver = [this] {
            if (onDepart) onDepart();
        };
        sceneTrain_->setPosition(SCR_W2 + 20, 179);
        trainHolder_->add(sceneTrain_);
    }
    sceneTrain_->SetCurTD(*train);
}

/// Arrows for beginners below the first whom their train can take.
void SceneStation::showHints() {
    hints_->removeAll();
    const NewbieGuide::Free free = g_pGamePlayer->newbie().CSGLoadGoods();
    MyLabelTTF* words = nullptr;
    for (const auto& [wanted, kind] : {std::pair(free.cargo, GOODS_SUB_TYPE_CARGO), {free.passengers, GOODS_SUB_TYPE_PASSENGERS}}) {
        const SceneStationGoods* figure = wanted ? platform_->GetFirstCanLoadGoodsBySubType(kind) : nullptr;
        if (!figure) continue;
        AniMgr::NewAniRF(hints_, figure->GetEndX(), -47, "arrow_up")->setScale(0.7f);
        if (words) continue;
        hints_->add(words = hintLabel(NewbieGuide::LoadGoods));
        words->setPosition(figure->GetEndX(), -84);
    }
}
