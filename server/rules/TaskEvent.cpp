// The task event: for ten days every passenger and cargo delivered counts for two rankings and brings score.
// That buys trains, which bring gift score, which buys trains for others.
#include "server/records/TaskEvent.h"

#include <algorithm>

#include "server/Alliances.h"
#include "server/Gifts.h"
#include "server/Promises.h"
#include "server/Ranking.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kRanksShown = 100;
constexpr double kThanksMs = kMinuteMs;

// Step 1 gives group 810, step 2 gives 811, and so on. The rank groups begin at 820, so there is
// room for ten steps before the two ranges meet.
constexpr int kStepAwards = 810, kRankAwards = 820;  // the first award group of each

using Counts = std::vector<CGTaskBuyNumistElement>;

/// The one that is on, or else the last.
int thisEvent() { return calendar::taskEvent.number(); }
// Read from the tally of the event's days each time. The event keeps no count of its own that
// could drift away from it.
int delivered(Player& player, int event) { return tally(player, calendar::taskEvent.days(event)).Goods; }

// The record of what was spent, bought and sent starts anew when the event's number has changed.
// Reach it through here, or the counts of an earlier event will still be in it. Within one event,
// repeated calls return the same record, so buy can hold it while scoreOf asks for it again.
PlayerTaskEvent& shopping(Player& player) {
    PlayerTaskEvent& mine = player.my<PlayerTaskEvent>();
    if (mine.Event != thisEvent()) mine = {.Event = thisEvent()};
    return mine;
}
// The score isn't stored: it is what the deliveries brought, less what was spent. At 2 points for
// each of 300 delivered, with 150 spent, 450 are left. The leading 1.0 makes the product a double,
// so large counts can't overflow an int.
double scoreOf(Player& player) {
    return 1.0 * promised::kScoreOfGoods * delivered(player, thisEvent()) - shopping(player).Spent;
}

// --- Rankings

struct Result {
    int id, goods;  // a player or an alliance
};

// Whoever delivered nothing is left out, and so has no place in the ranking at all.
std::vector<Result> ofThoseWhoDelivered(std::vector<Result> all) {
    std::erase_if(all, [](const Result& one) { return one.goods <= 0; });
    return ranked(std::move(all), &Result::goods);
}

std::vector<Result> playerRanking(World& world, int event) {
    std::vector<Result> all;
    for (Player* player : world.players()) all.push_back({player->id, delivered(*player, event)});
    return ofThoseWhoDelivered(std::move(all));
}

// An alliance's result is the sum of what shares() credits to its members, not simply what they
// delivered. The sum is kept in a BigNum and cut to a whole number at the end.
std::vector<Result> allianceRanking(World& world, int event) {
    std::vector<Result> all;
    for (const Alliance* alliance : alliances(world)) {
        const auto goods = [&](const AllianceMember& one) {
            return delivered(*world.player(one.PlayerID), event);
        };
        BigNum sum;
        for (const Standing& member : shares(world, *alliance, goods)) sum += member.contribution;
        all.push_back({alliance->ID, static_cast<int>(sum.toDouble())});
    }
    return ofThoseWhoDelivered(std::move(all));
}

// The reply starts out as closed, with the dates and the player's own count. Only an open event
// adds the scores and clears the error. The ranking is sent in both cases, so the last event's
// result can still be seen.
void showEvent(Player& player, const CGTaskTlsReq&, CGTaskTlsRes& reply) {
    const int event = thisEvent();
    reply = {.Res = Error::closed,
             .StartTm = calendar::taskEvent.start(event),
             .EndTm = calendar::taskEvent.end(event),
             .Num = static_cast<double>(delivered(player, event)),
             .Round = event};
    if (calendar::taskEvent.isOpen()) {
        reply.Res = 0;
        reply.Score = scoreOf(player);
        reply.Giftscore = shopping(player).GiftScore;
    }
    const auto best = playerRanking(player.world(), event);
    // The rank is the length of the list so far plus one, so the first entry gets 1.
    for (const Result& one : Page(best.size(), 1, kRanksShown).cut(best))
        reply.List.push_back(
            {static_cast<int>(reply.List.size()) + 1, one.id, static_cast<double>(one.goods)});
}

