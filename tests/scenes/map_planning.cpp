// The map with a player: routes are planned by tapping cities, and what it shows follows the hub.
#include <gtest/gtest.h>

#include <set>

#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/FrameLists.h"
#include "engine/Script.h"
#include "foundation/Format.h"
#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/RoutePlan.h"
#include "tests/player/Edit.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

namespace {

constexpr int kBeijing = 1, kTianjin = 2, kGuangzhou = 200, kUrumqi = 330, kWujiaqu = 346;

class MapTest : public testing::Test {
 protected:
    static void SetUpTestSuite() {
        files::addSearchPath(ASSETS);
        StaticMgr::setReader(files::read);
        StaticMgr::init();
        for (const char* list : {"ui/rgba8888_002.plist", "ui/rgba8888_003.plist"}) frames::load(list);
    }
    static void TearDownTestSuite() { files::clearSearchPaths(); }

    void SetUp() override {
        edit(hub.info).IsPassGuide = 1;
        edit(hub.info).Level = 50;
        CGStationListNotice stations;
        for (const int id : {kBeijing, kTianjin, kGuangzhou})
            stations.StationList.push_back({.StationID = static_cast<uint16_t>(id), .Level = 1});
        edit(hub.railway).SetStationList(stations);
        CGItemListElement item;
        item.InBagID = 7;
        CGItemListElementTrain train;
        train.TrainTypeID = 1;  // doesn't get far
        train.SrcStationID = kBeijing;
        train.InService = TRAIN_IN_SERVICE;
        train.RangeLevel = train.SpeedLevel = train.WeightLevel = train.PowerLevel = 1;
        edit(hub.railway).NewTrainData(item, train);

        scenes = make<GameSceneLayer>();
        director::scene()->add(scenes);
        setViews(scenes);
        map = scenes->GetMapLayer();
    }
    void TearDown() override {
        ui::box().closeTop();
        setViews(nullptr);
        director::resetScene();
    }
    /// On the city's middle, wherever the map is; by somebody who looks first.
    void tap(int station, Vec2 beside = {}) {
        director::viewSeen();
        map->FocusToStation(station);
        const Vec2 at = map->GetStationByID(station)->localToWorld({0, 0}) + beside;
        director::touchBegan(0, at);
        director::touchEnded(0, at);
        director::step(0.03f);
    }
    const std::vector<int>& route() { return hub.railway.GetTrainDataByID(7)->route; }

