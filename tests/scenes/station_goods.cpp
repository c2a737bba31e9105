// Those who wait on the platform: what they do by themselves, and what a finger does to them.
#include <gmock/gmock.h>

#include "engine/Script.h"
#include "scenes/SceneStation.h"
#include "tests/scenes/TrainStage.h"
#include "widgets/Ui.h"

namespace {

class StationTest : public TrainStage {
 protected:
    static int typeOf(int subType) {
        for (const auto* type : StaticMgr::GetGoodsVec()->m_vec)
            if (type->subType == subType) return type->id;
        return 0;
    }
    static GoodsData goods(int id, int subType) {
        return {{.GoodsID = id, .GoodsTypeID = typeOf(subType), .BeginStationID = kHere, .EndStationID = 1},
                {GoodsPlace::Station, kHere}};
    }
    void arrive(int count) {
        CGGoodsListRes list;
        for (int i = 0; i < count; ++i)
            list.GoodsList.push_back(goods(100 + i, GOODS_SUB_TYPE_PASSENGERS).goods);
        edit(hub.railway).SetGoodsDataList(kHere, list);
    }
    SceneStation* station() {
        auto* station = make<SceneStation>();
        director::scene()->add(station);
        station->ShowStation();
        pass(0.1f);
        return station;
    }
    size_t aboard() const { return hub.railway.GetVecLoadGoods(kTrain).size(); }
    void unload() {
        for (const int id : std::vector(hub.railway.GetVecLoadGoods(kTrain))) hub.UnloadGoods(id);
        pass(1.5f);
    }

