#include "player/FuncPlayer.h"
#include "tests/player/HubStage.h"
#include "text/TrainListCellRenderer.h"
#include "text/TrainListUI.h"
#include "ui/train/TrainListUI.h"

namespace text = texts::TrainListUI;
namespace cell = texts::TrainListCellRenderer;

using testing::ElementsAre;

namespace {

struct TrainList : HubStage {
    static void SetUpTestSuite() {
        HubStage::SetUpTestSuite();
        frames::load("ui/rgba4444_000.plist");
    }
    TrainListUI* list = nullptr;

    void train(int id, const CGItemListElementTrain& more) {
        CGItemListElementTrain train = more;
        if (!train.TrainTypeID) train.TrainTypeID = 1;
        train.InService = TRAIN_IN_SERVICE;
        train.SpeedLevel = train.RangeLevel = train.PowerLevel = train.WeightLevel = 1;
        edit(hub->railway).NewTrainData({.InBagID = id}, train);
    }
    void open(const panel::TrainListUI& values = {}) {
        if (!list) list = make<TrainListUI>();
        reopen(list, values);
        director::step(1.1f);  // it flies in
    }
};

TEST_F(TrainList, StandingTrainsComeFirst) {
    const double soon = kNoon + 60'000, later = kNoon + 120'000;
    train(1, {.ArriveTm = later, .SrcStationID = 1, .DestStationID = 2});
    train(2, {.SrcStationID = 1, .TrainPower = 10});
    train(3, {.TrainTypeID = 5, .SrcStationID = 2, .TrainPower = 30, .TrainPlace = 1});
    train(4, {.TrainTypeID = 5, .SrcStationID = 2, .TrainPower = 30});
    train(5, {.ArriveTm = soon, .SrcStationID = 1, .DestStationID = 2});
    train(6, {.SrcStationID = 1, .TrainPower = 20});
    tell(CGStationListNotice{.StationList = {{.StationID = 1, .Level = 1}}});
    edit(hub->railway).curTrain = 6, edit(hub->railway).curSrcStation = 1;
    edit(hub->railway).SetGoodsDataList(1, {.RefreshStatus = 1, .GoodsList = {{1, 1, 1, 2}}});
    ASSERT_TRUE(edit(hub->railway).load(6, 1));

    const std::string ownType = StaticMgr::GetTrain(5)->name, home = StaticMgr::GetStation(2)->name;
    const struct {
        TrainPage page;
        TrainFilter filter;
        std::vector<int> trains;
    } cases[] = {
        {TrainPage::Normal, {}, {6, 2, 4, 5, 1}},  // loaded ones before empty ones, then by arrival
        {TrainPage::Normal, {.byPower = true}, {4, 6, 2, 5, 1}},
        {TrainPage::Normal, {.running = false}, {6, 2, 4}},
        {TrainPage::Normal, {.staying = false}, {5, 1}},
        {TrainPage::Normal, {.search = ownType}, {4}},
        {TrainPage::Normal, {.search = home}, {4}},
        {TrainPage::Idle, {}, {3}},
        {TrainPage::Choice, {}, {4, 6, 2}},
        {TrainPage::Choice, {.staying = false}, {}},
    };
    for (const auto& c : cases) EXPECT_EQ(listTrains(hub->railway, c.page, c.filter), c.trains) << &c - cases;
}

TEST_F(TrainList, OverloadingAllNamesWhatItTakes) {
    edit(hub->railway).savedRoutes.emplace();
    for (const int id : {1, 2}) {
        train(id, {.GroupNum = TRAIN_GROUP_NUM_MAX});
        edit(hub->railway).chaoZai[id] = {.TrainID = id, .AutoMax = 1, .Auto1 = 1};
    }
    edit(hub->info).Gold = 20'000'000;
    const BigNum gold = Func::goldToOverloadAll();
    EXPECT_TRUE(gold > 18'000'000 && gold <= 20'000'000) << gold.toDouble();  // as far as it lasts
    open();
    ASSERT_TRUE(play("tap " + text::overloadAll()));
    EXPECT_TRUE(reads(text::overloadPrice(BigNum::toGameStr(gold))));
}

TEST_F(TrainList, WaitsForTheSavedRoutes) {
    train(1, {.SrcStationID = 1});
    open();
    EXPECT_THAT(sent, ElementsAre("CGGetSaveWpReq"));
    EXPECT_FALSE(reads(cell::toIdle()));
    tell(CGGetSaveWpRes{});
    EXPECT_TRUE(reads(cell::toIdle()));
}

TEST_F(TrainList, SearchesOnRequestAndForgetsItWhenItOpensAgain) {
    edit(hub->railway).savedRoutes.emplace();
    train(1, {.TrainTypeID = 1, .SrcStationID = 1, .TrainName = "甲"});
    train(2, {.TrainTypeID = 5, .SrcStationID = 1, .TrainName = "乙"});
    open();
    ASSERT_TRUE(play("tap " + text::searchHint() + "\ntype " + StaticMgr::GetTrain(5)->name));
    EXPECT_TRUE(reads("\"甲\""));
    ASSERT_TRUE(play("tap " + text::search()));
    EXPECT_FALSE(reads("\"甲\""));
    EXPECT_TRUE(reads("\"乙\""));
    list->OnHide();
    open();
    EXPECT_TRUE(reads("\"甲\""));
}

TEST_F(TrainList, TrainsGoToTheIdleRunsAndBack) {
    edit(hub->railway).savedRoutes.emplace()[0] = {1, 2};
    edit(hub->info).TrainMaxNum = 1;
    train(1, {.SrcStationID = 1, .TrainName = "甲"});
    open();
    ASSERT_TRUE(
        play("tap " + cell::toIdle() + "\nuntil " + cell::askMove("甲", cell::idleList()) + "\ntap 是"));
    EXPECT_EQ(hub->pending<CGPutTrainPlaceReq>()->Type, 1);
    tell(CGPutTrainPlaceRes{});
    EXPECT_FALSE(reads("\"甲\""));
    ASSERT_TRUE(play("tap " + text::tabIdle()));
    EXPECT_TRUE(reads(cell::route(1, StaticMgr::GetStation(1)->name, StaticMgr::GetStation(2)->name)));
    ASSERT_TRUE(play("tap " + cell::toNormal() + "\ntap 是"));
    EXPECT_EQ(hub->pending<CGPutTrainPlaceReq>()->Type, 0);
}

TEST_F(TrainList, AFreePlaceLeadsFromTheMapToAStationsMarket) {
    tell(CGStationListNotice{.StationList = {{.StationID = 1, .Level = 1}}});
    edit(hub->railway).savedRoutes.emplace();
    edit(hub->info).TrainMaxNum = 1;
    open();
    ASSERT_TRUE(play("tap trainlist_empty_up.png"));
    EXPECT_THAT(shown, ElementsAre("station 1", "open MarketListUI"));
}

TEST_F(TrainList, OneCanBeChosen) {
    edit(hub->railway).savedRoutes.emplace();
    for (int id = 1; id <= 8; ++id)
        train(id, {.SrcStationID = 1, .TrainName = "第" + std::to_string(id), .TrainPower = 10 - id});
    open();
    list->OnHide();
    int chosen = 0;
    open({.choose = [&](int id) { chosen = id; }});
    EXPECT_FALSE(reads(text::addSlot()));
    EXPECT_FALSE(reads(cell::toIdle()));
    ASSERT_TRUE(play("tap 第2"));
    EXPECT_EQ(chosen, 2);
    EXPECT_FALSE(list->IsShow());
    EXPECT_EQ(hub->railway.curTrain, InvalidID);
    open();
    EXPECT_TRUE(reads(text::addSlot()));
}

}  // namespace
