// What an alliance's members give and get: donations, the store, the group buy and the season's awards.
#include <algorithm>

#include "server/Alliances.h"
#include "server/Promises.h"
#include "server/Ranking.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kNotPossible = 2;  // the client has its own words for it
constexpr int kDonationsOfDay = 5, kStockOfWeek = 3, kLogLines = 9;
constexpr int kFirstAward = 7, kSecondAward = 8;  // groups
constexpr int kDaysToTakePart = 7;                // of a season
constexpr int kNobody = 0;                        // whose account has ended

// --- Donations

int& donatedToday(Player& player) {
    PlayerAlliance& mine = player.my<PlayerAlliance>();
    if (std::exchange(mine.Day, today()) != today()) mine.Donated = 0;
    return mine.Donated;
}

int showDonations(Player& player, Alliance& alliance, const CGAllianceDonateReq&,
                  CGAllianceDonateRes& reply) {
    reply = {.Active = alliance.Activity, .AllCount = donatedToday(player)};
    return 0;
}

int give(Player& player, Alliance& alliance, int kind) {
    enum { kGold = 1, kTokens, kCrystals };
    if (kind < kGold || kind > kCrystals) return Error::bad_request;
    int& count = donatedToday(player);  // a decimal digit for each kind
    if (count / 100 + count / 10 % 10 + count % 10 >= kDonationsOfDay) return Error::donated;
    const int digit = kind == kGold ? 100 : kind == kTokens ? 10 : 1;
    const StaticAllianceDonateBean* next = StaticMgr::GetAllianceDonateBean(kind, count / digit % 10 + 1);
    if (!next) return Error::donated;
    const BigNum price(next->price);
    if (const int error = player.pay(kind == kGold     ? Price{.gold = price}
                                     : kind == kTokens ? Price{.tokens = price.toI64()}
                                                       : Price{.crystals = price.toI64()}))
        return error;
    count += digit;
    alliance.Activity += next->activity;
    player.give(BagType_AllianceHonor, 0, next->honour);
    player.showAwards({{awarded(BagType_AllianceHonor, 0, next->honour, AWARD_SOURCE_ALLIANCE_DONATE)}});
    return 0;
}

/// For members. The client shows the figures of any refusal, so these are true without an alliance too.
void donate(Player& player, const CGAllianceMemberDonateReq& request, CGAllianceMemberDonateRes& reply) {
    const int refusal = checkRole(player, Role::Member);
    const Alliance* own = allianceOf(player);
    reply.Res = refusal ? refusal : give(player, player.world().record<Alliance>(own->ID), request.Type);
    reply.Active = orEmpty(own).Activity;
    reply.AllCount = donatedToday(player);
}

// --- The store

int stockOf(World& world, const Alliance& alliance, const StaticAllianceStationFightStoreBean& goods) {
    if (goods.storeLevel > storeLevel(alliance)) return 0;
    const auto& sold = world.peek<AllianceShelf>(alliance.ID).Sold;
    return kStockOfWeek - static_cast<int>(std::ranges::count(sold, goods.id, &AllianceSale::GoodsID));
}

int showGoods(Player& player, Alliance& alliance, const CGAllianceStoreGoodsReq&,
              CGAllianceStoreGoodsRes& reply) {
    reply.HonorNum = static_cast<int>(BigNum::min(player.purse(BagType_AllianceHonor), INT32_MAX).toI64());
    reply.StoreLv = storeLevel(alliance);
    reply.RightList = player.world().peek<AllianceShelf>(alliance.ID).Rights;
    for (const auto* goods : StaticMgr::GetAllianceStationFightStoreKV()->m_vec)
        reply.List.push_back({goods->id, stockOf(player.world(), alliance, *goods)});
    return 0;
}

