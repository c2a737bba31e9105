#include "foundation/Errors.h"
#include "tests/player/HubStage.h"
#include "text/CaptainGaragePanel.h"
#include "text/CaptainSkilListCellRenderer.h"
#include "ui/captain/CaptainGaragePanel.h"
#include "ui/captain/CaptainSkillPanel.h"
#include "ui/captain/TrainJoining.h"

namespace text = texts::CaptainGaragePanel;

namespace {

constexpr int kCouponTrain = 61, kOrdinaryTrain = 5;

TrainData train(int type, int group, int carriages) {
    return {.train = {.TrainTypeID = type, .GroupNum = group, .CarriageNum = carriages}};
}

struct CaptainGarage : HubStage {
    void captain(int id, int kind, bool works, int onTrain = InvalidID) {
        edit(hub->railway)
            .setCaptain({.InBagID = id}, {.CaptainTypeID = kind,
                                          .IsWork = works,
                                          .TrainID = onTrain,
                                          .Looks = 1,
                                          .Name = "司机" + std::to_string(id)});
    }
};

TEST_F(CaptainGarage, JoiningTrainsSaysWhatStandsInItsWay) {
    using enum TrainJoining::Way;
    const int most = StaticMgr::GetTrain(kOrdinaryTrain)->mostCarriages;
    ASSERT_GT(most, 0);
    const struct {
        TrainJoining::Way way;
        TrainData main, second;
        Phrase<> hint;
        bool possible;
        int refusal;
    } cases[] = {
        {Couple, train(5, 2, 1), train(5, 2, 1), text::coupleTakesSecond, true, 0},
        {Couple, train(5, 2, 1), train(10, 2, 1), text::coupleTypeDiffers, false, 0},
        {Couple, train(5, 2, 1), train(5, 1, 1), text::groupLevelDiffers, false, 0},
        {Couple, train(5, 2, 1), train(5, 2, 0), text::carriagesDiffer, false, 0},
        {Couple, train(5, 6, 1), train(5, 6, 1), text::groupAtLimit, false, Error::group_max},
        {Strengthen, train(5, 2, 1), train(5, 2, 0), text::strengthenTakesSecond, true, 0},
        {Strengthen, train(5, 2, 1), train(5, 1, 0), text::groupLevelDiffers, false, Error::group_differs},
        {Strengthen, train(5, 2, 10), train(5, 2, 0), text::carriagesAtLimit, false,
         most > 10 ? 0 : Error::carriages_max},
        {Strengthen, train(5, 2, most - 1), train(5, 2, 1), text::strengthenTakesSecond, true,
         Error::carriages_sum},
    };
    for (const auto& c : cases) {
        const TrainJoining joining{c.way, &c.main, &c.second};
        EXPECT_EQ(joining.hint().text, c.hint());
        EXPECT_EQ(joining.hint().possible, c.possible) << c.hint();
        EXPECT_EQ(joining.refusal(), c.refusal) << c.hint();
    }
}

TEST_F(CaptainGarage, CouponsPayAPartOfJoining) {
    using enum TrainJoining::Way;
    const struct {
        TrainJoining::Way way;
        int type, group, coupons, discount;
        std::string cost;
    } cases[] = {
        {Couple, kOrdinaryTrain, 1, 9, 0, "30水晶"},  // only some types take coupons
        {Couple, kCouponTrain, 1, 0, 0, "30水晶"},
        {Couple, kCouponTrain, 1, 2, 0, "10水晶和2张优惠券"},
        {Couple, kCouponTrain, 1, 9, 0, "3张优惠券"},
        {Couple, kCouponTrain, 1, 9, 50, "5水晶和1张优惠券"},
        {Couple, kCouponTrain, 1, 0, 100, "30水晶"},
        {Strengthen, kCouponTrain, 1, 400, 0, "300张优惠券"},
        {Strengthen, kCouponTrain, 1, 10, 0, "29000点卷和10张优惠券"},
    };
    edit(hub->info).CouponEndTm = 4e12;
    for (const auto& c : cases) {
        edit(hub->info).LotteryCoupon = c.coupons;
        edit(hub->info).AddTrainGroupDiscount = c.discount;
        edit(hub->info).CarriageGroupEndTm = c.discount ? 4e12 : 0;
        const TrainData both = train(c.type, c.group, 0);
        EXPECT_THAT((TrainJoining{c.way, &both, &both}.question()),
                    testing::HasSubstr("需要" + c.cost + "，"));
    }
}

TEST_F(CaptainGarage, ListsWorkPlacesAndPaysEverybody) {
    tell(CGAddItemTrainNotice{.ItemElement = {.InBagID = 4},
                              .ItmeTrain = {.TrainTypeID = 5, .SrcStationID = 1, .InService = 1}});
    captain(1, 1, true, 4), captain(2, 3, true), captain(3, 2, false);
    edit(hub->info).CapMaxNum = 2;
    open<CaptainGaragePanel>();
    EXPECT_TRUE(reads("司机3"));
    EXPECT_FALSE(reads("司机1"));
    ASSERT_TRUE(play("tap 工作"));
    EXPECT_TRUE(reads("司机1") && reads("司机2") && !reads("司机3"));

    ASSERT_TRUE(play("tap 全部发薪"));
    const int wages = StaticMgr::GetCapTain(1)->wage + StaticMgr::GetCapTain(3)->wage;
    EXPECT_TRUE(reads(texts::CaptainGaragePanel::askPayAll(wages)));
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(sent.back(), "CGCapCashAllReq");
    tell(CGCapCashAllRes{});
    ui::box().closeTop();
    ASSERT_TRUE(play("tap 休息\ntap 是"));  // who has no train
    const auto* rest = hub->pending<CGCapSetWorkReq>();
    ASSERT_TRUE(rest);
    EXPECT_EQ(std::pair(rest->CaptainID, rest->IsWork), std::pair(2, 0));
}

TEST_F(CaptainGarage, LessThanNoPlaceIsNone) {
    edit(hub->info).CapMaxNum = -32768;  // 32768 on the wire
    open<CaptainGaragePanel>();
    EXPECT_TRUE(play("tap 工作"));
}

TEST_F(CaptainGarage, ACaptainWithoutATrainCanBeChosen) {
    tell(CGAddItemTrainNotice{.ItemElement = {.InBagID = 4},
                              .ItmeTrain = {.TrainTypeID = 5, .SrcStationID = 1, .InService = 1}});
    captain(1, 1, true, 4), captain(2, 3, true);
    edit(hub->info).CapMaxNum = 2;
    int chosen = 0;
    auto* garage = open<CaptainGaragePanel>({.choose = [&](int captain) { chosen = captain; }});
    EXPECT_TRUE(!reads("司机1") && !reads("编组"));
    ASSERT_TRUE(play("tap 任命"));
    EXPECT_EQ(chosen, 2);
    EXPECT_FALSE(garage->IsShow());
}

TEST_F(CaptainGarage, ACaptainLearnsOffHisTrain) {
    tell(CGAddItemTrainNotice{.ItemElement = {.InBagID = 4},
                              .ItmeTrain = {.TrainTypeID = 5, .SrcStationID = 1, .InService = 1}});
    auto* skills = make<CaptainSkillPanel>();
    const auto meet = [&](int onTrain) {
        edit(hub->railway)
            .setCaptain({.InBagID = 1}, {.CaptainTypeID = 1,
                                         .Dream = 5,
                                         .Slot0 = 2,
                                         .Levle0 = 1,
                                         .TrainID = onTrain,
                                         .Looks = 1,
                                         .Name = "大海"});
        hub->changes.report(Change::Captains);
        reopen(skills, {.captain = 1});
        director::step(1.1f);
    };
    meet(4);
    for (const std::string lesson : {"更换", "升级", "增加技能"})
        EXPECT_FALSE(play("tap " + lesson)) << lesson;

    meet(InvalidID);
    ASSERT_TRUE(play("tap 升级"));
    const auto* level = StaticMgr::GetCaptainSkillLevel(2, 1);
    EXPECT_TRUE(reads(texts::CaptainSkilListCellRenderer::askUpgrade(level->cost, level->name)));
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(sent.back(), "CGCapSkillUpgradeReq");
    tell(CGCapSkillUpgradeRes{.Res = Error::busy});
    ui::box().closeTop();

    ASSERT_TRUE(play("tap 改名\ntap 480,368\ntype 大海\ntap 确定"));  // his own name is taken, too
    EXPECT_EQ(sent.back(), "CGCapSkillUpgradeReq");
    ASSERT_TRUE(play("tap 改名\ntap 480,368\ntype 小海\ntap 确定"));
    EXPECT_EQ(sent.back(), "CGCaptainRenameReq");
}

}  // namespace