    static constexpr Vec2 kFirst{244, 150}, kSecond{322, 150};  // of the row, behind its board
};

TEST_F(StationTest, PassengersStrollAndComeBack) {
    auto* figure = make<SceneStationGoods>();
    director::scene()->add(figure);
    figure->SetData(goods(1, GOODS_SUB_TYPE_PASSENGERS));
    figure->moveTo(300, false);
    int strolls = 0;
    float furthest = 0;
    for (int i = 0; i < 200 * 20; ++i) {
        const GoodsAct before = figure->act();
        pass(0.05f);
        furthest = std::max(furthest, std::abs(figure->position().x - 300));
        if (before == ACT_WALK && figure->act() == ACT_STAND) {
            ++strolls;
            EXPECT_FLOAT_EQ(figure->position().x, 300);
        }
    }
    EXPECT_GE(strolls, 2);
    EXPECT_NEAR(furthest, 10, 0.01);

    figure->moveTo(200, true);
    pass(0.1f);
    EXPECT_EQ(figure->act(), ACT_WALK);
    pass(0.9f);
    EXPECT_EQ(figure->act(), ACT_STAND);
    EXPECT_FLOAT_EQ(figure->position().x, 200);
}

TEST_F(StationTest, CargoStaysWhateverItIsTold) {
    auto* box = make<SceneStationGoods>();
    director::scene()->add(box);
    box->SetData(goods(1, GOODS_SUB_TYPE_CARGO));
    box->SetAct(ACT_WALK);
    EXPECT_EQ(box->act(), ACT_STAY);
    pass(60);
    EXPECT_EQ(box->act(), ACT_STAY);
}

TEST_F(StationTest, ATapLoadsOneAndAnotherTakesHimOffAgain) {
    arrive(3);
    station();
    tap(kFirst);
    EXPECT_EQ(aboard(), 1u);
    pass(1);  // the others have closed up
    tap(kFirst);
    EXPECT_EQ(aboard(), 2u);
    pass(1);
    const Vec2 seat = PosMgr::SharedPosMgr().GetStopTrainPos(1)->passenger.at(0);
    tap({500 + seat.x, 179 - seat.y + 30});
    EXPECT_EQ(aboard(), 1u);
}

TEST_F(StationTest, WhoFindsNoPlaceHearsWhy) {
    auto* notices = make<HeadUpDisplay>();
    director::scene()->add(notices);
    ui::attach(nullptr, notices);
    addTrain(kTrain + 1, 7);  // for cargo alone
    edit(hub.railway).SwitchTrain(kTrain + 1);
    arrive(1);
    station();
    tap(kFirst);
    pass(0.5f);
    EXPECT_THAT(script::tree(), testing::HasSubstr("没有座位"));

    edit(hub.railway)
        .setCaptain({.InBagID = 1},
                    {.CaptainTypeID = 1, .Dream = 7, .Workdt = 1e15, .IsWork = 1, .TrainID = kTrain + 1});
    edit(hub.railway).getCaptainDataByCapID(1)->wayStations = {1, 2};
    pass(5);  // the first notice goes by
    tap(kFirst);
    pass(0.5f);
    EXPECT_THAT(script::tree(), testing::HasSubstr("司机正在照看"));
}

TEST_F(StationTest, WhoIsStillOnHisWayToTheFingerGetsInToo) {
    arrive(3);
    station();
    for (const size_t loaded : {1u, 2u, 3u}) {
        tap(kFirst);
        EXPECT_EQ(aboard(), loaded);
        pass(0.2f);
    }
}

TEST_F(StationTest, WhoChangesTrainsIsInTransitAlsoOnTheWay) {
    constexpr int kHome = 1, kNext = 2;
    Railway& railway = edit(hub.railway);
    CGGoodsListRes waiting{.GoodsList = {goods(100, GOODS_SUB_TYPE_PASSENGERS).goods}};
    waiting.GoodsList[0].BeginStationID = kHome;
    railway.SetGoodsDataList(kHere, waiting);
    EXPECT_TRUE(railway.isTransit(*railway.goods().find(100)));
    ASSERT_EQ(railway.LoadGoods(100), 1);
    railway.ResStartTrain(kTrain, {kHere, kNext});
    EXPECT_TRUE(railway.isTransit(*railway.goods().find(100)));
}

TEST_F(StationTest, ADragIsNoTap) {
    arrive(20);
    station();
    director::touchBegan(0, kFirst);
    director::touchMoved(0, kFirst - Vec2{25, 0});
    director::touchEnded(0, kFirst - Vec2{25, 0});
    EXPECT_EQ(aboard(), 0u);
}

TEST_F(StationTest, AHeldFingerLoadsThemAllOnce) {
    arrive(3);
    station();
    director::touchBegan(0, kSecond);
    pass(1.2f);
    EXPECT_EQ(aboard(), 3u);
    director::touchEnded(0, kSecond);
    pass(1);
    EXPECT_EQ(aboard(), 3u);
}

TEST_F(StationTest, EachThumbLoadsOneWhicheverLiftsFirst) {
    arrive(5);
    station();
    for (const float press : {0.09f, 0.02f}) {
        fingers({{0.01f, kFirst, 0.09f, 1}, {0.04f, kSecond, press, 2}}, {0.03f});
        pass(1.5f);
        EXPECT_EQ(aboard(), 2u) << press;
        unload();
    }
}

TEST_F(StationTest, OnlyAFingerThatReallyLiesThereForASecondLoadsThemAll) {
    for (const auto& [frames, press, loaded] :
         {std::tuple(std::vector{1.f, 0.03f}, 0.09f, 1u), {{0.25f}, 0.9f, 1u}, {{0.25f}, 1.6f, 3u}}) {
        arrive(0);
        arrive(3);
        Node* view = station();
        fingers({{0.96f, kFirst, press}}, frames);
        EXPECT_EQ(aboard(), loaded) << press;
        view->removeFromParent();
        unload();
    }
}

TEST_F(StationTest, ExperiencedPlayersOpenABoardFirst) {
    edit(hub.info).Level = 10;
    arrive(3);
    station();
    constexpr Vec2 board{166, 150};
    for (const size_t loaded : {0u, 1u, 1u}) {
        tap(kFirst);
        pass(1);
        EXPECT_EQ(aboard(), loaded);
        tap(board);  // opens it, and closes it again
    }
}

// The server's new list can come at any time.
TEST_F(StationTest, AFigureMayGoUnderTheFinger) {
    arrive(2);
    station();
    director::touchBegan(0, kFirst);
    arrive(0);
    pass(0.2f);
    director::touchMoved(0, kSecond);
    director::touchEnded(0, kFirst);
    pass(1.5f);
    EXPECT_EQ(aboard(), 0u);
}

// One login later there is another hub, and none of the old goods.
TEST_F(StationTest, TheViewFollowsANewHub) {
    arrive(2);
    station();
    GamePlayer next;
    g_pGamePlayer = &next;
    edit(next.railway).SetStationList({.StationList = {{.StationID = 1, .Level = 1}}});
    pass(0.2f);
    tap(kFirst);
    EXPECT_EQ(aboard(), 0u);
    director::resetScene();
}

}  // namespace
