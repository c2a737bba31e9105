// Where the player's alliance stands in the league and in the station fight. The two tabs of its dialog show
// it, and the dialogs behind them read it.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "net/Messages.h"

struct AllianceLeague {
    static constexpr int kQualifying = 0, kFinal = 6;  // the small rounds before and after the matches

    std::optional<CGAllianceOvoInfoRes> info;

    // 0 before the first reply
    int getOvoSmallRound() const;
    int64_t getOvoTmBySmallRound(int round) const;  // its day in the current week

    bool hasReports(int alliedId) const;
    bool sendsMembers(int alliedId) const;
};

struct AllianceStationFightSignData {
    int index = 0;  // of the station's award: what signing up sends
    int station = 0;
    BigNum score{};
    bool joined = false;  // the alliance's team fights for it
};

class AllianceStationFight {
 public:
    enum class State { Outside, Main, Helping };
    static constexpr int kMostStations = 3;

    void take(const CGAllianceStationFightMyInfoRes& reply);

    /// The team's stations, then those with a score, then the others.
    const std::vector<AllianceStationFightSignData>& rows() const { return rows_; }
    State getAsfState() const { return state_; }
    bool maySign() const { return state_ != State::Helping && signNum_ < kMostStations; }
    BigNum getAsfMyScore(int station) const;

 private:
    AllianceStationFightSignData& rowOf(int station);

    std::vector<AllianceStationFightSignData> rows_;
    std::map<int, BigNum> ownScores_;
    State state_ = State::Outside;
    int signNum_ = 0;
};
