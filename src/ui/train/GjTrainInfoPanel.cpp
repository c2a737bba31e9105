#include "ui/train/GjTrainInfoPanel.h"

#include "data/IdleRuns.h"
#include "foundation/Func.h"
#include "staticdata/FuncNames.h"
#include "text/GjTrainInfoPanel.h"
#include "ui/train/RouteText.h"
#include "widgets/Icons.h"

namespace {

namespace text = texts::GjTrainInfoPanel;

}  // namespace

void GjTrainInfoPanel::build() {
    frame(text::title(), {.innerAt = {480, 273}, .innerSize = {576, 406}});
    picture({480, 273}, "pic/gj_train_info.png", {.z = 2});
    recharge_ = radio({{{246, 223}, text::noAutoCharge()}, {{246, 131}, text::autoCharge()}},
                      [this](int on) { hub().reqTrainAutoRechange(given().train, on); });
    values_ = page().node();
    refreshOn({Change::Train, Change::Trains, Change::Selection, Change::Captains});
}

void GjTrainInfoPanel::opened() {
    if (!hub().railway.savedRoutes) hub().ReqGetSaveWp();
}

void GjTrainInfoPanel::refresh() {
    values_->removeAll();
    const Railway& railway = hub().railway;
    if (!railway.savedRoutes) return;
    const TrainData* train = railway.GetTrainDataByID(given().train);
    if (!train) return gone();
    recharge_->show(train->train.IsAutoRecharge != 0);

    Board on(values_);
    const auto say = [&](Vec2 at, const std::string& words, float width = 155) {
        return on.line(at, words, width, {});
    };
    const auto left = static_cast<int64_t>(train->train.GjEndTm) - hub().GetSvrTm();
    const CaptainData* captain = railway.GetCaptainDataByTrainID(given().train);
    say({326, 434}, idleRoute(*train, text::route, text::noRoute), 420);
    say({326, 398}, left > 0 ? Func::FmtCDMS(left) : text::none());
    say({596, 398}, Func::stationName(train->train.SrcStationID));
    say({326, 360}, train->name());
    say({596, 360}, captain ? captain->captain.Name : text::none());
    Func::setTrainGroupLevelOnPale(say({326, 324}, text::number(train->train.GroupNum)),
                                   train->train.GroupNum);
    say({596, 324}, text::number(train->train.CarriageNum));

    const IdleRun run = planIdleRun(railway, *train);
    say({460, 223}, text::runsADay(std::min(run.trips, run.tripsByPower)), 290);
    say({460, 131}, text::runsAndChargesADay(run.trips, run.recharges), 290);
}
