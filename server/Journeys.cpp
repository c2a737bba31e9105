#include "server/Journeys.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "foundation/Func.h"
#include "server/Depot.h"
#include "server/Overload.h"
#include "server/Platforms.h"
#include "server/Quests.h"
#include "server/Tally.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "server/records/IdleRuns.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kExpShare = 10;       // a tenth of the income is experience
constexpr int kTripsForLevel = 25;  // at least, however long and however hurried they are
constexpr double kSettleMs = 30'000;
constexpr int kSurprises = 8, kFirstSurprise = 11;  // award groups that a chest may hold

const StaticGoodsBean& typeOf(const CGGoodsListElement& item) {
    return orEmpty(StaticMgr::GetGoods(item.GoodsTypeID));
}

std::vector<int> ids(const std::vector<CGWayStationListElement>& stops) {
    std::vector<int> route;
    for (const auto& stop : stops) route.push_back(stop.StationID);
    return route;
}
std::vector<CGWayStationListElement> stops(const std::vector<int>& route) {
    std::vector<CGWayStationListElement> list;
    for (const int station : route) list.push_back({station});
    return list;
}

/// Distances from the start of the route.
std::vector<int64_t> lengths(const std::vector<int>& route) {
    std::vector<int64_t> sums = {0};
    for (size_t i = 1; i < route.size(); ++i) {
        sums.push_back(sums.back() +
                       static_cast<int64_t>(Func::GetStationDistanceByID(route[i - 1], route[i])));
    }
    return sums;
}

/// 0 when there was enough, or could be had from the stored power.
int usePower(Player& player, CGItemListElementTrain& train, const TrainStats& stats, int use) {
    if (use > stats.power) return Error::power;
    if (train.TrainPower < use) {
        int& stored = player.my<PlayerPurse>().Power;
        const int missing = static_cast<int>(stats.power) - train.TrainPower;
        if (!train.IsAutoRecharge || stored < missing) return Error::power;
        stored -= missing;
        train.TrainPower = static_cast<int>(stats.power);
        if (player.hasLists) player.push(CGPowerStorageNotice{.Power = stored});
    }
    train.TrainPower -= use;
    return 0;
}

void payRunCost(Player& player, const CGItemListElementTrain& train, const TrainStats& stats,
                int64_t length) {
    const BigNum cost =
        Func::GetRunCost(length, stats.weight, stats.speed, train.GroupNum, train.CarriageNum);
    player.addGold(-BigNum::min(cost, player.info().Gold));  // nobody is stranded for want of gold
}

BigNum expOfLevel(Player& player) { return Func::CountLevelExp(player.level() + 1); }

BigNum expOfTrip(Player& player, const BigNum& gold) {
    return BigNum::min(gold / kExpShare, expOfLevel(player) / kTripsForLevel);
}

/// Of one more stop: all stops of a run together bring what one trip may.
BigNum expOfStop(Player& player, int trainId, const BigNum& gold) {
    auto& runs = player.my<PlayerRuns>().Experience;
    auto run = std::ranges::find(runs, trainId, &RunExperience::TrainID);
    if (run == runs.end()) run = runs.insert(run, {.TrainID = trainId});
    const BigNum exp = expOfTrip(player, run->Gold + gold) - expOfTrip(player, run->Gold);
    run->Gold += gold;
    return exp;
}

/// Income with all that it brings. `once` is the best of the trips that earned it.
void earn(Player& player, const BigNum& gold, const BigNum& once, BigNum exp) {
    if (gold <= 0) return;
    player.addGold(gold);
    exp.toBigInt();
    player.addExp(exp);
    if (player.info().MaxOnceIncome < once) player.info().MaxOnceIncome = once;
    questProgress(player, QuestSubType_GetGold, gold);
    questProgress(player, QuestSubType_Boss, gold);
}

/// What goods bring beside gold.
void deliver(Player& player, const std::vector<CGGoodsListElement>& goods) {
    std::map<int, int> kinds;
    for (const CGGoodsListElement& item : goods) {
        ++kinds[item.GoodsTypeID];
        const int use = typeOf(item).useType;
        const auto worth =
            static_cast<int>(Func::GetStationDistanceByID(item.BeginStationID, item.EndStationID) + 50);
        if (typeOf(item).resultType == GOODS_RESULT_TYPE_GREEN) player.addToken((worth + 499) / 500);
        if (use == GOODS_USE_TYPE_RED) player.give(BagType_Red, 0, worth);
        if (use == GOODS_USE_TYPE_TARGETFRESH) {
            player.award(kFirstSurprise + Func::RandRange(0, kSurprises - 1), AWARD_SOURCE_GOODS);
        }
    }
    // A quest for one kind counts that kind, one for any counts all.
    for (const auto& [kind, count] : kinds) questProgress(player, QuestSubType_Cargo, count, kind);
}

