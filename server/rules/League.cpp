// The two leagues of a week. Alliances qualify on Monday, meet another one on each of five days, and the best
// two meet again on Sunday. Meanwhile every member has a match a day, for the points of the league's shop.
#include "server/records/League.h"

#include <algorithm>

#include "server/Alliances.h"
#include "server/Gifts.h"
#include "server/Overload.h"
#include "server/Promises.h"
#include "server/Ranking.h"
#include "staticdata/StaticMgr.h"

namespace {
// Runs two weekly contests from the same calendar hooks. Monday's settlement picks the entrants,
// the start of a later day appends matches for alliances and for players, and the end of that day
// writes the scores and pays for them. Until then a match has no scores in the record, so the
// reports work out today's from live income. AllianceLeagueWeek and SingleLeagueWeek hold the
// state of the week; its end turns the alliance table into gift lists and empties both. Members
// then take the gifts during the following week and spend their match points in the shop.
constexpr int kQualifying = 0, kFinal = 6;  // days of the week
constexpr size_t kMostEntrants = 16;
constexpr int kMostFighters = 3;
// Counted in milliseconds from the start of the day: from 23:00 on nobody can be sent, and the
// line-up stands for the last hour.
constexpr double kSendingEnds = 23 * kHourMs;
// The same number serves two answers without a clash, because sendMember returns the second and
// never the first.
constexpr int kNotTakingPart = 2, kCannotFight = 2;
constexpr int kMatchWon = 720;                          // award group
constexpr int kLevelsApart = 8, kPreparedPoints = 500;  // of opponents, roughly; of a prepared start

// The order matters: settlePlayers uses the first three as an index into promised::kLeaguePoints.
// Running is for the client's lists, and View::result never returns it.
enum Result { Lost, Drawn, Won, Running };

// Goes by today. Settlement looks back at a day that has ended, so it takes the round from that
// day instead.
int currentRound() { return calendar::week.dayOf(); }

/// A match as one of its two sides sees it.
struct View {
    // An opponent of 0 stands for a free round.
    int round, opponent;
    BigNum own, theirs;