void showAlliances(Player& player, const CGTaskAllianceTlsReq&, CGTaskAllianceTlsRes& reply) {
    const Alliance* own = allianceOf(player);
    if (own) reply = {.AlliedId = own->ID, .Leader = own->LeaderID, .Raname = own->Name};
    for (const Result& one : allianceRanking(player.world(), thisEvent())) {
        const Alliance& alliance = *findAlliance(player.world(), one.id);
        const int rank = static_cast<int>(reply.List.size()) + 1;
        reply.List.push_back({rank, alliance.LeaderID, alliance.Name, static_cast<double>(one.goods)});
        // This compares addresses, so findAlliance and allianceOf have to return the same object
        // for an alliance. An alliance that delivered nothing isn't in the list and leaves Rank
        // and Score untouched.
        if (&alliance == own) reply.Rank = rank, reply.Score = one.goods;
    }
}

// Residents get no awards, and neither does anyone below the first step. Residents do stay in the
// player ranking, so they can take places in it.
void endEvent(World& world, int event) {
    std::vector<Player*> winners = world.players();
    std::erase_if(winners, [&](Player* one) {
        return one->isResident() || delivered(*one, event) < promised::kFirstEventStep;
    });
    if (winners.empty()) return;
    // Worked out once for all winners, since each ranking goes through the whole world.
    const auto players = playerRanking(world, event), bestAlliances = allianceRanking(world, event);
    for (Player* player : winners) {
        const int rank = rankOf(players, &Result::id, player->id);
        // Counts the limits that the rank has missed. If they were 1, 3 and 10, rank 2 would miss
        // one and get group 821, while rank 1 would get 820.
        const auto places =
            std::ranges::count_if(promised::kEventRanks, [&](int worst) { return rank > worst; });
        std::vector<int> awards{kRankAwards + static_cast<int>(places)};
        // The steps grow with the square. If the first were at 100, the next would be at 400 and
        // 900, and 500 delivered would bring groups 810 and 811. Reaching a step brings the awards
        // of all steps below it too.
        for (int step = 1; step <= promised::kEventSteps &&
                           delivered(*player, event) >= step * step * promised::kFirstEventStep;
             ++step)
            awards.push_back(kStepAwards + step - 1);
        player->award(awards, AWARD_SOURCE_TASK);

        const Alliance* own = allianceOf(*player);
        const bool shares = own && hasEarned(world, *own, player->id, calendar::taskEvent.days(event));
        // 0 stands for no place, for players without an alliance or without a share in its
        // success. Place 1 takes the first entry of the prizes, hence the minus one below. New
        // prizes replace what was left of older ones.
        const int place = shares ? rankOf(bestAlliances, &Result::id, own->ID) : 0;
        if (place >= 1 && place <= std::ssize(promised::kAlliancePrizes))
            player->my<PlayerTaskPrizes>() = {event, promised::kAlliancePrizes[place - 1]};
    }
}

// --- Shops

constexpr auto kGoods = &CGTaskBuyNumistElement::Idx;

/// With the zeros, so that a client forgets the counts of the event before.
template <class Table>
Counts ofAll(const Table* goods, Counts counts) {
    // Asking countOf for each row of the shop adds the missing entries. The counts were passed by
    // value, so the player's record doesn't grow with them.
    for (const auto* row : goods->m_vec) countOf(counts, kGoods, row->id);
    return counts;
}

int buy(Player& player, const CGTaskBuyReq& request) {
    const StaticTaskShopBean* goods = StaticMgr::GetTaskShopBean(request.GoodsID);
    if (!calendar::taskEvent.isOpen()) return Error::closed;
    if (!goods) return Error::not_for_sale;
    PlayerTaskEvent& mine = shopping(player);
    if (countOf(mine.Bought, kGoods, goods->id) >= goods->limit) return Error::sold_out;
    if (scoreOf(player) < static_cast<double>(goods->price)) return Error::score;
    ++countOf(mine.Bought, kGoods, goods->id);
    // Spent goes up because the score is worked out from it. The gift score is a real balance,
    // which sendPresent draws on.
    mine.Spent += static_cast<double>(goods->price);
    mine.GiftScore += static_cast<double>(goods->giftScore);
    player.award(goods->award, AWARD_SOURCE_TASK);
    return 0;
}

