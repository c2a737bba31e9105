#include "scenes/SceneStation.h"

#include <algorithm>

#include "engine/Director.h"
#include "foundation/media/AniMgr.h"
#include "player/Views.h"
#include "scenes/HintMarker.h"
#include "widgets/Board.h"

namespace {

constexpr double kJustArrived = 5000;  // ms

struct StationFrames_t {
    const char* background;
    Color sky;  // goes on above the background, on high screens
    const char* ground;
    const char* name;  // the plate for it: on the building, or hanging from the screen's top
    bool hangs;
    const char* corner = nullptr;  // stands in the upper right corner
    Size cornerSize{};
    const char* welcome = nullptr;
};

const StationFrames_t& framesOf(int sizeClass, bool foreign) {
    static const StationFrames_t home[] = {
        {"station_1_bg.png",
         {69, 160, 225},
         "station_1_fg.png",
         "station_name1.png",
         false,
         "station_11_fg.png",
         {242, 122}},
        {"station_2_bg.png",
         {70, 154, 224},
         "station_2_fg.png",
         "station_name2.png",
         false,
         "station_21_fg.png",
         {202, 137}},
        {"station_3_bg.png",
         {60, 144, 222},
         "station_3_fg.png",
         "station_31_fg.png",
         true,
         "station_32_fg.png",
         {99, 758}},
    };
    static const StationFrames_t abroad[] = {
        {"station_1_bg.png", {69, 160, 225}, "station_1_fg.png", "station_name1.png", false},
        {"Fstation_2_bg.png",
         {87, 167, 220},
         "station_2_fg.png",
         "Fstation_2_fg.png",
         true,
         {},
         {},
         "welcome to"},
        {"Fstation_3_bg.png",
         {74, 111, 200},
         "station_3_fg.png",
         "Fstation_31_fg.png",
         true,
         "station_32_fg.png",
         {99, 758},
         "welcome\nto"},
    };
    return (foreign ? abroad : home)[sizeClass < 2 ? 0 : sizeClass == 2 ? 1 : 2];
}

}  // namespace

SceneStation::SceneStation() {
    add(picture_ = make<Node>(), 30);
    add(trainHolder_ = make<Node>(), 60);
    add(platform_ = make<SceneStationPlatform>(), 100);
    scheduleUpdate();
}

void SceneStation::ShowStation() {
    watch_.take();
    const Railway& railway = hub().railway;
    const StaticStationBean* station = StaticMgr::GetStation(railway.curSrcStation);
    if (station && station_ != railway.curSrcStation) showPicture(*station);
    station_ = railway.curSrcStation;
    platform_->SetNextShowRefreshTm(0);
    platform_->RefreshData();
    showTrain(true);
    showHints();
}

void SceneStation::update(float) {
    if (!isShown() || !hasHub()) return;
    const HubWatch::News news = watch_.take();
    if (hub().railway.curSrcStation != station_) return ShowStation();
    if (!news.any({Change::Goods, Change::Selection, Change::Trains, Change::Train, Change::Station,
                   Change::Captains, Change::Level, Change::Player, Change::Missions, Change::Zone}))
        return;
    platform_->RefreshData();
    showTrain(false);
    showHints();
}

void SceneStation::showPicture(const StaticStationBean& station) {
    const bool foreign = station.foreign >= 1;
    const StationFrames_t& frames = framesOf(station.size, foreign);
    picture_->removeAll();
    Board on(picture_);
    const auto cornered = [&](const char* frame, Vec2 at, int z) {
        on.picture(at, frame, {.z = z})->setPlacedByCorner(true);
    };
    constexpr float kTop = 638;  // a little under the picture, or its soft edge shows as a line
    on.put(make<ColorLayer>(frames.sky, Size{SCR_W, std::max(SCR_H - kTop, 0.f)}), {0, kTop});
    cornered(frames.background, {(SCR_W - 1136) / 2, 180}, 1);
    cornered(frames.ground, {}, 20);
    if (frames.corner)
        cornered(frames.corner, Vec2{SCR_W, SCR_H} - Vec2{frames.cornerSize.w, frames.cornerSize.h}, 20);

    // Between the head-up display's buttons and what is written over the train, smaller where the screen is
    // low
    const float scale = std::clamp((SCR_H - 492) / 50, 0.6f, 1.f),
                top = frames.hangs ? SCR_H : std::min(SCR_H, 580.f);
    auto* plate = on.put(make<Node>(), {SCR_W2 + 20, top - 112 - 33 * scale}, 50);
    plate->setScale(scale);
    Board sign(plate);
    sign.picture({}, frames.name);
    const auto text = [&](float x, const std::string& words, float size, float room, Color color) {
        auto* label = sign.label(
            {x, 0}, words,
            {.size = size, .align = Align::Centre, .color = color, .stroke = 2, .z = 5, .font = FN_HAIBAO});
        label->setScale(std::min(1.f, room / label->size().w));
    };
    if (frames.welcome) text(-68, frames.welcome, 18, 84, kWhite);
    text(frames.welcome ? 46 : 0, station.name, 38, frames.welcome ? 124 : 210,
         foreign ? kWhite : Color{232, 44, 36});
}

