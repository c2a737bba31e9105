/*
 * Checks which touches masks, menus, buttons and text fields let through, and what they report.
 * Most checks tap the stage and then compare a counter or a string that the callbacks have
 * changed. The mask rules are also asked directly, through IsMasked.
 */
#include "Screen.h"
#include "base/Clock.h"
#include "widgets/MyInput.h"

struct WidgetTouches : Screen {
    int taps = 0;
    MyButton* button(Vec2 at) {
        auto* made = make<MyButton>(Look::Blue, "走", 24, [this] { ++taps; });
        made->setPosition(at);
        return made;
    }
};

TEST_F(WidgetTouches, MasksHideWhatIsBelowThem) {
    auto *dialog = make<Layer>(), *part = make<Layer>(), *inner = make<Layer>();
    auto* mask = make<MyMaskLayer>(Color{0, 0, 0, 128}, Size{SCR_W, SCR_H});
    root->add(dialog, 30);
    dialog->add(part, 5);
    part->add(inner);
    dialog->add(mask, 5);
    const auto at = [&](Node* parent, int z) {
        auto* node = make<Node>();
        parent->add(node, z);
        return node;
    };
    auto* hidden = at(root, 90);
    hidden->setVisible(false);
    // Heights are compared where the branches of node and mask part. A child of a layer on 31 is
    // therefore clear of a mask inside the dialog on 30, however low it stands in its own layer.
    // Equal height doesn't mask, but a hidden node counts as masked.
    const struct {
        const char* what;
        Node* node;
        bool masked;
    } cases[] = {{"beside, below", at(dialog, 4), true},
                 {"beside, same height", inner, false},
                 {"beside, above", at(dialog, 6), false},
                 {"another dialog above", at(at(root, 31), 0), false},
                 {"another dialog below", at(at(root, 29), 0), true},
                 {"above, though nearer to the root", at(root, 31), false},
                 {"what holds the mask", dialog, true},
                 {"hidden", hidden, true},
                 {"outside the root", at(director::scene(), 0), false}};
    for (const auto& c : cases) EXPECT_EQ(MyMaskLayer::IsMasked(c.node), c.masked) << c.what;
    mask->SetHole({200, 200, 100, 100});
    // The free part is a little smaller than the hole that was set: its right edge is at 300, yet
    // 296 is already masked while 294 is not.
    const std::pair<Vec2, bool> points[] = {
        {{250, 250}, false}, {{294, 250}, false}, {{296, 250}, true}, {{205, 205}, true}};
    for (const auto& [point, masked] : points)
        EXPECT_EQ(MyMaskLayer::IsMasked(cases[0].node, &point), masked) << point.x;
    // A mask in a hidden dialog no longer counts; otherwise this node on layer 1 would lie below
    // it.
    dialog->setVisible(false);
    EXPECT_FALSE(MyMaskLayer::IsMasked(at(root, 1)));
}

TEST_F(WidgetTouches, OnlyTheButtonInTheHoleCanBePressed) {
    root->add(make<MyMenu>(std::vector<MenuItem*>{button({200, 200}), button({500, 200})}), 10);
    auto* mask = make<MyMaskLayer>(Color{0, 0, 0, 128}, Size{SCR_W, SCR_H});
    // Spans x 430 to 570 and y 130 to 270, around the button at {500, 200} only.
    mask->SetHole({430, 130, 140, 140});
    root->add(mask, 20);
    tap({200, 200});
    EXPECT_EQ(taps, 0);
    tap({500, 200});
    EXPECT_EQ(taps, 1);
    mask->removeFromParent();
    director::step(0);
    tap({200, 200});
    EXPECT_EQ(taps, 2);
}