int buy(Player& player, Alliance& alliance, const CGAllianceStoreBuyGoodReq& request) {
    const auto* goods = StaticMgr::GetAllianceStoreGoods(request.GoodsID);
    if (!goods) return Error::not_for_sale;
    AllianceShelf& shelf = player.world().record<AllianceShelf>(alliance.ID);
    bool reserved = false, named = false;
    for (const auto& right : shelf.Rights) {
        reserved |= right.GoodsID == goods->id;
        named |= right.GoodsID == goods->id && right.PlayerId == player.id;
    }
    if (reserved && !named) return Error::goods_reserved;
    if (stockOf(player.world(), alliance, *goods) < 1) return Error::out_of_stock;
    if (!player.isResident()) {
        if (player.purse(BagType_AllianceHonor) < goods->price) return Error::honour;
        player.give(BagType_AllianceHonor, 0, -goods->price);
    }
    shelf.Sold.push_back({goods->id});
    addToLog(shelf.Log, {player.id, now(), goods->id});
    player.award(goods->award, AWARD_SOURCE_ALLIANCE_STORE);
    return 0;
}

int listBuyers(Player&, Alliance& alliance, const CGAllianceStoreRightAllMemberReq&,
               CGAllianceStoreRightAllMemberRes& reply) {
    for (const AllianceMember& member : alliance.Members) reply.List.push_back({member.PlayerID});
    return 0;
}

int permit(Player& player, Alliance& alliance, const CGAllianceStoreRightReq& request) {
    if (!StaticMgr::GetAllianceStoreGoods(request.GoodsID)) return Error::not_for_sale;
    if (request.CanBuy && roleIn(alliance, request.Who) == Role::None) return Error::not_a_member;
    auto& rights = player.world().record<AllianceShelf>(alliance.ID).Rights;
    std::erase_if(rights, [&](const auto& one) {
        return one.GoodsID == request.GoodsID && one.PlayerId == request.Who;
    });
    if (request.CanBuy) rights.push_back({request.GoodsID, request.Who});
    return 0;
}

/// The shelf's log has the goods' numbers, since those of awards change with the tables.
int showPurchases(Player& player, Alliance& alliance, const CGAllianceStoreBuyLogReq& request,
                  CGAllianceStoreBuyLogRes& reply) {
    std::vector<CGAllianceStoreBuyLogElement> log;
    for (const auto& line : player.world().peek<AllianceShelf>(alliance.ID).Log)
        if (const auto* goods = StaticMgr::GetAllianceStoreGoods(line.Awardid))
            log.push_back({line.Playerid, line.Dt, goods->award});
    reply = {.AllNum = static_cast<int>(log.size()),
             .List = Page(log.size(), request.Page, kLogLines).cut(log)};
    return 0;
}

// --- The group buy: each purchase is a lot, and each full round draws the goods among its lots

using Lots = std::vector<AllianceGroupPurchase>;

int lotsOf(const Lots& lots, int goodsId) {
    return static_cast<int>(std::ranges::count(lots, goodsId, &AllianceGroupPurchase::GoodsID));
}

CGAllianceGroupInfoListElement countersOf(const AllianceGroupBuys& all,
                                          const StaticAllianceGroupBuyShopBean& goods) {
    const int rounds = lotsOf(all.Full, goods.id) / goods.purchases;
    return {goods.id, lotsOf(all.List, goods.id), rounds, std::min(rounds, goods.awards)};
}

/// The first lots that make a round. They aren't paid back any more.
Lots closeRound(AllianceGroupBuys& all, const StaticAllianceGroupBuyShopBean& goods) {
    Lots lots, others;
    for (const AllianceGroupPurchase& lot : all.List) {
        const bool isIn = lot.GoodsID == goods.id && std::ssize(lots) < goods.purchases;
        (isIn ? lots : others).push_back(lot);
    }
    all.List = std::move(others);
    all.Full.insert(all.Full.end(), lots.begin(), lots.end());
    return lots;
}

