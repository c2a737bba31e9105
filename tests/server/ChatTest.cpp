#include "staticdata/FuncFormulas.h"
#include "tests/server/PlayedGame.h"

namespace {

TEST(ServerChat, EachLineTakesASpeakerAndIsRemembered) {
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    Store store{""};
    PlayedGame game(store);
    const auto said = [&](const std::string& text, int channel = 0) {
        return game.ask(CGSendChatReq{.Channel = channel, .Content = text}).ErrCode;
    };
    game.player->info().Speaker = 1;
    EXPECT_EQ(said("hello"), 0);
    EXPECT_TRUE(game.heard.contains(CGChatNotice::kId));  // also to who said it
    EXPECT_EQ(said("again"), Error::speaker);
    EXPECT_EQ(said("us", 1), Error::no_alliance);

    const int tokens = game.player->info().Token;
    EXPECT_EQ(game.ask(CGBuySpeakerReq{.Count = 10}).ErrCode, 0);
    EXPECT_EQ(game.ask(CGBuySpeakerReq{.Count = 200}).ErrCode, Error::tokens);
    EXPECT_EQ(game.player->info().Speaker, 10);
    EXPECT_EQ(game.player->info().Token, tokens - 20);
    EXPECT_EQ(said(std::string(60'000, 'x')), Error::chat_blocked);

    game.logIn();
    CGChatRecordNotice record;
    ASSERT_TRUE(readBody(WireReader(game.heard.at(CGChatRecordNotice::kId)), record));
    ASSERT_EQ(record.World.size(), 1u);
    EXPECT_EQ(record.World[0].Content, "hello");
}

TEST(ServerChat, EveryTenthLevelIsAnnouncedToAllWhoArePresent) {
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    Store store{""};
    World world(store, 1);
    PlayedGame anna(world, 1001), bert(world, 1002);
    anna.player->info().Level = 8;
    for (const int level : {9, 10}) {
        anna.player->addExp(Func::CountLevelExp(level));
        bert.hear();
        ASSERT_EQ(bert.heard.contains(CGSystemAnnounceNotice::kId), level == 10);
    }
    const CGSystemAnnounceNotice news = *bert.last<CGSystemAnnounceNotice>();
    EXPECT_GT(news.Enddt, now());
    EXPECT_EQ(news.ParamList.at(1).Param, "10");
}

}  // namespace
