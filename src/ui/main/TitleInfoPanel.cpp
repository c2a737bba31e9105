#include "ui/main/TitleInfoPanel.h"

#include <algorithm>

#include "engine/Action.h"
#include "engine/Director.h"
#include "foundation/Func.h"
#include "host/KxGateBean.h"
#include "panel/BuyGiftPanel.h"
#include "panel/BuyGoldPanel.h"
#include "panel/CaptainGaragePanel.h"
#include "panel/ChatPanel.h"
#include "panel/DailyCityPanel.h"
#include "panel/InvestPanel.h"
#include "panel/LadderMatchMain.h"
#include "panel/LotteryPanel.h"
#include "panel/NaTrainCargoPanel.h"
#include "panel/PublicNotice.h"
#include "panel/QuestPanel.h"
#include "panel/StationSysPanel.h"
#include "panel/SysSetupPanel.h"
#include "panel/TaskPanel.h"
#include "panel/ToplistPanel.h"
#include "panel/TrainDetailPanel.h"
#include "panel/TrainGarageListUI.h"
#include "panel/TrainListUI.h"
#include "panel/WayPointPanel.h"
#include "panel/WelfareMainPanel.h"
#include "panel/WorldCelebrationPanel.h"
#include "player/Panels.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/HintMarker.h"
#include "scenes/RoutePlan.h"
#include "scenes/SceneStation.h"
#include "text/TitleInfoPanel.h"
#include "ui/main/MainQuestLabel.h"
#include "ui/main/TrainTipsUI.h"
#include "widgets/AvatarLoader.h"

namespace {

constexpr int kGarageLevel = 2, kTrainInfoLevel = 4,
              kSocietyLevel = 10;  // from which on their buttons are there
constexpr int kLastInvestLevel = 199;
constexpr float kStep = 56;             // from one badge of the upper right to the next
constexpr float kStationLineEnd = 345;  // where the name of the station may reach

namespace text = texts::TitleInfoPanel;
int level() { return hub().info.Level; }
std::function<bool()> fromLevel(int least) {
    return [least] { return level() >= least; };
}
std::function<void()> opensStore(int page) {
    return [page] { panel::BuyGoldPanel::open({.page = page}); };
}

bool mayInvest() {
    const auto& invests = hub().invests;
    const bool all = std::ranges::all_of(std::initializer_list<int>{100, 200, 300, 400, 500},
                                         [&](int plan) { return invests.contains(plan); });
    return !all || level() <= kLastInvestLevel;
}

bool lotteryRuns() {
    const auto& lottery = hub().lottery.GetLir();
    const auto now = static_cast<double>(hub().GetSvrTm());
    return lottery && lottery->OpenType && lottery->StartTm < now && now < lottery->EndTm &&
           gateSays.showLottery == 1;
}

bool planningIdleRun() { return views().usetage() == CHINA_MAP_USETAGE_START_TRAIN_GUAJI; }

/// The train that is on the screen: on its way, being planned for, or at the platform.
const TrainData* trainInView() {
    const Railway& railway = hub().railway;
    const StationData* station = railway.GetCurSrcStationData();
    switch (views().current()) {
        case CUR_PANEL_RUN:
            return railway.GetTrainDataByID(views().runningTrain());
        case CUR_PANEL_MAP_WP:
            return railway.GetTrainDataByID(planningIdleRun() ? railway.trainGuaJi : railway.curTrain);
        case CUR_PANEL_STATION:
            return station ? railway.trainAt(station->id()) : nullptr;
        default:
            return nullptr;
    }
}

/// Has a captain who could send it by himself.
bool captainSends() {
    const TrainData* train = trainInView();
    const CaptainData* captain = train ? hub().railway.GetCaptainDataByTrainID(train->id()) : nullptr;
    return captain && Func::CanCaptainSetWp(hub().railway, captain->id());
}

/// Only the server knows what such a run brings in, so the profit shown is just its cost.
bool findsItsOwnGoods() {
    const TrainData* train = trainInView();
    return train && train->isEmpty(hub().railway) && (train->isOnIdleRuns() || captainSends());
}

bool canUnloadAll() {
    const Railway& railway = hub().railway;
    const StationData* station = railway.GetCurSrcStationData();
    return railway.GetTrainData() && !railway.GetVecLoadGoods(railway.curTrain).empty() && station &&
           !station->trains.empty();
}

constexpr Board::Text white(float size, Size box = {}) {
    return {.size = size, .box = box, .color = kWhite, .stroke = 1};
}

}  // namespace

