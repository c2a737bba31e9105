#include "data/LotteryData.h"

#include <utility>

void LotteryData::SetLir(CGLotteryInfoRes reply) {
    jackpots_.clear();
    for (CGLotteryJackpotInfoListElement& element : std::exchange(reply.JackpotList, {}))
        AddJackpot(std::move(element));
    lir_ = std::move(reply);
}

void LotteryData::AddJackpot(CGLotteryJackpotInfoListElement element) {
    jackpots_.push_back(std::move(element));
    if (jackpots_.size() > kJackpots) jackpots_.pop_front();
}
