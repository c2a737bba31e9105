#include "server/Depot.h"
#include "server/Texts.h"
#include "tests/server/PlayedGame.h"

TEST(Texts, OnlyWritingIsKept) {
    constexpr int kLongest = 4;
    const struct {
        std::string typed, kept;
    } cases[] = {{"", ""},
                 {"安娜号", "安娜号"},
                 {"铁路迷安娜", "铁路迷安"},
                 {"a\n\x7F\xC2\x85z", "az"},
                 {"a\x80\x80\xFFz", "az"},
                 {"\xC0\xAF\xE0\x80\xAF/", "/"},          // longer than need be
                 {"\xED\xA0\x80\xF4\x90\x80\x80z", "z"},  // no characters
                 {"😀\xF0\x9F\x98", "😀"}};
    for (const auto& [typed, kept] : cases) {
        EXPECT_EQ(writtenPart(typed, kLongest), kept);
        EXPECT_EQ(isWritten(typed, kLongest), typed == kept) << kept;
    }
}

/// Whatever a player does, the next login lists all that he owns.
TEST(Texts, WhatIsKeptFitsIntoItsMessages) {
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    Store store{""};
    World world(store, 1);
    PlayedGame game(world, 1001, {"rich"});
    Player& player = *game.player;
    auto& captains = player.my<PlayerCaptains>();
    const int captain = captains.List.at(0).ItemElement.InBagID;
    const auto rename = [&](const std::string& name) {
        return game.ask(CGCaptainRenameReq{.CapID = captain, .NewName = name}).Res;
    };
    EXPECT_NE(rename("x" + std::string(40'000, '\x80')), 0);
    EXPECT_EQ(rename("老船长"), 0);

    // Trains up to the last that there can be. Their ids begin anew where they end.
    const StaticTrainBean& type = *StaticMgr::GetTrain(1);
    for (const int part : type.parts)
        ASSERT_EQ(game.ask(CGBuyPartReq{.PartTypeID = part, .Num = 1000}).Res, 0);
    auto& trains = player.my<PlayerTrains>().List;
    trains.back().ItemElement.InBagID = NetInvalidID - 1;
    const auto install = [&](int number) {
        return game.ask(CGTrainInstallReq{.TrainTypeID = type.id, .Num = number}).Res;
    };
    EXPECT_EQ(install(1000), 0);
    for (const int part : type.parts)
        ASSERT_EQ(game.ask(CGBuyPartReq{.PartTypeID = part, .Num = 1000}).Res, 0);
    trains.resize(4500, trains.back());
    EXPECT_EQ(install(501), Error::garage_full);
    EXPECT_EQ(install(500), 0);
    std::set<int> ids;
    for (const auto& train : trains) ids.insert(train.ItemElement.InBagID);
    EXPECT_GE(ids.size(), 1500u);
    EXPECT_LT(*ids.rbegin(), NetInvalidID);
    {
        const auto before = trains;
        trains.resize(NetInvalidID, trains.back());
        player.give(BagType_Train, type.id, 2);  // an award can't be refused
        EXPECT_EQ(std::ssize(trains), NetInvalidID);
        EXPECT_EQ(materials(player, type.id), 2);
        trains = before;
    }

    // Long lists of what they do
    for (const auto& train : trains) {
        const int id = train.ItemElement.InBagID;
        player.my<PlayerWorkshop>().Overloads.push_back({.TrainID = id});
        captains.Routes.CapList.push_back({.CaptainID = id});
        captains.Routes.CapList.back().WayStationIDList.resize(100);
    }
    testing::internal::CaptureStderr();
    game.logIn();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    EXPECT_TRUE(game.heard.contains(CGTrainDataFirstSendFinishNotice::kId));
}
