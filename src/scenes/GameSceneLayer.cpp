#include "scenes/GameSceneLayer.h"

#include "foundation/media/SoundFactory.h"
#include "scenes/ChinaMap.h"
#include "scenes/RunScene.h"
#include "scenes/SceneStation.h"
#include "widgets/Ui.h"

GameSceneLayer::GameSceneLayer() {
    add(map_ = make<ChinaMap>(), 0);
    add(station_ = make<SceneStation>(), 1);
    add(running_ = make<RunScene>(), 2);
    HideAll();
}

int GameSceneLayer::usetage() const { return map_->GetUsetage(); }

int GameSceneLayer::runningTrain() const {
    return current_ == CUR_PANEL_RUN ? running_->GetTrainData() : InvalidID;
}

void GameSceneLayer::HideAll() {
    for (const auto& view : std::vector(children())) view->setVisible(false);
    if (zone_) zone_->removeFromParent();
}

void GameSceneLayer::show(Node* view, int panel, int usetage, int plannedTrain) {
    HideAll();
    if (view) view->setVisible(true);
    current_ = panel;
    map_->SetUsetage(usetage, plannedTrain);
    if (onViewChanged) onViewChanged();
}

void GameSceneLayer::showMap(int usetage, int trainId) {
    show(map_, usetage == CHINA_MAP_USETAGE_NORMAL ? CUR_PANEL_MAP : CUR_PANEL_MAP_WP, usetage, trainId);
}

void GameSceneLayer::showStation() {
    map_->stationEntered();
    station_->ShowStation();
    show(station_, CUR_PANEL_STATION);
}

void GameSceneLayer::showRunning(int trainId) {
    running_->ShowTrain(trainId);
    show(running_, CUR_PANEL_RUN);
    SoundFactory::OnRunning();
}

void GameSceneLayer::ShowZone() {
    ui::notice("即将开放");
}  // its view isn't there yet: stay where there is a way on

void GameSceneLayer::focusStation(int stationId) { map_->FocusToStation(stationId); }

void GameSceneLayer::focusBoss(int province) { map_->FocusToBoss(province); }
