// What the buttons of the head-up display do, where it takes more than opening a dialog.
#include "data/FuncRailway.h"
#include "player/Panels.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/RoutePlan.h"
#include "scenes/SceneStation.h"
#include "staticdata/FuncFormulas.h"
#include "text/TitleInfoPanel.h"
#include "ui/main/GuidePanel.h"
#include "ui/main/TitleInfoPanel.h"
#include "widgets/Ui.h"

namespace text = texts::TitleInfoPanel;

namespace {

constexpr int kNewcomer = 5;  // up to this level an empty train is asked about in the station, too
constexpr Phrase<> kGoodsModes[] = {text::showAll, text::showTransit, text::showChests, text::showTokens,
                                    text::showQuest};

/// Runs at once, or after a question when the train carries nothing.
void unlessEmpty(bool asks, std::function<void()> go) {
    const TrainData* train = hub().railway.GetTrainData();
    if (!train) return;
    asks && train->carriesNothing(hub().railway) ? ui::ask(text::askStartEmpty(), std::move(go)) : go();
}

int priceOfArrival(const TrainData& train) {
    return hub().info.Level > Func::kFreeArrivalLevel ? Func::GetTrainAccToken(train) : 0;
}

}  // namespace

// ---- Starting and arriving

void TitleInfoPanel::OnClickDeportTrain() {
    if (views().current() != CUR_PANEL_STATION) return depart();
    if (hub().guidePassed())
        return unlessEmpty(hub().info.Level <= kNewcomer, [] { hub().WillStartTrain(); });
    hub().WillStartTrain();
    hub().TryDoGuide(GuideOp_StationDepartButton);
}

void TitleInfoPanel::depart(int savedRoute) {
    unlessEmpty(true, [savedRoute] { hub().ReqStartTrain(savedRoute); });
}

void TitleInfoPanel::OnClickAutoDeportTrain() {
    const TrainData* train = hub().railway.GetTrainData();
    if (!train) return;
    train->isEmpty(hub().railway) ? hub().CapSetWPReq() : ui::tell(text::unloadFirst());
}

void TitleInfoPanel::OnClickStopAutoDeportTrain() {
    if (const CaptainData* captain = hub().railway.GetCaptainDataByTrainID(views().runningTrain()))
        hub().CapStopAutoSendReq(captain->id());
}

void TitleInfoPanel::OnSpeedUp() {
    const int id = views().runningTrain();
    const TrainData* train = hub().railway.GetTrainDataByID(id);
    if (!train) return;
    hub().TryDoGuide(GuideOp_DirectArriveButton);
    const int price = priceOfArrival(*train);  // it falls all the time
    const auto arrive = weakly(this, [this, id, price] {
        hub().TryDoGuide(GuideOp_DirectArrive);
        const TrainData* still = hub().railway.GetTrainDataByID(id);
        if (!still || !still->IsRunning()) return;
        priceOfArrival(*still) > price ? OnSpeedUp() : hub().ReqDirectArrival(id);
    });
    const CaptainData* captain = hub().railway.GetCaptainDataByTrainID(id);
    const std::string also = captain && !captain->wayStations.empty() ? text::captainStops() : "";
    if (hub().info.Level > Func::kFreeArrivalLevel) return ui::ask(text::askSpeedUp(price) + also, arrive);
    if (hub().guidePassed()) return ui::ask(text::askArriveNow() + also, arrive);
    // The guide needs a yes.
    guide_->question().YesOrNo(text::askArriveNow(), arrive, weakly(this, [this] { OnSpeedUp(); }));
}

void TitleInfoPanel::OnGoStartLine() {
    const Railway& railway = hub().railway;
    const TrainData* train = railway.GetTrainData();
    const auto route = train ? usableRoute(railway, *train) : std::nullopt;
    if (!route) return;
    if (!Func::CanTrainAutoStart(railway, train->id())) return depart(*route);
    train->isEmpty(hub().railway) ? hub().CapSetWPReq(*route) : ui::tell(text::unloadFirst());
}

/// Of the button that starts along a saved route; empty without a fitting one.
std::string TitleInfoPanel::startLineText() const {
    const Railway& railway = hub().railway;
    const TrainData* train = railway.GetTrainData();
    if (!train || isId(railway.trainGuaJi) || train->route.size() > 1) return "";
    const auto route = usableRoute(railway, *train);
    if (!route) return "";
    return text::route() + std::to_string(*route + 1) + "\n" +
           (Func::CanTrainAutoStart(railway, train->id()) ? text::automatic() : text::normal());
}

// ---- In the station

void TitleInfoPanel::OnClickRefreshGoods() {
    const StationData* station = hub().railway.GetCurSrcStationData();
    if (!station) return;
    const auto question = [id = station->id()]() -> std::string {
        if (hub().railway.curSrcStation != id) return "";  // a captain has gone on with the train
        return hub().goodsRefreshFreeTimes >= 1 ? text::askFreeRefresh()
                                                : text::askRefresh(Func::GetFreshTokenUse(id));
    };
    ui::askPrice(question, [] { hub().ReqSrcStationGoodsList(REQ_TYPE_FORCE); });
}

void TitleInfoPanel::OnClickShowGoodsMode() {
    SceneStation* station = scenes_->GetStationScene();
    station->SetShowGoodsMode((station->GetShowGoodsMode() + 1) % static_cast<int>(std::size(kGoodsModes)));
    showSwitches();
}

void TitleInfoPanel::OnClickUnLoadAllGoods() {
    const Railway& railway = hub().railway;
    bool any = false;
    for (const int goods : std::vector(railway.GetVecLoadGoods(railway.curTrain))) {
        if (hub().UnloadGoods(goods, true) < 1) break;
        any = true;
    }
    if (any) hub().UnloadGoodsRefsh();
}

// ---- On the map

void TitleInfoPanel::OnClickShowTrain() {
    scenes_->GetMapLayer()->SetTrainShow(!scenes_->GetMapLayer()->GetTrainShow());
    showSwitches();
}

/// What they switch belongs to the views, which outlive this display.
void TitleInfoPanel::showSwitches() {
    goodsMode_->SetText(kGoodsModes[scenes_->GetStationScene()->GetShowGoodsMode()](), FN_HAIBAO, 20);
    showTrains_->SetText(scenes_->GetMapLayer()->GetTrainShow() ? text::hideTrains() : text::showTrains(),
                         FN_HAIBAO, 17);
}
