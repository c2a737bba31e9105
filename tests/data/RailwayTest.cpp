#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "SmallWorld.h"
#include "data/FuncRailway.h"

namespace {

using testing::ElementsAre;

struct RailwayTest : testing::Test {
    RailwayTest() { loadSmallWorld(); }
    ~RailwayTest() override { Clock::setReal(); }
    Railway railway;
};

// --- Goods

/// Plays at random, and looks after each step whether anything got lost, doubled or squeezed in.
struct GoodsGame {
    Railway& railway;
    std::mt19937 random;
    int nextId = 1;

    int pick(int below) { return static_cast<int>(random() % static_cast<unsigned>(below)); }
    int place() { return 1 + pick(3); }

    std::set<int> all() const {
        std::set<int> ids;
        const auto add = [&](GoodsPlace place) {
            for (const int id : railway.goods().at(place)) {
                EXPECT_TRUE(ids.insert(id).second) << "stands at two places: " << id;
                EXPECT_EQ(railway.goods().find(id)->place, place);
            }
        };
        for (int station = 1; station <= 3; ++station) add({GoodsPlace::Station, station});
        for (int train = 1; train <= 4; ++train) add({GoodsPlace::Train, train});
        EXPECT_EQ(static_cast<int>(ids.size()), railway.goods().size());
        return ids;
    }

