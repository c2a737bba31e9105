#include "ui/captain/TrainJoining.h"

#include <algorithm>

#include "foundation/Func.h"
#include "foundation/Lang.h"
#include "player/GamePlayer.h"

namespace {

constexpr int kCarriagePrice = 30000;
constexpr int kHintedCarriages = 10;

enum {
    kTopLevel = 4304,
    kTooManyTogether = 4320,
    kMostCarriages = 4321,
    kOtherLevel = 4322,
    kNeverStronger = 4324
};

constexpr Texts text{"CaptainGaragePanel"};

bool isNow(double start, double end) {
    const auto now = static_cast<double>(Func::GetServerTm());
    return start < now && now < end;
}

}  // namespace

int TrainJoining::material() const {
    return (1 << main->train.GroupNum) * (way == Couple ? main->train.CarriageNum + 1 : 1);
}

TrainJoining::Hint TrainJoining::hint() const {
    if (!main) return {false, text(24)};
    const auto &a = main->train, &b = second ? second->train : a;
    const bool otherType = a.TrainTypeID != b.TrainTypeID, otherLevel = a.GroupNum != b.GroupNum;
    const struct {
        bool holds;
        int text;
    } couple[] = {{otherType, 18},
                  {otherLevel, 19},
                  {a.CarriageNum != b.CarriageNum, 20},
                  {a.GroupNum >= TRAIN_GROUP_NUM_MAX, 21}},
      strengthen[] = {{mostCarriages() == 0, 33},
                      {a.CarriageNum == kHintedCarriages, 34},
                      {otherType, 35},
                      {otherLevel, 19}};
    for (const auto& [holds, reason] : way == Couple ? couple : strengthen)
        if (holds) return {false, text(reason)};
    return {true, second ? text(way == Couple ? 22 : 36) : text(way == Couple ? 23 : 37, material())};
}

int TrainJoining::refusal() const {
    if (way == Couple) return main->train.GroupNum >= TRAIN_GROUP_NUM_MAX ? kTopLevel : 0;
    const int most = mostCarriages(), carriages = main->train.CarriageNum;
    if (most == 0) return kNeverStronger;
    if (most <= carriages) return kMostCarriages;
    if (!second) return 0;
    if (carriages + second->train.CarriageNum + 1 > most) return kTooManyTogether;
    return main->train.GroupNum != second->train.GroupNum ? kOtherLevel : 0;
}

/// Coupons pay a part of it for some types at some times.
std::string TrainJoining::cost() const {
    const CGPlayerInfoNotice& info = g_pGamePlayer->info;
    const bool event = isNow(info.CarriageGroupStartTm, info.CarriageGroupEndTm);
    int price = event ? info.AddCarriagePrice : kCarriagePrice;
    if (way == Couple) {
        const int level = main->train.GroupNum + 1, discount = info.AddTrainGroupDiscount;
        const StaticTrainGroupComposeBean* row = StaticMgr::GetCompose(level);
        price = !second ? StaticMgr::GetTrainGroupComposeMaterialUseCrystal(level) : row ? row->i(2) : 0;
        if (event && discount >= 1 && discount <= 99) price = price * discount / 100;
    }
    const struct {
        int couponWorth, both, rest, plain;
    } words = way == Couple ? decltype(words){10, 28, 30, 30} : decltype(words){100, 38, 39, 40};
    if (!StaticMgr::isCouponTrain(main->train.TrainTypeID) || !isNow(info.CouponStartTm, info.CouponEndTm))
        return text(words.plain, price);
    const int coupons = std::min(info.LotteryCoupon, price / words.couponWorth),
              rest = price - coupons * words.couponWorth;
    if (coupons < 1) return text(words.rest, rest);
    return rest > 0 ? text(words.both, rest, coupons) : text(29, coupons);
}

std::string TrainJoining::question() const {
    if (way == Couple) return second ? text(31, cost()) : text(32, material(), cost());
    const int carriages = main->train.CarriageNum + 1;
    return second ? text(41, main->name(), carriages + second->train.CarriageNum, cost())
                  : text(42, main->name(), carriages, material(), cost());
}
