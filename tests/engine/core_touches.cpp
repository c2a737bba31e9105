#include "Stage.h"
#include "engine/TableView.h"
#include "engine/TouchRules.h"

using TouchTests = Stage;

TEST_F(TouchTests, AHandlerMayDestroyItsDialog) {
    struct Dialog : Layer {
        int field = 41;
    };
    auto* dialog = make<Dialog>();
    int seen = 0;
    bool dead = false;
    auto* probe = make<Probe>();
    probe->whenDying = [&] { dead = true; };
    dialog->add(probe);
    dialog->add(make<Menu>(std::vector<MenuItem*>{buttonAt({100, 100}, [&](MenuItem* item) {
        dialog->removeFromParent();
        seen = dialog->field + int(item->isEnabled());
        EXPECT_FALSE(dead);
    })}));
    director::scene()->add(dialog);
    director::step(0);
    tap({100, 100});
    EXPECT_EQ(seen, 42);
    director::step(0);
    EXPECT_TRUE(dead);
}

TEST_F(TouchTests, MirroredItemsAreHitInPlace) {
    int taps = 0;
    auto* item = buttonAt({100, 100}, [&](MenuItem*) { ++taps; });
    item->setSkew({0, 180});
    director::scene()->add(make<Menu>(std::vector{item}));
    tap({60, 100});
    tap({160, 100});
    EXPECT_EQ(taps, 1);
}

TEST_F(TouchTests, WhatLiesOverOthersKeepsTheirTouches) {
    int behind = 0, front = 0;
    auto* map = make<Listener>(TouchMode::Many);
    director::scene()->add(map);
    director::scene()->add(make<Menu>(std::vector{buttonAt({100, 100}, [&](MenuItem*) { ++behind; })}));
    auto* item = buttonAt({100, 100}, [&](MenuItem*) { ++front; });
    director::scene()->add(make<Menu>(std::vector{item, buttonAt({300, 100})}));
    item->setEnabled(false);
    tap({100, 100});
    item->setEnabled(true);
    director::touchBegan(1, {300, 100});  // the menu follows this finger
    tap({100, 100});
    director::cancelTouches();
    EXPECT_EQ(std::pair(behind, front), std::pair(0, 0));
    auto* bar = make<Node>();
    bar->setSize({400, 30});
    bar->setTouchMode(TouchMode::Cover);
    director::scene()->add(bar);
    tap({300, 20});
    tap({100, 20});
    EXPECT_TRUE(map->many.empty());
    tap({100, 120});
    bar->setVisible(false);
    item->setVisible(false);
    tap({100, 100});
    tap({100, 20});
    EXPECT_EQ(std::pair(behind, front), std::pair(1, 1));
    EXPECT_EQ(map->many.size(), 1);
}

TEST_F(TouchTests, WhatIsClaimedInFrontReachesNothingBehind) {
    auto* behind = make<Listener>(TouchMode::One);
    director::scene()->add(behind);
    director::scene()->add(make<Menu>(std::vector{buttonAt({100, 100})}));
    tap({100, 100});
    EXPECT_EQ(behind->began, 0);
    tap({300, 100});
    EXPECT_EQ(behind->began, 1);
}

TEST_F(TouchTests, HiddenListenersAreNotOffered) {
    int taps = 0;
    director::scene()->add(make<Menu>(std::vector{buttonAt({100, 100}, [&](MenuItem*) { ++taps; })}));
    auto *chooser = make<Listener>(), *panel = make<Listener>();
    panel->setVisible(false);
    panel->add(chooser);
    director::scene()->add(panel, 5);
    tap({100, 100});
    EXPECT_EQ(taps, 1);
    panel->setVisible(true);
    director::touchBegan(0, {100, 100});
    panel->setVisible(false);  // what was once offered is followed to its end
    director::touchEnded(0, {100, 100});
    EXPECT_EQ(chooser->ended, 1);
}

TEST_F(TouchTests, ManyFingersGetWhatNobodySwallowed) {
    auto* map = make<Listener>(TouchMode::Many);
    director::scene()->add(map, 10);  // in front, and yet asked last
    director::scene()->add(make<Menu>(std::vector{buttonAt({100, 100})}));
    director::touchBegan(0, {100, 100});
    director::touchBegan(1, {300, 100});
    EXPECT_EQ(map->many, std::vector{1});
}

