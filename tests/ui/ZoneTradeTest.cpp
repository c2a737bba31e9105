// The zone's trade with answers that our own server never gives.
#include "foundation/Errors.h"
#include "tests/player/HubStage.h"
#include "text/GamePlayer.h"
#include "text/NaBuildingLvUpCostCellRenderer.h"
#include "text/NaFactoryPanel.h"
#include "text/NaTrainCargoPanel.h"
#include "text/ZoneBagCell.h"
#include "text/ZoneBuildingCreatePanel.h"
#include "text/ZoneTradeCellRenderer.h"
#include "ui/zone/NaFactoryPanel.h"
#include "ui/zone/NaHelpPanel.h"
#include "ui/zone/NaSellMatchShopPanel.h"
#include "ui/zone/NaTrainCargoPanel.h"
#include "ui/zone/ZoneBagPanel.h"
#include "ui/zone/ZoneBuildingCreatePanel.h"
#include "ui/zone/ZoneTradePanel.h"

namespace {

constexpr int kStation = 1, kTrain = 3, kHauler = 72;
constexpr int kWheat = 1, kSoy = 2, kOil = 5, kOre = 7, kCoal = 8, kFarmFactory = 11, kUnknown = 999;

struct ZoneTrade : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        frames::load("ui/rgba4444_003.plist");
        tell(CGStationListNotice{{{.StationID = kStation, .Level = 1}}});
        tell(CGAddItemTrainNotice{
            {.InBagID = kTrain},
            {.TrainTypeID = kHauler, .SrcStationID = kStation, .InService = 1, .NaCarriageNum = 1}});
        edit(hub->railway).SwitchTrain(kTrain);
        sent.clear();
    }
    static bool tap(const std::string& what) { return director::step(0.01f), play("tap " + what); }
};

