// The task of all members: trips on four lines, each for one kind of train, of which the slowest counts;
// beside it, what they spend. Every step reached has an award, some a train from the shop, and so has the
// final rank.
#include "server/records/AllianceTask.h"

#include <algorithm>

#include "server/Alliances.h"
#include "server/Promises.h"
#include "server/Ranking.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kRanksOfPage = 7;
constexpr int kStepsWithTrain[] = {3, 5};
constexpr int kMostTripsAtOnce = 100'000;
constexpr double kLeastResidentShare = 0.15, kMoreResidentShare = 0.2;  // of their trips, on one line
constexpr int kRankAwards = 750;  // the award groups follow content/tables/contests.py

struct Activity {
    int PlayerAllianceTask::* given;
    int awards;      // the group of the first step
    int factor = 1;  // of a step's trips
    int bagType = 0;
    int Tally::* spent = nullptr;
    Cycle period = calendar::allianceTask;
};
constexpr Activity kTrains{&PlayerAllianceTask::TrainSteps, 730};
constexpr Activity kTokens{&PlayerAllianceTask::TokenSteps, 735, 20, BagType_Token, &Tally::TokensSpent,
                           calendar::allianceTokens};
constexpr Activity kCrystals{&PlayerAllianceTask::CrystalSteps, 740, 5, BagType_Crystal0,
                             &Tally::CrystalsSpent};

/// The player's record for this task. That of another one is forgotten.
PlayerAllianceTask& enterTask(Player& player, int number) {
    PlayerAllianceTask& mine = player.my<PlayerAllianceTask>();
    if (mine.Number != number) mine = {.Number = number};
    return mine;
}

/// On each line, in the order of the lines.
std::vector<int64_t> tripsOf(World& world, const Alliance& alliance, int number) {
    const std::vector<int>& lines = *StaticMgr::GetAllianceTasklineVec();
    std::vector<int64_t> trips(lines.size());
    const auto tripsSinceJoining = [&](const AllianceMember& one) {
        return sinceJoining(world, one, calendar::allianceTask.days(number)).Trips;
    };
    for (const Standing& one : shares(world, alliance, tripsSinceJoining)) {
        Player& member = *world.player(one.id);
        if (member.isResident()) {
            const double all = one.contribution.toDouble();
            for (size_t i = 0; i < lines.size(); ++i)
                trips[i] +=
                    static_cast<int>(all * (kLeastResidentShare +
                                            kMoreResidentShare * world.luck(member.id, number, lines[i])));
        } else if (const auto& own = member.peek<PlayerAllianceTask>();
                   own.Number == number && own.AllianceID == alliance.ID) {
            for (size_t i = 0; i < lines.size(); ++i)
                for (const TaskLineTrips& made : own.Trips)
                    trips[i] += made.Line == lines[i] ? made.Trips : 0;
        }
    }
    return trips;
}

int64_t scoreOf(World& world, const Alliance& alliance, const Activity& activity, int number) {
    if (!activity.spent) {
        const std::vector<int64_t> trips = tripsOf(world, alliance, number);
        return trips.empty() ? 0 : std::ranges::min(trips);
    }
    int64_t sum = 0;
    for (const AllianceMember& one : alliance.Members)
        sum += sinceJoining(world, one, activity.period.days(number)).*activity.spent;
    return sum;
}

/// All lines have the same steps.
int stepsOf(World& world, const Alliance& alliance, const Activity& activity, int number) {
    const auto& rows = *StaticMgr::GetAllianceTaskTrainVec();
    const int64_t score = scoreOf(world, alliance, activity, number);
    return static_cast<int>(std::ranges::count_if(rows, [&](const StaticAllianceTaskTrainBean* step) {
        return step->line == rows.front()->line && score >= int64_t{step->trips} * activity.factor;
    }));
}

int stamps(int steps) { return (1 << steps) - 1; }

void giveSteps(Player& player, const Alliance& alliance, int number) {
    std::vector<int> awards;
    for (const Activity& activity : {kTrains, kTokens, kCrystals}) {
        const int reached = stepsOf(player.world(), alliance, activity, number);
        for (int& given = enterTask(player, number).*activity.given; given < reached; ++given)
            awards.push_back(activity.awards + given);
    }
    if (!awards.empty()) player.award(awards, AWARD_SOURCE_AllianceTask);
}

void countTrip(Player& player, const Trip& trip) {
    const Alliance* own = allianceOf(player);
    if (!own || !calendar::allianceTask.isOpen() || trip.isEmpty()) return;
    const auto& rows = *StaticMgr::GetAllianceTaskTrainVec();
    const auto row = std::ranges::find(rows, orEmpty(StaticMgr::GetTrain(trip.trainType)).kind,
                                       &StaticAllianceTaskTrainBean::trainKind);
    if (row == rows.end()) return;
    PlayerAllianceTask& mine = enterTask(player, calendar::allianceTask.number());
    if (std::exchange(mine.AllianceID, own->ID) != own->ID) mine.Trips.clear();
    auto made = std::ranges::find(mine.Trips, (*row)->line, &TaskLineTrips::Line);
    if (made == mine.Trips.end()) made = mine.Trips.insert(made, {.Line = (*row)->line});
    made->Trips += static_cast<int>(std::min<int64_t>(trip.times, kMostTripsAtOnce));
}

/// Those that have begun on every line.
std::vector<Standing> ranking(World& world, int number) {
    std::vector<Standing> all;
    for (const Alliance* alliance : alliances(world))
        if (const int64_t progress = scoreOf(world, *alliance, kTrains, number))
            all.push_back({alliance->ID, progress});
    return ranked(std::move(all), &Standing::contribution);
}

