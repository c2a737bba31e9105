// The lottery. What a draw wins is held back until its answer: see GamePlayerMoney.cpp.
#include <algorithm>

#include "foundation/Errors.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"

namespace {

// Fetches the terms of the lottery and pays for draws by them. A draw needs terms loaded earlier
// by reqLotteryInfo, is checked against the right purse and only then sent.
constexpr int kMostCounted = 20000;  // draws of a day
constexpr int kAlsoDrawn = 3;        // a result that counts as success

}  // namespace

void GamePlayer::reqLotteryInfo() {
    ask(CGLotteryInfoReq{},
        [this](const CGLotteryInfoRes& reply) {
            lottery_.SetLir(reply);
            changes.report(Change::Lottery);
        },
        {.wait = kNoWaitBox, .repeat = Repeat::Sent});
}

// Returns false if a check fails, otherwise what ask() says about sending; the draw's result comes
// later.
bool GamePlayer::ReqLotteryRun(int draws) {
    const auto& terms = lottery_.GetLir();
    if (!terms || draws < 1 || terms->OpenType < LotteryData::Tokens || terms->OpenType > LotteryData::Gems)
        return false;
    // In the order of OpenType from Tokens to Gems, as the type minus Tokens is the index.
    const struct {
        int owned, error;
    } purses[] = {{info.Token, Error::tokens}, {info.Crystal, Error::crystals}, {info.Rmb, Error::gems}};
    const auto& purse = purses[terms->OpenType - LotteryData::Tokens];
    // Multiplied in 64 bits: 50,000 draws at 50,000 make 2,500,000,000, too much for a 32-bit int.
    if (purse.owned < int64_t{terms->Cost} * draws) {
        ShowError(purse.error);
        return false;
    }
    const auto report = [this] { changes.report(Change::Lottery); };
    const auto drawn = [=, this](const CGLotteryRunRes& draw) {
        lottery_.SetCurLrr(draw);
        // 19,995 draws and 10 more are counted as 20,000.
        info_.LotteryToday = std::min(info.LotteryToday + draws, kMostCounted);
        for (const int sound : {SND_VICTORY, SND_LEVEL_UP}) playSound(sound);
    };
    return ask(CGLotteryRunReq{.Context = draws}, drawn,
               {.wait = kNoWaitBox, .texts = {{kAlsoDrawn, kNoError}}, .always = report});
}
