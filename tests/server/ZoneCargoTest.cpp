#include "server/Depot.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "server/records/SellMatch.h"
#include "tests/server/PlayedGame.h"

namespace {

class Trade : public testing::Test {
 protected:
    static constexpr int kTrain = 0;

    static Store& withTables(Store& store) {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        return store;
    }
    /// A morning, a day before the week's end at the latest, with no event where the test loads.
    void SetUp() override {
        const auto calm = [&] { return !zoneEvent(source) && !zoneEvent(ZiMaoQu_StationID); };
        do pass(startOfDay(today() + 1) - now() + kMinuteMs);
        while (!calm() || calendar::week.dayOf() == 6);
        me.my<PlayerTradeTasks>().Day = today();
    }
    void pass(double ms) { game.pass(static_cast<int64_t>(ms)); }

    int move(int count, int what = 0) {
        return game.ask(CGNaTrainCargoChgReq{kTrain, what ? what : cargo.id, std::abs(count), count > 0}).Res;
    }
    int aboard() { return cargoAboard(*me.train(kTrain), cargo.id); }
    int offered() { return game.ask(CGNaStationCargoReq{source}).List.at(0).Num; }
    int room() { return haulOf(me, *me.train(kTrain)).room(); }
    void buyPermit() { ASSERT_EQ(game.ask(CGNaBuyXkzReq{.Stationid = source}).Res, 0); }
    void travel(int to) {
        ASSERT_EQ(game.ask(CGStartTrainsReq{.TrainID = kTrain, .WayStationIDList = {{to}}}).Res, 0);
        pass(game.train(kTrain).ArriveTm - now() + kSecondMs);
    }
    double piece(int slot) { return me.my<PlayerEquipment>().List.at(static_cast<size_t>(slot - 1)).Gid; }