void endTask(World& world, int number) {
    std::optional<std::vector<Standing>> ranks;
    for (Player* player : world.players()) {
        if (player->isResident()) continue;
        player->my<PlayerTaskRank>() = {};
        const Alliance* own = allianceOf(*player);
        if (!own || !hasEarned(world, *own, player->id, calendar::allianceTask.days(number))) continue;
        giveSteps(*player, *own, number);
        if (!ranks) ranks = ranking(world, number);
        const int rank = rankOf(*ranks, &Standing::id, own->ID);
        if (!rank) continue;
        player->my<PlayerTaskRank>() = {.Rank = rank, .Left = 1};
        const auto better =
            std::ranges::count_if(promised::kTaskRanks, [=](int worst) { return worst < rank; });
        player->award(kRankAwards + static_cast<int>(better), AWARD_SOURCE_AllianceTask);
    }
}

int showTask(Player& player, Alliance& own, const CGAllianceTaskInfoReq&, CGAllianceTaskInfoRes& reply) {
    constexpr int kTrainsAndCrystalsOpen = 101, kTokensOpen = 10;
    if (!calendar::allianceTask.isOpen()) return Error::closed;
    World& world = player.world();
    const int number = calendar::allianceTask.number();
    if (hasEarned(world, own, player.id, calendar::allianceTask.days(number))) giveSteps(player, own, number);
    const PlayerAllianceTask& mine = enterTask(player, number);
    reply.OpenSt = kTrainsAndCrystalsOpen + (kTokens.period.isOpen() ? kTokensOpen : 0);
    reply.TrainSt = stamps(mine.TrainSteps);
    for (const int64_t trips : tripsOf(world, own, number))
        reply.AttList.push_back({(*StaticMgr::GetAllianceTasklineVec())[reply.AttList.size()], trips});
    for (const Activity& activity : {kTokens, kCrystals}) {
        reply.AtbList.push_back({activity.bagType, scoreOf(world, own, activity, number)});
        reply.AtpbList.push_back({activity.bagType, stamps(mine.*activity.given)});
    }
    return 0;
}

int showRanking(Player& player, Alliance& own, const CGAllianceTaskTopListReq& request,
                CGAllianceTaskTopListRes& reply) {
    const std::vector<Standing> all = ranking(player.world(), calendar::allianceTask.number());
    reply.MyRank = rankOf(all, &Standing::id, own.ID);
    reply.Allnum = static_cast<int>(all.size());
    for (const int rank : Page(all.size(), request.Page + 1, kRanksOfPage).ranks()) {
        const Standing& row = all[static_cast<size_t>(rank - 1)];
        const Alliance& alliance = *findAlliance(player.world(), row.id);
        reply.List.push_back({rank, row.id, alliance.Name, alliance.LeaderID, row.contribution});
    }
    return 0;
}

// --- The two shops

int purchasesLeft(Player& player) {
    const PlayerAllianceTask& mine = enterTask(player, calendar::allianceTask.number());
    return static_cast<int>(
               std::ranges::count_if(kStepsWithTrain, [&](int step) { return step <= mine.TrainSteps; })) -
           mine.Bought;
}

int showShop(Player& player, Alliance&, const CGAllianceTaskTrainShopNumReq&,
             CGAllianceTaskTrainShopNumRes& reply) {
    reply.Num = purchasesLeft(player);
    return 0;
}

int buy(Player& player, Alliance&, const CGAllianceTaskTrainShopBuyReq& request,
        CGAllianceTaskTrainShopBuyRes& reply) {
    const auto* goods = StaticMgr::GetAllianceTaskGoods(request.GoodsID);
    if (!goods) return Error::not_for_sale;
    if (purchasesLeft(player) < 1) return Error::limit;
    ++player.my<PlayerAllianceTask>().Bought;
    reply.Num = purchasesLeft(player);
    player.award(goods->award, AWARD_SOURCE_AllianceTask);
    return 0;
}

int showRankShop(Player& player, Alliance&, const CGAllianceTaskTrainShopTlsNumReq&,
                 CGAllianceTaskTrainShopTlsNumRes& reply) {
    reply.Num = player.peek<PlayerTaskRank>().Left;
    reply.Rank = player.peek<PlayerTaskRank>().Rank;
    return 0;
}

int buyForRank(Player& player, Alliance&, const CGAllianceTaskTrainTlsShopBuyReq& request,
               CGAllianceTaskTrainTlsShopBuyRes& reply) {
    const auto* goods = StaticMgr::GetAllianceTaskTlsGoods(request.GoodsID);
    PlayerTaskRank& mine = player.my<PlayerTaskRank>();
    if (!goods) return Error::not_for_sale;
    if (mine.Left < 1) return Error::limit;
    if (mine.Rank > goods->worstRank) return Error::conditions;
    reply.Num = --mine.Left;
    player.award(goods->award, AWARD_SOURCE_AllianceTask);
    return 0;
}
}  // namespace

void addAllianceTaskRules(Rules& rules) {
    rules.onArrival(countTrip);
    rules.onEnd(calendar::allianceTask, endTask);

    using enum Role;
    onAlliance<CGAllianceTaskInfoReq>(rules, Member, showTask);
    onAlliance<CGAllianceTaskTopListReq>(rules, Member, showRanking);
    onAlliance<CGAllianceTaskTrainShopNumReq>(rules, Member, showShop);
    onAlliance<CGAllianceTaskTrainShopBuyReq>(rules, Member, buy);
    onAlliance<CGAllianceTaskTrainShopTlsNumReq>(rules, Member, showRankShop);
    onAlliance<CGAllianceTaskTrainTlsShopBuyReq>(rules, Member, buyForRank);
}