TEST_F(TouchTests, OneThatDoesNotSwallowSharesTheTap) {
    int taps = 0;
    auto* input = make<Listener>(TouchMode::One);
    director::scene()->add(make<Menu>(std::vector{buttonAt({100, 100}, [&](MenuItem*) { ++taps; })}));
    director::scene()->add(input);
    tap({100, 100});
    EXPECT_EQ(input->ended, 1);
    EXPECT_EQ(taps, 1);
}

TEST_F(TouchTests, OnlyAFingerThatLiftsOnTheItemActivates) {
    int taps = 0;
    auto* item = buttonAt({100, 100}, [&](MenuItem*) { ++taps; });
    director::scene()->add(make<Menu>(std::vector{item}));
    const Vec2 on{100, 100}, off{300, 100};
    director::touchBegan(0, on);
    EXPECT_TRUE(item->isSelected());
    director::touchMoved(0, off);
    EXPECT_FALSE(item->isSelected());
    director::touchEnded(0, off);
    EXPECT_EQ(taps, 0);
    director::touchBegan(0, on);
    director::touchMoved(0, off);
    director::touchMoved(0, on);
    director::touchEnded(0, on);
    EXPECT_EQ(taps, 1);
    director::touchBegan(0, on);
    director::cancelTouches();
    EXPECT_FALSE(item->isSelected());
    EXPECT_EQ(taps, 1);
}

TEST_F(TouchTests, ARemovedPressedItemIsForgotten) {
    int taps = 0;
    const auto item = [&] { return buttonAt({100, 100}, [&](MenuItem*) { ++taps; }); };
    auto* menu = make<Menu>(std::vector{item()});
    director::scene()->add(menu);
    director::touchBegan(0, {100, 100});
    menu->removeAll();
    director::touchEnded(0, {100, 100});
    EXPECT_EQ(taps, 0);
    menu->add(item());
    tap({100, 100});
    EXPECT_EQ(taps, 1);
}

TEST_F(TouchTests, AToggleGoesOnFirstAndThenCalls) {
    std::vector<int> seen;
    auto* toggle = make<ToggleItem>(std::vector<MenuItem*>{buttonAt({}), buttonAt({})}, [&](MenuItem* item) {
        auto* self = static_cast<ToggleItem*>(item);
        seen.push_back(self->index());
        self->setIndex(1);
    });
    toggle->setPosition(100, 100);
    toggle->setIndex(1);
    director::scene()->add(make<Menu>(std::vector<MenuItem*>{toggle}));
    tap({100, 100});
    EXPECT_EQ(seen, std::vector{0});
    EXPECT_EQ(toggle->index(), 1);
}

TEST_F(TouchTests, OnePictureMayServeAllStates) {
    auto *one = make<Node>(), *other = make<Node>();
    auto* item = make<ImageItem>(one, one, nullptr);
    item->selected();
    EXPECT_TRUE(one->isVisible());
    item->unselected();
    item->setImages(one, other, nullptr);
    item->setEnabled(false);
    EXPECT_TRUE(other->isVisible());
    EXPECT_FALSE(one->isVisible());
}

TEST_F(TouchTests, RowsOfAList) {
    int taps = 0, made = 0;
    std::vector<int> shown;
    const auto row = [&](int index, Node* reusable) {
        shown.push_back(index);
        if (reusable) return reusable;
        ++made;
        Node* fresh = make<Node>();
        fresh->add(make<Menu>(std::vector{buttonAt({50, 50}, [&](MenuItem*) { ++taps; })}));
        return fresh;
    };
    auto* list = make<TableView>(
        Size{600, 400}, TableView::Source{[] { return 10; }, [](int) { return Size{600, 100}; }, row});
    auto* behind = make<Listener>();
    director::scene()->add(behind);
    director::scene()->add(list);
    list->setPosition(0, 100);
    list->setOffset(0);
    EXPECT_EQ(shown, (std::vector{0, 1, 2, 3}));
    EXPECT_EQ(list->smallestOffset(), -600);

    tap({50, 150});
    EXPECT_EQ(taps, 1);
    tap({50, 60});  // the lower half of a button would be there, had the list no edge
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(behind->began, 1);

    director::touchBegan(1, {300, 300});  // another finger rests there
    director::touchBegan(0, {50, 450});
    for (float y = 450; y >= 250; y -= 10) {
        if (y == 350) director::touchBegan(2, {300, 400});  // and a third one comes meanwhile
        director::touchMoved(0, {50, y});
    }
    director::touchEnded(0, {50, 250});
    director::touchEnded(2, {300, 400});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(list->offset(), -200);
    EXPECT_LE(made, 6);
    director::touchEnded(1, {300, 300});
    for (const int finger : {0, 1}) director::touchBegan(finger, {300, 450});
    for (float y = 440; y >= 350; y -= 10)
        for (const int finger : {0, 1}) director::touchMoved(finger, {300, y});
    for (const int finger : {0, 1}) director::touchEnded(finger, {300, 350});
    EXPECT_NEAR(list->offset(), -300, 10) << "two fingers scroll no faster than one";
    list->setOffset(-5000);
    EXPECT_EQ(list->offset(), -600);
    EXPECT_EQ(behind->began, 1);
}

