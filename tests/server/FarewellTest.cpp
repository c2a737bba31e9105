// An account ends, in a world where its player took part in everything.
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "server/Gifts.h"
#include "tests/server/AllianceWorld.h"

namespace fs = std::filesystem;

namespace {

constexpr int kGone = 0x476f6e65;
constexpr int kFriend = 1002, kPass = 1234, kDaysAfter = 40;
constexpr const char *kNumber = "Gone",  // as it is written
    *kName = "匆匆过客", *kHello = "大家好呀", *kSecret = "盟内悄悄话", *kAlliance = "过客联盟",
                     *kGroup = "过客车队", *kTrain = "过客一号";

void end(PlayedGame& game) {
    ASSERT_EQ(game.ask(CGSetSecurePassReq{.NewPass = kPass}).Res, 0);
    ASSERT_EQ(game.ask(CGDropAccountWaitReq{.KeyCode = kPass}).Res, 0);
    EXPECT_EQ(game.heard.size(), 1u);
}

class Farewell : public testing::Test {
 protected:
    Farewell() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        Clock::setManual(static_cast<int64_t>(calendar::fightSeason.start(24) + 12 * kHourMs));
        fs::create_directories(folder);
    }
    ~Farewell() override {
        fs::remove_all(folder);
        Clock::setReal();
    }

    /// What of the player stands in the world's file, or in its copy.
    std::vector<std::string> traces(const std::string& file) {
        std::vector<std::string> found;
        std::ostringstream bytes;
        bytes << std::ifstream(folder + "/" + file, std::ios::binary).rdbuf();
        for (const std::string trace : {kNumber, kName, kHello, kSecret, kGroup, kTrain})
            if (bytes.str().find(trace) != std::string::npos) found.push_back(trace);
        return found;
    }
    /// Meets the friend wherever players meet.
    static void livesOn(PlayedGame& gone, PlayedGame& fellow) {
        const auto good = [](int result) { EXPECT_EQ(result, 0); };
        gone.player->world().record<PlayerName>(kGone).NickName = kName;
        good(gone.ask(CGTrainRenameReq{.TrainID = 1, .NewName = kTrain}).Res);
        good(gone.ask(CGCreateAlliedReq{kGone, kAlliance, "", 10}).Res);
        good(gone.ask(CGAlliedInviteToJoinReq{.PlayerID = kGone, .InvitedPID = kFriend}).Res);
        good(
            fellow.ask(CGAlliedInviteAcceptReq{.PlayerID = kFriend, .AlliedID = allianceOf(*gone.player)->ID})
                .Res);
        good(gone.ask(CGFightGroupCreateReq{.Fname = kGroup}).Res);
        good(gone.ask(CGFightGroupInviteReq{kFriend}).Res);
        good(fellow.ask(CGFightGroupAnswerReq{.IsJoin = 1, .WhoInvite = kGone}).Res);
        gone.ask(CGSendChatReq{.Channel = 0, .Content = kHello});
        gone.ask(CGSendChatReq{.Channel = 1, .Content = kSecret});
        for (PlayedGame* game : {&gone, &fellow}) game->ask(CGFGSignUpLadderMatchReq{});
        for (int day = 0; day < 8; ++day) {
            gone.ask(CGDailyCityInviteReq{.PlayerID = kFriend, .Dctype = 1});
            fellow.ask(CGAnswerDailyCityReq{.IsJoin = 1, .PlayerID = kGone, .Dctype = 1});
            for (PlayedGame* game : {&gone, &fellow})
                arrived(
                    *game->player,
                    {1, 1, 1, StaticMgr::GetAllianceStationFightAwardKV()->m_vec[0]->station, 1'000'000'000});
            deliverGift(*gone.player, kFriend, GiftShop::Vip, {1, 2, "点卷"}, AWARD_SOURCE_VIPWEEKAWARD);
            gone.ask(CGAllianceMemberStationFightSignReq{1});
            gone.ask(CGAllianceGroupBuyReq{.GoodsId = 1});
            gone.ask(CGSvGroupBuyReq{.GoodsId = 1 + day / 7});  // of the last day, still open
            if (day < 7) gone.pass(ONE_DAY);
        }
        fellow.logOut();
        deliverGift(*gone.player, kFriend, GiftShop::Vip, {1, 2, "点卷"}, AWARD_SOURCE_VIPWEEKAWARD);
    }
    const std::string folder = testing::TempDir() + "railway-farewell-" + std::to_string(getpid());
};

TEST_F(Farewell, NothingOfThePlayerStaysAndTheOthersGoOn) {
    const std::vector<std::string> none;
    testing::internal::CaptureStderr();
    for (const bool restarted : {false, true}) {
        if (restarted) EXPECT_EQ(traces("world-good.db"), none);
        Store store(folder + "/world.db");
        World world(store, 1);
        PlayedGame fellow(world, kFriend, {"rich"});
        if (!restarted) {
            PlayedGame gone(world, kGone, {"rich"});
            livesOn(gone, fellow);
            EXPECT_EQ(traces("world.db").size(), 6u);
            end(gone);
            EXPECT_EQ(traces("world.db"), none);
            fellow.logIn();
        }
        EXPECT_EQ(world.player(kGone), nullptr);
        const Alliance* own = allianceOf(*fellow.player);
        ASSERT_TRUE(own);
        EXPECT_EQ(own->LeaderID, kFriend);
        EXPECT_EQ(fellow.ask(CGAllianceStationFightMyInfoReq{}).MainStationList.size(), !restarted);
        for (int day = 0; day < kDaysAfter; ++day) fellow.pass(ONE_DAY);
        EXPECT_EQ(traces("world.db"), none);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST_F(Farewell, WhoseLoginAnOlderGameCutOffIsForgotten) {
    Store store("");
    {
        World world(store, 1);
        PlayedGame gone(world, kGone, {"rich", "leader"});
        world.record<Accounts>().List = {{"", kGone}};
        std::erase_if(world.record<WorldCalendar>().Founded,
                      [](const Founding& one) { return one.Name == "ended accounts"; });
    }
    World world(store, 1);
    const PlayedGame other(world, kFriend);
    EXPECT_EQ(world.player(kGone), nullptr);
}

class LeadersFarewell : public AllianceWorld {};

TEST_F(LeadersFarewell, RealPlayersFollowBeforeResidents) {
    for (const auto& [gone, next] : {std::pair(&leader, 1002), {&manager, 1003}}) {
        end(*gone);
        EXPECT_EQ(own().LeaderID, next);
    }
    end(member);
    EXPECT_TRUE(isLedByResident(world, own()));

    ASSERT_EQ(outsider.ask(CGCreateAlliedReq{1004, "独自一人", "", 10}).Res, 0);
    const int alone = allianceOf(*outsider.player)->ID;
    end(outsider);
    EXPECT_EQ(findAlliance(world, alone), nullptr);
}

}  // namespace
