// Which part of the zone's picture is on the screen, and how large. It never shows beyond the picture's edge.
#pragma once

#include "engine/Types.h"

class ZoneCamera {
 public:
    ZoneCamera(Size view, Size map, double leastZoom, double mostZoom);

    double getZoom() const { return zoom_; }
    void setZoom(double zoom);  // about the middle of the view
    void focusOn(Vec2 world);   // into the middle of the view, as far as it goes
    void moveBy(Vec2 step);     // a finger's

    Vec2 layerPosition() const { return {-x_.at, -y_.at}; }
    Vec2 toWorld(Vec2 screen) const;

 private:
    struct Axis {
        int view, map;
        float at = 0;  // how far the view begins inside the scaled map
        int least = 0, most = 0;

        void scale(double zoom);
        int focus(double zoom) const;
        void focusOn(int world, double zoom);
        void moveTo(float to);
    };
    Axis x_, y_;
    double zoom_ = 1, leastZoom_, mostZoom_, fitZoom_ = 0;
};
