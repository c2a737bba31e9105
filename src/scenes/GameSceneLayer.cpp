#include "scenes/GameSceneLayer.h"

#include "engine/Director.h"
#include "foundation/media/SoundFactory.h"
#include "scenes/ChinaMap.h"
#include "scenes/RunScene.h"
#include "scenes/SceneStation.h"
#include "scenes/ZoneScene.h"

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
    if (ZoneScene* zone = std::exchange(zone_, {}).get()) zone->removeFromParent();
}

void GameSceneLayer::show(Node* view, int panel, int usetage, int plannedTrain) {
    if (panel != current_) {  // the arrows that leaf through the trains stay where they are
        director::cancelTouches(this);
        director::viewChanged();
    }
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
    constexpr int kZone = 1;  // the only one
    show(nullptr, CUR_PANEL_ZONE);
    zone_ = make<ZoneScene>();
    add(zone_.get(), 3);
    zone_->showAll(kZone);
}

ZoneView* GameSceneLayer::GetZoneScene() const { return zone_.get(); }

void GameSceneLayer::focusStation(int stationId) { map_->FocusToStation(stationId); }

void GameSceneLayer::focusBoss(int province) { map_->FocusToBoss(province); }
