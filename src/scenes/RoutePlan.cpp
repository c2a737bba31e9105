#include "scenes/RoutePlan.h"

#include "foundation/Func.h"
#include "staticdata/FuncFormulas.h"

void beginRoute(TrainData& train) { train.route = {train.train.SrcStationID}; }

StopAnswer addStop(const Railway& railway, TrainData& train, int station) {
    if (train.route.empty() || train.route.back() == station || !railway.GetStationDataByID(station))
        return StopAnswer::Ignored;
    if (upgradeEnd(railway, station)) return StopAnswer::Upgrading;
    if (!isInRange(railway, train, train.route.back(), station)) return StopAnswer::TooFar;
    train.route.push_back(station);
    return StopAnswer::Added;
}

bool removeLastStop(TrainData& train) {
    if (train.route.size() < 2) return false;
    train.route.pop_back();
    return true;
}

RouteAnswer checkRoute(const Railway& railway, const TrainData& train, const std::vector<int>& route) {
    const int here = train.train.SrcStationID;
    if (route.size() < 2 || route[1] < 1 || (route.front() != here && route.back() != here))
        return RouteAnswer::Unfit;
    for (size_t i = 0; i < route.size(); ++i) {
        if (!railway.GetStationDataByID(route[i])) return RouteAnswer::Unfit;
        if (i && static_cast<int64_t>(Func::GetStationDistanceByID(route[i - 1], route[i])) >
                     train.GetTrainRange(railway))
            return RouteAnswer::Unfit;
        if (upgradeEnd(railway, route[i])) return RouteAnswer::Upgrading;
    }
    return RouteAnswer::Fit;
}

std::optional<int> usableRoute(const Railway& railway, const TrainData& train) {
    if (railway.savedRoutes)
        for (const auto& [id, route] : *railway.savedRoutes)
            if (checkRoute(railway, train, route) == RouteAnswer::Fit) return id;
    return {};
}

bool isInRange(const Railway& railway, const TrainData& train, int from, int to) {
    return Func::GetStationDistanceByID(from, to) <= train.GetTrainRange(railway);
}

int64_t upgradeEnd(const Railway& railway, int station) {
    const EventData* event = railway.GetCurEd(station, Func::GetServerTm());
    return event && event->eventClass() == EVENT_CLASS_STATION_UPGRADE
               ? static_cast<int64_t>(event->en.EndTime)
               : 0;
}
