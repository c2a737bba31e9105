#include "panel/BuyGoldPanel.h"
#include "tests/player/HubStage.h"
#include "text/BlackMarketCellRenderer.h"
#include "text/DiscountGoodsCellRenderer.h"
#include "text/GamePlayer.h"
#include "text/SvGroupBuyCellRenderer.h"
#include "ui/shop/BlackMarketPanel.h"

namespace text = texts::DiscountGoodsCellRenderer;

namespace {

struct BlackMarket : HubStage {
    BlackMarketPanel* panel = nullptr;
    const StaticBlackmarketBean* goods[2] = {};  // the first train for tokens, and for crystals
    void SetUp() override {
        HubStage::SetUp();
        edit(hub->info).Token = edit(hub->info).Crystal = 100;
        edit(hub->info).TrainMaxNum = 10;
        CGBlackmarketRes market{.Week = 1};
        for (const auto* row : StaticMgr::GetBlackmarketMap(1)->m_vec) {
            if (!goods[row->currency]) goods[row->currency] = row;
            market.List.push_back({.TrainTypeID = row->goods, .Price = 60 + row->currency, .Num = 1});
        }
        tell(CGStationListNotice{.StationList = {{.StationID = 1, .Level = 1}}});
        hub->ReqBlackmarket();
        tell(market);
        director::scene()->add(panel = make<BlackMarketPanel>());
        panel->open();
        director::step(1.1f);  // it flies in
    }
    std::string question(Phrase<'d', 's'> text, int currency, int price) {
        return text(price, StaticMgr::GetTrain(goods[currency]->goods)->name);
    }
};

TEST_F(BlackMarket, TheLastOneIsSold) {
    ASSERT_TRUE(play("tap 430,335"));
    EXPECT_TRUE(reads(question(texts::BlackMarketCellRenderer::askBuyForTokens, 0, 60)));
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(sent.back(), "CGBlackmarketBuyReq");
    tell(CGBlackmarketBuyRes{});
    EXPECT_TRUE(reads(texts::GamePlayer::purchaseDone()));
    ui::box().closeTop();
    EXPECT_TRUE(reads(text::left(0)));
    ASSERT_TRUE(play("tap 430,335"));
    EXPECT_FALSE(reads(question(texts::BlackMarketCellRenderer::askBuyForTokens, 0, 60)));
}

TEST_F(BlackMarket, WithoutCrystalsTheStoreIsOffered) {
    ASSERT_TRUE(play("tap 水晶\ntap 430,335"));
    EXPECT_TRUE(reads(question(texts::BlackMarketCellRenderer::askBuyForCrystals, 1, 61)));
    ASSERT_TRUE(play("tap 否"));
    edit(hub->info).Crystal = 60;
    ASSERT_TRUE(play("tap 430,335"));
    EXPECT_TRUE(reads(texts::BlackMarketCellRenderer::askGetCrystals()));
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(openedWith<panel::BuyGoldPanel>().page, BG_PANEL_TYPE_CAPTAIN);
}

TEST_F(BlackMarket, TheBestTicketLowersThePrice) {
    const auto& table = StaticMgr::GetDiscountKV()->m_vec;
    const auto* first = table[0];
    const auto* second = table[1];
    EXPECT_FALSE(play("tap 折扣商店"));
    tell(CGDiscountInfoRes{.TicketMyList = {{4, 1}, {2, 3}},
                           .BuyNumList = {{first->id, first->limit}}});  // sold out
    ASSERT_TRUE(play("tap 折扣商店\ntap 430,335"));
    const int price = second->price;
    EXPECT_TRUE(reads(second->name + "原价" + std::to_string(price)));
    ASSERT_TRUE(play("tap 用券购买"));
    EXPECT_EQ(sent.back(), "CGDiscountGoodsBuyReq");
    tell(CGDiscountTicketMyNotice{.Dtype = 2, .Num = 0});
    tell(CGDiscountGoodsBuyNumNotice{.Coid = second->id, .BuyNum = 1});
    tell(CGDiscountGoodsBuyRes{});
    EXPECT_TRUE(reads(text::price(price * 4 / 10)) && reads(text::left(second->limit - 1)));
    EXPECT_FALSE(ui::box().GetShow());
    EXPECT_EQ(sent.back(), "CGDiscountGoodsBuyReq");
}

TEST_F(BlackMarket, TicketsComeAndGoByPushes) {
    tell(CGDiscountInfoRes{.TicketMyList = {{3, 2}}});
    ASSERT_TRUE(play("tap 折扣券"));
    tell(CGDiscountTicketShopNotice{.Dtype = 3, .Num = 17});
    EXPECT_TRUE(play("until ×17 200"));
    tell(CGDiscountTicketMyNotice{.Dtype = 3, .Num = 5});
    EXPECT_TRUE(reads("三折券×3"));
    ui::box().closeTop();
    tell(CGDiscountTicketMyNotice{.Dtype = 7, .Num = 2});
    EXPECT_TRUE(reads("获得折扣券×2"));
}

TEST_F(BlackMarket, DrawingsTellOfTheirTrainAndTheirBuilding) {
    constexpr int kWarehouse = 21;
    const auto& table = StaticMgr::GetDiscountKV()->m_vec;
    const auto prize = [&](int place) -> const StaticAwardBean& {
        return *StaticMgr::GetAwardVecByGroupId(table[place]->award)->m_vec[0];
    };
    const int before[] = {std::exchange(edit(prize(0).itemType), BagType_Na_TrainDrawing),
                          std::exchange(edit(prize(1).itemType), BagType_Na_BuildingDrawing),
                          std::exchange(edit(prize(1).item), kWarehouse)};
    tell(CGDiscountInfoRes{});
    EXPECT_TRUE(
        play("tap 折扣商店\ntap 340,390\nuntil shuxing.png 200\ntap 610,390\ntap 610,390\nuntil "
             "shuxing_build.png 200"));
    EXPECT_TRUE(reads(StaticMgr::GetStaticZoneBuildShowBean(kWarehouse)->name));
    edit(prize(0).itemType) = before[0], edit(prize(1).itemType) = before[1], edit(prize(1).item) = before[2];
}

TEST_F(BlackMarket, AGroupBuyIsJoinedOnceInItsTime) {
    tell(CGSvGroupBuyTimeRes{.StartTm = kNoon - 1.0, .EndTm = kNoon + 1000.0});
    ASSERT_TRUE(play("tap 全服团购"));
    const auto* goods = StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec[0];
    const auto progress = [&](int joined) {
        return texts::SvGroupBuyCellRenderer::progress(joined, goods->buyers);
    };
    tell(CGSvGroupBuyInfoRes{.List = {{goods->id, 7, 1, 0}}});
    EXPECT_TRUE(reads(progress(7)));
    ASSERT_TRUE(play("tap 430,335\ntap 是"));
    EXPECT_EQ(sent.back(), "CGSvGroupBuyReq");
    tell(CGSvGroupBuyRes{.CurBuyTimes = 8, .CompleteTimes = 1, .HaveBuy = 1});
    ui::box().closeTop();
    EXPECT_TRUE(reads(progress(8)));
    EXPECT_FALSE(play("tap 430,335\ntap 是"));

    const auto* other = StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec[1];
    ASSERT_TRUE(play("tap 705,335\ntap 705,335\ntap 是"));
    EXPECT_EQ(hub->pending<CGSvGroupBuyReq>()->GoodsId, other->id);
    panel->removeFromParent();
    director::step(0.01f);
    tell(CGSvGroupBuyRes{});
    EXPECT_TRUE(reads(texts::GamePlayer::bought()));
}

}  // namespace
