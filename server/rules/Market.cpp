// What is bought and built: trains, parts, and gold and tokens for gems.
#include <algorithm>

#include "foundation/Clock.h"
#include "server/Depot.h"
#include "server/Quests.h"
#include "server/Rules.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kNoPlace = 5;  // has a text of its own
constexpr int kMostTrains = 64, kMostParts = 1000;
constexpr int kOffered = 1000;
constexpr int kFirstPart = 33, kParts = 4;
constexpr int kTwoMissing = 5;  // times the price of one

bool offered(const StaticTrainBean& train, int level) {
    return train.i(21 + std::clamp((level - 1) / 10, 0, 11)) == kOffered;
}

int buyTrain(Player& player, const CGBuyTrainReq& request) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    if (!row || request.Num < 1 || request.Num > kMostTrains) return Error::bad_request;
    const int gems = row->i(20);
    if (gems < 1 && !offered(*row, player.info().Level)) return Error::not_for_sale;
    if (request.IsMaterial) return Error::not_now;
    if (!player.station(request.StationID)) return Error::gone;
    if (trainsInService(player) + request.Num > player.info().TrainMaxNum) return kNoPlace;
    const int64_t number = request.Num;
    if (const int error =
            player.pay(gems < 1 ? Price{.tokens = row->i(19) * number} : Price{.gems = gems * number})) {
        return error;
    }
    for (int i = 0; i < request.Num; ++i) addTrain(player, request.TrainTypeID, request.StationID);
    questProgress(player, QuestSubType_GetItem, request.Num);
    return 0;
}

int buyPart(Player& player, const CGBuyPartReq& request) {
    if (request.Num < 1 || request.Num > kMostParts) return Error::bad_request;
    const StaticCommodityBean* offer = request.Coid ? StaticMgr::GetCommodity(request.Coid) : nullptr;
    const StaticCommodityIdsBean* content = offer ? StaticMgr::GetCommodityIds(request.Coid) : nullptr;
    const StaticPartBean* part = StaticMgr::GetPart(content ? content->i(1) : request.PartTypeID);
    const StaticTrainBean* train = part ? StaticMgr::GetTrain(part->i(3)) : nullptr;
    if (!train || (request.Coid ? !content : !offered(*train, player.info().Level)))
        return Error::not_for_sale;
    const int64_t price = int64_t{offer ? offer->i(3) : part->i(6)} * request.Num;
    if (const int error = player.pay(offer ? Price{.gems = price} : Price{.tokens = price})) return error;
    addPart(player, part->i(0), request.Num);
    return 0;
}

int sellPart(Player& player, const CGSalePartReq& request) {
    for (const auto& part : player.my<PlayerParts>().List) {
        if (part.ItemElement.InBagID != request.PartInBagID) continue;
        if (const int error = player.checkPass(request.KeyCode)) return error;
        if (request.Num < 1 || request.Num > part.ItemPart.PartNumber) return Error::items;
        const int type = part.ItemPart.PartTypeID;
        addPart(player, type, -request.Num);
        player.addGold(BigNum(Func::GetPartSoldGold(type)) * request.Num);
        return 0;
    }
    return Error::gone;
}

int partsOwned(Player& player, int type) {
    for (const auto& part : player.my<PlayerParts>().List) {
        if (part.ItemPart.PartTypeID == type) return part.ItemPart.PartNumber;
    }
    return 0;
}

void build(Player& player, const StaticTrainBean& row, int number) {
    for (int part = 0; part < kParts; ++part) {
        const int type = row.i(kFirstPart + part);
        addPart(player, type, -std::min(number, partsOwned(player, type)));
    }
    for (int i = 0; i < number; ++i) addTrain(player, row.i(0));
}

int install(Player& player, const CGTrainInstallReq& request) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    if (!row || request.Num < 1) return Error::bad_request;
    for (int part = 0; part < kParts; ++part) {
        if (partsOwned(player, row->i(kFirstPart + part)) < request.Num) return Error::part_missing;
    }
    build(player, *row, request.Num);
    return 0;
}

/// Pays for one or two missing parts, once a day.
void fill(Player& player, const CGTrainFillPartReq& request, CGTrainFillPartRes& reply) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    const auto now = static_cast<double>(Clock::wallMs());
    CGPlayerInfoNotice& me = player.info();
    reply.Time = me.FillPartTime;
    int missing = 0;
    const StaticPartBean* owned = nullptr;
    constexpr int kOrder[] = {PART_CLASS_HEAD, PART_CLASS_ENGINE, PART_CLASS_BODY, PART_CLASS_BLUEPRINTS};
    for (const int part : kOrder) {
        const int type = row ? row->i(kFirstPart + part) : 0;
        if (!partsOwned(player, type)) ++missing;
        else if (!owned) owned = StaticMgr::GetPart(type);
    }
    if (!row || row->i(39) != 1 || missing < 1 || missing > 2 || !owned) {
        reply.Res = Error::part_missing;
        return;
    }
    const bool gemDays = now > me.GemFillPartStartTm && now < me.GemFillPartEndTm;
    if (!gemDays && now < me.FillPartTime) {
        reply.Res = Error::too_soon;
        return;
    }
    const int times = missing == 2 ? kTwoMissing : 1;
    const int gems = row->i(43);
    reply.Res = player.pay(gems < 1 ? Price{.crystals = owned->i(6) * times} : Price{.gems = gems * times});
    if (reply.Res) return;
    build(player, *row, 1);
    if (!gemDays) me.FillPartTime = now + ONE_DAY;
    reply.Time = me.FillPartTime;
}

/// A card that still runs becomes longer.
struct Card {
    int commodity, days;
    double PlayerWelfare::*end;
};
constexpr Card kCards[] = {{250, 30, &PlayerWelfare::MonthEndTm}, {251, 7, &PlayerWelfare::WeekEndTm}};

int buyCommodity(Player& player, const CGThirdBuyReq& request) {
    const StaticCommodityBean* row = StaticMgr::GetCommodity(request.Coid);
    const auto card = std::ranges::find(kCards, request.Coid, &Card::commodity);
    constexpr int kForGems[] = {BagType_Gold, BagType_Token, BagType_Crystal0, BagType_Na_GreenCrystal,
                                BagType_Capt};
    if (!row || (card == std::end(kCards) && !std::ranges::count(kForGems, row->i(6))))
        return Error::not_for_sale;
    if (request.Num < 1 || request.Num > row->i(5)) return Error::bad_request;
    if (const int error = player.pay({.gems = int64_t{row->i(3)} * request.Num})) return error;
    if (card == std::end(kCards)) {
        player.give(row->i(6), 0, BigNum(row->i(7)) * request.Num);
    } else {
        double& end = player.my<PlayerWelfare>().*card->end;
        end = std::max(end, static_cast<double>(Clock::wallMs())) + static_cast<double>(card->days * ONE_DAY);
    }
    return 0;
}
}  // namespace

void addMarketRules(Rules& rules) {
    rules.on<CGBuyTrainReq>(buyTrain);
    rules.on<CGBuyPartReq>(buyPart);
    rules.on<CGSalePartReq>(sellPart);
    rules.on<CGTrainInstallReq>(install);
    rules.on<CGTrainFillPartReq>(fill);
    rules.on<CGThirdBuyReq>(buyCommodity);
}
