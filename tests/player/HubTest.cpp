#include "HubStage.h"
#include "foundation/Errors.h"
#include "panel/BuyGoldPanel.h"
#include "staticdata/FuncFormulas.h"
#include "text/GamePlayer.h"
#include "text/MyMsgBox.h"

namespace text = texts::MyMsgBox;

using testing::Contains;
using testing::ElementsAre;

struct Hub : HubStage {
    int station = 0;  // open, with train 1 standing there

    void SetUp() override {
        HubStage::SetUp();
        station = StaticMgr::GetStationVec()->m_vec[0]->id;
        tell(CGStationListNotice{.StationList = {{.StationID = station, .Level = 1}}});
        tell(train(1));
        hub->SwitchTrain(1);
        shown.clear();
    }
    CGAddItemTrainNotice train(int id) const {
        return {.ItemElement = {.InBagID = id},
                .ItmeTrain = {.TrainTypeID = 1,
                              .CaptainID = NetInvalidID,
                              .SrcStationID = station,
                              .TrainPower = 300,
                              .InService = TRAIN_IN_SERVICE,
                              .RangeLevel = 1,
                              .SpeedLevel = 1,
                              .WeightLevel = 1,
                              .PowerLevel = 1}};
    }
};

TEST_F(Hub, RefusedForGoldItOffersTokens) {
    const int city = StaticMgr::GetStationVec()->m_vec[5]->id;
    hub->ReqOpenNewStation(city, 0);
    tell(CGOpenNewStationRes{.Res = Error::gold});
    const std::string question = texts::GamePlayer::askOpenStation(StaticMgr::GetStation(city)->name,
                                                                   Func::GetBuyStationGold(city) / 500);
    ASSERT_TRUE(play("tap " + text::openWithTokens() + "\nuntil " + question + "\ntap 是"));
    ASSERT_TRUE(hub->pending<CGOpenNewStationReq>());
    EXPECT_EQ(hub->pending<CGOpenNewStationReq>()->StationID, city);
    EXPECT_EQ(hub->pending<CGOpenNewStationReq>()->ReqType, 1);
    tell(CGOpenNewStationRes{});
    EXPECT_TRUE(hub->railway.GetStationDataByID(city));
    hub->ReqOpenNewStation(city, 0);  // it is open
    EXPECT_FALSE(hub->pending<CGOpenNewStationReq>());
    ui::box().closeTop();

    hub->ReqGrarageUpgradeReq(0);
    tell(CGGarageUpgradeRes{.Res = Error::gold});
    ASSERT_TRUE(play("tap " + text::buyWithTokens() + "\ntap 是"));
    EXPECT_EQ(hub->pending<CGGarageUpgradeReq>()->ReqType, 1);
}

TEST_F(Hub, ErrorsLeadOn) {
    const struct {
        int code;
        int store;  // 0: it doesn't open
        std::string reads;
    } kErrors[] = {
        {Error::gold, 0, text::buyGold()},
        {Error::tokens, BG_PANEL_TYPE_TOKEN, ""},
        {Error::gems, 0, text::buyGems()},
        {Error::crystals, BG_PANEL_TYPE_CAPTAIN, ""},
        {Error::material, 0, texts::GamePlayer::tooLittleMaterial()},
        {-5, 0, texts::GamePlayer::failedWithCode(-5)},
    };
    for (const auto& error : kErrors) {
        shown.clear();
        hub->ShowError(error.code);
        EXPECT_TRUE(error.reads.empty() || play("until \"" + error.reads + "\" 5000")) << error.code;
        EXPECT_EQ(shown.empty() ? 0 : openedWith<panel::BuyGoldPanel>().page, error.store) << error.code;
        while (ui::box().GetShow()) ui::box().closeTop();
    }
}

