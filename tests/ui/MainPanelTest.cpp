/*
 * Tests how the main panel stacks, dims, replaces, keeps and closes its dialogs. The factory
 * returns a Fake whatever name is asked for, so the behaviour comes from the panel and not from
 * the dialogs' contents. view() reads the scene back as an ordered list of names with the dimming
 * among them, and the tests compare that list after opening and closing.
 */
#include <gmock/gmock.h>

#include "tests/engine/Stage.h"
#include "ui/main/DialogTable.h"
#include "ui/main/MainPanel.h"
#include "widgets/MyMaskLayer.h"

namespace {

// Every Fake has its X here, so repeated taps at one spot hit whichever dialog is on top.
constexpr Vec2 kClose{880, 514};

struct Fake : GameDialog {
    Fake() : GameDialog(Entry::Appears) {}
    // Any value means empty, even 0. The fixture's open() passes {} and gets a normal dialog,
    // while show(panel, 0) gets one that closes itself.
    void give(const std::any& values) override { empty_ = values.has_value(); }
    void build() override {
        auto* x = buttonAt(kClose, [this](MenuItem*) { close(); });
        x->setCloses(true);
        put(make<Menu>(std::vector{x}), {});
    }
    void open() override {
        Dialog::OnShow();
        // This closes the dialog inside the call that opens it, so the panel must cope with losing
        // it before show() has finished.
        if (empty_) close();  // finds that there is nothing to show
    }

 private:
    bool empty_ = false;
};

constexpr Panel kDim = "the dimming";

struct MainPanelTest : testing::Test {
    MainPanel* screen = make<MainPanel>(nullptr, [](Panel) -> GameDialog* { return make<Fake>(); });
    MainPanelTest() { director::scene()->add(screen); }
    ~MainPanelTest() override { director::resetScene(); }

