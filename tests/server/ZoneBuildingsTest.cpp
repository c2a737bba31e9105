#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "tests/server/PlayedGame.h"

namespace {

constexpr int kFactory = 11, kWarehouse = 21, kFlowers = 101, kFountain = 103, kSquare = 111;
constexpr int64_t kHour = 3'600'000;

struct ZoneBuildings : testing::Test {
    ZoneBuildings() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        Clock::setManual(static_cast<int64_t>(startOfDay(calendar::kMonday + 364)) + 9 * kHour);
        game.emplace(store);
        game->ask(CGNaOpenReq{});
    }
    ~ZoneBuildings() override { Clock::setReal(); }

    Player& player() { return *game->player; }
    void give(int bagType, int item, int amount) { player().give(bagType, item, amount); }
    CGNaCreateBuildRes build(int building, int x, int y, int mirror = 0) {
        return game->ask(CGNaCreateBuildReq{.DrawingId = building, .X = x, .Y = y, .Mirror = mirror});
    }
    double buildGiven(int building, int x, int y) {
        give(BagType_Na_BuildingDrawing, building, 1);
        give(BagType_Na_GreenCrystal, 0, 1000);
        const auto reply = build(building, x, y);
        EXPECT_EQ(reply.Res, 0);
        return reply.DataId;
    }
    /// Everything that a refusal must leave alone.
    std::string holdings() {
        WireWriter out;
        writeRecord(out, enterZone(player()));
        writeRecord(out, player().my<PlayerProfile>());
        writeFrame(out, game->ask(CGNaCargoInfoReq{}));
        return std::string(out.bytes());
    }
    void refuses(const auto& request, int code) {
        const std::string before = holdings();
        EXPECT_EQ(game->ask(request).Res, code) << request.kName;
        EXPECT_EQ(holdings(), before) << request.kName;
    }

    Store store{""};
    std::optional<PlayedGame> game;
};

TEST_F(ZoneBuildings, TheGuideGivesOnceWhatTheFirstBuildingsNeed) {
    EXPECT_TRUE(game->ask(CGNaOpenReq{}).IsShowGuide);
    game->ask(CGNaGuideCompleteReq{});
    refuses(CGNaGuideCompleteReq{}, 0);
    EXPECT_EQ(game->ask(CGNaBuildDrawingCheckReq{.BuildId = kFactory}).BuildRes, Error::building_missing);
    EXPECT_EQ(build(kWarehouse, 0, 0).Res, 0);
    EXPECT_EQ(game->last<CGNaBuildingDrawingChgNotice>().value().Bid, kWarehouse);
    EXPECT_EQ(build(kFactory, 3, 0).Res, 0);
    EXPECT_EQ(build(kFlowers, 0, 2).Res, 0);

    refuses(CGNaTaskBuildAwardReq{.Bid = kFactory + 1}, Error::conditions);
    const int crystals = player().info().GreenCrystal;
    EXPECT_EQ(game->ask(CGNaTaskBuildAwardReq{.Bid = kFactory}).Res, 0);
    EXPECT_GT(player().info().GreenCrystal, crystals);
    refuses(CGNaTaskBuildAwardReq{.Bid = kFactory}, 1);
    game->ask(CGNaTaskBuildAwardReq{.Bid = kWarehouse});
    EXPECT_EQ(game->last<CGAddItemTrainNotice>().value().ItmeTrain.NaCarriageNum, 1) << "ready for its cargo";

    game->logIn();
    const auto zone = game->ask(CGNaOpenReq{});
    EXPECT_FALSE(zone.IsShowGuide);
    EXPECT_EQ(zone.List.size(), 6u);
}

