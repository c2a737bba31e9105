// The shops whose goods or counts go by rounds: the recharge shop and the celebration's.
#include "tests/player/HubStage.h"
#include "ui/shop/BuyGoldPanel.h"
#include "ui/shop/WorldCelebrationPanel.h"
#include "ui/welfare/GiftShelf.h"

namespace {

struct RoundShops : HubStage {
    RoundShops() { frames::load("ui/rgba4444_004.plist"); }
    /// Taps the buy button of the upper left card, and agrees.
    bool buyFirst() { return play("wait 50\ntap 434,316\ntap 是"); }
};

TEST_F(RoundShops, ARefusedExchangeStillTellsTheScoreAndTheRoundsEnd) {
    const auto& goods = *StaticMgr::GetRechargeShopKv()->m_vec.at(0);
    const int round = roundOfGoods(goods.id);
    const double end = kNoon + 1e9;
    open<BuyGoldPanel>({.page = BG_PANEL_TYPE_RechargeShop});
    tell(CGRechargeShopRes{.Score = goods.price, .Round = round, .CurRoundEndTm = end});
    ASSERT_TRUE(buyFirst());
    const auto* asked = hub->pending<CGRechargeGiftBuyReq>();
    ASSERT_TRUE(asked);
    EXPECT_EQ(std::pair(asked->GoodsId, asked->ToPlayer), std::pair(goods.id, 0));

    tell(CGRechargeGiftBuyRes{.Res = 2, .Score = 987654, .Round = round, .CurRoundEndTm = 1});
    ASSERT_TRUE(play("tap 确定\nuntil 我的充值积分：987654\ntap 434,316\nwait 50"));
    EXPECT_FALSE(reads("确定兑换"));
}

TEST_F(RoundShops, AnExchangeIsToldEvenWhenTheShopHasClosed) {
    const auto& goods = *StaticMgr::GetRechargeShopKv()->m_vec.at(0);
    Node* shop = open<BuyGoldPanel>({.page = BG_PANEL_TYPE_RechargeShop});
    tell(CGRechargeShopRes{
        .Score = goods.price, .Round = roundOfGoods(goods.id), .CurRoundEndTm = kNoon + 1e9});
    ASSERT_TRUE(buyFirst());
    shop->removeFromParent();
    director::step(0.01f);
    tell(CGRechargeGiftBuyRes{});
    EXPECT_TRUE(play("until 购买成功 500"));
}

TEST_F(RoundShops, ARoundWithoutGoodsIsAnEmptyShelf) {
    open<BuyGoldPanel>({.page = BG_PANEL_TYPE_RechargeShop});
    tell(CGRechargeShopRes{.Score = -5, .Round = 9999, .CurRoundEndTm = 1e300, .List = {{123456, 3}}});
    EXPECT_TRUE(play("until 我的充值积分：-5\nuntil 01/01"));
    EXPECT_FALSE(reads("剩余"));
}

TEST_F(RoundShops, APurchaseInANewRoundOfTheCelebrationCountsAnew) {
    const auto& goods = *StaticMgr::GetWorldCelebrationShopVec();
    const auto left = [](int count) { return "剩余：" + std::to_string(count); };
    open<WorldCelebrationPanel>();
    tell(CGWorldCeleNumRes{.Data0 = 1e9, .LadderClass = 10, .List = {{goods[1]->id, -70}, {999, 1}}});
    ASSERT_TRUE(play("until 05月22日 至 06月21日\nuntil " + left(goods[1]->limit + 70)));
    ASSERT_TRUE(buyFirst());
    ASSERT_TRUE(hub->pending<CGBuyWorldCeleGoodsReq>());
    EXPECT_EQ(hub->pending<CGBuyWorldCeleGoodsReq>()->GoodsId, goods[0]->id);
    tell(CGBuyWorldCeleGoodsRes{.Round = 1, .Data0 = 55.9});
    ASSERT_TRUE(play("until 庆典积分：55\nuntil " + left(goods[0]->limit - 1)));
    EXPECT_FALSE(reads(left(goods[1]->limit + 70)));

    ASSERT_TRUE(play("tap 780,291\nuntil 02/\ntap 我的庆典"));
    tell(CGCeleScoreRes{});
    ASSERT_TRUE(play("tap 255,477"));
    tell(CGWorldCeleNumRes{});
    EXPECT_TRUE(play("until 01/"));
}

TEST_F(RoundShops, ATrainThatFindsNoPlaceIsSaidToGoToTheGarage) {
    open<WorldCelebrationPanel>();
    tell(CGWorldCeleNumRes{.Data0 = 1e9, .LadderClass = 10});
    for (const int places : {0, 1}) {
        edit(hub->info).TrainMaxNum = places;
        ASSERT_TRUE(play("wait 50\ntap 434,316\nuntil 确定购买"));
        EXPECT_EQ(reads("先进车库"), places == 0);
        ASSERT_TRUE(play("tap 否"));
    }
}

}  // namespace