// Paid from the gift score, not from the score that buy uses. The receiver is checked before
// anything is counted. A resident's thanks come back as an ordinary request through this same
// function, and Thanked is set only when the receiver is a resident, so presents to others don't
// use up the answer.
int sendPresent(Player& player, const CGTaskGiftBuyReq& request) {
    const StaticTaskGiftShopBean* goods = StaticMgr::GetTaskGiftShopBean(request.GoodsId);
    if (!calendar::taskEvent.isOpen()) return Error::closed;
    if (!goods) return Error::not_for_sale;
    if (!request.ToPlayer) return Error::no_player;
    if (request.ToPlayer == player.id) return Error::yourself;
    if (const int refusal = checkReceiver(player, request.ToPlayer)) return refusal;
    PlayerTaskEvent& mine = shopping(player);
    // Residents give for nothing, but the limit for each present holds for them as well.
    const double price = player.isResident() ? 0 : static_cast<double>(goods->price);
    if (countOf(mine.Sent, kGoods, goods->id) >= goods->limit) return Error::sold_out;
    if (mine.GiftScore < price) return Error::score;
    ++countOf(mine.Sent, kGoods, goods->id);
    mine.GiftScore -= price;
    deliverGift(player, request.ToPlayer, GiftShop::Task, {goods->id, goods->award, goods->name},
                AWARD_SOURCE_TASK);

    // The first resident who gets one answers with the smallest.
    if (Player& receiver = *player.other(request.ToPlayer);
        receiver.isResident() && !std::exchange(mine.Thanked, 1))
        receiver.actLater(kThanksMs,
                          CGTaskGiftBuyReq{.GoodsId = StaticMgr::GetTaskGiftShopKv()->m_vec.front()->id,
                                           .ToPlayer = player.id});
    return 0;
}

// Prizes can be taken until the event after the one that brought them has ended: those of event 7
// last until the end of event 8. After that they count as 0, though the record still holds them.
int prizesLeft(Player& player) {
    const PlayerTaskPrizes& won = player.peek<PlayerTaskPrizes>();
    return now() < calendar::taskEvent.end(won.Event + 1) ? won.Times : 0;
}

int takePrize(Player& player, const CGTaskAllianceBuyReq& request) {
    const auto* goods = goodsIn(StaticMgr::GetTaskAllianceTlsShopKv()->m_vec, request.GoodsId);
    if (!goods) return Error::not_for_sale;
    if (prizesLeft(player) <= 0) return Error::no_prizes;
    // Each prize uses up one of the times won, whichever goods are chosen.
    --player.my<PlayerTaskPrizes>().Times;
    player.award(goods->award, AWARD_SOURCE_TaskAlliance);
    return 0;
}
}  // namespace

void addTaskEventRules(Rules& rules) {
    rules.onEnd(calendar::taskEvent, endEvent);
    rules.onBeginning("busy", [](Player& player) { count(player, {.Income = 1'000'000, .Goods = 50'000}); });

    rules.on<CGTaskTlsReq>(showEvent);
    rules.on<CGTaskAllianceTlsReq>(showAlliances);
    rules.on<CGTaskBuyNumReq>([](Player& player, const CGTaskBuyNumReq&, CGTaskBuyNumRes& reply) {
        // Through shopping(), so that counts from an earlier event are gone before they are
        // listed.
        reply.List = ofAll(StaticMgr::GetTaskShopKv(), shopping(player).Bought);
    });
    rules.on<CGTaskGiftBuyNumReq>([](Player& player, const CGTaskGiftBuyNumReq&, CGTaskGiftBuyNumRes& reply) {
        reply.List = ofAll(StaticMgr::GetTaskGiftShopKv(), shopping(player).Sent);
    });
    rules.on<CGTaskAllianceBuyCanBuyTimesReq>(
        [](Player& player, const CGTaskAllianceBuyCanBuyTimesReq&, CGTaskAllianceBuyCanBuyTimesRes& reply) {
            reply.Times = prizesLeft(player);
        });
    rules.on<CGTaskBuyReq>(buy);
    rules.on<CGTaskGiftBuyReq>(sendPresent);
    rules.on<CGTaskAllianceBuyReq>(takePrize);
    addGiftLogs<CGTaskGiftGiveInfoReq, CGTaskGiftGetInfoReq>(rules, GiftShop::Task);
}
