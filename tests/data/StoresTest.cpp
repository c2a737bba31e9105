// The stores beside the railway: what the server says, and what the dialogs read from it.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "SmallWorld.h"
#include "data/AllianceMgr.h"
#include "data/AwardData.h"
#include "data/ChatData.h"
#include "data/DailyNewsData.h"
#include "data/Listeners.h"
#include "data/MarketData.h"
#include "data/NewbieGuide.h"
#include "data/PHIManager.h"
#include "data/SystemAnnounceData.h"
#include "data/TrainGuide.h"

namespace {

using testing::ElementsAre;

struct Stores : testing::Test {
    ~Stores() override { Clock::setReal(); }
};

TEST_F(Stores, AnnouncementsComeInTheirTime) {
    loadSmallWorld({{"StaticSystemAnnounce.js", R"([[5,"{0} got {1}, {1}! {2}"],[200,"stop"]])"},
                    {"StaticAward.js", R"([[12,7,0,0,0,0,"5","10",0]])"},
                    {"lang/cn/SystemAnnounceData.js", R"([[0,"%s-%s"],[3,"%s gold"]])"}});
    const int64_t now = Clock::wallMs();
    SystemAnnounceData store;
    const auto file = [&](int id, int type, int times, int minutes, int64_t end) {
        store.SetSan({.Annid = id,
                      .SysAnnTypeID = type,
                      .Dailytimes = times,
                      .Interval = minutes,
                      .Enddt = static_cast<double>(end),
                      .ParamList = {{"{1} $&"}, {"agid:12"}}});
    };
    file(1, 5, 2, 5, now + 3'600'000);
    file(2, 5, 9, 0, now);  // over already
    file(3, 200, 1, 0, now + 3'600'000);
    std::vector<std::string> said;
    for (int64_t at = now; at < now + 1'200'000; at += 1000) {      // twenty minutes, looked at every second
        if (at == now + 60'000) file(1, 5, 2, 5, now + 3'600'000);  // told again: it goes on counting
        store.CheckSan(at);
        for (std::string text = store.ShiftInfo(); !text.empty(); text = store.ShiftInfo())
            said.push_back(text);
    }
    // What a parameter says is no template, and 5 is less than 10.
    const std::string text = "{1} $& got 5-10 gold, 5-10 gold! {2}";
    EXPECT_THAT(said, ElementsAre(text, text));
    EXPECT_EQ(store.ShiftInfoSys(), "stop");
    EXPECT_EQ(store.ShiftInfoSys(), "");
}

TEST_F(Stores, AwardsAreHandedOutBySource) {
    const auto item = [](int source, int bag, int type, int number, int data = 0) {
        return CGAwardGettedListElement{
            .BagId = bag, .ItemTypeId = type, .GetNumber = number, .Source = source, .Data0 = data};
    };
    AwardData awards;
    awards.AddAgn({});
    awards.AddAgn(
        {{item(AWARD_SOURCE_MISSION, BagType_Part, 3, 1), item(AWARD_SOURCE_MISSION, BagType_Gold, 0, 100),
          item(AWARD_SOURCE_MISSION, BagType_Train, 1, 1, 7), item(6, BagType_Gold, 0, 1),
          item(AWARD_SOURCE_ALLIANCE, BagType_Exp, 0, 5)}});
    awards.AddAgn({{item(AWARD_SOURCE_MISSION, BagType_Gold, 0, 50),
                    item(AWARD_SOURCE_MISSION, BagType_Train, 1, 1, 8)}});
    std::vector<std::string> groups;
    while (awards.NextAgleVec()) {
        std::string text = std::to_string(awards.GetAgleVec().source) + ":";
        for (const auto& entry : awards.GetAgleVec().items)
            text += " " + std::to_string(entry.BagId) + "x" + entry.GetNumber.toBigIntStr();
        groups.push_back(text);
    }
    EXPECT_THAT(groups, ElementsAre("1: 9x5", "2: 7x100 1x1 3x1", "2: 7x50 1x1"));
}

TEST_F(Stores, ChatKeepsTheNewestAndCountsItsFlyingLines) {
    ChatData chat;
    chat.onMsgChatRecordNotice({.World = {{.Sender = 1, .Channel = 0, .Content = "old"}}});
    for (int i = 1; i <= ChatData::kLines; ++i)
        chat.onMsgChatNotice({.Sender = i, .Channel = 0, .Content = "new"});
    EXPECT_EQ(static_cast<int>(chat.getChatData(0).size()), ChatData::kLines);
    EXPECT_EQ(chat.getChatData(0).front().Sender, ChatData::kLines);
    EXPECT_EQ(chat.getChatData(0).back().Content, "new");
    EXPECT_TRUE(chat.getChatData(1).empty());

    for (unsigned i = 0; i < 300; ++i) {  // a chat that never pauses
        EXPECT_EQ(chat.onBarrageStart(), i);
        if (i) chat.onBarrageDel();
    }
    chat.onBarrageDel();
    chat.onBarrageDel();  // one that belonged to another hub
    EXPECT_EQ(chat.onBarrageStart(), 0u);
}

TEST_F(Stores, DailyCityCountsCrews) {
    loadSmallWorld({{"StaticDailyCityScore.js", "[[1,10,1],[1,30,3],[1,60,6]]"},
                    {"StaticDailyCityAward.js", "[[1,4,0,0]]"}});
    for (const auto& [progress, score] : {std::pair(9, 0), {10, 1}, {59, 3}, {60, 6}, {1000, 6}})
        EXPECT_EQ(DailyNewsData::calcDailyScore(progress, 1), score);
    DailyNewsData news;
    news.onMsgDailyCityNotice({.Dctype = 0,
                               .StationID = 5,
                               .StationID21 = 6,
                               .StationID22 = 7,
                               .Awardnum1 = 1,
                               .List = {{7, 9}, {8, 60}},
                               .List2 = {{8, 1}}});
    EXPECT_FALSE(news.canGetAward(7, 1));  // the crew has enough, but he has done nothing
    news.onMsgDailyCityNumNotice({.PlayerId = 8, .Num = 30, .Dctype = 1});
    news.onMsgDailyCityNumNotice({.PlayerId = 7, .Num = 10, .Dctype = 1});
    EXPECT_TRUE(news.canGetAward(7, 1));
    EXPECT_FALSE(news.canGetAward(7, 2));
    EXPECT_EQ(news.getStationId(2, 1), 7);
    news.onMsgDailyCityNotice({.Dctype = 2, .StationID21 = 1, .StationID22 = 2});
    EXPECT_EQ(news.getProgress(8, 1), 30);
    news.onMsgDailyCityStationChgNotice({.StationId = 9});
    EXPECT_TRUE(news.isAwardGetted(1, 1));
    EXPECT_EQ(news.getTotalPoint(1), 0);
}

struct Asker : Tracked {
    std::string name;
};

TEST_F(Stores, NamesAreAskedForOnce) {
    loadSmallWorld({{"lang/cn/PHIManager.js", R"([[0,"player %d"]])"}});
    PHIManager heads;
    auto gone = std::make_unique<Asker>();
    Asker first, second, third;
    const auto ask = [&](Asker& asker, int player) {
        return heads.OptPhile(player, &asker, [&](const PHIData& data) { asker.name = data.pui.name; });
    };
    heads.OptPhile(5, gone.get(),
                   [&](const PHIData&) { ADD_FAILURE() << "called for someone who has gone"; });
    EXPECT_TRUE(ask(first, 5));
    heads.OptPhile(5, &second, [&](const PHIData&) { heads.RemoveCb(5, &third); });
    EXPECT_TRUE(ask(third, 5));
    ask(third, 6);
    EXPECT_THAT(heads.OnUpdate(), ElementsAre(5, 6));
    EXPECT_THAT(heads.OnUpdate(), ElementsAre());
    gone.reset();
    heads.PushPhile({.PlayerID = 5, .NickName = "Li"});
    heads.PushPhile({.PlayerID = 9, .NickName = "nobody asked"});
    EXPECT_EQ(first.name, "Li");
    EXPECT_EQ(third.name, "");  // taken back by the second one
    heads.PushPhile({.PlayerID = 6});
    EXPECT_EQ(third.name, "player 6");
    EXPECT_FALSE(ask(third, 5));
    EXPECT_EQ(third.name, "Li");
    EXPECT_EQ(heads.find(9), nullptr);
}

TEST_F(Stores, AlliancesKnowWhoMayApply) {
    std::string fees;
    for (int id = 14; id <= 78; ++id)
        fees += (fees.empty() ? "[" : ",[") + std::to_string(id) + R"(,"","",)" + std::to_string(id) +
                ",0,0,0,0,0]";
    loadSmallWorld({{"StaticCommodity.js", "[" + fees + "]"}});
    AllianceMgr alliances;
    alliances.alliances.reply = {
        .AllNumber = 13,
        .AlliedList = {{.AlliedID = 1, .CurMember = 10, .MaxMember = 10},
                       {.AlliedID = 2, .CurMember = 3, .MaxMember = 10},
                       {.AlliedID = 3, .CurMember = 3, .MaxMember = 10, .RecruitStatus = 1}}};
    const auto states = [&] {
        std::vector<int> all;
        for (const AllianceData& row : alliances.GetAlVec()) all.push_back(row.state);
        return all;
    };
    EXPECT_THAT(states(), ElementsAre(0, 1, 0));
    alliances.OnApplySucceed(2), alliances.OnApplySucceed(99);
    EXPECT_THAT(states(), ElementsAre(0, 3, 0));
    EXPECT_EQ(alliances.GetAlVecApp().size(), 1u);
    alliances.ain = {.AlliedID = 7, .MaxMember = 20};
    EXPECT_THAT(states(), ElementsAre(0, 0, 0));
    EXPECT_EQ(alliances.alliances.maxPage(), 3);
    alliances.alliances.page = 5;
    EXPECT_EQ(alliances.alliances.pageInView(), 3);

    // Each fee names its own commodity.
    EXPECT_EQ(AllianceMgr::GetCreateFeeByMembers(100), 23);
    EXPECT_EQ(AllianceMgr::GetManageFeeByMembers(10), 24);
    const struct {
        int from, to, fee;
    } kImprovements[] = {{10, 20, 34},  {10, 100, 42}, {20, 30, 43},  {30, 40, 51},
                         {90, 100, 78}, {20, 20, 0},   {100, 110, 0}, {0, 20, 0}};
    for (const auto& [from, to, fee] : kImprovements) {
        alliances.ain->MaxMember = from;
        EXPECT_EQ(alliances.GetImproveFeeByMembers(to), fee) << from << " to " << to;
    }
}

// --- Guides

struct Host : GuideHost {
    std::vector<std::string> said;
    void showGuide(const StaticGuideBean& step, int) override {
        said.push_back("show " + std::to_string(step.id));
    }
    void hideGuide() override { said.push_back("hide"); }
    void ReqSynGuide(int step) override { said.push_back("done " + std::to_string(step)); }
    void answer(const AnyMessage&) override {}
    void leaveForceGuide(int) override { said.push_back("leave"); }
};

TEST_F(Stores, LaterGuideStepsComeOnce) {
    // 50 comes with level 5, 60 with a quest, 90 greets in a province and is nobody's step
    loadSmallWorld({{"StaticGuide.js", "[[50,1,0,0,0,1,0,5,0],[60,3,0,0,0,2,7,8,0],[90,0,0,0,0,1,0,0,0]]"}});
    Railway railway;
    Host host;
    TrainGuide guide(railway, host);
    guide.Init({{{50}, {60}, {90}, {777}}});
    guide.CheckGuide_LevelUp(4);
    guide.ShowStep(90);
    guide.CheckGuide_LevelUp(5);
    EXPECT_EQ(guide.shown()->id, 90) << "a greeting is read to its end";
    guide.TryDoGuide(GuideOp_ButtonNext);
    guide.TryDoGuide(GuideOp_ClickCity);  // not its operation
    EXPECT_EQ(guide.shown()->id, 50);
    guide.TryDoGuide(GuideOp_ButtonNext);
    EXPECT_EQ(guide.shown(), nullptr);
    guide.CheckGuide_LevelUp(5);
    EXPECT_THAT(host.said, ElementsAre("show 90", "hide", "hide", "done 50"));
    host.said.clear();

    guide.CheckGuide_QuestComplete(8);
    guide.ShowStep(90);
    EXPECT_EQ(guide.shown()->id, 90);
    guide.TryDoGuide(GuideOp_ButtonNext);
    EXPECT_EQ(guide.shown()->id, 60);
    guide.TryDoGuide(GuideOp_TrainListButton);
    EXPECT_THAT(host.said, ElementsAre("show 60", "show 90", "hide", "hide", "done 60"));
}

TEST_F(Stores, ATipThatIsDueWaitsForTheOneThatIsShown) {
    // 50 and 51 come with levels 5 and 6, 60 with a quest, 70 whenever a train stands idle
    loadSmallWorld({{"StaticGuide.js",
                     "[[50,1,0,0,0,1,0,5,0],[51,1,0,0,0,1,0,6,0],[60,3,0,0,0,1,0,8,0],"
                     "[70,5,0,0,0,1,0,0,0]]"}});
    Railway railway;
    addStation(railway, 1);
    addTrain(railway, 1, 1, 1);
    Host host;
    TrainGuide guide(railway, host);
    guide.Init({{{50}, {51}, {60}, {70}}});
    guide.CheckGuide_FreeTrain(1, true);  // comes again, so it may be replaced
    guide.CheckGuide_LevelUp(4, 7);
    for (int twice = 0; twice < 2; ++twice) {
        guide.CheckGuide_QuestComplete(8);
        guide.CheckGuide_LevelUp(5);
        guide.CheckGuide_FreeTrain(1, true);
    }
    EXPECT_THAT(host.said, ElementsAre("show 70", "show 50"));
    host.said.clear();
    for (int tip = 0; tip < 3; ++tip) guide.TryDoGuide(GuideOp_ButtonNext);
    EXPECT_THAT(host.said,
                ElementsAre("hide", "done 50", "show 51", "hide", "done 51", "show 60", "hide", "done 60"));
    EXPECT_EQ(guide.shown(), nullptr);
}

TEST_F(Stores, HintsFitThePlayersState) {
    loadSmallWorld({{"StaticQuest.js", R"([[4,4,0,"","","3",0,0,0,0,0,0,0,0,0,0,0,""]])"}});
    Railway railway;
    for (int id = 1; id <= 2; ++id) addStation(railway, id);
    addTrain(railway, 1, 1, 1);
    railway.SwitchTrain(1);
    railway.SetGoodsDataList(1,
                             {.RefreshStatus = 1, .GoodsList = {{1, 1, 1, 2}, {2, 1, 1, 2}, {3, 2, 1, 2}}});
    CGPlayerInfoNotice player{.Level = 5, .Gold = 1'000'000, .IsPassGuide = 1};
    const CGMissionListElement buyStation{.MissionTypeID = 4, .Progress = 2, .State = QuestState_Processing};
    const CGMissionListElement* quest = nullptr;
    const auto at = [&](int panel) { return NewbieGuide{railway, player, panel, quest}; };
    const auto near = [](int, int) { return 300.; };

    EXPECT_EQ(at(CUR_PANEL_MAP).CSGFirstEnterGame(), 1);
    EXPECT_TRUE(at(CUR_PANEL_STATION).CSGLoadGoods().cargo);
    EXPECT_FALSE(at(CUR_PANEL_STATION).CSGWillDepotTrain());
    for (const int goods : {1, 2, 3}) railway.LoadGoods(goods);
    EXPECT_FALSE(at(CUR_PANEL_STATION).CSGLoadGoods().cargo);
    EXPECT_TRUE(at(CUR_PANEL_STATION).CSGWillDepotTrain());
    EXPECT_EQ(at(CUR_PANEL_MAP_WP).CSGTargetStation(), 2);
    EXPECT_FALSE(at(CUR_PANEL_MAP_WP).CSGTargetDepart());
    railway.GetTrainData()->route = {1, 2};
    EXPECT_EQ(at(CUR_PANEL_MAP_WP).CSGTargetStation(), InvalidID);
    EXPECT_TRUE(at(CUR_PANEL_MAP_WP).CSGTargetDepart());

    EXPECT_TRUE(at(CUR_PANEL_MAP).CSGBuyStation(near).empty());
    quest = &buyStation;
    EXPECT_THAT(at(CUR_PANEL_MAP).CSGBuyStation(near), ElementsAre(3));
    EXPECT_THAT(at(CUR_PANEL_MAP).CSGBuyStation([](int, int) { return 301.; }), ElementsAre());
    EXPECT_FALSE(at(CUR_PANEL_STATION).CSGLoadGoods().marker);  // one thing after the other
    railway.InactiveStation(2);
    EXPECT_THAT(at(CUR_PANEL_MAP).CSGBuyStation(near), ElementsAre(2));  // no train gets to 3 any more
    player.Gold = 1;
    EXPECT_THAT(at(CUR_PANEL_MAP).CSGBuyStation(near), ElementsAre());
    player.Level = 6;
    EXPECT_TRUE(at(CUR_PANEL_STATION).CSGWillBuyStation());
    EXPECT_FALSE(at(CUR_PANEL_STATION).CSGWillDepotTrain());
    player.IsPassGuide = 0;
    EXPECT_FALSE(at(CUR_PANEL_STATION).CSGWillBuyStation());
}

TEST(Listening, TheDeadAreForgottenAlsoAfterOneThatThrew) {
    struct Owner : Tracked {};
    Listeners<int> listeners;
    Owner stays;
    auto goes = std::make_unique<Owner>();
    const auto held = std::make_shared<int>();
    listeners.listen(goes.get(), [held](int) {});
    listeners.listen(&stays, [](int news) {
        if (news == 1) throw news;
    });
    EXPECT_THROW(listeners.tell(1), int);
    goes.reset();
    listeners.tell(2);
    EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
