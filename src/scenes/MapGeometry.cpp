#include "scenes/MapGeometry.h"

#include <algorithm>

MapGeometry::Limits MapGeometry::limits() const {
    const Vec2 margin{screen.w / 5, screen.h / 5};
    return {Vec2{screen.w - scale * kPicture.w, screen.h - scale * kLand.top()} - margin,
            margin - kOrigin * scale};
}

void MapGeometry::clamp() {
    const auto [least, most] = limits();
    corner = {std::max(std::min(corner.x, most.x), least.x), std::max(std::min(corner.y, most.y), least.y)};
}

void MapGeometry::pan(Vec2 way) {
    const auto [least, most] = limits();
    const Vec2 next = corner + Vec2{way.x, -way.y};
    if (next.x >= least.x && next.x <= most.x) corner.x = next.x;
    if (next.y >= least.y && next.y <= most.y) corner.y = next.y;
}

void MapGeometry::zoom(float target) {
    const Vec2 middle = view().centre();
    scale = std::clamp(target, kMinScale, kMaxScale);
    focus(middle);
}

void MapGeometry::focus(Vec2 point) {
    corner = Vec2{screen.w / 2, screen.h / 2} - point * scale;
    clamp();
}
