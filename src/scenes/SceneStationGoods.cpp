#include "scenes/SceneStationGoods.h"

#include <algorithm>
#include <map>

#include "foundation/Func.h"
#include "foundation/media/AniMgr.h"
#include "foundation/media/SoundFactory.h"
#include "panel/NaTrainCargoPanel.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "scenes/PosMgr.h"
#include "text/SceneStationGoods.h"
#include "widgets/Icons.h"
#include "widgets/Ui.h"

namespace text = texts::SceneStationGoods;

namespace {

enum { kIdle = 1, kPress };  // tags of actions

constexpr const char* kActs[] = {"stand", "wait", "walk", "jump", "stay"};

/// How the value and the name of goods are written.
struct ValueLook {
    const char* font;
    Color color;  // where there is no such font
    Color name = kWhite;
    bool tokens = false;
};

ValueLook lookOf(const GoodsData& goods) {
    ValueLook look{"fonts/goodsGold.fnt", {255, 220, 60}};
    const int use = goods.type().useType;
    switch (goods.type().resultType) {
        case GOODS_RESULT_TYPE_GREEN:
            look = {"fonts/goodsToken.fnt", {90, 240, 80}, kWhite, true};
            break;
        case GOODS_RESULT_TYPE_AWARD:
            look.name = use == GOODS_USE_TYPE_RED ? kLightRed : kPink;
    }
    if (use == GOODS_USE_TYPE_EVENT) look.font = "fonts/goodsAllianceNum.fnt", look.color = {150, 220, 255};
    return look;
}

TextStyle outlined(float size, Color color) {
    return {.font = FN_HAIBAO, .size = size, .color = color, .outline = 2};
}

}  // namespace

SceneStationGoods::SceneStationGoods() {
    add(mc_ = make<Sprite>(), 10);
    add(labels_ = make<Node>(), 80);
}

void SceneStationGoods::SetData(const GoodsData& goods) {
    const bool wasLoaded = goods_.GetLoaded();
    goods_ = goods;
    if (!known_ || wasLoaded != goods.GetLoaded()) {
        known_ = true;
        goods.GetLoaded() ? SetAct(ACT_WAIT) : stand();
    }
    write(hub().railway);
}

void SceneStationGoods::SetAct(GoodsAct act) {
    act_ = goods_.isPassengers() ? act : ACT_STAY;
    const auto name = [&](int type) {
        return fmt(act_ == ACT_STAY ? "c_%d_%s.png" : "p_%d_%s", type, kActs[act_]);
    };
    int type = goods_.goods.GoodsTypeID;
    mc_->stopAllActions();
    if (act_ == ACT_STAY) {
        if (!frames::find(name(type))) type = 88;
        mc_->setFrame(name(type));
    } else {
        if (!animations::find(name(type))) type = 10;
        mc_->setFrame(name(type) + "0001.png");
        mc_->run(forever(animate(name(type))));
    }

    const PosGoods_t* known = PosMgr::SharedPosMgr().GetGoodsPos(type);
    const PosGoods_t places = known ? *known : PosGoods_t{};
    const Vec2 points[] = {places.stand, places.wait, places.walk, places.jump, places.stay};
    const Size size = mc_->size();
    Vec2 feet = points[act_];
    if (feet == Vec2{}) feet = {-size.w / 2, -size.h};  // the file doesn't know this picture
    if (act_ == ACT_JUMP) feet.y = -size.h;
    if (size.w > 0 && size.h > 0) mc_->setAnchor({(feet.x + size.w) / size.w, (feet.y + size.h) / size.h});
}

// As wide as one's place, also around a child or a small box.
Rect SceneStationGoods::GetClickRect() const {
    return goods_.GetLoaded() ? Rect{-28, 0, 56, 96} : Rect{-39, -15, 78, 130};
}

// ---- moving about

void SceneStationGoods::show(bool on) {
    if (on && !isVisible()) {
        stopActions(kPress);
        setScale(0.4f);
        run(sequence({scaleTo(0.15f, 1.12f), scaleTo(0.1f, 1)}), kPress);
    }
    setVisible(on);
}