TEST_F(ZoneBuildings, ARefusalSaysWhyAndCostsNothing) {
    const double warehouse = buildGiven(kWarehouse, 0, 0), flowers = buildGiven(kFlowers, 0, 2);
    for (const int building : {kWarehouse, kFountain, kSquare}) give(BagType_Na_BuildingDrawing, building, 1);
    addCargo(player(), 1, 5);

    refuses(CGNaCreateBuildReq{.DrawingId = kFountain, .X = 23, .Y = 0}, Error::off_plot);
    refuses(CGNaCreateBuildReq{.DrawingId = kFountain, .X = 5, .Y = -1}, Error::off_plot);
    refuses(CGNaCreateBuildReq{.DrawingId = kFountain, .X = 2, .Y = 1}, Error::no_room);
    refuses(CGNaCreateBuildReq{.DrawingId = kWarehouse, .X = 18, .Y = 18}, Error::building_limit);
    refuses(CGNaCreateBuildReq{.DrawingId = kSquare, .X = 18, .Y = 18}, Error::prosperity);
    refuses(CGNaCreateBuildReq{.DrawingId = kFlowers, .X = 18, .Y = 18}, Error::no_drawing);
    refuses(CGNaCreateBuildReq{.DrawingId = 999}, Error::gone);
    refuses(CGNaCreateBuildReq{.DataId = flowers, .X = 18}, Error::gone);  // stands already
    refuses(CGNaMoveBuildReq{.DataId = warehouse, .Bid = kWarehouse, .Mirror = 1}, Error::no_room);
    refuses(CGNaMoveBuildReq{.DataId = warehouse, .Bid = kWarehouse, .Y = 22, .Mirror = 1}, Error::off_plot);
    refuses(CGNaMoveBuildReq{.DataId = warehouse, .Bid = kFlowers, .X = 18}, Error::gone);
    refuses(CGNaRecycleBuildReq{.DataId = warehouse, .Bid = kWarehouse}, Error::warehouse_in_use);
    refuses(CGNaRecycleBuildReq{.DataId = 1, .Bid = NA_BUILDING_ID_TRADE}, Error::building_stays);
    refuses(CGNaBuildUIDelReq{.DataId = flowers}, Error::gone);
    refuses(CGNaBuildingLvUpReq{.Bid = kWarehouse}, Error::items);
    refuses(CGNaBuildingLvUpReq{.Bid = kFlowers}, Error::gone);
    refuses(CGNalandscapeLvUpReq{.Gid = warehouse}, Error::gone);
    refuses(CGNaBuildLvupCheckReq{.BuildId = 999}, Error::gone);
    refuses(CGNaBuildDrawingCheckReq{.BuildId = 999}, Error::gone);
    refuses(CGNaBuildingDrawingSellReq{.Bid = kFountain, .Num = 2}, Error::no_drawing);
    refuses(CGNaBuildingDrawingSellReq{.Bid = kFountain, .Num = -1}, Error::bad_request);
    refuses(CGNaBuildingDesignLottoryReq{.Type = NA_LOTTERY_DESIGN_NORMAL, .Num = -1}, Error::bad_request);
    refuses(CGNaBuildingDesignLottoryReq{.Type = NA_LOTTERY_DESIGN_ACTIVE, .Num = 1}, Error::closed);
    refuses(CGNaResearchLottoryReq{.Type = NA_LOTTERY_DESIGN_NORMAL, .Num = 1}, Error::bad_request);

    EXPECT_EQ(game->ask(CGNaMoveBuildReq{.DataId = warehouse, .Bid = kWarehouse, .X = 1, .Mirror = 1}).Res,
              0);
}

TEST_F(ZoneBuildings, ALevelCostsWhatItsCheckSaid) {
    buildGiven(kWarehouse, 0, 0);
    const auto costs = game->ask(CGNaBuildLvupCheckReq{.BuildId = kWarehouse}).List;
    ASSERT_EQ(costs.size(), 3u);
    give(BagType_Na_BuildingDrawing, kWarehouse, costs[0].Need);
    addCargo(player(), costs[1].Cid, costs[1].Need + 1);
    const int room = buildingEffect(player(), kWarehouse, NaBuildingEff_Landscape_CangKu);

    const auto reply = game->ask(CGNaBuildingLvUpReq{.Bid = kWarehouse});
    ASSERT_EQ(reply.List.size(), 1u);
    EXPECT_EQ(std::pair(reply.List[0].Cid, reply.List[0].Num), std::pair(costs[1].Cid, 1));
    EXPECT_EQ(buildingDrawings(player(), kWarehouse), 0);
    EXPECT_EQ(player().info().GreenCrystal, costs[2].Curr - costs[2].Need);
    EXPECT_GT(buildingEffect(player(), kWarehouse, NaBuildingEff_Landscape_CangKu), room);
}

TEST_F(ZoneBuildings, ALandscapeHelpsWhileItStandsAndKeepsItsLevelInTheBag) {
    const int bare = prosperity(player());
    const double flowers = buildGiven(kFlowers, 0, 0);
    give(BagType_Na_BuildingDrawing, kFlowers, 100);
    for (int level = 1; level < StaticMgr::getStaticNabuildMaxLv(true); ++level) {
        const int before = prosperity(player());
        EXPECT_GT(game->ask(CGNalandscapeLvUpReq{.Gid = flowers}).Prosperity, before);
    }
    refuses(CGNalandscapeLvUpReq{.Gid = flowers}, Error::building_max);
    const int best = prosperity(player());
    const auto help = [&] { return landscapeEffect(player(), 26, NaBuildingEff_Landscape_CangKu); };
    EXPECT_GT(help(), 0);

    EXPECT_EQ(game->ask(CGNaRecycleBuildReq{.DataId = flowers, .Bid = kFlowers}).Prosperity, bare);
    EXPECT_EQ(help(), 0);
    EXPECT_EQ(game->ask(CGNaBuildUIReq{}).List.size(), 1u);
    EXPECT_EQ(game->ask(CGNaCreateBuildReq{.DataId = flowers, .X = 23, .Y = 23}).Prosperity, best);

    game->ask(CGNaRecycleBuildReq{.DataId = flowers, .Bid = kFlowers});
    for (int i = 0; i < StaticMgr::GetNaLandscapeBean(kFlowers)->most; ++i) buildGiven(kFlowers, i, 0);
    refuses(CGNaCreateBuildReq{.DataId = flowers, .X = 23, .Y = 23}, Error::building_limit);
}

