// The daily city: target stations, the player's two crews, their scores and awards. The requests are the
// hub's.
#pragma once

#include <vector>

#include "net/Messages.h"

enum { DAILY_CITY_TYPE1 = 1, DAILY_CITY_TYPE2 };

class DailyNewsData {
 public:
    int getStationId(int kind, int which) const;
    static int calcDailyScore(int progress, int kind);
    int getTotalPoint(int kind) const;
    int getProgress(int playerId, int kind) const;
    std::vector<CGDailyCityPlayerListElement> getTeammate(int self, int kind) const;
    bool isAwardGetted(int kind, int n) const { return of(kind).awards >= n; }
    bool canGetAward(int self, int kind) const;

    void onMsgDailyCityNotice(const CGDailyCityNotice& notice);
    void onMsgDailyCityNumNotice(const CGDailyCityNumNotice& notice);
    void onMsgDailyCityStationChgNotice(const CGDailyCityStationChgNotice& notice);
    void onAwardGetted(int kind, int awards) { of(kind).awards = awards; }

 private:
    struct City {
        int stations[2] = {};  // the first kind has one
        int awards = 0;        // taken already
        std::vector<CGDailyCityPlayerListElement> crew;
    };
    City& of(int kind) { return cities_[kind == DAILY_CITY_TYPE1 ? 0 : 1]; }
    const City& of(int kind) const { return cities_[kind == DAILY_CITY_TYPE1 ? 0 : 1]; }

    City cities_[2];
};