void SceneStationGoods::face(bool right) {
    if (goods_.isPassengers()) mc_->setScale(right ? -1 : 1, 1);
}

void SceneStationGoods::stand() {
    SetAct(ACT_STAND);
    stopActions(kIdle);
    run(sequence({delay(Func::RandRangeNF(5, 15)), call([this] {
                      const float chance = Func::RandRangeNF(0, 100);
                      chance > 50 ? stand() : stroll(chance > 25);
                  })}),
        kIdle);
}

void SceneStationGoods::stroll(bool right) {
    if (!goods_.isPassengers()) return stand();
    SetAct(ACT_WALK);
    face(right);
    const Vec2 way{right ? 10.f : -10.f, 0};
    run(sequence({moveBy(1, way), call([this, right] { face(!right); }), moveBy(1, -way),
                  call([this] { stand(); })}),
        kIdle);
}

void SceneStationGoods::setOff(bool right) {
    stopActions(kIdle);
    SetAct(ACT_WALK);
    face(right);
}

// ---- under a finger

static bool captainDecides() {
    const Railway& railway = hub().railway;
    const CaptainData* captain = railway.GetCaptainDataByTrainID(railway.curTrain);
    return captain && Func::CanCaptainAutoSend(railway, captain->id());
}

void SceneStationGoods::OnMouseDownThis() {
    const Railway& railway = hub().railway;
    const StationData* station = railway.GetCurSrcStationData();
    held_ = false;
    OnRollOutGoods();
    if (captainDecides() || !station || !(goods_.GetLoaded() || railway.GetIsCanLoad(*station, goods_)))
        return;
    run(sequence({scaleTo(1, 1.15f), call([this] {
                      held_ = true;
                      setScale(1);
                      if (onHeld) onHeld();
                  })}),
        kPress);
}

void SceneStationGoods::OnRollOutGoods() {
    stopActions(kPress);
    setScale(1);
}

void SceneStationGoods::OnClickThis() {
    if (held_) return;
    if (captainDecides()) return ui::noticeNow(text::captainInCharge());
    const StationData* station = hub().railway.GetCurSrcStationData();
    if (goods_.GetLoaded()) hub().UnloadGoods(goods_.id());
    else if (station && hub().railway.GetIsCanLoad(*station, goods_)) hub().LoadGoods(goods_.id());
    else ui::noticeNow(refusal(station));
    hub().TryDoGuide(GuideOp_BoardTrain);
}

std::string SceneStationGoods::refusal(const StationData* station) const {
    const TrainData* train = station ? hub().railway.trainAt(station->id()) : nullptr;
    if (!train) return text::noTrain();
    const bool transit = goods_.goods.BeginStationID != train->train.SrcStationID;
    if (transit && hub().railway.GetCaptainDataByTrainID(train->id())) return text::noTransit();
    if (goods_.isPassengers())
        return (train->getPersonSit(hub().railway) < 1 ? text::noSeats : text::seatsFull)(train->name());
    return (train->getCargoSit(hub().railway) < 1 ? text::noCargoPlaces : text::cargoFull)(train->name());
}

// ---- what is written on it

