// Several players in one world, its residents and its calendar.
#include <gmock/gmock.h>

#include <set>

#include "server/Accounts.h"
#include "server/Alliances.h"
#include "server/Depot.h"
#include "server/Welfare.h"
#include "tests/server/PlayedGame.h"

using testing::ElementsAre;

namespace {

constexpr int kAnna = 1001, kBert = 1002, kNobody = 4242;
constexpr int64_t kDay = 24 * 3'600'000;

struct Town : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    static Store onAWednesdayNoon() {
        Clock::setManual(0);
        Clock::setDate("2027-01-06T12:00");
        Func::seedRandom(1);
        return Store("");
    }
    ~Town() override { Clock::setReal(); }

    static void waitFor(PlayedGame& game, const Cycle& period) {
        while (period.isOpen()) game.pass(kDay);
        while (!period.isOpen()) game.pass(kDay);
    }
    static void becomeVip(PlayedGame& game) {
        const auto order =
            game.ask(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_NEW, .OptData = 139}).List.at(0);
        game.say(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_CSSUCCEED, .OptData = order.OrderID});
    }
    static size_t trains(PlayedGame& game) { return game.player->my<PlayerTrains>().List.size(); }
    /// For hooks of a test's own.
    Rules& rules() { return const_cast<Rules&>(world.rules); }

    Store store = onAWednesdayNoon();
    World world{store, 1};
};

TEST_F(Town, APresentWaitsForWhoIsAwayAndIsShownOnce) {
    PlayedGame anna(world, kAnna, {"rich"}), bert(world, kBert);
    bert.logOut();
    becomeVip(anna);
    const int gems = anna.player->info().Rmb, tokens = anna.token;
    EXPECT_EQ(anna.ask(CGVipGiftBuyReq{.GoodsId = 1, .ToPlayer = kNobody}).Res, Error::no_player);
    EXPECT_TRUE(anna.player->info().Rmb == gems && anna.token == tokens);

    const std::string before = bert.world();
    EXPECT_EQ(anna.ask(CGVipGiftBuyReq{.GoodsId = 1, .ToPlayer = kBert}).Res, 0);
    EXPECT_FALSE(anna.last<CGAwardGettedNotice>());
    EXPECT_NE(bert.world(), before);
    EXPECT_EQ(anna.ask(CGVipGiftGiveInfoReq{}).List.at(0).ToPlayer, kBert);
    const size_t things = StaticMgr::GetAwardVecByGroupId(1)->m_vec.size();
    bert.player->award(1, AWARD_SOURCE_MISSION);
    bert.logIn();
    const auto shown = bert.last<CGAwardGettedNotice>().value().AwardGettedList;  // all in one box
    EXPECT_EQ(shown.at(0).Source, AWARD_SOURCE_SYSTEM_SEND);
    EXPECT_EQ(std::ranges::count(shown, int{AWARD_SOURCE_MISSION}, &CGAwardGettedListElement::Source),
              things);
    const auto log = bert.ask(CGVipGiftGetInfoReq{.Page = 2});  // there is only one
    EXPECT_TRUE(log.Page == 1 && log.List.at(0).FromPlayer == kAnna);
    EXPECT_TRUE(bert.ask(CGRechargeDailyGiftGetInfoReq{.Page = 1}).List.empty());
    bert.logIn();
    EXPECT_FALSE(bert.last<CGAwardGettedNotice>());
}

TEST_F(Town, NobodyHearsOfWhatIsUndone) {
    PlayedGame anna(world, kAnna), bert(world, kBert), other(world, 1003);
    const BigNum gold = bert.gold;
    EXPECT_FALSE(world.savedOrUndone([&] {
        anna.player->other(kBert)->addGold(5);
        throw std::runtime_error("as the test wants");
    }));
    EXPECT_FALSE(bert.player->listens);
    EXPECT_TRUE(other.player->listens);
    bert.hear();
    EXPECT_TRUE(bert.heard.empty());
    EXPECT_EQ(bert.player->info().Gold, gold);
}

