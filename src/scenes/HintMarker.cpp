#include "scenes/HintMarker.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Director.h"
#include "foundation/media/AniMgr.h"
#include "text/NewbieGuideMgr.h"

namespace text = texts::NewbieGuideMgr;

MyLabelTTF* hintLabel(NewbieGuide::Text hint) {
    // By NewbieGuide::Text
    static constexpr Phrase<> kHints[] = {text::enterStation, text::fullNowStart,  text::tapToLoad,
                                          text::depart,       text::cargoGoesHere, text::seeOtherTrains,
                                          text::openMap,      text::canOpen,       text::buyTrain};
    auto* label = make<MyLabelTTF>(kHints[hint](), FN_HEITI, 24);
    constexpr Color kPlate{11, 42, 86, 225}, kRim{65, 219, 255};
    label->SetBk(kPlate, 2, kRim);
    label->setOpacityInherited(true);
    label->setTouchMode(TouchMode::Cover);
    return label;
}

MapHint::MapHint(NewbieGuide::Text text, float height, const Node* city)
    : words_(hintLabel(text)), arrow_(make<Sprite>("arrow_down0001.png")), height_(height), city_(city) {
    words_->setPosition(0, height);
    add(words_, 1);
    arrow_->setScale(0.6f);
    arrow_->setVisible(false);
    add(arrow_);
}

void MapHint::keepInView(bool beckon, bool tracked) {
    constexpr float kTopBar = 68, kButtons = 96, kTracker = 200, kTrackerEnd = 400, kArrowRoom = 50;
    constexpr float kTipRoom = 30;  // of the words that run down the right edge
    constexpr float kCity = 45;     // half its size, with a train before it
    constexpr float kName = 25;     // how much farther its name reaches
    const Vec2 place = localToWorld({});
    const float half = (localToWorld({words_->size().w / 2, 0}) - place).x + 4;
    const float top = SCR_H - (tracked && place.x - half < kTrackerEnd ? kTracker : kTopBar);

    const Vec2 city = city_ ? worldToLocal(city_->localToWorld({})) : Vec2{};
    const float reach = words_->size().w / 2 + kCity, away = city.x > 0 ? -1 : 1;
    const auto hidesCity = [&](Vec2 at) {
        return city_ && std::abs(city.x - at.x) < reach && std::abs(city.y - at.y) < kCity + 15;
    };
    const Vec2 above{0, height_}, below{0, -90}, beside{away * (reach + kName), 0};
    const Vec2 home = localToWorld(localToWorld(above).y < top && !hidesCity(above)         ? above
                                   : localToWorld(below).y >= kButtons && !hidesCity(below) ? below
                                                                                            : beside);
    const auto within = [&](float room) {
        return worldToLocal({std::clamp(home.x, half + room, SCR_W - kTipRoom - half - room),
                             std::clamp(home.y, kButtons + 2 * room, top - room)});
    };
    const bool behindTracker = tracked && place.x < kTrackerEnd && place.y >= SCR_H - kTracker;
    const bool inView = Rect{0, 0, SCR_W, SCR_H}.contains(place) && !behindTracker;
    Vec2 at = inView ? within(0) : beckon ? within(kArrowRoom) : above;
    if (hidesCity(at)) at.x = city.x + away * reach;
    words_->setPosition(at);

    arrow_->setVisible(beckon && !inView);
    if (!arrow_->isVisible()) return;
    const Vec2 way = at * (-1 / at.distance({}));
    arrow_->setPosition(at + Vec2{way.x * (words_->size().w / 2 + 26), way.y * 44});
    arrow_->setRotation(std::atan2(-way.x, -way.y) * 180 / std::numbers::pi_v<float>);
}

Node* CreateDownNode(NewbieGuide::Text text, bool above) {
    auto* marker = make<Node>();
    auto* label = hintLabel(text);
    const float side = above ? 1 : -1;
    label->setPosition(0, side * 129);
    marker->add(label);
    AniMgr::NewAniRF(marker, 0, side * 85, "arrow_down")->setScale(1, side);
    marker->add(make<Sprite>("yuanquankuang.png"));
    return marker;
}
