// Wherever the line breaks, the player is led back into the game, or to a button that leads there.
#include "panel/AwardTipsListUI.h"
#include "panel/TrainListUI.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "scenes/GameSceneLayer.h"
#include "shell/SocketGame.h"
#include "shell/SocketLogin.h"
#include "tests/shell/PlayedShell.h"
#include "widgets/Ui.h"

namespace {

struct LostLineTest : PlayedShell {
    static constexpr const char *kLoading = "《健康游戏忠告》", *kCity = "北京", *kProvince = "京津冀";

    void SetUp() override {
        PlayedShell::SetUp();
        makeItEasy();
    }
    void pressStart() {
        start();
        ASSERT_TRUE(play("until lan1.png\ntap lan1.png"));
    }
    /// Nothing may be needed but the buttons in sight.
    bool comesTo(const char* place) {
        const bool there = until([&] {
            if (reads("重试")) play("tap 重试");
            return !reads(kLoading) && reads(place);
        });
        return there && !ui::box().isWaiting();
    }
    void lose() {
        world->gameLine.cutAll();
        ASSERT_TRUE(until([&] { return reads(kLoading); }));
    }
};

TEST_F(LostLineTest, TheZoneShowsWhatTheServerHoldsAfterALossInEditMode) {
    world->game.beginnings = {"zone"};
    pressStart();
    ASSERT_TRUE(comesTo(kCity));
    const auto enterZone = [] {
        for (const Panel atLogin : {"BuyGiftPanel", "WelfareMainPanel", "BuyGoldPanel"})
            panels().close(atLogin);
        static_cast<GameSceneLayer&>(views()).ShowZone();
        return play("until zone_1.png\nwait 500");
    };
    for (const int lost : {CGNaRecycleBuildReq::kId, CGNaRecycleBuildRes::kId}) {
        ASSERT_TRUE(enterZone());
        world->gameLine.passes = [lost](int id) { return id != lost; };
        ASSERT_TRUE(play("tap na_edit_1.png\ntap zone_106.png\ntap na_recycle_1.png"));
        ASSERT_TRUE(until([&] { return reads(kLoading); }));
        ASSERT_TRUE(comesTo(kCity));
        ASSERT_TRUE(enterZone());
        EXPECT_EQ(reads("zone_106.png"), lost == CGNaRecycleBuildReq::kId);
        EXPECT_FALSE(reads("na_edit_save_1.png"));
    }
}

TEST_F(LostLineTest, EveryStepOfTheLoginMayBreak) {
    pressStart();
    ASSERT_TRUE(comesTo(kCity));
    std::vector<int> talk;
    world->loginLine.passes = world->gameLine.passes = [&](int id) { return talk.push_back(id), true; };
    lose();
    ASSERT_TRUE(comesTo(kCity));
    const size_t steps = talk.size();
    ASSERT_GT(steps, 15u);

    for (size_t broken = 0; broken < steps; ++broken) {
        SCOPED_TRACE("message " + std::to_string(talk[broken]));
        size_t step = 0;
        world->loginLine.passes = world->gameLine.passes = [&](int) { return step++ != broken; };
        lose();
        ASSERT_TRUE(until([&] { return step > broken; }));
        ASSERT_TRUE(until([&] { return reads(kLoading); }));
        ASSERT_TRUE(comesTo(kCity)) << script::tree();
    }
}

TEST_F(LostLineTest, WhatWasOpenInTheLostGameIsGone) {
    pressStart();
    ASSERT_TRUE(comesTo(kCity));
    int answers = 0;
    const auto ask = [&] {
        return g_pGamePlayer->ask(CGGoodsRefreshTimesReq{},
                                  [&](const CGGoodsRefreshTimesRes&) { ++answers; });
    };
    world->gameLine.passes = [](int id) { return id != CGGoodsRefreshTimesReq::kId; };
    panel::TrainListUI::open();
    ASSERT_TRUE(panel::TrainListUI::isShown());
    ui::ask("one", {});
    ui::ask("two", {});
    ASSERT_TRUE(ask());
    ASSERT_TRUE(ui::box().isWaiting());
    ASSERT_TRUE(until([&] { return reads(kLoading); }));
    EXPECT_FALSE(ui::box().GetShow());
    EXPECT_FALSE(ask()) << "nobody is there to answer";

    world->gameLine.passes = [](int) { return true; };
    ASSERT_TRUE(comesTo(kCity));
    ASSERT_TRUE(ask());
    EXPECT_TRUE(until([&] { return answers == 1; }, 1000));
    EXPECT_FALSE(ui::box().GetShow());
    EXPECT_FALSE(panel::TrainListUI::isShown());

    ui::ask("three", {});
    hostAnswers.LoginSuccess("local", "", "", "");  // the platform reports him once more
    ASSERT_TRUE(until([] { return reads(kLoading); }));
    EXPECT_FALSE(ui::box().GetShow());
}

TEST_F(LostLineTest, WhatIsGivenBeforeTheTrainsComeStaysToBeRead) {
    world->gameLine.passes = [&](int id) {
        if (id == CGTrainDataFirstSendFinishNotice::kId) {
            world->gameLine.push(CGGemChangeNotice{.Gems = 77});
            world->gameLine.push(CGAwardGettedNotice{
                .AwardGettedList = {
                    {.BagId = BagType_Token, .GetNumber = 5, .Source = AWARD_SOURCE_SYSTEM_SEND}}});
        }
        return true;
    };
    pressStart();
    for (int login = 0; login < 2; ++login) {
        ASSERT_TRUE(comesTo(kCity));
        EXPECT_TRUE(panel::AwardTipsListUI::isShown()) << login;
        EXPECT_TRUE(reads("获得77宝石")) << login;
        lose();
    }
    world->gameLine.passes = [](int) { return true; };
    ASSERT_TRUE(comesTo(kCity));
    EXPECT_TRUE(panel::AwardTipsListUI::isShown()) << "nobody has read it yet";
}

TEST_F(LostLineTest, WhatIsPaidMeanwhileIsDelivered) {
    pressStart();
    ASSERT_TRUE(comesTo(kCity));
    const int gems = g_pGamePlayer->info.Rmb;
    g_pGamePlayer->ReqBuyGem(139);
    ASSERT_TRUE(play("until 这里不会真的付款"));
    lose();
    ASSERT_TRUE(play("tap 购买"));
    ASSERT_TRUE(comesTo(kCity));
    EXPECT_TRUE(until([&] { return g_pGamePlayer->info.Rmb == gems + 228; }));
}

TEST_F(LostLineTest, AServerThatWasAwayIsFoundAgain) {
    pressStart();
    ASSERT_TRUE(comesTo(kCity));
    const std::string gate = world->gate.url();
    world->removeFromParent();
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(until([&] { return reads("重试"); }));
        ASSERT_TRUE(play("tap 重试"));
        ASSERT_FALSE(reads("重试"));
    }
    newWorld(static_cast<uint16_t>(std::stoi(gate.substr(gate.rfind(':') + 1))));
    makeItEasy();
    EXPECT_TRUE(comesTo(kCity));
}

