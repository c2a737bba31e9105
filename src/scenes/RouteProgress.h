// Where a train is on its way: pure arithmetic for the trains on the map and for the preview of a planned
// route.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/Types.h"

/// Points as in the tables, y downwards.
struct RoutePlace {
    Vec2 at;
    int heading;  // in steps of ten degrees, clockwise: 0 right, 9 down, 18 left, 27 up
};

/// From 0 at the first stop to 1 at the last. Nothing on a route of fewer than two stops.
std::optional<RoutePlace> placeOnRoute(const std::vector<Vec2>& stops, double progress);
int headingBetween(Vec2 from, Vec2 to);
/// How much of a journey is over. One without length is over at once.
double journeyProgress(double start, double end, double now);
