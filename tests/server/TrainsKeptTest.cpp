// However trains are joined, taken apart and stored, as many are there as went in. A coupled one counts for
// all of its trains, and so does material.
#include "server/Depot.h"
#include "tests/server/PlayedGame.h"

namespace {

struct TrainsKept : testing::Test {
    static Store& withTables(Store& store) {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        return store;
    }

    /// What a request does to the number of trains of a type of which a player has a plain and a coupled one
    /// in service, and the same in the garage.
    template <class Req>
    void becomes(int change, const Req& request) {
        SCOPED_TRACE(Req::kName);
        PlayedGame game(world, nextPlayer++, {"rich"});
        Player& me = *game.player;
        me.my<PlayerTrains>().List.clear();
        me.info().Level = StaticMgr::GetTrain(type)->firstLevel;
        for (int id = 0; id < 4; ++id) {
            CGItemListElementTrain& train = addTrain(me, type).ItmeTrain;
            train.GroupNum = id % 2;
            if (id >= kStored) train.InService = TRAIN_NOT_IN_SERVICE;
        }
        addMaterial(me, type, 20);
        for (const int part : StaticMgr::GetTrain(type)->parts) addPart(me, part, 3);
        ASSERT_EQ(game.ask(CGMuseumOpenReq{kStand}).Res, 0);
        const auto count = [&] {
            int trains = materials(me, type);
            for (const auto& train : me.peek<PlayerTrains>().List) trains += trainsIn(train.ItmeTrain);
            return trains;
        };
        const int before = count();
        EXPECT_EQ(game.ask(request).Res, 0);
        EXPECT_EQ(count() - before, change);
    }

    enum { kPlain, kCoupled, kStored, kStoredCoupled };
    static constexpr int kStand = 101'001;  // of the museum
    Store store{""};
    World world{withTables(store), 1};
    int nextPlayer = 1001;
    const int type = StaticMgr::GetMuseumElement(kStand / 1000)->m_vec.front()->train;
};

TEST_F(TrainsKept, HoweverTheyChange) {
    becomes(0, CGTrainGroupComposeReq{kPlain, kStored, 1});
    becomes(0, CGTrainGroupComposeReq{kCoupled, kStoredCoupled, 1});
    becomes(0, CGTrainGroupComposeReq{.TrainID0 = kCoupled});
    becomes(0, CGAddCarriageReq{kPlain, kStored, 1});
    becomes(0, CGAddCarriageReq{kCoupled, kStoredCoupled, 1});
    becomes(0, CGAddCarriageReq{.TrainID0 = kCoupled});
    becomes(0, CGTrainToMaterialReq{.TrainID = kStoredCoupled});
    becomes(0, CGTrainToMaterialAllReq{});
    becomes(-1, CGMuseumPutReq{.Msoid = kStand});
    becomes(-3, CGSellMaterialReq{.TrainTypeID = type, .Num = 3});
    becomes(3, CGTrainInstallReq{.TrainTypeID = type, .Num = 3});
    becomes(3, CGBuyTrainReq{.TrainTypeID = type, .Num = 3, .IsMaterial = 1});
}
}  // namespace
