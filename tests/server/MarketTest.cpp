#include "server/Depot.h"
#include "tests/server/PlayedGame.h"

namespace {

struct Shops : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    void SetUp() override {
        Clock::setManual(1'700'000'000'000);
        Func::seedRandom(1);
    }
    void TearDown() override { Clock::setReal(); }

    size_t trains() { return game.player->my<PlayerTrains>().List.size(); }

    Store store{""};
    PlayedGame game{store};
};

TEST_F(Shops, SpendingScores) {
    const auto* goods = StaticMgr::GetMoneyScoreShopKv()->m_vec[0];
    const CGMoneyScoreBuyReq buy{.Idx = goods->i(0)};
    EXPECT_EQ(game.ask(buy).Res, Error::spending);
    game.player->info().Rmb = 100;
    ASSERT_EQ(game.ask(CGThirdBuyReq{.Coid = 101, .Num = 3}).Res, 0);  // 30 gems
    EXPECT_EQ(game.ask(CGMoneyScoreReq{}).Score, 300);
    const size_t before = trains();
    EXPECT_EQ(game.ask(buy).Res, 0);
    EXPECT_EQ(game.ask(CGMoneyScoreReq{}).Score, 300 - goods->i(3));
    EXPECT_EQ(trains(), before + 1);
}

TEST_F(Shops, OffersForFameAreSoldOnceAndDrawnAnewEachDay) {
    game.player->info().Level = 90;
    const auto& offers = game.player->my<PlayerMarket>().Fame;
    ASSERT_EQ(offers.size(), 4u);
    const CGBuyFameProductReq buy{.ProductID = offers[0].ProductID};
    EXPECT_EQ(game.ask(buy).Res, Error::fame);
    game.player->give(BagType_Red, 0, 1'000'000);
    const size_t before = trains();
    EXPECT_EQ(game.ask(buy).Res, 0);
    EXPECT_EQ(game.ask(buy).Res, Error::sold_out);
    EXPECT_EQ(trains(), before + 1);
    for (int i = 0; i < 5; ++i) EXPECT_EQ(game.ask(CGRandomFameProductReq{}).Res, 0);
    EXPECT_EQ(game.ask(CGRandomFameProductReq{}).Res, Error::limit);
    Clock::advance(ONE_DAY);
    game.logIn();
    EXPECT_EQ(game.ask(CGRandomFameProductReq{}).Res, 0);
}

TEST_F(Shops, PlansPayOnceForEachLevel) {
    const auto& rewards = StaticMgr::GetInvest(1)->m_vec;
    game.player->info().Rmb = 60;
    game.player->info().Level = rewards[1]->i(2);
    const CGThirdBuyReq buy{.Coid = 226, .Num = 1};
    ASSERT_EQ(game.ask(buy).Res, 0);
    const int paid = game.player->info().Rmb;
    EXPECT_GT(paid, 0);
    EXPECT_EQ(game.ask(buy).Res, Error::done_already);
    game.pass(1000);
    EXPECT_EQ(game.player->info().Rmb, paid);
    game.player->info().Level = rewards[2]->i(2);
    game.pass(1000);
    EXPECT_GT(game.player->info().Rmb, paid);
}

TEST_F(Shops, TrainsCanBeBoughtAsMaterial) {
    game.player->info().TrainMaxNum = 0;
    game.player->info().Token = game.token = 100;
    EXPECT_EQ(game.ask(CGBuyTrainReq{.TrainTypeID = 1, .Num = 3, .IsMaterial = 1}).Res, 0);
    EXPECT_EQ(materials(*game.player, 1), 3);
}

}  // namespace