/// What the player loaded, of what waits there. 0, or why it can't come along.
int findLoaded(const std::vector<CGGoodsListElement>& waiting, const CGStartTrainsReq& request,
               const TrainStats& stats, std::vector<CGGoodsListElement>& goods) {
    std::set<int> loaded;
    int passengers = 0, cargo = 0;
    for (const auto& [id] : request.LoadedGoodsIDList) {
        const auto item = std::ranges::find(waiting, id, &CGGoodsListElement::GoodsID);
        if (item == waiting.end() || !loaded.insert(id).second) return Error::goods_gone;
        goods.push_back(*item);
        ++(typeOf(*item).subType == GOODS_SUB_TYPE_PASSENGERS ? passengers : cargo);
    }
    return passengers > stats.passengers || cargo > stats.cargo ? Error::no_such_seat : 0;
}

bool isFullForOneCity(const std::vector<CGGoodsListElement>& goods, const TrainStats& stats) {
    return goods.size() >= 2 && std::ssize(goods) == stats.passengers + stats.cargo &&
           std::ranges::all_of(goods,
                               [&](const auto& item) { return item.EndStationID == goods[0].EndStationID; });
}

/// When the train gets to each stop, and what it earns there.
std::vector<RunStop> planStops(const CGItemListElementTrain& train, const TrainStats& stats,
                               const std::vector<int>& route, std::vector<CGGoodsListElement> goods,
                               bool sameCity, double start) {
    const auto length = lengths(route);
    const int64_t delay =
        stats.overload + Func::getNaEventRunTimeMut(StaticMgr::GetNaEventBean(zoneEvent(route.front())));
    std::vector<RunStop> plan;
    for (size_t i = 1; i < route.size(); ++i) {
        BigNum gold;
        std::erase_if(goods, [&](const CGGoodsListElement& item) {
            if (item.EndStationID != route[i]) return false;
            if (typeOf(item).resultType != GOODS_RESULT_TYPE_GREEN)
                gold += Func::GetGoodsGold(item.BeginStationID, route[i], train.GroupNum);
            return true;
        });
        const int64_t time = Func::GetFlyTime(length[i], stats.speed, stats.timePercent, delay);
        plan.push_back({.Time = start + static_cast<double>(time),
                        .Gold = Func::GetRunIncome(gold, sameCity, stats.sameCityPercent, train.JinHuaLv,
                                                   stats.comfort)});
    }
    return plan;
}

void standAt(CGItemListElementTrain& train, int station, double time) {
    train.SrcStationID = station;
    train.DestStationID = 0;
    train.DepartTm = 0;
    train.ArriveTm = time;
    train.IsCapSend = 0;
    train.WayStationIDList.clear();
}

/// The next stop of a run. False when it was the last one.
bool reachStop(Player& player, CGAddItemTrainNotice& train, Run& run) {
    CGItemListElementTrain& t = train.ItmeTrain;
    const std::vector<int> route = ids(t.WayStationIDList);
    const size_t index = route.size() - run.Stops.size();
    const RunStop stop = run.Stops.front();
    run.Stops.erase(run.Stops.begin());
    const bool last = run.Stops.empty();
    player.push(CGArrivalNotice{.StationIndex = static_cast<int>(index) + 1,
                                .TrainID = train.ItemElement.InBagID,
                                .Gold = stop.Gold});
    cargoArrives(player, train, route[index]);
    const auto stay = std::ranges::stable_partition(
        t.GoodsList, [&](const CGGoodsListElement& item) { return item.EndStationID != route[index]; });
    const std::vector<CGGoodsListElement> delivered(stay.begin(), stay.end());
    t.GoodsList.erase(stay.begin(), stay.end());
    const bool sentByCaptain = t.IsCapSend != 0;
    if (last) {
        standAt(t, route[index], stop.Time);
        // The rest waits here for the next train; the client still shows it aboard.
        auto& waiting = platformOf(player, route[index]).Goods;
        waiting.insert(waiting.end(), t.GoodsList.begin(), t.GoodsList.end());
        for (const auto& item : t.GoodsList) player.justBrought.insert(item.GoodsID);
        t.GoodsList.clear();
        if (sentByCaptain) player.push(train);  // else the client goes on reckoning with him
    }
    const Trip trip{train.ItemElement.InBagID,
                    t.TrainTypeID,
                    route.front(),
                    route[index],
                    stop.Gold,
                    delivered,
                    1,
                    stop.Time};
    if (sentByCaptain) return payUnattended(player, {trip}), false;  // the player has only hurried it
    // Awards may bring trains: the train's place in the list is no longer good.
    earn(player, stop.Gold, stop.Gold, expOfStop(player, trip.trainId, stop.Gold));
    deliver(player, delivered);
    arrived(player, trip);
    return !last;
}

