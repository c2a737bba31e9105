#include "foundation/Errors.h"
#include "tests/player/HubStage.h"
#include "text/GamePlayer.h"
#include "text/GiftSendPanel.h"
#include "text/WelfareMainPanel.h"
#include "ui/welfare/BuyGiftPanel.h"
#include "ui/welfare/GiftSendPanel.h"
#include "ui/welfare/WelfareMainPanel.h"

namespace {

using Welfare = HubStage;

TEST_F(Welfare, SignsTodayAndMissedDays) {
    open<WelfareMainPanel>();
    sent.clear();
    play("tap 715,66");
    EXPECT_THAT(sent, testing::IsEmpty());  // nothing is known yet
    const struct {
        int day, signedDays, missed;
        bool today, makeUp;
    } cases[] = {
        {1, 0, 0, true, false}, {3, 2, 1, false, true}, {3, 1, 1, true, true}, {7, 7, 0, false, false}};
    for (const auto& c : cases) {
        tell(CGSevenDaysNotice{.Round = 1, .CurDay = c.day, .SignNum = c.signedDays, .NotSignNum = c.missed});
        director::step(0.01f);
        sent.clear();
        play("tap 715,66");
        EXPECT_EQ(sent.size(), c.today) << c.day;
        play("tap 600,66");
        EXPECT_EQ(reads(texts::WelfareMainPanel::askMakeUp()), c.makeUp) << c.day;
        ui::box().closeTop();
        director::viewSeen();
    }
}

TEST_F(Welfare, AMissedDayCostsGems) {
    open<WelfareMainPanel>();
    tell(CGSevenDaysNotice{.Round = 1, .CurDay = 3, .SignNum = 1, .NotSignNum = 1});
    for (const int gems : {28, 27}) {
        edit(hub->info).Rmb = gems;
        sent.clear();
        ASSERT_TRUE(play("tap 补签\ntap 是"));
        EXPECT_EQ(sent.size(), gems == 28);
    }
}

TEST_F(Welfare, CardsPayWhileTheyLast) {
    open<WelfareMainPanel>();
    ASSERT_TRUE(play("tap 福利卡"));
    const double later = kNoon + 9e7;
    tell(CGMonthAndWeekCardNotice{.EndTm = kNoon - 1.0, .GetTm = 0, .WEndTm = later, .WGetTm = kNoon});
    director::step(0.01f);
    sent.clear();
    play("tap 416,135");
    EXPECT_THAT(sent, testing::IsEmpty());
    play("tap 686,135");
    EXPECT_THAT(sent, testing::ElementsAre("CGGetMonthCardAwardReq"));
    EXPECT_TRUE(reads("首次充值"));
    tell(CGTotalNumAndVipNotice{.TotalNum = 60});
    EXPECT_FALSE(reads("首次充值"));
}

TEST_F(Welfare, VipGiftsAreCountedByTheWeek) {
    open<WelfareMainPanel>();
    ASSERT_TRUE(play("tap VIP"));
    tell(CGTotalNumAndVipNotice{.TotalNum = 70, .VipLv = 1});
    tell(CGVipGiftNumRes{.Week = 5, .List = {{.GoodsId = 2, .Num = 1}}});
    EXPECT_TRUE(reads("VIP:1 (70/110)") && reads("剩余：0"));
    ASSERT_TRUE(play("tap 434,317\ntap 是"));
    EXPECT_EQ(sent.back(), "CGVipGiftBuyReq");
    tell(CGVipGiftBuyRes{.Week = 6});  // of the first gift; the others are new
    std::string all = script::tree();
    const auto none = all.find("剩余：0");
    ASSERT_NE(none, std::string::npos);
    EXPECT_LT(none, all.find("剩余：1"));
}

TEST_F(Welfare, DailyGiftsNeedTheScoreOfTheDay) {
    open<WelfareMainPanel>();
    const int needed = StaticMgr::GetRechargeDailyShopKv()->m_vec[0]->score;
    const struct {
        int score;
        double until;
        bool offered;
    } cases[] = {{needed - 1, kNoon + 1e6, false}, {needed, kNoon + 1e6, true}, {needed, kNoon, false}};
    for (const auto& c : cases) {
        ASSERT_TRUE(play("tap 签到\ntap 每日宝石"));
        tell(CGRechargeDailyBuyNumRes{.Score = c.score, .BuyEndTm = c.until, .Week = 1});
        play("tap 434,317");
        EXPECT_EQ(reads("确定购买"), c.offered) << c.score;
        if (c.offered) ui::box().closeTop();
    }
}

TEST_F(Welfare, DailyGiftsOfAnotherWeekAreAskedForAgain) {
    open<WelfareMainPanel>();
    ASSERT_TRUE(play("tap 每日宝石"));
    tell(CGRechargeDailyBuyNumRes{.Score = 1000, .BuyEndTm = kNoon + 1e6, .Week = 1});
    ASSERT_TRUE(play("tap 434,317\ntap 是"));
    tell(CGRechargeDailyGiftBuyRes{.Res = Error::week_changed});
    EXPECT_EQ(sent.back(), "CGRechargeDailyBuyNumReq");
    tell(CGRechargeDailyBuyNumRes{.Score = 1000, .BuyEndTm = kNoon + 1e6, .Week = 2});
    EXPECT_TRUE(reads(texts::GamePlayer::buysChanged()));
    EXPECT_FALSE(reads("剩余：1"));
}

TEST_F(Welfare, ARefusedDailyGiftIsToldEvenWhenTheShopHasClosed) {
    Node* dialog = open<WelfareMainPanel>();
    ASSERT_TRUE(play("tap 每日宝石"));
    tell(CGRechargeDailyBuyNumRes{.Score = 9999, .BuyEndTm = kNoon + 1e6, .Week = 1});
    ASSERT_TRUE(play("tap 434,317\ntap 是"));
    dialog->removeFromParent();
    director::step(0.01f);
    tell(CGRechargeDailyGiftBuyRes{.Res = Error::week_changed});
    EXPECT_TRUE(reads(texts::GamePlayer::buysChanged()));
}

TEST_F(Welfare, PresentsNeedAReceiver) {
    const struct {
        std::string typed;
        Phrase<> said;  // none: it asks
        bool onlyForOthers;
    } cases[] = {{"", texts::GiftSendPanel::idMissing, false},
                 {"9999999999", texts::GiftSendPanel::idNotNumber, false},
                 {"7", texts::GiftSendPanel::notYourself, true},
                 {"7", {}, false},
                 {"12", {}, true}};
    introduce(7, "我");
    introduce(12, "安娜");
    for (const auto& c : cases) {
        int receiver = -1;
        const Ref<GiftSendPanel> box = begin<GiftSendPanel>({.name = "礼包",
                                                             .price = "",
                                                             .send = [&](int player) { receiver = player; },
                                                             .onlyForOthers = c.onlyForOthers});
        if (!c.typed.empty()) play("tap 480,390\ntype " + c.typed);
        EXPECT_TRUE(play("tap 赠送\n" + (c.said ? "until " + c.said() : "tap 是"))) << c.typed;
        EXPECT_EQ(receiver, c.said ? -1 : std::stoi(c.typed));
        box->removeFromParent();
    }
}

TEST_F(Welfare, PacksAreSoldOnceAndInTheirSeason) {
    edit(hub->info).TimeBuyStartTm1 = edit(hub->info).TimeBuyStartTm3 = kNoon - 1000.0;
    edit(hub->info).TimeBuyStartTm2 = kNoon;  // not before the next moment
    edit(hub->info).TimeBuyEndTm1 = edit(hub->info).TimeBuyEndTm2 = edit(hub->info).TimeBuyEndTm3 =
        kNoon + 1e7;
    tell(CGUserConfigNotice{.Cfg0 = 1, .Cfg2 = 1});
    open<BuyGiftPanel>({.page = 3});
    const std::string buy = "\"购买\"";
    EXPECT_TRUE(reads("libao_chaozhi_1.png") && !reads(buy) && !reads("西瓜礼包"));
    ASSERT_TRUE(play("tap 樱花礼包"));
    EXPECT_FALSE(reads(buy));
    ASSERT_TRUE(play("tap 冬雪礼包"));
    EXPECT_TRUE(reads(buy));
    tell(CGUserConfigNotice{.Cfg0 = 1, .Cfg2 = 5});
    EXPECT_FALSE(reads(buy));
}

}  // namespace
