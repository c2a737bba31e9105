// Every home is a good beginning: for the zone's trade, and for the way to the first boss.
#include <gmock/gmock.h>

#include "server/Depot.h"
#include "server/Platforms.h"
#include "server/Quests.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "server/records/DailyCity.h"
#include "staticdata/FuncFormulas.h"
#include "tests/pace/NewWorld.h"
#include "tests/pace/Robot.h"

namespace {
constexpr int kWarehouse = 21, kFactory = 11, kFlour = 4;

class Newcomer {
 public:
    Newcomer(World& world, const StaticProvinceBean& home) : game_(world, 1000 + home.id, {}, home.id) {}

    void buildInTheZone() {
        ASSERT_EQ(game_.ask(CGNaGuideCompleteReq{}).Res, 0);
        for (const int building : {kWarehouse, kFactory}) {
            ASSERT_EQ(game_.ask(CGNaCreateBuildReq{.DrawingId = building, .X = building, .Y = 14}).Res, 0);
            ASSERT_EQ(game_.ask(CGNaTaskBuildAwardReq{.Bid = building}).Res, 0);
        }
        for (const auto& [item, train] : me().peek<PlayerTrains>().List)
            if (train.NaCarriageNum) hauler_ = item.InBagID;
    }

    /// Of those on offer. Also pays for the permit.
    int doTasks(std::vector<CGZoneTradeTaskElement> CGNaTradeCenterUIRes::* period) {
        int done = 0;
        const auto offered = game_.ask(CGNaTradeCenterUIReq{}).*period;
        for (const auto& task : offered) {
            const StaticNaTaskBean& row = *StaticMgr::GetStaticNaTaskBean(task.TaskId);
            const int source = sellerOf(row.cargo);
            EXPECT_TRUE(source) << "nobody sells " << row.cargo;
            const int error = game_.ask(CGNaBuyXkzReq{.Stationid = source}).Res;
            if (error && error != Error::done_already) continue;  // when it has earned more
            if (game_.ask(CGNaTradeTaskAcceptDropReq{task.TaskId, 1}).Res) continue;
            for (int trip = 0; trip < 9; ++trip) {
                if (!game_.ask(CGNaTradeTaskAwardReq{task.TaskId}).Res) {
                    ++done;
                    break;
                }
                EXPECT_TRUE(drive(hauler_, source));
                load(row.cargo, row.amount + 1);
                EXPECT_TRUE(drive(hauler_, task.City));
            }
        }
        return done;
    }

    int makeFlour() {
        const int wheat = StaticMgr::GetNaCargoProduceNeedVec(kFlour)->at(0)->amount;
        const int count = cargoInStock(me(), 1) / wheat;
        return count && !game_.ask(CGNaFactoryProduceReq{.Cid = kFlour, .Num = count}).Res ? count : 0;
    }

    /// Nobody waits in vain: a train can come and bring them where they want to go.
    void expectAllCanTravel() {
        for (const auto& station : std::vector(stations())) {
            for (const auto& item : game_.goodsAt(station.StationID)) {
                const auto isWay = [&](const CGAddItemTrainNotice& train) {
                    return reaches(train, item.BeginStationID) && reaches(train, item.EndStationID);
                };
                EXPECT_TRUE(std::ranges::any_of(me().peek<PlayerTrains>().List, isWay))
                    << StaticMgr::GetStation(item.BeginStationID)->name << " to "
                    << StaticMgr::GetStation(item.EndStationID)->name;
            }
        }
    }
    /// The city at home that is farthest from the player's stations.
    int openFarthest() {
        const auto distance = [&](const StaticStationBean* city) {
            double least = 1e9;
            for (const auto& station : stations())
                least = std::min(least, Func::GetStationDistanceByID(city->id, station.StationID));
            return city->province == provinces().front().ProvinceID ? least : 0;
        };
        const int far = std::ranges::max(StaticMgr::GetStationVec()->m_vec, {}, distance)->id;
        me().addGold(Func::GetBuyStationGold(far));
        EXPECT_EQ(game_.ask(CGOpenNewStationReq{.StationID = far}).Res, 0);
        return far;
    }
    bool isServed(int station) {
        return std::ranges::any_of(me().peek<PlayerTrains>().List,
                                   [&](const auto& train) { return reaches(train, station); });
    }
    int cityOfTomorrow() {
        sleep();
        game_.logIn();
        return me().peek<PlayerDailyCity>().City;
    }
    void getStrongTrain() {
        const auto& all = StaticMgr::GetTrainVec()->m_vec;
        addTrain(me(), std::ranges::max(all, {}, &StaticTrainBean::range)->id);
    }
    auto goodsAt(int station) { return game_.goodsAt(station); }
    void waitForCustomers() { game_.pass(FRESH_GOODS_TIME_SPACE); }

    void sleep() { game_.pass(static_cast<int64_t>(startOfDay(today() + 1) - now()) + Robot::kMinute); }

    /// The one that the quests lead to, as the client finds it: the nearest neighbour, at home before abroad.
    void beatFirstBoss() {
        const StaticQuestBean* quest = StaticMgr::GetQuest(1);
        while (quest->goal != QuestSubType_Boss) quest = StaticMgr::GetQuest(quest->next);
        me().my<PlayerQuests>().List.push_back({.MissionTypeID = quest->id, .State = QuestState_Processing});
        const auto near = StaticMgr::GetProvinceNear(provinces().back().ProvinceID)->neighbours;
        std::set<std::tuple<int, double, int>> bosses;
        for (const int id : near)
            if (id)
                bosses.emplace(StaticMgr::GetProvinceNear(id)->foreign,
                               Func::GetWayToProvince(stations().front().StationID, id), id);
        ASSERT_EQ(game_.ask(CGSetWaitOpenProvinceReq{.PorvinceID = std::get<2>(*bosses.begin())}).Res, 0);
        questProgress(me(), QuestSubType_Boss, BigNum(quest->amount));
        ASSERT_EQ(game_.ask(CGMissionCompleteReq{.MissionTypeID = quest->id}).Res, 0);
    }

