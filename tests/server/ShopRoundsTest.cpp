#include "server/Calendar.h"
#include "server/Tally.h"
#include "tests/server/PlayedGame.h"

namespace {

struct ShopRounds : testing::Test {
    ShopRounds() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        Clock::setManual(1'800'072'000'000);  // noon of a Saturday on which the recharge shop opens
        world.emplace(store, 1);
    }
    ~ShopRounds() override { Clock::setReal(); }

    static int firstOf(int round) {
        const auto& goods = StaticMgr::GetRechargeShopKv()->m_vec;
        return (*std::ranges::find_if(goods, [=](const auto* row) { return row->id / 1000 == round; }))->id;
    }
    static int firstGoods(PlayedGame& game) { return firstOf(game.ask(CGRechargeShopReq{}).Round); }
    static bool awarded(const PlayedGame& game) { return game.heard.contains(CGAwardGettedNotice::kId); }

    static constexpr int kPrice = 210, kLimit = 3;  // of the recharge shop's first goods
    Store store{""};
    std::optional<World> world;
};

TEST_F(ShopRounds, RechargeScoreBuysUpToTheLimitOfARound) {
    PlayedGame game(*world, 1, {"rich"});
    const CGRechargeGiftBuyReq buy{.GoodsId = firstGoods(game)};
    EXPECT_EQ(game.ask(buy).Res, Error::score);
    int score = 0;
    while (score < (kLimit + 1) * kPrice) score += game.recharge();
    for (int bought = 0; bought < kLimit; ++bought) {
        score -= kPrice;
        EXPECT_EQ(game.ask(buy).Score, score);
        EXPECT_TRUE(awarded(game));
    }
    EXPECT_EQ(game.ask(buy).Res, Error::sold_out);
    EXPECT_EQ(game.ask(CGRechargeGiftBuyReq{.GoodsId = -1}).Res, Error::not_for_sale);

    game.pass(2 * ONE_DAY);
    const auto late = game.ask(buy);
    EXPECT_EQ(late.Res, 2);
    EXPECT_EQ(late.Score, score);
    const CGRechargeGiftBuyReq next{.GoodsId = firstOf(late.Round)};
    EXPECT_EQ(game.ask(next).Res, 0);
    game.pass(2 * ONE_DAY);
    EXPECT_EQ(game.ask(next).Res, Error::closed);
}

TEST_F(ShopRounds, APresentCostsOnlyWhenSomebodyGetsIt) {
    PlayedGame giver(*world, 1, {"rich"}), receiver(*world, 2, {"rich"});
    const int score = giver.recharge();
    const int goods = firstGoods(giver);
    const auto sendTo = [&](int id) {
        return giver.ask(CGRechargeGiftBuyReq{.GoodsId = goods, .ToPlayer = id});
    };
    EXPECT_EQ(sendTo(99).Res, Error::no_player);
    const auto sent = sendTo(2);
    EXPECT_TRUE(sent.Res == 0 && sent.Score == score - kPrice && !awarded(giver));
    receiver.hear();
    EXPECT_TRUE(awarded(receiver));
    EXPECT_EQ(receiver.last<CGSystemAnnounceNotice>().value().ParamList.at(0).Param, giver.player->name());
    EXPECT_EQ(giver.ask(CGRechargeGiftGiveInfoReq{}).List.at(0).ToPlayer, 2);
    EXPECT_EQ(receiver.ask(CGRechargeGiftGetInfoReq{.Page = 1}).List.at(0).FromPlayer, 1);
}

TEST_F(ShopRounds, APresentForOneselfIsAPurchase) {
    PlayedGame game(*world, 1, {"rich"});
    game.recharge();
    const int daily = game.ask(CGRechargeDailyBuyNumReq{}).Week * 1000 + 1;
    const auto buys = [&](auto request) {
        request.ToPlayer = 1;
        return game.ask(request).Res == 0 &&
               game.last<CGAwardGettedNotice>().value().AwardGettedList.at(0).Source !=
                   AWARD_SOURCE_SYSTEM_SEND;
    };
    EXPECT_TRUE(buys(CGVipGiftBuyReq{.GoodsId = 1}));
    EXPECT_TRUE(buys(CGRechargeDailyGiftBuyReq{.GoodsId = daily}));
    EXPECT_TRUE(buys(CGRechargeGiftBuyReq{.GoodsId = firstGoods(game)}));
}

TEST_F(ShopRounds, TheWorldScoreUnlocksGoodsForOneRound) {
    PlayedGame game(*world, 1, {"rich"});
    const CGBuyWorldCeleGoodsReq first{.GoodsId = 4};
    game.ask(CGWorldCeleNumReq{});
    EXPECT_EQ(game.ask(first).Res, Error::score);
    count(*game.player, {.Trips = 700});
    EXPECT_EQ(game.ask(CGBuyWorldCeleGoodsReq{.GoodsId = 1}).Res, Error::conditions);  // a higher class
    const auto bought = game.ask(first);
    EXPECT_TRUE(bought.Res == 0 && bought.Num == 1 && bought.Data0 == 7000 && awarded(game));
    EXPECT_EQ(game.ask(first).Res, Error::sold_out);

    game.pass(int64_t{calendar::celebration.length} * ONE_DAY);
    EXPECT_EQ(game.ask(first).Res, Error::week_changed);
    const auto next = game.ask(CGWorldCeleNumReq{});
    EXPECT_TRUE(next.Round == bought.Round + 1 && next.Data0 == 0 && next.List.empty());
}

TEST_F(ShopRounds, TheOwnCelebrationTakesScoreAndAsMuchGold) {
    PlayedGame game(*world, 1, {"rich"});
    const CGBuyCeleGoodsReq buy{.GoodsId = 1};
    game.ask(CGCeleScoreReq{});
    EXPECT_EQ(game.ask(buy).Res, Error::score);
    count(*game.player, {.Income = 50'000'000});
    const BigNum score = game.ask(CGCeleScoreReq{}).Score, gold = game.gold;
    EXPECT_EQ(game.ask(buy).Res, 0);
    EXPECT_EQ(game.ask(buy).Res, 0);
    const auto third = game.ask(buy);
    EXPECT_EQ(third.Res, Error::sold_out);
    EXPECT_TRUE(game.gold < gold);
    EXPECT_EQ(score - third.Score, gold - game.gold);
}

}  // namespace