TEST_F(ZoneBuildings, DrawsAreCountedByTheDayAndRecorded) {
    constexpr int kNormal = NA_LOTTERY_DESIGN_NORMAL;
    const int most = game->ask(CGNaBuildingDesignUIReq{}).Max;
    refuses(CGNaBuildingDesignLottoryReq{.Type = kNormal, .Num = 1}, Error::green_crystals);
    give(BagType_Na_GreenCrystal, 0, 100'000);
    EXPECT_EQ(game->ask(CGNaBuildingDesignLottoryReq{.Type = kNormal, .Num = most}).Res, 0);
    refuses(CGNaBuildingDesignLottoryReq{.Type = kNormal, .Num = 1}, Error::limit);
    std::map<int, int> recorded, held;
    for (const auto& one : game->ask(CGNaLotteryRecordReq{.Type = NA_RECORD_DESIGN_NORMAL}).List)
        ++recorded[one.Cid];
    for (const auto& one : game->ask(CGNaGetAllBuildingDrawingReq{}).List) held[one.Bid] = one.Num;
    EXPECT_FALSE(held.empty());
    EXPECT_EQ(recorded, held);

    EXPECT_EQ(game->ask(CGNaResearchLottoryReq{.Type = NA_LOTTERY_RESEARCH_2, .Num = 2}).Res, 0);
    EXPECT_EQ(game->last<CGTrainEquipNotice>().value().List.at(0).Eid, 2);
    EXPECT_EQ(game->ask(CGNaResearchLottoryReq{.Type = NA_LOTTERY_RESEARCH_TRAIN_DRAWING, .Num = 1}).Res, 0);
    EXPECT_EQ(game->ask(CGNaBuildUIReq{}).DrawingList.size(), 1u);
    const auto institute = game->ask(CGNaResearchUIReq{});
    EXPECT_EQ(std::pair(institute.Num, institute.DrawNum),
              std::pair(institute.Max - 2, institute.DrawMax - 1));

    game->pass(5 * 24 * kHour);  // Saturday
    const auto office = game->ask(CGNaBuildingDesignUIReq{});
    EXPECT_EQ(std::pair(office.Num, office.InActive), std::pair(most, 1));
    const int crystals = player().info().GreenCrystal;
    EXPECT_EQ(game->ask(CGNaBuildingDesignLottoryReq{.Type = NA_LOTTERY_DESIGN_ACTIVE, .Num = 999}).Res, 0);
    for (const auto& one : game->ask(CGNaGetAllBuildingDrawingReq{}).List)
        game->ask(CGNaBuildingDrawingSellReq{.Bid = one.Bid, .Num = one.Num});
    EXPECT_LT(player().info().GreenCrystal, crystals) << "drawing and selling must not pay";
    EXPECT_FALSE(game->ask(CGNaLotteryRecordReq{.Type = NA_RECORD_DESIGN_NORMAL}).List.empty());
}

TEST_F(ZoneBuildings, EventsBeginAndEndAndTheClientIsTold) {
    std::set<int> kinds, last;
    for (int round = 0; round < 12; ++round) {
        game->pass(4 * kHour);
        std::set<int> stations;
        const CGNaEventNotice notice = game->last<CGNaEventNotice>().value();
        for (const auto& event : notice.List) {
            EXPECT_EQ(event.Eid, zoneEvent(event.Stationid));
            stations.insert(event.Stationid);
            kinds.insert(event.Eid);
        }
        EXPECT_NE(std::exchange(last, stations), stations);
        game->pass(1000);
        EXPECT_FALSE(game->heard.contains(CGNaEventNotice::kId));
    }
    EXPECT_EQ(kinds.size(), 8u);
}

TEST_F(ZoneBuildings, ThePreparedZonesKeepTheRules) {
    PlayedGame full(player().world(), 1002, {"fullzone"});
    for (const auto& one : full.ask(CGNaOpenReq{}).List) {
        const CGNaMoveBuildReq stay{one.DataId, one.Bid, one.Landscape, one.X, one.Y, one.Mirror};
        EXPECT_EQ(full.ask(stay).Res, 0) << one.Bid;
    }
}

}  // namespace