TEST_F(Hub, PurchasesPresentWhatCame) {
    const auto* first = StaticMgr::GetPart(11);
    const auto* second = StaticMgr::GetPart(12);
    const auto part = [](int id, int type, int number) {
        return CGAddItemPartNotice{.ItemElement = {.InBagID = id, .Number = number},
                                   .ItemPart = {.PartTypeID = type}};
    };
    tell(part(1, 12, 5));  // an award: not bought
    hub->ReqBuyPart(11, 0, 3);
    tell(part(1, 12, 6)), tell(part(2, 11, 2)), tell(part(2, 11, 3));
    tell(CGBuyItemRes{});
    EXPECT_TRUE(reads("[" + first->name + "×3]"));
    EXPECT_TRUE(reads("[" + second->name + "×1]"));
    ui::box().closeTop();

    hub->ReqBuyTrain(1, 1, false);
    tell(train(9));
    tell(train(1));  // a captain has left with it
    tell(CGBuyItemRes{});
    EXPECT_EQ(hub->railway.curTrain, 9);
    EXPECT_TRUE(reads(texts::GamePlayer::bought()));
    ui::box().closeTop();
    hub->ReqBuyTrain(1, 4, false);
    tell(CGBuyItemRes{});
    EXPECT_TRUE(reads(texts::GamePlayer::boughtAmount(4)));
}

TEST_F(Hub, WinningsWaitForTheDraw) {
    hub->ask(CGLotteryRunReq{.Context = 10}, [](auto&) {});
    tell(CGTokenChangeNotice{.Token = -30});
    tell(CGTokenChangeNotice{.Token = 500});
    tell(CGGoldChangeNotice{.Gold = 7});
    EXPECT_EQ(hub->info.Token, 20);
    hub->update();
    EXPECT_EQ(hub->info.Token, 20);
    tell(CGLotteryRunRes{.Res = Error::tokens});  // refused, and no dialog that would take them
    hub->update();
    EXPECT_EQ(hub->info.Token, 520);
    EXPECT_EQ(hub->info.Gold, BigNum(1007));
}

TEST_F(Hub, ARunFromPlatformToPlatform) {
    const int target = StaticMgr::GetStationVec()->m_vec[1]->id;
    tell(CGStationListNotice{.StationList = {{.StationID = target, .Level = 1}}});
    hub->ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
    tell(
        CGGoodsListRes{.RefreshStatus = 1, .GoodsList = {{1, 1, station, target}, {2, 17, station, target}}});
    tell(CGGoodsRefreshTimesRes{.Times = 1});
    hub->ReqSrcStationGoodsList(REQ_TYPE_NORMAL);  // not again in this half hour
    EXPECT_FALSE(hub->pending<CGGoodsListReq>());
    hub->ReqPostAd(station);
    tell(CGPostADRes{});  // whom it brings is there already
    EXPECT_EQ(hub->pending<CGGoodsListReq>()->ReqType, REQ_TYPE_NORMAL);
    tell(CGGoodsListRes{});
    ui::box().closeTop();
    EXPECT_EQ(hub->LoadGoods(1), 1);
    hub->ReqSrcStationGoodsList(REQ_TYPE_FORCE);
    ASSERT_EQ(hub->pending<CGGoodsListReq>()->UnfreshGoodsList.size(), 1u);
    tell(CGGoodsListRes{.RefreshStatus = 1, .GoodsList = {{1, 1, station, target}, {3, 1, station, target}}});
    EXPECT_THAT(hub->railway.GetVecLoadGoods(1), ElementsAre(1));

    hub->ReqStartTrain();
    EXPECT_FALSE(hub->pending<CGStartTrainsReq>());  // nowhere to go
    hub->WillStartTrain();
    hub->planRoute(1, {station, target});
    hub->ReqStartTrain();
    ASSERT_TRUE(hub->pending<CGStartTrainsReq>());
    EXPECT_EQ(hub->pending<CGStartTrainsReq>()->LoadedGoodsIDList[0].GoodsID, 1);
    hub->UnloadGoods(1), hub->LoadGoods(3);  // the answer is late
    tell(CGStartTrainsRes{.TrainID = 1});
    EXPECT_THAT(hub->railway.GetVecLoadGoods(1), ElementsAre(1));
    EXPECT_THAT(shown, Contains("running 1"));
    EXPECT_TRUE(hub->railway.GetTrainDataByID(1)->IsRunning());

    hub->ReqDirectArrival(1);
    tell(CGArrivalNotice{.StationIndex = 2, .TrainID = 1});
    tell(CGDirectArrivalRes{});
    EXPECT_EQ(shown.back(), "station " + std::to_string(target));
    EXPECT_THAT(hub->railway.GetVecLoadGoods(1), ElementsAre());
    ui::box().closeTop();

    hub->ReqDirectArrival(1);  // it had arrived by itself
    tell(CGDirectArrivalRes{.Res = Error::conditions});
    EXPECT_FALSE(ui::box().GetShow());
}

