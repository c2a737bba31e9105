// The periods that the client learns from the player record, and the prices that hold in them. The rules read
// them there too, so that what is taken is what the player was shown.
#include "server/Promises.h"
#include "server/Rules.h"

namespace {
using Info = CGPlayerInfoNotice;

constexpr struct {
    Cycle cycle;
    double Info::*start, Info::*end;
} kPeriods[] = {
    {calendar::springPack, &Info::TimeBuyStartTm1, &Info::TimeBuyEndTm1},
    {calendar::summerPack, &Info::TimeBuyStartTm2, &Info::TimeBuyEndTm2},
    {calendar::winterPack, &Info::TimeBuyStartTm3, &Info::TimeBuyEndTm3},
    {calendar::cheapCurrency, &Info::CrystalTokenStartTm, &Info::CrystalTokenEndTm},
    {calendar::cheapGreenCrystals, &Info::GreenCrystalStartTm, &Info::GreenCrystalEndTm},
    {calendar::halfPrice, &Info::HalfOpenStartTm, &Info::HalfOpenEndTm},
    {calendar::coupons, &Info::CouponStartTm, &Info::CouponEndTm},
    {calendar::carriageEvent, &Info::CarriageGroupStartTm, &Info::CarriageGroupEndTm},
    {calendar::partsForGems, &Info::GemFillPartStartTm, &Info::GemFillPartEndTm},
    {calendar::rechargeShop, &Info::RechargeShopStartTm, &Info::RechargeShopEndTm},
};

/// A client that is there hears of a period only when it opens without its knowing.
void announce(Player& player) {
    Info& info = player.info();
    for (const auto& [cycle, start, end] : kPeriods) {
        const int number = cycle.openOrNext();
        if (info.*start == cycle.start(number) || (player.listens && !cycle.isOpen())) continue;
        info.*start = cycle.start(number);
        info.*end = cycle.end(number);
        player.infoIsStale = true;
    }
    // What is left to pay, in percent
    info.BuyTokenDiscount = info.BuyCrystalDiscount = info.GreenCrystalDiscount = 80;
    info.AddTrainGroupDiscount = 70;
    info.AddCarriagePrice = promised::kCarriageTokens;
}
}  // namespace

void addPeriodsRules(Rules& rules) {
    rules.daily(announce);
    rules.onReturn(announce);
}
