#include "data/LadderData.h"

#include <algorithm>

#include "foundation/Func.h"

LadderLog::Result LadderLog::result() const {
    if (opp.CheckUserID == kSkipped || my.Income < opp.Income) return Result::Lost;
    return my.Income == opp.Income ? Result::Drawn : Result::Won;
}

BigNum LadderLog::shownOppIncome() const {
    if (opp.CheckUserID == kRobot) return my.Income * 0.8;
    if (opp.CheckUserID == kSkipped && my.RoundID != Func::GetCurLadderMatchRoundID())
        return int64_t{my.CheckUserID % 17} * my.RoundID;
    return opp.Income;
}

const CGFGOppLadderMatchInfoRes* LadderData::GetPlayerLadderInfo(int player) const {
    const auto known = infos_.find(player);
    return known == infos_.end() ? nullptr : &known->second;
}

CGFGOppLadderMatchInfoRes* LadderData::GetPlayerLadderInfo(int player) {
    return infos_.contains(player) ? &infos_[player] : nullptr;
}

void LadderData::setLog(const std::vector<CGMatchInfoListElement>& records, int self) {
    struct Sides {
        const CGMatchInfoListElement *my = nullptr, *opp = nullptr;
    };
    std::map<int, Sides> rounds;
    std::vector<int> order;
    for (const auto& record : records) {
        const auto [round, fresh] = rounds.try_emplace(record.RoundID);
        if (fresh) order.push_back(record.RoundID);
        (record.CheckUserID == self ? round->second.my : round->second.opp) = &record;
    }
    std::ranges::reverse(order);
    logs_.clear();
    for (const int round : order)
        if (const auto [my, opp] = rounds[round]; my && opp) logs_.push_back({*my, *opp});
}

const LadderLog* LadderData::GetMatchLog(int round) const {
    const auto found = std::ranges::find(logs_, round, [](const LadderLog& log) { return log.my.RoundID; });
    return found == logs_.end() ? nullptr : &*found;
}

const LadderLog* LadderData::today() const { return GetMatchLog(Func::GetCurLadderMatchRoundID()); }

int LadderData::GetLadderScore(int self) const {
    const auto* own = GetPlayerLadderInfo(self);
    if (!own || !own->IsJoin) return 0;
    const LadderLog* running = today();
    int score = 0;
    for (const LadderLog& log : logs_) {
        if (&log == running) continue;
        const LadderLog::Result result = log.result();
        score += result == LadderLog::Result::Won ? 3 : result == LadderLog::Result::Drawn ? 1 : 0;
    }
    return score;
}
