#include "ui/train/TrainListUI.h"

#include "data/IdleRuns.h"
#include "panel/CaptainSkillPanel.h"
#include "panel/GjBuyTimePanel.h"
#include "panel/GjTrainInfoPanel.h"
#include "panel/TrainListSetupPanel.h"
#include "panel/TrainListUI.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "text/TrainListCellRenderer.h"
#include "text/TrainListUI.h"
#include "ui/main/SearchField.h"
#include "ui/train/OptionsPanel.h"
#include "ui/train/RouteText.h"
#include "widgets/Icons.h"
#include "widgets/Moving.h"

struct TrainListUI::Row {
    enum Kind { Train, IdleTrain, FreePlace, NewPlace } kind;
    int train = InvalidID;
};

namespace {

namespace text = texts::TrainListCellRenderer;

void askForPlace() {
    ui::askPrice([] { return texts::TrainListUI::askAddSlot(Func::GetNewGarageGold()); },
                 [] { hub().ReqGrarageUpgradeReq(0); });
}

void askToOverloadAll() {
    const auto question = [] {
        const BigNum gold = Func::goldToOverloadAll();
        return texts::TrainListUI::askOverloadAll() +
               (gold > 0 ? "\n" + texts::TrainListUI::overloadPrice(BigNum::toGameStr(gold)) : "");
    };
    ui::askPrice(question, [] { hub().reqTrainChaoZaiAll(); });
}

using Row = TrainListUI::Row;

constexpr Color kPower{8, 40, 123};
constexpr float kIdleButtons = -44;

class TrainCell : public BoardCell<Row> {
 public:
    /// With `choose` the list serves to choose a train.
    explicit TrainCell(std::function<void(int)> choose) : choose_(std::move(choose)) {}

    void show(int, const Row* row) override {
        const TrainData* train = row ? hub().railway.GetTrainDataByID(row->train) : nullptr;
        if (train) return showTrain(*train, row->kind == Row::IdleTrain);
        if (row && row->kind == Row::FreePlace)
            return place("trainlist_empty_up.png", "trainlist_empty_up_down.png", goShopping);
        place("trainlist_empty_bg.png", "trainlist_empty_bg_down.png", choose_ ? nullptr : askForPlace);
        if (choose_) return;
        label({0, 10}, text::addSlot(), {.size = 18, .font = FN_HAIBAO});
        label({0, -46}, row ? text::slotPrice(Func::GetNewGarageGold()) : "???????????",
              {.size = 18, .color = kBrown, .font = FN_HAIBAO});
    }
    void update(float seconds) override {
        Node::update(seconds);
        untilArrival_.MyUpdate(seconds);
    }

 private:
    static void goShopping() {
        panel::TrainListUI::close();
        if (views().current() != CUR_PANEL_STATION) hub().ClickStation(InvalidID);
        hub().ReqMarketList();
    }
    static void goTo(int train) {
        panel::TrainListUI::close();
        hub().SwitchTrain(train);
        hub().TryDoGuide(GuideOp_TrainIcon);
    }

    /// The cell is a button as a whole.
    void place(const std::string& up, const std::string& down, std::function<void()> action) {
        button({},
               make<MyButton>(up, down, "",
                              [action = std::move(action)] {
                                  SoundFactory::OnBtnClick();
                                  if (action) action();
                              }),
               0);
    }

    void showTrain(const TrainData& train, bool idle) {
        const int id = train.id();
        if (idle) picture({}, "trainshopcard_garage.png", {.z = 0});
        else
            place("trainshopcard_garage.png", "trainshopcard_garage.png",
                  [id, choose = choose_] { choose ? choose(id) : goTo(id); });
        const float foot = idle ? -11 : -21;  // of the picture; an idle train's route stands below it
        showGround(train, foot);
        put(SceneTrain::icon(train.train.TrainTypeID, {258, idle ? 36.f : 60.f}), {-1, foot + 6}, 2);
        showFigures(train, foot);
        idle ? showIdleRun(train) : showDuty(train);
        showCaptain(id);
        if (!train.IsRunning() && !choose_) showMove(train, idle);
    }