TitleInfoPanel::TitleInfoPanel(GameSceneLayer* scenes, GuidePanel* guide)
    : Board(this), scenes_(scenes), guide_(guide) {
    buildTopBar();
    buildJourney();
    buildStation();
    buildRows();
    buildMap();
    put(hints_ = make<Node>(), {}, 200);
    scheduleUpdate();
    if (!scenes) return;
    scenes->GetMapLayer()->setDisplay(this);
    showSwitches();
    scenes->onViewChanged = weakly(this, [this] {
        stale_ = true;
        setVisible(views().current() != CUR_PANEL_ZONE);  // which has an overlay of its own
        if (!hasHub()) return;
        const int view = views().current();
        if (view == CUR_PANEL_MAP) hub().TryDoGuide(GuideOp_RunMapButton);
        if (view == CUR_PANEL_MAP || view == CUR_PANEL_MAP_WP) hub().TryDoGuide(GuideOp_SceneChange);
    });
    scenes->GetStationScene()->onDepart = weakly(this, [this] { OnClickDeportTrain(); });
}

// ---- What stands where

void TitleInfoPanel::buildTopBar() {
    Board bar = page(20);
    shown(InStation | OnMap, bar.node());
    bar.panel({SCR_W2, SCR_H - 22.5f}, "ico_background_gold.png", {SCR_W, 45}, {3, 0, 2, 45}, 0)
        ->setTouchMode(TouchMode::Cover);
    bar.put(head_ = make<AvatarLoader>(Size{80, 80}), {47.5f, SCR_H - 47.5f}, 5);
    bar.button({47.5f, SCR_H - 47.5f}, "ico_photoframe.png", "", [] { panel::SysSetupPanel::open(); });
    Text words = white(17);
    words.fit = 56;
    words.z = 20;
    level_ = bar.label({47.5f, SCR_H - 84}, "", words);

    // Five equal places, smaller on narrow screens.
    constexpr float kPlaceWidth = 206;
    const float half = std::trunc((SCR_W - 95) / 10);
    const auto place = [&](int n) {
        auto* node = bar.put(make<Node>(), {half * (2 * n + 1) + 95, SCR_H - 21}, 5);
        node->setScale(std::min(1.f, 2 * half / kPlaceWidth));
        Board on(node);
        on.picture({}, "ico_background_num.png");
        return on;
    };
    Board first = place(0);
    auto* filled = make<Sprite>("experience_progress_bar.png");
    const Size size = filled->size();
    first.put(experience_ = make<ClipBox>(size), {-size.w / 2, -size.h / 2}, 2);
    filled->setPosition(size.w / 2, size.h / 2);
    experience_->add(filled);
    first.picture({-74.5f, 0}, "experience_star.png", {.z = 3});
    percent_ = first.label({}, "", white(20));

    const struct {
        const char* icon;
        float scale;
        int page;
    } kMoney[] = {{"jingbidonghua.png", 1, BG_PANEL_TYPE_GOLD},
                  {"diangjuandonghua.png", 1, BG_PANEL_TYPE_TOKEN},
                  {"56baoshi.png", 1, BG_PANEL_TYPE_GEM},
                  {"crystal.png", 0.6f, BG_PANEL_TYPE_CAPTAIN}};
    for (int i = 0; i < 4; ++i) {
        Board on = place(i + 1);
        on.picture({-87.5f, 0}, kMoney[i].icon, {.z = 3, .scale = kMoney[i].scale});
        Text amount = white(20);
        amount.fit = 116;
        amounts_[i] = on.label({-3, 0}, "", amount);
        on.button({74.5f, 0}, Look::Add, "", opensStore(kMoney[i].page));
    }
    bar.put(quest_ = make<MainQuestLabel>(), {0, SCR_H - 139}, 80);
}