    /// By one of the trains that everybody begins with, by way of any cities.
    bool getsIntoNewProvince() {
        me().addGold(BigNum("1000000000"));
        for (const StaticStationBean* city : StaticMgr::GetStationVec()->m_vec)
            game_.ask(CGOpenNewStationReq{.StationID = city->id});
        for (const StaticStationBean* city : StaticMgr::GetStationVec()->m_vec) {
            if (city->province != provinces().back().ProvinceID) continue;
            for (const int train : {0, 1, 2, 3})
                if (drive(train, city->id)) return true;
        }
        return false;
    }

 private:
    const std::vector<CGStationListElement>& stations() {
        return me().peek<PlayerStations>().Stations.StationList;
    }
    bool reaches(const CGAddItemTrainNotice& train, int station) {
        return train.ItmeTrain.SrcStationID == station ||
               !wayTo(me(), station, train.ItemElement.InBagID).empty();
    }
    Player& me() { return *game_.player; }
    const std::vector<CGProvinceOpenListElement>& provinces() {
        return me().peek<PlayerStations>().Provinces.List;
    }
    int sellerOf(int cargo) {
        for (const auto& station : me().peek<PlayerStations>().Stations.StationList)
            for (const auto& offer : game_.ask(CGNaStationCargoReq{station.StationID}).List)
                if (offer.Cid == cargo) return station.StationID;
        return 0;
    }
    bool drive(int train, int station) {
        if (game_.train(train).SrcStationID == station) return true;
        const auto way = wayTo(me(), station, train);
        if (way.empty() || game_.ask(CGStartTrainsReq{.TrainID = train, .WayStationIDList = way}).Res)
            return false;
        while (game_.train(train).SrcStationID != station || isRunning(*me().train(train)))
            game_.pass(Robot::kMinute);
        return true;
    }
    /// After an event that stops it, if need be.
    void load(int cargo, int wanted) {
        const int count = std::min(wanted, haulOf(me(), *me().train(hauler_)).room());
        const CGNaTrainCargoChgReq request{.TrainID = hauler_, .Cid = cargo, .Num = count, .IsUp = 1};
        while (game_.ask(request).Res == Error::loading_stopped) game_.pass(Robot::kHour);
    }

    PlayedGame game_;
    int hauler_ = 0;
};

using Homes = NewWorld;

TEST_F(Homes, NobodyWantsToGoWhereNoTrainGets) {
    World world(store, 1);
    int outOfReach = 0;
    for (const StaticProvinceBean* home : StaticMgr::GetProvinceVec()->m_vec) {
        SCOPED_TRACE(home->name);
        Newcomer newcomer(world, *home);
        newcomer.expectAllCanTravel();
        const int far = newcomer.openFarthest();
        const bool served = newcomer.isServed(far);
        outOfReach += !served;
        newcomer.waitForCustomers();
        EXPECT_EQ(newcomer.goodsAt(far).empty(), !served);
        newcomer.expectAllCanTravel();
        EXPECT_TRUE(newcomer.isServed(newcomer.cityOfTomorrow()));
        newcomer.getStrongTrain();
        newcomer.waitForCustomers();
        EXPECT_FALSE(newcomer.goodsAt(far).empty());
        newcomer.expectAllCanTravel();
    }
    EXPECT_GT(outOfReach, 5);  // or nothing was tried
}

TEST_F(Homes, WhoSoldAllStationsButOneInAnOlderWorldEarnsAgain) {
    World world(store, 1);
    for (const StaticProvinceBean* home : StaticMgr::GetProvinceVec()->m_vec) {
        SCOPED_TRACE(home->name);
        PlayedGame game(world, 1000 + home->id, {}, home->id);
        auto& stations = game.player->my<PlayerStations>().Stations.StationList;
        const auto sellAndReturn = [&] {
            stations.resize(1);
            for (auto& train : game.player->my<PlayerTrains>().List)
                train.ItmeTrain.SrcStationID = stations[0].StationID;
            game.logIn();
        };
        sellAndReturn();
        EXPECT_TRUE(hasTraffic(*game.player));
        EXPECT_EQ(game.ask(CGCloseStationReq{stations.back().StationID}).Res, Error::last_station);
        sellAndReturn();
        EXPECT_FALSE(hasTraffic(*game.player)) << "or he could live on selling what he is given";
    }
}

TEST_F(Homes, EachSuppliesTradeTasksAndAFactoryAndLeadsToABossWithinReach) {
    World world(store, 1);
    for (const StaticProvinceBean* home : StaticMgr::GetProvinceVec()->m_vec) {
        SCOPED_TRACE(home->name);
        Newcomer newcomer(world, *home);
        newcomer.buildInTheZone();
        for (int day = 0; day < 4; ++day) {
            SCOPED_TRACE(day);
            EXPECT_GE(newcomer.doTasks(&CGNaTradeCenterUIRes::Day), 1);
            EXPECT_GE(newcomer.makeFlour(), 5);
            newcomer.sleep();
        }
        EXPECT_GE(newcomer.doTasks(&CGNaTradeCenterUIRes::Week), 1);
        newcomer.beatFirstBoss();
        EXPECT_TRUE(newcomer.getsIntoNewProvince());
    }
}
}  // namespace