    /// What may be gone after the step.
    std::set<int> step() {
        const int trainId = 1 + pick(4), station = place();
        TrainData& train = *railway.GetTrainDataByID(trainId);
        std::set<int> gone;
        switch (pick(6)) {
            case 0:
            case 1: {
                const auto& waiting = railway.goods().at({GoodsPlace::Station, station});
                if (!waiting.empty()) railway.load(trainId, waiting[pick(static_cast<int>(waiting.size()))]);
                break;
            }
            case 2:
                if (const auto loaded = railway.GetVecLoadGoods(trainId); !loaded.empty())
                    railway.unload(trainId, loaded.back());
                break;
            case 3: {  // new goods; the server repeats what is aboard, and some of what waits
                CGGoodsListRes reply{.RefreshStatus = 1};
                for (const GoodsData* item : railway.GetGoodsVec(station)) {
                    if (item->GetLoaded() || pick(2)) reply.GoodsList.push_back(item->goods);
                    else gone.insert(item->id());
                }
                for (int i = 0; i < 3; ++i)
                    reply.GoodsList.push_back({nextId++, 1 + pick(3), station, place()});
                railway.SetGoodsDataList(station, reply);
                break;
            }
            case 4:
                if (!train.IsRunning())
                    railway.ResStartTrain(trainId, {train.train.SrcStationID, place(), station});
                break;
            case 5:
                if (!train.IsRunning()) break;
                for (const int stop : {2, 3})
                    for (const int id : railway.GetVecLoadGoods(trainId))
                        if (railway.goods().find(id)->goods.EndStationID == train.route[stop - 1])
                            gone.insert(id);
                railway.OnTrainArrival({.StationIndex = 2, .TrainID = trainId});
                railway.OnTrainArrival({.StationIndex = 3, .TrainID = trainId});
                break;
        }
        return gone;
    }
};

TEST_F(RailwayTest, NoGoodsGetLost) {
    for (int id = 1; id <= 3; ++id) addStation(railway, id);
    for (int id = 1; id <= 4; ++id) addTrain(railway, id, 1 + id % 2, 1 + id % 3);
    for (unsigned seed = 1; seed <= 20 && !HasFailure(); ++seed) {
        GoodsGame game{railway, std::mt19937(seed), static_cast<int>(seed) * 100000};
        for (int i = 0; i < 500 && !HasFailure(); ++i) {
            const std::set<int> before = game.all(), gone = game.step(), after = game.all();
            for (const int id : before)
                EXPECT_NE(after.contains(id), gone.contains(id))
                    << "seed " << seed << ", step " << i << ", item " << id;
            for (const TrainData& train : railway.trains()) {
                EXPECT_LE(train.GetCurPerson(railway), train.getPersonSit(railway));
                EXPECT_LE(train.GetCurCargo(railway), train.getCargoSit(railway));
            }
        }
    }
}

TEST_F(RailwayTest, EachAssembledTrainTakesAPartOfEveryKind) {
    loadSmallWorld(
        {{"StaticPart.js",
          "[[11,\"B\",0,1,0,0,2,0],[12,\"E\",1,1,0,0,2,0],[13,\"H\",2,1,0,0,2,0],[14,\"P\",3,1,0,0,2,0]]"}});
    for (int type = 11; type <= 14; ++type)
        railway.depot.AddPartData({.InBagID = type, .Number = 5}, {.PartTypeID = type});
    railway.depot.OnTrainInstalled(1, 3);
    for (const auto& slot : railway.depot.GetTrainInstallDataByTrainTypeID(1).slots) EXPECT_EQ(slot.num, 2);
}

TEST_F(RailwayTest, TrainToldOfAgainKeepsNothingTwice) {
    addTrain(railway, 1, 1, 1);  // before its station
    addStation(railway, 1);
    railway.SetGoodsDataList(1,
                             {.RefreshStatus = 1, .GoodsList = {{7, 1, 1, 2}, {7, 1, 1, 2}, {8, 2, 1, 2}}});
    railway.SwitchTrain(1);
    EXPECT_EQ(railway.LoadGoods(7), 1);
    addTrain(railway, 1, 1, 1);
    EXPECT_THAT(railway.GetStationDataByID(1)->trains, ElementsAre(1));
    EXPECT_THAT(railway.GetVecLoadGoods(1), ElementsAre(7)) << "only the client knows of it";
    EXPECT_EQ(railway.GetGoodsVec(1).size(), 2u);
    EXPECT_EQ(railway.GetCurTransitGoodsNum(1), 0);
}

// --- Money

TEST_F(RailwayTest, IncomeAndCostOfARun) {
    for (int id = 1; id <= 3; ++id) addStation(railway, id);
    using Goods = std::vector<CGGoodsListElement>;
    const Goods mixed{{1, 1, 1, 2}, {2, 2, 1, 3}}, sameCity{{1, 1, 1, 2}, {2, 1, 1, 2}, {3, 2, 1, 2}};
    const struct {
        const char* what;
        Goods aboard;
        int group, carriages, evolution, captainSends;
        int income, cost;
    } kRuns[] = {
        {"500 and 1044 far, 50 more for each", mixed, 0, 0, 0, 0, 550 + 1094, 1100 * 200 * 1000 / 400000},
        {"goods count twice in a group of two", mixed, 1, 1, 0, 0, 2 * (550 + 1094), 550 * 2 * 2},
        {"evolution brings 1%, and comfort with it 5%", mixed, 0, 0, 1, 0, 1742, 550},
        {"all for one city: 25% and 5%", sameCity, 0, 0, 0, 0, 2145, 550},
        {"tokens are no gold", {{1, 3, 1, 2}}, 0, 0, 0, 0, 0, 550},
        {"a captain's run counts all places: 3 * 1.3 * 1044^1.12 * 0.4 - 300", {}, 0, 0, 0, 1, 3450, 550},
    };
    for (const auto& run : kRuns) {
        railway.DelTrain(1);
        addTrain(railway, 1, 1, 1);
        railway.SetGoodsDataList(1, {.RefreshStatus = 1, .GoodsList = run.aboard});
        for (const auto& goods : run.aboard) ASSERT_TRUE(railway.load(1, goods.GoodsID)) << run.what;
        TrainData& train = *railway.GetTrainDataByID(1);
        train.route = {1, 2, 3};
        train.train.GroupNum = run.group;
        train.train.CarriageNum = run.carriages;
        train.train.JinHuaLv = run.evolution;
        if (run.captainSends) train.train.CaptainID = train.train.IsCapSend = 1;
        EXPECT_EQ(train.IncomeThisDepartToStation(railway, 3), BigNum(run.income)) << run.what;
        EXPECT_EQ(train.RunCost(railway), BigNum(run.cost)) << run.what;
    }
}

TEST_F(RailwayTest, ZoneCargoWeighsAndEquipmentHelps) {
    loadSmallWorld({{"StaticNaCargo.js", R"([[1,1,10,"x",0,0,0]])"}});
    addStation(railway, 1);
    addTrain(railway, 1, 1, 1);
    TrainData& train = *railway.GetTrainDataByID(1);
    train.train.NaCarriageNum = 1;
    train.setNaTrainCargo(1, 100);
    // It pulls 1300 and drags 660 for itself, as much for its carriage, and 10 for each unit.
    const struct {
        const char* what;
        CGTrainEquipListElement equip;
        int overload, spent;
    } kCases[] = {
        {"bare", {}, 7846, 81},
        {"pulls 10% more", {.Eid = 1, .Ctype1 = 5, .Value1 = 9, .Value2 = 1000}, 6223, 65},
        {"half the weight", {.Eid = 1, .Value1 = 5000}, 4000, 42},
        {"half the overload", {.Eid = 2, .Value1 = 5000}, 3923, 42},
        {"none of the carriage", {.Eid = 3, .Value1 = 20000}, 2769, 30},
        {"spends nothing", {.Eid = 2, .Ctype1 = 5, .Value2 = 9999}, 7846, 0},
        {"for other trains", {.Eid = 2, .Ctype1 = 5, .Value1 = 9999, .Ctype2 = 5, .Value2 = 9999}, 7846, 81},
    };
    for (const auto& c : kCases) {
        railway.equips = {{1, c.equip}};
        railway.equips[1].Trainid = 1;
        EXPECT_EQ(train.getChaoZhongMutAll(railway), c.overload) << c.what;
        EXPECT_EQ(train.getCargoRunCostNum(railway), c.spent) << c.what;
    }
    EXPECT_EQ(train.getNaCargRunCostMutStr(railway, true, true), "80.46%");
    EXPECT_DOUBLE_EQ(train.GetTrainRange(railway), 900 * 0.2154);
    train.setNaTrainCargo(1, 0);
    EXPECT_EQ(train.getNaCargRunCostMutStr(railway, true, true), "0%");
    EXPECT_EQ(train.getNaCargRunCostMutStr(railway, false, true), "3.53%");
}

// --- Selection

TEST_F(RailwayTest, SelectionFollowsWhatIsThere) {
    for (int id = 1; id <= 2; ++id) addStation(railway, id);
    for (const auto& [id, station] : {std::pair(1, 1), {2, 1}, {3, 2}}) addTrain(railway, id, 1, station);
    constexpr int none = InvalidID;
    const auto selected = [&] { return std::pair(railway.curTrain, railway.curSrcStation); };

    EXPECT_EQ(railway.SwitchTrain(1), View::Station);
    EXPECT_EQ(selected(), std::pair(1, 1));
    EXPECT_EQ(railway.NextTrain(), 2);  // its neighbour, not the one in the other city

    EXPECT_EQ(railway.DisableTrain(1), View::Station);  // its neighbour takes its place
    EXPECT_EQ(selected(), std::pair(2, 1));
    EXPECT_EQ(railway.DisableTrain(2), View::Map);
    EXPECT_EQ(selected(), std::pair(none, 1));
    EXPECT_EQ(railway.EnableTrain(2, railway.curSrcStation), View::Station);
    EXPECT_EQ(selected(), std::pair(2, 1));

    railway.trainGuaJi = 2;
    railway.DelTrain(2);
    EXPECT_EQ(railway.trainGuaJi, none);
    EXPECT_EQ(selected(), std::pair(none, 1));
    railway.InactiveStation(2);
    EXPECT_EQ(railway.SwitchTrain(3), View::Map);  // stands where nothing is open
    railway.InactiveStation(1);
    EXPECT_EQ(selected(), std::pair(3, none));
    EXPECT_EQ(railway.RefreshEnterStation(), View::None);
}

TEST_F(RailwayTest, TheDestinationIsTheEndOfThePlannedRoute) {
    for (int id = 1; id <= 3; ++id) addStation(railway, id);
    for (int id = 1; id <= 2; ++id) addTrain(railway, id, 1, 1);
    railway.SwitchTrain(1);
    railway.setRoute(1, {1});  // nowhere yet
    EXPECT_FALSE(railway.GetCurDestStationData());
    railway.setRoute(1, {1, 2, 3});
    ASSERT_TRUE(railway.GetCurDestStationData());
    EXPECT_EQ(railway.GetCurDestStationData()->id(), 3);
    railway.SwitchTrain(2);
    EXPECT_FALSE(railway.GetCurDestStationData());
    railway.SwitchTrain(1);
    railway.InactiveStation(3);
    EXPECT_FALSE(railway.GetCurDestStationData());
}

TEST_F(RailwayTest, SelectionReturnsWithTheLists) {
    addTrain(railway, 2, 1, 1);
    railway.SetStationList({.StationList = {{.StationID = 1}, {.StationID = 2}, {.StationID = 3}}});
    railway.SwitchTrain(2);
    railway.dropTrainsAndGoods();
    addTrain(railway, 1, 1, 1);
    addTrain(railway, 2, 1, 1);
    EXPECT_EQ(std::pair(railway.curTrain, railway.curSrcStation), std::pair(2, 1));
    EXPECT_THAT(railway.GetStationDataByID(1)->trains, ElementsAre(1, 2));
}

// --- Runs

TEST_F(RailwayTest, ArrivalsThatFitNothingChangeNothing) {
    for (int id = 1; id <= 3; ++id) addStation(railway, id);
    addTrain(railway, 1, 1, 1);
    railway.SwitchTrain(1);
    railway.SetGoodsDataList(1, {.RefreshStatus = 1, .GoodsList = {{1, 3, 1, 2}, {2, 1, 1, 3}}});
    railway.LoadGoods(1), railway.LoadGoods(2);
    const auto arrive = [&](int train, int stop) {
        return railway.OnTrainArrival({.StationIndex = stop, .TrainID = train}).what;
    };
    EXPECT_EQ(arrive(1, 3), Railway::Arrival::Ignored);  // it has not left
    ASSERT_TRUE(railway.ResStartTrain(1, {1, 2, 3}));
    EXPECT_FALSE(railway.ResStartTrain(9, {1, 2}));
    EXPECT_TRUE(railway.GetStationDataByID(1)->trains.empty());
    EXPECT_EQ(railway.GetTrainDataByID(1)->train.TrainPower, 200 - 8);  // a unit a minute
    for (const auto& [train, stop] : {std::pair(9, 2), {1, 0}, {1, 4}, {1, -1}})
        EXPECT_EQ(arrive(train, stop), Railway::Arrival::Ignored);

    const auto wayStop = railway.OnTrainArrival({.StationIndex = 2, .TrainID = 1});
    EXPECT_EQ(wayStop.what, Railway::Arrival::WayStation);
    EXPECT_EQ(wayStop.tokens, 2);  // 550 gold
    EXPECT_THAT(railway.GetVecLoadGoods(1), ElementsAre(2));
    EXPECT_EQ(arrive(1, 3), Railway::Arrival::End);
    EXPECT_EQ(railway.goods().size(), 0);
    EXPECT_THAT(railway.GetStationDataByID(3)->trains, ElementsAre(1));
}

TEST_F(RailwayTest, SavedRoutesRunBothWays) {
    for (int id = 1; id <= 3; ++id) addStation(railway, id);
    addTrain(railway, 1, 1, 3);
    railway.SwitchTrain(1);
    EXPECT_THAT(railway.savedRouteFromHere({1, 2, 3}), ElementsAre(3, 2, 1));
    EXPECT_THAT(railway.savedRouteFromHere({3, 1}), ElementsAre(3, 1));
    const CGStartTrainsReq request = railway.startTrainsReq({3, 2, 1});
    ASSERT_EQ(request.WayStationIDList.size(), 2u);
    EXPECT_EQ(request.WayStationIDList[1].StationID, 1);
}

TEST_F(RailwayTest, CustomersTravelAsFarAsATrainThatCanComeAndStopOnTheWay) {
    const struct {
        std::vector<int> stations;
        std::vector<Func::TrainReach> trains;
        std::vector<int> served;  // from 1
    } cases[] = {
        {{1, 2, 3}, {}, {}},
        {{1, 2, 3}, {{1, 499}}, {}},
        {{1, 2, 3}, {{1, 500}}, {2}},
        {{1, 2, 3}, {{1, 600}}, {2, 3}},  // by way of 2
        {{1, 3}, {{1, 600}}, {}},
        {{1, 3}, {{1, 1044}}, {3}},
        {{1, 2, 3}, {{3, 599}}, {}},
        {{1, 2, 3}, {{3, 600}}, {2, 3}},
        {{1, 2, 3}, {{2, 500}, {3, 599}}, {2}},
        {{2, 3}, {{3, 600}}, {2, 3}},  // as for a city that is still to be opened
    };
    for (const auto& [stations, trains, served] : cases)
        EXPECT_EQ(Func::GetStationsServed(1, stations, trains), served);
}

TEST_F(RailwayTest, AdvertisementsTakeEachOthersPlace) {
    addStation(railway, 1);
    const double soon = static_cast<double>(Clock::wallMs() + 1000);
    const auto event = [&](int type) {
        railway.OnEventNotice({.EventTypeID = type, .StationID = 1, .EndTime = soon});
    };
    event(1), event(5);
    EXPECT_EQ(railway.GetCurEd(1, Clock::wallMs())->en.EventTypeID, 5);
    event(2);
    EXPECT_EQ(railway.GetCurEd(1, Clock::wallMs())->en.EventTypeID, 2);
    EXPECT_EQ(railway.GetCurEd(1, Clock::wallMs() + 2000), nullptr);
    EXPECT_EQ(railway.GetEndEvent(Clock::wallMs() + 2000).size(), 1u);
    EXPECT_TRUE(railway.GetEndEvent(Clock::wallMs() + 2000).empty());
}

}  // namespace
