/*
 * Opens a small dialog on the stage and checks how it flies, takes touches, switches tabs, keeps
 * its layout and works with popups and text fields. Each test goes through open(), which puts the
 * dialog above the root and shows it. Time then moves only as the test passes it, and touches go
 * in at places worked out from the nodes. The dialog notes what its buttons and tabs report in two
 * strings, which the tests compare afterwards.
 */
#include "Screen.h"
#include "engine/FrameLists.h"
#include "widgets/Dialog.h"
#include "widgets/TrainPopup.h"

struct DialogTests : Screen {
    // Strings rather than flags keep the order and number of presses, so a button that fires twice
    // shows up as "11" instead of "1".
    struct Probed : Dialog {
        using Board::node;
        using Dialog::Dialog;
        void build() override {
            heading = frame("车站");
            tabs = Board::tabs({{{255, 487}, "甲"}, {{349, 487}, "乙"}},
                               [this](int i) { chosen += std::to_string(i); });
            std::vector<Board> pages{page(), page()};
            pages[0].label({480, 300}, "甲页");
            pages[1].label({480, 300}, "乙页");
            tabs->setPages(pages);
            // The digit in the name gives the place: "1" stands at x 220, "2" at 324 and "6" at
            // 740. A name must therefore begin with a digit.
            for (const char* name : kRow)
                button({220 + 104 * float(name[0] - '1'), 150}, Look::Blue, name,
                       [this, name] { pressed += name; });
        }
        static constexpr const char* kRow[] = {"1", "2", "3", "4", "5", "6"};
        void refresh() override { ++refreshed; }
        Title* heading = nullptr;
        Tabs* tabs = nullptr;
        std::string chosen, pressed;
        int refreshed = 0;
    };
    // Layer 30 lies below the message box (55) and the notices (60) that Screen adds. With the
    // default entry the dialog is still far to the left when this returns, so a test that needs it
    // in place passes time or asks for Appears.
    Probed* open(Dialog::Entry entry = Dialog::Entry::Flies) {
        auto* dialog = make<Probed>(entry);
        root->add(dialog, 30);
        dialog->OnShow();
        return dialog;
    }
    // Gives the x at which the node is drawn in this frame, taken from the list of what the scene
    // shows. The node must be in that list, as the result of the search is used directly.
    static float seenAt(const Node* node) {
        std::vector<FrameLists::Seen> all;
        FrameLists::seen(director::scene(), all);
        return std::ranges::find(all, node, &FrameLists::Seen::node)->box.x;
    }
};

TEST_F(DialogTests, FliesInAndOutAndBackAgain) {
    auto* dialog = open();
    EXPECT_EQ(dialog->refreshed, 1);
    EXPECT_LT(seenAt(dialog), -1000);
    pass(1.1f);
    EXPECT_EQ(seenAt(dialog), 0);
    press("close_up.png");
    pass(0.3f);
    dialog->OnShow();  // before it is gone
    // Longer than the 1.1 seconds that suffice for a whole flight, so a hiding left over from the
    // interrupted close would have taken effect by now.
    pass(2);
    EXPECT_TRUE(dialog->isVisible());
    EXPECT_EQ(seenAt(dialog), 0);
    dialog->OnHide();
    pass(1.1f);
    EXPECT_FALSE(dialog->isVisible());
}

TEST_F(DialogTests, AButtonThatIsHeldWhileItClosesDoesNothing) {
    auto* dialog = open();
    const Vec2 at = middle(find("1"));
    director::touchBegan(1, at);
    // Makes sure that the touch did reach the dialog; otherwise the empty string below would prove
    // nothing.
    EXPECT_TRUE(director::isTouched(dialog));
    dialog->OnHide();  // by the other hand
    director::touchEnded(1, at);
    EXPECT_EQ(dialog->pressed, "");
}