Run* runOf(Player& player, int trainId) {
    auto& runs = player.my<PlayerRuns>().List;
    const auto run = std::ranges::find(runs, trainId, &Run::TrainID);
    return run == runs.end() ? nullptr : &*run;
}

void endRun(Player& player, int trainId) {
    const auto isItsOwn = [&](const auto& run) { return run.TrainID == trainId; };
    std::erase_if(player.my<PlayerRuns>().List, isItsOwn);
    std::erase_if(player.my<PlayerRuns>().Experience, isItsOwn);
}

/// Everything that a captain did until now. His trips are alike: they are counted, and paid together.
void settleCaptain(Player& player, CGAddItemCaptainNotice& captain, double now) {
    const int trainId = captain.ItemCaptain.TrainID;
    std::vector<Trip> done;
    for (;;) {
        CGAddItemTrainNotice* train = player.train(trainId);
        if (!train) return;
        CGItemListElementTrain& t = train->ItmeTrain;
        Run* run = runOf(player, trainId);
        if (run && t.IsCapSend) {
            const RunStop end = run->Stops.back();
            if (end.Time > now) break;
            const std::vector<int> route = ids(t.WayStationIDList);
            if (player.hasLists) {
                player.push(CGArrivalNotice{
                    .StationIndex = static_cast<int>(route.size()), .TrainID = trainId, .Gold = end.Gold});
            }
            const double duration = t.ArriveTm - t.DepartTm;
            standAt(t, route.back(), end.Time);
            // The same again and again, for as long as pay and power last, and the train's overload
            const int use = Func::GetPowerUseByTm(static_cast<int64_t>(duration));
            const double overloaded = overloadedUntil(player, trainId);
            const double until =
                std::min({now, captain.ItemCaptain.Workdt, overloaded > end.Time ? overloaded : now});
            const auto trips =
                std::min<int64_t>(static_cast<int64_t>((until - end.Time) / duration), t.TrainPower / use);
            done.push_back({trainId, t.TrainTypeID, route.front(), route.back(), end.Gold});
            if (trips > 1) {
                done.back().times += trips;
                t.TrainPower -= static_cast<int>(trips) * use;
                standAt(t, trips % 2 ? route.front() : route.back(),
                        end.Time + static_cast<double>(trips) * duration);
            }
            done.back().time = t.ArriveTm;
            endRun(player, trainId);
            captain.ItemCaptain.SendDt = t.ArriveTm;
        } else if (run || captain.ItemCaptain.SendDt > now ||
                   captainRoute(player, captain.ItemElement.InBagID).empty()) {
            break;
        } else if (const int why =
                       sendByCaptain(player, captain, std::max(captain.ItemCaptain.SendDt, t.ArriveTm))) {
            stopCaptain(player, captain, why);
            break;
        }
    }
    const CGAddItemTrainNotice& train = *player.train(trainId);
    if (player.hasLists && !done.empty() && !isRunning(train)) player.push(train);
    payUnattended(player, done);
}
}  // namespace

BigNum payUnattended(Player& player, const std::vector<Trip>& trips) {
    BigNum gold, once, exp;
    for (const Trip& trip : trips) {
        gold += trip.gold * trip.times;
        exp += expOfTrip(player, trip.gold) * trip.times;
        once = std::max(once, trip.gold);
    }
    gold.toBigInt();
    if (gold > 0) {
        auto& day = player.my<PlayerUnattended>();
        if (day.Day != today()) day = {.Day = today()};
        exp = BigNum::min(exp, expOfLevel(player) - day.Exp);
        exp.toBigInt();
        day.Exp += exp;
        earn(player, gold, once, exp);
    }
    for (const Trip& trip : trips) {
        Trip out = trip, back = trip;
        std::swap(back.from, back.to);
        back.times = trip.times / 2;
        out.times = trip.times - back.times;
        for (const Trip& way : {out, back}) {
            if (!way.times) continue;
            departed(player, way);
            arrived(player, way);
        }
    }
    return gold;
}