/// A view that is moved by any finger and tapped by one.
struct Ground : Node {
    Ground() { setTouchMode(TouchMode::Many); }
    float moved = 0;
    int taps = 0;
    void touchesMoved(const Touches& touches) override {
        moved += touches[0].location.x - touches[0].previous.x;
    }
    void touchesEnded(const Touches&) override { ++taps; }
};

static void drag(Vec2 from, Vec2 to) {
    director::touchBegan(0, from);
    director::touchMoved(0, to);
    director::touchEnded(0, to);
}

TEST_F(TouchTests, WhatHasComeUnderAHastyFingerIsDraggedButNotTapped) {
    constexpr Vec2 kPlace{900, 57}, kElsewhere{200, 57};
    auto* ground = make<Ground>();
    director::scene()->add(ground);
    for (const float pace : {0.2f, 0.3f, 0.35f}) {
        const auto tapsAfter = [&](Vec2 from, Vec2 to) {
            pass(1);
            drag(kPlace, kPlace);
            director::viewChanged();
            ground->taps = 0;
            ground->moved = 0;
            pass(pace);
            drag(from, to);
            return ground->taps;
        };
        EXPECT_EQ(tapsAfter(kPlace + Vec2{10, 10}, kPlace + Vec2{10, 10}), 0) << pace;
        EXPECT_EQ(tapsAfter(kElsewhere, kElsewhere), 1) << pace;
        tapsAfter(kPlace, kElsewhere);
        EXPECT_EQ(ground->moved, kElsewhere.x - kPlace.x) << pace;
        pass(0.4f);
        drag(kPlace, kPlace);
        EXPECT_EQ(ground->taps, 1) << pace;
    }
}

TEST_F(TouchTests, NobodyTapsWhatIsStillBeingDrawn) {
    constexpr Vec2 kPlace{900, 57}, kElsewhere{200, 57};
    auto* ground = make<Ground>();
    director::scene()->add(ground);
    for (const auto& [seconds, taps] : {std::pair{0.1f, 1}, {1.5f, 0}}) {
        pass(1);
        drag(kPlace, kPlace);
        director::viewChanged();
        touches::frameDrawn(seconds);
        ground->taps = 0;
        drag(kElsewhere, kElsewhere);  // meant for the picture before
        EXPECT_EQ(ground->taps, taps) << seconds;
        pass(seconds);
        drag(kElsewhere, kElsewhere);
        EXPECT_EQ(ground->taps, taps + 1) << seconds;
    }
}

TEST_F(TouchTests, AThumbThatRestedWhileAnotherFingerTappedIsNoTap) {
    constexpr Vec2 kThumb{500, 300};
    auto* ground = make<Ground>();
    director::scene()->add(ground);
    director::scene()->add(make<Menu>(std::vector{buttonAt({100, 100})}));
    director::touchBegan(1, kThumb);
    pass(1);
    tap({100, 100});
    director::touchEnded(1, kThumb);
    EXPECT_EQ(ground->taps, 0);
}

TEST_F(TouchTests, NothingIsTouchedBesideTheScreen) {
    auto* ground = make<Ground>();
    director::scene()->add(ground);
    drag({-20, 300}, {40, 300});
    drag({40, SCR_H + 20}, {40, 300});
    EXPECT_EQ(ground->taps, 0);
    drag({40, 300}, {-20, 300});
    EXPECT_EQ(ground->taps, 1);
    EXPECT_EQ(ground->moved, -60);
}
