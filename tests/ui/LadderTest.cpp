/*
 * Exercises the ladder, the rankings and visits to other players' garages from the client's side.
 * The fixture plays the server: log() and record() build replies and hand them to tell(), after
 * which a test checks the hub's state, the text in view or the requests sent. State lives in the
 * hub, the clock and the list of sent requests, so a test clears that list or advances the clock
 * to begin a new phase. Replies arrive in a deliberate order, since what is shown depends on what
 * is already known.
 */
#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "tests/player/HubStage.h"
#include "ui/ladder/LadderMatchCurRoundPanel.h"
#include "ui/ladder/LadderMatchMain.h"
#include "ui/ladder/LadderMatchPanel.h"
#include "ui/ladder/LadderMatchTodayOpponentPanel.h"
#include "ui/ladder/LadderOfTheDay.h"
#include "ui/ranking/ToplistPanel.h"
#include "ui/train/FriendGarage.h"

namespace {

using testing::ElementsAre;
constexpr int kMe = 7;

struct Ladder : HubStage {
    struct Round {
        int daysAgo, opponent, own, other;
    };
    // Counts round ids back from the current round, so the data fits whatever the clock says. A
    // round gives one entry for kMe and a second with the same round id for the opponent; opponent
    // 0 leaves the second out, which makes a round without a duel.
    void log(const std::vector<Round>& rounds) {
        CGFGUserLadderMatchInfoLogRes reply;
        for (const Round& r : rounds) {
            const int round = Func::GetCurLadderMatchRoundID() - r.daysAgo;
            reply.MatchInfoList.push_back({kMe, r.own, round, 1});
            if (r.opponent) reply.MatchInfoList.push_back({r.opponent, r.other, round, 1});
        }
        tell(reply);
    }
    void record(CGFGUserLadderMatchInfoRes info) { tell(info); }
    // The count covers the whole sent list, so it keeps growing until a test clears that list.
    int asked(const std::string& name) const { return static_cast<int>(std::ranges::count(sent, name)); }
};

TEST_F(Ladder, OnlyFinishedDuelsScore) {
    // The finished duels 9:0, 9:8, 5:5 and 1:2 together come to the 4 points expected below. The
    // oldest round has no opponent, and today's 9:1 is still open.
    log({{5, 0, 9, 0}, {4, -2, 9, 0}, {3, 20, 9, 8}, {2, -1, 5, 5}, {1, 21, 1, 2}, {0, 22, 9, 1}});
    record({.CheckUserID = kMe});
    // The log alone is worth nothing: the same rounds count once a record says that the player has
    // joined.
    EXPECT_EQ(hub->GetLadderScore(), 0);
    record({.CheckUserID = kMe, .IsJoin = 1});
    EXPECT_EQ(hub->GetLadderScore(), 4);

    std::vector<int> opponents;
    for (const LadderLog& round : hub->ladder.GetMatchLogVec()) opponents.push_back(round.opp.CheckUserID);
    // The newest round comes first. Today's open duel is listed although it doesn't score yet, and
    // the round without an opponent is left out.
    EXPECT_THAT(opponents, ElementsAre(22, 21, -1, 20, -2));
}

TEST_F(Ladder, TheAutomaticSignUpIsThePlayersOwnAndComesBackWhenRefused) {
    record({.CheckUserID = kMe, .MatchClass = 77, .IsAutoSign = 1});  // no class of the track
    // Another player's record must not overwrite the own setting, or the tap below would start
    // from 0 instead of 1.
    record({.CheckUserID = 20, .IsAutoSign = 0});
    open<LadderMatchMain>();
    ASSERT_TRUE(play("tap 自动报名"));
    // The switch changes before the server has answered, so the refusal that follows has to put it
    // back.
    EXPECT_EQ(hub->ladder.autoSignUpState, 0);
    tell(CGAutoSignUpRes{.Res = 1});
    EXPECT_EQ(hub->ladder.autoSignUpState, 1);
    ASSERT_TRUE(play("until 自动报名设置失败\ntap 确定\nuntil set_up_fuxuan.png"));

    // No answer is handed in this time, so the setting has to return without one.
    connected = false;
    ASSERT_TRUE(play("tap 自动报名\nwait 100\nuntil set_up_fuxuan.png"));
    EXPECT_EQ(hub->ladder.autoSignUpState, 1);
}

TEST_F(Ladder, ASkippedRoundShowsItsMadeUpIncomeInFull) {
    open<LadderMatchPanel>();
    EXPECT_TRUE(reads("01/01"));
    log({{1, LadderLog::kSkipped, 9, 0}});
    // A skipped round gets an income of player id times round id: if yesterday's round were 100,
    // that would be 7 * 100 = 700. The plain digits rule out a shortened form.
    EXPECT_TRUE(reads(std::to_string(kMe * (Func::GetCurLadderMatchRoundID() - 1))));
}

TEST_F(Ladder, AGarageMayBeEmptyOrHoldUnknownTrains) {
    for (const int trains : {0, 2}) {
        // The passes use different players, 20 and 22, because an answer already received is kept
        // and could serve the next visit.
        const int player = 20 + trains;
        hub->ShowPlayerGarage(player);
        CGPlayerTrainListRes reply{.PlayerID = player};
        reply.PlayerTrainList.assign(static_cast<size_t>(trains), {.TrainTypeID = 30000});
        tell(reply);
        auto* garage = open<FriendGarage>({.player = player});
        EXPECT_EQ(reads("成就"), trains > 0);
        garage->removeFromParent();
    }
}

TEST_F(Ladder, AClassIsBoughtOnce) {
    record({.CheckUserID = kMe, .MatchClass = 5});
    hub->ReqLadderClassUpgrade(LADDER_CLASS_UPGRADE_COIN_TYPE_TOKEN);
    // The first request is still unanswered, so this one isn't sent. The single answer then takes
    // the class from 5 to 6.
    hub->ReqLadderClassUpgrade(LADDER_CLASS_UPGRADE_COIN_TYPE_TOKEN);
    EXPECT_EQ(asked("CGLadderClassUpgradeReq"), 1);
    tell(CGLadderClassUpgradeRes{});
    EXPECT_EQ(hub->ladder.GetPlayerLadderInfo(kMe)->MatchClass, 6);
}

TEST_F(Ladder, TodaysRoundFollowsItsOpponent) {
    open<LadderMatchCurRoundPanel>();
    log({{0, -1, 1000, 0}});
    record({.CheckUserID = kMe, .WinCount = 415, .LoseCount = 272, .IsJoin = 1});
    // The quotes are part of the searched text, so a longer number such as 4160 can't pass for
    // 416.
    for (const char* figure : {"\"416\"", "\"275\"", "\"800\""}) EXPECT_TRUE(reads(figure)) << figure;

    // The next round begins while the panel stays open, which is why the duel logged above with
    // daysAgo 0 is logged again with 1.
    Clock::advance(Func::LadderMatchRoundInterval);
    sent.clear();
    log({{1, -1, 1000, 0}, {0, 20, 0, 4321}});  // unasked: it was open at midnight
    record({.CheckUserID = kMe, .IsJoin = 1});
    ASSERT_TRUE(hub->pending<CGFGUserLadderMatchInfoReq>());
    EXPECT_EQ(hub->pending<CGFGUserLadderMatchInfoReq>()->CheckUserID, 20);
    // The reply names kMe although 20 was asked for. It must not set off another request, or the
    // two sides could repeat this without end.
    record({.CheckUserID = kMe, .IsJoin = 1});  // some servers say this of a player who has gone
    EXPECT_EQ(asked("CGFGUserLadderMatchInfoReq"), 1);
    record({.CheckUserID = 20, .WinCount = 888});
    EXPECT_TRUE(reads("\"888\"") && reads("\"4321\""));
}

TEST_F(Ladder, AnOpponentsRateAndBadge) {
    frames::load("ui/rgba4444_004.plist");
    log({{0, 20, 0, 0}});
    open<LadderMatchTodayOpponentPanel>();
    record({.CheckUserID = kMe, .IsJoin = 1});
    // Nine duels are too few for a rate and ten are enough: 6 of 9 gives none, 6 of 10 gives
    // 60.0%. The rate is cut and not rounded, as 8 of 12 is 66.67% but reads 66.6%. At 50.0% there
    // is no badge, at 58.3% and 60.0% the strong one, and at 66.6% the dangerous one replaces it.
    const struct {
        int won, lost;
        const char* rate;
        bool strong, dangerous;
    } cases[] = {{6, 3, "暂无", false, false},
                 {7, 5, "58.3%", true, false},
                 {8, 4, "66.6%", false, true},
                 {6, 4, "60.0%", true, false},
                 {6, 6, "50.0%", false, false}};
    for (const auto& c : cases) {
        record({.CheckUserID = 20, .WinCount = c.won, .LoseCount = c.lost});
        EXPECT_TRUE(reads(c.rate)) << c.rate;
        EXPECT_EQ(reads("tiantisai_qiangjin"), c.strong) << c.rate;
        EXPECT_EQ(reads("tiantisai_weixian"), c.dangerous) << c.rate;
    }
}

TEST_F(Ladder, TheOpponentIsPresentedOnceARound) {
    // The round last presented is stored under the player's id, so it is reset here in case it
    // already holds the current one.
    store::setInteger("CurrLadderMatchRoundID." + std::to_string(kMe), 0);
    record({.CheckUserID = kMe, .IsJoin = 1});
    // Opponent -1 isn't presented. Player 20 is, but not before that player's record has arrived,
    // so the first two calls open nothing.
    log({{0, -1, 0, 5}});
    OnShowTodayOpponentOrTodayMatch();
    log({{0, 20, 5, 5}});
    OnShowTodayOpponentOrTodayMatch();
    EXPECT_THAT(shown, ElementsAre());
    record({.CheckUserID = 20});
    OnShowTodayOpponentOrTodayMatch();
    // The opponent has been introduced by now, so the same call opens the panel of the round
    // instead.
    log({{0, 20, 5, 6}});
    OnShowTodayOpponentOrTodayMatch();
    EXPECT_THAT(shown, ElementsAre("open LadderMatchTodayOpponentPanel", "open LadderMatchCurRoundPanel"));
}

// --- Rankings and garages

TEST_F(Ladder, WeeklyPagesAreKeptForTheDay) {
    // Returns the running total of requests for a freshly opened panel. The answer is handed in on
    // every call, so an unchanged total is what shows that the kept page was used.
    const auto look = [this] {
        auto* panel = open<ToplistPanel>();
        tell(CGWeeklyIncomeToplistRes{.WeeklyIncomeToplist = {{1, 20, 5432}, {2, kMe, 1}}});
        EXPECT_TRUE(reads("\"5432\"") && reads("01/20"));
        panel->removeFromParent();
        return asked("CGWeeklyIncomeToplistReq");
    };
    EXPECT_EQ(look(), 1);
    EXPECT_EQ(look(), 1);
    Clock::advance(Func::LadderMatchRoundInterval);
    EXPECT_EQ(look(), 2);
}

TEST_F(Ladder, TheOwnPlaceShowsFromLevelFifty) {
    tell(CGTopListSelfNotice{.IncomeRank = NetInvalidID});
    open<ToplistPanel>();
    tell(CGWeeklyIncomeToplistRes{});
    EXPECT_FALSE(reads("我的排名"));
    // The same notice without a rank is hidden before this level and shown as not ranked from here
    // on.
    tell(CGLevelChangeNotice{.Level = 50});
    tell(CGTopListSelfNotice{.IncomeRank = NetInvalidID});
    EXPECT_TRUE(reads("未上榜"));
}

TEST_F(Ladder, AStationsRankingTurnsByTheServersPages) {
    open<ToplistPanel>({.station = StaticMgr::GetStationVec()->m_vec.front()->id});
    tell(CGAllianceStationFightMainTlsRes{.Page = 1,
                                          .PageAll = 2,
                                          .List = {{.AlliedName = "甲", .AlliedId = 3}},
                                          .GroupList = {{.MainAlliedId = 4}}});
    // The group list names alliance 4 and this page holds alliance 3, so nobody here is marked as
    // an ally.
    EXPECT_FALSE(reads("盟友"));
    ASSERT_TRUE(play("tap arrow2_up.png"));
    tell(CGAllianceStationFightMainTlsRes{.Page = 2,
                                          .PageAll = 2,
                                          .List = {{.AlliedName = "乙", .AlliedId = 4}},
                                          .GroupList = {{.MainAlliedId = 4}}});
    ASSERT_TRUE(play("until 乙\ntap 同盟\ntap 援助"));
    EXPECT_THAT(shown, ElementsAre("open AllianceStationFightTeamPanel"));
    // A refused list has to clear the rows still in view, or those of the ranking would pass for
    // its own.
    tell(CGAllianceStationFightHelpTlsRes{.Res = Error::closed});
    EXPECT_FALSE(reads("乙"));
}

TEST_F(Ladder, AGarageWaitsForItsOwnAnswer) {
    hub->ShowPlayerGarage(20);
    // The repeated visit joins the request under way. The request for 21 has its own callback, and
    // its answer must not open the garage that waits for 20.
    hub->ShowPlayerGarage(20);
    int passing = 0;
    hub->ReqPlayerTrainList(21, true, [&](const auto& reply) { passing = reply.PlayerID; });
    tell(CGPlayerTrainListRes{.PlayerID = 21});
    EXPECT_EQ(passing, 21);
    EXPECT_THAT(shown, ElementsAre());
    tell(CGPlayerTrainListRes{.PlayerID = 20});
    EXPECT_EQ(openedWith<panel::FriendGarage>().player, 20);
    // Opens at once from the answer kept for 21, so the total stays at 2: one request for 20 and
    // one for 21.
    hub->ShowPlayerGarage(21);
    EXPECT_EQ(openedWith<panel::FriendGarage>().player, 21);
    EXPECT_EQ(asked("CGPlayerTrainListReq"), 2);

    hub->ShowPlayerGarage(22);
    hub->dropPending();  // the line is lost
    // A lost request must not block a new one, so 22 is asked for twice and the total becomes 2 +
    // 2 = 4.
    hub->ShowPlayerGarage(22);
    EXPECT_EQ(asked("CGPlayerTrainListReq"), 4);
}

}  // namespace