int showGroupBuy(Player& player, Alliance& alliance, const CGAllianceGroupInfoReq&,
                 CGAllianceGroupInfoRes& reply) {
    if (!calendar::allianceGroupBuy.isOpen()) return Error::closed;
    for (const auto* goods : StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec)
        reply.List.push_back(countersOf(player.world().peek<AllianceGroupBuys>(alliance.ID), *goods));
    return 0;
}

/// One purchase a request: what clients put into BuyTimes differs.
int buyTogether(Player& player, Alliance& alliance, const CGAllianceGroupBuyReq& request,
                CGAllianceGroupBuyRes& reply) {
    World& world = player.world();
    const auto* goods = StaticMgr::GetAllianceGroupBuyGoods(request.GoodsId);
    if (!calendar::allianceGroupBuy.isOpen()) return Error::closed;
    if (!goods) return Error::not_for_sale;
    AllianceGroupBuys& all = world.record<AllianceGroupBuys>(alliance.ID);
    const int round = countersOf(all, *goods).CompleteTimes;
    const auto* cost = StaticMgr::getStaticAllianceGroupBuyCostBean(goods->id, round);
    if (!cost || round >= std::min(goods->rounds, goods->awards)) return Error::sold_out;
    if (const int error = player.payAhead({.tokens = cost->price})) return error;
    all.List.push_back({goods->id, player.id, cost->price});

    const Lots lots = lotsOf(all.List, goods->id) < goods->purchases ? Lots() : closeRound(all, *goods);
    const auto counters = countersOf(all, *goods);
    reply = {.CurBuyTimes = counters.CurBuyTimes,
             .CompleteTimes = counters.CompleteTimes,
             .AwardTimes = counters.AwardTimes};
    if (lots.empty()) return 0;
    for (const AllianceGroupPurchase& lot : lots)
        world.player(lot.PlayerID)->countSpending({.tokens = lot.Cost});
    const double luck = world.luck(alliance.ID, today(), goods->id * goods->rounds + round);
    const AllianceGroupPurchase& drawn = lots.at(static_cast<size_t>(luck * goods->purchases));
    world.player(drawn.PlayerID)->award(goods->award, AWARD_SOURCE_AllianceGroupBuy);
    return 0;
}

/// Of one kind of goods, or of all.
std::vector<CGAllianceGroupCostListListElement> byBuyer(const AllianceGroupBuys& all, int goodsId = 0) {
    std::vector<CGAllianceGroupCostListListElement> sums;
    for (const Lots* lots : {&all.Full, &all.List})
        for (const AllianceGroupPurchase& lot : *lots) {
            if (lot.PlayerID == kNobody || (goodsId && lot.GoodsID != goodsId)) continue;
            auto sum = std::ranges::find(sums, lot.PlayerID, &CGAllianceGroupCostListListElement::Playerid);
            if (sum == sums.end()) sum = sums.insert(sum, {.Playerid = lot.PlayerID});
            ++sum->Times;
            sum->Cost += lot.Cost;
        }
    return sums;
}

int showLots(Player& player, Alliance& alliance, const CGAllianceGroupGoodsNamelistReq& request,
             CGAllianceGroupGoodsNamelistRes& reply) {
    for (const auto& sum : byBuyer(player.world().peek<AllianceGroupBuys>(alliance.ID), request.GoodsId))
        reply.List.push_back({sum.Playerid, sum.Times});
    return 0;
}

int showCosts(Player& player, Alliance& alliance, const CGAllianceGroupCostListReq&,
              CGAllianceGroupCostListRes& reply) {
    reply.List = byBuyer(player.world().peek<AllianceGroupBuys>(alliance.ID));
    return 0;
}

/// Rounds that didn't fill are paid back, also those of alliances that are no more and of goods that are no
/// longer sold.
void endGroupBuy(World& world, int) {
    for (int id = 1; id <= world.peek<AllianceList>().LastID; ++id) {
        const AllianceGroupBuys& all = world.peek<AllianceGroupBuys>(id);
        if (all.List.empty() && all.Full.empty()) continue;
        for (const AllianceGroupPurchase& lot : std::exchange(world.record<AllianceGroupBuys>(id), {}).List)
            if (Player* buyer = world.player(lot.PlayerID); buyer && !buyer->isResident())
                buyer->addToken(lot.Cost);
    }
}