    void showGround(const TrainData& train, float foot) {
        const Size room{252, 60 - foot};
        const Vec2 middle{-1, foot + room.h / 2};
        picture(middle, "trainlist_corners.png", {.z = 2})->setScale(room.w / 262, room.h / 85);
        if (!train.IsRunning()) {
            picture(middle, "trainlist_stay_bg.png")->setScale(room.w / 262, room.h / 85);
            return;
        }
        auto* land = put(make<TscAni>("train_list_bg.jpg"), middle - Vec2{room.w / 2, room.h / 2});
        land->SetOwnerDraw();
        land->setScale(room.w / land->size().w, room.h / land->size().h);
        const double speed = std::min(train.GetTrainSpeed(hub().railway), 100.0);
        land->SetSpeed(static_cast<float>(((speed - 100) / 350 + 1) * 75));
    }

    void showFigures(const TrainData& train, float foot) {
        constexpr float kRow = 52;  // in the sky
        const Text look{.size = 14};
        Func::setTrainGroupLevelOnPale(line({-126, kRow}, text::groupLevel(train.train.GroupNum), 58, look),
                                       train.train.GroupNum);
        line({-64, kRow}, text::carriages(train.train.CarriageNum), 58, look);
        line({-2, kRow}, text::zoneCarriages(train.train.NaCarriageNum), 58, look);
        if (const auto* cargo = StaticMgr::GetNaCargoTypeBean(train.type().cargoType);
            cargo && train.type().cargoType >= 1)
            line({124, foot + 9}, cargo->name, 120,
                 {.size = 14, .align = Align::Right, .color = kWhite, .stroke = 1});  // perhaps on the train
    }

    void showCaptain(int train) {
        const CaptainData* captain = hub().railway.GetCaptainDataByTrainID(train);
        if (!captain) return;
        button({95, 46}, captain->wayStations.empty() ? "sold" : "restart", text::captain(),
               [id = captain->id()] { panel::CaptainSkillPanel::open({.captain = id}); },
               {.size = 23, .scale = 0.75f});
    }

    /// Name, place and power of a train on ordinary duty.
    void showDuty(const TrainData& train) {
        line({-126, -35}, text::name(train.name()), 132, {.size = 14});
        const bool running = train.IsRunning();
        line({-126, -51},
             running ? text::boundFor(Func::stationName(train.train.DestStationID))
                     : text::standsAt(Func::stationName(train.train.SrcStationID)),
             132, {.size = 14});
        picture({20, -43}, "trainlist_power_icon.png");
        line({31, -43}, std::to_string(train.train.TrainPower), 30,
             {.size = 14, .color = kPower, .font = FN_HAIBAO});
        if (!running) return;
        auto* left = label({95, -43}, "00:00", {.size = 18, .color = kGold, .stroke = 2, .fit = 62});
        untilArrival_.init(1, static_cast<int64_t>(train.train.ArriveTm), left);
        scheduleUpdate();
    }

    void showIdleRun(const TrainData& train) {
        const Text look{.size = 14};
        line({-126, 36}, text::name(train.name()), 88, look);
        line({-34, 36}, text::home(Func::stationName(train.train.SrcStationID)), 94, look);
        line({-126, -18}, idleRoute(train, text::route, text::noRoute), 250, {.size = 13});
        button({0, kIdleButtons}, Look::Blue, text::details(),
               [id = train.id()] { panel::GjTrainInfoPanel::open({.train = id}); }, {.scale = 0.6f});
        if (!train.IsRunning())
            button({93, kIdleButtons}, Look::Blue, text::idle(),
                   [id = train.id()] { hub().WillStartTrainGuaJi(id); }, {.scale = 0.6f});
    }

    /// To the other page.
    void showMove(const TrainData& train, bool idle) {
        const std::string question =
            text::askMove(train.name(), idle ? text::normalList() : text::idleList());
        button(idle ? Vec2{-93, kIdleButtons} : Vec2{95, -43}, Look::Blue,
               idle ? text::toNormal() : text::toIdle(),
               [=, id = train.id()] { ui::ask(question, [=] { hub().reqPutTrainPlace(id, idle ? 0 : 1); }); },
               {.scale = 0.6f});
    }

    std::function<void(int)> choose_;
    TimeShowText untilArrival_;
};

}  // namespace

void TrainListUI::open() {
    filter_.search.clear();
    OnShow();
    if (given().choose) normal_->GotoPage(1);
}