void TitleInfoPanel::buildStation() {
    Board on = page(10);
    shown(InStation, on.node());
    const Text bold{.color = kWhite, .stroke = 2, .font = FN_HAIBAO};
    refreshTime_ = on.label({55.5f, 190}, "", bold);
    on.button({55.5f, 138}, "btn_ico_refresh.png", "", [this] { OnClickRefreshGoods(); });
    goodsMode_ =
        on.button({30, 247}, Look::Fang3, text::showAll(), [this] { OnClickShowGoodsMode(); }, {.size = 20});
    shown(InStation, on.button({90, 247}, "btn_unloadall", "", [this] { OnClickUnLoadAllGoods(); }),
          canUnloadAll);
    shown(InStation, on.button({120, SCR_H - 76}, "btn_ico_notice", "", panel::PublicNotice::open),
          fromLevel(kSocietyLevel));
    on.button({175, SCR_H - 76}, "btn_ico_chat", "", panel::ChatPanel::open);
    stationName_ = on.line({205, SCR_H - 61}, "", kStationLineEnd - 205, bold);
    transit_ = on.line({205, SCR_H - 91}, "", kStationLineEnd - 205, bold);
    // Between the names of those who wait on the platform and the badges
    constexpr float kNames = 250, kBadges = 164, kHeight = 96;
    const float scale = std::clamp((SCR_H - kBadges - kNames) / kHeight, 0.6f, 1.f);
    auto* next = on.button({SCR_W - 32, std::max(SCR_H2, kNames + kHeight / 2 * scale)}, "arrow1", "",
                           [] { hub().NextTrain(); });
    next->setScale(-scale, scale);
    shown(InStation, next, [] {
        const Railway& railway = hub().railway;
        return isId(railway.NextTrain()) && railway.NextTrain() != railway.curTrain;
    });
}

void TitleInfoPanel::buildRows() {
    Board on = page(10);
    shown(InStation, on.node());
    const struct {
        const char* icon;
        int level;
        std::function<void()> action;
        MyButton** kept = nullptr;  // where others find it
    } kKeys[] = {
        {"union", kSocietyLevel,
         [] {
             hub().ReqAlliedInfo(hub().info.PlayerID);
             hub().ReqMissionTrigger(MissionTrigger_OpenAlliance);
         }},
        {"rankinglist", kSocietyLevel, [] { panel::ToplistPanel::open(); }},
        {"laddermatch", kSocietyLevel, panel::LadderMatchMain::open},
        {"match", 0, panel::WorldCelebrationPanel::open},
        {"dailynews", 0, panel::DailyCityPanel::open},
        {"driver", 0, [] { panel::CaptainGaragePanel::open(); }},
        {"stationmanage", 0, panel::StationSysPanel::open},
        {"warehouse", kGarageLevel, [] { panel::TrainGarageListUI::open(); }},
        {"map", 0, [] { views().showMap(); }, &map_},
    };
    float x = 38;
    for (const auto& key : kKeys) {
        MyButton* made = shown(InStation,
                               on.button({x, 38}, Look::Fang2, "", key.action,
                                         {.icon = std::string("btn_ico_") + key.icon + ".png"}),
                               fromLevel(key.level));
        if (key.kept) *key.kept = made;
        x += 76;
    }

    // From the right
    const struct {
        const char* picture;
        std::function<void()> action;
        std::function<bool()> when = {};
        bool zone = false;          // the zone's stand in the row below
        MyButton** kept = nullptr;  // where others find it
    } kBadges[] = {
        {"btn_ico_market_up.png", opensStore(BG_PANEL_TYPE_GEM)},
        {.picture = "btn_ico_trainmarket_up.png",
         .action =
             [this] {
                 marketSeenAt_ = level();
                 newTrains_->setVisible(false);
                 hub().TryDoGuide(GuideOp_StoreButton);
                 hub().ReqMarketList();
                 hub().ReqMissionTrigger(MissionTrigger_OpenStore);
             },
         .kept = &market_},
        {"btn_ico_blackmarket_up.png", [] { hub().ReqBlackmarket(); }},
        {"btn_ico_museum_up.png", [] { hub().ReqMuseum(); }},
        {"btn_ico_qualifier_up.png", [] { hub().reqFightGroupInfo(); }},
        {"btn_ico_dailytask_up.png", [] { panel::QuestPanel::open({.daily = true}); }},
        {"btn_ico_active_up.png", panel::TaskPanel::open},
        {"btn_ico_welfare_up.png", panel::WelfareMainPanel::open},
        {"btn_ico_libao_up.png", [] { panel::BuyGiftPanel::open(); }},
        {"btn_ico_LuckyDraw_up.png", panel::LotteryPanel::open, lotteryRuns},
        {"btn_ico_invest_up.png", panel::InvestPanel::open, mayInvest},
        {.picture = "na_zmq_btn_1.png", .action = [this] { scenes_->ShowZone(); }, .zone = true},
        {.picture = "na_cargoupdown_1.png", .action = panel::NaTrainCargoPanel::open, .zone = true},
    };
    fold_ = on.button({SCR_W - 28, SCR_H - 80}, "btn_ico_close.png", "",
                      [this] {
                          folded_ = !folded_;
                          stale_ = true;
                      },
                      {.scale = 0.8f});
    for (const auto& one : kBadges) {
        badges_.push_back({on.button({}, one.picture, "", one.action, {.scale = 0.8f}), one.when, one.zone});
        if (one.kept) *one.kept = badges_.back().button;
    }
    newTrains_ = on.picture({}, "xincheshangjia.png", {.z = 20, .scale = 0.6f});
    // Above the buttons for the goods, also where there is little room
    constexpr float kButtons = 275;
    const float y = SCR_H - 249;
    put(load_ = make<TrainTipsUI>(y < kButtons), {0, std::max(y, kButtons)}, 30);
}