void leaveLogs(Player& player) {
    World& world = player.world();
    const auto isPlayer = [&](const auto& line) { return line.Playerid == player.id; };
    for (int id = 1; id <= world.peek<AllianceList>().LastID; ++id) {
        std::erase_if(world.record<AllianceShelf>(id).Log, isPlayer);
        AllianceAwards& awards = world.record<AllianceAwards>(id);
        std::erase_if(awards.Log, isPlayer);
        std::erase_if(awards.Entitled, [&](const AllianceMember& one) { return one.PlayerID == player.id; });
        AllianceGroupBuys& bought = world.record<AllianceGroupBuys>(id);
        std::erase_if(bought.List, [&](const auto& lot) { return lot.PlayerID == player.id; });
        for (AllianceGroupPurchase& lot : bought.Full)  // rounds are counted by them
            if (lot.PlayerID == player.id) lot.PlayerID = kNobody;
    }
}

// --- The season's awards

int showAwards(Player& player, Alliance& alliance, const CGGetAllianceAwardReq&,
               CGGetAllianceAwardRes& reply) {
    const AllianceAwards& left = player.world().peek<AllianceAwards>(alliance.ID);
    reply = {.Season = left.Season,
             .Num1 = left.Num1,
             .Num2 = left.Num2,
             .AwardEndDt = calendar::allianceSeason.end(calendar::allianceSeason.number())};
    return 0;
}

Days lastSeason() { return calendar::allianceSeason.days(calendar::allianceSeason.number() - 1); }

/// When it has just ended: what counts as a share depends on the member's level.
void noteEntitled(World& world, const Alliance& alliance) {
    auto& entitled = world.record<AllianceAwards>(alliance.ID).Entitled;
    for (const AllianceMember& member : alliance.Members)
        if (hasEarned(world, alliance, member.PlayerID, lastSeason())) entitled.push_back(member);
}

int giveAward(Player& player, Alliance& alliance, const CGGiveAwardToSomeoneReq& request) {
    if (request.Type != 1 && request.Type != 2) return Error::bad_request;
    AllianceAwards& awards = player.world().record<AllianceAwards>(alliance.ID);
    if (roleIn(alliance, request.GivePlayerID) == Role::None ||
        !std::ranges::count(awards.Entitled, request.GivePlayerID, &AllianceMember::PlayerID))
        return kNotPossible;
    int& left = request.Type == 1 ? awards.Num1 : awards.Num2;
    if (left < 1) return Error::items;
    --left;
    addToLog(awards.Log, {request.GivePlayerID, now(), request.Type});
    player.other(request.GivePlayerID)
        ->award(request.Type == 1 ? kFirstAward : kSecondAward, AWARD_SOURCE_ALLIANCE);
    return 0;
}

int showAwardLog(Player& player, Alliance& alliance, const CGAllianceSendAwardLogReq&,
                 CGAllianceSendAwardLogRes& reply) {
    reply.List = player.world().peek<AllianceAwards>(alliance.ID).Log;
    return 0;
}

/// What wasn't given of the season before is lost. Who was founded late takes part from the next one on.
void endSeason(World& world, int season) {
    const Days days = calendar::allianceSeason.days(season);
    int rank = 0;
    for (const Standing& standing : rankedAlliances(world, days)) {
        ++rank;
        AllianceAwards& awards = world.record<AllianceAwards>(standing.id);
        awards = {.Season = season + 1, .Log = awards.Log};
        Alliance& alliance = world.record<Alliance>(standing.id);
        if (standing.contribution == 0 || alliance.FoundedDay > days.last - kDaysToTakePart) continue;
        if (!alliance.BestRank || rank < alliance.BestRank) alliance.BestRank = rank;
        const auto* won = std::ranges::find_if(promised::kSeasonAwards,
                                               [&](const auto& row) { return rank <= row.worstRank; });
        if (won == std::end(promised::kSeasonAwards)) continue;
        awards.Num1 = won->first;
        awards.Num2 = won->second;
        noteEntitled(world, alliance);
        letResidentAward(world, alliance);
    }
}