BigNum ownIncome(const CGItemListElementTrain& train, const TrainStats& stats,
                 const std::vector<int>& route) {
    const BigNum cost =
        Func::GetRunCost(lengths(route).back(), stats.weight, stats.speed, train.GroupNum, train.CarriageNum);
    const BigNum income = Func::GetCaptainRunIncome(
        stats.placesOfType, Func::GetStationDistanceByID(route.front(), route.back()), stats.sameCityPercent,
        train.JinHuaLv, stats.comfort, train.GroupNum, train.CarriageNum);
    return income > cost ? income - cost : BigNum();
}

int checkRoute(Player& player, const CGAddItemTrainNotice& train, const std::vector<int>& route, double now) {
    if (route.size() < 2 || route.size() > kMostStops || route.front() != train.ItmeTrain.SrcStationID)
        return Error::no_route;
    const double range = TrainStats(player, train, now).range;
    for (size_t i = 0; i < route.size(); ++i) {
        if (!player.station(route[i]) || (i && route[i] == route[i - 1])) return Error::no_route;
        if (i && Func::GetStationDistanceByID(route[i - 1], route[i]) > range) return Error::too_far;
    }
    return 0;
}

int depart(Player& player, const CGStartTrainsReq& request) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    CGItemListElementTrain& t = train->ItmeTrain;
    if (t.TrainPlace) return Error::not_now;  // it waits for its idle runs
    std::vector<int> route = ids(request.WayStationIDList);
    route.insert(route.begin(), t.SrcStationID);
    const double start = now();
    if (const int error = checkRoute(player, *train, route, start)) return error;

    const TrainStats stats(player, *train, start);
    auto& waiting = platformOf(player, t.SrcStationID).Goods;
    std::vector<CGGoodsListElement> goods;
    if (const int error = findLoaded(waiting, request, stats, goods)) return error;
    const bool sameCity = isFullForOneCity(goods, stats);
    std::vector<RunStop> plan = planStops(t, stats, route, goods, sameCity, start);
    const double end = plan.back().Time;
    charge(player, *train, start);
    const int power = Func::GetPowerUseByTm(static_cast<int64_t>(end - start));
    if (const int error = usePower(player, t, stats, power)) return error;

    Trip trip{request.TrainID, t.TrainTypeID, route.front(), route.back(), 0, goods};
    std::erase_if(trip.goods,
                  [&](const auto& item) { return !std::ranges::count(route, item.EndStationID); });
    for (const RunStop& stop : plan) trip.gold += stop.Gold;
    std::erase_if(waiting, [&](const CGGoodsListElement& item) {
        return std::ranges::count(goods, item.GoodsID, &CGGoodsListElement::GoodsID);
    });
    cargoDeparts(player, *train);
    t.GoodsList = std::move(goods);
    t.DepartTm = start;
    t.ArriveTm = end;
    t.DestStationID = route.back();
    t.WayStationIDList = stops(route);
    t.IsCapSend = 0;
    player.my<PlayerRuns>().List.push_back({.TrainID = request.TrainID, .Stops = std::move(plan)});
    player.nextSettling = 0;
    payRunCost(player, t, stats, lengths(route).back());
    if (sameCity) questProgress(player, QuestSubType_SameCity, 1);
    departed(player, trip);
    return 0;
}

int arriveNow(Player& player, int trainId) {
    CGAddItemTrainNotice* train = player.train(trainId);
    Run* run = runOf(player, trainId);
    if (!train || !run) return Error::not_now;
    const CGItemListElementTrain& t = train->ItmeTrain;
    const int tokens =
        player.info().Level <= Func::kFreeArrivalLevel
            ? 0
            : Func::GetTrainAccToken(t.GroupNum, t.CarriageNum, lengths(ids(t.WayStationIDList)).back(),
                                     static_cast<int64_t>(t.DepartTm), static_cast<int64_t>(t.ArriveTm),
                                     static_cast<int64_t>(now()));
    if (const int error = player.pay({.tokens = tokens})) return error;
    for (RunStop& stop : run->Stops) stop.Time = std::min(stop.Time, now());
    // The player takes the train back from its captain; the client knows that.
    if (const auto* captain = player.captainOfTrain(trainId))
        setCaptainRoute(player, captain->ItemElement.InBagID, {});
    settle(player);
    return 0;
}