TEST_F(Hub, WhoWatchesATrainArrivesWithIt) {
    const int target = StaticMgr::GetStationVec()->m_vec[1]->id;
    tell(CGStationListNotice{.StationList = {{.StationID = target, .Level = 1}}});
    tell(train(2));
    const auto run = [&](int id) {
        hub->SwitchTrain(id);
        hub->planRoute(id, {station, target});
        hub->ReqStartTrain();
        tell(CGStartTrainsRes{.TrainID = id});
    };
    run(1), run(2);
    shown.clear();
    tell(CGArrivalNotice{.StationIndex = 2, .TrainID = 1});  // not the one in view
    EXPECT_THAT(shown, ElementsAre());
    tell(CGArrivalNotice{.StationIndex = 2, .TrainID = 2});
    EXPECT_THAT(shown, ElementsAre("station " + std::to_string(target)));
    EXPECT_EQ(hub->railway.curTrain, 2);
}

TEST_F(Hub, InvitationsWaitForEachOther) {
    tell(CGDailyCityInviteNotice{.PlayerID = 12, .Dctype = 1});
    tell(CGDailyCityInviteNotice{.PlayerID = 13, .Dctype = 1});
    tell(CGDailyCityInviteNotice{.PlayerID = 3, .Dctype = 2});
    tell(CGDailyCityInviteNotice{.PlayerID = 3, .Dctype = 2});
    hub->update();
    EXPECT_FALSE(ui::box().GetShow());  // nor does the player wait for the names of those who ask
    tell(
        CGPlayerHeadInfoListRes{.PlayerHeadInfoList = {{.PlayerID = 12}, {.PlayerID = 3, .NickName = "Li"}}});
    ASSERT_TRUE(play("until " + text::askJoinOneCity("玩家12") + "\ntap " + text::refuse()));
    EXPECT_EQ(hub->pending<CGAnswerDailyCityReq>()->PlayerID, 12);
    EXPECT_FALSE(hub->pending<CGAnswerDailyCityReq>()->IsJoin);
    tell(CGAnswerDailyCityRes{.Res = Error::done_already});  // refused or not, the next one may ask
    EXPECT_TRUE(reads(text::askJoinTwoCities("Li")));
    ASSERT_TRUE(play("tap " + text::join()));
    EXPECT_TRUE(hub->pending<CGAnswerDailyCityReq>()->IsJoin);
    tell(CGAnswerDailyCityRes{});
    EXPECT_FALSE(ui::box().GetShow());  // who has joined needs no other invitation
}

