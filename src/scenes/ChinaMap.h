// The map: its picture, the cities, the trains on their way and the bosses; here the player opens stations,
// enters them and plans routes. It follows the hub's changes by itself.
#pragma once

#include <map>
#include <memory>

#include "engine/Director.h"
#include "player/HubWatch.h"
#include "scenes/Boss.h"
#include "scenes/ChinaMapBg.h"
#include "scenes/MapGeometry.h"
#include "scenes/MapTrains.h"
#include "scenes/PlannedRoute.h"
#include "scenes/Station.h"

class MapHint;

class ChinaMap : public Layer {
 public:
    ChinaMap();

    // What is in view
    void OnZoom(float scale);
    void OnZoomUp() { OnZoom(map_.scale + MapGeometry::kStep); }
    void OnZoomDown() { OnZoom(map_.scale - MapGeometry::kStep); }
    void FocusTo(Vec2 point);  // in the picture's pixels, y downwards
    void FocusToStation(int id);
    void FocusToBoss(int province);
    void InitFocus();  // once: on the player's first train or station
    const MapGeometry& geometry() const { return map_; }

    // What the player does here: browse, or plan the route of a train
    void SetUsetage(int usetage, int trainId = InvalidID);
    int GetUsetage() const { return usetage_; }
    bool isPlanning() const {
        return usetage_ == CHINA_MAP_USETAGE_START_TRAIN || usetage_ == CHINA_MAP_USETAGE_START_TRAIN_GUAJI;
    }
    void SetTargetStation(int id);
    void RollBack();       // takes the last stop back
    void ClearWayPoint();  // takes all of them back
    /// Whether a saved route must not stop there, which the player is then told.
    bool IsUpgrading(int id) const;

    Station* GetStationByID(int id) const;
    void ShowStationHead(int playerId, int stationId, const std::string& name);
    void SignAllianceStation(int id);
    void SetTrainShow(bool on) { trains_->setVisible(trainsShown_ = on); }
    bool GetTrainShow() const { return trainsShown_; }
    void stationEntered() { welcome_ = false; }
    /// What stands in front of the map: words there keep off it.
    void setDisplay(const Node* display) { display_ = display; }

    size_t tileCount() const { return picture_->tileCount(); }
    std::vector<int> bossesShown() const;  // by province

    void onEnter() override;
    void update(float seconds) override;
    void touchesBegan(const Touches& touches) override;
    void touchesMoved(const Touches& touches) override;
    void touchesEnded(const Touches& touches) override;
    void touchesCancelled(const Touches& touches) override {
        letGo();
        touchesEnded(touches);
    }

 private:
    Layer* layer(int z, bool scaled);
    void addBorder();
    void DrawStation();
    /// Whom a tap means: where cities lie close together, the one whose middle is nearest.
    MenuItem* cityAt(Vec2 at) const;
    void onStation(int id);
    std::optional<TrainData> planned() const;  // a copy to plan on
    void routeChanged(const TrainData& draft);

    void place();  // all layers, after the map has moved
    void CheckShowAllStation();
    void arrange();  // sizes and names of the cities, for a new scale or other cities
    void UpdateStationState();
    void updateBosses();
    void updateHints();
    void placeHints();

    bool isCovered() const;
    bool mayMove() const;  // the guide is over, and nothing lies above the map
    void letGo();

    MapGeometry map_{{SCR_W, SCR_H}};
    Layer *root_, *background_, *planLayer_, *stationLayer_;
    ChinaMapBg* picture_;
    std::unique_ptr<PlannedRoute> plan_;
    std::unique_ptr<MapTrains> trains_;
    MyMenu* stationMenu_ = nullptr;
    std::vector<MapHint*> hints_;  // lead a newcomer
    Weak<const Node> display_;
    std::map<int, Station*> stations_;
    std::map<int, Boss*> bosses_;

    HubWatch watch_;
    int usetage_ = CHINA_MAP_USETAGE_NORMAL, plannedTrain_ = InvalidID;
    float untilTrains_ = 0;  // seconds to their next step
    enum Focus { Nowhere, OnStation, OnTrain } focused_ = Nowhere;
    bool welcome_ = true, trainsShown_ = true;

    std::map<int, Touch> touches_;
    float pinch_ = -1;  // last distance of two fingers
    bool panning_ = false, taps_ = false;
};
