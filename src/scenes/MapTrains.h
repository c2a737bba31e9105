// The player's running trains on the map, and the lines of their routes.
#pragma once

#include <map>

#include "scenes/MapGeometry.h"
#include "widgets/MyMenu.h"

class Railway;

/// One leg of a route, from place to place; `width` 1 is that at the map's full scale.
void drawLeg(Shapes& lines, Vec2 from, Vec2 to, float width);
/// A train seen from above, by its heading in steps of ten degrees.
std::string trainPicture(int heading);
/// The places of stations in the map picture's pixels; unknown ones are left out.
std::vector<Vec2> routePoints(const std::vector<int>& stations);
/// The part of a line inside a box; false when there is none.
bool ClipLineInRect(Vec2 a, Vec2 b, const Rect& box, Vec2& from, Vec2& to);

class MapTrains {
 public:
    /// `lines` and `icons` only move with the map.
    MapTrains(Node* lines, Node* icons);
    /// Everything anew; where they can't be tapped, a touch goes to the city behind.
    void draw(const Railway& railway, const MapGeometry& map, bool tappable);
    void setVisible(bool on);
    const Node* icons() const { return menu_; }

 private:
    Shapes* lines_;
    MyMenu* menu_;
    std::map<int, Ref<MyButton>> icons_;  // by train
};