/// The shelves are filled, and the residents do their week's share.
void beginWeek(World& world, int week) {
    constexpr int kActivityOfResident = 35;
    constexpr double kShoppers = 0.3, kLotBuyers = 0.7;
    const auto& offers = StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec;
    for (const Alliance* listed : alliances(world)) {
        Alliance& alliance = world.record<Alliance>(listed->ID);
        world.record<AllianceShelf>(alliance.ID).Sold.clear();
        int shelf = 0;  // each takes other goods, so that none sells out
        for (Player* member : membersOf(world, alliance)) {
            if (!member->isResident()) continue;
            alliance.Activity += kActivityOfResident;
            const double luck = world.luck(member->id, week);
            if (luck < kShoppers) buy(*member, alliance, {.GoodsID = ++shelf});
            CGAllianceGroupBuyRes unheard;
            if (luck < kLotBuyers && !offers.empty())
                buyTogether(*member, alliance, {.GoodsId = offers[member->id % offers.size()]->id}, unheard);
        }
    }
}
}  // namespace

void letResidentAward(World& world, Alliance& alliance) {
    if (!isLedByResident(world, alliance)) return;
    for (const Standing& member : rankedMembers(world, alliance, lastSeason()))
        giveAward(*world.player(alliance.LeaderID), alliance,
                  {.GivePlayerID = member.id, .Type = world.peek<AllianceAwards>(alliance.ID).Num1 ? 1 : 2});
}

void addAllianceGoodsRules(Rules& rules) {
    rules.onFarewell(leaveLogs);
    rules.onFounding("season's shares", [](World& world) {  // of a world that is older than the notes
        for (const Alliance* alliance : alliances(world)) noteEntitled(world, *alliance);
    });
    rules.onFounding("full rounds", [](World& world) {  // of a world that had all lots in one list
        for (int id = 1; id <= world.peek<AllianceList>().LastID; ++id)
            for (const auto* goods : StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec)
                while (lotsOf(world.peek<AllianceGroupBuys>(id).List, goods->id) >= goods->purchases)
                    closeRound(world.record<AllianceGroupBuys>(id), *goods);
    });
    rules.onStart(calendar::week, beginWeek);
    rules.onEnd(calendar::allianceGroupBuy, endGroupBuy);
    rules.onEnd(calendar::allianceSeason, endSeason);

    using enum Role;
    onAlliance<CGAllianceDonateReq>(rules, Member, showDonations);
    rules.on<CGAllianceMemberDonateReq>(donate);
    onAlliance<CGAllianceStoreGoodsReq>(rules, Member, showGoods);
    onAlliance<CGAllianceStoreBuyGoodReq>(rules, Member, buy);
    onAlliance<CGAllianceStoreBuyLogReq>(rules, Member, showPurchases);
    onAlliance<CGAllianceSendAwardLogReq>(rules, Member, showAwardLog);
    onAlliance<CGAllianceGroupInfoReq>(rules, Member, showGroupBuy);
    onAlliance<CGAllianceGroupBuyReq>(rules, Member, buyTogether);
    onAlliance<CGAllianceGroupGoodsNamelistReq>(rules, Member, showLots);
    onAlliance<CGAllianceGroupCostListReq>(rules, Member, showCosts);
    onAlliance<CGAllianceStoreRightAllMemberReq>(rules, Leader, listBuyers);
    onAlliance<CGAllianceStoreRightReq>(rules, Leader, permit);
    onAlliance<CGGetAllianceAwardReq>(rules, Leader, showAwards);
    onAlliance<CGGiveAwardToSomeoneReq>(rules, Leader, giveAward);
}
