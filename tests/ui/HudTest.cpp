#include <set>

#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/PosMgr.h"
#include "staticdata/FuncFormulas.h"
#include "tests/player/HubStage.h"
#include "ui/main/MainPanel.h"

namespace {

/// Tells that it was opened, and leaves the display uncovered.
struct Unseen : GameDialog {
    explicit Unseen(std::function<void()> tell) : tell(std::move(tell)) {}
    void build() override {}
    void open() override {
        tell();
        close();
    }
    std::function<void()> tell;
};

/// The main screen above real views.
struct Hud : HubStage {
    struct Place {
        std::string kind, text;
        Rect box;
    };
    Ref<GameSceneLayer> scenes;
    Ref<MainPanel> screen;
    std::vector<Panel> opened;
    static constexpr int kStation = 47;

    static void SetUpTestSuite() {
        HubStage::SetUpTestSuite();
        PosMgr::Reset();
        for (const char* list :
             {"rgba8888_002", "rgba8888_003", "rgba8888_004", "rgba4444_000", "rgba4444_001", "rgba4444_003",
              "rgba4444_004", "rgb555a1_001", "rgb555a1_002"})
            frames::load("ui/" + std::string(list) + ".plist");
    }
    void build(Size size) {
        setScreen(size.w, size.h, size.h < 640 ? 0.8f : 1);
        director::setDesignSize(size);
        scenes = make<GameSceneLayer>();
        setViews(scenes);
        screen = make<MainPanel>(scenes, [this](Panel panel) -> GameDialog* {
            return make<Unseen>([this, panel] { opened.push_back(panel); });
        });
        director::scene()->add(scenes, -2);
        director::scene()->add(screen, -1);
        scenes->showMap();
    }
    void TearDown() override {
        scenes = nullptr;
        screen = nullptr;
        HubStage::TearDown();
        setScreen(960, 640);
        director::setDesignSize({960, 640});
    }
    void clear() {
        scenes->removeFromParent();
        screen->removeFromParent();
    }
    /// A train in a station; its number.
    int stand() {
        tell(CGStationListNotice{.StationList = {{.StationID = kStation, .Level = 1}}});
        edit(hub->railway)
            .NewTrainData({.BagID = 1, .InBagID = 1}, {.TrainTypeID = 1,
                                                       .SrcStationID = kStation,
                                                       .InService = 1,
                                                       .RangeLevel = 1,
                                                       .SpeedLevel = 1});
        return 1;
    }
    static void pass(float seconds) {
        for (float t = 0; t < seconds; t += 0.1f) director::step(0.1f);
    }
    /// What is on the screen and has this text or picture; all buttons and texts for none.
    static std::vector<Place> find(const std::string& text) {
        std::vector<Place> found;
        std::istringstream lines(script::tree());
        for (std::string line; std::getline(lines, line);) {
            const auto value = [&](const std::string& key) {
                return line.substr(line.find("\"" + key + "\":") + key.size() + 3);
            };
            const auto word = [&](const std::string& key) {
                return value(key).substr(1, value(key).find('"', 1) - 1);
            };
            if (word("kind") == script::kDialog) continue;  // it has no place
            const auto number = [&](const std::string& key) { return std::stof(value(key)); };
            const Place place{
                word("kind"), word("text"), {number("x"), number("y"), number("w"), number("h")}};
            if (text.empty() ? place.kind != "picture" : place.text == text) found.push_back(place);
        }
        return found;
    }
    static void tap(Vec2 at) {
        director::viewSeen();
        director::touchBegan(0, at);
        director::step(0.05f);
        director::touchEnded(0, at);
        pass(0.3f);
    }
    static std::string where(Size size) {
        return "on " + std::to_string(int(size.w)) + " x " + std::to_string(int(size.h));
    }
};

constexpr Size kScreens[] = {{1136, 640}, {960, 640}, {1024, 768}, {1136, 524}, {1136, 474}};

TEST_F(Hud, WhoeverTapsWhatTheGuideShowsGetsToItsEnd) {
    for (const Size size : kScreens) {
        newHub(false);
        edit(hub->info).Level = 1;
        build(size);
        const StaticProvinceBean* province = StaticMgr::GetProvinceVec()->m_vec[0];
        tell(CGStationListNotice{.StationList = {{.StationID = province->stations[0]},
                                                 {.StationID = province->stations[1]},
                                                 {.StationID = province->stations[2]}}});
        tell(CGGuideNotice{});
        pass(0.5f);
        int taps = 0;
        for (; hub->guide.shown() && taps < 30; ++taps) {
            Place shown;
            for (const char* what : {"下一步", "开始", "好的", "是", "zheng_zao.png"})
                if (const auto places = find(what); shown.text.empty() && !places.empty())
                    shown = places.back();
            tap(shown.box.centre());
            pass(1);
        }
        EXPECT_FALSE(hub->guide.shown())
            << "step " << (hub->guide.shown() ? hub->guide.shown()->id : 0) << ' ' << where(size);
        clear();
    }
}

TEST_F(Hud, NothingStandsInTheWayOfAnythingElse) {
    for (const Size size : kScreens) {
        build(size);
        const int train = stand();
        const std::pair<const char*, std::function<void()>> kViews[] = {
            {"map", [&] { scenes->showMap(); }},
            {"station", [&] { hub->EnterStation(kStation); }},
            {"loaded",
             [&] {
                 tell(CGGoodsListRes{.RefreshStatus = 1, .GoodsList = {{1, 1, kStation, kStation + 1}}});
                 EXPECT_EQ(hub->LoadGoods(1), 1);
             }},
            {"planning", [&] { hub->WillStartTrain(); }},
            {"idle run", [&] { hub->WillStartTrainGuaJi(train); }},
            {"running", [&] { scenes->showRunning(train); }},
        };
        for (const auto& [view, show] : kViews) {
            show();
            pass(2);
            ui::box().closeAllWaits();
            scenes->setVisible(false);
            const std::vector<Place> things = find("");
            scenes->setVisible(true);
            EXPECT_GT(things.size(), 5u) << view;
            for (size_t i = 0; i < things.size(); ++i) {
                const Rect& a = things[i].box;
                EXPECT_TRUE(a.x > -4 && a.y > -4 && a.right() < size.w + 4 && a.top() < size.h + 4)
                    << things[i].text << " leaves the screen: " << view << ' ' << where(size);
                for (size_t j = 0; j < i; ++j) {
                    const Rect& b = things[j].box;
                    const float w = std::min(a.right(), b.right()) - std::max(a.x, b.x),
                                h = std::min(a.top(), b.top()) - std::max(a.y, b.y);
                    const bool inside = things[i].kind == "label" && w > a.w - 6 &&
                                        h > a.h - 6;  // what is written on a button
                    EXPECT_FALSE(w > 4 && h > 4 && !inside)
                        << things[i].text << " and " << things[j].text << ": " << view << ' ' << where(size);
                }
            }
        }
        clear();
    }
}

TEST_F(Hud, NoButtonIsDead) {
    build({1136, 640});
    const int train = stand();
    const std::function<void()> kViews[] = {[&] { hub->EnterStation(kStation); },
                                            [&] {
                                                edit(hub->railway).ResStartTrain(train, {kStation, kStation});
                                                scenes->showRunning(train);
                                            }};
    for (const auto& show : kViews) {
        const auto look = [&] {
            ui::box().closeAllWaits();
            ui::box().closeTop();
            show();
            pass(5);  // until the last notice has gone
            ui::box().closeAllWaits();
            scenes->setVisible(false);
            return script::tree();
        };
        look();
        std::vector<Place> buttons = find("");
        std::erase_if(buttons, [](const Place& place) { return place.kind != "button"; });
        std::ranges::stable_partition(buttons, [](const Place& place) {
            return place.text != "btn_ico_close.png";
        });  // folds others away
        EXPECT_GT(buttons.size(), 3u);
        for (const Place& button : buttons) {
            const std::string before = look();
            opened.clear();
            scenes->setVisible(true);
            tap(button.box.centre());
            scenes->setVisible(false);
            EXPECT_TRUE(script::tree() != before || ui::box().isWaiting() || !opened.empty())
                << button.text << " in view " << views().current();
            scenes->setVisible(true);
        }
    }
}

TEST_F(Hud, NoTapReachesACityThroughWhatLiesOverIt) {
    build({960, 640});
    const int train = stand();
    ChinaMap* map = scenes->GetMapLayer();
    tell(CGStationListNotice{.StationList = {{.StationID = kStation + 1, .Level = 1}}});
    const auto reachesCity = [&](int usetage, Vec2 at) {
        ui::box().closeTop();
        scenes->showMap(usetage, train);
        pass(0.1f);
        const Vec2 city = map->GetStationByID(kStation + 1)->place(),
                   way = (at - Vec2{SCR_W2, SCR_H2}) * (1 / map->geometry().scale);
        map->FocusTo({city.x - way.x, city.y + way.y});
        tap(at);
        return ui::box().GetShow() || scenes->current() == CUR_PANEL_STATION;  // it is too far, or entered
    };
    const Vec2 bar{350, 625}, time{200, 568}, grayStart{903, 57}, open{480, 320};
    for (const Vec2 at : {bar, time, grayStart})
        EXPECT_FALSE(reachesCity(CHINA_MAP_USETAGE_START_TRAIN, at)) << at.x;
    EXPECT_TRUE(reachesCity(CHINA_MAP_USETAGE_START_TRAIN, open));
    EXPECT_FALSE(reachesCity(CHINA_MAP_USETAGE_NORMAL, bar));
    EXPECT_TRUE(reachesCity(CHINA_MAP_USETAGE_NORMAL, open));
}

TEST_F(Hud, WordsOnTheMapKeepOffTheButtons) {
    constexpr int kOpenAStation = 4;
    build({960, 640});
    stand();
    edit(hub->info).Gold = BigNum(1'000'000);
    edit(hub->info).AllStationOpen = 1;
    edit(hub->missions)[kOpenAStation] = {.MissionTypeID = kOpenAStation, .State = QuestState_Processing};
    scenes->showMap();
    hub->changes.report(Change::Missions);
    ChinaMap* map = scenes->GetMapLayer();
    const Vec2 home = map->GetStationByID(kStation)->place();
    for (int i = 0; i < 49; ++i) {
        map->FocusTo(home + Vec2{i % 7 * 150.f - 450, i / 7 * 100.f - 300});
        pass(0.5f);
        for (const Place& words : find("可以开通"))
            for (const char* key : {"btn_ico_return_up.png", "btn_ico_trainlist.png", "enlarge_up.png"})
                for (const Place& button : find(key))
                    EXPECT_FALSE(words.box.intersects(button.box)) << key << ' ' << i;
    }
}

TEST_F(Hud, ATrainThatComesToTheEmptyPlatformCanBeStarted) {
    constexpr int kOther = 48;
    build({960, 640});
    const int train = stand();
    tell(CGStationListNotice{.StationList = {{.StationID = kOther, .Level = 1}}});
    edit(hub->railway).ResStartTrain(train, {kStation, kOther});
    hub->EnterStation(kOther);
    pass(1);
    ui::box().closeAllWaits();
    tell(CGArrivalNotice{.StationIndex = 2, .TrainID = train});
    pass(3);
    ASSERT_TRUE(play("tap btn_ico_start_up.png"));
    EXPECT_EQ(scenes->current(), CUR_PANEL_MAP_WP);
}

TEST_F(Hud, ATripIsHurriedOnlyForWhatWasAskedAndWhileItLasts) {
    constexpr int kOther = 48;
    build({960, 640});
    const int train = stand();
    tell(CGStationListNotice{.StationList = {{.StationID = kOther, .Level = 1}}});
    edit(hub->railway).ResStartTrain(train, {kStation, kOther});
    edit(hub->info).Token = 1'000'000;
    views().showRunning(train);
    pass(1);
    ASSERT_TRUE(play("tap 加速\nwait 500"));
    edit(hub->info).Level = Func::kFreeArrivalLevel + 1;  // from here on it costs tokens
    ASSERT_TRUE(play("tap 是\nuntil 点卷，确定加速吗？\nwait 500"));
    EXPECT_EQ(std::ranges::count(sent, "CGDirectArrivalReq"), 0);
    tell(CGArrivalNotice{.StationIndex = 2, .TrainID = train});
    pass(1);
    ui::box().closeAllWaits();
    ASSERT_TRUE(play("tap 是\nwait 500"));
    EXPECT_EQ(std::ranges::count(sent, "CGDirectArrivalReq"), 0);
}

TEST_F(Hud, ASavedRouteIsStartedByOneTapAndACaptainStopped) {
    constexpr int kNear = 174, kCaptain = 5;
    build({960, 640});
    const int train = stand();
    edit(hub->railway).ActiveStation({.StationID = kNear, .Level = 1});
    edit(hub->railway).savedRoutes.emplace()[2] = {kStation, kNear};
    hub->SwitchTrain(train);
    hub->WillStartTrain();
    pass(1);
    ASSERT_TRUE(play("tap 路线3\ntap 是"));
    ASSERT_TRUE(hub->pending<CGStartTrainsReq>());
    EXPECT_EQ(hub->pending<CGStartTrainsReq>()->WayStationIDList.at(0).StationID, kNear);
    tell(CGStartTrainsRes{.TrainID = train});

    edit(hub->railway)
        .setCaptain({.InBagID = kCaptain}, {.CaptainTypeID = 1,
                                            .Slot0 = CaptainSkillIndex_AutoSend,
                                            .Levle0 = 1,
                                            .IsWork = 1,
                                            .TrainID = train,
                                            .Looks = 1});
    pass(1);
    ASSERT_TRUE(play("tap btn_ico_stop_up.png"));
    EXPECT_EQ(hub->pending<CGCapStopAutoSendReq>()->CapID, kCaptain);
}

/// Captains' trips may be told of in lists of trains alone.
TEST_F(Hud, WhoWatchesATrainThatRestsGetsOutUntilItGoesOn) {
    build({960, 640});
    const int train = stand();
    edit(hub->info).IsPassGuide = 1;
    const auto news = [&](int destination) {
        tell(CGItemListRes{.PacketType = BagType_Train,
                           .ItemList = {{.BagID = 1, .InBagID = train}},
                           .ItmeListTrain = {{.TrainTypeID = 1,
                                              .SrcStationID = kStation,
                                              .DestStationID = destination,
                                              .InService = 1,
                                              .RangeLevel = 1,
                                              .SpeedLevel = 1}}});
    };
    news(kStation + 1);
    hub->SwitchTrain(train);
    pass(5);
    news(0);
    pass(2);
    EXPECT_EQ(scenes->current(), CUR_PANEL_RUN);
    pass(2);
    EXPECT_EQ(scenes->current(), CUR_PANEL_STATION);
    news(kStation + 1);
    EXPECT_EQ(scenes->current(), CUR_PANEL_RUN);
    edit(hub->railway).DelTrain(train);
    pass(4);
    EXPECT_EQ(scenes->current(), CUR_PANEL_STATION);
}

TEST_F(Hud, TrainsAreLeafedThroughAsFastAsAFingerTaps) {
    build({1136, 640});
    const int train = stand();
    edit(hub->railway)
        .NewTrainData({.BagID = 1, .InBagID = train + 1},
                      {.TrainTypeID = 1, .SrcStationID = kStation, .InService = 1});
    hub->SwitchTrain(train);
    pass(1);
    ui::box().closeAllWaits();
    const Vec2 arrow = find("arrow1_up.png").at(0).box.centre();
    tap(arrow);
    for (const int next : {train, train + 1}) {
        director::touchBegan(0, arrow);
        director::touchEnded(0, arrow);
        EXPECT_EQ(hub->railway.curTrain, next);
        director::step(0.1f);
    }
}

TEST_F(Hud, TheFoldedTrackerWaitsForNewsOfAQuest) {
    build({960, 640});
    const auto& quests = StaticMgr::GetQuestVec()->m_vec;
    const auto* quest =
        *std::ranges::find_if(quests, [](const auto* row) { return row->type == QuestType_Normal; });
    CGMissionNotice news{.MissionTypeID = quest->id, .State = QuestState_Processing};
    tell(news);
    pass(0.2f);
    ASSERT_TRUE(play("tap 354,501"));
    tell(CGGoldChangeNotice{.Gold = 1});
    pass(0.2f);
    EXPECT_FALSE(reads(quest->title));
    news.Progress = BigNum(quest->amount) + 1;
    tell(news);
    pass(0.2f);
    EXPECT_TRUE(reads(quest->title) && reads(quest->amount + "/" + quest->amount));
}

TEST_F(Hud, ATipWaitsUntilTheDialogsAreClosed) {
    constexpr int kTip = 50;
    build({1136, 640});
    ui::tell("...");
    edit(hub->guide).ShowStep(kTip);
    pass(0.5f);
    EXPECT_TRUE(find("知道了").empty());
    ui::box().closeTop();
    pass(0.5f);
    ASSERT_EQ(find("知道了").size(), 2u);  // the button and its text
    tap(find("知道了")[0].box.centre());
    EXPECT_TRUE(find("知道了").empty());
    EXPECT_FALSE(hub->guide.shown());
}

}  // namespace
