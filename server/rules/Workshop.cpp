// What is made of trains: materials, longer and coupled trains, evolution and overload.
#include <algorithm>

#include "server/Depot.h"
#include "server/Rules.h"
#include "staticdata/FuncPrices.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr double kOverloadMs = 7.0 * ONE_DAY;

int payWithCoupons(Player& player, int trainType, int64_t Price::* money, int amount, int couponWorth) {
    const auto [taken, coupons, rest] =
        Func::getCouponPrice(trainType, amount, couponWorth, player.info(), now());
    Price price;
    price.*money = rest;
    if (const int error = player.pay(price)) return error;
    if (coupons) player.give(BagType_Coupon, 0, -coupons);
    return 0;
}

// --- Materials

/// 0, or why this one must stay a train.
int melt(Player& player, int id) {
    const CGAddItemTrainNotice* train = player.train(id);
    if (!train || train->ItmeTrain.InService == TRAIN_IN_SERVICE) return Error::gone;
    addMaterial(player, train->ItmeTrain.TrainTypeID, trainsIn(train->ItmeTrain));
    removeTrains(player, {id});
    return 0;
}

void meltAll(Player& player, const CGTrainToMaterialAllReq&, CGTrainToMaterialAllRes& reply) {
    std::set<int> ids;
    for (const auto& train : player.my<PlayerTrains>().List) {
        if (train.ItmeTrain.InService == TRAIN_IN_SERVICE) continue;
        addMaterial(player, train.ItmeTrain.TrainTypeID, trainsIn(train.ItmeTrain));
        ids.insert(train.ItemElement.InBagID);
        reply.List.push_back({train.ItemElement.InBagID});
    }
    removeTrains(player, ids);
}

int buildFromMaterial(Player& player, const CGMaterialToTrainReq& request) {
    if (!player.station(request.StationID)) return Error::gone;
    if (materials(player, request.TrainTypeID) < 1) return Error::material;
    if (trainsInService(player) >= player.info().TrainMaxNum) return Error::garage_full;
    if (const int error = checkLimit(player, BagType_Train)) return error;
    const int64_t tokens = Func::GetTrainUseToken(request.TrainTypeID, 1, player.halfPrice());
    if (const int error = player.pay({.tokens = tokens})) return error;
    addMaterial(player, request.TrainTypeID, -1);
    addTrain(player, request.TrainTypeID, request.StationID);
    return 0;
}

/// For as much gold as the parts bring.
void sellMaterial(Player& player, const CGSellMaterialReq& request, CGSellMaterialRes& reply) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    if (!row || request.Num < 1 || request.Num > materials(player, request.TrainTypeID)) {
        reply.Res = Error::items;
        return;
    }
    for (const int part : row->parts) reply.Gold += std::max<int64_t>(Func::GetPartSoldGold(part), 0);
    reply.Gold *= request.Num;
    addMaterial(player, request.TrainTypeID, -request.Num);
    player.addGold(reply.Gold);
}

// --- A second train, or material in its place

/// Why the other one can't be used up for this one. It comes from the garage.
int checkDeputy(Player& player, const CGAddItemTrainNotice& train, int otherId) {
    const CGAddItemTrainNotice* other = player.train(otherId);
    if (!other || other->ItmeTrain.InService == TRAIN_IN_SERVICE ||
        other->ItmeTrain.TrainTypeID != train.ItmeTrain.TrainTypeID) {
        return Error::group_train;
    }
    return other->ItmeTrain.GroupNum == train.ItmeTrain.GroupNum ? 0 : Error::group_differs;
}

void useUp(Player& player, const auto& request, int trainType, int needed) {
    if (request.IsTrain) removeTrains(player, {request.TrainID1});
    else addMaterial(player, trainType, -needed);
}

/// Two trains become one that earns twice as much.
int couple(Player& player, const CGTrainGroupComposeReq& request) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID0);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    CGItemListElementTrain& t = train->ItmeTrain;
    const int level = t.GroupNum + 1, needed = trainsIn(t);
    if (!StaticMgr::GetCompose(level) || level > TRAIN_GROUP_NUM_MAX) return Error::group_max;
    if (request.IsTrain) {
        if (const int error = checkDeputy(player, *train, request.TrainID1)) return error;
        if (player.train(request.TrainID1)->ItmeTrain.CarriageNum != t.CarriageNum) return Error::group_train;
    } else if (materials(player, t.TrainTypeID) < needed) {
        return Error::material;
    }
    const int crystals = Func::getCouplingCrystals(level, request.IsTrain, player.info(), now());
    if (const int error =
            payWithCoupons(player, t.TrainTypeID, &Price::crystals, crystals, Func::kCouponCrystals))
        return error;
    ++t.GroupNum;
    useUp(player, request, t.TrainTypeID, needed);
    return 0;
}

