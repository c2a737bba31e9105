#include "server/Platforms.h"

#include <algorithm>
#include <cmath>

#include "foundation/Func.h"
#include "server/Depot.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kFreeRefreshes = 3;
constexpr int kMostCustomers = 150;  // of a half hour, without those of an advertisement
constexpr int kWantedByQuest = 4;    // times as often

/// In any part of this half hour: its customers come however late somebody looks.
bool isAdvertised(Player& player, int station, int eventClass, double now) {
    const double halfHour = now - std::fmod(now, FRESH_GOODS_TIME_SPACE);
    return std::ranges::any_of(player.my<PlayerEvents>().List, [&](const CGEventNotice& event) {
        const StaticEventBean* row = StaticMgr::GetEvent(event.EventTypeID);
        return event.StationID == station && event.EndTime > halfHour && row && row->eventClass == eventClass;
    });
}

/// Where they want to go: most of them to the first, near ones rather than far ones. A beginner's first
/// customers want to go to the nearest.
std::vector<int> destinations(Player& player, int from, size_t number) {
    std::vector<int> others = stationsServed(player, from), chosen;
    std::ranges::sort(others, {}, [&](int station) { return Func::GetStationDistanceByID(from, station); });
    const bool isBeginner = player.info().Level == 1 && player.info().Exp == 0;
    while (chosen.size() < number && !others.empty()) {
        const double luck = isBeginner ? 0 : Func::RandRange(0, 999) / 1000.0;
        const auto pick = others.begin() + static_cast<int>(luck * luck * static_cast<double>(others.size()));
        chosen.push_back(*pick);
        others.erase(pick);
    }
    return chosen;
}

/// One table row for every chance to come.
std::vector<int> kinds(Player& player, int use) {
    std::vector<int> all;
    for (const StaticGoodsBean* row : StaticMgr::GetGoodsVec()->m_vec) {
        if (row->subType != use || row->useType == GOODS_USE_TYPE_EVENT ||
            row->firstLevel > player.info().Level)
            continue;
        int often = row->frequency;
        for (const auto& quest : player.my<PlayerQuests>().List) {
            const StaticQuestBean* goal = StaticMgr::GetQuest(quest.MissionTypeID);
            if (quest.State == QuestState_Processing && goal && goal->goal == QuestSubType_Cargo &&
                goal->target == row->id) {
                often *= kWantedByQuest;
            }
        }
        all.insert(all.end(), static_cast<size_t>(often), row->id);
    }
    return all;
}

/// Trains grow with the player's level, and so does what waits for them in a half hour.
int usualCustomers(Player& player, const CGStationListElement& station) {
    const int size = orEmpty(StaticMgr::GetStation(station.StationID)).size;
    return std::min(14 + 2 * size + 2 * (station.Level - 1) + player.level() * 2 / 3, kMostCustomers);
}

void bring(Player& player, Platform& platform, int number, bool toOneCity) {
    const auto to = destinations(player, platform.StationID, toOneCity ? 1 : 4);
    if (to.empty()) return;
    const std::vector<int> byUse[] = {kinds(player, GOODS_SUB_TYPE_PASSENGERS),
                                      kinds(player, GOODS_SUB_TYPE_CARGO)};
    int forCity[4] = {};
    int& lastId = player.my<PlayerPlatforms>().LastGoodsID;
    for (int i = 0; i < number; ++i) {
        // Half of them want to go to the first city, and to every city as much cargo as passengers.
        const size_t city = i % 2 == 0 ? 0 : static_cast<size_t>(i / 2) % to.size();
        const auto& choice = byUse[forCity[city]++ % 2];
        if (choice.empty()) continue;
        const int kind = choice[static_cast<size_t>(Func::RandRange(0, static_cast<int>(choice.size()) - 1))];
        platform.Goods.push_back({.GoodsID = ++lastId,
                                  .GoodsTypeID = kind,
                                  .BeginStationID = platform.StationID,
                                  .EndStationID = to[city]});
    }
}
}  // namespace

std::vector<int> stationsOf(Player& player) {
    std::vector<int> stations;
    for (const auto& station : player.peek<PlayerStations>().Stations.StationList)
        stations.push_back(station.StationID);
    return stations;
}

std::vector<int> stationsServed(Player& player, int from) {
    std::vector<Func::TrainReach> trains;
    for (const auto& train : player.peek<PlayerTrains>().List) {
        const CGItemListElementTrain& t = train.ItmeTrain;
        if (t.InService == TRAIN_IN_SERVICE)
            trains.push_back(
                {t.DestStationID ? t.DestStationID : t.SrcStationID, TrainStats(player, train, now()).range});
    }
    return Func::GetStationsServed(from, stationsOf(player), trains);
}

bool hasTraffic(Player& player) {
    return std::ranges::any_of(stationsOf(player),
                               [&](int station) { return !stationsServed(player, station).empty(); });
}

Platform& platformOf(Player& player, int station) {
    auto& platforms = player.my<PlayerPlatforms>().List;
    const auto found = std::ranges::find(platforms, station, &Platform::StationID);
    return found == platforms.end() ? platforms.emplace_back(Platform{.StationID = station}) : *found;
}

int refreshesLeft(const Platform& platform, double now) {
    return platform.Day == today(now) ? std::max(kFreeRefreshes - platform.Refreshes, 0) : kFreeRefreshes;
}

int refreshesPaid(Player& player, double now) {
    int paid = 0;
    for (const Platform& platform : player.peek<PlayerPlatforms>().List)
        if (platform.Day == today(now)) paid += std::max(platform.Refreshes - kFreeRefreshes, 0);
    return paid;
}

bool isStale(const Platform& platform, double now) {
    return static_cast<int64_t>(platform.FreshTm) / FRESH_GOODS_TIME_SPACE !=
           static_cast<int64_t>(now) / FRESH_GOODS_TIME_SPACE;
}

void refresh(Player& player, Platform& platform, double now,
             const std::vector<CGUnFreshGoodsListElement>& loaded) {
    const CGStationListElement* station = player.station(platform.StationID);
    if (!station) return;
    platform.FreshTm = now;
    int room = station->IsOpenCome ? Func::GetMaxTransit(platform.StationID, station->Level) : 0;
    std::erase_if(platform.Goods, [&](const CGGoodsListElement& item) {
        if (std::ranges::count(loaded, item.GoodsID, &CGUnFreshGoodsListElement::GoodsID)) return false;
        return item.BeginStationID == platform.StationID || room-- <= 0;
    });

    const bool targeted = isAdvertised(player, platform.StationID, EVENT_CLASS_TARGET_STATION_AD, now);
    const int adverts = targeted + isAdvertised(player, platform.StationID, EVENT_CLASS_AD, now);
    const int usual = usualCustomers(player, *station);
    bring(player, platform, usual + adverts * (usual / 2), targeted);
}

void bringAdvertised(Player& player, int station, bool targeted) {
    Platform& platform = platformOf(player, station);
    if (!isStale(platform, now()))
        bring(player, platform, usualCustomers(player, *player.station(station)) / 2, targeted);
}