    // A free round is won even with no income at all, which is why the opponent is tested before
    // the scores.
    Result result() const { return !opponent || own > theirs ? Won : own == theirs ? Drawn : Lost; }
};

/// The last first. Today's has no scores yet.
std::vector<View> matchesOf(const std::vector<LeagueMatch>& all, int id) {
    std::vector<View> views;
    // Matches are appended day by day, so walking backwards puts the newest in front. playsToday
    // and endLeague look at the front alone and depend on that.
    for (auto match = all.rbegin(); match != all.rend(); ++match) {
        if (match->Left == id)
            views.push_back({match->Round, match->Right, match->LeftScore, match->RightScore});
        if (match->Right == id)
            views.push_back({match->Round, match->Left, match->RightScore, match->LeftScore});
    }
    return views;
}

// Counts settled rounds when beforeRound is today's: the running match has no scores yet, and a
// free round of today would otherwise count as won already. A draw counts for neither side.
int wins(const std::vector<LeagueMatch>& all, int id, int beforeRound) {
    return static_cast<int>(std::ranges::count_if(all, [&](const LeagueMatch& match) {
        if (match.Round >= beforeRound) return false;
        // A free round is recognised on the left side alone, so whoever has one must stand there.
        // pairNeighbours and leaveMatches both see to it.
        if (match.Left == id) return !match.Right || match.LeftScore > match.RightScore;
        return match.Right == id && match.RightScore > match.LeftScore;
    }));
}

// Expects the ids in order of strength. Five of them give 1-2, 3-4 and 5 against 0, so with an odd
// number the last has the free round; an empty list adds nothing.
void pairNeighbours(std::vector<LeagueMatch>& all, const std::vector<int>& ids) {
    for (size_t i = 0; i < ids.size(); i += 2)
        all.push_back(
            {.Round = currentRound(), .Left = ids[i], .Right = i + 1 < ids.size() ? ids[i + 1] : 0});
}

// --- Alliances

int places(const Alliance* alliance, int round) {
    // A free round or a dissolved alliance comes as null and has no places.
    const int members = alliance ? static_cast<int>(alliance->Members.size()) : 0;
    // On the first and the last day everybody counts. On the days between, an alliance of two has
    // two places and one of forty has three.
    return round == kQualifying || round == kFinal ? members : std::min(members, kMostFighters);
}

// Both ids must match, so somebody sent by one alliance doesn't fight for another that he joins on
// the same day.
bool isSent(World& world, const Alliance& alliance, int playerId) {
    return std::ranges::any_of(world.peek<AllianceLeagueWeek>().Sent, [&](const LeagueFighter& one) {
        return one.PlayerID == playerId && one.AllianceID == alliance.ID;
    });
}

/// Whose income counts. Where residents decide alone, they send the real players and then their best.
std::vector<AllianceMember> fighters(World& world, const Alliance& alliance, int round) {
    // A copy, since it is cut down below while the alliance keeps its members.
    std::vector<AllianceMember> members = alliance.Members;
    if (round == kQualifying || round == kFinal) return members;
    Player* manager = world.player(alliance.MgrID);
    // With a real player as manager nobody is chosen automatically: until he sends someone, the
    // list is empty and the alliance scores nothing.
    if (!isLedByResident(world, alliance) || (manager && !manager->isResident())) {
        std::erase_if(members,
                      [&](const AllianceMember& one) { return !isSent(world, alliance, one.PlayerID); });
        return members;
    }
    // Real players rank before residents, and levels decide within each group. Residents of 50 and
    // 40 with real players of 35 and 20 give 35, 20 and the resident of 50.
    members = ranked(std::move(members), [&](const AllianceMember& one) {
        Player& member = *world.player(one.PlayerID);
        return std::pair(!member.isResident(), member.level());
    });
    // Can only shorten the list, as places never exceeds the number of members.
    members.resize(static_cast<size_t>(places(&alliance, round)));
    return members;
}

/// Overload counts from the first whole day as a member.
BigNum scoreOf(World& world, const AllianceMember& member, int day) {
    // Whoever joined on the day itself brings what he earned since joining, not what he earned
    // before.
    return member.SinceDay < day ? incomeFor(Contest::League, *world.player(member.PlayerID), day)
                                 : sinceJoining(world, member, {day, day}).Income;
}

// Zero for id 0 and for a dissolved alliance, which lets free rounds go through the same code. Ask
// for a middle round before its settlement ends: afterwards Sent is empty, and an alliance that
// picks its own fighters would score nothing.
BigNum scoreOf(World& world, int allianceId, int day) {
    BigNum sum;
    if (const Alliance* alliance = findAlliance(world, allianceId))
        for (const AllianceMember& one : fighters(world, *alliance, calendar::week.dayOf(day)))
            sum += scoreOf(world, one, day);
    return sum;
}

/// All alliances, by what brings them into the league.
std::vector<int> qualifiers(World& world, int day) {
    std::vector<Standing> rows;
    // Alliances without income are listed too, because Monday's table shows them; settleAlliances
    // leaves them out of the league.
    for (const Alliance* alliance : alliances(world))
        rows.push_back({alliance->ID, scoreOf(world, alliance->ID, day)});
    std::vector<int> ids;
    for (const Standing& row : ranked(std::move(rows), &Standing::contribution)) ids.push_back(row.id);
    return ids;
}

/// By wins; of equal ones, who qualified better.
std::vector<int> table(World& world, int beforeRound) {
    const auto& league = world.peek<AllianceLeagueWeek>();
    std::vector<std::pair<int, int>> rows;
    // Entrants stay in the order in which they qualified, and ties fall back on it, so don't
    // reorder that list. Dissolved alliances drop out here, which lets callers look up the ids
    // without a check.
    for (const LeagueEntrant& one : league.Entrants)
        if (findAlliance(world, one.ID)) rows.emplace_back(one.ID, wins(league.Matches, one.ID, beforeRound));
    std::vector<int> ids;
    for (const auto& row : ranked(std::move(rows), &std::pair<int, int>::second)) ids.push_back(row.first);
    return ids;
}

// A free round counts as playing. On Monday there are no matches yet, and on Sunday the newest
// match of those outside the final is from Saturday, so both give false.
bool playsToday(World& world, int allianceId) {
    const auto matches = matchesOf(world.peek<AllianceLeagueWeek>().Matches, allianceId);
    return !matches.empty() && matches.front().round == currentRound();
}

// Replaces whatever the alliance had left from an earlier week, gifts and entitlements alike.
void stockGifts(World& world, int allianceId, int number, int week) {
    const auto& goods = StaticMgr::GetOvosingleShopKv()->m_vec;
    LeagueGifts& gifts = world.record<LeagueGifts>(allianceId) = {.Week = week};
    for (int i = 1; i <= number && !goods.empty(); ++i) {
        // Scales the luck to an index: 0.3 with 8 goods is 2.4, cut to 2. A luck below 1 keeps it
        // inside the list. Nothing excludes goods drawn before, so the same can come twice.
        const auto pick =
            static_cast<size_t>(world.luck(allianceId, week, i) * static_cast<double>(goods.size()));
        gifts.List.push_back({.Idx = static_cast<double>(i), .GoodsId = goods[pick]->id});
    }
    // Everybody who is a member now may take one gift. Those who join later are not on the list.
    for (const AllianceMember& member : world.peek<Alliance>(allianceId).Members)
        gifts.Entitled.push_back({member.PlayerID});
}

// Works on the day that has just ended. Scores and awards both need the list of those sent, so
// that is cleared last.
void settleAlliances(World& world, int day) {
    AllianceLeagueWeek& league = world.record<AllianceLeagueWeek>();
    const int round = calendar::week.dayOf(day);
    // The qualifiers come best first, so the first 16 with any income get in, and their order is
    // kept for breaking ties.
    if (round == kQualifying)
        for (const int id : qualifiers(world, day))
            if (league.Entrants.size() < kMostEntrants && scoreOf(world, id, day) > 0)
                league.Entrants.push_back({id});
    // On Monday there is no match of the round, and the loop changes nothing.
    for (LeagueMatch& match : league.Matches) {
        if (match.Round != round) continue;
        match.LeftScore = scoreOf(world, match.Left, day);
        match.RightScore = scoreOf(world, match.Right, day);
        // A draw has no winner to award. This also covers a free round in which the alliance
        // earned nothing, although the table still counts that as won.
        if (match.LeftScore == match.RightScore) continue;
        // A side whose alliance is gone scores zero, so the one with the higher score still
        // exists.
        const Alliance& winner =
            *findAlliance(world, match.LeftScore > match.RightScore ? match.Left : match.Right);
        // Just the winner's fighters are paid, and of those the real players who did something
        // themselves that day.
        for (const AllianceMember& one : fighters(world, winner, round))
            if (Player& fighter = *world.player(one.PlayerID);
                !fighter.isResident() && hasWorked(fighter, scoreOf(world, one, day)))
                fighter.award(kMatchWon, AWARD_SOURCE_AllianceOvo);
    }
    // Each day starts without anyone sent; yesterday's fighters would otherwise take up today's
    // places.
    league.Sent.clear();
}

// Needs Sunday's scores, so the settlement of the day has to come first.
void endLeague(World& world, int week) {
    // Counts the wins before the final, which gives the same order that paired the finalists.
    std::vector<int> order = table(world, kFinal);
    if (order.size() > 1) {
        const auto second = matchesOf(world.peek<AllianceLeagueWeek>().Matches, order[1]);
        // The final can only swap the first two places, and a draw leaves them. Checking the round
        // matters when a finalist dissolved on Sunday: the alliance that moved up to second last
        // played on Saturday, and its win then must not lift it.
        if (!second.empty() && second.front().round == kFinal && second.front().result() == Won)
            std::swap(order[0], order[1]);
    }
    for (size_t place = 0; place < order.size(); ++place) {
        const int id = order[place];
        // Places beyond the promised list still get one gift.
        stockGifts(world, id, place < std::size(promised::kLeagueGifts) ? promised::kLeagueGifts[place] : 1,
                   week);
        // stockGifts entitles all members; here those go who did not earn it in the week that
        // ended.
        std::erase_if(world.record<LeagueGifts>(id).Entitled, [&](const LeagueEntrant& member) {
            return !hasEarned(world, world.peek<Alliance>(id), member.ID, calendar::week.days(week));
        });
    }
    // Both leagues begin the new week empty. The order has been read by now, and the gifts lie in
    // records of their own.
    world.record<AllianceLeagueWeek>() = {};
    world.record<SingleLeagueWeek>() = {};
}

// Uses results up to yesterday, so it runs once a day, before anything of today is settled. A
// second call would append the matches again.
void pairAlliances(World& world, int day) {
    const auto& matches = world.peek<AllianceLeagueWeek>().Matches;
    std::vector<int> order = table(world, currentRound());
    // With a single alliance left, the final becomes a free round.
    if (currentRound() == kFinal) order.resize(std::min<size_t>(order.size(), 2));
    else
        order = ranked(std::move(order),
                       [&](int id) { return wins(matches, id, currentRound()) + world.luck(id, day); });
    pairNeighbours(world.record<AllianceLeagueWeek>().Matches, order);
}

int showLeague(Player& player, Alliance& own, const CGAllianceOvoInfoReq&, CGAllianceOvoInfoRes& reply) {
    constexpr int kWeekDigit = 1000, kRoundDigit = 100;
    World& world = player.world();
    const int round = currentRound();
    reply.StartTm = calendar::week.start(0);
    // Week 12 in round 3 becomes 12300.
    reply.Round = calendar::week.number() * kWeekDigit + round * kRoundDigit;
    reply.Score = scoreOf(world, own.ID, today());
    // On Monday this is the running qualification with all alliances, afterwards the table as it
    // stood this morning.
    for (const int id : round == kQualifying ? qualifiers(world, today()) : table(world, round)) {
        const Alliance& alliance = *findAlliance(world, id);
        // On Sunday those outside the final are still listed, with a score of zero.
        const bool scores = round == kQualifying || playsToday(world, id);
        reply.List.push_back({.Rank = static_cast<int>(reply.List.size()) + 1,
                              .Alliedid = id,
                              .Leader = alliance.LeaderID,
                              .Raname = alliance.Name,
                              .Win = wins(world.peek<AllianceLeagueWeek>().Matches, id, round),
                              .Score = scores ? scoreOf(world, id, today()) : BigNum{}});
    }
    return 0;
}

int listMembers(Player& player, Alliance& own, const CGAllianceOvoMemberReq&, CGAllianceOvoMemberRes& reply) {
    World& world = player.world();
    if (!playsToday(world, own.ID)) return kNotTakingPart;
    // Where residents choose, this holds their automatic choice, so the client sees those members
    // as sent although the record has no entry for them.
    const auto sent = fighters(world, own, currentRound());
    // Each member shows his own income, whether or not it counts for the match.
    for (const AllianceMember& one : own.Members)
        reply.List.push_back(
            {.Playerid = one.PlayerID,
             .Score = scoreOf(world, one, today()),
             .IsSend = std::ranges::count(sent, one.PlayerID, &AllianceMember::PlayerID) > 0});
    reply.List = ranked(std::move(reply.List), &CGAllianceOvoMemberListElement::Score);
    return 0;
}

// There is no taking back: an entry stays until the day is settled or the member leaves.
int sendMember(Player& player, Alliance& own, const CGAllianceOvoSendReq& request) {
    World& world = player.world();
    // In the final all members fight, so there is nobody to choose.
    if (!playsToday(world, own.ID) || currentRound() == kFinal || now() - startOfDay(today()) >= kSendingEnds)
        return Error::not_now;
    // The role check keeps out ids from other alliances.
    if (roleIn(own, request.SendMemberId) == Role::None || isSent(world, own, request.SendMemberId))
        return kCannotFight;
    // Counts those who are still members, so a place becomes free again when a sent member leaves.
    if (std::ssize(fighters(world, own, currentRound())) >= kMostFighters) return Error::fighters_complete;
    auto& sent = world.record<AllianceLeagueWeek>().Sent;
    // Whose member left must not find one too many when he comes back.
    std::erase_if(sent, [&](const LeagueFighter& one) {
        return one.AllianceID == own.ID && roleIn(own, one.PlayerID) == Role::None;
    });
    sent.push_back({request.SendMemberId, own.ID});
    return 0;
}

int reportAlliance(Player& player, Alliance& own, const CGAllianceOvoMyReq&, CGAllianceOvoMyRes& reply) {
    World& world = player.world();
    for (const View& match : matchesOf(world.peek<AllianceLeagueWeek>().Matches, own.ID)) {
        // The newest match may be from an earlier day, for example on Sunday outside the final, so
        // each one is compared with today.
        const bool running = match.round == currentRound();
        const Alliance* other = findAlliance(world, match.opponent);
        const auto sent = [&](const Alliance* side) {
            // For past rounds this is 0, because the list of those sent is emptied with each
            // settlement.
            return running && side ? static_cast<int>(fighters(world, *side, match.round).size()) : 0;
        };
        // A free round or a dissolved opponent gives an empty name and no places instead of an
        // error.
        reply.List.push_back({.Round = match.round,
                              .ScoreMy = running ? scoreOf(world, own.ID, today()) : match.own,
                              .CanSendNum = places(&own, match.round),
                              .CurRoundNum = sent(&own),
                              .Result = running ? Running : match.result(),
                              .Oppid = match.opponent,
                              .RanameOpp = orEmpty(other).Name,
                              .LeaderOpp = orEmpty(other).LeaderID,
                              .ScoreOpp = running ? scoreOf(world, match.opponent, today()) : match.theirs,
                              .CanSendNumOpp = places(other, match.round),
                              .CurRoundNumOpp = sent(other)});
    }
    return reply.List.empty() ? kNotTakingPart : 0;
}

// --- Players

BigNum incomeOf(World& world, int playerId, int day) {
    // The empty side of a free round has no player and counts as zero.
    Player* player = world.player(playerId);
    return player ? incomeFor(Contest::League, *player, day) : BigNum{};
}

// Takes in residents and real players of all alliances. Somebody who joins during the day has no
// match before tomorrow.
void pairPlayers(World& world, int day) {
    std::vector<std::pair<int, double>> strengths;
    // Luck blurs the levels so that neighbours change from day to day: level 20 with 0.9 makes
    // 27.2 and comes before level 26 with 0.1, which makes 26.8.
    for (const Alliance* alliance : alliances(world))
        for (Player* member : membersOf(world, *alliance))
            strengths.emplace_back(member->id,
                                   member->level() + kLevelsApart * world.luck(member->id, day, kFinal));
    std::vector<int> order;
    for (const auto& one : ranked(std::move(strengths), &std::pair<int, double>::second))
        order.push_back(one.first);
    pairNeighbours(world.record<SingleLeagueWeek>().Matches, order);
}

void settlePlayers(World& world, int day) {
    const auto pay = [&](int playerId, const View& match) {
        Player* player = world.player(playerId);
        // Losing can bring points too, but not without work of one's own. The empty side of a free
        // round ends here as well, since it has no player.
        if (player && !player->isResident() && hasWorked(*player, match.own))
            player->my<PlayerLeague>().Score += promised::kLeaguePoints[match.result()];
    };
    for (LeagueMatch& match : world.record<SingleLeagueWeek>().Matches) {
        if (match.Round != calendar::week.dayOf(day)) continue;
        // Both scores must be known before either side is paid, as each result compares them.
        match.LeftScore = incomeOf(world, match.Left, day);
        match.RightScore = incomeOf(world, match.Right, day);
        pay(match.Left, {match.Round, match.Right, match.LeftScore, match.RightScore});
        pay(match.Right, {match.Round, match.Left, match.RightScore, match.LeftScore});
    }
}

/// The other side of each match has a free round.
void leaveMatches(Player& player) {
    World& world = player.world();
    auto& matches = world.record<SingleLeagueWeek>().Matches;
    for (LeagueMatch& match : matches) {
        // Turns the match round so that the one who stays is on the left. If 7 leaves 7-9, it
        // becomes 9-7 and then 9-0; 7-0 becomes 0-7, then 0-0, and is removed below.
        if (match.Left == player.id)
            match = {match.Round, match.Right, match.Left, match.RightScore, match.LeftScore};
        // Settled matches change too, so an earlier defeat by this player now counts as won.
        if (match.Right == player.id) match.Right = 0;
    }
    std::erase_if(matches, [](const LeagueMatch& match) { return !match.Left; });
    const auto isPlayer = [&](const LeagueEntrant& one) { return one.ID == player.id; };
    for (const Alliance* alliance : alliances(world))
        std::erase_if(world.record<LeagueGifts>(alliance->ID).Entitled, isPlayer);
    std::erase_if(world.record<AllianceLeagueWeek>().Sent,
                  [&](const LeagueFighter& one) { return one.PlayerID == player.id; });
}

int reportPlayer(Player& player, Alliance&, const CGAllianceOvosingleInfoReq&,
                 CGAllianceOvosingleInfoRes& reply) {
    World& world = player.world();
    const auto& all = world.peek<SingleLeagueWeek>().Matches;
    for (const View& match : matchesOf(all, player.id)) {
        const bool running = match.round == currentRound();
        // Wins are those before the match in question, so each row shows how both sides stood when
        // they met.
        reply.List.push_back({.Round = match.round,
                              .ScoreMy = running ? incomeOf(world, player.id, today()) : match.own,
                              .WinMy = wins(all, player.id, match.round),
                              .Result = running ? Running : match.result(),
                              .Oppid = match.opponent,
                              .ScoreOpp = running ? incomeOf(world, match.opponent, today()) : match.theirs,
                              .WinOpp = wins(all, match.opponent, match.round)});
    }
    return reply.List.empty() ? kNotTakingPart : 0;
}

// --- The shop, and the gifts

PlayerLeague& account(Player& player) {
    PlayerLeague& mine = player.my<PlayerLeague>();
    // The first look in a new week clears the purchases and leaves the points. Read Bought through
    // here, or last week's limits would still apply.
    if (std::exchange(mine.Week, calendar::week.number()) != calendar::week.number()) mine.Bought.clear();
    return mine;
}

int showShop(Player& player, Alliance&, const CGOvosingleBuyNumReq&, CGOvosingleBuyNumRes& reply) {
    reply = {.Score = account(player).Score, .List = account(player).Bought};
    return 0;
}

// One piece for each request. Whatever can refuse comes before the points are taken.
int buy(Player& player, Alliance&, const CGOvosingleGiftBuyReq& request) {
    const auto* known = StaticMgr::GetOvosingleGoods(request.GoodsId);
    if (!known) return Error::not_for_sale;
    const StaticAllianceOvosingleShopBean& goods = *known;
    if (const int error = checkReceiver(player, request.ToPlayer)) return error;
    PlayerLeague& mine = account(player);
    // The limit is the buyer's for the week, whoever receives the goods.
    if (countIn(mine.Bought, &CGOvosingleBuyNumListElement::GoodsId, goods.id) >= goods.limit)
        return Error::sold_out;
    if (mine.Score < goods.price) return Error::score;
    mine.Score -= goods.price;
    ++timesBought(mine.Bought, goods.id);
    deliverGift(player, request.ToPlayer, GiftShop::SingleLeague, {goods.id, goods.award, goods.name},
                AWARD_SOURCE_AllianceOvosingle);
    return 0;
}

/// They wait for a week.
LeagueGifts& giftsOf(World& world, const Alliance& alliance) {
    LeagueGifts& gifts = world.record<LeagueGifts>(alliance.ID);
    // In week 12 the gifts of week 11 stay; those of week 10 are dropped. An alliance that was not
    // in the league gets an empty list in the same way.
    if (const int last = calendar::week.number() - 1; gifts.Week != last) gifts = {.Week = last};
    return gifts;
}

void showGifts(Player& player, const CGAllianceOvoGiftInfoReq&, CGAllianceOvoGiftInfoRes& reply) {
    const Alliance* own = allianceOf(player);
    if (!own) return;
    const LeagueGifts& gifts = giftsOf(player.world(), *own);
    // Each member can take one at most, so the number shown is 0 or 1.
    const bool entitled = std::ranges::count(gifts.Entitled, player.id, &LeagueEntrant::ID);
    reply = {.Biground = gifts.Week, .CanReceiveNum = entitled && !gifts.List.empty(), .List = gifts.List};
}

// The list is shared by the alliance: first come, first served.
int takeGift(Player& player, const CGAllianceOvoReceiveGiftReq& request) {
    const Alliance* own = allianceOf(player);
    if (!own) return Error::no_alliance;
    LeagueGifts& gifts = giftsOf(player.world(), *own);
    const auto gift = std::ranges::find(gifts.List, request.Idx, &CGAllianceOvoGiftElement::Idx);
    // Numbers begin at 1 each week, so without comparing the week an old list could fetch a
    // different gift. Checking before the entitlement is used up lets a member whose gift was
    // taken choose another.
    if (request.Biground != gifts.Week || gift == gifts.List.end()) return Error::gone;
    // Removing the entry is the check itself: nothing removed means not entitled, or served
    // already.
    if (!std::erase_if(gifts.Entitled, [&](const LeagueEntrant& one) { return one.ID == player.id; }))
        return Error::limit;
    // Read before the erase, which invalidates the iterator.
    const int award = orEmpty(StaticMgr::GetOvosingleGoods(gift->GoodsId)).award;
    gifts.List.erase(gift);
    player.award(award, AWARD_SOURCE_AllianceOvo);
    return 0;
}

void beginAsChampion(Player& player) {
    player.my<PlayerLeague>().Score += kPreparedPoints;
    // Stocked under last week's number, as giftsOf would empty a list of any other week at the
    // first look.
    if (const Alliance* own = allianceOf(player))
        stockGifts(player.world(), own->ID, promised::kLeagueGifts[0], calendar::week.number() - 1);
}
}  // namespace