TEST_F(Hub, TheFirstGuideFromStepToStep) {
    newHub(false);
    const StaticProvinceBean* province = StaticMgr::GetProvinceVec()->m_vec[0];
    tell(CGStationListNotice{.StationList = {{.StationID = province->stations[0]},
                                             {.StationID = province->stations[1]},
                                             {.StationID = province->stations[2]}}});
    int left = 0;
    hub->onGuideLeft = [&] { ++left; };
    std::vector<int> steps;
    tell(CGGuideNotice{});
    sent.clear();

    // What each operation means for the player's things
    const std::map<int, std::function<void()>> kDoes = {
        {GuideOp_ClickCity,
         [&] { hub->ClickStation(steps.size() < 4 ? province->stations[0] : province->stations[1]); }},
        {GuideOp_BoardTrain,
         [&] {
             EXPECT_EQ(hub->LoadGoods(hub->railway.GetGoodsVec(province->stations[0]).front()->id()), 1);
         }},
        {GuideOp_StationDepartButton, [&] { hub->WillStartTrain(); }},
        {GuideOp_DirectArrive, [&] { hub->ReqDirectArrival(hub->railway.curTrain); }},
    };
    while (const StaticGuideBean* step = hub->guide.shown()) {
        ASSERT_LT(steps.size(), 20u);
        steps.push_back(step->id);
        const int op = step->operations[0];
        hub->TryDoGuide(GuideOp_SceneChange);  // something else
        EXPECT_EQ(hub->guide.shown(), step);
        if (op == GuideOp_MapDepartButton) {  // ended by the request itself
            edit(hub->railway).GetTrainData()->route = {province->stations[0], province->stations[1]};
            hub->ReqStartTrain();
            EXPECT_EQ(shown.back(), "running " + std::to_string(hub->railway.curTrain));
        } else {
            hub->TryDoGuide(op);
            if (const auto does = kDoes.find(op); does != kDoes.end()) does->second();
        }
        EXPECT_FALSE(ui::box().isWaiting()) << "step " << steps.back();
    }
    EXPECT_EQ(hub->railway.GetTrainData()->train.SrcStationID, province->stations[1]);  // it has got there
    EXPECT_EQ(left, 0);  // not within its own methods
    EXPECT_EQ(guideSteps.size() + 1, steps.size());
    hub->update();
    EXPECT_EQ(left, 1);
    EXPECT_EQ(guideSteps, steps);  // the server hears of the last one when the toys are gone
    EXPECT_TRUE(hub->railway.trains().empty());
    EXPECT_THAT(sent, testing::Each(std::string("CGSynGuideReq")));
    hub->update();
    EXPECT_EQ(left, 1);
}

const StaticGuideBean* tipOf(int type) {
    for (int id = 1; id < 1000; ++id)
        if (const StaticGuideBean* step = StaticMgr::GetGuide(id); step && step->type == type) return step;
    return nullptr;
}

TEST_F(Hub, ATipAboutAQuestComesOnlyWhileItIsToBeDone) {
    const StaticGuideBean *level = tipOf(GuideType_Level), *quest = tipOf(GuideType_GetQuest);
    const auto hear = [&](bool done) {
        const BigNum amount(StaticMgr::GetQuest(quest->trigger)->amount);
        tell(CGMissionNotice{.MissionTypeID = quest->trigger, .Progress = done ? amount : 0});
    };
    tell(CGGuideNotice{{{level->id}, {quest->id}}});
    tell(CGLevelChangeNotice{.Level = level->trigger});
    hear(false);
    hear(true);
    ASSERT_EQ(hub->guide.shown(), level);
    hub->TryDoGuide(level->operations[0]);
    EXPECT_FALSE(hub->guide.shown());
    hear(false);
    EXPECT_EQ(hub->guide.shown(), quest);
    hear(true);
    EXPECT_FALSE(hub->guide.shown());
}

TEST_F(Hub, TipsWaitForTheEndOfTheFirstGuide) {
    newHub(false);
    const auto& first = StaticMgr::GetProvinceVec()->m_vec[0]->stations;
    tell(CGStationListNotice{
        .StationList = {{.StationID = first[0]}, {.StationID = first[1]}, {.StationID = first[2]}}});
    const StaticGuideBean *level = tipOf(GuideType_Level), *quest = tipOf(GuideType_GetQuest);
    ASSERT_TRUE(level && quest);
    tell(CGGuideNotice{{{level->id}, {quest->id}}});
    const StaticGuideBean* step = hub->guide.shown();
    tell(CGMissionNotice{.MissionTypeID = quest->trigger});
    tell(CGLevelChangeNotice{.Level = level->trigger});
    EXPECT_EQ(hub->guide.shown(), step);
    while ((step = hub->guide.shown()) && step->type == GuideType_Force) hub->TryDoGuide(step->operations[0]);
    hub->update();
    EXPECT_TRUE(hub->guidePassed());
    for (const StaticGuideBean* tip : {quest, level}) {
        ASSERT_EQ(hub->guide.shown(), tip);
        hub->TryDoGuide(tip->operations[0]);
    }
    EXPECT_FALSE(hub->guide.shown());
}