TEST_F(LostLineTest, SilenceIsNotWaitedForForEver) {
    pressStart();
    ASSERT_TRUE(
        until([] { return g_pMain && g_pMain->GetSocketLogin()->state() == ClientSocket::Connected; }));
    constexpr int64_t kLongest = 60'000, kForEver = 100'000;
    world->isAwake = false;
    ASSERT_TRUE(until([] { return reads("重试"); }, kForEver));
    world->isAwake = true;
    ASSERT_TRUE(play("tap 重试"));
    ASSERT_TRUE(until([] { return g_pMain->GetSocketGame(); }));
    world->isAwake = false;
    ASSERT_TRUE(until([] { return !g_pMain->GetSocketGame(); }, kForEver));
    world->isAwake = true;
    ASSERT_TRUE(comesTo(kCity));
    int answers = 0;
    const auto ask = [&] {
        return g_pGamePlayer->ask(CGGetSaveWpReq{}, [&](const CGGetSaveWpRes&) { ++answers; });
    };
    ASSERT_TRUE(ask());
    world->isAwake = false;
    EXPECT_FALSE(until([] { return !ui::box().isWaiting(); }, kLongest));
    world->isAwake = true;
    EXPECT_TRUE(until([&] { return answers == 1; }, 1000));
    world->isAwake = false;
    ASSERT_TRUE(ask());
    ASSERT_TRUE(until([] { return !g_pMain->GetSocketGame(); }, kForEver));
    world->isAwake = true;
    ASSERT_TRUE(comesTo(kCity));
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(until([&] { return !reads(kCity); })) << "a game in which nothing happens is no lost one";
}

