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

    // New goods come at every half hour
    void Refreshed(int64_t now) { lastRefresh = now / FRESH_GOODS_TIME_SPACE * FRESH_GOODS_TIME_SPACE; }
    bool CanRefresh(int64_t now) const { return now - lastRefresh > FRESH_GOODS_TIME_SPACE; }
    static int64_t GetRefresRemainMs(int64_t now) {
        return FRESH_GOODS_TIME_SPACE - now % FRESH_GOODS_TIME_SPACE;
    }
};
