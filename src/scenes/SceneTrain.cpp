#include "scenes/SceneTrain.h"

#include <algorithm>

#include "engine/Director.h"
#include "engine/Files.h"
#include "foundation/Func.h"
#include "foundation/media/AniMgr.h"
#include "player/GamePlayer.h"
#include "scenes/PosMgr.h"
#include "text/SceneTrain.h"
#include "widgets/AvatarLoader.h"
#include "widgets/Board.h"
#include "widgets/Icons.h"

namespace {

constexpr float kOverlap = 5;  // of a carriage and what is before it

Vec2 drawn(Vec2 place) { return {place.x, -place.y}; }

Sprite* picture(const std::string& folder, const std::string& name, const char* otherwise) {
    const std::string file = folder + name;
    return make<Sprite>(!name.empty() && files::exists(file) ? file : otherwise);
}

/// What a captain carries on the runs that he makes by himself: ordinary goods, others each time.
std::vector<GoodsData> ownGoods(const TrainData& train, const CaptainData& captain) {
    std::vector<GoodsData> all;
    for (const int kind : {GOODS_SUB_TYPE_PASSENGERS, GOODS_SUB_TYPE_CARGO}) {
        std::vector<int> types;
        for (const StaticGoodsBean* type : StaticMgr::GetGoodsVec()->m_vec)
            if (type->useType == GOODS_USE_TYPE_NORMAL && type->subType == kind &&
                type->resultType == GOODS_RESULT_TYPE_NORMAL)
                types.push_back(type->id);
        if (types.empty()) continue;
        const auto first = static_cast<size_t>(std::max(captain.captain.SendDt, 0.0));
        const int places = kind == GOODS_SUB_TYPE_CARGO ? Func::getCargoSitShow(train.GetStb())
                                                        : Func::getPersionSitShow(train.GetStb());
        for (int i = 0; i < places; ++i)
            all.push_back({{.GoodsID = SceneStationGoods::kMadeUp - static_cast<int>(all.size()),
                            .GoodsTypeID = types[(first + i) % types.size()],
                            .BeginStationID = train.train.SrcStationID,
                            .EndStationID = train.train.DestStationID},
                           {GoodsPlace::Train, train.id()}});
    }
    return all;
}

}  // namespace

/// The captain with his name, or whoever drives without one. A tap on him starts the train.
class SceneTrain::Driver : public SpFlyXObj {
 public:
    Driver(const CaptainData* captain, const std::function<void()>& tapped) : tapped_(tapped) {
        if (captain) add(figure_ = make<Sprite>(Func::captainPicture(captain->captain.Looks)));
        else figure_ = AniMgr::NewAniRF(this, 0, 0, "shiji_");
        const Size size = figure_->size();
        if (size.w > 0 && size.h > 0) figure_->setAnchor({25.5f / size.w, (size.h - 73) / size.h});
        if (!captain) return;
        auto* name = make<MyLabelTTF>(captain->captain.Name, FN_HAIBAO, 18);
        name->SetStoke(kInk, 2);
        constexpr Color colors[] = {kWhite, kLightGreen, kPink};
        if (const int kind = captain->captain.CaptainTypeID; kind >= 1 && kind <= 3)
            name->setColor(colors[kind - 1]);
        name->setPosition(size.w / 2, size.h + 5);
        figure_->add(name, 5);
    }
    Rect GetClickRect() const override { return figure_->box(); }
    void OnClickThis() override {
        if (tapped_) tapped_();
    }
    void setOpacity(uint8_t opacity) override { figure_->setOpacity(opacity); }

 private:
    Sprite* figure_;
    const std::function<void()>& tapped_;
};

SceneTrain* SceneTrain::icon(int trainType, Size box) {
    auto* train = make<SceneTrain>(trainType, ACT_ICON);
    Size size = train->body_->size();
    if (trainType == 100 || trainType == 101) size.h += 30;  // what flies above them
    train->container_->setY(-train->body_->position().y);
    train->setScale(std::min({0.385f, box.w / size.w, box.h / size.h}));
    return train;
}

