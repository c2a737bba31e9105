#include <gmock/gmock.h>

#include "engine/Director.h"
#include "ui/main/MainPanel.h"
#include "widgets/MyMaskLayer.h"

namespace {

struct Fake : GameDialog {
    Fake() : GameDialog(Entry::Appears) {}
    void build() override {}
    void open(const PanelArgs& args) override {
        Dialog::OnShow();
        if (args[0] == -1) close();  // finds that there is nothing to show
    }
};

struct MainPanelTest : testing::Test {
    MainPanel* screen = make<MainPanel>(nullptr, [](Panel) -> GameDialog* { return make<Fake>(); });
    MainPanelTest() { director::scene()->add(screen); }
    ~MainPanelTest() override { director::resetScene(); }

    /// The dialogs in view from the lowest to the highest, with the dimming among them.
    std::vector<int> view() {
        std::vector<std::pair<int, int>> things;
        for (int i = 0; i < int(Panel::None); ++i) {
            const Dialog* dialog = screen->find(Panel(i));
            if (dialog && dialog->isVisible()) things.emplace_back(dialog->z(), i);
        }
        if (const Node* dim = dimming(); dim->isVisible()) things.emplace_back(dim->z(), kDim);
        std::sort(things.begin(), things.end());
        std::vector<int> order;
        for (const auto& [z, what] : things) order.push_back(what);
        return order;
    }
    Node* dimming() {
        Node* found = nullptr;
        for (const auto& layer : screen->children())
            for (const auto& child : layer->children())
                if (auto* mask = dynamic_cast<MyMaskLayer*>(child.get()); mask && !found) found = mask;
        return found;
    }
    static constexpr int kDim = -1;
};

constexpr int operator+(Panel panel) { return int(panel); }
using enum Panel;

TEST_F(MainPanelTest, DialogsDimWhatLiesBelowAndTakePlaces) {
    struct Step {
        enum { Opens, Closes } what;
        Panel panel;
        std::vector<int> view;
    };
    const std::vector<std::vector<Step>> stories = {
        {{Step::Opens, TrainListUI, {kDim, +TrainListUI}},
         {Step::Opens, TrainDetailPanel, {+TrainListUI, kDim, +TrainDetailPanel}},
         {Step::Closes, TrainDetailPanel, {kDim, +TrainListUI}},
         {Step::Opens, TrainDetailPanel, {+TrainListUI, kDim, +TrainDetailPanel}},
         {Step::Closes, TrainListUI, {kDim, +TrainDetailPanel}},  // out of order
         {Step::Closes, TrainDetailPanel, {}},
         {Step::Closes, TrainDetailPanel, {}}},
        // Each takes the place of the last, and gives it back
        {{Step::Opens, TrainDetailPanel, {kDim, +TrainDetailPanel}},
         {Step::Opens, AchieveUpgradePanel, {kDim, +AchieveUpgradePanel}},
         {Step::Opens, AchieveNeedPanel, {kDim, +AchieveNeedPanel}},
         {Step::Opens, AchieveNeedPanel, {kDim, +AchieveNeedPanel}},
         {Step::Closes, AchieveNeedPanel, {kDim, +AchieveUpgradePanel}},
         {Step::Opens, AchieveNeedPanel, {kDim, +AchieveNeedPanel}},
         {Step::Closes, AchieveUpgradePanel, {kDim, +AchieveNeedPanel}},
         {Step::Closes, AchieveNeedPanel, {kDim, +TrainDetailPanel}}},
        // What floats stays above a dialog that opens later
        {{Step::Opens, PublicNotice, {kDim, +PublicNotice}},
         {Step::Opens, RulePanel, {+RulePanel, kDim, +PublicNotice}},
         {Step::Opens, AwardTipsListUI, {+RulePanel, +PublicNotice, kDim, +AwardTipsListUI}},
         {Step::Closes, PublicNotice, {+RulePanel, kDim, +AwardTipsListUI}},
         {Step::Closes, AwardTipsListUI, {kDim, +RulePanel}}},
        {{Step::Opens, MuseumPanel, {kDim, +MuseumPanel}},
         {Step::Opens, AwardTipsListUI, {+MuseumPanel, kDim, +AwardTipsListUI}},
         {Step::Opens, LotteryPanel, {+MuseumPanel, +LotteryPanel, kDim, +AwardTipsListUI}}},
        // Assembling ends the visit to the garage
        {{Step::Opens, TrainGarageListUI, {kDim, +TrainGarageListUI}},
         {Step::Opens, AssemblePanel, {kDim, +AssemblePanel}},
         {Step::Closes, AssemblePanel, {}}},
    };
    for (const auto& story : stories) {
        screen->ShowPublicButton();
        for (size_t i = 0; i < story.size(); ++i) {
            story[i].what == Step::Opens ? screen->open(story[i].panel) : screen->close(story[i].panel);
            EXPECT_EQ(view(), story[i].view) << "story " << &story - &stories[0] << ", step " << i;
        }
    }
}

TEST_F(MainPanelTest, OneDialogHidesTwoOrTakesItsOwnerAlong) {
    for (const Panel panel : {MuseumPanel, LotteryPanel, RulePanel}) screen->open(panel);
    screen->alsoHide(RulePanel, MuseumPanel);
    EXPECT_THAT(view(), testing::ElementsAre(kDim, +RulePanel));
    screen->close(RulePanel);
    EXPECT_THAT(view(), testing::ElementsAre(+MuseumPanel, kDim, +LotteryPanel));

    screen->open(ZoneBagPanel);
    screen->closeWithOwner(ZoneBagPanel);
    EXPECT_THAT(view(), testing::ElementsAre(kDim, +MuseumPanel));
}

TEST_F(MainPanelTest, ADialogMayCloseItselfAsItOpens) {
    screen->open(MuseumPanel);
    screen->open(MuseumTrainPanel, -1);
    EXPECT_EQ(screen->find(MuseumTrainPanel), nullptr);
    EXPECT_THAT(view(), testing::ElementsAre(kDim, +MuseumPanel));
}

TEST_F(MainPanelTest, KeptDialogsKeepTheirStateUntilTheNextLogin) {
    screen->open(QuestPanel);
    screen->open(MuseumPanel);
    const Ref<Dialog> quests = screen->find(QuestPanel), museum = screen->find(MuseumPanel);
    for (const Panel panel : {QuestPanel, MuseumPanel}) {
        screen->close(panel);
        screen->open(panel);
    }
    EXPECT_EQ(screen->find(QuestPanel), quests);
    EXPECT_NE(screen->find(MuseumPanel), museum);

    screen->ReInit();
    EXPECT_THAT(view(), testing::IsEmpty());
    EXPECT_FALSE(quests->isRunning());
    screen->open(QuestPanel);
    EXPECT_THAT(view(), testing::ElementsAre(kDim, +QuestPanel));
}

}  // namespace
