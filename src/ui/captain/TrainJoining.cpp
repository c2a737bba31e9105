#include "ui/captain/TrainJoining.h"

#include <algorithm>

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "text/CaptainGaragePanel.h"

namespace {

constexpr int kCarriagePrice = 30000;
constexpr int kHintedCarriages = 10;

namespace text = texts::CaptainGaragePanel;

bool isNow(double start, double end) {
    const auto now = static_cast<double>(Func::GetServerTm());
    return start < now && now < end;
}

}  // namespace

int TrainJoining::material() const {
    return static_cast<int>(
        Func::trainsIn(main->train.GroupNum, way == Couple ? main->train.CarriageNum : 0));
}

TrainJoining::Hint TrainJoining::hint() const {
    if (!main) return {false, text::chooseMainTrain()};
    const auto &a = main->train, &b = second ? second->train : a;
    const bool otherType = a.TrainTypeID != b.TrainTypeID, otherLevel = a.GroupNum != b.GroupNum;
    const struct {
        bool holds;
        Phrase<> reason;
    } couple[] = {{otherType, text::coupleTypeDiffers},
                  {otherLevel, text::groupLevelDiffers},
                  {a.CarriageNum != b.CarriageNum, text::carriagesDiffer},
                  {a.GroupNum >= TRAIN_GROUP_NUM_MAX, text::groupAtLimit}},
      strengthen[] = {{mostCarriages() == 0, text::cannotStrengthen},
                      {a.CarriageNum == kHintedCarriages, text::carriagesAtLimit},
                      {otherType, text::strengthenTypeDiffers},
                      {otherLevel, text::groupLevelDiffers}};
    for (const auto& [holds, reason] : way == Couple ? couple : strengthen)
        if (holds) return {false, reason()};
    if (second) return {true, way == Couple ? text::coupleTakesSecond() : text::strengthenTakesSecond()};
    return {true, (way == Couple ? text::coupleMaterial : text::strengthenMaterial)(material())};
}

int TrainJoining::refusal() const {
    if (way == Couple) return main->train.GroupNum >= TRAIN_GROUP_NUM_MAX ? Error::group_max : 0;
    const int most = mostCarriages(), carriages = main->train.CarriageNum;
    if (most == 0) return Error::no_strengthen;
    if (most <= carriages) return Error::carriages_max;
    if (!second) return 0;
    if (carriages + second->train.CarriageNum + 1 > most) return Error::carriages_sum;
    return main->train.GroupNum != second->train.GroupNum ? Error::group_differs : 0;
}

/// Coupons pay a part of it for some types at some times.
std::string TrainJoining::cost() const {
    const CGPlayerInfoNotice& info = hub().info;
    const bool event = isNow(info.CarriageGroupStartTm, info.CarriageGroupEndTm);
    int price = event ? info.AddCarriagePrice : kCarriagePrice;
    if (way == Couple) {
        const int level = main->train.GroupNum + 1, discount = info.AddTrainGroupDiscount;
        const StaticTrainGroupComposeBean* row = StaticMgr::GetCompose(level);
        price = !second ? StaticMgr::GetTrainGroupComposeMaterialUseCrystal(level) : row ? row->crystals : 0;
        if (event && discount >= 1 && discount <= 99) price = price * discount / 100;
    }
    const struct {
        int couponWorth;
        Phrase<'d', 'd'> both;
        Phrase<'d'> rest, plain;
    } words = way == Couple ? decltype(words){10, text::crystalsAndCoupons, text::crystals, text::crystals}
                            : decltype(words){100, text::tokensAndCoupons, text::tokensLeft, text::tokens};
    if (!StaticMgr::isCouponTrain(main->train.TrainTypeID) || !isNow(info.CouponStartTm, info.CouponEndTm))
        return words.plain(price);
    const int coupons = std::min(info.LotteryCoupon, price / words.couponWorth),
              rest = price - coupons * words.couponWorth;
    if (coupons < 1) return words.rest(rest);
    return rest > 0 ? words.both(rest, coupons) : text::coupons(coupons);
}

std::string TrainJoining::question() const {
    if (way == Couple)
        return second ? text::askCouple(cost()) : text::askCoupleWithMaterial(material(), cost());
    const int carriages = main->train.CarriageNum + 1;
    return second ? text::askStrengthen(main->name(), carriages + second->train.CarriageNum, cost())
                  : text::askStrengthenWithMaterial(main->name(), carriages, material(), cost());
}
