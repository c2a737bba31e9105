#include <gmock/gmock.h>

#include <random>

#include "server/Depot.h"
#include "server/Journeys.h"
#include "server/Platforms.h"
#include "staticdata/FuncFormulas.h"
#include "tests/server/PlayedGame.h"

namespace {
constexpr int64_t kMorning = 1'700'000'000'000;
constexpr int64_t kHour = 3'600'000;

struct Rails : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    void SetUp() override {
        Clock::setManual(kMorning);
        Func::seedRandom(1);
    }
    void TearDown() override { Clock::setReal(); }

    /// As many goods for one city as the train can take.
    CGStartTrainsReq loaded(PlayedGame& game, int trainId) {
        const int from = game.train(trainId).SrcStationID;
        const auto goods = game.goodsAt(from);
        const TrainStats stats(*game.player, *game.player->train(trainId), 0);
        int places[] = {stats.passengers, stats.cargo};
        CGStartTrainsReq request{.TrainID = trainId, .WayStationIDList = {{goods.at(0).EndStationID}}};
        for (const auto& item : goods) {
            int& left = places[StaticMgr::GetGoods(item.GoodsTypeID)->subType];
            if (item.EndStationID != goods[0].EndStationID || !left) continue;
            --left;
            request.LoadedGoodsIDList.push_back({item.GoodsID});
        }
        return request;
    }

    /// He drives by himself, and has no skill that makes him faster.
    int captainOnTheFirstTrain(PlayedGame& game) {
        EXPECT_EQ(game.ask(CGThirdBuyReq{.Coid = 212, .Num = 1}).Res, 0);
        const int captain = game.player->peek<PlayerCaptains>().List.at(0).ItemElement.InBagID;
        game.player->captain(captain)->ItemCaptain.Slot0 = CaptainSkillIndex_AutoSend;
        EXPECT_EQ(game.ask(CGCapSetWorkReq{.CaptainID = captain, .IsWork = 1}).Res, 0);
        EXPECT_EQ(game.ask(CGAppointCapReq{.CaptainID = captain, .TrainID = 1}).Res, 0);
        return captain;
    }

    Store store{""};
};
}  // namespace

TEST_F(Rails, FirstTripPaysWhatTheFormulasSay) {
    PlayedGame game(store);
    const int from = game.train(1).SrcStationID;
    const auto request = loaded(game, 1);
    const int to = request.WayStationIDList[0].StationID;
    const TrainStats stats(*game.player, *game.player->train(1), 0);
    ASSERT_EQ(request.LoadedGoodsIDList.size(), static_cast<size_t>(stats.passengers + stats.cargo));

    const auto paying = std::ranges::count_if(request.LoadedGoodsIDList, [&](const auto& loaded) {
        const auto& goods = game.player->my<PlayerPlatforms>().List[0].Goods;
        const auto item = std::ranges::find(goods, loaded.GoodsID, &CGGoodsListElement::GoodsID);
        return StaticMgr::GetGoods(item->GoodsTypeID)->resultType != GOODS_RESULT_TYPE_GREEN;
    });

    const BigNum before = game.gold;
    EXPECT_EQ(game.ask(request).Res, 0);
    const auto distance = static_cast<int64_t>(Func::GetStationDistanceByID(from, to));
    const BigNum cost = Func::GetRunCost(distance, stats.weight, stats.speed, 0, 0);
    EXPECT_EQ(game.gold, before - cost);
    EXPECT_EQ(game.ask(request).Res, Error::train_running);  // said again, it counts once

    game.pass(Func::GetFlyTime(distance, stats.speed, 0, 0) - 1000);
    EXPECT_TRUE(game.arrivals.empty());
    game.pass(2000);
    ASSERT_EQ(game.arrivals.size(), 1u);
    EXPECT_EQ(game.arrivals[0].StationIndex, 2);
    const BigNum income =
        Func::GetRunIncome(Func::GetGoodsGold(from, to, 0) * paying, true, 0, 0, stats.comfort);
    EXPECT_EQ(game.gold, before - cost + income);
    EXPECT_GT(income, 1000);
    EXPECT_EQ(game.train(1).SrcStationID, to);
}

