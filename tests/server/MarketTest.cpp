#include "server/Depot.h"
#include "tests/server/PlayedGame.h"

namespace {

struct Shops : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    ~Shops() override { Clock::setReal(); }

    static Store atAFixedTime() {
        Clock::setManual(1'700'000'000'000);
        Func::seedRandom(1);
        return Store("");
    }
    size_t trains() { return game.player->my<PlayerTrains>().List.size(); }

    Store store = atAFixedTime();
    PlayedGame game{store};
};

TEST_F(Shops, SpendingScores) {
    const auto* goods = StaticMgr::GetMoneyScoreShopKv()->m_vec[0];
    const CGMoneyScoreBuyReq buy{.Idx = goods->id};
    EXPECT_EQ(game.ask(buy).Res, Error::spending);
    game.player->info().Rmb = 100;
    ASSERT_EQ(game.ask(CGThirdBuyReq{.Coid = 101, .Num = 3}).Res, 0);  // 30 gems
    EXPECT_EQ(game.ask(CGMoneyScoreReq{}).Score, 300);
    const size_t before = trains();
    EXPECT_EQ(game.ask(buy).Res, 0);
    EXPECT_EQ(game.ask(CGMoneyScoreReq{}).Score, 300 - goods->price);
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
    game.player->my<PlayerMarket>().Fame[2].ProductID = 21;  // of an older version
    game.logIn();
    for (const CGFameElement& offer : offers) EXPECT_TRUE(StaticMgr::GetFameStore(offer.ProductID));
    Clock::advance(ONE_DAY);
    game.logIn();
    EXPECT_EQ(game.ask(CGRandomFameProductReq{}).Res, 0);
}

TEST_F(Shops, PlansPayOnceForEachLevel) {
    const auto& rewards = StaticMgr::GetInvest(1)->m_vec;
    game.player->info().Rmb = 60;
    game.player->info().Level = rewards[1]->level;
    const CGThirdBuyReq buy{.Coid = 226, .Num = 1};
    ASSERT_EQ(game.ask(buy).Res, 0);
    const int paid = game.player->info().Rmb;
    EXPECT_GT(paid, 0);
    EXPECT_EQ(game.ask(buy).Res, Error::done_already);
    game.pass(1000);
    EXPECT_EQ(game.player->info().Rmb, paid);
    game.player->info().Level = rewards[2]->level;
    game.pass(1000);
    EXPECT_GT(game.player->info().Rmb, paid);
}

TEST_F(Shops, TrainsCanBeBoughtAsMaterial) {
    game.player->info().TrainMaxNum = 0;
    game.player->info().Token = game.token = 100;
    EXPECT_EQ(game.ask(CGBuyTrainReq{.TrainTypeID = 1, .Num = 3, .IsMaterial = 1}).Res, 0);
    EXPECT_EQ(materials(*game.player, 1), 3);
}

TEST_F(Shops, ADrawOfTheLotteryCostsAndGives) {
    const auto lottery = game.ask(CGLotteryInfoReq{});
    EXPECT_EQ(lottery.LastAwardGroupID, -1);
    game.player->info().Token = game.token = lottery.Cost * 100;
    EXPECT_NE(game.ask(CGLotteryRunReq{.Context = 1000}).Res, 0);
    const auto draw = game.ask(CGLotteryRunReq{.Context = 100});
    EXPECT_EQ(draw.Res, 0);
    EXPECT_LT(game.token, lottery.Cost * 100);
    EXPECT_GT(game.gold, BigNum(10'000));
    EXPECT_EQ(game.ask(CGLotteryInfoReq{}).LastAwardGroupID, draw.AwardGroupId);
    game.player->info().Token = game.token = 0;
    EXPECT_EQ(game.ask(CGLotteryRunReq{.Context = 1}).Res, Error::tokens);
    EXPECT_EQ(game.player->info().LotteryToday, 100);
    Clock::advance(ONE_DAY);
    game.logIn();
    EXPECT_EQ(game.player->info().LotteryToday, 0);
}

TEST_F(Shops, BlackMarketGoodsRunOutUntilNextWeek) {
    game.player->info().Token = game.token = 10'000;
    game.player->info().Level = 40;
    const auto market = game.ask(CGBlackmarketReq{});
    ASSERT_FALSE(market.List.empty());
    const auto& goods = market.List.front();
    const CGBlackmarketBuyReq buy{
        .TrainTypeID = goods.TrainTypeID,
        .StationID = game.player->my<PlayerStations>().Stations.StationList[0].StationID};
    const size_t before = trains();
    for (int i = 0; i < goods.Num; ++i) EXPECT_EQ(game.ask(buy).Res, 0);
    EXPECT_EQ(game.ask(buy).Res, Error::sold_out);
    EXPECT_EQ(trains(), before + goods.Num);
    EXPECT_EQ(game.token, 10'000 - goods.Price * goods.Num);
    Clock::advance(7 * ONE_DAY);
    EXPECT_EQ(game.ask(buy).Res, Error::week_changed);  // whatever it costs now, the old price was shown
    EXPECT_NE(game.ask(CGBlackmarketReq{}).Week, market.Week);
    EXPECT_EQ(game.ask(buy).Res, Error::not_for_sale);
}

TEST_F(Shops, ATicketIsUsedUpForOneDiscount) {
    game.player->info().Rmb = 1000;
    game.player->info().Token = game.token = 10'000;
    const auto* goods = StaticMgr::GetDiscountKV()->m_vec[0];
    const CGDiscountGoodsBuyReq buy{.Coid = goods->id, .Dtype = 1};
    EXPECT_EQ(game.ask(buy).Res, Error::level);
    game.player->info().Level = 40;
    EXPECT_EQ(game.ask(buy).Res, Error::items);
    EXPECT_EQ(game.ask(CGDiscountTicketBuyReq{.Dtype = 1}).Res, 0);
    EXPECT_EQ(game.ask(CGDiscountTicketBuyReq{.Dtype = 1}).Res, Error::sold_out);
    EXPECT_EQ(game.ask(CGDiscountTicketBuyReq{.Dtype = 6}).Res, Error::not_for_sale);
    EXPECT_EQ(game.ask(buy).Res, 0);
    EXPECT_EQ(game.token, 10'000 - goods->price / 10);
    EXPECT_EQ(game.ask(buy).Res, Error::items);
    const auto info = game.ask(CGDiscountInfoReq{});
    EXPECT_EQ(info.BuyNumList[0].BuyNum, 1);
    EXPECT_EQ(info.TicketMyList[0].Num, 0);
    EXPECT_EQ(info.TicketShopList[0].Num, 0);
}

TEST_F(Shops, EveryTicketThatIsSoldCanBeUsed) {
    game.player->info().Rmb = 1000;
    game.player->info().Token = game.token = 1'000'000;
    for (const int level : {1, 21}) {
        game.player->info().Level = level;
        int sold = 0, used = 0, result = 0;
        for (int type = 1; type <= 5; ++type)
            while (!(result = game.ask(CGDiscountTicketBuyReq{.Dtype = type}).Res)) ++sold;
        EXPECT_EQ(result, sold ? Error::sold_out : Error::level);
        for (int type = 1; type <= 5; ++type)
            for (const StaticDiscountBean* goods : StaticMgr::GetDiscountKV()->m_vec)
                while (!game.ask(CGDiscountGoodsBuyReq{.Coid = goods->id, .Dtype = type}).Res) ++used;
        EXPECT_EQ(used, sold);
    }
}

}  // namespace
