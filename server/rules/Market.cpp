// What is bought and built: trains, parts, and gold and tokens for gems.
#include <algorithm>

#include "foundation/Func.h"
#include "server/Depot.h"
#include "server/Platforms.h"
#include "server/Quests.h"
#include "server/Rules.h"
#include "server/Welfare.h"
#include "staticdata/FuncPrices.h"
#include "staticdata/StaticMgr.h"

namespace {
// Answers the requests by which a player buys, builds or sells. The buying handlers look up a row
// in the static tables, make their checks and take the payment before they hand anything over, so
// a refusal costs nothing. Parts become trains in build, which install calls with a complete set
// and fill with gaps. PlayerMarket keeps the investments and the fame offers: a daily hook redraws
// the offers, and a regular one pays investment rewards as the level rises.
constexpr int kNoPlace = 5;  // has a text of its own
constexpr int kMostTrains = 64, kMostParts = 1000;

int buyTrain(Player& player, const CGBuyTrainReq& request) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    if (!row || request.Num < 1 || request.Num > kMostTrains) return Error::bad_request;
    const int gems = row->gems;
    // A train with a price in gems is sold at any level; one for tokens must be on offer at the
    // player's.
    if (gems < 1 && !isOffered(*row, player.info().Level)) return Error::not_for_sale;
    // Material doesn't go into service, so it needs neither a station nor a place. With 8 of 10
    // trains in service, 2 more are accepted and 3 refused.
    if (!request.IsMaterial) {
        if (!player.station(request.StationID)) return Error::gone;
        if (trainsInService(player) + request.Num > player.info().TrainMaxNum) return kNoPlace;
        if (const int error = checkLimit(player, BagType_Train, request.Num)) return error;
    }
    // Widened so that the price is multiplied in 64 bits.
    const int64_t number = request.Num;
    if (const int error =
            player.pay(gems < 1 ? Price{.tokens = row->price * number} : Price{.gems = gems * number})) {
        return error;
    }
    if (request.IsMaterial) {
        addMaterial(player, request.TrainTypeID, request.Num);
        return 0;
    }
    for (int i = 0; i < request.Num; ++i) addTrain(player, request.TrainTypeID, request.StationID);
    // Material returned above and doesn't count for the quest.
    questProgress(player, QuestSubType_GetItem, request.Num);
    return 0;
}

// With a Coid the part comes from a commodity and costs gems; without one it is named directly and
// costs tokens.
int buyPart(Player& player, const CGBuyPartReq& request) {
    if (request.Num < 1 || request.Num > kMostParts) return Error::bad_request;
    const StaticCommodityBean* offer = request.Coid ? StaticMgr::GetCommodity(request.Coid) : nullptr;
    const StaticCommodityIdsBean* content = offer ? StaticMgr::GetCommodityIds(request.Coid) : nullptr;
    // An unknown Coid falls back on PartTypeID here, but the check below refuses it for want of
    // content.
    const StaticPartBean* part = StaticMgr::GetPart(content ? content->part : request.PartTypeID);
    const StaticTrainBean* train = part ? StaticMgr::GetTrain(part->train) : nullptr;
    // The level matters for tokens alone; a commodity is sold regardless of it.
    if (!train || (request.Coid ? !content : !isOffered(*train, player.info().Level)))
        return Error::not_for_sale;
    const int64_t price = int64_t{offer ? offer->price : part->price} * request.Num;
    if (const int error = player.pay(offer ? Price{.gems = price} : Price{.tokens = price})) return error;
    addPart(player, part->id, request.Num);
    return 0;
}

// The request names the entry in the bag, not the type of part.
int sellPart(Player& player, const CGSalePartReq& request) {
    for (const auto& part : player.my<PlayerParts>().List) {
        if (part.ItemElement.InBagID != request.PartInBagID) continue;
        if (request.Num < 1 || request.Num > part.ItemPart.PartNumber) return Error::items;
        // Copied first, because addPart changes the list that part refers to. For the same reason
        // the loop is left right after the sale.
        const int type = part.ItemPart.PartTypeID;
        addPart(player, type, -request.Num);
        player.addGold(Func::GetPartSoldGold(type, request.Num));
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
    // Takes no more than there is, so a missing part is simply passed over. install has checked
    // the full number before; fill relies on the gap.
    for (const int part : row.parts) addPart(player, part, -std::min(number, partsOwned(player, part)));
    for (int i = 0; i < number; ++i) addTrain(player, row.id);
}

int install(Player& player, const CGTrainInstallReq& request) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    if (!row || request.Num < 1) return Error::bad_request;
    // All parts are checked before the first is taken, so a refusal leaves the bag whole.
    for (const int part : row->parts) {
        if (partsOwned(player, part) < request.Num) return Error::part_missing;
    }
    if (const int error = checkLimit(player, BagType_Train, request.Num)) return error;
    build(player, *row, request.Num);
    return 0;
}