void TrainListUI::build() {
    frame(texts::TrainListUI::title(), {.innerAt = {480, 298}, .innerSize = {550, 410}});
    tabs_ = tabs(
        {{{181, 561}, texts::TrainListUI::tabNormal()}, {{250, 561}, texts::TrainListUI::tabIdle()}},
        [this](int) { refresh(); }, Look::Tab2Up, Look::Tab2Down);
    count_ = line({163, 516}, "", 110, {.size = 18});

    Board ordinary = page(10), pages[] = {page(), page()};
    controls_ = ordinary.node();
    searchField(ordinary, {268, 68}, 210, {texts::TrainListUI::searchHint(), texts::TrainListUI::search()},
                filter_.search, [this] { refresh(); });
    ordinary.button({520, 68}, "trainshopcard_garage_btn.png", texts::TrainListUI::filter(),
                    [this] { setUp(); }, {.size = 20});

    for (Board& on : pages) {
        auto*& list = &on == pages ? normal_ : idle_;
        const auto cell = [this] {
            return make<TrainCell>(given().choose ? [this](int train) { choose(train); }
                                                  : std::function<void(int)>());
        };
        list = on.pagedList({480, 298}, 3, 2, {268, 132}, cell,
                            {.previous = {170, 298},
                             .next = {790, 298},
                             .counter = {720, 520},
                             .digits = 3,
                             .drawEmptyCells = true});
    }
    addPlace_ =
        pages[0].button({618, 68}, Look::Blue, texts::TrainListUI::addSlot(), askForPlace, {.scale = 0.8f});
    pages[0].button({716, 68}, Look::Blue, texts::TrainListUI::overloadAll(), askToOverloadAll,
                    {.scale = 0.8f});
    pages[1].button({618, 68}, Look::Blue, texts::TrainListUI::idleAll(), [this] { startAllIdleRuns(); },
                    {.scale = 0.8f});
    pages[1].button({716, 68}, Look::Blue, texts::TrainListUI::buyTime(),
                    [] { panel::GjBuyTimePanel::open(); }, {.scale = 0.8f});
    tabs_->setPages({pages[0], pages[1]});
    refreshOn({Change::Trains, Change::Train, Change::Player, Change::Captains, Change::Selection});
}

void TrainListUI::opened() {
    if (hub().guidePassed() && !hub().railway.savedRoutes) hub().ReqGetSaveWp();
}

void TrainListUI::refresh() {
    const Railway& railway = hub().railway;
    for (Node* node : std::initializer_list<Node*>{tabs_, controls_, addPlace_})
        node->setVisible(!given().choose);
    if (given().choose) tabs_->show(0);
    count_->SetString(texts::TrainListUI::trains(railway.trains().size()));

    if (hub().guidePassed() && !railway.savedRoutes) {  // they are on their way
        normal_->Clear();
        idle_->Clear();
        return;
    }
    const bool idle = tabs_->current() == 1;
    const TrainPage page = given().choose ? TrainPage::Choice : idle ? TrainPage::Idle : TrainPage::Normal;
    std::vector<Row> rows;
    for (const int train : listTrains(railway, page, filter_))
        rows.push_back({idle ? Row::IdleTrain : Row::Train, train});
    if (!given().choose) {
        if (!idle)
            for (int free = hub().info.TrainMaxNum - railway.trains().size(); free > 0; --free)
                rows.push_back({Row::FreePlace});
        rows.push_back({Row::NewPlace});
    }
    (idle ? idle_ : normal_)->SetDataCurPage(rows, filter_.search);
}

void TrainListUI::setUp() {
    panel::TrainListSetupPanel::open({.on = {filter_.staying, filter_.running, filter_.byPower},
                                      .changed = weakly(this, [this](const std::vector<bool>& on) {
                                          filter_.staying = on[0], filter_.running = on[1],
                                          filter_.byPower = on[2];
                                          refresh();
                                      })});
}

void TrainListUI::startAllIdleRuns() {
    ui::ask(texts::TrainListUI::askIdleAll(), [] {
        const std::vector<int> trains = trainsForIdleRuns(hub().railway, hub().powerRecharge);
        trains.empty() ? ui::tell(texts::TrainListUI::noTrainToIdle()) : hub().reqGjStartAll(trains);
    });
}

void TrainListUI::choose(int train) {
    const auto chosen = given().choose;
    close();
    chosen(train);
}
