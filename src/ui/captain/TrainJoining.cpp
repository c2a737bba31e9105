#include "ui/captain/TrainJoining.h"

#include <algorithm>

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "staticdata/FuncPrices.h"
#include "text/CaptainGaragePanel.h"

namespace {

constexpr int kHintedCarriages = 10;

namespace text = texts::CaptainGaragePanel;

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
    const auto now = static_cast<double>(Func::GetServerTm());
    const int price = way == Couple ? Func::getCouplingCrystals(main->train.GroupNum + 1, second, info, now)
                                    : Func::getCarriageTokens(info, now);
    const struct {
        int couponWorth;
        Phrase<'d', 'd'> both;
        Phrase<'d'> rest, plain;
    } words =
        way == Couple
            ? decltype(words){Func::kCouponCrystals, text::crystalsAndCoupons, text::crystals, text::crystals}
            : decltype(words){Func::kCouponTokens, text::tokensAndCoupons, text::tokensLeft, text::tokens};
    const auto [taken, coupons, rest] =
        Func::getCouponPrice(main->train.TrainTypeID, price, words.couponWorth, info, now);
    if (!taken) return words.plain(price);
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