/// The badges that are due, without gaps. Where the station's name would be covered, they go on in the row
/// below.
void TitleInfoPanel::arrangeBadges() {
    fold_->setRotation(folded_ ? 180 : 0);
    Vec2 at{SCR_W - 28 - kStep, SCR_H - 80};
    float below = SCR_W - 28;
    for (const Badge& badge : badges_) {
        const bool due = !folded_ && (!badge.when || badge.when());
        badge.button->setVisible(due);
        if (!due) continue;
        const bool first = !badge.zone && at.x - kStep / 2 > kStationLineEnd;
        badge.button->setPosition(first ? at : Vec2{below, SCR_H - 136});
        (first ? at.x : below) -= kStep;
    }
    const auto quests = hub().GetNormalQuestVec();
    newTrains_->setPosition(market_->position() + Vec2{0, 24});
    newTrains_->setVisible(!folded_ && level() >= 6 && level() <= 20 &&
                           Func::GetLevelTrainNum(level()) > Func::GetLevelTrainNum(marketSeenAt_) &&
                           !quests.empty() && quests.front()->MissionTypeID >= 4);
}

void TitleInfoPanel::buildJourney() {
    Board on = page(10);
    shown(InRun | InPlan, on.node());
    const float y = SCR_H - 49;
    on.panel({SCR_W2, y}, "map_route_bar_4.png", {SCR_W, 98}, {3, 0, 2, 98}, 0);
    float x = 0, parts[3];
    for (int i = 0; i < 3; ++i) {
        parts[i] = x;
        auto* part = on.picture({x, y}, "map_run_bar_" + std::to_string(i + 1) + ".png");
        part->setX(x + part->size().w / 2);
        x += part->size().w;
    }
    // What is seen of these pictures: the bar, and the plate of the time below it
    for (const Rect& seen : {Rect{0, SCR_H - 48, SCR_W, 48}, Rect{parts[1] + 16, SCR_H - 92, 200, 38}}) {
        auto* cover = on.put(make<Node>(), {seen.x, seen.y});
        cover->setSize(seen.size());
        cover->setTouchMode(TouchMode::Cover);
    }
    const auto number = [&](float x, float y, float size, Color color, Size box = {}) {
        return on.label({x, y}, "",
                        {.size = size,
                         .box = box,
                         .align = Align::Centre,
                         .color = color,
                         .stroke = 1,
                         .font = FN_HAIBAO});
    };
    destination_ = number(185, SCR_H - 22, 24, {150, 235, 110});
    time_ = number(parts[1] + 136, SCR_H - 73, 30, kWhite);
    profit_ = number(parts[1] + 428, SCR_H - 22, 24, kLightRed, {236, 32});
    cost_ = number(parts[2] + 186, SCR_H - 22, 24, kLightRed, {232, 32});
    auto* advice =
        shown(InPlan, on.line({358, SCR_H - 66}, text::ownGoodsPayMore(), 560, white(18)), findsItsOwnGoods);
    advice->SetBk();
    advice->setTouchMode(TouchMode::Cover);

    shown(InRun, on.button({SCR_W2 + 91, SCR_H - 63}, "jiashuui_b", text::speedUp(), [this] { OnSpeedUp(); },
                           {.size = 22, .scale = 1.2f}));
    shown(InRun,
          on.button({SCR_W - 55.5f, 166.5f}, "btn_ico_stop", "", [this] { OnClickStopAutoDeportTrain(); }),
          captainSends);
}

