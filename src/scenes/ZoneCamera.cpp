#include "scenes/ZoneCamera.h"

#include <algorithm>

/// A map that is smaller than the view stays in its middle.
void ZoneCamera::Axis::scale(double zoom) {
    const int spare = static_cast<int>(zoom * map) - view;
    if (spare > 0) least = 0, most = spare;
    else least = most = spare / 2, at = float(least);
}

int ZoneCamera::Axis::focus(double zoom) const { return static_cast<int>((at - least + view * 0.5) / zoom); }

void ZoneCamera::Axis::focusOn(int world, double zoom) {
    moveTo(static_cast<float>(std::trunc(zoom * (world - focus(zoom)) + at)));
}

void ZoneCamera::Axis::moveTo(float to) { at = std::clamp(to, float(least), float(most)); }

ZoneCamera::ZoneCamera(Size view, Size map, double leastZoom, double mostZoom)
    : x_{int(view.w), int(map.w)}, y_{int(view.h), int(map.h)}, leastZoom_(leastZoom), mostZoom_(mostZoom) {
    if (x_.map > 0 && y_.map > 0) fitZoom_ = std::min(double(x_.view) / x_.map, double(y_.view) / y_.map);
    x_.scale(zoom_);
    y_.scale(zoom_);
}

void ZoneCamera::setZoom(double zoom) {
    zoom = std::max(std::clamp(zoom, leastZoom_, mostZoom_), fitZoom_);
    if (zoom == zoom_) return;
    for (Axis* axis : {&x_, &y_}) {
        const int middle = axis->focus(zoom_);
        axis->scale(zoom);
        axis->focusOn(middle, zoom);
    }
    zoom_ = zoom;
}

void ZoneCamera::focusOn(Vec2 world) {
    x_.focusOn(int(world.x), zoom_);
    y_.focusOn(int(world.y), zoom_);
}

void ZoneCamera::moveBy(Vec2 step) {
    x_.moveTo(x_.at - step.x);
    y_.moveTo(y_.at - step.y);
}

Vec2 ZoneCamera::toWorld(Vec2 screen) const {
    const auto along = [this](float point, const Axis& axis) {
        return float(std::trunc((point + axis.at) / zoom_));
    };
    return {along(screen.x, x_), along(screen.y, y_)};
}
