// Stations: opened, upgraded, advertised and sold, and the goods that wait there.
#include <algorithm>

#include "server/Depot.h"
#include "server/Platforms.h"
#include "server/Promises.h"
#include "server/Quests.h"
#include "server/Rules.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
// Tells by the goods type's result whether an item brings more than a normal delivery does.
// listGoods uses it to thin out what a paid refresh has added.
bool bringsTreasure(const CGGoodsListElement& item) {
    return orEmpty(StaticMgr::GetGoods(item.GoodsTypeID)).resultType != GOODS_RESULT_TYPE_NORMAL;
}

// The pointer leads into the player's own event list, so finishUpgrade can change the event
// through it, but it must not be kept across a call that adds or removes events. The end has to be
// later than now: an event whose EndTime equals now() has already ended. Events whose type has no
// row are passed over.
CGEventNotice* runningEvent(Player& player, int station, int eventClass) {
    for (CGEventNotice& event : player.my<PlayerEvents>().List) {
        const StaticEventBean* row = StaticMgr::GetEvent(event.EventTypeID);
        if (event.StationID == station && event.EndTime > now() && row && row->eventClass == eventClass)
            return &event;
    }
    return nullptr;
}

// Ids are tried from 1 upwards and the first one without a row ends the search, so the table must
// have no gaps. The first row of the class wins.
const StaticEventBean* eventOfClass(int eventClass) {
    for (int id = 1; const StaticEventBean* row = StaticMgr::GetEvent(id); ++id) {
        if (row->eventClass == eventClass) return row;
    }
    return nullptr;
}

