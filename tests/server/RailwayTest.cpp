#include <gmock/gmock.h>

#include "server/Depot.h"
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
            int& left = places[StaticMgr::GetGoods(item.GoodsTypeID)->i(4)];
            if (item.EndStationID != goods[0].EndStationID || !left) continue;
            --left;
            request.LoadedGoodsIDList.push_back({item.GoodsID});
        }
        return request;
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
        return StaticMgr::GetGoods(item->GoodsTypeID)->i(5) != GOODS_RESULT_TYPE_GREEN;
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
    const BigNum income = Func::GetRunIncome(Func::GetGoodsGold(from, to, 0) * paying, true, 0, 0, stats.comfort);
    EXPECT_EQ(game.gold, before - cost + income);
    EXPECT_GT(income, 1000);
    EXPECT_EQ(game.train(1).SrcStationID, to);
}