SceneTrain::SceneTrain(int trainType, TrainAct act, int carriages, int naCarriages)
    : type_(trainType), act_(act), goodsNode_(make<Node>()), figures_(goodsNode_) {
    const StaticTrainBean* type = StaticMgr::GetTrain(trainType);
    PosMgr& places = PosMgr::SharedPosMgr();
    const PosTrain_t* place =
        act == ACT_RUN ? places.GetRunTrainPos(trainType) : places.GetStopTrainPos(trainType);

    setAnchor({0, 0});
    shelves_ = {goodsNode_};
    container_->add(goodsNode_, 30);
    container_->add(body_ = picture("pic/train/", type ? type->picture : "", "pic/train/t_0607.png"), 10);
    body_->setPlacedByCorner(true);
    const Size size = body_->size();
    const Vec2 corner = place ? place->body : Vec2{-size.w / 2, -size.h};
    const float hidden = (size.w - SCR_W) / 2;
    body_->setPosition(corner.x + std::max(hidden, 0.f), -corner.y - size.h);
    end_ = corner.x + size.w - kOverlap;
    setOverflow(hidden);
    if (!place) return;

    for (const Vec2 at : place->passenger) passengerPlaces_.push_back(drawn(at));
    for (const Vec2 at : place->cargo) cargoPlaces_.push_back(drawn(at));
    driverPlace_ = drawn(place->driver);
    if (type && carriages > 0) addCarriage(places.GetCarriagePos(trainType), type, false);
    if (const int zone = type ? type->zoneCarriage : 0; zone > 0 && naCarriages > 0)
        addCarriage(places.GetCarriagePos(zone), StaticMgr::GetTrain(zone), true);

    std::vector<Vec2> seats = passengerPlaces_;
    if (hasDriver()) seats.push_back(driverPlace_);
    for (const Vec2 at : seats) {
        auto* seat = make<Sprite>("seat.png");
        seat->setAnchor({20 / seat->size().w, (seat->size().h - 48) / seat->size().h});
        seat->setPosition(at);
        container_->add(seat, 20);
    }
    addEffects(*place);
    if (act == ACT_RUN)  // over the joints of the rails
        container_->run(forever(sequence({moveBy(0.07f, {0, 1.5f}), moveBy(0.07f, {0, -1.5f}), delay(0.05f),
                                          moveBy(0.07f, {0, 1}), moveBy(0.07f, {0, -1}), delay(0.6f)})));
    if (act != ACT_ICON) loadCaptain(nullptr);
}

void SceneTrain::addCarriage(const PosTrain_c* places, const StaticTrainBean* type, bool zone) {
    if (!places || !type) return;
    Sprite* carriage = picture("pic/carriage/", type->carriagePicture, "");
    const Size size = carriage->size();
    carriage->setPlacedByCorner(true);
    carriage->setPosition(end_, -places->body.y - size.h);
    container_->add(carriage, 10);

    const Vec2 middle{end_ + size.w / 2, 0};
    if (!zone)
        for (const Vec2 at : places->passenger) passengerPlaces_.push_back(drawn(at) + middle);
    for (const Vec2 at : places->cargo) (zone ? zonePlaces_ : cargoPlaces_).push_back(drawn(at) + middle);
    end_ += size.w - kOverlap;
    setOverflow(middle.x);  // the last carriage can be dragged to where the engine stood
}

void SceneTrain::addEffects(const PosTrain_t& places) {
    const auto put = [&](Sprite* sprite, Vec2 corner, int z) {
        sprite->setPlacedByCorner(true);
        sprite->setPosition(corner);
        container_->add(sprite, z);
        return sprite;
    };
    if (type_ == 58) {
        auto* rotor = make<Sprite>("t580001.png");
        rotor->setPosition(0, body_->box().top());
        container_->add(rotor, 5);
        if (act_ == ACT_RUN) rotor->run(forever(rotateBy(1, -360)));
    }
    if ((type_ == 100 || type_ == 101) && act_ != ACT_RUN)
        for (const Vec2 top : {Vec2{-363.8f, 277}, Vec2{72.9f, 297}}) {
            auto* garland = make<Sprite>("t100_1010002.png");
            put(garland, {top.x, top.y - garland->size().h}, 20);
        }
    if (act_ == ACT_ICON) return;

    auto effects = type_ == 58 ? decltype(places.ani){} : places.ani;
    effects["sgy"] = places.small_light;
    effects["bgy"] = places.big_light;
    for (const auto& [name, points] : effects)
        for (const Vec2 at : points) {
            Sprite* effect = AniMgr::NewAniRF(nullptr, 0, 0, name);
            put(effect, drawn(at) - Vec2{0, effect->size().h}, 15);
        }
}