TEST_F(LostLineTest, ASlowServerIsNoSilentOne) {
    pressStart();
    ASSERT_TRUE(until([] { return g_pMain && g_pMain->GetSocketGame(); }));
    world->gameLine.passes = [](int id) {
        if (id == SYS_SYNC_TIME_RES) Clock::advance(6000);
        return true;
    };
    EXPECT_TRUE(until([] { return !g_pMain->GetSocketGame() || !reads(kLoading); }, 200'000));
    EXPECT_TRUE(g_pMain->GetSocketGame());

    ASSERT_TRUE(comesTo(kCity));
    int answers = 0, wanted = 0;
    const std::function<void()> askOn = [&] {  // the waiting box is never gone between two frames
        g_pGamePlayer->ask(CGGetSaveWpReq{}, [&](const CGGetSaveWpRes&) {
            if (++answers < wanted) askOn();
        });
    };
    for (const auto& [more, ms] : {std::pair(4, 40'000), {13, 8'000}}) {
        wanted += more;
        askOn();
        while (answers < wanted) {
            const int next = answers + 1;
            world->isAwake = false;
            until([] { return !g_pMain->GetSocketGame(); }, ms);
            world->isAwake = true;
            ASSERT_TRUE(until([&] { return answers == next; }, 1000)) << next;
        }
    }
}

TEST_F(LostLineTest, ANewPlayerChoosesAgain) {
    world->login.everyoneHasARole = false;
    world->game.passGuide = 0;
    pressStart();
    ASSERT_TRUE(comesTo(kProvince));
    lose();
    EXPECT_FALSE(reads(kProvince));
    ASSERT_TRUE(comesTo(kProvince));

    world->gameLine.passes = [](int id) { return id != CGLoginToGameReq::kId; };
    const std::string choose = "wait 700\ntap 京津冀\nuntil 确定\ntap 确定";
    ASSERT_TRUE(play(choose));
    ASSERT_TRUE(until([&] { return reads(kLoading); }));
    world->gameLine.passes = [](int) { return true; };
    ASSERT_TRUE(comesTo(kProvince));
    ASSERT_TRUE(play(choose));
    ASSERT_TRUE(comesTo("下一步"));
    lose();
    EXPECT_TRUE(comesTo("下一步")) << "the guide goes on";
}

TEST_F(LostLineTest, RefusalsSayWhyAndOfferAWay) {
    pressStart();
    ASSERT_TRUE(until([] {
        return g_pMain && g_pMain->GetSocketLogin() &&
               g_pMain->GetSocketLogin()->state() == ClientSocket::Connected;
    }));
    world->isAwake = false;
    const struct {
        int code;
        const char *text, *way;
    } refusals[] = {{5, "无法登录未绑定的账号！", "重新登录"},
                    {100, "账号无法登录Yd端，请换Mirel渠道客户端登录。", "重新登录"},
                    {1000, "账号已注销！无法登录。", "重新登录"},
                    {99, "登录失败，请稍候再试！", "重试"},
                    {-1, "登录失败，请稍候再试！", "重试"}};
    for (const auto& [code, text, way] : refusals) {
        ASSERT_TRUE(until([] { return g_pMain->GetSocketLogin(); }));
        CLUserLoginRes refused{.ErrorCode = code};
        static_cast<CLIMsgDispatch*>(g_pMain->GetSocketLogin())->on(refused);
        EXPECT_TRUE(reads(text)) << code;
        EXPECT_TRUE(play(std::string("tap ") + way)) << code;
        EXPECT_FALSE(reads(text)) << code;
        host.OpenPelu = [](int) { hostAnswers.LoginFail(); };  // the next ones leave the platform's login
    }
    world->isAwake = true;
    ASSERT_TRUE(comesTo(kCity));
    hostAnswers.ReTry();  // a second tap, reported late
    EXPECT_FALSE(until([] { return !g_pMain->GetSocketGame(); }, 500));

    ui::ask("a question", {});
    world->gameLine.push(CGLoginToGameRes{.ErrorCode = 7});  // somebody plays on another phone
    ASSERT_TRUE(until([] { return reads("登录失败，请稍候再试！"); }, 1000));
    EXPECT_FALSE(reads("a question"));
    world->gameLine.cutAll();
    EXPECT_FALSE(until([] { return g_pMain->GetSocketLogin(); }, 20'000)) << "no login behind the box";
    EXPECT_TRUE(comesTo(kCity));
}

}  // namespace
