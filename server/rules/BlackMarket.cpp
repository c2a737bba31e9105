// The black market: a few goods that change every week, and trains that tickets make cheaper.
#include <algorithm>

#include "server/Counts.h"
#include "server/Depot.h"
#include "server/Platforms.h"
#include "server/Rules.h"
#include "server/Welfare.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr size_t kOffers = 8;  // the first of the week's rows that are within the player's reach

int thisWeek() { return firstDayOfWeek() / 7; }

/// A train, or below zero a part of one.
bool mayBuy(Player& player, int goods) {
    const int type = goods > 0 ? goods : orEmpty(StaticMgr::GetPart(-goods)).train;
    return isWithinReach(orEmpty(StaticMgr::GetTrain(type)), player.level());
}

/// The goods of this week with what is left of them. The table's weeks follow one another, and begin again.
CGBlackmarketRes goodsOf(Player& player) {
    const int week = thisWeek(), weeks = static_cast<int>(StaticMgr::GetBlackmarketMap()->size());
    CGBlackmarketRes goods{.Week = week % std::max(weeks, 1) + 1};
    auto& mine = player.my<PlayerBlackMarket>();
    if (std::exchange(mine.Week, week) != week) mine.Bought.clear();
    if (const auto* rows = StaticMgr::GetBlackmarketMap(goods.Week)) {
        for (const StaticBlackmarketBean* row : rows->m_vec) {
            if (goods.List.size() == kOffers || !mayBuy(player, row->goods)) continue;
            const auto bought =
                std::ranges::find(mine.Bought, row->goods, &CGBlackmarketListElement::TrainTypeID);
            const int left = row->limit - (bought == mine.Bought.end() ? 0 : bought->Num);
            goods.List.push_back({.TrainTypeID = row->goods, .Price = row->price, .Num = std::max(left, 0)});
        }
    }
    return goods;
}

int buy(Player& player, const CGBlackmarketBuyReq& request) {
    // Some trains are on sale in two weeks running, for another price.
    if (player.peek<PlayerBlackMarket>().Week != thisWeek()) return Error::week_changed;
    const CGBlackmarketRes goods = goodsOf(player);
    const int id = request.TrainTypeID;
    const auto offer = std::ranges::find(goods.List, id, &CGBlackmarketListElement::TrainTypeID);
    if (offer == goods.List.end()) return Error::not_for_sale;
    if (!offer->Num) return Error::sold_out;
    if (id > 0 && !player.station(request.StationID)) return Error::gone;
    if (const int error = id > 0 ? checkLimit(player, BagType_Train) : 0) return error;
    const bool crystals = StaticMgr::GetBlackmarketMap(goods.Week)->m_map.at(id)->currency;
    const int64_t price = offer->Price;
    if (const int error = player.pay(crystals ? Price{.crystals = price} : Price{.tokens = price}))
        return error;
    auto& bought = player.my<PlayerBlackMarket>().Bought;
    auto count = std::ranges::find(bought, id, &CGBlackmarketListElement::TrainTypeID);
    if (count == bought.end()) count = bought.insert(count, {.TrainTypeID = id});
    ++count->Num;
    if (id <= 0) addPart(player, -id, 1);
    else addTrain(player, id, request.StationID);
    return 0;
}

constexpr int kFirstTicket = 451;             // its commodity
constexpr int kTickets[] = {1, 2, 3, 5, 10};  // for sale in a round; the first leaves a tenth to pay

PlayerDiscounts& discounts(Player& player) {
    auto& mine = player.my<PlayerDiscounts>();
    if (mine.Round != thisWeek()) mine = {.Round = thisWeek()};
    return mine;
}

int& ticketsOf(PlayerDiscounts& mine, int type) {
    return countOf(mine.Mine, &CGDiscountTicketMyListElement::Dtype, type);
}
int& soldTickets(PlayerDiscounts& mine, int type) {
    return countOf(mine.Tickets, &CGDiscountTicketShopListElement::Dtype, type);
}

