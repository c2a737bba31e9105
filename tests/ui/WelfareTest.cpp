#include "tests/player/HubStage.h"
#include "ui/welfare/BuyGiftPanel.h"
#include "ui/welfare/WelfareMainPanel.h"

namespace {

struct Welfare : HubStage {
    template <class Panel>
    void open(int page = 0) {
        auto* panel = make<Panel>();
        director::scene()->add(panel);
        panel->open({.numbers = {page}});
        director::step(1.1f);  // it flies in
    }
};

TEST_F(Welfare, SignsTodayAndMissedDays) {
    open<WelfareMainPanel>();
    sent.clear();
    play("tap 715,66");
    EXPECT_THAT(sent, testing::IsEmpty());  // nothing is known yet
    const struct {
        int day, signedDays, missed;
        bool today, makeUp;
    } cases[] = {{1, 0, 0, true, false}, {3, 2, 1, false, true}, {3, 1, 1, true, true}, {7, 7, 0, false, false}};
    for (const auto& c : cases) {
        tell(CGSevenDaysNotice{.Round = 1, .CurDay = c.day, .SignNum = c.signedDays, .NotSignNum = c.missed});
        director::step(0.01f);
        sent.clear();
        play("tap 715,66");
        EXPECT_EQ(sent.size(), c.today) << c.day;
        play("tap 600,66");
        EXPECT_EQ(reads(lang("WelfareMainPanel", 6)), c.makeUp) << c.day;
        ui::box().closeTop();
    }
}

TEST_F(Welfare, AMissedDayCostsGems) {
    open<WelfareMainPanel>();
    tell(CGSevenDaysNotice{.Round = 1, .CurDay = 3, .SignNum = 1, .NotSignNum = 1});
    for (const int gems : {28, 27}) {
        hub->info.Rmb = gems;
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

TEST_F(Welfare, PacksAreSoldOnceAndInTheirSeason) {
    hub->info.TimeBuyStartTm1 = hub->info.TimeBuyStartTm3 = kNoon - 1000.0;
    hub->info.TimeBuyStartTm2 = kNoon;  // not before the next moment
    hub->info.TimeBuyEndTm1 = hub->info.TimeBuyEndTm2 = hub->info.TimeBuyEndTm3 = kNoon + 1e7;
    tell(CGUserConfigNotice{.Cfg0 = 1, .Cfg2 = 1});
    open<BuyGiftPanel>(3);
    const std::string buy = "\"购买\"";
    EXPECT_TRUE(reads("libao_chaozhi_1.png") && !reads(buy) && !reads("夏季礼包"));
    ASSERT_TRUE(play("tap 春季礼包"));
    EXPECT_FALSE(reads(buy));
    ASSERT_TRUE(play("tap 冬季礼包"));
    EXPECT_TRUE(reads(buy));
    tell(CGUserConfigNotice{.Cfg0 = 1, .Cfg2 = 5});
    EXPECT_FALSE(reads(buy));
}

}  // namespace