// ---- who is aboard

void SceneTrain::SetCurTD(const TrainData& train) {
    if (train.train.TrainTypeID != type_) return;
    const Railway& railway = hub().railway;
    const CaptainData* captain = railway.GetCaptainDataByTrainID(train.id());
    loadCaptain(captain);
    showNaCargo(train);

    std::vector<GoodsData> aboard;
    for (const int id : railway.GetVecLoadGoods(train.id())) aboard.push_back(*railway.goods().find(id));
    const bool alone = train.train.IsCapSend && !train.isOnIdleRuns() && train.IsRunning();
    if (aboard.empty() && captain && alone) aboard = ownGoods(train, *captain);

    auto passengerPlace = passengerPlaces_.begin(), cargoPlace = cargoPlaces_.begin();
    for (SceneStationGoods* figure : figures_.show(aboard)) {
        const bool sits = figure->GetGd().isPassengers();
        auto& place = sits ? passengerPlace : cargoPlace;
        figure->show(place != (sits ? passengerPlaces_ : cargoPlaces_).end());
        if (figure->isVisible()) figure->setPosition(*place++);
        figure->onHeld = [id = train.id()] { unloadAll(id); };
    }
}

void SceneTrain::unloadAll(int trainId) {
    bool any = false;
    for (const int goods : std::vector<int>(hub().railway.GetVecLoadGoods(trainId))) {
        if (hub().UnloadGoods(goods, true) < 1) break;
        any = true;
    }
    if (any) hub().UnloadGoodsRefsh();
}

void SceneTrain::showNaCargo(const TrainData& train) {
    if (train.naCargo == naCargo_) return;
    naCargo_ = train.naCargo;
    for (SceneNaGoods* figure : naFigures_) figure->removeFromParent();
    naFigures_.clear();
    for (const auto& [kind, units] : naCargo_)
        for (int i = 0; i < units && naFigures_.size() < zonePlaces_.size(); ++i) {
            auto* figure = make<SceneNaGoods>(kind);
            figure->setPosition(zonePlaces_[naFigures_.size()] - Vec2{0, 25});
            goodsNode_->add(figure, 30);
            naFigures_.push_back(figure);
        }
}

void SceneTrain::loadCaptain(const CaptainData* captain) {
    const std::string look = captain ? fmt("%d %d %s", captain->captain.Looks, captain->captain.CaptainTypeID,
                                           captain->captain.Name)
                                     : "-";
    if (!hasDriver() || look == driverLook_) return;
    driverLook_ = look;
    if (driver_) driver_->removeFromParent();
    driver_ = make<Driver>(captain, onDriver);
    driver_->setPosition(driverPlace_);
    goodsNode_->add(driver_.get(), 30);
}

void SceneTrain::SetTrainNamePlayerId(int player) {
    Board on(container_);
    const Vec2 corner = body_->position() + Vec2{60, body_->size().h + 40};  // above the engine
    const auto text = [&](float y, const std::string& words) {
        return on.line(corner + Vec2{42, y}, words, 220,
                       {.size = 18, .color = kWhite, .stroke = 2, .z = 100});
    };
    MyLabelTTF* name = text(12, "……");
    int number = player;
    if (player == RobotID) {
        const int robot = Func::RandRange(100, 1000);
        number = 10003 - robot;
        auto* head = on.put(make<AvatarLoader>(), corner, 100);
        head->SetAliasLabel(name);
        head->LoadRobotLadderHead(robot, hub().info.PlayerID);
    } else {
        on.head(corner, player, name)->setZ(100);
    }
    text(-12, texts::SceneTrain::number(number));
}

void SceneTrain::MySetOpacity(uint8_t opacity) {
    container_->setOpacityInherited(true);
    container_->setOpacity(opacity);
}

Rect SceneTrain::touchArea() const { return {80, 204, SCR_W - 144, SCR_H - 375}; }