int addCarriage(Player& player, const CGAddCarriageReq& request) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID0);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    CGItemListElementTrain& t = train->ItmeTrain;
    const StaticTrainBean* row = StaticMgr::GetTrain(t.TrainTypeID);
    const int most = row ? row->mostCarriages : 0, needed = 1 << t.GroupNum;
    if (most == 0) return Error::no_strengthen;
    if (t.CarriageNum >= most) return Error::carriages_max;
    int carriages = t.CarriageNum + 1;
    if (request.IsTrain) {
        if (const int error = checkDeputy(player, *train, request.TrainID1)) return error;
        carriages += player.train(request.TrainID1)->ItmeTrain.CarriageNum;
        if (carriages > most) return Error::carriages_sum;
    } else if (materials(player, t.TrainTypeID) < needed) {
        return Error::material;
    }
    const int tokens = Func::getCarriageTokens(player.info(), now());
    if (const int error = payWithCoupons(player, t.TrainTypeID, &Price::tokens, tokens, Func::kCouponTokens))
        return error;
    t.CarriageNum = carriages;
    useUp(player, request, t.TrainTypeID, needed);
    return 0;
}

/// One more for the cargo of the free trade zone.
int addZoneCarriage(Player& player, const CGNaCarriageLvUpReq& request) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    CGItemListElementTrain& t = train->ItmeTrain;
    const StaticTrainBean* type = StaticMgr::GetTrain(t.TrainTypeID);
    const StaticNaCarriageLvupBean* needs = StaticMgr::GetNaCarriageLvupBean(t.NaCarriageNum + 1);
    if (!type || !needs || t.NaCarriageNum >= type->mostZoneCarriages) return Error::zone_carriages;
    if (achievementLevel(player, t.TrainTypeID) < needs->achievement || t.CarriageNum < needs->carriages ||
        t.GroupNum < needs->groups) {
        return Error::conditions;
    }
    if (player.info().GreenCrystal < needs->greenCrystals) return Error::green_crystals;
    player.give(BagType_Na_GreenCrystal, 0, BigNum(-needs->greenCrystals));
    ++t.NaCarriageNum;
    return 0;
}

// --- Levels beyond the usual ones

int stepsOf(int type, int all) { return type > 0 && type < 5 ? Func::kLevelsAtOnce[type] : all; }

void evolve(Player& player, const CGTrainJinHuaLvUpReq& request, CGTrainJinHuaLvUpRes& reply) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
    reply.Res = Error::gone;
    if (!train) return;
    CGItemListElementTrain& t = train->ItmeTrain;
    reply.Lv = t.JinHuaLv;
    const int most =
        (t.CarriageNum ? StaticMgr::GetJinhuaMaxLv(t.CarriageNum) : 0) +
        static_cast<int>(achievedAlike(player, kEffectEvolution, StaticMgr::GetTrain(t.TrainTypeID)));
    const int wanted = std::min(stepsOf(request.Type, most), most - t.JinHuaLv),
              owned = materials(player, t.TrainTypeID),
              paid = player.info().Crystal / Func::kEvolutionCrystals;
    const int levels = std::min({wanted, owned, paid});
    reply.Res = wanted < 1  ? Error::evolution_max
                : owned < 1 ? Error::material
                : paid < 1  ? Error::crystals
                            : 0;
    if (!reply.Res) reply.Res = player.pay({.crystals = int64_t{levels} * Func::kEvolutionCrystals});
    if (reply.Res) return;
    addMaterial(player, t.TrainTypeID, -levels);
    reply.Lv = t.JinHuaLv += levels;
}

/// Null before its first kind is chosen.
CGTrainChaoZaiListElement* overloadOf(Player& player, int trainId) {
    auto& all = player.my<PlayerWorkshop>().Overloads;
    const auto found = std::ranges::find(all, trainId, &CGTrainChaoZaiListElement::TrainID);
    return found == all.end() ? nullptr : &*found;
}