void SceneStation::showTrain(bool entered) {
    const Railway& railway = hub().railway;
    const StationData* station = railway.GetCurSrcStationData();
    const TrainData* train = station ? railway.trainAt(station->id()) : nullptr;
    const int carriages = train ? train->train.CarriageNum : 0,
              zoneCarriages = train ? train->train.NaCarriageNum : 0;
    const int shape = std::min(carriages, 1) + 2 * std::min(zoneCarriages, 1);
    const int id = train ? train->id() : InvalidID;
    const bool drawsIn =
        entered
            ? train && std::abs(static_cast<double>(hub().GetSvrTm()) - train->train.ArriveTm) < kJustArrived
            : sceneTrain_ && id != train_;
    if (sceneTrain_ &&
        (id != train_ || shape != shape_ || sceneTrain_->GetTypeId() != train->train.TrainTypeID)) {
        sceneTrain_->removeFromParent();
        sceneTrain_ = nullptr;
    }
    train_ = id;
    shape_ = shape;
    if (!train) return;
    const Vec2 place{SCR_W2 + 20, 179};
    if (!sceneTrain_) {
        sceneTrain_ = make<SceneTrain>(train->train.TrainTypeID, ACT_STOP, carriages, zoneCarriages);
        sceneTrain_->SetCanTouch(true);
        sceneTrain_->onDriver = [this] {
            if (onDepart) onDepart();
        };
        sceneTrain_->setPosition(place);
        trainHolder_->add(sceneTrain_);
    }
    if (drawsIn) {
        sceneTrain_->setPosition(place + Vec2{SCR_W, 0});
        sceneTrain_->run(ease::expoOut(moveTo(1, place)));
    }
    sceneTrain_->SetCurTD(*train);
}

/// Arrows for beginners over the first whom their train can take.
void SceneStation::showHints() {
    for (const Weak<Node>& hint : hints_)
        if (hint) hint->removeFromParent();
    hints_.clear();
    const NewbieGuide::Free free = hub().newbie().CSGLoadGoods();
    const auto first = [this](bool wanted, int kind) {
        return wanted ? platform_->GetFirstCanLoadGoodsBySubType(kind) : nullptr;
    };
    SceneStationGoods *cargo = first(free.cargo, GOODS_SUB_TYPE_CARGO),
                      *passenger = first(free.passengers, GOODS_SUB_TYPE_PASSENGERS);
    constexpr float kWordsReach = 240;  // to the side, where another arrow would cover them
    const float apart = cargo && passenger ? passenger->GetEndX() - cargo->GetEndX() : 0;  // once they stand
    const SceneStationGoods* explained = cargo && (apart <= 0 || apart > kWordsReach) ? cargo : passenger;
    for (const auto& [figure, height] : {std::pair(cargo, 132.f), {passenger, 158.f}}) {
        if (!figure) continue;
        auto* hint = make<Node>();
        hint->setPosition(0, height);
        AniMgr::NewAniRF(hint, 0, 0, "arrow_down")->setScale(0.7f);
        if (figure == explained) {
            MyLabelTTF* words = hintLabel(NewbieGuide::LoadGoods);
            // Above the arrow they would cover the labels of the seats.
            words->setPosition(figure->GetEndX() < SCR_W - kWordsReach ? 95 : -95, 0);
            hint->add(words);
        }
        figure->add(hint, 100);
        hints_.push_back(hint);
    }
}