TEST_F(ZoneTrade, TheGuideCanBeLeftWithoutAnAnswer) {
    open<NaHelpPanel>({.guide = true});
    while (!reads("完成")) ASSERT_TRUE(tap("下一页"));
    EXPECT_FALSE(reads("close_up.png"));
    ASSERT_TRUE(tap("完成"));
    Clock::advance(21'000);
    hub->update();
    EXPECT_TRUE(reads("close_up.png"));
}

TEST_F(ZoneTrade, ARefusalWithItsCostsShowsThem) {
    for (const bool drawing : {false, true})
        for (const size_t costs : {0, 2}) {
            shown.clear();
            const std::vector<CGZoneBuildDrawingCheckElement> list(costs);
            drawing ? hub->reqNaBuildDrawingCheck(1) : hub->reqNaBuildLvupCheck(1, 0);
            drawing ? tell(CGNaBuildDrawingCheckRes{.Res = Error::conditions, .List = list})
                    : tell(CGNaBuildLvupCheckRes{.Res = Error::conditions, .List = list});
            EXPECT_EQ(shown.size(), costs ? 1u : 0u);
            EXPECT_EQ(ui::box().GetShow(), !costs);
            ui::box().closeTop();
        }
}

TEST_F(ZoneTrade, ASheetCountsTheCrystalsThatComeMeanwhile) {
    namespace text = texts::NaBuildingLvUpCostCellRenderer;
    open<ZoneBuildingCreatePanel>(
        {.building = 1,
         .check = {.BuildRes = Error::green_crystals, .List = {{.Type = NaNeed_GreenCrystals, .Need = 50}}}});
    ASSERT_TRUE(reads(text::greenCrystals(0, 50)));
    tell(CGGreenCrystalNotice{.CurNum = 70});
    EXPECT_TRUE(reads(text::greenCrystals(70, 50)));
    ASSERT_TRUE(play("tap " + texts::ZoneBuildingCreatePanel::build()));
    EXPECT_FALSE(ui::box().GetShow());
}

TEST_F(ZoneTrade, ARefusalForWantOfAPermitOffersIt) {
    constexpr int kPrice = 30;
    const std::string& name = StaticMgr::GetStation(kStation)->name;
    for (const bool gems : {false, true}) {
        edit(hub->info).GreenCrystal = kPrice - gems;
        hub->reqNaTrainCargoChg(kTrain, kWheat, 1, true);
        tell(CGNaTrainCargoChgRes{.Res = Error::no_permit});
        tell(CGNaXkzInfoRes{{{.Stationid = kStation, .Price = kPrice}}});
        EXPECT_TRUE(reads(gems ? texts::GamePlayer::askBuyPermitForGems(name, kPrice)
                               : texts::GamePlayer::askBuyPermit(name, kPrice)));
        ASSERT_TRUE(tap("是"));
        ASSERT_TRUE(hub->pending<CGNaBuyXkzReq>());
        EXPECT_EQ(hub->pending<CGNaBuyXkzReq>()->Stationid, kStation);
        EXPECT_EQ(hub->pending<CGNaBuyXkzReq>()->Type, gems);
        tell(CGNaBuyXkzRes{});
    }
}

TEST_F(ZoneTrade, AMovesAnswerIsOfTheStationWhereItWasAsked) {
    constexpr int kNext = 2;
    for (const int station : {kStation, kNext}) {
        hub->reqNaStationCargo(station);
        tell(CGNaStationCargoRes{.Max = 50, .List = {{kWheat, 7}}});
    }
    const auto answerElsewhere = [&](const CGNaTrainCargoChgRes& answer) {
        int& station = edit(hub->railway.GetTrainDataByID(kTrain)->train).SrcStationID;
        station = kStation;
        hub->reqNaTrainCargoChg(kTrain, kWheat, 1, true);
        station = kNext;
        tell(answer);
    };
    answerElsewhere({.Num = 6});
    EXPECT_EQ(hub->zoneCargo.offers.at(kStation).List.at(0).Num, 6);
    EXPECT_EQ(hub->zoneCargo.offers.at(kNext).List.at(0).Num, 7);
    answerElsewhere({.Res = Error::no_permit});
    ASSERT_TRUE(hub->pending<CGNaXkzInfoReq>());
    EXPECT_EQ(hub->pending<CGNaXkzInfoReq>()->Stationid, kStation);
}

TEST_F(ZoneTrade, AStationsOfferFollowsTheMovesAndSkipsUnknownCargo) {
    open<NaTrainCargoPanel>();
    tell(CGNaXkzInfoRes{{{.Stationid = kStation, .IsBuy = 1}}});
    tell(CGNaStationCargoRes{.Max = 50, .List = {{kUnknown, 9}, {kOre, 8}, {kWheat, 7}}});
    EXPECT_TRUE(reads("8/50") && reads("7/50") && !reads("9/50"));
    for (const int left : {0, 2}) {
        hub->reqNaTrainCargoChg(kTrain, kWheat, 1, !left);
        tell(CGTrainCargoChgNotice{kTrain, {{kWheat, 7 - left}}});
        tell(CGNaTrainCargoChgRes{.Num = left});
        EXPECT_EQ(reads(fmt("%d/50", left)), left != 0);
        const int room = hub->railway.GetTrainData()->getNaCargoNumMax(hub->railway);
        EXPECT_TRUE(reads(texts::NaTrainCargoPanel::load(7 - left, room)));
    }
    EXPECT_TRUE(hub->zoneCargo.stock.empty());

    edit(hub->railway).DisableTrain(kTrain);
    EXPECT_TRUE(reads(texts::NaTrainCargoPanel::noTrain()));
    shown.clear();
    ASSERT_TRUE(tap("8/50"));
    EXPECT_THAT(shown, testing::IsEmpty());
}

TEST_F(ZoneTrade, AFactoryShowsWhatThisOpeningWasTold) {
    for (const int level : {3, 0}) {
        auto* panel = open<NaFactoryPanel>({.building = kFarmFactory});
        const std::string& product = StaticMgr::GetStaticNaCargoBean(kOil)->name;
        EXPECT_FALSE(reads("LV.") || reads(product)) << "before the answer";
        tell(CGNaFactoryInfoRes{.Lv = level});
        EXPECT_TRUE(reads(product));
        EXPECT_EQ(reads("LV.3"), level == 3);
        panel->removeFromParent();
    }
}

TEST_F(ZoneTrade, AFactoryOffersWhatStockAndDayAllow) {
    const int capacity = Func::getNaCapacity(kFarmFactory, 1) + 10;
    open<NaFactoryPanel>({.building = kFarmFactory});
    tell(CGNaCargoInfoRes{{{kSoy, 25}, {kCoal, 40}}});
    tell(CGNaFactoryInfoRes{.Lv = 1, .Pnum = capacity - 15, .ExNum = 10, .CangKuCur = 25, .CangKuMax = 600});
    EXPECT_EQ(hub->zoneCargo.mostToProduce(kOil), 12);

    hub->reqNaFactoryProduce(kOil, 10);
    tell(CGNaFactoryProduceRes{.List = {{kSoy, 5}, {kCoal, 30}, {kOil, 10}}});
    EXPECT_TRUE(reads(texts::NaFactoryPanel::capacityToday(5, capacity)));
    EXPECT_TRUE(reads("15/600")) << "the soy lay in the same warehouse";
    hub->reqNaCargoInfo();
    tell(CGNaCargoInfoRes{{{kSoy, 100}, {kCoal, 100}}});
    EXPECT_EQ(hub->zoneCargo.mostToProduce(kOil), 5);
    EXPECT_EQ(hub->zoneCargo.getHaveNaCargoNum(kOil), 0);

    hub->reqNaFactoryProduce(kOil, 2);
    tell(CGNaFactoryProduceRes{});
    EXPECT_TRUE(reads("17/600")) << "the order counts, also when the answer lists no cargo";
}

TEST_F(ZoneTrade, TasksAreListedByStateAndCollectedOnesKeepTheirPlaceTaken) {
    enum { New = NA_TASK_Trade_STATE_New, Taken, Done, Paid };
    hub->reqNaTradeCenterUI();
    tell(CGNaTradeCenterUIRes{
        .Res = Error::not_now,  // some servers name one all the same
        .Lv = 1,
        .DayNum = 2,
        .DayMax = 3,
        .Day = {{1, 0, 1, Paid}, {2, 0, 1, New}, {kUnknown, 0, kUnknown, Taken}, {4, 0, 1, Done}}});
    EXPECT_THAT(shown, testing::ElementsAre("open ZoneTradePanel"));
    EXPECT_FALSE(ui::box().GetShow());
    std::vector<int> order;
    for (const auto& task : hub->zoneCargo.dayTasks.sortData()) order.push_back(task.TaskId);
    EXPECT_THAT(order, testing::ElementsAre(4, kUnknown, 2, 1));

    open<ZoneTradePanel>();
    ASSERT_TRUE(tap("领取"));
    EXPECT_EQ(hub->pending<CGNaTradeTaskAwardReq>()->TaskId, 4);
    tell(CGNaTradeTaskAwardRes{});
    EXPECT_TRUE(reads("1/3"));
    EXPECT_FALSE(reads(texts::ZoneTradeCellRenderer::accept()));
    ASSERT_TRUE(tap(texts::ZoneTradeCellRenderer::giveUp()) && tap("是"));
    tell(CGNaTradeTaskAcceptDropRes{.CurSt = New});
    EXPECT_TRUE(reads(texts::ZoneTradeCellRenderer::accept()));
    EXPECT_TRUE(tap("每周任务")) << "without any task";
    hub->reqNaTradeCenterUI();
    tell(CGNaTradeCenterUIRes{.Day = {{4, 0, 1, Done}}, .Week = {{101, 0, 1, Done}}});
    ASSERT_TRUE(tap("领取"));
    EXPECT_EQ(hub->pending<CGNaTradeTaskAwardReq>()->TaskId, 101);
}

TEST_F(ZoneTrade, TheBagOffersASlotOnlyWhatIsFreeAndFits) {
    tell(CGTrainEquipNotice{.IsAll = 1,
                            .List = {{.Gid = 1, .Eid = 2, .Trainid = kTrain, .Lv = 11},
                                     {.Gid = 2, .Eid = 1, .Trainid = NetInvalidID, .Lv = 12},
                                     {.Gid = 3, .Eid = 2, .Trainid = NetInvalidID, .Lv = 13}}});
    open<ZoneBagPanel>({.slot = 2, .train = kTrain});
    EXPECT_TRUE(reads("LV.13") && !reads("LV.11") && !reads("LV.12"));
    ASSERT_TRUE(tap(texts::ZoneBagCell::fit()));
    tell(CGNaEquipOnTrainRes{});
    EXPECT_EQ(hub->railway.getNaEquip(kTrain, 2)->Lv, 13);
    EXPECT_FALSE(hub->railway.isFitted(hub->railway.equips.at(1)));
}

TEST_F(ZoneTrade, ABuildingAndALandscapeOfOneIdAreToldApart) {
    hub->reqNaBuildUI();
    tell(CGNaBuildUIRes{.List = {{5, kUnknown, 0, 7}, {5, 101, 1, 8}}, .DrawingList = {{kUnknown, 1}}});
    open<ZoneBagPanel>();
    ASSERT_TRUE(tap("拆除 beside LV.8") && tap("是"));
    tell(CGNaBuildUIDelRes{});
    EXPECT_TRUE(reads("LV.7") && !reads("LV.8"));
    EXPECT_TRUE(tap("火车图纸") && reads("×1"));
}

TEST_F(ZoneTrade, TheShopTakesAScoreBeyondThirtyTwoBits) {
    open<NaSellMatchShopPanel>();
    tell(CGNaSellMatchShopInfoRes{5'000'000'000.9});
    EXPECT_TRUE(reads("5000000000"));
    ASSERT_TRUE(tap("兑换") && tap("是"));
    tell(CGNaSellMatchShopBuyRes{.UseScore = 0});
    EXPECT_FALSE(tap("兑换"));
}

}  // namespace
