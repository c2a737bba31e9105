// Prices that depend on what the server tells of the player, as the client asks and the server takes them.
// `info` is the player's record, whose times count without their ends.
#pragma once

#include <algorithm>
#include <vector>

#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace Func {

inline bool isWithin(double start, double now, double end) { return start < now && now < end; }

/// What a percentage leaves to pay; one outside 1 to 99 changes nothing.
inline int64_t getReducedPrice(int64_t price, int percent) {
    return percent >= 1 && percent <= 99 ? price * percent / 100 : price;
}

/// Tokens and both kinds of crystals have their cheap days.
int64_t getThirdBuyPrice(int commodity, int64_t basePrice, const auto& info, double now) {
    const struct {
        int first, last, percent;
        double start, end;
    } discounts[] = {
        {101, 104, info.BuyTokenDiscount, info.CrystalTokenStartTm, info.CrystalTokenEndTm},
        {219, 222, info.BuyCrystalDiscount, info.CrystalTokenStartTm, info.CrystalTokenEndTm},
        {1385, 1388, info.GreenCrystalDiscount, info.GreenCrystalStartTm, info.GreenCrystalEndTm}};
    for (const auto& [first, last, percent, start, end] : discounts)
        if (first <= commodity && commodity <= last && isWithin(start, now, end))
            return getReducedPrice(basePrice, percent);
    return basePrice;
}

/// To couple trains to this group level, with a second train or with material.
int getCouplingCrystals(int level, bool withTrain, const auto& info, double now) {
    const int price = withTrain ? orEmpty(StaticMgr::GetCompose(level)).crystals
                                : StaticMgr::GetTrainGroupComposeMaterialUseCrystal(level);
    return isWithin(info.CarriageGroupStartTm, now, info.CarriageGroupEndTm)
               ? static_cast<int>(getReducedPrice(price, info.AddTrainGroupDiscount))
               : price;
}

int getCarriageTokens(const auto& info, double now) {
    return isWithin(info.CarriageGroupStartTm, now, info.CarriageGroupEndTm) ? info.AddCarriagePrice : 30'000;
}

/// In their period coupons pay a part of that for some types, each as much as it is worth.
struct CouponPrice {
    bool taken;
    int coupons, rest;
};
inline constexpr int kCouponCrystals = 10, kCouponTokens = 100;
CouponPrice getCouponPrice(int trainType, int price, int couponWorth, const auto& info, double now) {
    const bool taken =
        StaticMgr::isCouponTrain(trainType) && isWithin(info.CouponStartTm, now, info.CouponEndTm);
    const int coupons = taken ? std::min(info.LotteryCoupon, price / couponWorth) : 0;
    return {taken, coupons, price - coupons * couponWorth};
}

/// A train's overload as things stand: after its days it begins anew.
auto overloadNow(auto overload, double now) {
    if (overload.EndDt <= now) overload.Lv1 = overload.Lv2 = overload.Lv3 = overload.Lv4 = 0;
    return overload;
}
struct OverloadRise {
    int kind, from, to;  // 0 to 3
    BigNum gold;
};
/// Its chosen kinds, one after the other, each up to `steps` levels as far as the gold lasts.
std::vector<OverloadRise> planOverload(const auto& overload, int seats, int most, int steps, BigNum gold) {
    const std::pair<int, int> kinds[] = {{overload.Auto1, overload.Lv1},
                                         {overload.Auto2, overload.Lv2},
                                         {overload.Auto3, overload.Lv3},
                                         {overload.Auto4, overload.Lv4}};
    steps = std::min(steps, 10'000);  // all that achievements can add stays far below
    std::vector<OverloadRise> rises;
    for (int kind = 0; kind < 4; ++kind) {
        const auto [chosen, level] = kinds[kind];
        OverloadRise rise{kind, level, level, {}};
        while (chosen && rise.to < std::min(most, level + steps)) {
            const BigNum cost = getChaoZaiCost(seats, rise.to + 1);
            if (gold < cost) break;
            gold -= cost;
            rise.gold += cost;
            ++rise.to;
        }
        if (rise.to > level) rises.push_back(rise);
    }
    return rises;
}

}  // namespace Func