void TitleInfoPanel::buildMap() {
    Board on = page(10);
    const Vec2 corner{SCR_W - 57, 57};
    start_ =
        shown(InStation | InPlan, on.button(corner, "btn_ico_start", "", [this] { OnClickDeportTrain(); }),
              [] { return views().current() == CUR_PANEL_STATION || !planningIdleRun(); });
    shown(InPlan, on.button(corner, "gj_SetUp", "", panel::WayPointPanel::open), planningIdleRun);
    back_ =
        shown(InRun | OnMap, on.button({SCR_W - 55.5f, 55.5f}, "btn_ico_return", "", [] { hub().OnExit(); }));
    trainList_ = shown(InStation | InRun | OnMap, on.button({798, 38}, "btn_ico_trainlist.png", "", [] {
        hub().TryDoGuide(GuideOp_TrainListButton);
        panel::TrainListUI::open();
    }));
    shown(InStation | InRun,
          on.button({722, 38}, "btn_ico_performance.png", "",
                    [] {
                        if (const TrainData* train = trainInView())
                            panel::TrainDetailPanel::open({.train = train->id()});
                    }),
          [] { return level() >= kTrainInfoLevel && trainInView(); });

    const auto zoom = [this](int steps) {
        return [this, steps] {
            steps > 0 ? scenes_->GetMapLayer()->OnZoomUp() : scenes_->GetMapLayer()->OnZoomDown();
        };
    };
    shown(OnMap | InPlan, on.button({38, 38}, "enlarge", "", zoom(1)));
    shown(OnMap | InPlan, on.button({118, 38}, "reduce", "", zoom(-1)));
    showTrains_ = shown(OnMap | InPlan, on.button({38, 118}, Look::Fang3, text::hideTrains(),
                                                  [this] { OnClickShowTrain(); }, {.size = 17}));

    const struct {
        Phrase<> text;
        std::function<void()> action;
    } kTools[] = {{text::undo, [this] { scenes_->GetMapLayer()->RollBack(); }},
                  {text::clear, [this] { scenes_->GetMapLayer()->ClearWayPoint(); }},
                  {text::back, [] { hub().OnGoBackStation(); }},
                  {text::routes, panel::WayPointPanel::open}};
    float x = 198;
    for (const auto& tool : kTools) {
        shown(InPlan, on.button({x, 38}, Look::Fang2, tool.text(), tool.action, {.size = 22}));
        x += 80;
    }
    startLine_ =
        shown(InPlan, on.button({SCR_W - 55.5f, 166.5f}, Look::Fang1, "", [this] { OnGoStartLine(); }),
              [this] { return startLineText() != ""; });
    autoStart_ = shown(
        InPlan,
        on.button({SCR_W - 166.5f, 55.5f}, "btn_ico_startauto", "", [this] { OnClickAutoDeportTrain(); }),
        [] { return !planningIdleRun() && captainSends(); });
    Text hint = white(16, {20, 196});
    hint.color = kGold;
    hint.stroke = 2;
    hint.valign = VAlign::Top;
    shown(OnMap, on.label({SCR_W - 20, SCR_H - 206}, text::mapHint(), hint));
    shown(InPlan, on.label({SCR_W - 20, SCR_H - 206}, text::planHint(), hint));
}

// ---- What it shows

void TitleInfoPanel::update(float seconds) {
    if (!hasHub() || !isVisible()) return;
    const HubWatch::News news = watch_.take();
    if (news.test(Change::Missions)) quest_->fold(false);
    if (news.count() + std::exchange(stale_, false)) refresh();
    const int64_t now = hub().GetSvrTm();
    if (now > nextLine_) {
        nextLine_ = now + 1000;
        showStationLine(now);
        arrangeBadges();
    }
    countdown_.MyUpdate(seconds);
}

void TitleInfoPanel::refresh() {
    const int view = 1 << views().current();
    if (view == InPlan) startLine_->SetText(startLineText(), FN_HAIBAO, 28);
    for (const Thing& thing : things_)
        thing.node->setVisible(thing.views & view && (!thing.when || thing.when()));
    arrangeBadges();
    showMoney();
    showJourney();
    quest_->Refresh();
    load_->setData(hub().railway, view == InStation ? trainInView() : nullptr);
    nextLine_ = 0;

    const Railway& railway = hub().railway;
    const TrainData* train = trainInView();
    start_->setEnabled(view == InStation ? train || !hub().guidePassed() : train && train->route.size() > 1);
    autoStart_->setEnabled(start_->isEnabled());
    back_->setEnabled(!railway.stations().empty());
    showHints();
}