    void open(Panel panel) { screen->show(panel, {}); }
    /// The dialogs in view from the lowest to the highest, with the dimming among them.
    std::vector<Panel> view() {
        // The map sorts by z. Two things at the same z would share a key, so one would vanish from
        // the list and the comparison would fail.
        std::map<int, Panel> things;
        for (const DialogRow& row : allDialogs()) {
            const Dialog* dialog = screen->find(row.name);
            // Visibility counts as well as existence, since a kept dialog survives its closing.
            if (dialog && dialog->isVisible()) things[dialog->z()] = row.name;
        }
        if (const Node* dim = dimming(); dim->isVisible()) things[dim->z()] = kDim;
        std::vector<Panel> order;
        for (const auto& [z, what] : things) order.push_back(what);
        return order;
    }
    // Takes the first mask found among the children of the screen's layers. view() uses the result
    // directly, so the screen must own a mask even when nothing is dimmed.
    Node* dimming() {
        Node* found = nullptr;
        for (const auto& layer : screen->children())
            for (const auto& child : layer->children())
                if (auto* mask = dynamic_cast<MyMaskLayer*>(child.get()); mask && !found) found = mask;
        return found;
    }
};

TEST_F(MainPanelTest, DialogsDimWhatLiesBelowAndTakePlaces) {
    struct Step {
        enum { Opens, Closes } what;
        Panel panel;
        std::vector<Panel> view;
    };
    // A step lists the whole view expected after it, lowest first. The dimming lies directly under
    // the top dialog and goes with the last one. In the first story, closing the lower dialog
    // leaves the upper one in place, and closing a closed one changes nothing. In the second,
    // closing the hidden AchieveUpgradePanel takes it out of the chain, so AchieveNeedPanel gives
    // way to TrainDetailPanel.
    const std::vector<std::vector<Step>> stories = {
        {{Step::Opens, "TrainListUI", {kDim, "TrainListUI"}},
         {Step::Opens, "TrainDetailPanel", {"TrainListUI", kDim, "TrainDetailPanel"}},
         {Step::Closes, "TrainDetailPanel", {kDim, "TrainListUI"}},
         {Step::Opens, "TrainDetailPanel", {"TrainListUI", kDim, "TrainDetailPanel"}},
         {Step::Closes, "TrainListUI", {kDim, "TrainDetailPanel"}},  // out of order
         {Step::Closes, "TrainDetailPanel", {}},
         {Step::Closes, "TrainDetailPanel", {}}},
        // Each takes the place of the last, and gives it back
        {{Step::Opens, "TrainDetailPanel", {kDim, "TrainDetailPanel"}},
         {Step::Opens, "AchieveUpgradePanel", {kDim, "AchieveUpgradePanel"}},
         {Step::Opens, "AchieveNeedPanel", {kDim, "AchieveNeedPanel"}},
         {Step::Opens, "AchieveNeedPanel", {kDim, "AchieveNeedPanel"}},
         {Step::Closes, "AchieveNeedPanel", {kDim, "AchieveUpgradePanel"}},
         {Step::Opens, "AchieveNeedPanel", {kDim, "AchieveNeedPanel"}},
         {Step::Closes, "AchieveUpgradePanel", {kDim, "AchieveNeedPanel"}},
         {Step::Closes, "AchieveNeedPanel", {kDim, "TrainDetailPanel"}}},
        // What floats stays above a dialog that opens later
        {{Step::Opens, "PublicNotice", {kDim, "PublicNotice"}},
         {Step::Opens, "RulePanel", {"RulePanel", kDim, "PublicNotice"}},
         {Step::Opens, "AwardTipsListUI", {"RulePanel", "PublicNotice", kDim, "AwardTipsListUI"}},
         {Step::Closes, "PublicNotice", {"RulePanel", kDim, "AwardTipsListUI"}},
         {Step::Closes, "AwardTipsListUI", {kDim, "RulePanel"}}},
        {{Step::Opens, "MuseumPanel", {kDim, "MuseumPanel"}},
         {Step::Opens, "AwardTipsListUI", {"MuseumPanel", kDim, "AwardTipsListUI"}},
         {Step::Opens, "LotteryPanel", {"MuseumPanel", "LotteryPanel", kDim, "AwardTipsListUI"}},
         {Step::Closes, "AwardTipsListUI", {"MuseumPanel", kDim, "LotteryPanel"}}},
        // Assembling ends the visit to the garage
        {{Step::Opens, "TrainGarageListUI", {kDim, "TrainGarageListUI"}},
         {Step::Opens, "AssemblePanel", {kDim, "AssemblePanel"}},
         {Step::Closes, "AssemblePanel", {}}},
    };
    for (const auto& story : stories) {
        // Clears what the previous story left open: the third ends with RulePanel in view, yet the
        // fourth expects its first dialog alone.
        screen->ShowPublicButton();
        for (size_t i = 0; i < story.size(); ++i) {
            story[i].what == Step::Opens ? open(story[i].panel) : screen->close(story[i].panel);
            // story refers into the vector, so the difference of the two addresses is its index.
            EXPECT_EQ(view(), story[i].view) << "story " << &story - &stories[0] << ", step " << i;
        }
    }
}

TEST_F(MainPanelTest, ADialogMayCloseItselfAsItOpens) {
    open("MuseumPanel");
    screen->show("MuseumTrainPanel", 0);
    EXPECT_EQ(screen->find("MuseumTrainPanel"), nullptr);
    EXPECT_THAT(view(), testing::ElementsAre(kDim, "MuseumPanel"));
}

TEST_F(MainPanelTest, DialogsCloseAsFastAsAFingerTapsTheirX) {
    const auto tap = [](float pace) {
        director::touchBegan(0, kClose);
        director::touchEnded(0, kClose);
        director::step(pace);
    };
    for (const float pace : {0.2f, 0.3f, 0.35f}) {
        const Panel panels[] = {"MuseumPanel", "AchieveTrainPanel", "AchieveUpgradePanel", "RulePanel"};
        for (const Panel panel : panels) open(panel);
        director::step(1);
        // One tap must close exactly one dialog at these paces: something is still in view before
        // the fourth tap and nothing after it.
        for (size_t left = std::size(panels); left > 0; --left) {
            EXPECT_FALSE(view().empty()) << pace;
            tap(pace);
        }
        EXPECT_THAT(view(), testing::IsEmpty()) << pace;
    }
    open("MuseumPanel");
    open("RulePanel");
    director::step(1);
    // The second tap comes 0.1 seconds after the first and counts as a double click, so RulePanel
    // goes and MuseumPanel below it stays.
    for (const float doubleClick : {0.1f, 1.f}) tap(doubleClick);
    EXPECT_THAT(view(), testing::ElementsAre(kDim, "MuseumPanel"));
}

TEST_F(MainPanelTest, KeptDialogsKeepTheirStateUntilTheNextLogin) {
    open("QuestPanel");
    open("MuseumPanel");
    // The references keep both objects alive. Without them a new MuseumPanel could get the old
    // one's address, and the comparison below would take it for the same dialog.
    const Ref<Dialog> quests = screen->find("QuestPanel"), museum = screen->find("MuseumPanel");
    for (const Panel panel : {"QuestPanel", "MuseumPanel"}) {
        screen->close(panel);
        open(panel);
    }
    EXPECT_EQ(screen->find("QuestPanel"), quests);
    EXPECT_NE(screen->find("MuseumPanel"), museum);

    // Even a kept dialog ends here: the old object stops running, and its name can be opened
    // again.
    screen->ReInit();
    EXPECT_THAT(view(), testing::IsEmpty());
    EXPECT_FALSE(quests->isRunning());
    open("QuestPanel");
    EXPECT_THAT(view(), testing::ElementsAre(kDim, "QuestPanel"));
}

}  // namespace
