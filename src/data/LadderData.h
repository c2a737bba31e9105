// The ladder match: the records of the player and of the opponents, and the rounds that were played.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "net/Messages.h"

enum { LADDER_CLASS_UPGRADE_COIN_TYPE_GOLD, LADDER_CLASS_UPGRADE_COIN_TYPE_TOKEN };

/// Both sides of one round.
struct LadderLog {
    static constexpr int kRobot = -1, kSkipped = -2;  // in place of an opponent
    enum class Result { Lost, Drawn, Won };

    CGMatchInfoListElement my, opp;

    Result result() const;
    /// What is shown for the opponent: robots and skipped rounds get a figure made up.
    BigNum shownOppIncome() const;
};

class LadderData {
 public:
    int autoSignUpState = 0;

    /// Null until the server has told.
    const CGFGOppLadderMatchInfoRes* GetPlayerLadderInfo(int player) const;
    CGFGOppLadderMatchInfoRes* GetPlayerLadderInfo(int player);
    void setInfo(const CGFGOppLadderMatchInfoRes& info) { infos_[info.CheckUserID] = info; }

    /// Rounds of which a side is missing are left out.
    void setLog(const std::vector<CGMatchInfoListElement>& records, int self);
    const std::vector<LadderLog>& GetMatchLogVec() const { return logs_; }  // the last one first
    const LadderLog* GetMatchLog(int round) const;
    const LadderLog* today() const;

    /// Three for a win and one for a draw, of the rounds that are over.
    int GetLadderScore(int self) const;

 private:
    std::map<int, CGFGOppLadderMatchInfoRes> infos_;  // by player
    std::vector<LadderLog> logs_;
};