void SceneStationGoods::write(const Railway& railway) {
    const TrainData* train = goods_.GetLoaded() ? railway.GetTrainDataByID(goods_.place.id) : nullptr;
    const StationData* station = railway.GetCurSrcStationData();
    const bool sameCity = train && (goods_.id() <= kMadeUp || train->isSameCity(railway));
    if (sameCity && !sameCity_ && views().current() == CUR_PANEL_STATION) celebrate(*train);
    sameCity_ = sameCity;

    ValueLook look = lookOf(goods_);
    if (!goods_.GetLoaded() && !(station && railway.GetIsCanLoad(*station, goods_)))
        look.font = "fonts/goodsNumGray.fnt", look.color = {180, 180, 180};
    const std::string unit = look.tokens ? text::tokens() : text::gold();
    std::string value = std::to_string(look.tokens ? goods_.GetToken() : goods_.GetGold()) + unit;
    if (sameCity && !look.tokens) {
        const int percent = 25 + Func::getCapMutByTrainID(railway, train->id(), CaptainSkillIndex_SameCity);
        value += "\n+" + std::to_string(int64_t{goods_.GetGold()} * percent / 100) + unit;
    }
    const bool transit = railway.isTransit(goods_);
    if (const std::string all = fmt("%s %s %d %d", look.font, value, transit, goods_.GetLoaded());
        all != written_)
        written_ = all;
    else return;

    // On the platform the value stands at one's feet; on a train those in front would cover it.
    labels_->removeAll();
    const float top = goods_.GetLoaded() ? 100 : mc_->box().top(), scale = goods_.GetLoaded() ? 16 / 22.f : 1,
                room = goods_.GetLoaded() ? 54 : 75;  // beside the neighbours' words
    float y = goods_.GetLoaded() ? top + (sameCity ? 4 : 8) : -7;
    const auto put = [&](Node* label) {
        label->setScale(std::min(scale, room / std::max(label->size().w, 1.f)));
        label->setPosition(0, y);
        labels_->add(label);
        return label;
    };
    put(BitmapLabel::write(value, look.font, outlined(20, look.color)));
    y = goods_.GetLoaded() ? y + (sameCity ? 24 : 16) : top + 8;
    if (const StaticGoodsBean* row = goods_.GetSgb())
        put(BitmapLabel::write(row->name, "fonts/goodsName.fnt", outlined(22, kWhite)))->setColor(look.name);
    if (const auto* end = goods_.GetLoaded() ? StaticMgr::GetStation(goods_.goods.EndStationID) : nullptr) {
        y += 18;
        put(make<Label>(end->name, outlined(22, kWhite)));
    }
    if (transit) {
        auto* sign = make<Sprite>("zhongzhuan.png");
        sign->setPosition(16, 8);
        labels_->add(sign);
    }
}

/// All aboard want to go to the same place, and pay more for it.
void SceneStationGoods::celebrate(const TrainData& train) {
    SoundFactory::OnSameCity();
    if (train.train.CarriageNum > 0) return;
    SetAct(ACT_JUMP);
    Sprite* ticket =
        AniMgr::NewAni(this, 0, mc_->box().top() + 30, "ticket_same_city", {}, [this](Sprite* ticket) {
            ticket->removeFromParent();
            SetAct(ACT_WAIT);
        });
    ticket->setZ(100);
}

// ---- several of them

const std::vector<SceneStationGoods*>& GoodsFigures::show(const std::vector<GoodsData>& goods) {
    // What a captain loads by himself has the same ids on each trip.
    const auto who = [](const GoodsData& item) {
        return std::tuple(item.id(), item.goods.GoodsTypeID, item.goods.EndStationID);
    };
    std::map<decltype(who({})), SceneStationGoods*> old;
    for (SceneStationGoods* figure : figures_) old[who(figure->GetGd())] = figure;
    figures_.clear();
    for (const GoodsData& item : goods) {
        SceneStationGoods* figure = nullptr;
        if (const auto known = old.extract(who(item))) {
            figure = known.mapped();
        } else {
            on_->add(figure = make<SceneStationGoods>(), 10);
            figure->setVisible(false);
        }
        figure->SetData(item);
        figures_.push_back(figure);
    }
    for (const auto& [gone, figure] : old) figure->removeFromParent();
    return figures_;
}

SceneNaGoods::SceneNaGoods(int cargo) {
    const Size box{50, 50};
    Sprite* icon = Func::newNaCargoImg(cargo, {0, 50}, box);
    if (!icon) icon = Func::newIcon("c_88_stay.png", {0, 50}, box);
    if (icon) add(icon);
    const auto* row = StaticMgr::GetStaticNaCargoBean(cargo);
    if (!row) return;
    auto* name = make<MyLabelTTF>(row->name, FN_HEITI, 16);
    name->SetStoke(kInk, 2);
    name->SetFit(62);
    name->setPosition(0, 84);
    add(name);
}

void SceneNaGoods::OnClickThis() { panel::NaTrainCargoPanel::open(); }