TEST_F(DialogTests, ItsButtonsArePressedWhereTheyWillStand) {
    auto* dialog = open();
    for (const float pace : {0.05f, 0.2f, 0.25f, 0.3f, 0.35f, 0.5f}) {
        for (const std::string name : Probed::kRow) {  // each passes over those to its right
            // Starts each round with a new flight, whatever state the last one left behind. The
            // paces then stop that flight at different moments.
            dialog->OnHide();
            dialog->OnShow();
            pass(pace);
            const Vec2 at = middle(find(name));
            dialog->pressed.clear();
            tap(at);
            EXPECT_EQ(dialog->pressed, name) << pace;
            press("close_up.png");
            EXPECT_FALSE(dialog->IsShow()) << pace;
            tap(at);  // while it flies out
            // A tap that still got through would have added the name a second time, as in "11".
            EXPECT_EQ(dialog->pressed, name) << pace;
        }
    }
}

TEST_F(DialogTests, ItsCloserMayDestroyIt) {
    auto* dialog = open(Dialog::Entry::Appears);
    bool dead = false;
    auto* probe = make<Probe>();
    probe->whenDying = [&] { dead = true; };
    dialog->add(probe);
    // The closer takes the dialog off its parent and replaces itself while it runs, then still
    // reads a captured reference. The dialog must therefore live on, and the running function with
    // it, until the closer has returned; the next step, even one of zero seconds, lets the dialog
    // go.
    dialog->setCloser([&, dialog] {
        dialog->removeFromParent();
        dialog->setCloser({});
        EXPECT_FALSE(dead);
    });
    press("close_up.png");
    director::step(0);
    EXPECT_TRUE(dead);
}

TEST_F(DialogTests, WhatLiesBehindIsOutOfReach) {
    int taps = 0;
    // The button is in the middle of the 1136 by 640 screen, on layer 10 and so under the dialog
    // on 30.
    root->add(make<MyMenu>(std::vector<MenuItem*>{buttonAt({568, 320}, [&](MenuItem*) { ++taps; })}), 10);
    open(Dialog::Entry::Appears);
    tap({568, 320});
    EXPECT_EQ(taps, 0);
}

TEST_F(DialogTests, TabsShowTheirPages) {
    auto* dialog = open(Dialog::Entry::Appears);
    EXPECT_TRUE(find("甲页"));
    press("乙");
    EXPECT_TRUE(find("乙页"));
    EXPECT_FALSE(find("甲页"));
    press("乙");  // chosen already
    EXPECT_TRUE(find("乙页"));
    // Tabs count from 0, so the second one reports "1". Showing the first page at the start
    // reports nothing, and neither does pressing the chosen tab again; either would make the
    // string longer.
    EXPECT_EQ(dialog->chosen, "1");
}

TEST_F(DialogTests, PlacesStayThoseOfTheDesignOnWiderScreens) {
    auto* dialog = open(Dialog::Entry::Appears);
    Board on(dialog->node());
    // The design is 960 wide and the screen 1136, which leaves (1136 - 960) / 2 = 88 on each side:
    // 480 becomes 568. The height is 640 in both, so y stays.
    EXPECT_EQ(middle(on.label({480, 320}, "x")), (Vec2{568, 320}));
    EXPECT_NEAR(middle(find("车站")).x, 566, 1);
}

TEST_F(DialogTests, TextsFitTheirPlates) {
    auto* dialog = open(Dialog::Entry::Appears);
    dialog->heading->SetString("全国铁路联盟车站争夺战规则说明");
    // Kept across the next SetString, so the title has to reuse this child rather than make a new
    // one.
    const Node* heading = dialog->heading->children()[0];
    EXPECT_LT(heading->size().w * heading->scale(), 330);
    dialog->heading->SetString("规则");
    EXPECT_EQ(heading->scale(), 1);
    auto* button = make<MyButton>(Look::Blue, "购买一百份材料", 24);
    EXPECT_LT(button->GetLabel()->box().w, button->size().w);
    auto* value = make<MyLabelTTF>("1", FN_HEITI, 20);
    value->SetBk(kWhite, 1, kBlack);
    value->SetFit(60);
    // The long text stands between two short ones, so that the fit is tried both when the text
    // grows and when it shrinks again.
    for (const char* text : {"12", "一个很长很长的名字", "3"}) {
        value->SetString(text);
        EXPECT_LE(value->box().w, 60.5f);
    }
}

