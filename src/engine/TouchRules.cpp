#include "engine/TouchRules.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/Director.h"
#include "engine/FrameLists.h"
#include "engine/Menu.h"
#include "engine/TableView.h"

namespace {

// What a tap is meant for. A frame hears at once of all touches since the last one. So a touch may be as old
// as the last picture (`shown`), and what has come, or is held, as young as this frame (`played`): a long
// frame is never taken for time in which somebody has looked at a thing, or has pressed it. Between frames
// both are the same.

constexpr double kHaste = 0.4;         // seconds in which nobody sees what is new and aims at it
constexpr double kDoubleClick = 0.16;  // from press to press; quick fingers take longer
constexpr double kSeen = 2;            // by then somebody who taps on and on knows it, too
double shown = 0, played = 0;          // seconds

struct Tap {
    Vec2 at;
    double pressed = 0;
    bool closes = false;  // and does no more
};
Tap last;

/// A touch from began to ended, and who was offered it.
struct Held {
    Touch touch;
    enum Counts { Fully, ToClose, NotAtAll } counts = Fully;  // as a tap
    std::vector<Weak<Node>> claimers, others;
    double pressed = shown, since = played;
    Weak<Node> cover;                   // kept it from all behind, and doesn't follow it
    std::vector<Weak<Node>> whenMoved;  // follow it once it no longer rests
    bool pinches = false;               // or once another one moves
    bool isStill() const { return touch.location.distance(touch.start) < 20; }
};
std::map<int, Held> held;

/// What has come last, and the tap before it: another one there is meant for what was there.
struct Arrival {
    Tap after;
    float near = 0;                         // how far around; INFINITY: nobody has asked for it, nor means it
    double since = played, quiet = played;  // no tap since
    bool isOver() const { return shown >= quiet + kHaste || shown >= since + kSeen; }
};
std::optional<Arrival> arrival;

Held::Counts countsFor(Vec2 at) {
    if (!arrival || arrival->isOver()) return Held::Fully;
    const bool doubleClick = shown < arrival->after.pressed + kDoubleClick;
    const float near = doubleClick ? std::max(arrival->near, director::kSameSpot) : arrival->near;
    if (at.distance(arrival->after.at) >= near)  // who aims elsewhere knows it, unless it was long in drawing
        return shown + kHaste <= arrival->since ? Held::NotAtAll : Held::Fully;
    arrival->after.pressed = shown;
    const bool unasked = arrival->near == INFINITY;
    if (unasked) arrival->quiet = played;
    return arrival->after.closes && !doubleClick && !unasked ? Held::ToClose : Held::NotAtAll;
}

/// The button that this follower of a touch holds down.
const MenuItem* pressedItem(const Weak<Node>& claimer) {
    const auto* menu = dynamic_cast<Menu*>(claimer.get());
    return menu ? menu->selectedItem() : nullptr;
}

/// Whoever follows this touch hears of it, also when hidden meanwhile, but not when out of the scene.
void tell(const Held& whom, void (Node::*one)(const Touch&), void (Node::*many)(const Touches&)) {
    const Held copy = whom;  // the callbacks may end or cancel the touch
    for (const auto& claimer : copy.claimers)
        if (const Ref<Node> node = claimer.get(); node && node->isRunning()) (node->*one)(copy.touch);
    for (const auto& other : copy.others)
        if (const Ref<Node> node = other.get(); node && node->isRunning()) (node->*many)({copy.touch});
}

/// Who holds a phone may rest a finger on it: once another comes, it means nothing in the view behind, unless
/// it moves, too, or has zoomed with one that moves.
void letGoOfResting() {
    for (const auto& [id, it] : std::map(held)) {
        if (it.others.empty() || shown < it.since + kHaste || !it.isStill()) continue;
        director::takeTouch(id, nullptr);
        if (const auto now = held.find(id); now != held.end()) now->second.whenMoved = it.others;
    }
}

}  // namespace

namespace touches {

void frameBegins(float seconds) { played += seconds; }
void allHeard() { shown = played; }
void frameDrawn(double seconds) {
    if (arrival && arrival->since == played) arrival->since = arrival->quiet = played + seconds;
}
void reset() {
    director::cancelTouches();
    arrival = {};
    last = {};
}

}  // namespace touches