TEST_F(Town, EveryTurnIsSettledOnceAndInOrderWhoeverIsThere) {
    std::vector<std::pair<std::string, int>> turns;
    const auto note = [&](const char* what) {
        return [&turns, what](World&, int) { turns.emplace_back(what, today()); };
    };
    rules().onStart(calendar::day, note("day starts"));
    rules().onEnd(calendar::week, note("week ends"));
    rules().onStart(calendar::week, note("week starts"));
    rules().onEnd(calendar::day, note("day ends"));
    rules().onEnd(calendar::halfPrice, note("period ends"));
    PlayedGame anna(world, kAnna);
    turns.clear();
    const int monday = firstDayOfWeek() + 7;
    for (int hour = 0; hour < 5 * 24; ++hour) anna.pass(kDay / 24);
    anna.logOut();
    Clock::advance(359 * kDay);
    anna.logIn();

    EXPECT_TRUE(std::ranges::is_sorted(turns, {}, &std::pair<std::string, int>::second));
    std::map<std::string, int> counts;
    std::vector<std::string> onMonday;
    for (const auto& [what, day] : turns) {
        ++counts[what];
        if (day == monday + 7) onMonday.push_back(what);
    }
    EXPECT_THAT(onMonday, ElementsAre("day ends", "week ends", "week starts", "day starts"));
    EXPECT_EQ(counts["day ends"], 364);
    EXPECT_EQ(counts["week starts"], 52);
    EXPECT_EQ(counts["period ends"], 13);
}

TEST_F(Town, ResidentsActLaterEvenAfterARestart) {
    constexpr int kResident = kFirstResident + 3;
    const auto name = [](World& in) { return in.player(kResident)->train(0)->ItmeTrain.TrainName; };
    world.savedOrUndone([&] {
        world.advance();
        world.player(kResident)->actLater(kMinuteMs, CGTrainRenameReq{.NewName = "second"});
        world.player(kResident)->actLater(kSecondMs, CGTrainRenameReq{.NewName = "first"});
    });
    World restarted(store);
    restarted.advance();
    EXPECT_EQ(name(restarted), "");
    Clock::advance(1000);
    restarted.advance();
    EXPECT_EQ(name(restarted), "first");
    Clock::advance(kDay);
    restarted.advance();
    EXPECT_EQ(name(restarted), "second");
}

TEST_F(Town, ResidentsRangeFromBeginnerToTycoonAndFollowSeedAndClock) {
    const auto incomes = [](World& of) {
        of.advance();
        std::vector<BigNum> all;
        for (Player* resident : of.residents()) all.push_back(tally(*resident, today()).Income);
        return all;
    };
    Store sameStore(""), otherStore("");
    World same(sameStore, 1), other(otherStore, 2);
    const auto atNoon = incomes(world);
    EXPECT_EQ(incomes(same), atNoon);
    EXPECT_NE(incomes(other), atNoon);
    std::set<std::string> names;
    std::set<int> levels;
    for (Player* resident : world.residents()) {
        names.insert(resident->name());
        levels.insert(resident->level());
        EXPECT_GE(trainsInService(*resident), 4);
        for (const auto& train : resident->peek<PlayerTrains>().List)
            EXPECT_TRUE(resident->station(train.ItmeTrain.SrcStationID));
    }
    EXPECT_EQ(names.size(), 60u);
    EXPECT_TRUE(*levels.begin() < 10 && *levels.rbegin() >= 100);
    Clock::advance(kDay / 4);
    const auto inTheEvening = incomes(world);
    for (size_t i = 0; i < atNoon.size(); ++i) EXPECT_TRUE(atNoon[i] == 0 || inTheEvening[i] > atNoon[i]);
}

TEST_F(Town, ATrainCountsForTheDayOfItsArrivalThoughItsOwnerIsAway) {
    PlayedGame anna(world, kAnna);
    const int from = anna.train(0).SrcStationID, day = today();
    const CGGoodsListElement load = anna.goodsAt(from).at(0);
    ASSERT_EQ(anna.ask(CGStartTrainsReq{.WayStationIDList = {{load.EndStationID}},
                                        .LoadedGoodsIDList = {{load.GoodsID}}})
                  .Res,
              0);
    anna.logOut();
    Clock::advance(3 * kDay);
    anna.logIn();
    const Tally then = tally(*anna.player, day);
    EXPECT_TRUE(then.Trips == 1 && then.Goods == 1 && then.Income > 0);
    EXPECT_EQ(then.BestDeparture, then.Income);
    EXPECT_EQ(tally(*anna.player, today()).Income, 0);
    EXPECT_EQ(tallyOfAllTime(*anna.player).Income, then.Income);
}

