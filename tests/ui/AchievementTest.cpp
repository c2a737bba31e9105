#include "staticdata/FuncNames.h"
#include "tests/player/HubStage.h"
#include "text/AchieveEffPanel.h"
#include "text/AchieveTrainCellRenderer.h"
#include "text/AchieveTrainPanel.h"
#include "text/AchieveUpgradePanel.h"
#include "ui/museum/AchieveEffPanel.h"
#include "ui/museum/AchieveTrainPanel.h"
#include "ui/museum/AchieveUpgradePanel.h"

namespace text = texts::AchieveTrainCellRenderer;

namespace {

struct Achievements : HubStage {
    static std::string nameOf(int train) { return "\"" + StaticMgr::GetTrain(train)->name + "\""; }
};

TEST_F(Achievements, TheRoomIsSearchedOrShowsWhatIsFollowed) {
    edit(hub->railway).achieve.onMsgAchieveInfoRes({.List = {{.TrainTypeId = 9, .IsAttention = 1}}});
    open<AchieveTrainPanel>({.room = 1, .own = true});
    EXPECT_TRUE(reads(nameOf(1)) && !reads(nameOf(9)) && reads("01/06"));
    ASSERT_TRUE(play("tap set_up_fuxuan_frame.png\nwait 50"));
    EXPECT_TRUE(!reads(nameOf(1)) && reads(nameOf(9)) && reads("01/01"));
    tell(CGAchieveInfoRes{});
    ASSERT_TRUE(play("tap " + text::unfollow()));
    tell(CGAchieveAttentionRes{});
    ASSERT_TRUE(play("wait 50"));
    EXPECT_FALSE(reads(nameOf(9)));
}

TEST_F(Achievements, AnothersAreOnlyLookedAt) {
    open<AchieveTrainPanel>({.room = 0, .own = false, .others = {{.TrainTypeID = 30, .Lv = 2}}});
    EXPECT_TRUE(reads(nameOf(30)));
    EXPECT_FALSE(reads(texts::AchieveTrainPanel::search()) || reads(text::follow()));
}

TEST_F(Achievements, ALevelIsAskedForAndShown) {
    open<AchieveUpgradePanel>({.trainType = 1, .own = true});
    ASSERT_TRUE(hub->pending<CGAchieveInfoReq>());
    tell(CGAchieveInfoRes{.List = {{.TrainTypeId = 1, .Lv = 5}}});
    ASSERT_TRUE(
        play("wait 50\ntap \"" + texts::AchieveUpgradePanel::upgrade() + "\"\nuntil 确定升到6级\ntap 是"));
    EXPECT_EQ(hub->pending<CGAchieveLvUpReq>()->TrainTypeId, 1);
    tell(CGAchieveLvUpRes{});
    EXPECT_TRUE(play("until " + texts::AchieveUpgradePanel::atHighest()));
}

TEST_F(Achievements, EffectsAreListedByTheirBoxes) {
    const auto effect = [](int id, int type) {
        return CGAchieveEffListElement{.EffId = id, .Type = type, .Value = 77};
    };
    tell(CGAchieveEffNotice{.List = {effect(5, 1), effect(3, 0), effect(14, 2), effect(21, 1020)}});
    open<AchieveEffPanel>();
    const std::string lines[] = {Func::getAchieveEffStr(5, 1, 77), Func::getAchieveEffStr(3, 0, 77),
                                 Func::getAchieveEffStr(14, 2, 77)};
    for (const std::string& line : lines) EXPECT_TRUE(reads(line)) << line;
    EXPECT_FALSE(reads(Func::getAchieveEffStr(21, 1020, 77)));
    ASSERT_TRUE(play("tap " + texts::AchieveEffPanel::germany() + "\nwait 50"));
    EXPECT_TRUE(reads(lines[0]) && reads(lines[1]));
    EXPECT_FALSE(reads(lines[2]));
}

}  // namespace
