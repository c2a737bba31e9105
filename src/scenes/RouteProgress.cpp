#include "scenes/RouteProgress.h"

#include <algorithm>
#include <cmath>
#include <numbers>

int headingBetween(Vec2 from, Vec2 to) {
    const double angle = std::atan2(to.y - from.y, to.x - from.x);
    return (static_cast<int>(std::lround(angle * 18 / std::numbers::pi)) + 36) % 36;
}

double journeyProgress(double start, double end, double now) {
    return end > start ? std::clamp((now - start) / (end - start), 0.0, 1.0) : 1;
}

std::optional<RoutePlace> placeOnRoute(const std::vector<Vec2>& stops, double progress) {
    if (stops.size() < 2) return {};
    double whole = 0;
    for (size_t i = 1; i < stops.size(); ++i) whole += stops[i - 1].distance(stops[i]);
    double left = whole * progress;
    size_t leg = 1;
    for (; leg + 1 < stops.size(); ++leg) {
        const double length = stops[leg - 1].distance(stops[leg]);
        if (left <= length) break;
        left -= length;
    }
    const Vec2 from = stops[leg - 1], to = stops[leg];
    const double length = from.distance(to);
    const float part = length > 0 ? static_cast<float>(std::clamp(left / length, 0.0, 1.0)) : 1;
    return RoutePlace{from + (to - from) * part, headingBetween(from, to)};
}
