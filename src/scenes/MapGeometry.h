// Where the map's great picture lies on the screen: scale, panning within limits, what is in view.
// Points of the picture count in its own pixels, y downwards; the tables' places begin at `kOrigin`.
#pragma once

#include "engine/Types.h"

struct MapGeometry {
    static constexpr Size kPicture{27488, 11522};
    static constexpr Rect kLand{288, 422, 27200, 11100};  // where stations can be
    static constexpr Vec2 kOrigin{kLand.x, kLand.y};
    static constexpr float kMinScale = 0.2f, kMaxScale = 2, kStep = 0.2f;

    Size screen;
    float scale = 1;
    Vec2 corner{};  // the picture's top-left corner on the screen, from the screen's, y downwards

    /// A step of the finger, y upwards. An axis that would leave the limits stays as it is.
    void pan(Vec2 way);
    /// About the middle of the screen.
    void zoom(float target);
    void focus(Vec2 point);

    Rect view() const { return {-corner.x / scale, -corner.y / scale, screen.w / scale, screen.h / scale}; }
    /// Of the layer that moves everything: the picture's top edge always lies at its height kPicture.h.
    Vec2 root() const { return {corner.x, screen.h - kPicture.h - corner.y}; }
    Vec2 inRoot(Vec2 point) const { return {scale * point.x, kPicture.h - scale * point.y}; }

 private:
    struct Limits {
        Vec2 least, most;
    };
    /// At most a fifth of the screen shows no land.
    Limits limits() const;
    void clamp();
};
