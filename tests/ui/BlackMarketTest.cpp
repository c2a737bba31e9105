#include "tests/player/HubStage.h"
#include "text/BlackMarketCellRenderer.h"
#include "text/DiscountGoodsCellRenderer.h"
#include "text/GamePlayer.h"
#include "text/SvGroupBuyCellRenderer.h"
#include "ui/shop/BlackMarketPanel.h"

namespace text = texts::DiscountGoodsCellRenderer;

namespace {

struct BlackMarket : HubStage {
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
        auto* panel = make<BlackMarketPanel>();
        director::scene()->add(panel);
        panel->open({});
        tell(market);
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
    EXPECT_THAT(shown.back(), testing::EndsWith(std::to_string(BG_PANEL_TYPE_CAPTAIN)));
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
    tell(CGDiscountGoodsBuyRes{});
    tell(CGDiscountInfoRes{});
    EXPECT_TRUE(reads(text::price(first->price)));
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
}

}  // namespace
