// One open station of the player, and what happens there.
#pragma once

#include <cstdint>
#include <vector>

#include "foundation/Constants.h"
#include "net/Messages.h"
#include "staticdata/StaticMgr.h"

struct EventData {
    CGEventNotice en;
    bool ended = false;  // its end has been reported

    int eventClass() const;
    bool IsValid(int64_t now) const { return en.EndTime > static_cast<double>(now); }
};

struct StationData {
    CGStationListElement station;
    std::vector<int> trains;  // that stand here, in order of arrival
    int64_t lastRefresh = 0;

    int id() const { return station.StationID; }
    StaticStationBean* GetSs() const { return StaticMgr::GetStation(station.StationID); }
    int GetMaxTransit() const;

    // New goods come at every half hour of the server, which after a login on a slow line may be so much
    // later than ours. Whoever asked too early would get the old ones, and take them for the new.
    static constexpr int64_t kClockError = 2'500;
    void Refreshed(int64_t now) { lastRefresh = now - kClockError - sinceRefresh(now); }
    bool CanRefresh(int64_t now) const { return now - kClockError - lastRefresh > FRESH_GOODS_TIME_SPACE; }
    static int64_t GetRefresRemainMs(int64_t now) { return FRESH_GOODS_TIME_SPACE - sinceRefresh(now); }
    static int64_t sinceRefresh(int64_t now) { return (now - kClockError) % FRESH_GOODS_TIME_SPACE; }
};
