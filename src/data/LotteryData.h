// The lottery's state, its last draw, and the newest winners of the jackpot.
#pragma once

#include <deque>
#include <optional>

#include "net/Messages.h"

class LotteryData {
 public:
    static constexpr size_t kJackpots = 5;

    std::optional<CGLotteryRunRes> curLrr;
    bool isFpo = false;  // the first purchase is still open

    enum Money { Tokens = 1, Crystals, Gems };  // the `OpenType`: what a draw costs
    bool isRunning(int64_t now) const {
        return lir_ && lir_->StartTm < static_cast<double>(now) && static_cast<double>(now) < lir_->EndTm;
    }
    void SetCurLrr(const CGLotteryRunRes& draw) {
        curLrr = draw;
        if (lir_) lir_->LastAwardGroupID = draw.AwardGroupId;
    }
    void SetLir(CGLotteryInfoRes reply);
    const std::optional<CGLotteryInfoRes>& GetLir() const { return lir_; }
    void AddJackpot(CGLotteryJackpotInfoListElement element);
    const std::deque<CGLotteryJackpotInfoListElement>& GetQueLjile() const {
        return jackpots_;
    }  // oldest first

 private:
    std::optional<CGLotteryInfoRes> lir_;  // without its list of winners
    std::deque<CGLotteryJackpotInfoListElement> jackpots_;
};
