#include "tests/server/PlayedGame.h"

TEST(Orders, PaidGemsAreDeliveredOnce) {
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    Store store{""};
    World world(store, 1);
    PlayedGame game(world, 1), other(world, 2);
    constexpr int kGems = 138, kTrainPart = 811;
    EXPECT_NE(game.ask(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_NEW, .OptData = kTrainPart}).Res, 0);
    const auto order =
        game.ask(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_NEW, .OptData = kGems}).List.at(0);

    const int before = game.player->info().Rmb, bought = StaticMgr::GetCommodity(kGems)->amount;
    game.say(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_CSFAILD, .OptData = order.OrderID});
    EXPECT_EQ(game.player->info().Rmb, before);
    for (int again = 0; again < 2; ++again) {
        game.say(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_CSSUCCEED, .OptData = order.OrderID});
        EXPECT_EQ(game.player->info().Rmb, before + bought);
    }
    const auto orders = game.ask(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_LIST}).List;
    ASSERT_EQ(orders.size(), 1U);
    EXPECT_EQ(orders[0].Status, PELU_ORDER_SHOWTAG_DISPATCHED);

    // The platform knows orders by their numbers alone.
    const auto theirs = other.ask(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_NEW, .OptData = kGems});
    EXPECT_NE(theirs.List.at(0).OrderID, order.OrderID);
}