namespace director {

void touchBegan(int id, Vec2 at) {
    if (auto lost = held.extract(id)) tell(lost.mapped(), &Node::touchCancelled, &Node::touchesCancelled);
    if (!Rect{-1, -1, SCR_W + 2, SCR_H + 2}.contains(at)) return;  // in a bar; the outermost pixel counts
    letGoOfResting();
    Held it{{id, at, at, at}, countsFor(at)};
    last = {at, it.pressed};
    std::vector<Ref<Node>> listeners;
    FrameLists::listeners(scene(), at, listeners);
    bool swallowed = false;
    for (const auto& node : listeners) {
        const TouchMode mode = node->touchMode();
        if (mode == TouchMode::Many || mode == TouchMode::None || !node->isShown()) continue;
        const bool follows = node->touchBegan(it.touch), covers = node->covers(at);
        if (follows) it.claimers.push_back(node.get());
        else if (covers) it.cover = node.get();
        swallowed = covers || (follows && mode == TouchMode::OneOnly);
        if (swallowed) break;
    }
    if (!swallowed)
        for (const auto& node : listeners) {
            if (node->touchMode() != TouchMode::Many || !node->isShown()) continue;
            it.others.push_back(node.get());
            node->touchesBegan({it.touch});
        }
    held[id] = std::move(it);
}

void touchMoved(int id, Vec2 at) {
    const auto it = held.find(id);
    if (it == held.end()) return;
    Held& its = it->second;
    its.touch.previous = std::exchange(its.touch.location, at);
    std::vector<Held> rested;
    for (auto& [other, with] : held) {
        const bool comesBack = other == id || (with.pinches && !its.others.empty());
        if (its.isStill() || with.whenMoved.empty() || !comesBack) continue;
        with.others = std::exchange(with.whenMoved, {});
        rested.push_back(with);
    }
    const Held now = its;  // the callbacks may end the touch
    for (const Held& finger : rested) tell(finger, &Node::touchMoved, &Node::touchesBegan);
    tell(now, &Node::touchMoved, &Node::touchesMoved);
}

void touchEnded(int id, Vec2 at) {
    auto entry = held.extract(id);
    if (!entry) return;
    Held& it = entry.mapped();
    it.touch.previous = std::exchange(it.touch.location, at);
    const bool closes = std::ranges::any_of(it.claimers, [](const Weak<Node>& claimer) {
        const MenuItem* item = pressedItem(claimer);
        return item && item->closes();
    });
    last = {at, it.pressed, closes};
    const bool deliberate = shown >= it.since + kHaste;
    if (deliberate || it.counts == Held::Fully || (it.counts == Held::ToClose && closes))
        tell(it, &Node::touchEnded, &Node::touchesEnded);
    else tell(it, &Node::touchCancelled, &Node::touchesCancelled);
}

std::vector<Node*> followers(int id) {
    std::vector<Node*> nodes;
    const auto it = held.find(id);
    if (it == held.end()) return nodes;
    for (const auto& claimer : it->second.claimers)
        if (claimer) nodes.push_back(claimer.get());
    if (Node* cover = it->second.cover.get()) nodes.push_back(cover);
    return nodes;
}

bool isTouched(const Node* node) {
    for (const auto& [id, touch] : held)
        for (const auto& claimer : touch.claimers)
            if (claimer && claimer->isInside(node) &&
                (pressedItem(claimer) || dynamic_cast<TableView*>(claimer.get())))
                return true;
    return false;
}

void zoomedWith(int id) {
    constexpr float kRim = 60;  // a finger there holds the phone
    const auto it = held.find(id);
    if (it == held.end()) return;
    const float x = it->second.touch.start.x;
    it->second.pinches = x > kRim && x < SCR_W - kRim;
}

void takeTouch(int id, Node* by) {
    const auto it = held.find(id);
    if (it == held.end()) return;
    Held others = it->second;
    it->second.claimers = {by};
    it->second.others.clear();
    std::erase_if(others.claimers, [=](const Weak<Node>& node) { return node.get() == by; });
    tell(others, &Node::touchCancelled, &Node::touchesCancelled);
}

void cancelTouches(const Node* in) {
    const auto isInside = [=](const Weak<Node>& node) { return node && node->isInside(in); };
    std::vector<Held> lost;
    std::erase_if(held, [&](auto& entry) {
        const bool meant = !in || std::ranges::any_of(entry.second.claimers, isInside);
        if (meant) lost.push_back(std::move(entry.second));
        return meant;
    });
    for (const Held& touch : lost) tell(touch, &Node::touchCancelled, &Node::touchesCancelled);
}

void viewChanged(float sameSpot) {
    const bool interrupts = arrival && arrival->near == INFINITY && !arrival->isOver();  // by this, too
    arrival = {last, interrupts ? INFINITY : sameSpot};
}
void interrupted() { viewChanged(INFINITY); }
void viewSeen() { arrival = {}; }

}  // namespace director