TEST_F(Town, TheLastPlaceOfAGroupBuyDeliversToAllAtOnce) {
    PlayedGame anna(world, kAnna, {"rich"}), bert(world, kBert, {"rich"});
    const auto* goods = StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec[0];
    const CGSvGroupBuyReq buy{.GoodsId = goods->id};
    while (anna.ask(CGSvGroupBuyInfoReq{}).List[0].CurBuyTimes != goods->buyers - 2) anna.pass(kDay / 24);
    const size_t before = trains(anna);
    EXPECT_EQ(anna.ask(buy).HaveBuy, 1);
    EXPECT_EQ(anna.ask(buy).Res, Error::done_already);
    EXPECT_EQ(trains(anna), before);
    EXPECT_EQ(bert.ask(buy).CurBuyTimes, 0);
    anna.hear();
    EXPECT_TRUE(anna.last<CGAwardGettedNotice>() && bert.last<CGAwardGettedNotice>());
    EXPECT_TRUE(trains(anna) == before + 1 && trains(bert) == before + 1);
    EXPECT_EQ(tallyOfAllTime(*anna.player).GemsSpent, goods->price);

    // The residents fill the next run, for who is away as well.
    EXPECT_EQ(anna.ask(buy).Res, 0);
    const int gems = anna.player->info().Rmb;
    anna.logOut();
    Clock::advance(30 * kDay);
    anna.logIn();
    anna.pass(1000);
    EXPECT_EQ(trains(anna), before + 2);
    EXPECT_EQ(anna.player->info().Rmb, gems);
}

/// An update may take the offers away, and in worlds of older games the lots of full rounds stand among the
/// others.
TEST_F(Town, OnlyOpenRoundsOfGroupBuysArePaidBack) {
    Store own("");
    int gems = 0, tokens = 0;
    {
        World before(own, 1);
        PlayedGame anna(before, kAnna, {"rich"});
        anna.ask(CGCreateAlliedReq{kAnna, "ab", "", 10});
        gems = anna.player->info().Rmb;
        ASSERT_EQ(anna.ask(CGSvGroupBuyReq{.GoodsId = 1}).HaveBuy, 1);
        const CGAllianceGroupBuyReq lot{.GoodsId = 1};
        while (anna.ask(lot).CompleteTimes == 0) {
        }
        tokens = anna.token;
        ASSERT_EQ(anna.ask(lot).CurBuyTimes, 1);

        auto& lots = before.record<AllianceGroupBuys>(allianceOf(*anna.player)->ID);
        lots.List.insert(lots.List.begin(), lots.Full.begin(), lots.Full.end());
        lots.Full.clear();
        std::erase_if(before.record<WorldCalendar>().Founded,
                      [](const Founding& one) { return one.Name == "full rounds"; });
    }
    World later(own, 1);
    PlayedGame anna(later, kAnna);
    StaticMgr::setReader([tables = StaticMgr::readBelow(ASSETS)](const std::string& file) {
        return file.find("GroupBuyShop") == file.npos ? tables(file) : "[]";
    });
    StaticMgr::ReInit();
    anna.pass(7 * kDay);
    EXPECT_EQ(anna.player->info().Rmb, gems);
    EXPECT_EQ(anna.token, tokens);
    SetUpTestSuite();
    StaticMgr::ReInit();
}

