#include "tests/server/PlayedGame.h"

namespace {

TEST(MuseumRules, AStarThatIsFullIsRewarded) {
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    Store store{""};
    PlayedGame game(store);
    game.player->info().Token = game.token = 100'000;
    game.player->info().Level = 20;
    game.player->info().TrainMaxNum = 0;  // new trains stay in the garage
    for (const auto* slot : StaticMgr::GetMuseumElement(101)->m_vec) {
        const int id = slot->id;
        EXPECT_EQ(game.ask(CGMuseumOpenReq{.Msoid = id, .MoneyType = 1}).Res, 0);
        EXPECT_NE(game.ask(CGMuseumPutReq{.Msoid = id}).Res, 0) << "without a train";
        game.player->give(BagType_Train, slot->train, 1);
        CGAddItemTrainNotice& raised = game.player->my<PlayerTrains>().List.back();
        raised.ItmeTrain.SpeedLevel = 9;
        const int kept = raised.ItemElement.InBagID;
        for (int missing = slot->count; missing > 0; --missing) {
            game.player->give(BagType_Train, slot->train, 1);
            const BigNum gold = game.gold;
            const int tokens = game.token;
            EXPECT_EQ(game.ask(CGMuseumPutReq{.Msoid = id}).Res, 0);
            EXPECT_GT(game.token, tokens) << "the train's worth";
            EXPECT_EQ(game.gold > gold,
                      missing == 1 && slot == StaticMgr::GetMuseumElement(101)->m_vec.back());
        }
        EXPECT_EQ(game.ask(CGMuseumPutReq{.Msoid = id}).Res, Error::done_already);
        EXPECT_EQ(game.ask(CGTrainToMaterialReq{.TrainID = kept}).Res, 0) << "the plain ones went";
    }
    const auto* next = StaticMgr::GetMuseumElement(102)->m_vec.front();
    game.player->info().Level = 1;
    game.player->my<PlayerTrains>().List.clear();
    EXPECT_EQ(game.ask(CGMuseumOpenReq{.Msoid = next->id, .MoneyType = 1}).Res, Error::level);
    game.player->give(BagType_Train, next->train, 1);
    EXPECT_EQ(game.ask(CGMuseumOpenReq{.Msoid = next->id, .MoneyType = 1}).Res, 0) << "with the train";
}

}  // namespace