TEST_F(Hub, WithoutAProvinceTheGuideIsOver) {
    newHub(false);
    bool left = false;
    hub->onGuideLeft = [&] { left = true; };
    tell(CGStationListNotice{.StationList = {{.StationID = station}}});
    tell(CGGuideNotice{});
    hub->update();
    EXPECT_TRUE(left && hub->guidePassed());
    EXPECT_EQ(guideSteps.size(), 1u);
}

TEST_F(Hub, LevelAndExperienceShowOneBox) {
    tell(CGLevelChangeNotice{.Level = 11});
    tell(CGLevelChangeNotice{.Level = 12});
    EXPECT_FALSE(ui::box().GetShow());
    tell(CGExpChangeNotice{.Exp = 99});
    EXPECT_TRUE(ui::box().GetShow());
    ui::box().closeTop();
    tell(CGExpChangeNotice{.Exp = 100});
    EXPECT_FALSE(ui::box().GetShow());
    tell(CGLevelChangeNotice{.Level = 11});  // taken back
    tell(CGExpChangeNotice{.Exp = 1});
    EXPECT_FALSE(ui::box().GetShow());
}

TEST_F(Hub, RealTrainsToldOfDuringTheGuideAreThereAfterIt) {
    newHub(false);
    const auto& first = StaticMgr::GetProvinceVec()->m_vec[0]->stations;
    tell(CGStationListNotice{.StationList = {{.StationID = station = first[0]},
                                             {.StationID = first[1]},
                                             {.StationID = first[2]}}});
    tell(train(1));  // one of the guide's own has this number, too
    tell(CGGuideNotice{});
    tell(CGPowerChangeNotice{.TrainID = 1, .Power = 77});
    edit(hub->heads).OptPhile(5);
    hub->update();
    EXPECT_THAT(sent, Contains("CGPlayerHeadInfoListReq"));  // the one request that passes the guide
    edit(hub->guide).skipForceGuide();
    hub->update();
    ASSERT_THAT(hub->railway.trains().ids(), ElementsAre(1));
    EXPECT_EQ(hub->railway.GetTrainDataByID(1)->train.TrainPower, 77);
    EXPECT_THAT(hub->railway.GetGoodsVec(station), testing::IsEmpty());
}

TEST_F(Hub, AThirdBuysAnswerEndsThePurchaseOfATrain) {
    hub->ReqBuyTrain(1, 1, false);
    tell(CGThirdBuyRes{.Res = Error::sold_out});
    EXPECT_FALSE(hub->pending<CGBuyTrainReq>() || ui::box().isWaiting());
    EXPECT_TRUE(reads(StaticMgr::GetError(Error::sold_out)->notice));
}

TEST_F(Hub, ACaptainsTrainStaysTheOneInView) {
    const int target = StaticMgr::GetStationVec()->m_vec[1]->id;
    tell(CGStationListNotice{.StationList = {{.StationID = target, .Level = 1}}});
    tell(train(2));
    edit(hub->railway).setCaptain({.InBagID = 1}, {.CaptainTypeID = 1, .TrainID = 2});
    hub->SwitchTrain(2);
    hub->planRoute(2, {station, target});
    hub->CapSetWPReq();
    ASSERT_TRUE(tell(CGCapSetWPRes{}));
    EXPECT_EQ(hub->railway.curTrain, 2);
}

