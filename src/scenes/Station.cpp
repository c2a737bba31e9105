#include "scenes/Station.h"

#include "engine/Director.h"
#include "foundation/Func.h"
#include "foundation/media/AniMgr.h"
#include "scenes/MapGeometry.h"
#include "widgets/Board.h"

namespace {

constexpr float kFoot = 0.45f;  // how far up in its picture a city has its place
constexpr float kLine = 19;     // height of a line of text below it
constexpr const char* kSkins[] = {"", "smallcity_", "city_", "bigcity_"};

/// Goes by the city's name, and takes the taps on it.
class CityButton : public MyButton {
 public:
    using MyButton::MyButton;
    std::string name;
    Rect title{};  // where the name stands, in its own space
    bool hit(Vec2 world) const override {
        return MyButton::hit(world) || title.contains(worldToLocal(world));
    }
    Description describe() const override { return {"button", name, true, isEnabled()}; }
};

}  // namespace

Station::Station(const StaticStationBean& row, MyButton::Action tapped)
    : id_(row.id),
      place_(MapGeometry::kOrigin + Vec2{float(row.x), float(row.y)}),
      name_(row.name),
      population_(row.population),
      size_(row.size == 3 || row.size == 4 ? 3
            : row.size == 2                ? 2
                                           : 1),
      foreign_(row.foreign >= 1) {
    setPosition(place_.x, MapGeometry::kPicture.h - place_.y);
    const std::string skin = kSkins[size_];
    auto* button = make<CityButton>(skin + "up_skin.png", skin + "down_skin.png", skin + "gray_skin.png",
                                    std::move(tapped));
    button->name = name_;
    button_ = button;
    button_->setAnchor({0.5f, kFoot});
    button_->setPosition(position());
    setVisible(false);
    button_->setVisible(false);
    show({.open = true});  // the first real state differs
    show({});
}

void Station::show(const State& state) {
    if (state == state_) return;
    const State old = std::exchange(state_, state);
    if (state.lit != old.lit || state.open != old.open) {
        // A city out of reach looks grey, but still answers a tap.
        const std::string skin = kSkins[size_];
        button_->setImages(make<Sprite>(skin + (state.lit ? "up_skin.png" : "gray_skin.png")),
                           make<Sprite>(skin + (state.lit ? "down_skin.png" : "gray_skin.png")), nullptr);
    }
    SetTrainNum(state.open ? state.trains : 0);
    SetStationTransit(state.open ? state.transit : 0, state.maxTransit);
    if (state.upgradeEnd != old.upgradeEnd) showUpgrade(state.upgradeEnd);
}

void Station::write(MyLabelTTF*& label, const std::string& text, const std::string& font, float size, Vec2 at,
                    Color color) {
    if (text.empty()) {
        if (label) label->removeFromParent();
        label = nullptr;
        return;
    }
    if (label) return label->SetString(text);
    add(label = make<MyLabelTTF>(text, font, size), 15);
    label->setPosition(at);
    label->setColor(color);
    label->SetStoke(kInk, 1);
}

void Station::place(Sprite*& picture, bool shown, Vec2 at, const std::string& animation,
                    const std::string& firstFrame) {
    if (shown == (picture != nullptr)) return;
    if (picture) picture->removeFromParent();
    picture = shown ? AniMgr::NewAniRF(this, at.x, at.y, animation, firstFrame) : nullptr;
}

void Station::SetTrainNum(int count) {
    if (count < 1) {
        if (badge_) badge_->removeFromParent();
        badge_ = nullptr;
        return;
    }
    if (!badge_) {
        add(badge_ = make<Sprite>("city_delay" + std::to_string(size_) + ".png"), 10);
        badge_->setPosition(button_->size().w * 0.28f, button_->size().h + foot() - 4);
        badge_->add(badgeText_ = make<MyLabelTTF>("", FN_HEITI, 15));
        badgeText_->setPosition(badge_->size().w / 2, badge_->size().h / 2 + 4);
        badgeText_->setColor(kInk);
    }
    badgeText_->SetString(std::to_string(count));
}

void Station::SetStationTransit(int now, int most) {
    write(transit_, now < 1 ? "" : std::to_string(now) + "/" + std::to_string(most), FN_HAIBAO, 13,
          {0, foot() - 1.4f * kLine}, {225, 225, 225});
}