// Without a row of that class this does nothing and reports nothing, which is why advertise looks
// for the row itself before it takes any tokens.
void startEvent(Player& player, int station, int eventClass, int minutes) {
    const StaticEventBean* row = eventOfClass(eventClass);
    if (!row) return;
    auto& events = player.my<PlayerEvents>();
    // An advertisement counts until the end of its last half hour.
    std::erase_if(events.List,
                  [](const CGEventNotice& event) { return event.EndTime + FRESH_GOODS_TIME_SPACE <= now(); });
    // The id comes from a counter that only grows, so pruning the list never frees an id for
    // reuse. Minutes become milliseconds: 30 minutes add 1'800'000 to now().
    events.List.push_back({.EventID = ++events.LastID,
                           .EventTypeID = row->id,
                           .StationID = station,
                           .EndTime = now() + minutes * 60'000.0});
    player.push(events.List.back());
}

// A station can be had when the player has everything open, or when its province is in his list
// with a Status other than 0.
bool isUnlocked(Player& player, const StaticStationBean& station) {
    return player.info().AllStationOpen ||
           std::ranges::any_of(player.peek<PlayerStations>().Provinces.List, [&](const auto& province) {
               return province.Status && province.ProvinceID == station.province;
           });
}

// Shared by open and reconnect. It checks neither ownership nor price, so callers must have made
// sure that the station isn't in the list yet. One quest counts the act of opening, the other gets
// the number of stations now owned.
void addStation(Player& player, int id) {
    auto& stations = player.my<PlayerStations>().Stations.StationList;
    stations.push_back({.StationID = id, .Level = 1, .IsOpenCome = 1});
    questProgress(player, QuestSubType_OpenStation, 1);
    questProgress(player, QuestSubType_OwnStaion, stations.size());
}

// Payment is the last step that can fail, so a refused request costs nothing and a paid one always
// adds the station.
int open(Player& player, const CGOpenNewStationReq& request) {
    const StaticStationBean* row = StaticMgr::GetStation(request.StationID);
    if (!row) return Error::gone;
    if (player.station(request.StationID)) return Error::station_owned;
    if (!isUnlocked(player, *row)) return Error::station_locked;
    // The price is worked out in gold in either case. A ReqType other than 0 pays it in tokens,
    // divided by Func::kGoldForToken.
    const int64_t gold = Func::GetBuyStationGold(request.StationID);
    if (const int error =
            player.pay(request.ReqType ? Price{.tokens = gold / Func::kGoldForToken} : Price{.gold = gold})) {
        return error;
    }
    addStation(player, request.StationID);
    return 0;
}

/// Older worlds let a player sell whatever his trains could reach. The city next to one of them opens
/// instead. Once a day: cargo aboard shortens a train's way, and what opens can be sold.
void reconnect(Player& player) {
    // Equipped holds the day on which a station was last opened here. A player who has traffic
    // already needs no help.
    if (player.peek<PlayerQuests>().Equipped == today() || hasTraffic(player)) return;
    constexpr double kNowhere = 1e9;
    // The shortest distance from the home station of a train in service to this city. Cities that
    // are owned or locked get kNowhere, as does every city when no train is in service, so they
    // lose against any real distance.
    const auto way = [&](const StaticStationBean* city) {
        double least = kNowhere;
        if (player.station(city->id) || !isUnlocked(player, *city)) return least;
        for (const auto& train : player.peek<PlayerTrains>().List)
            if (train.ItmeTrain.InService == TRAIN_IN_SERVICE)
                least = std::min(least, Func::GetStationDistanceByID(train.ItmeTrain.SrcStationID, city->id));
        return least;
    };
    const StaticStationBean* nearest = std::ranges::min(StaticMgr::GetStationVec()->m_vec, {}, way);
    // The minimum is some city even when all of them are at kNowhere, so the winner has to be
    // tested once more. The day is written only after this, and a return that opened nothing
    // doesn't use it up.
    if (way(nearest) >= kNowhere) return;
    player.my<PlayerQuests>().Equipped = today();
    addStation(player, nearest->id);
}

// The level rises at once and the event only keeps the station busy for a while. Going from level
// 3 to 4 costs the price for level 3 and takes the minutes in the row of level 4.
int upgrade(Player& player, const CGStationUpgradeReq& request) {
    CGStationListElement* station = player.station(request.StationID);
    if (!station) return Error::gone;
    if (runningEvent(player, request.StationID, EVENT_CLASS_STATION_UPGRADE)) return Error::station_busy;
    const StaticStationLevelBean* next = StaticMgr::GetStationLevel(station->Level + 1);
    if (!next) return Error::building_max;
    if (const int error =
            player.pay({.gold = Func::GetStationUpgradeMoney(request.StationID, station->Level)})) {
        return error;
    }
    ++station->Level;
    startEvent(player, request.StationID, EVENT_CLASS_STATION_UPGRADE, next->minutes);
    return 0;
}

// The price is one token, however much time is left.
int finishUpgrade(Player& player, const CGDirectStationUpgradeReq& request) {
    CGEventNotice* event = runningEvent(player, request.StationID, EVENT_CLASS_STATION_UPGRADE);
    if (!event) return Error::done_already;
    if (const int error = player.pay({.tokens = 1})) return error;
    // runningEvent wants an end later than now, so this ends the event at once. The entry itself
    // stays in the list until startEvent clears it out.
    event->EndTime = now();
    return 0;
}

// Serves both kinds of advertisement, which differ in their event class. A station can have one of
// each running, but not two of the same. All refusals come before the payment.
int advertise(Player& player, int station, int eventClass) {
    const StaticEventBean* row = eventOfClass(eventClass);
    if (!player.station(station) || !row) return Error::gone;
    if (stationsServed(player, station).empty()) return Error::nobody_comes;
    if (runningEvent(player, station, eventClass)) return Error::advert_running;
    if (const int error = player.pay({.tokens = row->tokens})) return error;
    startEvent(player, station, eventClass, row->minutes);
    bringAdvertised(player, station, eventClass == EVENT_CLASS_TARGET_STATION_AD);
    return 0;
}

int sell(Player& player, const CGCloseStationReq& request) {
    const CGStationListElement* station = player.station(request.StationID);
    if (!station) return Error::gone;
    if (runningEvent(player, request.StationID, EVENT_CLASS_STATION_UPGRADE)) return Error::station_busy;
    // Trains in the garage come back wherever the player wants them.
    const bool used =
        std::ranges::any_of(player.my<PlayerTrains>().List, [&](const CGAddItemTrainNotice& train) {
            const auto& t = train.ItmeTrain;
            return t.InService == TRAIN_IN_SERVICE &&
                   (t.SrcStationID == request.StationID ||
                    std::ranges::count(t.WayStationIDList, request.StationID,
                                       &CGWayStationListElement::StationID));
        });
    if (used) return Error::station_has_trains;
    // Worked out while the station is still in the list, because its level is part of the price.
    const int64_t gold = Func::GetStationSoldGold(request.StationID, station->Level);
    auto& stations = player.my<PlayerStations>().Stations.StationList;
    // hasTraffic looks at the player as he is, so the sale is tried out first and the copy put
    // back if no traffic would remain. Gold and quest follow only when the sale stands.
    const auto before = stations;
    std::erase_if(stations, [&](const auto& station) { return station.StationID == request.StationID; });
    if (!hasTraffic(player)) {
        stations = before;
        return Error::last_station;
    }
    player.addGold(gold);  // the platform stays as it is, for whoever buys the station back
    questProgress(player, QuestSubType_OwnStaion, stations.size());
    return 0;
}

void listGoods(Player& player, const CGGoodsListReq& request, CGGoodsListRes& reply) {
    if (!player.station(request.StationID)) return;
    Platform& platform = platformOf(player, request.StationID);
    const double time = now();
    bool paid = false;
    if (request.ReqType == REQ_TYPE_FORCE) {
        // Asked before any payment, so that nobody spends tokens on a refresh without effect.
        if (stationsServed(player, request.StationID).empty()) return;  // nobody new would come
        // Free refreshes go first. If the tokens for a paid one are lacking, the request ends
        // here, uncounted and with the reply unfilled.
        paid = !refreshesLeft(platform, time);
        if (paid && player.pay({.tokens = Func::GetFreshTokenUse(request.StationID)})) return;
        // The count belongs to the day in Day, so it must be cleared before Day is overwritten.
        // With 4 refreshes counted yesterday, the first one today gives 1.
        if (platform.Day != today(time)) platform.Refreshes = 0;
        platform.Day = today(time);
        ++platform.Refreshes;
    }
    if (request.ReqType == REQ_TYPE_FORCE || isStale(platform, time)) {
        // The client may not have heard of a train's arrival when it asked: it still counts on what is
        // aboard.
        auto loaded = request.UnfreshGoodsList;
        for (const int id : player.justBrought) loaded.push_back({id});
        // Taken before the refresh, to tell its goods from the older ones: if the last id was 500,
        // only goods from 501 on can be removed below.
        const int last = player.peek<PlayerPlatforms>().LastGoodsID;
        refresh(player, platform, time, loaded);
        // Tokens and presents in all of a day's refreshes would pay for ever more of them.
        if (paid && refreshesPaid(player, time) > promised::kRichRefreshes)
            std::erase_if(platform.Goods, [&](const CGGoodsListElement& item) {
                return item.GoodsID > last && bringsTreasure(item);
            });
    }
    // These goods are in the reply, so the client learns of them now and they needn't be
    // remembered as just brought.
    for (const auto& item : platform.Goods) player.justBrought.erase(item.GoodsID);
    reply.RefreshStatus = 1;
    reply.GoodsList = platform.Goods;
}
}  // namespace

void addStationsRules(Rules& rules) {
    rules.onReturn(reconnect);
    rules.on<CGOpenNewStationReq>(open);
    rules.on<CGStationUpgradeReq>(upgrade);
    rules.on<CGDirectStationUpgradeReq>(finishUpgrade);
    rules.on<CGPostADReq>([](Player& player, const CGPostADReq& request) {
        return advertise(player, request.StationID, EVENT_CLASS_AD);
    });
    rules.on<CGPostDirectADReq>([](Player& player, const CGPostDirectADReq& request) {
        return advertise(player, request.StationID, EVENT_CLASS_TARGET_STATION_AD);
    });
    rules.on<CGCloseStationReq>(sell);
    rules.on<CGSetStationComeReq>([](Player& player, const CGSetStationComeReq& request) {
        CGStationListElement* station = player.station(request.StationID);
        if (!station) return Error::gone;
        // Whatever the client sends, only 0 or 1 is stored.
        station->IsOpenCome = request.IsOpenCome != 0;
        return 0;
    });
    rules.on<CGGoodsListReq>(listGoods);
    rules.on<CGGoodsRefreshTimesReq>(
        [](Player& player, const CGGoodsRefreshTimesReq& request, CGGoodsRefreshTimesRes& reply) {
            // For a station the player doesn't own, the reply stays as it was.
            if (!player.station(request.Stationid)) return;
            reply.Times = refreshesLeft(platformOf(player, request.Stationid), now());
        });
}