/// Does without one or two parts, once a day.
void fill(Player& player, const CGTrainFillPartReq& request, CGTrainFillPartRes& reply) {
    const StaticTrainBean* row = StaticMgr::GetTrain(request.TrainTypeID);
    const double now = ::now();
    CGPlayerInfoNotice& me = player.info();
    // Set at once, so that each refusal also tells the client from when it can fill again.
    reply.Time = me.FillPartTime;
    std::array<bool, 4> owned;
    std::ranges::transform(orEmpty(row).parts, owned.begin(),
                           [&](int part) { return partsOwned(player, part) > 0; });
    // The price depends on which parts are there; without a currency this gap can't be filled.
    const auto [money, price] = Func::GetFillPrice(row, owned);
    if (!money) {
        reply.Res = Error::part_missing;
        return;
    }
    // During the gem days there is no waiting, and filling doesn't start a new wait either.
    const bool gemDays = Func::isWithin(me.GemFillPartStartTm, now, me.GemFillPartEndTm);
    if (!gemDays && now < me.FillPartTime) {
        reply.Res = Error::too_soon;
        return;
    }
    if ((reply.Res = checkLimit(player, BagType_Train))) return;
    reply.Res = player.pay(money == Func::FillPrice::Gems ? Price{.gems = price} : Price{.crystals = price});
    if (reply.Res) return;
    build(player, *row, 1);
    // A full day from now rather than until midnight: filled at 15:00, it is possible again at
    // 15:00 tomorrow.
    if (!gemDays) me.FillPartTime = now + ONE_DAY;
    reply.Time = me.FillPartTime;
}

// The position gives the number of the plan, so 261 is plan 3. Reordering would turn plans already
// bought into others.
constexpr int kPlans[] = {226, 227, 261, 262, 263};  // commodities: the first is plan 1

/// What the plans pay for the level that the player has reached.
void payInvests(Player& player) {
    // One list holds two kinds of entries: a bought plan as its number times 100, so 200 for plan
    // 2, and each paid reward under its own id.
    auto& mine = player.my<PlayerMarket>().Invests;
    const auto known = [&](int id) { return std::ranges::count(mine, id, &CGInvestElement::InvestID); };
    std::vector<int> due, awards;
    for (int plan = 1; !mine.empty() && plan <= std::ssize(kPlans); ++plan) {
        const auto* rewards = known(plan * 100) ? StaticMgr::GetInvest(plan) : nullptr;
        if (!rewards) continue;
        for (const StaticInvestBean* row : rewards->m_vec) {
            // Rewards above the level are left for a later run, and those in the list have been
            // paid.
            if (row->level > player.info().Level || known(row->id)) continue;
            due.push_back(row->id);
            awards.push_back(row->award);
        }
    }
    if (due.empty()) return;
    // This entry is what stops the next run from paying the same reward again.
    for (const int id : due) mine.push_back({.InvestID = id, .HasGet = 1});
    player.award(awards, AWARD_SOURCE_INVEST);
    player.push(CGInvestNotice{.InvestList = mine});
}

int invest(Player& player, int plan, int gems) {
    auto& mine = player.my<PlayerMarket>().Invests;
    // Each plan can be bought once.
    if (std::ranges::count(mine, plan * 100, &CGInvestElement::InvestID)) return Error::done_already;
    if (const int error = player.pay({.gems = gems})) return error;
    mine.push_back({.InvestID = plan * 100});
    player.push(CGInvestNotice{.InvestList = mine});
    // Pays at once for the levels already reached; later ones follow through the regular call.
    payInvests(player);
    return 0;
}

int buyCommodity(Player& player, const CGThirdBuyReq& request) {
    const StaticCommodityBean* row = StaticMgr::GetCommodity(request.Coid);
    const auto plan = std::ranges::find(kPlans, request.Coid);
    // A plan goes its own way, and the requested number plays no part in it.
    if (row && plan != std::end(kPlans))
        return invest(player, static_cast<int>(plan - kPlans) + 1, row->price);
    constexpr int kForGems[] = {BagType_Gold, BagType_Token, BagType_Crystal0, BagType_Na_GreenCrystal,
                                BagType_Capt};
    // Types outside the list are handled as presents, with a check and a delivery of their own.
    const bool present = row && !std::ranges::count(kForGems, row->itemType);
    if (!row) return Error::not_for_sale;
    if (const int error = present ? checkPresent(player, request.Coid) : 0) return error;
    if (request.Num < 1 || request.Num > row->limit) return Error::bad_request;
    // Checks the whole amount, not the number of packs: 3 packs of 500 need room for 1500.
    if (const int error = checkLimit(player, row->itemType, int64_t{row->amount} * request.Num)) return error;
    // The price of one can depend on the player and the time, so it is worked out at the purchase,
    // after the checks.
    const int64_t price = Func::getThirdBuyPrice(row->id, row->price, player.info(), now());
    if (const int error = player.pay({.gems = price * request.Num})) return error;
    present ? givePresent(player, *row) : player.give(row->itemType, 0, BigNum(row->amount) * request.Num);
    return 0;
}

