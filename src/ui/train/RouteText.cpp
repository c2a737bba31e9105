#include "ui/train/RouteText.h"

#include "player/GamePlayer.h"
#include "staticdata/FuncNames.h"

using Func::stationName;

std::string idleRoute(const TrainData& train, Phrase<'d', 's', 's'> planned, Phrase<> none) {
    if (train.IsRunning()) {
        const std::string there = stationName(train.train.GjStationId);
        return there.empty() ? none() : stationName(train.train.SrcStationID) + "<-->" + there;
    }
    const auto& saved = hub().railway.savedRoutes;
    const int id = train.train.GjWpId;
    const std::vector<int> route = saved && saved->contains(id) ? saved->at(id) : std::vector<int>{};
    if (route.size() < 2 || route.front() < 1 || route.back() < 1) return none();
    return planned(id + 1, stationName(route.front()), stationName(route.back()));
}