/// The chosen kinds one after the other, as far as the gold lasts.
int raiseOverload(Player& player, int trainId, int type, BigNum& paid) {
    const CGAddItemTrainNotice* train = player.trainInService(trainId);
    if (!train) return Error::gone;
    CGTrainChaoZaiListElement* known = overloadOf(player, trainId);
    if (!known) return Error::overload_kind;
    CGTrainChaoZaiListElement overload = Func::overloadNow(*known, now());
    const TrainStats stats(player, *train, now());
    const int most = Func::TRAIN_CHAOZAI_MAX_LEVEL_TRAIN +
                     static_cast<int>(achievedAlike(player, kEffectOverload, stats.type));
    const std::pair<int, int*> kinds[] = {{overload.Auto1, &overload.Lv1},
                                          {overload.Auto2, &overload.Lv2},
                                          {overload.Auto3, &overload.Lv3},
                                          {overload.Auto4, &overload.Lv4}};
    const auto rises =
        Func::planOverload(overload, stats.placesOfType, most, stepsOf(type, most), player.info().Gold);
    if (rises.empty()) {
        int refusal = Error::overload_kind;
        for (const auto& [chosen, level] : kinds)
            if (chosen && refusal != Error::gold) refusal = *level < most ? Error::gold : Error::overload_max;
        return refusal;
    }
    BigNum sum;
    for (const Func::OverloadRise& rise : rises) {
        *kinds[rise.kind].second = rise.to;
        sum += rise.gold;
    }
    sum.toBigInt();
    if (overload.EndDt <= now()) overload.EndDt = now() + kOverloadMs;
    *known = overload;
    player.addGold(-sum);
    paid += sum;
    return 0;
}

int chooseOverload(Player& player, const CGTrainChaoZaiSetReq& request) {
    if (!player.train(request.TrainID) || request.Type < 0 || request.Type > 4) return Error::gone;
    CGTrainChaoZaiListElement* overload = overloadOf(player, request.TrainID);
    if (!overload)
        overload = &player.my<PlayerWorkshop>().Overloads.emplace_back(
            CGTrainChaoZaiListElement{.TrainID = request.TrainID});
    int* const flags[] = {&overload->AutoMax, &overload->Auto1, &overload->Auto2, &overload->Auto3,
                          &overload->Auto4};
    *flags[request.Type] = request.IsAuto != 0;
    return 0;
}
}  // namespace

void addWorkshopRules(Rules& rules) {
    rules.onEnter([](Player& player) {
        const auto& mine = player.my<PlayerWorkshop>();
        if (!mine.Materials.empty()) player.push(CGTrainMaterialNotice{.List = mine.Materials});
        if (!mine.Overloads.empty()) pushInParts(player, &CGTrainChaoZaiNotice::List, mine.Overloads);
    });
    rules.on<CGTrainToMaterialReq>(
        [](Player& player, const CGTrainToMaterialReq& request) { return melt(player, request.TrainID); });
    rules.on<CGTrainToMaterialAllReq>(meltAll);
    rules.on<CGMaterialToTrainReq>(buildFromMaterial);
    rules.on<CGSellMaterialReq>(sellMaterial);
    rules.on<CGTrainGroupComposeReq>(couple);
    rules.on<CGAddCarriageReq>(addCarriage);
    rules.on<CGNaCarriageLvUpReq>(addZoneCarriage);
    rules.on<CGTrainJinHuaLvUpReq>(evolve);
    rules.on<CGTrainChaoZaiSetReq>(chooseOverload);
    rules.on<CGTrainChaoZaiLvUpReq>(
        [](Player& player, const CGTrainChaoZaiLvUpReq& request, CGTrainChaoZaiLvUpRes& reply) {
            if ((reply.Res = raiseOverload(player, request.TrainID, request.Type, reply.Gold))) return;
            const CGTrainChaoZaiListElement& overload = *overloadOf(player, request.TrainID);
            reply.Lv1 = overload.Lv1, reply.Lv2 = overload.Lv2, reply.Lv3 = overload.Lv3,
            reply.Lv4 = overload.Lv4;
            reply.EndDt = overload.EndDt;
        });
    rules.on<CGTrainChaoZaiAllReq>(
        [](Player& player, const CGTrainChaoZaiAllReq& request, CGTrainChaoZaiAllRes& reply) {
            constexpr size_t kAtOnce = 250;  // raising one takes some milliseconds
            for (const auto& [id] : request.List) {
                if (reply.List.size() == kAtOnce) break;
                if (raiseOverload(player, id, 0, reply.Gold)) continue;
                const CGTrainChaoZaiListElement& overload = *overloadOf(player, id);
                reply.List.push_back(
                    {id, overload.Lv1, overload.Lv2, overload.Lv3, overload.Lv4, overload.EndDt});
            }
        });
}
