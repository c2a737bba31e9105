/*
 * Holds the state of both kinds of daily city as the notices report it, and works out scores from
 * it on demand. Progress is stored per crew member; points come from the score table each time, so
 * no total has to be kept in step.
 */
#include "data/DailyNewsData.h"

#include <algorithm>

#include "staticdata/StaticMgr.h"

int DailyNewsData::getStationId(int kind, int which) const {
    // The comparison serves as the index: the first kind gives station 0, the other gives station
    // 1 when which is 1, and station 0 otherwise.
    return of(kind).stations[kind != DAILY_CITY_TYPE1 && which == 1];
}

int DailyNewsData::calcDailyScore(int progress, int kind) {
    int score = 0;
    if (const auto* rows = StaticMgr::getStaticDailyCityScoreVec(kind)) {
        for (const StaticDailyCityScoreBean* row : *rows) {
            // Relies on rows in rising order of threshold. With thresholds 10, 20 and 30, a
            // progress of 25 gets the score of the row for 20; below 10 it stays 0.
            if (progress < row->threshold) break;
            score = row->score;
        }
    }
    return score;
}

int DailyNewsData::getTotalPoint(int kind) const {
    int sum = 0;
    for (const auto& member : of(kind).crew) sum += calcDailyScore(member.Num, kind);
    return sum;
}

int DailyNewsData::getProgress(int playerId, int kind) const {
    const auto& crew = of(kind).crew;
    const auto member = std::ranges::find(crew, playerId, &CGDailyCityPlayerListElement::PlayerID);
    return member == crew.end() ? 0 : member->Num;
}

std::vector<CGDailyCityPlayerListElement> DailyNewsData::getTeammate(int self, int kind) const {
    // A copy, so that leaving the player out does not touch the stored crew.
    auto others = of(kind).crew;
    std::erase_if(others,
                  [&](const CGDailyCityPlayerListElement& member) { return member.PlayerID == self; });
    return others;
}

bool DailyNewsData::canGetAward(int self, int kind) const {
    const auto* awards = StaticMgr::getStaticDailyCityAwardVec(kind);
    // The player must have scored himself, and the crew together must reach the score of the first
    // award row. Whether it was taken already is for isAwardGetted to tell.
    return awards && !awards->empty() && calcDailyScore(getProgress(self, kind), kind) > 0 &&
           getTotalPoint(kind) >= awards->front()->score;
}

void DailyNewsData::onMsgDailyCityNotice(const CGDailyCityNotice& n) {
    // Type 0 replaces both cities, 1 or 2 just the one.
    if (n.Dctype == 0 || n.Dctype == 1) cities_[0] = {{n.StationID}, n.Awardnum1, n.List};
    if (n.Dctype == 0 || n.Dctype == 2) cities_[1] = {{n.StationID21, n.StationID22}, n.Awardnum2, n.List2};
}

void DailyNewsData::onMsgDailyCityNumNotice(const CGDailyCityNumNotice& notice) {
    for (auto& member : of(notice.Dctype).crew)
        if (member.PlayerID == notice.PlayerId) member.Num = notice.Num;
}

void DailyNewsData::onMsgDailyCityStationChgNotice(const CGDailyCityStationChgNotice& n) {
    // New stations empty the crew, and with it all progress, but the number of awards taken is
    // carried over.
    cities_[0] = {{n.StationId}, cities_[0].awards, {}};
    cities_[1] = {{n.StationID21, n.StationID22}, cities_[1].awards, {}};
}
