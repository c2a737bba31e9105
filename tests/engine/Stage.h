// An empty scene for each test, fingers to touch it with and nodes that say what happens to them.
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Menu.h"

class Stage : public testing::Test {
 protected:
    void TearDown() override { director::resetScene(); }

    /// As a running game would: frame after frame.
    static void pass(float seconds) {
        for (; seconds > 0.0001f; seconds -= 0.05f) director::step(std::min(seconds, 0.05f));
    }
    struct Tap {
        float when;  // seconds from now
        Vec2 at;
        float press = 0.09f;
        int finger = 1;
    };
    /// As a device reports them: a frame hears of what has happened since the last one. The last length goes
    /// on.
    static void fingers(const std::vector<Tap>& taps, const std::vector<float>& frames) {
        std::multimap<float, std::function<void()>> events;
        for (const Tap& tap : taps) {
            events.emplace(tap.when, [=] { director::touchBegan(tap.finger, tap.at); });
            events.emplace(tap.when + tap.press, [=] { director::touchEnded(tap.finger, tap.at); });
        }
        float now = 0;
        for (size_t i = 0; !events.empty(); ++i) {
            const float length = frames[std::min(i, frames.size() - 1)];
            now += length;
            director::post([&] {
                while (!events.empty() && events.begin()->first < now)
                    events.extract(events.begin()).mapped()();
            });
            director::step(length);
        }
    }
    /// By somebody who has seen what is there.
    static void tap(Vec2 at) {
        director::viewSeen();
        director::touchBegan(0, at);
        director::touchEnded(0, at);
    }
};

struct Probe : Node {
    int entered = 0, exited = 0, updated = 0;
    std::function<void()> whenEntering, whenUpdating, whenDying;
    ~Probe() override {
        if (whenDying) whenDying();
    }
    void onEnter() override {
        Node::onEnter();
        ++entered;
        if (whenEntering) whenEntering();
    }
    void onExit() override {
        Node::onExit();
        ++exited;
    }
    void update(float) override {
        ++updated;
        if (whenUpdating) whenUpdating();
    }
};

/// Claims every touch it is offered, and counts.
struct Listener : Node {
    Listener(TouchMode mode = TouchMode::OneOnly) { setTouchMode(mode); }
    int began = 0, ended = 0, cancelled = 0;
    std::vector<int> many;
    bool touchBegan(const Touch&) override { return ++began; }
    void touchEnded(const Touch&) override { ++ended; }
    void touchCancelled(const Touch&) override { ++cancelled; }
    void touchesBegan(const Touches& touches) override {
        for (const Touch& touch : touches) many.push_back(touch.id);
    }
};

/// A 100 × 50 button around a point.
template <class Item = MenuItem>
Item* buttonAt(Vec2 at, MenuItem::Callback callback = {}) {
    auto* item = make<Item>(std::move(callback));
    item->setSize({100, 50});
    item->setPosition(at);
    return item;
}