TEST_F(WidgetTouches, LongPresses) {
    Clock::setManual(1000);
    auto* held = button({200, 200});
    int longs = 0;
    held->SetLongPushTarget([&] { ++longs; }, 1000);
    root->add(make<MyMenu>(std::vector<MenuItem*>{held}));
    const auto press = [&](int ms, Vec2 by) {
        director::touchBegan(0, {200, 200});
        for (; ms > 0; ms -= 100) {
            // The clock and the frames move on together, 100 ms at a time, so the hold is equally
            // long by either measure.
            Clock::advance(100);
            director::step(0.1f);
        }
        // The move comes after the hold, so a long press has already been reported when the finger
        // leaves the button.
        director::touchMoved(0, by);
        director::touchMoved(0, {200, 200});
        director::touchEnded(0, {200, 200});
    };
    press(500, {200, 200});
    EXPECT_EQ(std::pair(taps, longs), std::pair(1, 0));
    // Held for 2500 ms with a limit of 1000, the button reports one long press, not two, and
    // lifting the finger doesn't count as a tap.
    press(2500, {200, 200});
    EXPECT_EQ(std::pair(taps, longs), std::pair(1, 1));
    press(2500, {600, 200});  // off the button and back
    EXPECT_EQ(std::pair(taps, longs), std::pair(1, 2));
    press(0, {200, 200});  // shorter than a frame
    EXPECT_EQ(std::pair(taps, longs), std::pair(2, 2));
    // The button goes away during its own callback while the finger is still down; the rest of the
    // touch must then do nothing.
    held->SetLongPushTarget([&] { held->removeFromParent(); }, 1000);
    press(2500, {200, 200});
    EXPECT_EQ(taps, 2);
    // The clock is shared, so later tests need the real one back.
    Clock::setReal();
}

TEST_F(WidgetTouches, MenusTellOfTouchesBesideTheirItems) {
    auto* menu = make<MyMenu>(std::vector<MenuItem*>{button({200, 200})});
    std::string heard;
    menu->SetTouchMenuSelector([&] { heard += "menu "; });
    menu->SetTouchOtherSelector([&] { heard += "other "; });
    root->add(menu);
    tap({200, 200});
    EXPECT_EQ(heard, "menu ");
    tap({600, 200});
    EXPECT_EQ(heard, "menu menu other ");
    // Replaces the test of whether a touch hits the item. The place is measured within the item: a
    // tap at its middle is now refused, while one 50 further left has x below 20 and counts.
    menu->SetTouchItemSelector([](MenuItem*, Vec2 at) { return at.x < 20; });
    tap({200, 200});
    EXPECT_EQ(taps, 1);
    tap({150, 200});
    EXPECT_EQ(taps, 2);
}

TEST_F(WidgetTouches, FieldsTakeOnlyWhatTheyMay) {
    using Spec = MyInput::Spec;
    // Each piece is taken whole or not at all: "3a" doesn't leave a 3 behind. With a limit of 3
    // characters, "南站" would make four and is refused, but "南" still fits. With a width of 55 and
    // characters about 20 wide, a third one would need 60, while the narrow "1" has room.
    const struct {
        Spec spec;
        std::vector<std::string> typed;
        std::string text;
    } cases[] = {
        {{.allowed = Spec::Number}, {"12", "3a", "４"}, "12"},
        {{.allowed = Spec::Name}, {"北京Ab12", "_", "é"}, "北京Ab12"},
        {{.allowed = Spec::SafeCode}, {"a1", "北"}, "a1"},
        {{.charLimit = 3}, {"北京", "南站", "南"}, "北京南"},
        {{.fontSize = 20, .widthLimit = 55}, {"北京", "南", "1"}, "北京1"},
    };
    for (const auto& c : cases) {
        auto* input = make<MyInput>(c.spec);
        input->setPosition(300, 300);
        root->add(input);
        int changes = 0;
        input->setChangeListener([&] { ++changes; });
        tap({300, 300});
        EXPECT_TRUE(input->IsActive());
        for (const auto& text : c.typed) director::typeText(text);
        EXPECT_EQ(input->GetContentStr(), c.text);
        // The listener isn't called while typing, but once when the field is left.
        EXPECT_EQ(changes, 0);
        tap({800, 600});
        EXPECT_FALSE(input->IsActive());
        EXPECT_EQ(changes, 1);
        input->removeFromParent();
    }
}

TEST_F(WidgetTouches, AThumbThatLayThereBeforeClosesNoKeyboard) {
    auto* input = make<MyInput>(MyInput::Spec{});
    input->setPosition(300, 300);
    root->add(input);
    // This finger was down before the field opened, so lifting it must not count as a tap beside
    // the field.
    director::touchBegan(1, {800, 600});
    tap({300, 300});
    director::touchEnded(1, {800, 600});
    EXPECT_TRUE(input->IsActive());
}