    GamePlayer hub;
    GameSceneLayer* scenes = nullptr;
    ChinaMap* map = nullptr;
};

TEST_F(MapTest, ARouteGrowsByTapsWithinTheTrainsRange) {
    scenes->showMap(CHINA_MAP_USETAGE_START_TRAIN, 7);
    director::step(0.03f);
    EXPECT_EQ(scenes->current(), CUR_PANEL_MAP_WP);
    EXPECT_EQ(route(), (std::vector{kBeijing}));
    ASSERT_LT(hub.railway.GetTrainDataByID(7)->GetTrainRange(hub.railway), 4000);
    EXPECT_TRUE(map->GetStationByID(kTianjin)->state().lit);
    EXPECT_FALSE(map->GetStationByID(kGuangzhou)->state().lit);

    int reports = 0;
    hub.changes.listen(map, [&](const Change& change) { reports += change.what == Change::Selection; });
    tap(kTianjin);
    EXPECT_EQ(route(), (std::vector{kBeijing, kTianjin}));
    EXPECT_GT(reports, 0);
    tap(kTianjin);  // the last stop again
    EXPECT_EQ(route().size(), 2u);
    EXPECT_FALSE(ui::box().GetShow());
    tap(kGuangzhou);
    EXPECT_EQ(route().size(), 2u);
    EXPECT_TRUE(ui::box().GetShow());
    ui::box().closeTop();
    tap(kBeijing);
    EXPECT_EQ(route(), (std::vector{kBeijing, kTianjin, kBeijing}));

    edit(hub.info).AllStationOpen = 1;
    edit(hub.railway).ActiveStation({.StationID = kWujiaqu, .Level = 1});
    hub.changes.report(Change::Stations);
    director::step(0.03f);
    map->GetStationByID(kWujiaqu)->ShowArrow(Station::Destination);
    map->OnZoom(0.3f);
    tap(kUrumqi, {-5, 10});
    EXPECT_TRUE(ui::box().GetShow()) << "a name of the player's own, on a city that no train can go to";
    ui::box().closeTop();

    map->RollBack();
    map->RollBack();
    map->RollBack();  // the station of departure stays
    EXPECT_EQ(route(), (std::vector{kBeijing}));
    TrainData draft = *hub.railway.GetTrainDataByID(7);
    EXPECT_FALSE(removeLastStop(draft)) << "the map would look for a stop that isn't there";
}

TEST_F(MapTest, AFingerThatMovesTheMapTapsNothing) {
    scenes->showMap(CHINA_MAP_USETAGE_START_TRAIN, 7);
    map->FocusToStation(kTianjin);
    const Vec2 at = map->GetStationByID(kTianjin)->localToWorld({0, 0});
    const Vec2 corner = map->geometry().corner;
    for (const float way : {10.f, 30.f}) {
        director::touchBegan(0, at);
        director::touchMoved(0, at + Vec2{way, 0});
        director::touchEnded(0, at + Vec2{way, 0});
        EXPECT_EQ(route().size(), way < 18 ? 2u : 1u);
        map->ClearWayPoint();
        map->FocusToStation(kTianjin);
    }
    EXPECT_EQ(map->geometry().corner, corner);

    // Two fingers zoom, and the one that stays moves the map within the limits of the new scale.
    director::touchBegan(1, {300, 300});
    director::touchBegan(2, {500, 300});
    director::touchMoved(2, {510, 300});
    director::touchMoved(2, {405, 300});
    EXPECT_FLOAT_EQ(map->geometry().scale, 0.5f);
    director::touchEnded(2, {405, 300});
    for (int i = 0; i < 200; ++i) director::touchMoved(1, {300.f + 900 * float(i % 2), 300});
    director::touchEnded(1, {300, 300});
    EXPECT_GE(map->geometry().view().right(), 0);
}

TEST_F(MapTest, ARestingThumbLeavesTheMapToTheOther) {
    scenes->showMap(CHINA_MAP_USETAGE_START_TRAIN, 7);
    constexpr Vec2 kMiddle{480, 320};
    for (const Vec2 thumb : {Vec2{2, 300}, Vec2{200, 200}}) {
        director::touchBegan(1, thumb);
        director::step(1);
        map->FocusToStation(kTianjin);
        director::touchBegan(2, kMiddle);
        director::touchEnded(2, kMiddle);
        EXPECT_EQ(route().size(), 2u) << thumb.x;
        director::touchEnded(1, thumb);
        map->ClearWayPoint();
    }
    // Fingers that move together zoom, wherever and whenever they have come.
    for (const float later : {0, 1}) {
        const float scale = map->geometry().scale;
        director::touchBegan(1, {2, 300});
        director::step(later);
        director::touchBegan(2, {902, 300});
        director::step(later);
        for (const float way : {75, 150}) {
            director::touchMoved(1, {2 + way, 300});
            director::touchMoved(2, {902 - way, 300});
        }
        EXPECT_LT(map->geometry().scale, scale) << later;
        director::touchEnded(1, {152, 300});
        director::touchEnded(2, {752, 300});
        EXPECT_EQ(route().size(), 1u);
    }
    // So do the strokes of one finger, however long it pauses while the other stays.
    map->OnZoom(1);
    director::touchBegan(1, {300, 300});
    for (int stroke = 0; stroke < 3; ++stroke) {
        const float scale = map->geometry().scale;
        director::touchBegan(2, {700, 300});
        for (const float x : {650, 600}) director::touchMoved(2, {x, 300});
        director::touchEnded(2, {600, 300});
        EXPECT_LT(map->geometry().scale, scale) << stroke;
        director::step(1);
    }
    map->FocusToStation(kTianjin);
    director::touchBegan(2, kMiddle);
    director::touchEnded(2, kMiddle);
    EXPECT_EQ(route().size(), 2u) << "a tap is a tap, also beside it";
    director::touchEnded(1, {300, 300});
    // Who holds the phone may have come with the other finger, or with a tap that trembled.
    for (const auto& [thumb, first] : {std::pair(2.f, 600.f), {300.f, 695.f}}) {
        director::touchBegan(1, {thumb, 300});
        float scale = 0;
        for (const float to : {first, 600.f, 600.f}) {
            director::touchBegan(2, {700, 300});
            for (const float x : {(700 + to) / 2, to}) director::touchMoved(2, {x, 300});
            director::touchEnded(2, {to, 300});
            if (scale > 0) EXPECT_EQ(map->geometry().scale, scale) << thumb;
            scale = map->geometry().scale;
            director::step(1);
        }
        director::touchEnded(1, {thumb, 300});
    }
}

TEST_F(MapTest, ACityUnderADialogThatHasJustOpenedTakesNoTap) {
    scenes->showMap(CHINA_MAP_USETAGE_START_TRAIN, 7);
    MyMaskLayer::setRoot(director::scene());
    map->FocusToStation(kTianjin);
    constexpr Vec2 kMiddle{480, 320};
    for (const bool covered : {true, false}) {
        director::touchBegan(0, kMiddle);
        const Ref<Node> mask = make<MyMaskLayer>(kBlack, Size{SCR_W, SCR_H});
        if (covered) director::scene()->add(mask, 1);
        director::touchEnded(0, kMiddle);
        EXPECT_EQ(route().size(), covered ? 1u : 2u);
        if (covered) mask->removeFromParent();
    }
    MyMaskLayer::setRoot(nullptr);
}

TEST_F(MapTest, TilesStayFewHoweverFarThePlayerTravels) {
    scenes->showMap();
    for (float scale : {2.f, 1.f, 0.5f, 0.4f, 0.2f, 0.6f}) {
        map->OnZoom(scale);
        for (float x = 0; x < 27000; x += 700) map->FocusTo({x, 5000});
        EXPECT_LE(map->tileCount(), 90u) << scale;
    }
}

TEST_F(MapTest, BossesGuardTheNeighboursOfOpenProvinces) {
    scenes->showMap();
    const auto shown = [&] {
        director::step(0.03f);
        return map->bossesShown();
    };
    edit(hub.railway).provinces = {{1, 1}};
    const StaticQuestBean* boss = nullptr;
    for (const StaticQuestBean* quest : StaticMgr::GetQuestVec()->m_vec)
        if (quest->type == QuestType_Normal && quest->goal == QuestSubType_Boss) boss = quest;
    ASSERT_TRUE(boss);
    CGMissionListElement mission;
    mission.MissionTypeID = static_cast<uint16_t>(boss->id);
    mission.State = QuestState_Processing;
    edit(hub.missions)[mission.MissionTypeID] = mission;
    hub.changes.report(Change::Missions);
    const std::vector<int> near = shown();
    EXPECT_FALSE(near.empty());
    EXPECT_EQ(std::ranges::count(near, 1), 0);

    map->FocusToBoss(near[0]);
    constexpr Vec2 kMiddle{480, 320};
    for (const bool zooms : {true, false}) {
        director::touchBegan(0, kMiddle);
        if (zooms) {
            director::touchBegan(1, {700, 320});
            director::touchMoved(1, {701, 320});
            director::touchEnded(1, {701, 320});
        }
        director::touchEnded(0, kMiddle);
        EXPECT_EQ(ui::box().GetShow(), !zooms);
    }
    ui::box().closeTop();

    edit(hub.waitOpenProvince) = near[0];
    hub.changes.report(Change::Provinces);
    EXPECT_EQ(shown(), (std::vector{near[0]}));
    edit(hub.info).AllStationOpen = 1;
    hub.changes.report(Change::Player);
    EXPECT_TRUE(shown().empty());
}

TEST_F(MapTest, ACityThatCanBeOpenedIsPointedOutFromAnywhere) {
    constexpr int kOpenAStation = 4;
    edit(hub.info).Gold = BigNum(1'000'000);
    edit(hub.info).AllStationOpen = 1;
    edit(hub.missions)[kOpenAStation] = {.MissionTypeID = kOpenAStation, .State = QuestState_Processing};
    scenes->showMap();
    hub.changes.report(Change::Missions);
    director::step(0.03f);
    const Vec2 home = map->GetStationByID(kBeijing)->place();
    for (const float scale : {1.f, 0.4f, 2.f})
        for (const Vec2 away : {Vec2{}, {-2500, 0}, {2500, 0}, {0, -1500}, {0, 1500}}) {
            map->OnZoom(scale);
            map->FocusTo(home + away);
            director::step(0.03f);
            EXPECT_NE(script::tree().find("可以开通"), std::string::npos)
                << scale << ' ' << away.x << ' ' << away.y;
        }
}

TEST_F(MapTest, TheFirstWordsOnTheMapHideBehindNoNameAndLeadIntoTheStation) {
    edit(hub.info).Level = 1;
    edit(hub.info).AllStationOpen = 1;
    Vec2 at;
    for (const StaticProvinceBean* province : StaticMgr::GetProvinceVec()->m_vec) {
        const auto home = static_cast<uint16_t>(province->stations[0]);
        for (const int last : std::vector(hub.railway.stations().ids()))
            edit(hub.railway).InactiveStation(last);
        edit(hub.railway).ActiveStation({.StationID = home, .Level = 1});
        edit(hub.railway)
            .NewTrainData({.InBagID = 8}, {.TrainTypeID = 1, .SrcStationID = home, .InService = 1});
        scenes->showMap();
        map->FocusToStation(home);
        hub.changes.report(Change::Stations);
        director::step(0.03f);
        std::vector<FrameLists::Seen> seen;
        FrameLists::seen(director::scene(), seen);
        const auto words =
            std::ranges::find(seen, "点这里进站", [](const auto& one) { return one.node->describe().text; });
        ASSERT_NE(words, seen.end()) << province->name;
        for (auto over = words + 1; over != seen.end(); ++over)
            EXPECT_FALSE(over->node->describe().kind == std::string_view("label") &&
                         words->box.intersects(over->box))
                << province->name << ", " << over->node->describe().text;
        at = words->box.centre();
    }
    director::touchBegan(0, at);
    director::touchEnded(0, at);
    EXPECT_EQ(scenes->current(), CUR_PANEL_STATION);
}

TEST_F(MapTest, WordsMakeWayForATrainThatPasses) {
    edit(hub.info).Level = 1;
    edit(hub.info).AllStationOpen = 1;
    const auto now = static_cast<double>(Func::GetServerTm());
    for (const StaticProvinceBean* province : StaticMgr::GetProvinceVec()->m_vec) {
        for (const int last : std::vector(hub.railway.stations().ids()))
            edit(hub.railway).InactiveStation(last);
        const auto home = static_cast<uint16_t>(province->stations[0]);
        const auto next = static_cast<uint16_t>(province->stations[1]);
        edit(hub.railway).ActiveStation({.StationID = home, .Level = 1});
        edit(hub.railway)
            .NewTrainData({.InBagID = 8}, {.TrainTypeID = 1, .SrcStationID = home, .InService = 1});
        scenes->showMap();
        for (int minute = 1; minute < 10; ++minute) {
            edit(hub.railway)
                .NewTrainData({.InBagID = 9}, {.TrainTypeID = 1,
                                               .DepartTm = now - minute * 6e4,
                                               .ArriveTm = now + (10 - minute) * 6e4,
                                               .SrcStationID = home,
                                               .DestStationID = next,
                                               .InService = 1});
            edit(hub.railway).GetTrainDataByID(9)->route = {home, next};
            hub.changes.report(Change::Trains);
            map->FocusToStation(home);
            director::step(0.03f);
            std::vector<FrameLists::Seen> seen;
            FrameLists::seen(director::scene(), seen);
            const auto boxOf = [&](const char* text) {
                const auto one = std::ranges::find_if(
                    seen, [&](const auto& each) { return each.node->describe().text.starts_with(text); });
                return one == seen.end() ? Rect{} : one->box;
            };
            const Rect words = boxOf("点这里进站"), train = boxOf("train100");
            ASSERT_GT(words.w * train.w, 0) << province->name;
            EXPECT_FALSE(words.intersects(train)) << province->name << ", " << minute;
        }
    }
}

TEST_F(MapTest, WordsStandWholeAndOverNothingThatMattersWhereverTheMapIs) {
    const auto cuts = [](const Rect& a, const Rect& b) {
        return a.x + 1 < b.right() && b.x + 1 < a.right() && a.y + 1 < b.top() && b.y + 1 < a.top();
    };
    for (const Size screen : {Size{1136, 474}, {960, 640}}) {
        TearDown();
        setScreen(screen.w, screen.h);
        SetUp();
        edit(hub.info).Level = 1;
        auto* display = make<Node>();  // bars, buttons and a quest
        const Rect parts[] = {
            {0, SCR_H - 98, SCR_W, 98}, {0, SCR_H - 170, 390, 70}, {0, 0, 480, 76}, {0, 90, 68, 56},
            {SCR_W - 110, 0, 110, 110}, {SCR_W - 30, 180, 20, 190}};
        for (const Rect& part : parts) {
            auto* picture = make<Sprite>();
            picture->setPosition(part.centre());
            picture->setSize(part.size());
            display->add(picture);
        }
        director::scene()->add(display, 1);
        map->setDisplay(display);
        for (const StaticProvinceBean* province : StaticMgr::GetProvinceVec()->m_vec) {
            edit(hub.railway).provinces = {{province->id, 1}};
            for (const int last : std::vector(hub.railway.stations().ids()))
                edit(hub.railway).InactiveStation(last);
            std::set<std::string> own;
            for (const int id : province->stations) {
                edit(hub.railway).ActiveStation({.StationID = static_cast<uint16_t>(id), .Level = 1});
                own.insert(StaticMgr::GetStation(id)->name);
            }
            const auto home = static_cast<uint16_t>(province->stations[0]);
            edit(hub.railway)
                .NewTrainData({.InBagID = 8}, {.TrainTypeID = 1, .SrcStationID = home, .InService = 1});
            scenes->showMap();
            hub.changes.report(Change::Stations);
            const Station* city = map->GetStationByID(home);
            for (const float scale : {0.2f, 1.f, 2.f})
                for (const float x : {-0.6f, -0.45f, 0.f, 0.45f})
                    for (const float y : {-0.6f, -0.4f, 0.f, 0.45f}) {
                        map->OnZoom(scale);
                        map->FocusTo(city->place() + Vec2{x * SCR_W, y * SCR_H} * (1 / scale));
                        director::step(0.03f);
                        const std::string where =
                            fmt("%s at %.1f, %.2f %.2f away, %.0f high", province->name, scale, x, y, SCR_H);
                        std::vector<FrameLists::Seen> seen;
                        FrameLists::seen(director::scene(), seen);
                        const auto boxOf = [&](const std::string& text) {
                            const auto one = std::ranges::find(
                                seen, text, [](const auto& each) { return each.node->describe().text; });
                            return one == seen.end() ? Rect{} : one->box;
                        };
                        const Vec2 arrow = boxOf("arrow_down0001.png").centre();
                        for (const Rect& box :
                             {boxOf("点这里进站"), Rect{arrow.x - 18, arrow.y - 18, 36, 36}}) {
                            EXPECT_TRUE(box.x > 0 && box.y > 0 && box.right() < SCR_W && box.top() < SCR_H)
                                << where;
                            for (const Rect& part : parts) EXPECT_FALSE(cuts(box, part)) << where;
                            for (const auto& one : seen)
                                if (const std::string name = one.node->describe().text; own.contains(name))
                                    EXPECT_FALSE(cuts(box, one.box)) << where << ", " << name;
                        }
                        if (city->isOnScreen()) continue;
                        director::touchBegan(0, arrow);
                        director::touchEnded(0, arrow);
                        EXPECT_TRUE(city->isOnScreen()) << where;
                    }
        }
    }
}

TEST_F(MapTest, GoodsLeadToTheirCityFromEveryHome) {
    Railway& railway = edit(hub.railway);
    int last = 100;
    const auto load = [&](int from, std::vector<int> to) {
        const auto id = static_cast<uint16_t>(++last);
        railway.ActiveStation({.StationID = static_cast<uint16_t>(from), .Level = 1});
        railway.NewTrainData({.InBagID = id}, {.TrainTypeID = 1,
                                               .SrcStationID = static_cast<uint16_t>(from),
                                               .InService = TRAIN_IN_SERVICE,
                                               .RangeLevel = 1,
                                               .SpeedLevel = 1});
        railway.SwitchTrain(id);
        CGGoodsListRes waiting;
        for (const int end : to) {
            railway.ActiveStation({.StationID = static_cast<uint16_t>(end), .Level = 1});
            waiting.GoodsList.push_back(
                {.GoodsID = ++last, .GoodsTypeID = 10, .BeginStationID = from, .EndStationID = end});
        }
        railway.SetGoodsDataList(from, waiting);
        for (const auto& goods : waiting.GoodsList) EXPECT_EQ(railway.LoadGoods(goods.GoodsID), 1);
        scenes->showMap(CHINA_MAP_USETAGE_START_TRAIN, id);
    };
    for (const Size screen : {Size{1136, 481}, {960, 640}}) {
        TearDown();
        setScreen(screen.w, screen.h);
        SetUp();
        edit(hub.info).Level = 1;
        load(kBeijing, {kGuangzhou, kTianjin});
        EXPECT_EQ(hub.newbie().CSGTargetStation(), kTianjin) << "the other one is out of reach";

        for (const StaticProvinceBean* province : StaticMgr::GetProvinceVec()->m_vec) {
            const auto& homes = province->stations;
            for (const auto& [from, to] :
                 {std::pair(homes[0], homes[1]), {homes[1], homes[2]}, {homes[2], homes[0]}}) {
                load(from, {to});
                for (const float scale : {1.f, 0.6f, 0.4f, 0.2f}) {
                    const std::string where = fmt("%s, from %d to %d at %.1f, %.0f high", province->name,
                                                  from, to, scale, screen.h);
                    map->OnZoom(scale);
                    map->FocusToStation(from);
                    director::step(0.6f);
                    std::vector<FrameLists::Seen> seen;
                    FrameLists::seen(director::scene(), seen);
                    const auto words = std::ranges::find_if(
                        seen, [](const auto& one) { return one.node->describe().text == "客货要去这里"; });
                    ASSERT_NE(words, seen.end()) << where;
                    EXPECT_FALSE(words->box.contains(map->GetStationByID(from)->localToWorld({}))) << where;
                    const auto name =
                        std::ranges::find(seen, StaticMgr::GetStation(to)->name,
                                          [](const auto& one) { return one.node->describe().text; });
                    EXPECT_FALSE(name != seen.end() && words->box.intersects(name->box)) << where;
                    if (from != homes[0])
                        EXPECT_TRUE(map->GetStationByID(from)->isVisible()) << "own, " << where;
                    const auto city = [&] { return map->GetStationByID(to)->localToWorld({}); };
                    const auto inView = [&] { return Rect{0, 0, SCR_W, SCR_H}.contains(city()); };
                    const bool wasInView = inView();
                    for (const bool byWords : {true, false}) {  // which first bring it into view
                        const Vec2 at = byWords ? words->box.centre() : city();
                        director::touchBegan(0, at);
                        director::touchEnded(0, at);
                        EXPECT_TRUE(inView()) << where;
                        if (!wasInView) break;
                        EXPECT_EQ(hub.railway.plannedRoute(), (std::vector{from, to})) << where;
                        map->ClearWayPoint();
                        map->FocusToStation(from);
                        ui::box().closeTop();
                    }
                }
            }
        }
    }
}

TEST_F(MapTest, AChallengedProvinceShowsItsCitiesOnlyOnceItIsWon) {
    constexpr int kCity = kGuangzhou + 1;  // not the player's
    const int province = StaticMgr::GetStation(kCity)->province;
    const auto shown = [&] {
        director::step(0.03f);
        return map->GetStationByID(kCity)->GetShowProvinceCity();
    };
    const auto tell = [&]<class M>(M message) {
        if (!hub.onAny({M::kId, M::kName, &message})) static_cast<CGIMsgDispatch&>(hub).on(message);
    };
    scenes->showMap();
    hub.setLine([](const Outgoing&) { return true; });
    hub.ReqSetWaitOpenProvince(province);
    tell(CGSetWaitOpenProvinceRes{});
    ASSERT_EQ(hub.waitOpenProvince, province);
    EXPECT_FALSE(shown());
    tell(CGProvinceOpenListNotice{.List = {{.ProvinceID = province, .Status = 1}}});
    EXPECT_TRUE(shown());
}

TEST_F(MapTest, WinnersOfTheStationFightStandAtTheirCities) {
    scenes->showMap();
    map->FocusToStation(kBeijing);
    director::step(0.03f);
    const std::string empty = script::tree();
    CGAllianceStationFightWinLastNotice notice;
    notice.List = {{.StationID = kBeijing, .LeaderID = 5, .RaName = "长城联盟"},
                   {.StationID = 9999, .LeaderID = 6}};
    hub.on(notice);
    director::step(0.03f);
    EXPECT_NE(script::tree().find("长城联盟"), std::string::npos);
    notice.List = {{.StationID = kBeijing}};  // nobody has won it since
    hub.on(notice);
    director::step(0.03f);
    EXPECT_EQ(script::tree(), empty);
}

}  // namespace