    Store store{""};
    World world{withTables(store), 1};
    PlayedGame game{world, 1001, {"rich", "zone", "trader"}};
    Player& me = *game.player;
    const int source = game.train(kTrain).SrcStationID;
    const StaticNaCargoBean& cargo =
        *StaticMgr::GetStaticNaCargoBean(StaticMgr::GetStaticNaCargoFreshBean(source)->cargo);
    const CGZoneTradeTaskElement task = me.my<PlayerTradeTasks>().Daily.at(0);
};

TEST_F(Trade, CargoGoesFromAStationIntoItsWarehouse) {
    const int supply = offered(), stock = cargoInStock(me, cargo.id), crystals = me.info().GreenCrystal;
    EXPECT_EQ(move(1), Error::no_permit);
    const int price = game.ask(CGNaXkzInfoReq{source}).List.at(0).Price;
    buyPermit();
    EXPECT_EQ(game.ask(CGNaBuyXkzReq{.Stationid = source}).Res, Error::done_already);
    EXPECT_EQ(me.info().GreenCrystal, crystals - price);

    EXPECT_EQ(move(25), 0);
    EXPECT_EQ(game.last<CGTrainCargoChgNotice>().value().List.at(0).Num, 25);
    EXPECT_EQ(move(-5), 0);
    EXPECT_EQ(offered(), supply - 20);
    travel(ZiMaoQu_StationID);
    EXPECT_EQ(aboard(), 19) << "a run uses up 2%, rounded up";
    EXPECT_EQ(move(-19), 0);
    EXPECT_EQ(game.last<CGTrainCargoChgNotice>().value().List.at(0).Num, 0) << "else the client keeps it";
    EXPECT_EQ(cargoInStock(me, cargo.id), stock + 19);

    pass(kDayMs);
    EXPECT_GE(offered(), game.ask(CGNaStationCargoReq{source}).Max) << "supplied anew";
    EXPECT_EQ(game.ask(CGNaXkzInfoReq{source}).List.at(0).IsBuy, 1);
}

TEST_F(Trade, APermitCostsWhatItsQuestionNamed) {
    const auto priceNow = [&] {
        const auto all = game.ask(CGNaXkzInfoReq{}).List;
        return std::ranges::find(all, source, &CGNaXkzListElement::Stationid)->Price;
    };
    const int named = game.ask(CGNaXkzInfoReq{source}).List.at(0).Price, crystals = me.info().GreenCrystal;
    while (priceNow() == named) pass(kDayMs);
    buyPermit();
    EXPECT_EQ(me.info().GreenCrystal, crystals - named);
}

TEST_F(Trade, WhatIsRefusedMovesNothing) {
    buyPermit();
    ASSERT_EQ(move(10), 0);
    const int supply = offered(), sibling = cargo.id + 3, foreign = (cargo.id + 5) % 36 + 1;
    const struct {
        int count, cargo, error;
    } kCases[] = {{room() - 9, 0, Error::train_full},
                  {INT_MAX, 0, Error::train_full},
                  {-11, 0, Error::items},
                  {0, 0, Error::bad_request},
                  {1, 9999, Error::bad_request},
                  {1, sibling, Error::not_traded_here},
                  {1, foreign, Error::wrong_cargo}};
    for (const auto& [count, what, error] : kCases)
        EXPECT_EQ(move(count, what), error) << count << " of " << what;
    EXPECT_EQ(game.ask(CGDisableTrainReq{.InBagID = kTrain}).Res, Error::cargo_aboard);
    EXPECT_EQ(game.ask(CGPutTrainPlaceReq{.TrainID = kTrain, .Type = 1}).Res, Error::cargo_aboard);
    EXPECT_EQ(aboard(), 10);
    EXPECT_EQ(offered(), supply);

    ASSERT_EQ(game.ask(CGStartTrainsReq{.TrainID = kTrain, .WayStationIDList = {{ZiMaoQu_StationID}}}).Res,
              0);
    EXPECT_EQ(move(-1), Error::train_running);
    EXPECT_EQ(game.ask(CGNaCarriageLvUpReq{kTrain}).Res, Error::train_running);
    pass(game.train(kTrain).ArriveTm - now() + kSecondMs);
    const int size = buildingEffect(me, cargo.warehouse, NaBuildingEff_Landscape_CangKu);
    addCargo(me, cargo.id, size - storedIn(me, cargo.warehouse) - 2);
    EXPECT_EQ(move(-3), Error::warehouse_full);
    EXPECT_EQ(move(-2), 0);
    EXPECT_EQ(game.ask(CGNaCargoRemoveReq{cargo.id, size + 1}).Res, Error::items);
    EXPECT_EQ(game.ask(CGNaCargoRemoveReq{cargo.id, -1}).Res, Error::items);
    EXPECT_EQ(game.ask(CGNaGoodsSellReq{cargo.id, -1}).Res, Error::items);
    EXPECT_EQ(storedIn(me, cargo.warehouse), size);
}

TEST_F(Trade, EventsChangeSupplyAndLoading) {
    const StaticNaCargoFreshBean& seller = *StaticMgr::GetStaticNaCargoFreshBean(source);
    const auto waitFor = [&](int event) {
        for (int rounds = 0; zoneEvent(source) != event && rounds < 20'000; ++rounds)
            Clock::advance(4 * 3'600'000);
        ASSERT_EQ(zoneEvent(source), event);
    };
    buyPermit();
    waitFor(NaEventID_FreshGoods_Add);
    EXPECT_EQ(offered(), seller.amount * 3 / 2);
    waitFor(NaEventID_FreshGoods_Reduce);
    EXPECT_EQ(offered(), seller.amount * 7 / 10);
    ASSERT_EQ(move(1), 0);
    int& taken = me.my<PlayerZoneCargo>().Taken.at(0).Num;
    taken = seller.amount;  // before the event began
    EXPECT_EQ(move(1), Error::items);
    EXPECT_EQ(move(-1), 0);
    EXPECT_EQ(taken, seller.amount - 1) << "what was taken is still missing when the event is over";
    waitFor(NaEventID_Stop);
    EXPECT_EQ(move(1), Error::loading_stopped);
}

TEST_F(Trade, AFactoryMakesWhatItsDayAndTheStockAllow) {
    constexpr int kFactory = 11, kOil = 5, kSoy = 2, kCoal = 8;
    const int output = buildingEffect(me, kFactory, NaBuildingEff_Landscape_Pruduce),
              stock = cargoInStock(me, kSoy);
    const auto produce = [&](int what, int count) {
        return game.ask(CGNaFactoryProduceReq{what, count}).Res;
    };
    EXPECT_EQ(produce(kSoy, 1), Error::bad_request);
    EXPECT_EQ(produce(kOil, INT_MAX), Error::factory_output);
    EXPECT_EQ(produce(kOil, stock / 2 + 1), Error::factory_input);
    EXPECT_EQ(produce(kOil, 10), 0);
    EXPECT_EQ(game.last<CGNaFactoryProduceRes>()->List.size(), 3u);
    EXPECT_EQ(std::tuple(cargoInStock(me, kSoy), cargoInStock(me, kCoal), cargoInStock(me, kOil)),
              std::tuple(stock - 20, stock - 10, stock + 10));
    EXPECT_EQ(produce(kOil, output - 9), Error::factory_output);
    EXPECT_EQ(game.ask(CGNaFactoryInfoReq{kFactory}).Pnum, 10);
    pass(kDayMs);
    EXPECT_EQ(game.ask(CGNaFactoryInfoReq{kFactory}).Pnum, 0);
}

TEST_F(Trade, ATaskIsDeliveredInPartsAndPaidOnce) {
    const int amount = StaticMgr::GetStaticNaTaskBean(task.TaskId)->amount;
    const auto state = [&] { return game.ask(CGNaTradeCenterUIReq{}).Day.at(0); };
    const auto accept = [&](int id, int yes) { return game.ask(CGNaTradeTaskAcceptDropReq{id, yes}).Res; };
    const auto bring = [&](int count) {
        if (game.train(kTrain).SrcStationID != source) travel(source);
        ASSERT_EQ(move(count), 0);
        travel(task.City);
    };
    buyPermit();
    EXPECT_EQ(accept(task.TaskId, 0), Error::gone);
    EXPECT_EQ(accept(task.TaskId, 1), 0);
    bring(5);
    EXPECT_EQ(state().Curr, 4);
    EXPECT_EQ(game.ask(CGNaTradeTaskAwardReq{task.TaskId}).Res, Error::conditions);
    bring(amount);
    EXPECT_EQ(state().State, NA_TASK_Trade_STATE_FINISH);
    EXPECT_EQ(aboard(), 3) << "it takes no more than it needs";

    const int crystals = me.info().GreenCrystal;
    EXPECT_EQ(game.ask(CGNaTradeTaskAwardReq{task.TaskId}).Res, 0);
    EXPECT_EQ(game.ask(CGNaTradeTaskAwardReq{task.TaskId}).Res, Error::done_already);
    EXPECT_EQ(accept(task.TaskId, 0), Error::gone);
    EXPECT_EQ(me.info().GreenCrystal,
              crystals + StaticMgr::GetStaticNaTaskAwardBean(task.TaskId)->greenCrystals);

    const CGNaTradeCenterUIRes centre = game.ask(CGNaTradeCenterUIReq{});
    EXPECT_EQ(centre.DayNum, centre.DayMax - 1);
    for (int i = 1; i < std::ssize(centre.Day); ++i)
        EXPECT_EQ(accept(centre.Day[static_cast<size_t>(i)].TaskId, 1), i < centre.DayMax ? 0 : Error::limit);
}

TEST_F(Trade, AFinishedTaskIsPaidOnceThoughItsDayIsOver) {
    const int crystals = me.info().GreenCrystal,
              award = StaticMgr::GetStaticNaTaskAwardBean(task.TaskId)->greenCrystals;
    me.my<PlayerTradeTasks>().Daily.at(0).State = NA_TASK_Trade_STATE_FINISH;
    pass(kDayMs);
    EXPECT_EQ(game.ask(CGNaTradeTaskAwardReq{task.TaskId}).Res, 0);
    game.ask(CGNaTradeCenterUIReq{});
    EXPECT_EQ(me.info().GreenCrystal, crystals + award);
}

TEST_F(Trade, EquipmentIsOnOneTrainOrInTheBag) {
    const int bare = room();
    const double gid = piece(3);
    EXPECT_EQ(game.ask(CGNaEquipOnTrainReq{gid, kTrain}).Res, 0);
    EXPECT_GT(room(), bare);
    EXPECT_EQ(game.ask(CGNaEquipSellReq{gid}).Res, Error::equipment_fitted);
    EXPECT_EQ(game.ask(CGNaEquipOnTrainReq{gid, kTrain + 1}).Res, Error::equipment_fitted);
    EXPECT_EQ(game.ask(CGNaEquipOnTrainReq{12345, kTrain}).Res, Error::gone);
    const int before = room();
    EXPECT_EQ(game.ask(CGNaEquipLvUpReq{gid}).Lv, 2);
    EXPECT_GT(room(), before);

    buyPermit();
    ASSERT_EQ(move(bare + 1), 0);
    EXPECT_EQ(game.ask(CGNaEquipOffTrainReq{kTrain, 3}).Res, Error::cargo_aboard)
        << "it wouldn't fit any more";
    ASSERT_EQ(move(-bare - 1), 0);
    game.logIn();
    EXPECT_EQ(game.last<CGTrainEquipNotice>().value().List.at(2).Trainid, kTrain);

    ASSERT_EQ(game.ask(CGDisableTrainReq{.InBagID = kTrain}).Res, 0);
    EXPECT_EQ(game.last<CGTrainEquipNotice>().value().List.at(0).Trainid, NetInvalidID);
    const int material = me.info().EquipMaterial;
    EXPECT_EQ(game.ask(CGNaEquipSellReq{gid}).Res, 0);
    EXPECT_EQ(game.ask(CGNaEquipSellReq{gid}).Res, Error::gone);
    EXPECT_GT(me.info().EquipMaterial, material);
}

TEST_F(Trade, AFullSetOfDrawingsBecomesATrain) {
    const int type = game.train(kTrain).TrainTypeID;
    const size_t trains = me.my<PlayerTrains>().List.size();
    EXPECT_EQ(game.ask(CGNaTrainDrawingSellReq{type, 4}).Res, Error::items);
    EXPECT_EQ(game.ask(CGNaTrainDrawingSellReq{type, 1}).Res, 0);
    me.give(BagType_Na_TrainDrawing, type, 4);
    EXPECT_EQ(me.my<PlayerTrains>().List.size(), trains + 1);
    EXPECT_EQ(trainDrawings(me).at(0).Num, 1);
}

TEST_F(Trade, TheMatchRanksAWeekAndPaysOnceAtItsEnd) {
    constexpr int kFirstGoods = 1;
    const int sold = 1'000'000, toSpend = me.peek<PlayerSellMatch>().ToSpend + sold * cargo.score;
    addCargo(me, cargo.id, sold);
    EXPECT_EQ(game.ask(CGNaGoodsSellReq{cargo.id, sold}).Score, sold * cargo.score);
    const int price = StaticMgr::GetStaticNaSellMatchShopKv()->m_map.at(kFirstGoods)->price;
    EXPECT_EQ(game.ask(CGNaSellMatchShopBuyReq{kFirstGoods}).UseScore, toSpend - price);
    EXPECT_EQ(game.ask(CGNaSellMatchShopBuyReq{9999}).Res, Error::not_for_sale);
    pass(kDayMs);
    const CGNaSellMatchInfoRes match = game.ask(CGNaSellMatchInfoReq{});
    EXPECT_EQ(match.Score, sold * cargo.score) << "spending costs no rank";
    EXPECT_EQ(match.List.at(0).Playerid, me.id);
    EXPECT_GT(match.List.size(), 20u) << "the residents";

    const int crystals = me.info().GreenCrystal;
    game.logOut();
    Clock::advance(static_cast<int64_t>(15 * kDayMs));
    game.logIn();
    EXPECT_EQ(me.info().GreenCrystal, crystals + 500);
    EXPECT_EQ(game.ask(CGNaSellMatchInfoReq{}).Score, 0);
    EXPECT_EQ(game.ask(CGNaSellMatchShopInfoReq{}).UseScore, toSpend - price);
    me.my<PlayerSellMatch>().ToSpend = price - 1;
    EXPECT_EQ(game.ask(CGNaSellMatchShopBuyReq{kFirstGoods}).Res, Error::score);
}

}  // namespace
