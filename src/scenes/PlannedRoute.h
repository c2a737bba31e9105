// The route being planned, as the map shows it: its legs, how far the train gets from the last stop, and a
// small train that runs the whole way ahead of the real one.
#pragma once

#include "data/Railway.h"
#include "engine/Sprite.h"
#include "scenes/MapGeometry.h"

class PlannedRoute {
 public:
    /// `scaled` is a layer that grows with the map, `flat` one that only moves with it.
    PlannedRoute(Node* scaled, Node* flat);

    void clear();
    void show(const Railway& railway, const TrainData& train);
    /// Once a frame.
    void update(float seconds, const MapGeometry& map);

 private:
    void drawLegs(float scale);
    void drawRange(float seconds, const MapGeometry& map);

    Shapes *legs_, *range_;
    Sprite* preview_;
    std::vector<Vec2> stops_;  // in the map picture's pixels, like the next
    Vec2 aim_;                 // where the first goods aboard want to go
    float reach_ = 0, wave_ = 0, legsScale_ = 0;
    int64_t start_ = 0, duration_ = 0;
};
