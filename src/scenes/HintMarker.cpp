#include "scenes/HintMarker.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Action.h"
#include "engine/Director.h"
#include "foundation/media/AniMgr.h"
#include "text/NewbieGuideMgr.h"

namespace text = texts::NewbieGuideMgr;

static constexpr float kRim = 2;

MyLabelTTF* hintLabel(NewbieGuide::Text hint) {
    // By NewbieGuide::Text
    static constexpr Phrase<> kHints[] = {text::enterStation, text::fullNowStart,  text::tapToLoad,
                                          text::depart,       text::cargoGoesHere, text::seeOtherTrains,
                                          text::openMap,      text::canOpen,       text::buyTrain};
    auto* label = make<MyLabelTTF>(kHints[hint](), FN_HEITI, 24);
    label->SetBk(kPlate.withAlpha(255), kRim, {65, 219, 255});
    label->setOpacityInherited(true);
    label->setTouchMode(TouchMode::Cover);
    return label;
}

MapHint::MapHint(NewbieGuide::Text text, Station* city)
    : text(text), city(city), words_(hintLabel(text)), arrow_(AniMgr::NewAniRF(this, 0, 0, "arrow_down")) {
    words_->setTouchMode(TouchMode::None);  // the map gives the city their taps
    if (text == NewbieGuide::StationOffer)
        words_->run(forever(sequence({delay(1), fadeOut(0.25f), fadeIn(0.25f)})));
    add(words_);
    arrow_->setScale(0.6f);
}

static Rect around(Vec2 middle, Size size, float room = 0) {
    return {middle.x - size.w / 2 - room, middle.y - size.h / 2 - room, size.w + 2 * room, size.h + 2 * room};
}

static Vec2 nearest(const Rect& in, Vec2 to) {
    return {std::clamp(to.x, in.x, in.right()), std::clamp(to.y, in.y, in.top())};
}

/// A spot's price is its distance and the worth of what it would hide. The cheapest is looked for from the
/// place outwards, until the distance alone costs more.
void MapHint::standBy(Vec2 place, std::vector<Taken>& taken) {
    constexpr float kStep = 12;  // between the spots that are tried
    constexpr float kRoom = 8;   // around the words on a new one
    constexpr float kCalm = 40;  // by how much it must be cheaper than the present one
    constexpr Size kArrow{42, 42};
    const Rect screen{0, 0, SCR_W, SCR_H};
    const Vec2 from = nearest(screen, place);
    const Size label = words_->size(), words{label.w + 2 * (MyLabelTTF::kAside + kRim), label.h + 2 * kRim};
    const auto arrowOf = [&](Vec2 at) {  // beside the words, on the way to the place
        const Vec2 rim = nearest(around(at, words), place), way = place - rim;
        return rim + way * (kArrow.h / 2 / std::max(way.length(), 1.f));
    };

    float least = INFINITY;
    const auto price = [&](Vec2 at, float room) {
        float sum = from.distance(nearest(around(at, words), from));
        for (const Rect& part : {around(at, words, room), around(arrowOf(at), kArrow, room)}) {
            if (!screen.contains({part.x, part.y}) || !screen.contains({part.right(), part.top()}))
                return INFINITY;
            for (const auto& [box, worth] : taken)
                if (part.intersects(box) && (sum += worth) >= least) return sum;  // too dear
        }
        return sum;
    };
    least = price(from + side_, 0) - kCalm;
    for (float away = 0; away < std::min(least, SCR_W); away += kStep)
        for (const float y : {1.f, -1.f, 0.f, 0.5f, -0.5f})  // above the place, if that is as good
            for (const float x : {0.f, 0.5f, -0.5f, 1.f, -1.f}) {
                const Vec2 side{x * (words.w / 2 + away), y * (words.h / 2 + away)};
                if (const float sum = price(from + side, kRoom); sum < least) least = sum, side_ = side;
            }

    const Vec2 at = from + side_, arrow = arrowOf(at), way = place - arrow;
    for (const Rect& part : {around(at, words), around(arrow, kArrow)}) taken.push_back({part, 1000});
    if (at == position() && arrow - at == arrow_->position()) return;  // nothing to draw anew
    setPosition(at);
    arrow_->setPosition(arrow - at);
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
