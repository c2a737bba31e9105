#include "ui/train/WayPointPanel.h"

#include "data/FuncRailway.h"
#include "foundation/Errors.h"
#include "panel/WayPointPanel.h"
#include "panel/WayPointRulePanel.h"
#include "scenes/RoutePlan.h"
#include "staticdata/FuncNames.h"
#include "text/WayPointCellRenderer.h"
#include "text/WayPointPanel.h"

namespace {

namespace text = texts::WayPointCellRenderer;

const Railway& railway() { return hub().railway; }
/// The routes are for a train whose idle run is being prepared, else for the current one.
const TrainData* trainToGo() {
    return isId(railway().trainGuaJi) ? railway().GetTrainDataByID(railway().trainGuaJi)
                                      : railway().GetTrainData();
}

void save(int route) {
    const TrainData* train = trainToGo();
    if (train && train->route.size() >= 2) hub().ReqSetSaveWp(route, train->id());
    else ui::tell(texts::WayPointPanel::planFirst());
}

void start(int route) {
    const auto go = [route] {
        panel::WayPointPanel::close();
        hub().ReqStartTrain(route);
    };
    const TrainData* train = trainToGo();
    if (train && train->carriesNothing(railway())) ui::ask(texts::WayPointPanel::askStartEmpty(), go);
    else go();
}

void startByCaptain(int route) {
    const TrainData* train = trainToGo();
    if (!train || views().usetage() != CHINA_MAP_USETAGE_START_TRAIN) return;
    if (!train->isEmpty(railway())) return ui::tell(texts::WayPointPanel::unloadFirst());
    panel::WayPointPanel::close();
    hub().CapSetWPReq(route);
}

using Route = WayPointPanel::Route;

struct RouteCell : BoardCell<Route> {
    void show(int, const Route* route) override {
        const TrainData* train = trainToGo();
        if (!route || !train) return;
        const auto& [id, stations] = *route;
        picture({}, "gostartpanelBg.png");
        label({0, 45}, text::route(id + 1), {.size = 24, .font = FN_HAIBAO});
        const bool isSet = stations.size() >= 2 && stations[1] >= 1;
        line({-252, -5}, isSet ? text::from(Func::stationName(stations.front())) : text::noStart(), 330, {});
        line({-252, -35}, isSet ? text::to(Func::stationName(stations.back())) : text::noEnd(), 330, {});

        const bool fits = isSet && checkRoute(railway(), *train, stations) == RouteAnswer::Fit;
        const auto key = [this, id = id](float x, Look look, Phrase<> word, void (*action)(int),
                                         bool enabled) {
            button({x, -15}, look, word(), [=] { action(id); }, {.size = 20})->setEnabled(enabled);
        };
        if (isId(railway().trainGuaJi)) {
            key(170, Look::Fang3, text::save, save, true);
            key(
                235, Look::Fang5, text::idle,
                [](int route) { hub().reqGjStart(railway().trainGuaJi, route); }, fits);
        } else {
            key(105, Look::Fang3, text::save, save, true);
            key(170, Look::Fang3, text::normal, start, fits);
            key(235, Look::Fang3, text::automatic, startByCaptain,
                fits && Func::CanTrainAutoStart(railway(), train->id()));
        }
    }
};

}  // namespace

void WayPointPanel::open() {
    explained_ = false;
    OnShow();
    routes_->GotoPage(1);
}

/// Why a route's buttons are gray; once for each opening, as soon as the routes are known.
void WayPointPanel::explainUpgrades() {
    const TrainData* train = trainToGo();
    if (!train || std::exchange(explained_, true)) return;
    for (const auto& [id, stations] : *railway().savedRoutes)
        if (checkRoute(railway(), *train, stations) == RouteAnswer::Upgrading)
            return hub().ShowError(Error::station_upgrading);
}

void WayPointPanel::build() {
    namespace text = texts::WayPointPanel;
    frame(text::title());
    picture({480, 440}, "gostartpanelTopBg.png", {.z = 2});
    line({222, 440}, text::currentRoute(), 100, {.font = FN_HAIBAO});
    start_ = line({340, 440}, text::from() + text::noStart(), 160, {});
    end_ = line({520, 440}, text::to() + text::noEnd(), 160, {});
    routes_ = pagedList({482, 280}, 2, 1, {549, 130}, [] { return make<RouteCell>(); },
                        {.previous = {165, 291.5f}, .next = {795, 291.5f}, .counter = {480, 138}});
    button({722, 69}, Look::WideBlue, text::rules(), [] { panel::WayPointRulePanel::open(); }, {.size = 20});
    label({412, 70}, text::hint(), {.size = 18, .box = {480, 50}});
    refreshOn({Change::Selection, Change::Train, Change::Captains, Change::Stations, Change::Station});
}

void WayPointPanel::opened() {
    if (!hub().railway.savedRoutes) hub().ReqGetSaveWp();
}

void WayPointPanel::refresh() {
    const auto& saved = railway().savedRoutes;
    if (!saved) return;
    explainUpgrades();
    const TrainData* train = trainToGo();
    routes_->SetDataCurPage(train ? std::vector<Route>(saved->begin(), saved->end()) : std::vector<Route>());
    if (!train) return;
    start_->SetString(texts::WayPointPanel::from() + Func::stationName(train->route.empty()
                                                                           ? int(train->train.SrcStationID)
                                                                           : train->route.front()));
    end_->SetString(texts::WayPointPanel::to() + (train->route.size() < 2
                                                      ? texts::WayPointPanel::notChosen()
                                                      : Func::stationName(train->route.back())));
}