TEST_F(Hub, WhoSendsACaptainWithoutPowerReadsWhyTheTrainStays) {
    const std::string why = StaticMgr::GetError(Error::power)->notice;
    const int target = StaticMgr::GetStationVec()->m_vec[1]->id;
    tell(CGStationListNotice{.StationList = {{.StationID = target, .Level = 1}}});
    edit(hub->railway).setCaptain({.InBagID = 1}, {.CaptainTypeID = 1, .TrainID = 2});
    const auto complains = [&](int power, bool recharges = false, int stored = 1000, bool leaves = false) {
        auto sent = train(2);
        sent.ItmeTrain.TrainPower = power;
        sent.ItmeTrain.IsAutoRecharge = recharges;
        tell(sent);
        tell(CGPowerStorageNotice{.Power = stored});
        hub->SwitchTrain(2);
        hub->planRoute(2, {station, target});
        hub->CapSetWPReq();
        sent.ItmeTrain.DestStationID = leaves ? target : 0;
        if (leaves) tell(sent);
        EXPECT_TRUE(tell(CGCapSetWPRes{}));
        const bool found = reads(why);
        ui::box().closeTop();
        return found;
    };
    EXPECT_TRUE(complains(0));
    EXPECT_FALSE(complains(300));
    constexpr bool kRecharges = true, kLeaves = true;
    EXPECT_TRUE(complains(0, kRecharges, 1));
    EXPECT_FALSE(complains(0, kRecharges));
    EXPECT_FALSE(complains(0, !kRecharges, 1000, kLeaves));
}

TEST_F(Hub, ATrainStandsAgainWhenItsIdleRunIsOver) {
    auto idle = train(2);
    idle.ItmeTrain.TrainPlace = 1, idle.ItmeTrain.GjEndTm = kNoon + 5000.0;
    tell(idle);
    hub->update();
    const auto& standing = hub->railway.GetStationDataByID(station)->trains;
    EXPECT_THAT(standing, testing::Not(Contains(2)));
    ASSERT_TRUE(play("wait 6000"));
    hub->update();
    EXPECT_THAT(standing, Contains(2));
}

TEST_F(Hub, PlanningLeadsBackToWhereItBegan) {
    const int other = StaticMgr::GetStationVec()->m_vec[1]->id;
    tell(CGStationListNotice{.StationList = {{.StationID = other, .Level = 1}}});
    auto elsewhere = train(2);
    elsewhere.ItmeTrain.SrcStationID = other;
    tell(elsewhere);
    const struct {
        const char* what;
        bool idleRun, leaves;  // the train in view, before or while it is planned
        int current;
    } kCases[] = {{"a train that waits", false, false, 1},
                  {"an idle run, beside a train that waits", true, false, 1},
                  {"one that its captain has sent off", false, true, InvalidID},
                  {"an idle run, from a train on its way", true, true, InvalidID}};
    for (const auto& c : kCases) {
        SCOPED_TRACE(c.what);
        tell(train(1));
        hub->SwitchTrain(1);
        if (c.leaves && c.idleRun) edit(hub->railway).ResStartTrain(1, {station, other}), hub->SwitchTrain(1);
        c.idleRun ? hub->WillStartTrainGuaJi(2) : hub->WillStartTrain();
        if (c.leaves && !c.idleRun) edit(hub->railway).ResStartTrain(1, {station, other});
        hub->OnGoBackStation();
        EXPECT_THAT(shown, Contains("station " + std::to_string(station)));
        EXPECT_EQ(hub->railway.curSrcStation, station);
        EXPECT_EQ(hub->railway.curTrain, c.current);
        shown.clear();
    }
    tell(train(1));
    hub->SwitchTrain(1);
    hub->WillStartTrainGuaJi(2);  // the server leads elsewhere, and he plans another trip
    hub->WillStartTrain();
    EXPECT_EQ(hub->railway.trainGuaJi, InvalidID);
}

TEST_F(Hub, SomeRequestsGoOneAtATime) {
    const std::function<void()> kRequests[] = {
        [&] { hub->reqTrainToMaterial(1); }, [&] { hub->reqTrainToMaterialAll(); },
        [&] { hub->reqMaterialToTrain(1); }, [&] { hub->reqSellMaterial(1, 1); },
        [&] { hub->ShowPlayerGarage(8); },   [&] { hub->ReqAddCarriage(1, 0, false); }};
    for (const auto& request : kRequests) {
        sent.clear();
        request(), request();
        EXPECT_EQ(sent.size(), 1u) << &request - kRequests;
    }
}

