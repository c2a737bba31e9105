// Idle runs: a train goes to and fro along a saved route, within the time that the player has bought for all.
#include <algorithm>
#include <cmath>

#include "server/Journeys.h"
#include "server/Promises.h"
#include "server/Rules.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr double kHour = 3'600'000;
constexpr int kShare =
    8;  // an eighth of a captain's trip: even at his double pace, loading by hand pays more

void buyTime(Player& player, const CGGjTimeBuyReq& request, CGGjTimeBuyRes& reply) {
    using promised::kIdleTimes;
    double& end = player.info().GjEndTm;
    const bool known = request.Type >= 1 && request.Type <= static_cast<int>(std::size(kIdleTimes));
    reply.Res = known ? player.pay({.tokens = kIdleTimes[request.Type - 1].tokens}) : Error::bad_request;
    if (!reply.Res) end = std::max(end, now()) + kIdleTimes[request.Type - 1].hours * kHour;
    reply.GjEndTm = end;
}

std::vector<int> savedRoute(Player& player, int id, int from) {
    std::vector<int> route;
    for (const CGWpListElement& saved : player.my<PlayerRoutes>().List) {
        if (saved.Wpid != id) continue;
        for (const auto& stop : saved.WpList) route.push_back(stop.StationID);
    }
    if (!route.empty() && route.front() != from) std::ranges::reverse(route);
    return route;
}

constexpr int kNoRoute = 255;

int setPlace(Player& player, const CGPutTrainPlaceReq& request) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    const auto* captain = player.captainOfTrain(request.TrainID);
    if (captain && !captainRoute(player, captain->ItemElement.InBagID).empty()) return Error::captain_busy;
    if (!train->ItmeTrain.NaCargoList.empty()) return Error::cargo_aboard;
    train->ItmeTrain.TrainPlace = request.Type != 0;
    // Until its first idle run a train would claim the first route, wherever that lies.
    if (request.Type && !train->ItmeTrain.GjStationId) {
        const std::vector<int> first = savedRoute(player, 0, train->ItmeTrain.SrcStationID);
        const bool fits = !first.empty() && first.front() == train->ItmeTrain.SrcStationID;
        train->ItmeTrain.GjWpId = fits ? 0 : kNoRoute;
        player.push(*train);
    }
    return 0;
}

/// For a day at most. The player gets all income at once.
int start(Player& player, int trainId, int routeId, BigNum& gold) {
    CGAddItemTrainNotice* train = player.trainInService(trainId);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    CGItemListElementTrain& t = train->ItmeTrain;
    const double time = now(), left = std::min(player.info().GjEndTm - time, static_cast<double>(ONE_DAY));
    if (!t.TrainPlace) return Error::conditions;
    if (left <= 0) return Error::idle_time;
    const std::vector<int> route = savedRoute(player, routeId, t.SrcStationID);
    if (const int error = checkRoute(player, *train, route, time)) return error;

    const TrainStats stats(player, *train, time);
    int64_t trip = 0;
    for (size_t i = 1; i < route.size(); ++i) {
        const auto distance = static_cast<int64_t>(Func::GetStationDistanceByID(route[i - 1], route[i]));
        trip += Func::GetFlyTime(distance, stats.speed, stats.timePercent, stats.overload);
    }
    const int use = Func::GetPowerUseByTm(trip);
    CGAddItemCaptainNotice* captain = player.captainOfTrain(trainId);
    if (captain && works(*captain, time) && canDriveAlone(player, *captain)) trip /= 2;
    charge(player, *train, time);
    int& stored = player.my<PlayerPurse>().Power;
    const int power = t.TrainPower + (t.IsAutoRecharge ? stored : 0);
    const auto trips =
        std::min<int64_t>(static_cast<int64_t>(left) / std::max<int64_t>(trip, 1), power / use);
    if (trips < 1) return power < use ? Error::power : Error::idle_time;

    const int used = static_cast<int>(trips) * use, own = std::min(used, t.TrainPower);
    t.TrainPower -= own;
    stored -= used - own;
    t.GjWpId = routeId;
    t.GjStationId = route.back();
    t.GjEndTm = t.ArriveTm = time + static_cast<double>(trips * trip);
    player.push(*train);
    BigNum once = ownIncome(t, stats, route) / kShare;
    once.toBigInt();
    gold += payUnattended(player, {{trainId, t.TrainTypeID, route.front(), route.back(), once, {}, trips}});
    return 0;
}
}  // namespace

void addIdleRunsRules(Rules& rules) {
    rules.on<CGGjTimeBuyReq>(buyTime);
    rules.on<CGPutTrainPlaceReq>(setPlace);
    rules.on<CGGjStartReq>([](Player& player, const CGGjStartReq& request, CGGjStartRes& reply) {
        reply.Res = start(player, request.TrainID, request.Wpid, reply.ChgGold);
        reply.Power = player.my<PlayerPurse>().Power;
    });
    rules.on<CGGjStartAllReq>([](Player& player, const CGGjStartAllReq& request, CGGjStartAllRes& reply) {
        for (const auto& [id] : request.List) {
            const CGAddItemTrainNotice* train = player.train(id);
            if (train && !start(player, id, train->ItmeTrain.GjWpId, reply.ChgGold))
                reply.List.push_back({id});
        }
        reply.Power = player.my<PlayerPurse>().Power;
        player.push(
            CGPowerStorageNotice{.Power = reply.Power});  // the client doesn't read it from this reply
    });
}
