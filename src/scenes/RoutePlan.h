// The rules by which a route grows on the map: own stations, each within the train's range of the one before.
#pragma once

#include <optional>

#include "data/Railway.h"

enum class StopAnswer { Added, Ignored, Upgrading, TooFar };

/// Begins anew at the station where the train stands.
void beginRoute(TrainData& train);
StopAnswer addStop(const Railway& railway, TrainData& train, int station);
/// The station of departure stays.
bool removeLastStop(TrainData& train);

/// Whether a saved route, begun at either end, is fit for the train where it stands now.
enum class RouteAnswer { Fit, Unfit, Upgrading };
RouteAnswer checkRoute(const Railway& railway, const TrainData& train, const std::vector<int>& route);
/// The first saved route that is fit for the train, if any.
std::optional<int> usableRoute(const Railway& railway, const TrainData& train);

bool isInRange(const Railway& railway, const TrainData& train, int from, int to);
/// When the upgrade of a station ends, in server time; 0 without one.
int64_t upgradeEnd(const Railway& railway, int station);
