#include "HubStage.h"
#include "foundation/Errors.h"

using testing::ElementsAre;
using Repeat = RequestRoad::Repeat;

struct Road : HubStage {
    int good = 0, ended = 0;

    bool ask(int station, RequestRoad::Ask how) {
        how.always = [this] { ++ended; };
        return hub->ask(
            CGCloseStationReq{.StationID = station}, [=, this](auto&) { good = station; }, std::move(how));
    }
};

TEST_F(Road, EachOptionInEachSituation) {
    const struct {
        const char* what;
        RequestRoad::Ask how;
        int64_t minutesAfterNoon;
        int leave;      // of two calls in a row
        bool waits;     // the box, after them
        int answered1;  // whose request the first good answer meets
    } kCases[] = {
        {"one at a time", {}, 0, 1, true, 1},
        {"always sent", {.repeat = Repeat::Sent}, 0, 2, true, 1},
        {"silent", {.wait = kNoWaitBox, .repeat = Repeat::Sent}, 0, 2, false, 1},
        {"alliances at noon", {.settlementWindow = true}, 0, 1, true, 1},
        {"alliances at 0:00", {.settlementWindow = true}, 12 * 60, 0, false, 0},
        {"alliances at 0:29", {.settlementWindow = true}, 12 * 60 + 29, 0, false, 0},
        {"alliances at 0:30", {.settlementWindow = true}, 12 * 60 + 30, 1, true, 1},
    };
    for (const auto& c : kCases) {
        SCOPED_TRACE(c.what);
        Clock::setManual(kNoon + c.minutesAfterNoon * 60'000);
        newHub(true);
        sent.clear();
        good = ended = 0;
        EXPECT_EQ(ask(1, c.how), c.leave > 0);
        EXPECT_EQ(ask(2, c.how), c.leave > 1);
        EXPECT_EQ(static_cast<int>(sent.size()), c.leave);
        EXPECT_EQ(ui::box().isWaiting(), c.waits);
        EXPECT_EQ(tell(CGCloseStationRes{}), c.leave > 0);
        EXPECT_EQ(good, c.answered1);
        if (c.leave > 1) {  // a refusal is the end too
            EXPECT_TRUE(tell(CGCloseStationRes{.Res = Error::done_already}));
            EXPECT_EQ(good, c.answered1);
        }
        EXPECT_EQ(ended, c.leave);
        EXPECT_FALSE(tell(CGCloseStationRes{}));  // doubled, or never asked for
        EXPECT_FALSE(ui::box().isWaiting());
        while (ui::box().GetShow()) ui::box().closeTop();
    }
}

TEST_F(Road, NobodyWaitsForALostConnection) {
    connected = false;
    EXPECT_FALSE(ask(1, {}));
    EXPECT_FALSE(ui::box().isWaiting());
    connected = true;
    ask(1, {}), hub->ReqPostAd(3), hub->reqUpgradeStation(3);
    EXPECT_TRUE(ui::box().isWaiting());
    hub->setLine({});
    EXPECT_FALSE(ui::box().isWaiting());
    EXPECT_FALSE(tell(CGCloseStationRes{}));
    EXPECT_EQ(good, 0);
}

struct Patience : Road {
    int64_t answered = 0;  // of the requests for names

    /// The server passes over whatever is asked, all but who somebody is.
    void pass(int seconds, bool silently = false) {
        for (; seconds > 0; --seconds) {
            Clock::advance(1000);
            hub->update();
            if (silently) continue;
            for (; answered < std::ranges::count(sent, "CGPlayerHeadInfoListReq"); ++answered)
                tell(CGPlayerHeadInfoListRes{});
        }
    }
};

TEST_F(Patience, EndsOnlyWhenTheServerAnswersOthers) {
    ask(1, {});
    pass(1);
    pass(60, true);
    EXPECT_TRUE(ui::box().isWaiting()) << "the answer may be under way";
    pass(5);
    EXPECT_TRUE(ui::box().isWaiting()) << "and take its time when the line wakes";
    EXPECT_TRUE(tell(CGCloseStationRes{}));
    EXPECT_EQ(good, 1);

    ended = 0;
    ask(2, {});
    pass(19);
    EXPECT_TRUE(ui::box().isWaiting());
    pass(2);
    EXPECT_FALSE(ui::box().isWaiting());
    EXPECT_EQ(ended, 1);                     // whatever was held until the answer is free
    EXPECT_TRUE(tell(CGCloseStationRes{}));  // late, but true
    EXPECT_EQ(good, 2);

    ask(3, {});
    pass(60 + 360);
    EXPECT_FALSE(tell(CGCloseStationRes{}));
}

TEST_F(Patience, WhoeverIsHeldUpWithoutABoxGetsOneInTheEnd) {
    for (const auto repeat : {Repeat::Ignored, Repeat::Sent}) {
        ask(1, {.wait = kNoWaitBox, .repeat = repeat});
        pass(9, true);
        EXPECT_FALSE(ui::box().isWaiting());
        pass(2, true);
        EXPECT_EQ(ui::box().isWaiting(), repeat == Repeat::Ignored);
        tell(CGCloseStationRes{});
        EXPECT_FALSE(ui::box().isWaiting());
    }
}

TEST_F(Patience, WhoeverAsksAgainGetsHisOwnAnswer) {
    for (const RequestRoad::Ask& how : {RequestRoad::Ask{}, {.wait = kNoWaitBox, .repeat = Repeat::Sent}}) {
        ask(1, how);
        pass(25);
        for (const int later : {2, 3}) {
            EXPECT_TRUE(ask(later, how));
            EXPECT_TRUE(tell(CGCloseStationRes{}));
            EXPECT_EQ(good, later);  // 1 may never have been heard
        }
        EXPECT_TRUE(tell(CGCloseStationRes{}));
        EXPECT_EQ(good, 1);  // it was: the server is slow
    }
}

TEST_F(Patience, IsNotUsedUpByALostListOfNames) {
    hub->ask(CGPlayerHeadInfoListReq{}, [](auto&) {}, {.wait = kNoWaitBox, .repeat = Repeat::Sent});
    ++answered;  // as far as the server knows
    ask(1, {});
    pass(40);
    EXPECT_FALSE(ui::box().isWaiting());
}

TEST_F(Road, ThePassIsAskedUntilTheServerTakesIt) {
    tell(CGPlayerInfoNotice{.IsPassGuide = 1, .HasLock = 1});
    const auto sale = [this] { hub->ReqSaleStation(3); };
    const auto key = [this] { return hub->pending<CGCloseStationReq>()->KeyCode; };

    hub->tryDoUnlock(sale);
    EXPECT_EQ(hub->pending<CGCloseStationReq>(), nullptr);
    ASSERT_TRUE(play("tap 480,368\ntype 1234\\n\ntap 确定"));
    EXPECT_EQ(key(), 1234);
    tell(CGCloseStationRes{.Res = Error::done_already});
    ui::box().closeTop();

    hub->tryDoUnlock(sale);  // it was wrong: asked again
    ASSERT_TRUE(play("tap 确定"));
    EXPECT_EQ(key(), 20000);
    tell(CGCloseStationRes{.Res = Error::done_already});
    ui::box().closeTop();

    hub->tryDoUnlock(sale);
    ASSERT_TRUE(play("tap 480,368\ntype 4321\\n\ntap 确定"));
    tell(CGCloseStationRes{});
    ui::box().closeTop();
    hub->tryDoUnlock(sale);
    EXPECT_EQ(key(), 4321);
    tell(CGCloseStationRes{});
    ui::box().closeTop();

    hub->ReqSetSecurePass(4321, 1);
    tell(CGSetSecurePassRes{});
    ui::box().closeTop();
    hub->tryDoUnlock(sale);
    EXPECT_EQ(hub->pending<CGCloseStationReq>(), nullptr);
}