void addLeagueRules(Rules& rules) {
    // Days are settled with the round of the day passed in, not with today's.
    rules.onEnd(calendar::day, [](World& world, int day) {
        settleAlliances(world, day);
        settlePlayers(world, day);
    });
    rules.onEnd(calendar::week, endLeague);
    rules.onStart(calendar::day, [](World& world, int day) {
        // Monday has no opponents in either league, since its incomes decide who qualifies.
        if (currentRound() == kQualifying) return;
        pairAlliances(world, day);
        pairPlayers(world, day);
    });
    rules.onFarewell(leaveMatches);
    rules.onBeginning("champion", beginAsChampion);
    // Also during the settlement: the list couldn't say that it has to wait.
    rules.on<CGAllianceOvoGiftInfoReq>(showGifts);
    rules.on<CGAllianceOvoReceiveGiftReq>(takeGift);

    using enum Role;
    onAlliance<CGAllianceOvoInfoReq>(rules, Member, showLeague);
    onAlliance<CGAllianceOvoMemberReq>(rules, Member, listMembers);
    onAlliance<CGAllianceOvoSendReq>(rules, Manager, sendMember);
    onAlliance<CGAllianceOvoMyReq>(rules, Member, reportAlliance);
    onAlliance<CGAllianceOvosingleInfoReq>(rules, Member, reportPlayer);
    onAlliance<CGOvosingleBuyNumReq>(rules, Member, showShop);
    onAlliance<CGOvosingleGiftBuyReq>(rules, Member, buy);
    addGiftLogs<CGOvosingleGiftGiveInfoReq, CGOvosingleGiftGetInfoReq>(rules, GiftShop::SingleLeague);
}
