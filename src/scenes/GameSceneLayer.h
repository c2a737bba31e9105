// Holds the world views that lie below the main screen, of which one is shown at a time.
#pragma once

#include <functional>

#include "engine/Node.h"
#include "player/Views.h"

class ChinaMap;
class RunScene;
class SceneStation;
class ZoneScene;

class GameSceneLayer : public Layer, public Views {
 public:
    GameSceneLayer();

    /// The main screen fits its head-up display to the view, or to another use of the map.
    std::function<void()> onViewChanged;

    void showMap(int usetage = CHINA_MAP_USETAGE_NORMAL, int trainId = InvalidID) override;
    void showStation() override;
    void showRunning(int trainId) override;
    void ShowZone();
    void HideAll();
    void focusStation(int stationId) override;
    void focusBoss(int province) override;
    int current() const override { return current_; }
    int usetage() const override;
    int runningTrain() const override;

    ZoneView* GetZoneScene() const override;
    ChinaMap* GetMapLayer() const { return map_; }
    RunScene* GetRunScene() const { return running_; }
    SceneStation* GetStationScene() const { return station_; }

 private:
    void show(Node* view, int panel, int usetage = CHINA_MAP_USETAGE_NORMAL, int plannedTrain = InvalidID);

    ChinaMap* map_;
    SceneStation* station_;
    RunScene* running_;
    Weak<ZoneScene> zone_;  // made anew each time it is shown
    int current_ = CUR_PANEL_MAP;
};