/// What a newcomer does in his first hour, with everything that he earns.
TEST_F(Rails, FirstHourBuildsARailway) {
    PlayedGame game(store);
    std::map<int, int> done;  // trips by train
    for (int minute = 0; minute < 60; ++minute) {
        for (const auto& train : std::vector(game.player->my<PlayerTrains>().List)) {
            if (isRunning(train)) continue;
            const int id = train.ItemElement.InBagID;
            const auto goods = game.goodsAt(train.ItmeTrain.SrcStationID);
            if (goods.size() < 6) game.goodsAt(train.ItmeTrain.SrcStationID, REQ_TYPE_FORCE);
            if (game.goodsAt(train.ItmeTrain.SrcStationID).empty()) continue;
            done[id] += game.ask(loaded(game, id)).Res == 0;
        }
        game.pass(60'000);
        for (const auto& quest : std::vector(game.player->my<PlayerQuests>().List)) {
            if (quest.State == QuestState_Processing)
                game.ask(CGMissionCompleteReq{.MissionTypeID = quest.MissionTypeID});
        }
        for (const auto* row : StaticMgr::GetStationVec()->m_vec) {
            if (row->province == 1 && Func::GetBuyStationGold(row->id) * 2 < game.gold.toI64()) {
                game.ask(CGOpenNewStationReq{.StationID = row->id});
            }
        }
        for (int kind = 0; game.token > 60 && kind < 4; ++kind) {
            game.ask(CGTrainUpgradeReq{.TrainID = kind, .UpgradeType = kind});
        }
        // No goods stand in two places.
        std::set<int> seen;
        const auto once = [&](const std::vector<CGGoodsListElement>& goods) {
            for (const auto& item : goods) EXPECT_TRUE(seen.insert(item.GoodsID).second);
        };
        for (const auto& platform : game.player->my<PlayerPlatforms>().List) once(platform.Goods);
        for (const auto& train : game.player->my<PlayerTrains>().List) once(train.ItmeTrain.GoodsList);
    }
    EXPECT_GT(game.arrivals.size(), 25u);
    EXPECT_GT(game.player->my<PlayerStations>().Stations.StationList.size(), 4u);
    EXPECT_THAT(game.player->info().Level, testing::AllOf(testing::Gt(6), testing::Lt(15)));
}

/// The same day, seen at every moment and slept through.
TEST_F(Rails, CaptainWorksWhileThePlayerIsAway) {
    BigNum earned[2];
    for (const bool away : {false, true}) {
        SCOPED_TRACE(away);
        Clock::setManual(kMorning);
        Store own("");
        PlayedGame game(own);
        ASSERT_EQ(game.ask(CGThirdBuyReq{.Coid = 212, .Num = 1}).Res, 0);
        const int captain = game.player->my<PlayerCaptains>().List.at(0).ItemElement.InBagID;
        EXPECT_EQ(game.ask(CGAppointCapReq{.CaptainID = captain, .TrainID = 1}).Res, Error::captain_unpaid);
        EXPECT_EQ(game.ask(CGCapSetWorkReq{.CaptainID = captain, .IsWork = 1}).Res, 0);
        constexpr int kNoTrain = 1;
        EXPECT_EQ(game.ask(CGCapCurTrainDreamReq{.CaptainID = captain}).Res, kNoTrain);
        EXPECT_EQ(game.ask(CGAppointCapReq{.CaptainID = captain, .TrainID = 1}).Res, 0);
        EXPECT_EQ(game.ask(CGCapCurTrainDreamReq{.CaptainID = captain}).Res, 0);
        game.player->captain(captain)->ItemCaptain.Slot0 =
            CaptainSkillIndex_AutoSend;  // no skill makes it faster
        const int home = game.train(1).SrcStationID;
        const int there = game.player->my<PlayerStations>().Stations.StationList[1].StationID;
        --game.player->train(1)->ItmeTrain.TrainPower;
        Clock::advance(static_cast<int64_t>(kChargeMs));
        EXPECT_EQ(game.ask(CGCapSetWPReq{.CaptainID = captain, .List = {{there}}}).Res, 0);
        EXPECT_TRUE(game.heard.contains(CGPowerChangeNotice::kId)) << "or the client may say that it stays";
        game.player->train(1)->ItmeTrain.TrainPower = 0;
        game.pass(0);
        EXPECT_EQ(game.train(1).DestStationID, 0) << "he waits for power, until he may take what is stored";
        EXPECT_EQ(game.ask(CGTrainAutoRechangeReq{.TrainID = 1, .IsAuto = 1}).Res, 0);

        const BigNum before = game.gold;
        game.pass(0);
        EXPECT_EQ(game.train(1).DestStationID, there);
        EXPECT_EQ(game.ask(CGTrainAutoRechangeReq{.TrainID = 1}).Res, 0);
        EXPECT_EQ(game.ask(CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{there}}}).Res,
                  Error::train_running);
        if (away) {
            Clock::advance(23 * kHour);
            game.logIn();
        } else {
            for (int minute = 0; minute < 23 * 60; ++minute) game.pass(60'000);
        }
        game.pass(0);
        earned[away] = game.gold - before;
        EXPECT_THAT(captainRoute(*game.player, captain), testing::ElementsAre(home, there));

        // Nobody pays him: he brings the train in, and waits. Who was away hears of it at the next login.
        if (away) {
            Clock::advance(25 * kHour);
            game.logIn();
        } else {
            game.pass(25 * kHour);
        }
        EXPECT_FALSE(isRunning(*game.player->train(1)));
        EXPECT_TRUE(game.heard.contains(CGCapStopAutoSendNotice::kId));
        const BigNum last = game.gold;
        game.pass(kHour);
        EXPECT_EQ(game.gold, last);
    }
    EXPECT_GT(earned[0], 50'000);
    EXPECT_LT((earned[0] - earned[1]).abs(), earned[0] / 50);
}

/// He waits for power when the player takes the train for a long trip.
TEST_F(Rails, ACaptainGoesOnWhenThePlayersTripEnds) {
    constexpr int kTrips = 30;
    for (const bool away : {false, true}) {
        SCOPED_TRACE(away);
        Clock::setManual(kMorning);
        Store own("");
        PlayedGame game(own);
        const int captain = captainOnTheFirstTrain(game), home = game.train(1).SrcStationID;
        const int there = game.player->peek<PlayerStations>().Stations.StationList[1].StationID;
        game.player->train(1)->ItmeTrain.TrainPower = 0;
        ASSERT_EQ(game.ask(CGCapSetWPReq{.CaptainID = captain, .List = {{there}}}).Res, 0);
        game.pass(0);
        game.player->train(1)->ItmeTrain.TrainPower = 300;
        CGStartTrainsReq far{.TrainID = 1};
        for (int turn = 0; turn < 5; ++turn)
            for (const int stop : {there, home}) far.WayStationIDList.push_back({stop});
        ASSERT_EQ(game.ask(far).Res, 0);

        const BigNum before = game.gold;
        const double trip = (game.train(1).ArriveTm - game.train(1).DepartTm) / 10;
        const auto rest = static_cast<int64_t>(game.train(1).ArriveTm + (kTrips + 0.5) * trip - now());
        if (away) {
            Clock::advance(rest);
            game.logIn();
        } else {
            for (int part = 0; part < 100; ++part) game.pass(rest / 100);
        }
        game.pass(0);
        const TrainStats stats(*game.player, *game.player->train(1), 0);
        EXPECT_EQ(game.gold - before, ownIncome(game.train(1), stats, {home, there}) * kTrips);
    }
}

TEST_F(Rails, TrainsArriveBeforeTheEyesOfAPlayerWhoWasAway) {
    PlayedGame game(store);
    const auto request = loaded(game, 1);
    ASSERT_EQ(game.ask(request).Res, 0);
    Clock::advance(kHour);
    game.logIn();
    EXPECT_NE(game.train(1).DestStationID, 0);
    EXPECT_TRUE(game.arrivals.empty());
    game.pass(0);
    ASSERT_EQ(game.arrivals.size(), 1u);
    EXPECT_GT(game.arrivals[0].Gold, 1000);
    EXPECT_EQ(game.train(1).SrcStationID, request.WayStationIDList[0].StationID);
}

TEST_F(Rails, GoodsChangeTrainsOnTheWay) {
    PlayedGame game(store);
    const auto& stations = game.player->my<PlayerStations>().Stations.StationList;
    const int from = game.train(1).SrcStationID, middle = stations[1].StationID, end = stations[2].StationID;
    ASSERT_EQ(from, stations[0].StationID);
    const auto goods = game.goodsAt(from);
    CGStartTrainsReq request{.TrainID = 1, .WayStationIDList = {{middle}, {end}}};
    std::map<int, int> to;
    for (const auto& item : goods) {
        if (request.LoadedGoodsIDList.size() < 4 && to[item.EndStationID]++ < 2) {
            request.LoadedGoodsIDList.push_back({item.GoodsID});
        }
    }
    ASSERT_EQ(game.ask(request).Res, 0);
    game.pass(kHour);
    ASSERT_EQ(game.arrivals.size(), 2u);
    EXPECT_EQ(game.arrivals[0].StationIndex, 2);
    EXPECT_EQ(game.arrivals[1].StationIndex, 3);
    EXPECT_GT(game.arrivals[0].Gold, 0);
    EXPECT_GT(game.arrivals[1].Gold, 0);

    // Only half way: the rest waits there, as long as it is aboard or the station has room.
    CGStartTrainsReq half{.TrainID = 3, .WayStationIDList = {{middle}}};
    for (const auto& item : game.goodsAt(from)) {
        if (item.EndStationID == end && half.LoadedGoodsIDList.size() < 2)
            half.LoadedGoodsIDList.push_back({item.GoodsID});
    }
    ASSERT_EQ(half.LoadedGoodsIDList.size(), 2u);
    ASSERT_EQ(game.ask(half).Res, 0);
    game.pass(kHour);
    const int kept = half.LoadedGoodsIDList[0].GoodsID;
    const auto there =
        game.ask(CGGoodsListReq{.StationID = middle, .ReqType = REQ_TYPE_FORCE, .UnfreshGoodsList = {{kept}}})
            .GoodsList;
    EXPECT_EQ(std::ranges::count(there, kept, &CGGoodsListElement::GoodsID), 1);
    EXPECT_EQ(
        game.ask(CGStartTrainsReq{.TrainID = 3, .WayStationIDList = {{end}}, .LoadedGoodsIDList = {{kept}}})
            .Res,
        0);

    // The other one finds no room once the station takes no transit.
    const auto waits = [&, other = half.LoadedGoodsIDList[1].GoodsID] {
        return std::ranges::count(game.goodsAt(middle, REQ_TYPE_FORCE), other, &CGGoodsListElement::GoodsID);
    };
    EXPECT_EQ(waits(), 1);
    EXPECT_EQ(game.ask(CGSetStationComeReq{.StationID = middle, .IsOpenCome = 0}).Res, 0);
    EXPECT_EQ(waits(), 0);
}

TEST_F(Rails, RichTripsBringOnlySoMuchExperience) {
    PlayedGame game(store);
    const int level = game.player->level();
    const auto earnMuch = [&] {
        for (auto& run : game.player->my<PlayerRuns>().List)
            for (RunStop& stop : run.Stops) stop.Gold = 1'000'000'000;
        ASSERT_EQ(game.ask(CGDirectArrivalReq{.TrainID = 1}).Res, 0);
    };
    const int home = game.train(1).SrcStationID;
    const int there = game.player->peek<PlayerStations>().Stations.StationList[1].StationID;
    ASSERT_EQ(game.ask(CGStartTrainsReq{1, there, {{there}, {home}, {there}}}).Res, 0);
    earnMuch();
    EXPECT_NEAR(game.exp.toDouble(), Func::CountLevelExp(level + 1).toDouble() / 25, 1)
        << "of all stops together";

    const int captain = captainOnTheFirstTrain(game);
    for (int trip = 0; trip < 60; ++trip) {
        const int next = game.train(1).SrcStationID == home ? there : home;
        ASSERT_EQ(game.ask(CGCapSetWPReq{.CaptainID = captain, .List = {{next}}}).Res, 0);
        game.pass(0);
        earnMuch();
    }
    EXPECT_EQ(game.player->level(), level + 1) << "a captain's trips stay his when they are hurried";
}

/// Or they would pay for ever more of them.
TEST_F(Rails, OnlyADaysFirstPaidRefreshesBringTreasures) {
    PlayedGame game(store);
    game.player->info().Level = 40;
    game.player->addToken(1000);
    const int home = game.train(1).SrcStationID;
    const auto treasuresIn = [&](int refreshes) {
        int64_t found = 0;
        for (; refreshes > 0; --refreshes)
            found += std::ranges::count_if(game.goodsAt(home, REQ_TYPE_FORCE), [](const auto& item) {
                return StaticMgr::GetGoods(item.GoodsTypeID)->resultType != GOODS_RESULT_TYPE_NORMAL;
            });
        return found;
    };
    for (int day = 0; day < 2; ++day, game.pass(ONE_DAY)) {
        EXPECT_GT(treasuresIn(3 + 20), 0);
        EXPECT_EQ(treasuresIn(50), 0);
    }
}

TEST_F(Rails, ATrainKeepsTheRangeThatItNeeds) {
    PlayedGame game(store);
    const int home = game.train(1).SrcStationID;
    std::erase_if(game.player->my<PlayerTrains>().List,
                  [](const auto& train) { return train.ItemElement.InBagID != 1; });
    game.player->train(1)->ItmeTrain.RangeLevel = 9;
    const double range = TrainStats(*game.player, *game.player->train(1), now()).range;
    const auto way = [=](const StaticStationBean* city) {
        const double length = Func::GetStationDistanceByID(home, city->id);
        return length <= range ? length : 0;
    };
    const int farthest = std::ranges::max(StaticMgr::GetStationVec()->m_vec, {}, way)->id;
    game.player->my<PlayerStations>().Stations.StationList = {{.StationID = home}, {.StationID = farthest}};
    const CGTrainLevelDownReq lower{.TrainID = 1, .LevelType = TRAINUPDATE_RANGE};
    while (!game.ask(lower).Res) {
    }
    EXPECT_EQ(game.ask(lower).Res, Error::range_needed);
    EXPECT_TRUE(hasTraffic(*game.player));
}

TEST_F(Rails, RefusesAndChangesNothing) {
    PlayedGame game(store);
    Player& player = *game.player;
    const auto& stations = player.my<PlayerStations>().Stations.StationList;
    const int home = game.train(1).SrcStationID, near = stations[1].StationID;
    const auto goods = game.goodsAt(home);
    player.info().Gold = game.gold = 100;
    player.info().Token = game.token = 0;
    int locked = 0, free = 0;
    for (const auto* row : StaticMgr::GetStationVec()->m_vec) {
        if (row->province != 1) locked = row->id;
        else if (!player.station(row->id)) free = row->id;
    }
    std::vector<CGLoadedGoodsListElement> all;
    for (const auto& item : goods) all.push_back({item.GoodsID});

    const auto refused = [&](const auto& request, int code) {
        SCOPED_TRACE(describe(request));
        const std::string before = game.world();
        EXPECT_EQ(game.ask(request).Res, code);
        EXPECT_TRUE(game.world() == before);
    };
    refused(CGStartTrainsReq{.TrainID = 99, .WayStationIDList = {{near}}}, Error::gone);
    refused(CGStartTrainsReq{.TrainID = 1}, Error::no_route);
    refused(CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{home}}}, Error::no_route);
    refused(CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{free}}}, Error::no_route);
    refused(CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{near}}, .LoadedGoodsIDList = {{-5}}},
            Error::goods_gone);
    refused(
        CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{near}}, .LoadedGoodsIDList = {all[0], all[0]}},
        Error::goods_gone);
    refused(CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{near}}, .LoadedGoodsIDList = all},
            Error::no_such_seat);
    refused(CGDirectArrivalReq{.TrainID = 1}, Error::not_now);
    refused(CGOpenNewStationReq{.StationID = home}, Error::station_owned);
    refused(CGOpenNewStationReq{.StationID = -1}, Error::gone);
    refused(CGOpenNewStationReq{.StationID = locked}, Error::station_locked);
    refused(CGOpenNewStationReq{.StationID = free}, Error::gold);
    refused(CGOpenNewStationReq{.StationID = free, .ReqType = 1}, Error::tokens);
    refused(CGStationUpgradeReq{.StationID = home}, Error::gold);
    refused(CGStationUpgradeReq{.StationID = free}, Error::gone);
    refused(CGCloseStationReq{.StationID = home}, Error::station_has_trains);
    refused(CGPostADReq{.StationID = home}, Error::tokens);
    refused(CGTrainUpgradeReq{.TrainID = 1}, Error::tokens);
    refused(CGTrainUpgradeReq{.TrainID = 1, .UpgradeType = 9}, Error::gone);
    refused(CGTrainRenameReq{.TrainID = 1}, 2);
    refused(CGTrainRenameReq{.TrainID = 1, .NewName = "x" + std::string(40'000, '\x80')}, 2);
    refused(CGEnableTrainReq{.StationID = home, .InBagID = 1}, Error::done_already);
    refused(CGBuyTrainReq{.TrainTypeID = 1, .StationID = home, .Num = 1}, Error::tokens);
    refused(CGBuyTrainReq{.TrainTypeID = 1, .StationID = home, .Num = -1}, Error::bad_request);
    refused(CGBuyTrainReq{.TrainTypeID = 1, .StationID = home, .Num = 50}, 5);
    refused(CGBuyTrainReq{.TrainTypeID = 60, .StationID = home, .Num = 1}, Error::not_for_sale);
    refused(CGBuyPartReq{.PartTypeID = 11, .Num = 2'000'000'000}, Error::bad_request);
    refused(CGTrainInstallReq{.TrainTypeID = 1, .Num = 1}, Error::part_missing);
    refused(CGSalePartReq{.PartInBagID = 0, .Num = 1}, Error::gone);
    refused(CGThirdBuyReq{.Coid = 138, .Num = 1}, Error::not_for_sale);  // gems for gems
    refused(CGThirdBuyReq{.Coid = 104, .Num = 99}, Error::gems);
    refused(CGThirdBuyReq{.Coid = 104, .Num = -1}, Error::bad_request);
    refused(CGAppointCapReq{.CaptainID = 0, .TrainID = 1}, Error::gone);
    refused(CGGarageUpgradeReq{}, Error::gold);
    refused(CGTrainToMaterialReq{.TrainID = 1}, Error::gone);  // in service
    refused(CGMaterialToTrainReq{.TrainTypeID = 1, .StationID = home}, Error::material);
    refused(CGSellMaterialReq{.TrainTypeID = 1, .Num = -1}, Error::items);
    refused(CGTrainGroupComposeReq{.TrainID0 = 1, .TrainID1 = 1, .IsTrain = 1}, Error::group_train);
    refused(CGTrainGroupComposeReq{.TrainID0 = 1}, Error::material);
    refused(CGAddCarriageReq{.TrainID0 = 1}, Error::material);
    refused(CGTrainJinHuaLvUpReq{.TrainID = 1}, Error::evolution_max);
    refused(CGTrainChaoZaiLvUpReq{.TrainID = 1}, Error::overload_kind);
    refused(CGAchieveLvUpReq{.TrainTypeId = 10}, Error::material);
    refused(CGAchieveLvUpReq{.TrainTypeId = 9999}, Error::gone);
    refused(CGMissionCompleteReq{.MissionTypeID = 1}, Error::conditions);
    refused(CGMissionCompleteReq{.MissionTypeID = 999}, Error::gone);
    refused(CGSetWaitOpenProvinceReq{.PorvinceID = 2}, Error::not_now);
    refused(CGSetSaveWpReq{.List = {{home}, {free}}}, Error::no_route);
    refused(CGSetSaveWpReq{.List = std::vector<CGWayStationListElement>(20'000, {home})}, Error::no_route);
    refused(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_NEW, .OptData = 1e18}, Error::not_for_sale);

    ASSERT_EQ(game.ask(CGStartTrainsReq{.TrainID = 1, .WayStationIDList = {{near}}}).Res, 0);
    refused(CGTrainGroupComposeReq{.TrainID0 = 1}, Error::train_running);
    refused(CGAddCarriageReq{.TrainID0 = 1}, Error::train_running);
    ASSERT_EQ(game.ask(CGDirectArrivalReq{.TrainID = 1}).Res, 0);

    // A captain at work in the only place, no room for another train, and builders in the station
    player.give(BagType_Capt, 1, 2);
    player.info().CapMaxNum = 1;
    player.info().TrainMaxNum = 3;
    player.info().Gold = game.gold = 1'000'000'000;
    player.info().Token = game.token = 100'000;
    const int driver = player.my<PlayerCaptains>().List.at(0).ItemElement.InBagID, second = driver + 1;
    ASSERT_EQ(game.ask(CGCapSetWorkReq{driver, 1}).Res, 0);
    ASSERT_EQ(game.ask(CGAppointCapReq{driver, 2}).Res, 0);
    ASSERT_EQ(game.ask(CGDisableTrainReq{.InBagID = 3}).Res, 0);
    ASSERT_EQ(game.ask(CGStationUpgradeReq{home}).Res, 0);
    refused(CGCapRandomSkillReq{driver, 0, player.captain(driver)->ItemCaptain.Slot0}, Error::done_already);
    refused(CGCapSetWorkReq{second, 1}, Error::captain_slots);
    refused(CGCapSoldReq{driver}, Error::captain_busy);
    refused(CGDisableTrainReq{.InBagID = 2}, Error::captain_busy);
    refused(CGEnableTrainReq{.StationID = home, .InBagID = 3}, Error::garage_full);
    refused(CGStationUpgradeReq{home}, Error::station_busy);
    CGItemListElementTrain& stored = player.train(3)->ItmeTrain;  // like the first, but longer
    stored.TrainTypeID = game.train(1).TrainTypeID;
    stored.CarriageNum = StaticMgr::GetTrain(stored.TrainTypeID)->mostCarriages;
    refused(CGTrainGroupComposeReq{.TrainID0 = 1, .TrainID1 = 3, .IsTrain = 1}, Error::group_train);
    refused(CGAddCarriageReq{.TrainID0 = 1, .TrainID1 = 3, .IsTrain = 1}, Error::carriages_sum);

    ASSERT_EQ(game.ask(CGSetSecurePassReq{.OldPass = 20000, .NewPass = 1234}).Res, 0);
    refused(CGSetSecurePassReq{.OldPass = 20000, .NewPass = 1}, Error::pass_wrong);
    refused(CGDisableTrainReq{.InBagID = 1, .KeyCode = 1}, Error::pass_wrong);
    EXPECT_EQ(game.ask(CGDisableTrainReq{.InBagID = 1, .KeyCode = 1234}).Res, 0);
    EXPECT_NE(game.ask(CGTrainLevelDownReq{.TrainID = 1, .LevelType = 1}).Res, Error::pass_wrong);

    game.player->world().record<Accounts>().List = {{"somebody", game.player->id}};
    const auto account = [&] { return game.player->world().record<Accounts>().List[0].UserID; };
    EXPECT_NE(game.ask(CGDropAccountWaitReq{.KeyCode = 1}).Res, 0);
    EXPECT_EQ(account(), "somebody");
    EXPECT_EQ(game.ask(CGDropAccountWaitReq{.KeyCode = 1234}).Res, 0);
    EXPECT_EQ(account(), "");
}

/// Anything that a client could say, to a player who has a little of everything.
TEST_F(Rails, NoRefusalChangesAnything) {
    PlayedGame game(store);
    CGPlayerInfoNotice& me = game.player->info();
    me.Gold = game.gold = 10'000'000;
    me.Token = game.token = 300'000;
    me.Rmb = me.Crystal = 5000;
    me.TrainMaxNum = 6;  // more trains go to the garage
    std::mt19937 random(1);
    int refusals = 0;
    for (int round = 0; round < 40'000 && !HasFailure(); ++round) {
        if (round % 1000 == 0) {
            for (const auto& [bag, item] : {std::pair(BagType_Capt, 1),
                                            {BagType_Capt, 2},
                                            {BagType_Train, 1},
                                            {BagType_Train, 5},
                                            {BagType_Train, 10},
                                            {BagType_Train, 10},
                                            {BagType_Part, 11},
                                            {BagType_Part, 12}}) {
                game.player->give(bag, item, 2);
            }
        }
        if (round % 20 == 0) game.pass(static_cast<int64_t>(random() % 600'000));
        const auto all = allMessages(Protocol::Game);
        const MessageInfo& request = all[random() % all.size()];
        if (!std::string_view(request.name).ends_with("Req") || request.id == CGSetSecurePassReq::kId)
            continue;
        std::string body;
        for (size_t words = random() % 10; words > 0; --words) {
            const auto value = static_cast<int16_t>(random() % 30 ? random() % 13 : random());
            body += {static_cast<char>(value >> 8), static_cast<char>(value)};
        }
        const std::string before = game.world();
        if (!game.say(request.id, body) || !request.reply || !game.heard.contains(request.reply)) continue;
        const std::string reply =
            messageInfo(Protocol::Game, request.reply)->describe(WireReader(game.heard[request.reply]));
        const size_t result = reply.find(" Res=");
        if (result == std::string::npos || reply[result + 5] == '0') continue;
        ++refusals;
        EXPECT_TRUE(game.world() == before) << request.describe(WireReader(body)) << "\n" << reply;
    }
    EXPECT_GT(refusals, 1000);
}

TEST_F(Rails, BeatenBossOpensHisProvince) {
    PlayedGame game(store);
    Player& player = *game.player;
    constexpr int kBossQuest = 33;
    player.my<PlayerQuests>().List.push_back({.MissionTypeID = kBossQuest, .State = QuestState_Processing});
    const int neighbour = StaticMgr::GetProvinceNear(1)->neighbours[0];
    const int target = StaticMgr::GetProvinceVec()->m_map.at(neighbour)->stations[0];
    EXPECT_EQ(game.ask(CGSetWaitOpenProvinceReq{.PorvinceID = 29}).Res, Error::conditions);
    EXPECT_EQ(game.ask(CGSetWaitOpenProvinceReq{.PorvinceID = neighbour}).Res, 0);
    EXPECT_EQ(game.ask(CGSetWaitOpenProvinceReq{.PorvinceID = neighbour}).Res, Error::not_now);
    EXPECT_EQ(game.ask(CGOpenNewStationReq{.StationID = target}).Res, Error::station_locked);
    player.my<PlayerQuests>().List.back().Progress = 29'000;
    ASSERT_EQ(game.ask(loaded(game, 1)).Res, 0);
    game.pass(kHour);
    EXPECT_EQ(game.ask(CGMissionCompleteReq{.MissionTypeID = kBossQuest}).Res, 0);
    EXPECT_TRUE(game.heard.contains(CGProvinceOpenListNotice::kId));
    EXPECT_TRUE(game.heard.contains(CGAwardGettedNotice::kId));
    EXPECT_EQ(game.ask(CGMissionCompleteReq{.MissionTypeID = kBossQuest}).Res, Error::done_already);
    EXPECT_EQ(game.ask(CGOpenNewStationReq{.StationID = target}).Res, 0);
}

TEST_F(Rails, WhoIsThroughWithTheMainLineGetsItsNewQuests) {
    PlayedGame game(store);
    constexpr int kInside = 31, kLast = 46;
    auto& quests = game.player->my<PlayerQuests>().List;
    quests.clear();
    for (int id = 1; id; id = StaticMgr::GetQuest(id)->next)
        if (id != kInside && id != kLast)
            quests.push_back({.MissionTypeID = id, .State = QuestState_Complete});
    const auto isCurrent = [](const CGMissionListElement& quest) {
        return quest.State == QuestState_Processing &&
               StaticMgr::GetQuest(quest.MissionTypeID)->type == QuestType_Normal;
    };
    for (const int id : {kLast, kInside}) {
        for (int logins = 0; logins < 2; ++logins) game.logIn();
        ASSERT_EQ(std::ranges::count_if(quests, isCurrent), 1);
        const auto current = std::ranges::find_if(quests, isCurrent);
        EXPECT_EQ(current->MissionTypeID, id);
        current->Progress = BigNum(StaticMgr::GetQuest(id)->amount);
        EXPECT_EQ(game.ask(CGMissionCompleteReq{.MissionTypeID = id}).Res, 0);
    }
    EXPECT_EQ(std::ranges::count_if(quests, isCurrent), 0);
}

TEST_F(Rails, OnlyTheDismissedCaptainGoes) {
    PlayedGame game(store);
    game.player->info().Rmb = 1'000'000;
    for (int i = 0; i < 3; ++i) ASSERT_EQ(game.ask(CGThirdBuyReq{.Coid = 212, .Num = 1}).Res, 0);
    const auto& captains = game.player->my<PlayerCaptains>().List;
    const size_t before = captains.size();
    const int dismissed = captains.at(1).ItemElement.InBagID;
    EXPECT_EQ(game.ask(CGCapSoldReq{.CapID = dismissed}).Res, 0);
    EXPECT_EQ(captains.size(), before - 1);
    EXPECT_FALSE(game.player->captain(dismissed));
}

TEST_F(Rails, AdvertsBringMoreOrOneCity) {
    PlayedGame game(store);
    const int home = game.train(1).SrcStationID;
    const auto before = game.goodsAt(home);
    const size_t usual = before.size(), more = usual * 3 / 2;
    ASSERT_EQ(game.ask(CGPostADReq{.StationID = home}).Res, 0);
    EXPECT_TRUE(game.heard.contains(CGEventNotice::kId));
    // They come at once, and nobody leaves.
    const auto after = game.goodsAt(home);
    EXPECT_EQ(after.size(), more);
    EXPECT_EQ(after[usual - 1].GoodsID, before.back().GoodsID);
    EXPECT_EQ(game.ask(CGPostADReq{.StationID = home}).Res, Error::advert_running);
    // They come with the next half hour, too, also for whoever looks when it is over.
    game.pass(kHour * 2 / 3);
    EXPECT_EQ(game.goodsAt(home).size(), more);
    game.pass(kHour / 2);
    EXPECT_EQ(game.goodsAt(home).size(), usual);

    ASSERT_EQ(game.ask(CGPostDirectADReq{.StationID = home}).Res, 0);
    EXPECT_EQ(game.goodsAt(home).size(), more);
    const auto goods = game.goodsAt(home, REQ_TYPE_FORCE);
    EXPECT_EQ(goods.size(), more);
    EXPECT_EQ(std::ranges::count(goods, goods[0].EndStationID, &CGGoodsListElement::EndStationID),
              static_cast<int>(more));
    ASSERT_EQ(game.ask(CGPostADReq{.StationID = home}).Res, 0);  // beside the other
    EXPECT_EQ(game.goodsAt(home, REQ_TYPE_FORCE).size(), usual + 2 * (usual / 2));
    // The free ones are used up with the third.
    EXPECT_EQ(game.ask(CGGoodsRefreshTimesReq{.Stationid = home}).Times, 1);
    game.goodsAt(home, REQ_TYPE_FORCE);
    const int tokens = game.token;
    game.goodsAt(home, REQ_TYPE_FORCE);
    EXPECT_EQ(game.token, tokens - 2);
    game.pass(kHour);
    EXPECT_GE(game.goodsAt(home)[0].GoodsID, goods.back().GoodsID);
}

TEST_F(Rails, GettingThereAtOnceIsFreeForBeginners) {
    PlayedGame game(store);
    for (const int level : {40, 41}) {
        game.player->info().Level = level;
        ASSERT_EQ(game.ask(loaded(game, 1)).Res, 0);
        const int tokens = game.token;
        EXPECT_EQ(game.ask(CGDirectArrivalReq{.TrainID = 1}).Res, 0);
        EXPECT_EQ(game.arrivals.size(), level == 40 ? 1u : 2u);
        EXPECT_EQ(game.token < tokens, level == 41);
        EXPECT_EQ(game.ask(CGDirectArrivalReq{.TrainID = 1}).Res, Error::not_now);
    }
}

TEST_F(Rails, SignInGoesRoundByRound) {
    PlayedGame game(store);
    const auto ask = [&](int type) {
        game.say(CGSevenDaysGetAwardReq{.Type = type});
        CGSevenDaysNotice state;
        readBody(WireReader(game.heard[CGSevenDaysNotice::kId]), state);
        return std::tuple(state.Round, state.CurDay, state.SignNum, state.NotSignNum);
    };
    EXPECT_EQ(ask(0), std::tuple(1, 1, 1, 0));
    EXPECT_TRUE(game.heard.contains(CGAwardGettedNotice::kId));
    EXPECT_EQ(ask(0), std::tuple(1, 1, 1, 0));  // once a day
    EXPECT_EQ(ask(1), std::tuple(1, 1, 1, 0));  // nothing was missed
    game.pass(2 * ONE_DAY);
    EXPECT_EQ(ask(1), std::tuple(1, 3, 2, 0));
    EXPECT_EQ(game.player->info().Rmb, 100 - 28);
    EXPECT_EQ(ask(0), std::tuple(1, 3, 3, 0));
    game.pass(5 * ONE_DAY);
    EXPECT_EQ(ask(0), std::tuple(2, 1, 1, 0));
}

TEST_F(Rails, ADaysAwardsAreGivenOnce) {
    PlayedGame game(store);
    game.player->info().Rmb = 1000;
    for (const int card : {250, 251}) ASSERT_EQ(game.ask(CGThirdBuyReq{.Coid = card, .Num = 1}).Res, 0);
    for (int day = 0; day < 2; ++day, game.pass(ONE_DAY)) {
        EXPECT_EQ(game.ask(CGDailyFinalRewardReq{}).Res, Error::conditions);
        for (CGMissionListElement& quest : game.player->my<PlayerQuests>().List)
            if (StaticMgr::GetQuest(quest.MissionTypeID)->type == QuestType_Daily)
                quest.State = QuestState_Complete;
        for (const bool first : {true, false}) {
            EXPECT_EQ(game.ask(CGDailyFinalRewardReq{}).Res, first ? 0 : Error::done_already);
            for (const int card : {0, 1}) {
                game.say(CGGetMonthCardAwardReq{.Type = card});
                EXPECT_EQ(game.heard.contains(CGAwardGettedNotice::kId), first) << card;
            }
        }
    }
}

TEST_F(Rails, ZoneCarriagesHaveTheirNeeds) {
    constexpr int kPuller = 25;
    PlayedGame game(store);
    const auto ask = [&] { return game.ask(CGNaCarriageLvUpReq{.TrainID = 1}).Res; };
    EXPECT_EQ(ask(), Error::zone_carriages);  // not with such a train
    game.player->train(1)->ItmeTrain.TrainTypeID = kPuller;
    EXPECT_EQ(ask(), Error::conditions);
    game.player->train(1)->ItmeTrain.CarriageNum = 3;
    game.player->my<PlayerAchievements>().List.push_back({.TrainTypeId = kPuller, .Lv = 6});
    EXPECT_EQ(ask(), Error::green_crystals);
    game.player->info().GreenCrystal = 100;
    EXPECT_EQ(ask(), 0);
    EXPECT_EQ(game.player->info().GreenCrystal, 100 - StaticMgr::GetNaCarriageLvupBean(1)->greenCrystals);
    EXPECT_EQ(game.player->train(1)->ItmeTrain.NaCarriageNum, 1);
    EXPECT_EQ(ask(), Error::green_crystals);
}

/// A train that isn't needed makes the others stronger.
TEST_F(Rails, MaterialProvesAnAchievement) {
    PlayedGame game(store);
    constexpr int kType = 10;  // two of the first trains
    EXPECT_EQ(game.ask(CGTrainToMaterialReq{.TrainID = 2}).Res, Error::gone);
    ASSERT_EQ(game.ask(CGDisableTrainReq{.InBagID = 2}).Res, 0);
    const int tokens = game.token;
    ASSERT_EQ(game.ask(CGEnableTrainReq{.StationID = game.train(1).SrcStationID, .InBagID = 2}).Res, 0);
    EXPECT_EQ(game.token, tokens - Func::GetTrainPartToken(kType));
    ASSERT_EQ(game.ask(CGDisableTrainReq{.InBagID = 2}).Res, 0);
    ASSERT_EQ(game.ask(CGTrainToMaterialReq{.TrainID = 2}).Res, 0);
    EXPECT_TRUE(game.heard.contains(CGTrainMaterialNotice::kId));
    EXPECT_FALSE(game.player->train(2));

    const auto speed = [&] { return TrainStats(*game.player, *game.player->train(1), 0).speed; };
    const int64_t before = speed();
    const CGAchieveLvUpRes gained = game.ask(CGAchieveLvUpReq{.TrainTypeId = kType});
    ASSERT_EQ(gained.Res, 0);
    EXPECT_GT(gained.Value, 0);
    EXPECT_EQ(speed(), before + gained.Value);
    EXPECT_EQ(game.ask(CGAchieveGetLvReq{.TrainTypeId = kType}).Lv, 1);
    EXPECT_EQ(game.ask(CGAchieveLvUpReq{.TrainTypeId = kType}).Res,
              Error::conditions);  // it takes coupled trains
}

TEST_F(Rails, AnAchievementLowersThePriceOfLevelsByWhatItSays) {
    PlayedGame game(store);
    constexpr int kType = 11;
    const StaticAchieveStep& last = StaticMgr::GetAchieveKv()->m_map.at(kType)->steps[5];
    ASSERT_EQ(last.effect, Func::kLvUpToken);
    const int level = last.subject % 1000;
    auto& train = game.player->train(1)->ItmeTrain;
    train.TrainTypeID = kType, train.GroupNum = train.CarriageNum = 10, train.JinHuaLv = 100;
    train.SpeedLevel = level;
    game.player->my<PlayerAchievements>().List = {{.TrainTypeId = kType, .Lv = 5}};
    addMaterial(*game.player, kType, 100);
    ASSERT_EQ(game.ask(CGAchieveLvUpReq{.TrainTypeId = kType}).Res, 0);
    const int cost = Func::GetTrainLvUpCost(level, game.player->halfPrice());
    game.player->info().Token = game.token = cost;
    ASSERT_EQ(game.ask(CGTrainUpgradeReq{.TrainID = 1, .UpgradeType = TRAINUPDATE_SPEED}).Res, 0);
    EXPECT_EQ(game.token, std::max(cost * last.value / 100, 1));
}
