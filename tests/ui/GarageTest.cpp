#include "panel/InputNumPanel.h"
#include "staticdata/FuncFormulas.h"
#include "tests/player/HubStage.h"
#include "text/TrainGarageListUI.h"
#include "text/TrainGaragePartAndTrainCellRenderer.h"
#include "ui/train/TrainGarageListUI.h"

namespace text = texts::TrainGarageListUI;
namespace cell = texts::TrainGaragePartAndTrainCellRenderer;

namespace {

constexpr int kType = 1, kOther = 5;

struct Garage : HubStage {
    TrainGarageListUI* garage = nullptr;

    void SetUp() override {
        HubStage::SetUp();
        tell(CGStationListNotice{.StationList = {{.StationID = 1, .Level = 1}}});
        edit(hub->railway).curSrcStation = 1;
        edit(hub->info).Token = 1'000'000;
        train(1, kType, 2, TRAIN_IN_SERVICE);
        train(2, kType, 2);
        train(3, kType, 1);
        train(4, kOther, 2);
    }
    void train(int id, int type, int group, int inService = TRAIN_NOT_IN_SERVICE) {
        edit(hub->railway)
            .NewTrainData({.InBagID = id}, {.TrainTypeID = type,
                                            .SrcStationID = 1,
                                            .InService = inService,
                                            .GroupNum = group,
                                            .CarriageNum = 3});
    }
    void part(int id, int partClass, int count) {
        edit(hub->railway)
            .depot.AddPartData({.InBagID = id, .Number = count},
                               {.PartTypeID = StaticMgr::GetTrain(kType)->parts[partClass]});
    }
    void open(const panel::TrainGarageListUI& values = {}) {
        if (!garage) garage = make<TrainGarageListUI>();
        reopen(garage, values);
        EXPECT_TRUE(play("wait 1100"));  // it flies in
    }
    static std::string name(int type) { return StaticMgr::GetTrain(type)->name; }
};

TEST_F(Garage, PricesGrowWithTheTrain) {
    const int one = Func::GetTrainPartToken(kType);
    ASSERT_GT(one, 0);
    open();
    EXPECT_TRUE(reads(cell::usePrice(16 * one)));  // coupled twice, with three carriages
    edit(hub->info).HalfOpenStartTm = kNoon - 1e6, edit(hub->info).HalfOpenEndTm = kNoon + 1e6;
    open();
    EXPECT_TRUE(reads(cell::usePrice(8 * one)));
    ASSERT_TRUE(play("tap " + cell::dismantle() + "\nuntil " + cell::askDismantle(16) + "\ntap 是"));
    EXPECT_EQ(hub->pending<CGTrainToMaterialReq>()->TrainID, 4);
    tell(CGTrainToMaterialRes{});
    EXPECT_FALSE(reads(name(kOther)));

    // A yes after the cheap days only asks anew, and so it does when the train has grown.
    ASSERT_TRUE(play("tap " + cell::use() + "\nuntil " + cell::askUse(4 * one)));
    edit(hub->info).HalfOpenEndTm = kNoon;
    ASSERT_TRUE(play("tap 是\nuntil " + cell::askUse(8 * one)));
    train(3, kType, 2);
    ASSERT_TRUE(play("tap 是\nuntil " + cell::askUse(16 * one)));
    EXPECT_FALSE(hub->pending<CGEnableTrainReq>());
    ASSERT_TRUE(play("tap 否"));

    edit(hub->info).Token = 0;
    ASSERT_TRUE(play("tap " + cell::use() + "\ntap 是"));
    EXPECT_FALSE(hub->pending<CGEnableTrainReq>());
}

TEST_F(Garage, OneOfSeveralIsSoldByNumber) {
    part(1, PART_CLASS_BODY, 1);
    open();
    ASSERT_TRUE(play("tap " + text::tabParts() + "\ntap " + cell::sell() + "\ntap 是"));
    EXPECT_EQ(hub->pending<CGSalePartReq>()->PartInBagID, 1);
    tell(CGSalePartRes{});
    EXPECT_FALSE(reads(cell::sell()));
    shown.clear();
    part(2, PART_CLASS_ENGINE, 3);
    hub->changes.report(Change::Parts);
    ASSERT_TRUE(play("wait 50\ntap " + cell::sell()));
    EXPECT_THAT(shown, testing::ElementsAre("open InputNumPanel"));
    EXPECT_EQ(openedWith<panel::InputNumPanel>().purpose, InputNum_Type_SellPart);
}

TEST_F(Garage, TheSecondOfTwoTrainsFitsTheFirst) {
    int chosen = 0;
    open({.mainTrain = 1, .choose = [&](int id) { chosen = id; }});
    EXPECT_FALSE(reads(text::tabParts()));
    EXPECT_FALSE(reads(cell::groupLevel(1)));
    EXPECT_FALSE(reads(name(kOther)));
    ASSERT_TRUE(play("tap " + name(kType)));
    EXPECT_EQ(chosen, 2);
    EXPECT_FALSE(garage->IsShow());
    open();
    EXPECT_TRUE(reads(name(kOther)));
}

}  // namespace
