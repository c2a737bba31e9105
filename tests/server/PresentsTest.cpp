#include "server/Announcements.h"
#include "server/Gifts.h"
#include "tests/server/PlayedGame.h"

namespace {

struct Presents : testing::Test {
    Presents() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        Clock::setManual(1'800'000'000'000);
    }
    ~Presents() override { Clock::setReal(); }
};

TEST_F(Presents, EachPackIsSoldOnce) {
    Store store{""};
    PlayedGame game(store);
    constexpr int kPack = 180, kOutOfSeason = 324;
    const int gems = game.player->info().Rmb, price = StaticMgr::GetCommodity(kPack)->price;
    EXPECT_EQ(game.ask(CGThirdBuyReq{.Coid = kPack, .Num = 1}).Res, 0);
    EXPECT_TRUE(game.heard.contains(CGUserConfigNotice::kId) &&
                game.heard.contains(CGAwardGettedNotice::kId));
    EXPECT_NE(game.ask(CGThirdBuyReq{.Coid = kPack, .Num = 1}).Res, 0);
    EXPECT_NE(game.ask(CGThirdBuyReq{.Coid = kOutOfSeason, .Num = 1}).Res, 0);
    EXPECT_EQ(game.player->info().Rmb, gems - price);
}

/// Only the last thousand orders are kept.
TEST_F(Presents, RechargesCountForGood) {
    Store store{""};
    PlayedGame game(store);
    int gems = 0;
    for (int i = 0; i < 1010; ++i) gems += game.recharge();
    game.ask(CGTotalNumAndVipReq{});
    EXPECT_EQ(game.last<CGTotalNumAndVipNotice>().value().TotalNum, gems);
}

TEST_F(Presents, TheFirstRechargeBringsMoreAndOpensTheGiftShops) {
    Store store{""};
    PlayedGame game(store);
    const CGVipGiftBuyReq gift{.GoodsId = 1};
    EXPECT_NE(game.ask(gift).Res, 0);
    const size_t trains = game.player->my<PlayerTrains>().List.size();
    for (int times = 0; times < 2; ++times) {
        game.recharge();
        EXPECT_EQ(game.player->my<PlayerTrains>().List.size(), trains + 1);
    }
    EXPECT_EQ(game.ask(gift).Res, 0);
    EXPECT_NE(game.ask(gift).Res, 0);
    const int goods = game.ask(CGRechargeDailyBuyNumReq{}).Week * 1000 + 1;
    EXPECT_EQ(game.ask(CGRechargeDailyGiftBuyReq{.GoodsId = goods}).Res, 0);
    EXPECT_EQ(game.ask(CGVipGiftGetInfoReq{.Page = 1}).List.size(), 1U);

    game.pass(7 * ONE_DAY);
    EXPECT_EQ(game.ask(gift).Res, 0);  // a VIP stays one
    const auto today = game.ask(CGRechargeDailyBuyNumReq{});
    EXPECT_TRUE(today.Score == 0 && today.List.empty());
    EXPECT_NE(game.ask(CGRechargeDailyGiftBuyReq{.GoodsId = today.Week * 1000 + 1}).Res, 0);
}

TEST_F(Presents, WhoComesBackReadsAllThatHeWasGiven) {
    Store store{""};
    World world(store, 1);
    PlayedGame giver(world, 1001, {"rich"}), friendly(world, 1002);
    constexpr int kWon = 720, kPresents = 50;
    const auto* row = StaticMgr::GetTaskGiftShopKv()->m_vec.front();
    friendly.logOut();
    friendly.player->award(kWon, AWARD_SOURCE_AllianceOvo);
    for (int i = 0; i < kPresents; ++i)
        deliverGift(*giver.player, 1002, GiftShop::Task, {row->id, row->award, row->name}, AWARD_SOURCE_TASK);
    friendly.logIn();
    const auto told = friendly.last<CGAwardGettedNotice>().value().AwardGettedList;
    EXPECT_TRUE(std::ranges::count(told, AWARD_SOURCE_AllianceOvo, &CGAwardGettedListElement::Source));
    EXPECT_EQ(std::ranges::find(told, BagType_Train, &CGAwardGettedListElement::BagId)->GetNumber, kPresents);
    EXPECT_EQ(friendly.last<CGSystemAnnounceNotice>().value().ParamList.at(1).Param, row->name);

    friendly.logOut();
    announceTo(*friendly.player, Headline::Present, {"old friend", "agid:1000"});  // as older games did
    friendly.logIn();
    EXPECT_EQ(friendly.last<CGSystemAnnounceNotice>().value().ParamList.at(1).Param, "礼物");
}

}  // namespace