void TitleInfoPanel::showMoney() {
    const CGPlayerInfoNotice& info = hub().info;
    const std::string amounts[] = {BigNum::toGameStr(info.Gold), Func::formatToE(info.Token),
                                   Func::formatToE(info.Rmb), Func::formatToE(info.Crystal)};
    for (int i = 0; i < 4; ++i) amounts_[i]->SetString(amounts[i]);
    level_->SetString(fmt("LV:%d", info.Level));
    const BigNum next = hub().GetNextLevelExp();
    const auto percent =
        next > 0 ? static_cast<int>(std::clamp((BigNum(100) * info.Exp / next).toDouble(), 0., 100.)) : 100;
    percent_->SetString(text::percent(percent));
    experience_->setSize(
        {frames::get("experience_progress_bar.png")->size.w * percent / 100, experience_->size().h});
    if (std::exchange(headOf_, info.PlayerID) != info.PlayerID) head_->ShowDefault(info.PlayerID);
}

void TitleInfoPanel::showStationLine(int64_t now) {
    const int free = hub().goodsRefreshFreeTimes;
    refreshTime_->SetString(free >= 1 ? text::freeTimes(free)
                                      : Func::FmtCDMS(StationData::GetRefresRemainMs(now)));
    const Railway& railway = hub().railway;
    const StationData* station = railway.GetCurSrcStationData();
    const StaticStationBean* row = station ? station->GetSs() : nullptr;
    stationName_->SetString(row ? row->name : "");
    transit_->SetString(
        row ? text::transit(railway.GetCurTransitGoodsNum(station->id()), station->GetMaxTransit()) : "");
}

/// Of the train on its way, or of the one whose route is planned.
void TitleInfoPanel::showJourney() {
    const int view = views().current();
    const TrainData* train = view == CUR_PANEL_RUN || view == CUR_PANEL_MAP_WP ? trainInView() : nullptr;
    const Railway& railway = hub().railway;
    countdown_.stop();
    if (!train || (view == CUR_PANEL_MAP_WP && train->route.size() < 2)) {
        destination_->SetString("");
        time_->SetString(text::noTime());
        return ShowIncome(0, 0);
    }
    const int destination = view == CUR_PANEL_RUN ? int(train->train.DestStationID) : train->route.back();
    const StaticStationBean* row = StaticMgr::GetStation(destination);
    destination_->SetString(row ? row->name : "");
    if (view == CUR_PANEL_RUN) countdown_.init(1, static_cast<int64_t>(train->train.ArriveTm), time_);
    else time_->SetString(Func::GetTimeString(Func::GetFlyTime(railway, *train)));
    ShowIncome(view == CUR_PANEL_RUN ? train->GetIncomeThisDepart(railway)
                                     : train->IncomeThisDepartToStation(railway, destination),
               train->RunCost(railway));
}

void TitleInfoPanel::ShowIncome(const BigNum& income, const BigNum& cost) {
    const BigNum profit = income - cost;
    profit_->SetString(BigNum::toGameStr(profit));
    profit_->setColor(profit > 0 ? kGold : kLightRed);
    cost_->SetString(BigNum::toGameStr(cost));
}

/// The beginner's next useful thing, where it is a button here.
void TitleInfoPanel::showHints() {
    hints_->removeAll();
    start_->stopAllActions();
    start_->setPosition(SCR_W - 57, 57);
    const NewbieGuide newbie = hub().newbie();
    const auto point = [this](const Node* at, NewbieGuide::Text text) {
        if (!at->isVisible()) return;
        Node* marker = CreateDownNode(text, at->position().y < SCR_H2);
        marker->setPosition(at->position());
        Node* words = marker->children().front().get();
        words->setX(std::min(0.f, SCR_W - 8 - words->size().w / 2 - at->position().x));
        hints_->add(marker);
    };
    const bool full = newbie.CSGWillDepotTrain();
    if (full || (newbie.CSGTargetDepart() && start_->isEnabled())) {
        auto* words = hintLabel(full ? NewbieGuide::Depart : NewbieGuide::TargetDepart);
        words->setPosition(std::min(SCR_W - 55.5f, SCR_W - 8 - words->size().w / 2), 138);
        hints_->add(words);
        start_->run(forever(jumpBy(1, {}, 15, 2)));
    }
    if (newbie.CSGOtherStation()) point(trainList_, NewbieGuide::OtherStation);
    if (newbie.CSGWillBuyStation()) point(map_, NewbieGuide::MapButton);
    if (newbie.CSGWillBuyTrain()) point(folded_ ? fold_ : market_, NewbieGuide::BuyTrain);
}