void Station::showUpgrade(int64_t end) {
    const bool going = end > Func::GetServerTm();
    place(upgrade_, going, {-2, 18}, "sj", "sj0000.png");
    write(countdown_, going ? " " : "", FN_HAIBAO, 15, {0, foot() + 8}, kLightRed);
    if (going) clock_.init(1, end, countdown_);
    scheduleUpdate(going);
}

void Station::update(float seconds) {
    if (!clock_.MyUpdate(seconds)) showUpgrade(0);
}

float Station::foot() const { return -kFoot * button_->size().h; }

void Station::ShowNameAndPopu() {
    add(title_ = make<Node>(), 5);
    title_->setPosition(0, foot());
    auto* name = make<MyLabelTTF>(name_, FN_HAIBAO, 18);
    name->SetStoke(kInk, 2);
    auto* population =
        BitmapLabel::write(std::to_string(population_), "fonts/mapStationPopu.fnt",
                           {.font = FN_HAIBAO, .size = 14, .color = {255, 240, 200}, .outline = 2});
    const float between = 4, width = name->size().w + between + population->size().w;
    for (float x = -width / 2; Node * part : {static_cast<Node*>(name), population}) {
        part->setAnchor({0, 0.5f});
        part->setPosition(x, -kLine / 2);
        title_->add(part);
        x += part->size().w + between;
    }
    scaleTitle();
}

void Station::scaleTitle() {
    if (!title_) return;
    title_->setVisible(titleScale_ > 0);
    title_->setScale(titleScale_);
}

void Station::SetInView(bool inView, float mapScale) {
    const bool wanted = state_.open || isHinted() || arrowKind_ == Destination;
    const bool tooSmall = size_ == 1 && !foreign_ && !wanted && mapScale < 0.6f;
    const bool shown = inView && province_ && !tooSmall;
    if (shown && !title_) ShowNameAndPopu();
    if (shown == isVisible()) return;
    setVisible(shown);
    button_->setVisible(shown);
}

bool Station::isOnScreen() const { return Rect{0, 0, SCR_W, SCR_H}.contains(localToWorld({})); }

CityLabel Station::label() const {
    const Size picture = button_->size();
    const auto digits = static_cast<float>(std::to_string(population_).size());
    return {.place = place_,
            .picture = {-picture.w / 2, foot(), picture.w, picture.h},
            .title = {18 * static_cast<float>(Func::utf8Length(name_)) + 4 + 9 * digits, kLine},
            .keepsSize = size_ == 3 || foreign_ || isHinted() || arrowKind_ == Destination};
}

void Station::SetToScale(const CityLabel& label, float mapScale) {
    const float grown = label.scale / mapScale;
    setScale(grown);
    button_->setScale(grown);
    titleScale_ = label.titleScale / label.scale;
    scaleTitle();
    const Size line = label.title * titleScale_;
    static_cast<CityButton&>(*button_).title = {(button_->size().w - line.w) / 2, -line.h, line.w, line.h};
}

void Station::ShowArrow(Arrow arrow) {
    if (arrow == arrowKind_) return;
    arrowKind_ = arrow;
    place(arrow_, false, {}, {});
    if (arrow != NoArrow)
        place(arrow_, true, {0, 58}, arrow == Destination ? "arrow_dest" : "arrow_unreachable");
    makeRoom();
}

void Station::makeRoom() {
    for (Node* part : {static_cast<Node*>(head_), static_cast<Node*>(headName_)})
        if (part) part->setVisible(arrowKind_ == NoArrow);
}

void Station::SignAlliance() { place(alliance_, true, {0, 58}, "arrow_allied"); }

void Station::ShowHead(int playerId, const std::string& name) {
    if (playerId == headPlayer_) return;
    headPlayer_ = playerId;
    if (head_) head_->removeFromParent();
    head_ = nullptr;
    if (!playerId) return write(headName_, "", FN_HEITI, 18, {}, kWhite);  // nobody holds it any more
    add(head_ = make<AvatarLoader>(Size{40, 40}), 30);
    head_->ShowDefault(playerId);
    const float above = foot() + button_->size().h + 30;
    head_->setPosition(0, above);
    if (lookUpPlayer)
        lookUpPlayer(playerId, weakly(head_, [head = head_](const std::string& player, int index) {
                         head->DoLoad(index, player);
                     }));
    write(headName_, name, FN_HAIBAO, 18, {25, above}, kWhite);
    if (headName_) headName_->setAnchor({0, 0.5f});
    makeRoom();
}