static void settle(Player& player, bool allTrains) {
    const double time = now();
    std::vector<int> captains;
    for (const auto& route : player.my<PlayerCaptains>().Routes.CapList) captains.push_back(route.CaptainID);
    for (const int id : captains) {
        if (auto* captain = player.captain(id)) settleCaptain(player, *captain, time);
    }
    for (auto& train : player.my<PlayerTrains>().List) {
        CGItemListElementTrain& t = train.ItmeTrain;
        if (t.GjEndTm == 0 || t.GjEndTm > time) continue;
        t.GjEndTm = 0;  // its idle runs are over
        t.GjStationId = 0;
        if (player.hasLists) player.push(train);
    }
    refreshDailyQuests(player, time);
    if (!allTrains) return;

    auto& runs = player.my<PlayerRuns>().List;
    for (;;) {
        const auto due =
            std::ranges::find_if(runs, [&](const Run& run) { return run.Stops.front().Time <= time; });
        if (due == runs.end()) break;
        const int id = due->TrainID;
        CGAddItemTrainNotice* train = player.train(id);
        if (train && reachStop(player, *train, *due)) continue;
        endRun(player, id);
        // Its captain goes on from there, at once: charged until now, the train could leave no earlier.
        if (auto* captain = player.captainOfTrain(id)) settleCaptain(player, *captain, time);
    }
    for (auto& train : player.my<PlayerTrains>().List) {
        if (train.ItmeTrain.InService == TRAIN_IN_SERVICE) charge(player, train, time);
    }
    double next = time + kSettleMs;
    for (const Run& run : runs) next = std::min(next, run.Stops.front().Time);
    player.nextSettling = static_cast<int64_t>(std::ceil(next));
}

void settle(Player& player) { settle(player, player.hasLists); }
void settleAll(Player& player) { settle(player, player.hasLists || !player.listens); }

std::vector<int> captainRoute(Player& player, int captainId) {
    for (const auto& route : player.my<PlayerCaptains>().Routes.CapList) {
        if (route.CaptainID == captainId) return ids(route.WayStationIDList);
    }
    return {};
}

void setCaptainRoute(Player& player, int captainId, const std::vector<int>& route) {
    auto& routes = player.my<PlayerCaptains>().Routes.CapList;
    std::erase_if(routes, [&](const CGCapWpElement& element) { return element.CaptainID == captainId; });
    if (!route.empty()) routes.push_back({.CaptainID = captainId, .WayStationIDList = stops(route)});
}

void stopCaptain(Player& player, CGAddItemCaptainNotice& captain, int why) {
    setCaptainRoute(player, captain.ItemElement.InBagID, {});
    captain.ItemCaptain.SendDt = NeverExpiredDt;
    player.tell(CGCapStopAutoSendNotice{.CapID = captain.ItemElement.InBagID, .Res = why});
}

bool canDriveAlone(Player& player, CGAddItemCaptainNotice& captain) {
    const CGAddItemTrainNotice* train = player.train(captain.ItemCaptain.TrainID);
    if (!train || !captain.ItemCaptain.IsWork) return false;
    return train->ItmeTrain.TrainTypeID == captain.ItemCaptain.Dream ||
           std::ranges::any_of(skillSlots(captain.ItemCaptain),
                               [](const SkillSlot& slot) { return slot.skill == CaptainSkill_AutoSend; });
}

int sendByCaptain(Player& player, CGAddItemCaptainNotice& captain, double time) {
    CGAddItemTrainNotice* train = player.train(captain.ItemCaptain.TrainID);
    if (!train || isRunning(*train)) return Error::train_running;
    if (!works(captain, time)) return Error::captain_unpaid;
    if (!canDriveAlone(player, captain)) return Error::conditions;
    CGItemListElementTrain& t = train->ItmeTrain;
    if (!t.NaCargoList.empty()) return Error::cargo_aboard;
    std::vector<int> route = captainRoute(player, captain.ItemElement.InBagID);
    if (!route.empty() && route.front() != t.SrcStationID) std::ranges::reverse(route);
    if (const int error = checkRoute(player, *train, route, time)) return error;

    const TrainStats stats(player, *train, time);
    const int64_t duration =
        Func::GetFlyTime(lengths(route).back(), stats.speed, stats.timePercent, stats.overload);
    const int use = Func::GetPowerUseByTm(duration);
    charge(player, *train, time);
    if (usePower(player, t, stats, use)) {
        if (use > stats.power) return Error::power;
        captain.ItemCaptain.SendDt = t.ArriveTm + (use - t.TrainPower) * kChargeMs;
        return 0;
    }
    t.CaptainID = captain.ItemElement.InBagID;
    t.IsCapSend = 1;
    t.DepartTm = time;
    t.ArriveTm = time + static_cast<double>(duration);
    t.DestStationID = route.back();
    t.WayStationIDList = stops(route);
    player.my<PlayerRuns>().List.push_back(
        {.TrainID = train->ItemElement.InBagID,
         .Stops = {{.Time = t.ArriveTm, .Gold = ownIncome(t, stats, route)}}});
    if (player.hasLists) player.push(*train);
    player.nextSettling = 0;
    return 0;
}
