// The weekly rankings with their awards, and the garages that one visits from there.
#include <map>

#include "server/Ranking.h"
#include "server/Residents.h"
#include "server/World.h"

namespace {
// Also the points for a first place in byPoints.
constexpr size_t kRanks = 100;
constexpr int kPerPage = 5;

// Award groups, with the rank added
constexpr int kIncomeAwards = 620, kIncomeWinners = 10;
// The rank is added to awards, counted from 1: a base of 680 with 25 winners uses the groups 681
// to 705.
struct ScoreBoard {
    int lowestLevel, awards, winners;
};
// From the highest level down, because endWeek lets each board take its players out before the
// next. The last one, from level 0, gets whoever remains.
constexpr ScoreBoard kScoreBoards[] = {{50, 680, 25}, {25, 655, 20}, {0, 630, 15}};

// The figure is an amount in ranking and a sum of points in byPoints.
struct Entry {
    Player* player;
    BigNum figure;
};
using Figure = BigNum (*)(Player&, Days week);

BigNum income(Player& player, Days week) { return tally(player, week).Income; }
BigNum bestRun(Player& player, Days week) { return tally(player, week).BestDeparture; }
// Cash has no history: whatever week is asked for, this is the gold of the moment.
BigNum cash(Player& player, Days) { return player.peek<PlayerProfile>().Info.Gold; }

Days thisWeek() { return calendar::week.days(calendar::week.number()); }

std::vector<Entry> ranking(World& world, Figure figure, Days week) {
    std::vector<Entry> all;
    // Who has nothing to show isn't ranked at all, so a list may be shorter than kRanks.
    for (Player* player : world.players())
        if (BigNum amount = figure(*player, week); amount > 0) all.push_back({player, std::move(amount)});
    all = ranked(std::move(all), &Entry::figure);
    all.resize(std::min(all.size(), kRanks));
    return all;
}

void pushOwnRanks(Player& player) {
    const Days week = thisWeek();
    const auto rank = [&](Figure figure) {
        const int found = rankOf(ranking(player.world(), figure, week), &Entry::player, &player);
        // rankOf gives 0 for a player who isn't in the list, and the client gets NetInvalidID
        // instead. The player's own figures are sent either way.
        return found ? found : NetInvalidID;
    };
    player.push(CGTopListSelfNotice{.CashRank = rank(cash),
                                    .IncomeRank = rank(income),
                                    .IncomeSingleDepartRank = rank(bestRun),
                                    .Income = income(player, week),
                                    .IncomeSingleDepart = bestRun(player, week),
                                    .Cash = cash(player, week),
                                    .IncomeTotal = tallyOfAllTime(player).Income});
}

/// These pages count from 0, and the client always has twenty: those beyond the last rank are empty.
template <class Req, class Row>
void answer(Rules& rules, Figure figure, std::vector<Row> Req::Reply::* rows, BigNum Row::* shown) {
    // The two member pointers say which list of the reply to fill and which field of a row holds
    // the figure, so one handler serves all three rankings.
    rules.on<Req>([=](Player& player, const Req& request, typename Req::Reply& reply) {
        const std::vector<Entry> all = ranking(player.world(), figure, thisWeek());
        reply.AllNumber = static_cast<int>(all.size());
        const Page page(all.size(), request.Page + 1, kPerPage);
        // Page may settle on a lower page than the one asked for, hence the comparison. If 12
        // entries end at page 3, a request for 3 means page 4, and 3 > 3 fails: no rows.
        for (const int rank : page.number > request.Page ? page.ranks() : std::vector<int>{}) {
            Row& row = (reply.*rows).emplace_back();
            row.WeekRank = rank;
            row.PlayerID = all[rank - 1].player->id;
            row.*shown = all[rank - 1].figure;
        }
        pushOwnRanks(player);
    });
}

/// A place is worth the more points the higher it is. Who did next to nothing in the week gets none.
std::vector<Entry> byPoints(World& world, Days week) {
    std::map<int, size_t> points;
    for (const Figure figure : {income, cash, bestRun}) {
        size_t worth = kRanks;
        // The first place brings 100 points, the second 99. Someone first by income, third by cash
        // and missing from the best runs has 100 + 98 = 198.
        for (const Entry& entry : ranking(world, figure, week)) points[entry.player->id] += worth--;
    }
    std::vector<Entry> all;
    // Sorted out only after the points are given, so those who drop out here have still taken
    // their places from the others.
    for (const auto& [id, sum] : points)
        if (hasWorked(*world.player(id), income(*world.player(id), week)))
            all.push_back({world.player(id), sum});
    return ranked(std::move(all), &Entry::figure);
}

void endWeek(World& world, int number) {
    // The number is that of the week that ended, so thisWeek would be the wrong one here.
    const Days week = calendar::week.days(number);
    // A week in which only residents earned anything brings no awards.
    if (std::ranges::none_of(world.players(), [&](Player* player) {
            return !player->isResident() && income(*player, week) > 0;
        }))
        return;

    // Everything is ranked before the first award changes somebody's cash or level.
    std::vector<std::pair<Player*, int>> awards;
    // Only notes who gets which group; the awards are given at the very end.
    const auto reward = [&](const std::vector<Entry>& entries, int groups, int winners) {
        for (const int rank : Page(entries.size(), 1, winners).ranks())
            awards.emplace_back(entries[rank - 1].player, groups + rank);
    };
    reward(ranking(world, income, week), kIncomeAwards, kIncomeWinners);
    std::vector<Entry> left = byPoints(world, week);
    for (const ScoreBoard& board : kScoreBoards) {
        // The partition is stable, so both halves stay sorted by points. What it returns is the
        // second half, and its beginning is the end of those who belong to this board.
        const auto lower = std::ranges::stable_partition(
            left, [&](const Entry& entry) { return entry.player->level() >= board.lowestLevel; });
        reward({left.begin(), lower.begin()}, board.awards, board.winners);
        // All players of the board's level go, not just the winners, so nobody who missed out here
        // can win on a lower board.
        left.erase(left.begin(), lower.begin());
    }
    // Residents keep their ranks but get nothing, and nobody moves up into their places.
    for (const auto& [player, group] : awards)
        if (!player->isResident()) player->award(group, AWARD_SOURCE_TOPLIST);
}

// --- Garages

/// A resident has what the best train of each type would have earned.
std::vector<CGPlayerAchieveListElement> achievements(Player& owner) {
    constexpr int kSteps = 6;
    std::map<int, int> levels;
    for (const auto& one : owner.peek<PlayerAchievements>().List) levels[one.TrainTypeId] = one.Lv;
    if (owner.isResident()) {
        for (const auto& train : owner.peek<PlayerTrains>().List) {
            int& level = levels[train.ItmeTrain.TrainTypeID];
            // The level can only rise: at level 4 a train with 2 and 3 makes it 5, and a later one
            // with 2 in all leaves it there. std::clamp requires that the level isn't above kSteps
            // beforehand.
            level = std::clamp(train.ItmeTrain.GroupNum + train.ItmeTrain.CarriageNum, level, kSteps);
        }
    }
    // Types still at level 0 are left out.
    std::vector<CGPlayerAchieveListElement> reached;
    for (const auto& [type, level] : levels)
        if (level > 0) reached.push_back({type, level});
    return reached;
}

void showGarage(Player& player, const CGPlayerTrainListReq& request, CGPlayerTrainListRes& reply) {
    reply.PlayerID = request.PlayerID;
    Player* owner = player.other(request.PlayerID);
    reply.Res = owner ? 0 : Error::no_player;
    if (!owner) return;
    reply.PlayerStationNum = static_cast<int>(owner->peek<PlayerStations>().Stations.StationList.size());
    reply.AchieveList = achievements(*owner);
    for (const auto& item : owner->peek<PlayerTrains>().List) {
        // Carriages and group share one number, with the group as its last digit and so held to 9:
        // 4 carriages and a group of 12 give 49.
        const CGItemListElementTrain& train = item.ItmeTrain;
        if (train.InService != TRAIN_NOT_IN_SERVICE)
            reply.PlayerTrainList.push_back(
                {train.TrainTypeID, train.CarriageNum * 10 + std::min(train.GroupNum, 9), train.JinHuaLv});
    }
}

/// Of a level at which one is shown one's own place, and with a good day behind.
void beginRanked(Player& player) {
    constexpr int kLevel = 50, kStations = 24, kTrains = 12;
    buildRailway(player, kLevel, kStations, kTrains);
    // Ranked only after the railway is built, since that may change the player's own figures.
    const std::vector<Entry> all = ranking(player.world(), income, thisWeek());
    // The income is the mean of the second and third, so 500 and 300 give 400, a figure between
    // the two. The check makes sure that both exist.
    if (all.size() > kPerPage)
        count(player,
              {.Income = (all[1].figure + all[2].figure).toI64() / 2, .BestDeparture = all.back().figure});
}
}  // namespace

void addRankingsRules(Rules& rules) {
    answer<CGWeeklyIncomeToplistReq>(rules, income, &CGWeeklyIncomeToplistRes::WeeklyIncomeToplist,
                                     &CGWeeklyIncomeToplistElement::WeekIncome);
    answer<CGWeeklyCashToplistReq>(rules, cash, &CGWeeklyCashToplistRes::WeeklyCashToplist,
                                   &CGWeeklyCashToplistElement::Gold);
    answer<CGWeeklyIncomePerDepartToplistReq>(
        rules, bestRun, &CGWeeklyIncomePerDepartToplistRes::WeeklyIncomePerDepartToplist,
        &CGWeeklyIncomePerDepartToplistElement::MaxIncomePerDepart);
    rules.onEnter(pushOwnRanks);
    rules.onEnd(calendar::week, endWeek);
    rules.on<CGPlayerTrainListReq>(showGarage);
    rules.onBeginning("ranked", beginRanked);
}
