#include "tests/player/HubStage.h"
#include "ui/main/AwardTipsListUI.h"
#include "ui/main/InputNumPanel.h"

namespace {

using NumberAndAward = HubStage;

TEST_F(NumberAndAward, TheNumberStaysWithinWhatThereIs) {
    const struct {
        int most;
        const char *typed, *press;
        int chosen;  // -1: asked to type one
    } cases[] = {
        {1000, "5000", "", 1000},
        {1000, "5000", "tap −", 999},
        {1000, "5000", "tap +", 1000},
        {1000, "5", "tap −", 4},
        {1000, "5", "tap 最大", 1000},
        {25000, "", "tap 最大", 25000},
        {1, "3", "tap −", 1},
        {0, "3", "", 0},
        {9, "0", "", -1},
        {9, "", "", -1},
        {9, "", "tap +", 1},
    };
    for (const auto& c : cases) {
        int chosen = -1;
        const Ref<InputNumPanel> panel = begin<InputNumPanel>(
            {.purpose = InputNum_Type_NaFactoryProduce, .id = 0, .most = c.most, .choose = [&](int number) {
                 chosen = number;
             }});
        ASSERT_TRUE(play("tap 446,320"));
        director::pressBackspace();
        if (*c.typed) director::typeText(c.typed);
        ASSERT_TRUE(play(c.press + std::string("\ntap 确定")));
        EXPECT_EQ(chosen, c.chosen) << c.typed << " of " << c.most << ", " << c.press;
        EXPECT_EQ(panel->IsShow(), c.chosen < 0);
        panel->removeFromParent();
    }
}

TEST_F(NumberAndAward, APartIsSoldOnlyWithThePass) {
    edit(hub->info).HasLock = 1;
    tell(CGAddItemPartNotice{.ItemElement = {.InBagID = 3, .Number = 20}, .ItemPart = {.PartTypeID = 1}});
    sent.clear();
    const Ref<InputNumPanel> panel = begin<InputNumPanel>({.purpose = InputNum_Type_SellPart, .id = 3});
    ASSERT_TRUE(play("tap 确定\ntap 是"));
    EXPECT_FALSE(panel->isVisible());  // the pass is asked for
    ASSERT_TRUE(play("tap 取消"));
    EXPECT_TRUE(panel->isVisible());
    EXPECT_THAT(sent, testing::IsEmpty());
}

TEST_F(NumberAndAward, AwardsOfOneSourceAreListed) {
    CGAwardGettedNotice notice;
    const auto give = [&](int bag, int type, int number, int data = 0) {
        notice.AwardGettedList.push_back(
            {.BagId = bag, .ItemTypeId = type, .GetNumber = number, .Source = 1, .Data0 = data});
    };
    give(BagType_Gold, 0, 12000);
    give(BagType_Train, 5, 1, 30205);
    give(BagType_Train, 5, 1, 30205);
    give(BagType_Na_TrainDrawing, 5, 3);
    give(9999, 0, 1);  // of a later version
    edit(hub->awards).AddAgn(notice);
    ASSERT_TRUE(edit(hub->awards).NextAgleVec());
    begin<AwardTipsListUI>();
    director::step(1.1f);  // it flies in
    const std::string train = StaticMgr::GetTrain(5)->name;
    const std::vector<std::string> cards = {"金币×12000", train + "×2", "编组5级 车厢2节 贸易车厢3节",
                                            train + "×3"};
    for (const std::string& text : cards) EXPECT_TRUE(reads(text)) << text;
}

}  // namespace