constexpr int kFameOffers = 4;

void drawFameOffers(Player& player) {
    // A copy, as drawn rows are erased from it. That keeps an offer from coming twice, and a table
    // with fewer than four rows gives fewer offers.
    std::vector<StaticFameStoreBean*> left = StaticMgr::GetFameStore()->m_vec;
    auto& offers = player.my<PlayerMarket>().Fame;
    for (offers.clear(); offers.size() < kFameOffers && !left.empty();) {
        const auto drawn = left.begin() + Func::RandRange(0, static_cast<int>(left.size()) - 1);
        offers.push_back({.ProductID = (*drawn)->id});
        left.erase(drawn);
    }
}

// Costs nothing but one of the day's redraws. The new offers are unsold, so something bought
// earlier today can come up again.
int redrawFameOffers(Player& player, const CGRandomFameProductReq&) {
    if (player.info().Level < Func::kFameLevel) return Error::level;
    if (player.info().FameStoreFreshNum >= Func::kFameRedraws) return Error::limit;
    ++player.info().FameStoreFreshNum;
    drawFameOffers(player);
    player.push(CGFameStoreNotice{.FameList = player.my<PlayerMarket>().Fame});
    return 0;
}

int buyForFame(Player& player, const CGBuyFameProductReq& request) {
    auto& offers = player.my<PlayerMarket>().Fame;
    // Being in the table is not enough: the product must be among the player's own current offers.
    const auto offer = std::ranges::find(offers, request.ProductID, &CGFameElement::ProductID);
    const StaticFameStoreBean* row = StaticMgr::GetFameStore(request.ProductID);
    if (offer == offers.end() || !row) return Error::not_for_sale;
    if (player.info().Level < Func::kFameLevel) return Error::level;
    if (offer->HasBuy) return Error::sold_out;
    if (const int error = player.pay({.fame = row->price})) return error;
    // Marked before the notice, so that the client sees it as sold.
    offer->HasBuy = 1;
    player.push(CGFameStoreNotice{.FameList = offers});
    player.award(row->award, AWARD_SOURCE_FAME_STORE);
    return 0;
}

// There is no limit but the score itself.
int buyForScore(Player& player, const CGMoneyScoreBuyReq& request) {
    const StaticMoneyScoreShopBean* row = StaticMgr::GetMoneyScoreShop(request.Idx);
    if (!row) return Error::not_for_sale;
    if (const int error = player.pay({.score = row->price})) return error;
    player.award(row->award, AWARD_SOURCE_MONEYSCORE);
    return 0;
}
}  // namespace

void addMarketRules(Rules& rules) {
    rules.daily([](Player& player) {
        auto& mine = player.my<PlayerMarket>();
        // A second call on the same day ends here; otherwise it would give back the redraws and
        // replace the offers.
        if (std::exchange(mine.Day, today()) == today()) return;
        if (std::exchange(player.info().FameStoreFreshNum, 0)) player.infoIsStale = true;
        drawFameOffers(player);
        player.push(CGFameStoreNotice{.FameList = mine.Fame});
    });
    rules.onEnter([](Player& player) {
        const auto& mine = player.my<PlayerMarket>();
        const auto isSold = [](const CGFameElement& offer) {
            return StaticMgr::GetFameStore(offer.ProductID);
        };
        // One missing row replaces all the offers. An empty list passes this test and stays empty.
        if (!std::ranges::all_of(mine.Fame, isSold)) drawFameOffers(player);  // an update took one away
        player.push(CGFameStoreNotice{.FameList = mine.Fame});
        if (!mine.Invests.empty()) player.push(CGInvestNotice{.InvestList = mine.Invests});
        if (player.purse(BagType_Red) > 0) player.give(BagType_Red, 0, 0);  // tells how much there is
    });
    // Runs again and again because a level can rise at any time; when nothing is due it sends
    // nothing.
    rules.regularly(payInvests);
    rules.on<CGRandomFameProductReq>(redrawFameOffers);
    rules.on<CGBuyFameProductReq>(buyForFame);
    rules.on<CGMoneyScoreReq>([](Player& player, const CGMoneyScoreReq&, CGMoneyScoreRes& reply) {
        reply.Score = static_cast<int>(player.purse(BagType_MoneyScore).toI64());
    });
    rules.on<CGMoneyScoreBuyReq>(buyForScore);
    rules.on<CGBuyTrainReq>(buyTrain);
    rules.on<CGBuyPartReq>(buyPart);
    rules.on<CGSalePartReq>(sellPart);
    rules.on<CGTrainInstallReq>(install);
    rules.on<CGTrainFillPartReq>(fill);
    rules.on<CGThirdBuyReq>(buyCommodity);
}