bool mayBuyDiscounted(Player& player, const StaticDiscountBean& goods) {
    return std::ranges::all_of(StaticMgr::GetAwardVecByGroupId(goods.award)->m_vec, [&](const auto* item) {
        return item->itemType != BagType_Train || mayBuy(player, item->item);
    });
}

/// A ticket lapses with its round, so nobody gets more of them than there are trains left for him.
int checkUse(Player& player, const PlayerDiscounts& mine) {
    int left = 0;
    for (const StaticDiscountBean* goods : StaticMgr::GetDiscountKV()->m_vec)
        if (mayBuyDiscounted(player, *goods)) left += goods->limit;
    if (left == 0) return Error::level;
    for (const auto& bought : mine.Goods) left -= bought.BuyNum;
    for (const auto& ticket : mine.Mine) left -= ticket.Num;
    return left > 0 ? 0 : Error::sold_out;
}

int buyTicket(Player& player, const CGDiscountTicketBuyReq& request) {
    const int type = request.Dtype;
    const StaticCommodityBean* ticket = StaticMgr::GetCommodity(kFirstTicket + type - 1);
    if (type < 1 || type > std::ssize(kTickets) || !ticket) return Error::not_for_sale;
    PlayerDiscounts& mine = discounts(player);
    if (soldTickets(mine, type) >= kTickets[type - 1]) return Error::sold_out;
    if (const int error = checkUse(player, mine)) return error;
    if (const int error = player.pay({.gems = ticket->price})) return error;
    player.push(
        CGDiscountTicketShopNotice{.Dtype = type, .Num = kTickets[type - 1] - ++soldTickets(mine, type)});
    player.push(CGDiscountTicketMyNotice{.Dtype = type, .Num = ++ticketsOf(mine, type)});
    return 0;
}

int buyDiscounted(Player& player, const CGDiscountGoodsBuyReq& request) {
    const auto& table = StaticMgr::GetDiscountKV()->m_map;
    const auto found = table.find(request.Coid);
    if (found == table.end()) return Error::not_for_sale;
    const StaticDiscountBean& goods = *found->second;
    if (!mayBuyDiscounted(player, goods)) return Error::level;
    const int type = request.Dtype;
    PlayerDiscounts& mine = discounts(player);
    int& bought = countOf(mine.Goods, &CGDiscountGoodsBuyNumListElement::Coid, request.Coid,
                          &CGDiscountGoodsBuyNumListElement::BuyNum);
    if (bought >= goods.limit) return Error::sold_out;
    if (type && (type > std::ssize(kTickets) || ticketsOf(mine, type) < 1)) return Error::items;
    if (const int error = player.pay({.tokens = Func::getDiscountGoodsPrice(goods.price, type)}))
        return error;
    if (type) player.push(CGDiscountTicketMyNotice{.Dtype = type, .Num = --ticketsOf(mine, type)});
    player.push(CGDiscountGoodsBuyNumNotice{.Coid = request.Coid, .BuyNum = ++bought});
    player.award(goods.award, AWARD_SOURCE_DiscountShop);
    return 0;
}
}  // namespace

void addBlackMarketRules(Rules& rules) {
    rules.on<CGBlackmarketReq>(
        [](Player& player, const CGBlackmarketReq&, CGBlackmarketRes& reply) { reply = goodsOf(player); });
    rules.on<CGBlackmarketBuyReq>(buy);
    rules.on<CGDiscountInfoReq>([](Player& player, const CGDiscountInfoReq&, CGDiscountInfoRes& reply) {
        PlayerDiscounts& mine = discounts(player);
        reply = {.Round = mine.Round,
                 .StartTm = startOfDay(firstDayOfWeek()),
                 .EndTm = startOfDay(firstDayOfWeek() + 7),
                 .TicketMyList = mine.Mine,
                 .BuyNumList = mine.Goods};
        for (int type = 1; type <= std::ssize(kTickets); ++type) {
            reply.TicketShopList.push_back(
                {.Dtype = type, .Num = kTickets[type - 1] - soldTickets(mine, type)});
        }
    });
    rules.on<CGDiscountTicketBuyReq>(buyTicket);
    rules.on<CGDiscountGoodsBuyReq>(buyDiscounted);
}
