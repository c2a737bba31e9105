#include "engine/Types.h"

#include <algorithm>

Rect Transform::around(Size box) const {
    const Vec2 p = apply({0, 0}), q = apply({box.w, 0}), r = apply({0, box.h}), s = apply({box.w, box.h});
    const float left = std::min({p.x, q.x, r.x, s.x}), low = std::min({p.y, q.y, r.y, s.y});
    return {left, low, std::max({p.x, q.x, r.x, s.x}) - left, std::max({p.y, q.y, r.y, s.y}) - low};
}

Transform Transform::inverse() const {
    const float det = a * d - b * c;
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
}
