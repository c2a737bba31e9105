#include "data/IdleRuns.h"

#include "data/FuncRailway.h"

namespace {

constexpr int64_t kDay = ONE_DAY - 300000;

int64_t tripTime(const Railway& railway, const TrainData& train, const std::vector<int>& route) {
    const int home = train.train.SrcStationID;
    if (route.size() < 2 || (route.front() != home && route.back() != home)) return 0;
    const auto range = static_cast<int64_t>(train.GetTrainRange(railway));
    int64_t sum = 0;
    for (size_t i = 1; i < route.size(); ++i) {
        const auto distance = static_cast<int64_t>(Func::GetStationDistanceByID(route[i - 1], route[i]));
        const int64_t time = Func::GetFlyTime(railway, train, distance);
        if (!railway.GetStationDataByID(route[i - 1]) || distance > range || time < 1) return 0;
        sum += time;
    }
    return railway.GetStationDataByID(route.back()) ? sum : 0;
}

}  // namespace

IdleRun planIdleRun(const Railway& railway, const TrainData& train) {
    if (!railway.savedRoutes || !railway.savedRoutes->contains(train.train.GjWpId)) return {};
    int64_t time = tripTime(railway, train, railway.savedRoutes->at(train.train.GjWpId));
    if (time < 1) return {};
    IdleRun run{.power = std::max(1, Func::GetPowerUseByTm(time))};
    if (Func::CanTrainAutoStart(railway, train.id())) time /= 2;
    run.trips = time > 0 ? kDay / time : 0;
    run.tripsByPower = static_cast<int64_t>(train.GetTrainPower(railway) / run.power);
    run.recharges = run.tripsByPower > 0 ? run.trips / run.tripsByPower : 0;
    return run;
}

std::vector<int> trainsForIdleRuns(const Railway& railway, int64_t storedPower) {
    std::vector<int> chosen;
    int64_t needed = 0;  // also by trains that aren't chosen
    for (const TrainData& train : railway.trains()) {
        if (!train.isOnIdleRuns() || train.IsRunning()) continue;
        const IdleRun run = planIdleRun(railway, train);
        if (run.recharges && train.train.IsAutoRecharge) needed += run.recharges * run.power;
        if (run.tripsByPower > 0 && needed <= storedPower) chosen.push_back(train.id());
    }
    return chosen;
}