TEST_F(Town, PeriodsOpenWithoutANewLoginAndTheirPricesHold) {
    PlayedGame anna(world, kAnna, {"rich"});
    CGPlayerInfoNotice& info = anna.player->info();
    const auto paid = [&](int& money, const auto& request) {
        const int before = money;
        EXPECT_EQ(anna.ask(request).Res, 0);
        return before - money;
    };
    const CGThirdBuyReq tokens{.Coid = 101, .Num = 1}, pack{.Coid = 324, .Num = 1};
    const int usual = paid(info.Rmb, tokens);
    EXPECT_EQ(anna.ask(pack).Res, Error::not_for_sale);
    for (int round = 0; round < 2; ++round) {
        waitFor(anna, calendar::cheapCurrency);
        EXPECT_EQ(paid(info.Rmb, tokens), usual * 80 / 100);
        waitFor(anna, calendar::springPack);
        EXPECT_EQ(anna.last<CGUserConfigNotice>().value().Cfg2, 6);
        if (round) {
            EXPECT_EQ(anna.last<CGPlayerInfoNotice>().value().TimeBuyStartTm1, startOfDay(today()));
        }
        EXPECT_EQ(anna.ask(pack).Res, 0);
        EXPECT_EQ(anna.ask(pack).Res, Error::done_already);
    }

    constexpr int kMaglev = 61;
    const int id = addTrain(*anna.player, kMaglev).ItemElement.InBagID;
    addMaterial(*anna.player, kMaglev, 1);
    waitFor(anna, calendar::carriageEvent);
    const int coupons = info.LotteryCoupon = 5;
    EXPECT_EQ(paid(info.Token, CGAddCarriageReq{.TrainID0 = id}), 1'000 - coupons * 100);
    EXPECT_EQ(info.LotteryCoupon, 0);
}

TEST_F(Town, WhatALoginHasToldIsNoNewsAtMidnight) {
    PlayedGame anna(world, kAnna);
    waitFor(anna, calendar::halfPrice);
    while (calendar::halfPrice.isOpen()) anna.pass(kDay);  // she plays over its end
    anna.logIn();
    anna.pass(kDay);
    EXPECT_FALSE(anna.last<CGPlayerInfoNotice>());  // which would end what the player is doing
}

TEST_F(Town, TheFameStoreRenewsAtMidnight) {
    PlayedGame anna(world, kAnna, {"rich"});
    anna.ask(CGLotteryRunReq{.Context = 1});
    anna.pass(kDay);
    EXPECT_TRUE(anna.last<CGFameStoreNotice>());
    EXPECT_FALSE(anna.last<CGPlayerInfoNotice>());  // which would end what the player is doing
    anna.player->info().Level = 90;
    while (anna.ask(CGRandomFameProductReq{}).Res == 0) {
    }
    anna.pass(kDay);
    EXPECT_EQ(anna.last<CGPlayerInfoNotice>().value().FameStoreFreshNum, 0);
    EXPECT_EQ(anna.ask(CGRandomFameProductReq{}).Res, 0);
}

TEST_F(Town, PasswordsAreKeptAsSaltedHashes) {
    PlayedGame anna(world, kAnna), bert(world, kBert);
    world.record<Accounts>().List = {{"user-a", kAnna}, {"user-b", kBert}};
    EXPECT_EQ(anna.ask(CGChgLoginPwdReq{.Pwd = "secret"}).Res, Error::not_now);
    EXPECT_EQ(anna.ask(CGCreateAccountPwdReq{.Acc = "", .Pwd = "secret"}).Res, Error::name_bad);
    EXPECT_EQ(anna.ask(CGCreateAccountPwdReq{.Acc = "anna", .Pwd = "abc"}).Res, Error::bad_request);
    EXPECT_EQ(anna.ask(CGCreateAccountPwdReq{.Acc = "anna", .Pwd = "secret"}).Res, 0);
    EXPECT_EQ(anna.ask(CGCreateAccountPwdReq{.Acc = "again", .Pwd = "secret"}).Res, Error::done_already);
    EXPECT_EQ(bert.ask(CGCreateAccountPwdReq{.Acc = "anna", .Pwd = "secret"}).Res, Error::name_taken);
    EXPECT_EQ(bert.ask(CGCreateAccountPwdReq{.Acc = "bert", .Pwd = "secret"}).Res, 0);
    const auto& kept = world.peek<Passwords>().List;
    EXPECT_NE(kept[0].Hash, kept[1].Hash);
    EXPECT_EQ(kept[0].Hash.find("secret"), std::string::npos);
    EXPECT_EQ(anna.ask(CGChgLoginPwdReq{.Pwd = "another"}).Res, 0);
    EXPECT_EQ(userOf(store, "anna", "secret"), "");
    EXPECT_EQ(userOf(store, "anna", "another"), "user-a");
}

}  // namespace
