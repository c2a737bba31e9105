#include "PlayedShell.h"
#include "panel/AwardTipsListUI.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "shell/ResolutionAdapter.h"

using FirstGuide = PlayedShell;

namespace {

const CGAwardGettedNotice kPresent{
    .AwardGettedList = {{.BagId = BagType_Token, .GetNumber = 5, .Source = AWARD_SOURCE_SYSTEM_SEND}}};

/// He sees the ring, the words and their buttons, and nothing else.
struct Newcomer : PlayedShell {
    static bool begin(int home) {
        hostAnswers.LoginSuccess("newcomer" + std::to_string(home), "", "", "");
        if (!until([] { return reads("station1.png"); })) return false;
        g_pMain->LoginToGame(home);
        return until([] { return reads("欢迎上车"); });
    }
    /// Where he may touch the ring: wherever something else reaches into it, and in its middle.
    static std::vector<Vec2> pointsOf(const Rect& ring) {
        std::vector<Vec2> points;
        for (const Shown& other : shown()) {
            const Vec2 way = other.box.centre() - ring.centre();
            const float far = way.distance({}), reach = ring.w / 2 - 8;
            if (far > 5 && far < ring.w) points.push_back(ring.centre() + way * std::min(1.f, reach / far));
        }
        points.push_back(ring.centre());
        return points;
    }
    void touchWhatIsShown(size_t tries) {
        const auto all = shown();
        if (const auto ring = std::ranges::find(all, "zheng_zao.png", &Shown::text); ring != all.end()) {
            const auto points = pointsOf(ring->box);
            const Vec2 at = points[tries % points.size()];
            play("tap " + std::to_string(at.x) + "," + std::to_string(at.y));
        } else {
            for (const std::string word : {"下一步", "开始", "好的", "是"})
                if (std::ranges::count(all, word, &Shown::text)) play("tap " + word);
        }
        play("wait 200");
    }
    void hearFromTheServer() {
        Middleman& line = world->gameLine;
        line.push(kPresent);
        line.push(CGLevelChangeNotice{.Level = 12});
        CGPlayerInfoNotice again = hub().info;
        again.IsPassGuide = 0;
        line.push(again);
        line.push(CGGuideNotice{});
    }
};

}  // namespace

TEST_F(Newcomer, ComesToTheEndWhereverHeTouchesTheRing) {
    constexpr Size kScreens[] = {{1024, 768}, {960, 640}, {1136, 640}, {1136, 487}};
    start();
    ASSERT_TRUE(play("until lan1.png"));
    StaticMgr::init();
    for (const auto* home : StaticMgr::GetProvinceVec()->m_vec) {
        const Size& screen = kScreens[home->id % std::size(kScreens)];
        setScreen(screen.w, screen.h, ResolutionAdapter::dialogScale(screen));
        ASSERT_TRUE(begin(home->id)) << home->name;
        size_t tries = 0;
        EXPECT_TRUE(until(
            [&] {
                hearFromTheServer();
                touchWhatIsShown(tries++);
                return hub().guidePassed() && !hub().railway.trains().empty();  // his own ones
            },
            15'000))
            << home->name;
        hearFromTheServer();  // sent before it knew
        ASSERT_TRUE(play("wait 200"));
        EXPECT_TRUE(hub().guidePassed()) << home->name;
    }
}

TEST_F(FirstGuide, WhatTheServerSentMeanwhileIsThereAfterIt) {
    start();
    ASSERT_TRUE(
        play("until lan1.png\ntap lan1.png\nuntil 京津冀\ntap 京津冀\nuntil 确定\ntap 确定\nuntil 欢迎上车"));
    const int tokens = hub().info.Token;
    world->gameLine.push(CGTokenChangeNotice{.Token = 7});
    world->gameLine.push(kPresent);
    world->gameLine.push(CGTrainMaterialNotice{.List = {{.TrainTypeId = 3, .Num = 2}}});
    ASSERT_TRUE(until([] { return !hub().materials.empty(); }));

    ASSERT_TRUE(until([] {
        for (int op = GuideOp_ButtonNext; op <= GuideOp_StoreButton; ++op) hub().TryDoGuide(op);
        hub().TryDoGuide(GuideOp_SceneChange);
        return hub().guidePassed() && !hub().railway.trains().empty();  // the real ones
    }));
    EXPECT_EQ(hub().info.Token, tokens + 7);
    EXPECT_EQ(hub().materials.size(), 1u);
    EXPECT_TRUE(hub().fameNotice);
    EXPECT_TRUE(until(panel::AwardTipsListUI::isShown));
}

TEST_F(FirstGuide, AProvinceIsTappedWhereItWillStand) {
    start();
    EXPECT_TRUE(play("until lan1.png\ntap lan1.png\nuntil station1.png\ntap 382,361\nuntil 从京津冀开始"));
}

TEST_F(FirstGuide, ADoubleTapOnAProvinceDoesNotBeginThere) {
    start();
    EXPECT_TRUE(play(
        "until lan1.png\ntap lan1.png\nuntil 内蒙古\nwait 600\ntap 390,130\nwait 200\ntap 390,130\nwait 300\n"
        "until 从内蒙古开始"));
}