TEST_F(Hub, AClockThatIsAheadMissesNoGoods) {
    Clock::advance(60'000);
    hub->ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
    tell(CGGoodsListRes{.RefreshStatus = 1});
    for (const bool isNew : {false, true}) {  // the server's half hour may be 2.5 s behind ours
        Clock::advance(isNew ? 2'600 : 29 * 60'000);
        hub->ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
        EXPECT_EQ(tell(CGGoodsListRes{.RefreshStatus = 1}), isNew);
    }
    hub->ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
    EXPECT_FALSE(hub->pending<CGGoodsListReq>());
}

TEST_F(Hub, WhatIsNotKnownIsNotFree) {
    const int other = StaticMgr::GetStationVec()->m_vec[1]->id;
    tell(CGStationListNotice{.StationList = {{.StationID = station}, {.StationID = other}}});
    hub->ReqSrcStationGoodsList(REQ_TYPE_NORMAL);
    tell(CGGoodsListRes{}), tell(CGGoodsRefreshTimesRes{.Times = 1});
    EXPECT_EQ(hub->goodsRefreshFreeTimes, 1);
    hub->reqGoodsRefreshTimes(station);
    hub->ReqSrcStationGoodsList(REQ_TYPE_FORCE);
    tell(CGGoodsRefreshTimesRes{.Times = 1});  // on its way since before
    EXPECT_EQ(hub->goodsRefreshFreeTimes, 0) << "that was the last one";
    hub->EnterStation(other);
    hub->reqGoodsRefreshTimes(other);
    tell(CGGoodsListRes{}), tell(CGGoodsRefreshTimesRes{.Times = 5});
    EXPECT_EQ(hub->goodsRefreshFreeTimes, 0) << "the former station's";
    tell(CGGoodsRefreshTimesRes{.Times = 2});
    EXPECT_EQ(hub->goodsRefreshFreeTimes, 2);
}

TEST_F(Hub, OddNewsLeavesSoundStores) {
    tell(CGTokenChangeNotice{.Token = INT_MAX});
    EXPECT_EQ(hub->info.Token, INT_MAX);
    tell(CGTrainMaterialNotice{.List = {{.TrainTypeId = 3, .Num = -1}}});
    EXPECT_TRUE(hub->materials.empty());
    tell(CGAddItemPartNotice{.ItemElement = {.InBagID = 1, .Number = 2}});
    tell(CGItemListRes{.PacketType = BagType_Part});
    EXPECT_EQ(hub->railway.depot.GetPartDataVec().size(), 1);
    tell(CGGoodsRefreshTimesRes{.Times = 255});  // that nobody asked for
    EXPECT_EQ(hub->goodsRefreshFreeTimes, 255);
    for (const double piece : {1, 2})
        tell(CGTrainEquipNotice{.List = {{.Gid = piece, .Eid = 1, .Trainid = 1}}});
    EXPECT_EQ(hub->railway.getNaEquip(1, 1)->Gid, 2);
}

TEST_F(Hub, AStoredTrainIsGoneWheneverTheServerSaysSo) {
    for (const int id : {2, 3, 4, 5}) {
        auto stored = train(id);
        stored.ItmeTrain.InService = TRAIN_NOT_IN_SERVICE;
        stored.ItmeTrain.CarriageNum = 3;
        tell(stored);
    }
    const auto takes = [&](int id) {
        tell(CGConsumeItemNotice{.BagID = BagType_Train, .InBagID = id, .ConsumeNumber = 1});
    };
    takes(2);
    hub->ReqMuseumPut(101001);
    tell(CGMuseumPutRes{});
    takes(3);
    hub->ReqAddCarriage(1, 4, true);
    takes(4), takes(1);  // the second one is in service
    tell(CGAddCarriageRes{});
    EXPECT_THAT(hub->railway.backupTrains().ids(), ElementsAre(5));
    EXPECT_EQ(hub->railway.GetTrainDataByID(1)->train.CarriageNum, 4);
}

TEST_F(Hub, APlanBeginsAnewOnlyWithNewsOfItsTrain) {
    hub->WillStartTrain();
    for (const int id : {2, 1}) {
        shown.clear();
        const auto news = train(id);
        tell(CGItemListRes{
            .PacketType = BagType_Train, .ItemList = {news.ItemElement}, .ItmeListTrain = {news.ItmeTrain}});
        EXPECT_EQ(shown.size(), id == 1 ? 1u : 0u);
    }
}