TEST_F(DialogTests, SheetsStandBesideTheirCell) {
    struct TrainCell : BoardCell<int> {
        void show(int, const int*) override {}
    };
    auto* dialog = open(Dialog::Entry::Appears);
    Board page = Board(dialog->node()).page();
    auto* list =
        page.put(make<MyPageList<int>>(2, 2, Size{268, 147}, [] { return make<TrainCell>(); }), {480, 300});
    list->SetData(std::vector{1, 2, 3, 4});
    auto* popup = Board(dialog->node()).put(make<Popup>("shuxing.png"), {}, 50);
    Func::createTranInfoPop(popup, StaticMgr::GetTrain(1));
    // An unfilled sheet could keep clear of the cells without showing anything about its placing,
    // so its contents are checked first.
    EXPECT_GE(popup->children().size(), 12);
    for (const auto* cell : list->cells()) {
        popup->showBeside(cell);
        // A cell's position is relative to its list, hence the 480 and 300 of the list. The
        // rectangle is slightly smaller than the 268 by 147 cell, so a sheet may touch the cell's
        // edge.
        EXPECT_FALSE(popup->box().intersects(
            Rect{cell->position().x + 480 - 133, cell->position().y + 300 - 73, 266, 146}));
        EXPECT_GE(popup->box().y, 0);
    }
    auto* button = make<MyButton>(Look::Blue, "购买", 24, [&] { dialog->pressed += "买"; });
    page.button({480, 300}, button);
    // Either tap closes the sheet. At 480 the sheet covers the button and keeps the tap to itself;
    // at 100 it stands aside, and the same tap also presses the button.
    for (const auto& [place, pressed] :
         {std::pair(480, ""), {100, "买"}}) {  // over the button, and beside it
        popup->showAt({float(place), 300});
        tap(middle(button));
        EXPECT_FALSE(popup->isVisible());
        EXPECT_EQ(dialog->pressed, pressed);
    }
}

TEST_F(DialogTests, AFieldIsTouchedWhereItIsSeen) {
    auto* dialog = open(Dialog::Entry::Appears);
    Board page = Board(dialog->node()).page();
    const Vec2 at{480, 220}, above{480, 400};
    auto* input = page.input(at, {.box = {300, 40}});
    page.button(above, make<MyButton>(Look::Blue, "购买", 24, [&] { dialog->pressed += "买"; }));
    // Turns a place of the design into one on the screen by its distance from the field: `above`
    // is tapped 180 over the field's middle. It then tells whether the field has the keyboard.
    const auto touch = [&](Vec2 place) {
        tap(middle(input) + place - at);
        return input->IsActive();
    };
    EXPECT_TRUE(touch(at));
    // The field is 40 high, so 30 over its middle is already outside.
    EXPECT_FALSE(touch(at + Vec2{0, 30}));
    touch(at);
    // The keyboard's top is at 380. A field 40 high that rests on it has its middle at 400, which
    // is just where the button stands.
    TextField::keyboardWillShow(above.y - 20);
    EXPECT_TRUE(touch(above));
    EXPECT_EQ(dialog->pressed, "");
    // The raised field no longer takes touches at its old place. This tap ends the typing, so the
    // next one at `above` finds the button instead of the field.
    EXPECT_FALSE(touch(at));
    EXPECT_FALSE(touch(above));
    EXPECT_EQ(dialog->pressed, "买");
    TextField::keyboardWillHide();
    touch(at);
    dialog->OnHide();
    EXPECT_FALSE(input->IsActive());
}
