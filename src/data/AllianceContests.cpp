#include "data/AllianceContests.h"

#include <algorithm>

#include "foundation/Constants.h"
#include "staticdata/StaticMgr.h"

namespace {
// The digits of a round's code
constexpr int kWeekDigit = 1000, kRoundDigit = 100;
}  // namespace

int AllianceLeague::getOvoSmallRound() const { return info ? info->Round % kWeekDigit / kRoundDigit : 0; }

int64_t AllianceLeague::getOvoTmBySmallRound(int round) const {
    if (!info) return 0;
    return static_cast<int64_t>(info->StartTm) + (int64_t{info->Round} / kWeekDigit * 7 + round) * ONE_DAY;
}

bool AllianceLeague::hasReports(int alliedId) const {
    return getOvoSmallRound() > kQualifying &&
           std::ranges::count(info->List, alliedId, &CGAllianceOvoListElement::Alliedid);
}

bool AllianceLeague::sendsMembers(int alliedId) const {
    return hasReports(alliedId) && getOvoSmallRound() < kFinal;
}

void AllianceStationFight::take(const CGAllianceStationFightMyInfoRes& reply) {
    signNum_ = static_cast<int>(reply.SignStationList.size());
    if (reply.MainAlliedId < 1) state_ = signNum_ ? State::Main : State::Outside;
    else state_ = reply.MainAlliedId == reply.AlliedId ? State::Main : State::Helping;
    for (const auto& own : reply.MyScoreList) ownScores_[own.StationID] = own.Score;

    rows_.clear();
    for (const auto& main : reply.MainStationList) rowOf(main.StationID).joined = true;
    for (const auto& scored : reply.StationScoreList) rowOf(scored.StationID).score = scored.Score;
    for (const auto* award : StaticMgr::GetAllianceStationFightAwardKV()->m_vec)
        rowOf(award->station).index = award->id;
}

AllianceStationFightSignData& AllianceStationFight::rowOf(int station) {
    const auto known = std::ranges::find(rows_, station, &AllianceStationFightSignData::station);
    return known != rows_.end() ? *known
                                : rows_.emplace_back(AllianceStationFightSignData{.station = station});
}

BigNum AllianceStationFight::getAsfMyScore(int station) const {
    const auto known = ownScores_.find(station);
    return known == ownScores_.end() ? BigNum{} : known->second;
}
