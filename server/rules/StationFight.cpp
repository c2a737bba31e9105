// The week's fight for stations: an alliance signs up for some and gathers helpers, and whatever their
// members' trains earn there counts for the team. The best team's leader gets the station's awards to hand
// out.
#include "server/records/StationFight.h"

#include <algorithm>
#include <optional>

#include "server/Alliances.h"
#include "server/Journeys.h"
#include "server/Overload.h"
#include "server/Ranking.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr size_t kMostStations = 3, kMostHelpers = 4;
constexpr int kCardsOfPage = 6;
constexpr int kNoAwards = 1, kNotForThisPlayer = 2;
constexpr int kStationHeld = 721, kHelpGiven = 722;  // award groups
constexpr double kMostResidentShare = 0.1;           // of their income, at one station
constexpr double kAnswersAfter = 5 * kSecondMs, kAsksAfter = 20 * kSecondMs;

using Prize = StaticAllianceStationFightAwardBean;

const std::vector<Prize*>& prizes() { return StaticMgr::GetAllianceStationFightAwardKV()->m_vec; }

const Prize* prizeBy(const int Prize::* key, int value) {
    const auto found = std::ranges::find(prizes(), value, key);
    return found == prizes().end() ? nullptr : *found;
}

/// Without the alliances that were disbanded.
StationFight& fightOf(World& world) {
    StationFight& fight = world.record<StationFight>();
    std::erase_if(fight.Teams, [&](const FightTeam& team) { return !findAlliance(world, team.MainID); });
    for (FightTeam& team : fight.Teams)
        std::erase_if(team.Helpers,
                      [&](const FightHelper& one) { return !findAlliance(world, one.AllianceID); });
    return fight;
}

/// The one that the alliance leads or helps; null: it takes no part.
FightTeam* teamOf(World& world, int allianceId) {
    for (FightTeam& team : fightOf(world).Teams)
        if (team.MainID == allianceId ||
            std::ranges::count(team.Helpers, allianceId, &FightHelper::AllianceID))
            return &team;
    return nullptr;
}

bool fightsFor(const FightTeam& team, int station) {
    return std::ranges::count(team.Stations, station, &FightStation::StationID);
}

/// The main one first.
std::vector<const Alliance*> alliancesOf(World& world, const FightTeam& team) {
    std::vector<const Alliance*> all{findAlliance(world, team.MainID)};
    for (const FightHelper& helper : team.Helpers) all.push_back(findAlliance(world, helper.AllianceID));
    return all;
}

// --- Scores

auto pointsOf(auto& points, int playerId, int allianceId, int station) {
    return std::ranges::find_if(points, [=](const FightPoints& one) {
        return one.PlayerID == playerId && one.AllianceID == allianceId && one.StationID == station;
    });
}

/// Where a real player leads, residents follow: each earns at most what the best of the leader's own members
/// has earned there. Otherwise whoever founds an alliance would win without running a train.
std::optional<BigNum> mostOfResident(World& world, const FightTeam& team, int station) {
    const Alliance& main = *findAlliance(world, team.MainID);
    if (isLedByResident(world, main)) return {};
    const auto& points = world.peek<StationFight>().Points;
    BigNum best;
    for (const AllianceMember& member : main.Members)
        if (const auto own = pointsOf(points, member.PlayerID, main.ID, station); own != points.end())
            best = std::max(best, own->Score);
    return best;
}

/// Of each member of one of the team's alliances; none at a station that the team doesn't fight for.
std::vector<Standing> scores(World& world, const FightTeam& team, const Alliance& alliance, int station) {
    const auto signedUp = std::ranges::find(team.Stations, station, &FightStation::StationID);
    if (signedUp == team.Stations.end()) return {};
    const auto helper = std::ranges::find(team.Helpers, alliance.ID, &FightHelper::AllianceID);
    const int since = std::max(signedUp->SinceDay, helper == team.Helpers.end() ? 0 : helper->SinceDay);
    const int week = calendar::week.number(since);
    const auto& points = world.peek<StationFight>().Points;
    const auto most = mostOfResident(world, team, station);

    std::vector<Standing> all;
    for (const AllianceMember& member : alliance.Members) {
        BigNum score;
        if (world.player(member.PlayerID)->isResident()) {
            const double income =
                contribution(world, member, {since, calendar::week.days(week).last}).toDouble();
            score = static_cast<int64_t>(income * kMostResidentShare *
                                         world.luck(member.PlayerID, week, station));
            if (most) score = std::min(score, *most);
        } else if (const auto own = pointsOf(points, member.PlayerID, alliance.ID, station);
                   own != points.end()) {
            score = own->Score;
        }
        all.push_back({member.PlayerID, score});
    }
    return all;
}

BigNum scoreOf(World& world, const FightTeam& team, const Alliance& alliance, int station) {
    BigNum sum;
    for (const Standing& member : scores(world, team, alliance, station)) sum += member.contribution;
    return sum;
}

BigNum scoreOf(World& world, const FightTeam& team, int station) {
    BigNum sum;
    for (const Alliance* alliance : alliancesOf(world, team)) sum += scoreOf(world, team, *alliance, station);
    return sum;
}

struct Rival {
    const FightTeam* team;
    BigNum score;
};

std::vector<Rival> rivalsAt(World& world, int station) {
    std::vector<Rival> all;
    for (const FightTeam& team : fightOf(world).Teams)
        if (fightsFor(team, station)) all.push_back({&team, scoreOf(world, team, station)});
    return ranked(std::move(all), &Rival::score);
}

void scoreArrival(Player& player, const Trip& trip) {
    const Alliance* own = allianceOf(player);
    if (!own || !prizeBy(&Prize::station, trip.to) || trip.gold <= BigNum{}) return;
    const FightTeam* team = teamOf(player.world(), own->ID);
    if (!team || !fightsFor(*team, trip.to)) return;
    auto& points = player.world().record<StationFight>().Points;
    const auto known = pointsOf(points, player.id, own->ID, trip.to);
    const BigNum score = incomeFor(Contest::StationFight, player, trip);
    if (known == points.end()) points.push_back({player.id, own->ID, trip.to, score});
    else known->Score += score;
}

// --- Teams

int signUp(World& world, int allianceId, int station) {
    FightTeam* team = teamOf(world, allianceId);
    if (!team) team = &fightOf(world).Teams.emplace_back(FightTeam{.MainID = allianceId});
    if (team->MainID != allianceId) return Error::helps_another;
    if (fightsFor(*team, station)) return Error::joined;
    if (team->Stations.size() >= kMostStations) return Error::fight_stations;
    team->Stations.push_back({station, today()});
    return 0;
}

/// What trains have done until now, also those of who is away, doesn't count for what a team takes up next.
void settleTrips(World& world) {
    for (Player* player : world.players())
        if (!player->isResident()) settle(*player);
}

int sign(Player& player, Alliance& own, const CGAllianceMemberStationFightSignReq& request) {
    const Prize* prize = prizeBy(&Prize::id, request.Idx);
    if (!prize) return Error::bad_request;
    settleTrips(player.world());
    return signUp(player.world(), own.ID, prize->station);
}

/// Its points go with it.
void withdraw(World& world, int allianceId) {
    StationFight& fight = fightOf(world);
    std::erase_if(fight.Teams, [=](const FightTeam& team) { return team.MainID == allianceId; });
    for (FightTeam& team : fight.Teams)
        std::erase_if(team.Helpers, [=](const FightHelper& one) { return one.AllianceID == allianceId; });
    std::erase_if(fight.Points, [=](const FightPoints& one) { return one.AllianceID == allianceId; });
}

/// 0, or why the one can't take the other as a helper.
int checkHelp(World& world, int mainId, int guestId) {
    const FightTeam* team = teamOf(world, mainId);
    if (!team) return Error::fight_unsigned;
    if (team->MainID != mainId) return Error::helps_another;
    if (team->Helpers.size() >= kMostHelpers) return Error::fight_team_full;
    return teamOf(world, guestId) ? Error::fights_already : 0;
}

void showInvitation(Player& leader, const FightInvitation& invitation) {
    if (const Alliance* main = findAlliance(leader.world(), invitation.MainID))
        leader.ask(CGAllianceStationFightInviteNotice{.RaName = main->Name, .Inviter = invitation.InviterID});
}

int invite(Player& player, Alliance& own, const CGAllianceStationFightInviteReq& request) {
    Player* leader = player.other(request.BeInviteLeader);
    if (!leader) return Error::no_player;
    const Alliance* guest = allianceOf(*leader);
    if (!guest || guest->LeaderID != leader->id) return Error::not_a_leader;
    if (const int error = checkHelp(player.world(), own.ID, guest->ID)) return error;
    auto& open = fightOf(player.world()).Invitations;
    std::erase_if(
        open, [&](const FightInvitation& one) { return one.MainID == own.ID && one.GuestID == guest->ID; });
    showInvitation(*leader, open.emplace_back(FightInvitation{own.ID, player.id, guest->ID}));
    if (leader->isResident())
        leader->actLater(kAnswersAfter, CGAllianceStationFightAnswerReq{.Inviter = player.id, .IsAgree = 1});
    return 0;
}

int answer(Player& player, Alliance& own, const CGAllianceStationFightAnswerReq& request) {
    World& world = player.world();
    auto& open = fightOf(world).Invitations;
    const auto invitation = std::ranges::find_if(open, [&](const FightInvitation& one) {
        return one.InviterID == request.Inviter && one.GuestID == own.ID;
    });
    if (invitation == open.end()) return request.IsAgree ? Error::invite_old : 0;
    const int mainId = invitation->MainID;
    open.erase(invitation);
    if (!request.IsAgree) return 0;
    if (!teamOf(world, mainId)) return Error::invite_old;
    if (const int error = checkHelp(world, mainId, own.ID)) return error;
    settleTrips(world);
    teamOf(world, mainId)->Helpers.push_back({own.ID, today()});
    return 0;
}

int quit(Player& player, Alliance& own, const CGAllianceStationFightQuitHelpReq&) {
    const FightTeam* team = teamOf(player.world(), own.ID);
    if (!team || team->MainID == own.ID) return Error::not_in_team;
    withdraw(player.world(), own.ID);
    return 0;
}

void leaveFight(Player& player) {
    StationFight& fight = player.world().record<StationFight>();
    std::erase_if(fight.Points, [&](const FightPoints& one) { return one.PlayerID == player.id; });
    std::erase_if(fight.Invitations, [&](const FightInvitation& one) { return one.InviterID == player.id; });
}

int kick(Player& player, Alliance& own, const CGAllianceStationFightKickHelpReq& request) {
    const FightTeam* team = teamOf(player.world(), request.AlliedId);
    if (!team || team->MainID != own.ID || request.AlliedId == own.ID) return Error::not_in_team;
    withdraw(player.world(), request.AlliedId);
    return 0;
}

/// Of four of their alliances two sign up, one helps, and one waits to be asked. They fight for every
/// station.
void residentsSignUp(World& world, int week) {
    int turn = week, lastMain = 0;
    size_t next = 0;
    for (const Alliance* alliance : alliances(world)) {
        if (!isLedByResident(world, *alliance) || prizes().size() < 2) continue;
        const int part = turn++ % 4;
        if (part == 2 && lastMain) teamOf(world, lastMain)->Helpers.push_back({alliance->ID, today()});
        if (part >= 2) continue;
        lastMain = alliance->ID;
        for (int i = 0; i < 2; ++i) {
            const size_t place = static_cast<size_t>(week) + next++;
            signUp(world, lastMain, prizes()[place % prizes().size()]->station);
        }
    }
}

/// A leader who looks at the fight and stays out of it is asked once a day.
void residentAsksForHelp(Player& leader, const Alliance& own) {
    World& world = leader.world();
    if (own.LeaderID != leader.id || leader.peek<PlayerFight>().AskedDay == today()) return;
    for (const Alliance* main : alliances(world)) {
        if (!isLedByResident(world, *main) || checkHelp(world, main->ID, own.ID)) continue;
        leader.my<PlayerFight>().AskedDay = today();
        return world.player(main->LeaderID)
            ->actLater(kAsksAfter, CGAllianceStationFightInviteReq{.BeInviteLeader = leader.id});
    }
}

// --- What the dialogs show

int summary(Player& player, Alliance& own, const CGAllianceStationFightMyInfoReq&,
            CGAllianceStationFightMyInfoRes& reply) {
    World& world = player.world();
    reply.ChgEndTm = calendar::week.end(calendar::week.number());
    reply.AlliedId = own.ID;
    residentAsksForHelp(player, own);
    const FightTeam* team = teamOf(world, own.ID);
    // A client keeps its own scores until they are named again.
    for (const Prize* prize : prizes())
        reply.MyScoreList.push_back(
            {prize->station, team ? scoreOf(world, *team, own, prize->station) : BigNum{}});
    if (!team) return 0;
    if (team->MainID != own.ID) reply.MainAlliedId = team->MainID;
    for (const FightStation& one : team->Stations) {
        reply.MainStationList.push_back({one.StationID});
        reply.StationScoreList.push_back({one.StationID, scoreOf(world, *team, one.StationID)});
    }
    if (team->MainID == own.ID) reply.SignStationList = reply.MainStationList;
    return 0;
}

int showTeam(Player& player, Alliance& own, const CGAllianceStationFightGroupReq&,
             CGAllianceStationFightGroupRes& reply) {
    World& world = player.world();
    const FightTeam alone{.MainID = own.ID}, *found = teamOf(world, own.ID), &team = found ? *found : alone;
    reply.MainAlliedId = found ? team.MainID : 0;
    for (const FightStation& one : team.Stations) reply.MainStationList.push_back({one.StationID});
    for (const Alliance* alliance : alliancesOf(world, team)) {
        reply.AList.push_back({alliance->Name, alliance->ID, alliance->LeaderID});
        for (const FightStation& one : team.Stations)
            reply.AssList.push_back(
                {alliance->ID, one.StationID, scoreOf(world, team, *alliance, one.StationID)});
    }
    return 0;
}

/// Puts one page of the rows into the reply, with their ranks if they have a place for them.
template <class Reply, class Row>
int answerPage(Reply& reply, std::vector<Row> rows, int number) {
    rows = ranked(std::move(rows), &Row::Score);
    const Page page(rows.size(), number, kCardsOfPage);
    reply.Page = page.number;
    reply.PageAll = page.count;
    reply.List = page.cut(rows);
    if constexpr (requires { reply.List[0].Rank; })
        for (int rank = page.begin; Row & row : reply.List) row.Rank = ++rank;
    return 0;
}

int listMembers(Player& player, Alliance& own, const CGAllianceStationFightMemberInfoReq& request,
                CGAllianceStationFightMemberInfoRes& reply) {
    if (request.AlliedId != own.ID) return Error::not_yours;
    std::vector<CGAllianceStationFightMemberInfoElement> rows;
    if (const FightTeam* team = teamOf(player.world(), own.ID))
        for (const Standing& one : scores(player.world(), *team, own, request.StationId))
            rows.push_back({one.id, one.contribution});
    return answerPage(reply, std::move(rows), request.Page);
}

int rankTeams(Player& player, Alliance&, const CGAllianceStationFightMainTlsReq& request,
              CGAllianceStationFightMainTlsRes& reply) {
    std::vector<CGAllianceStationFightMainTlsElement> rows;
    for (const auto& [team, score] : rivalsAt(player.world(), request.StationID))
        for (const Alliance* one : alliancesOf(player.world(), *team)) {
            if (one->ID == team->MainID) rows.push_back({one->Name, one->ID, score, one->LeaderID});
            else reply.GroupList.push_back({team->MainID, one->Name, one->LeaderID});
        }
    return answerPage(reply, std::move(rows), request.Page);
}

int rankHelpers(Player& player, Alliance&, const CGAllianceStationFightHelpTlsReq& request,
                CGAllianceStationFightHelpTlsRes& reply) {
    World& world = player.world();
    std::vector<CGAllianceStationFightHelpTlsElement> rows;
    for (const Rival& rival : rivalsAt(world, request.StationID))
        for (const auto all = alliancesOf(world, *rival.team); const Alliance* one : all)
            if (one != all.front())
                rows.push_back({one->Name, all.front()->Name,
                                scoreOf(world, *rival.team, *one, request.StationID), one->LeaderID});
    return answerPage(reply, std::move(rows), request.Page);
}

int rankPlayers(Player& player, Alliance&, const CGAllianceStationFightAllPlayerReq& request,
                CGAllianceStationFightAllPlayerRes& reply) {
    World& world = player.world();
    std::vector<CGAllianceStationFightAllPlayerElement> rows;
    for (const Rival& rival : rivalsAt(world, request.StationID))
        for (const Alliance* alliance : alliancesOf(world, *rival.team))
            for (const Standing& one : scores(world, *rival.team, *alliance, request.StationID))
                if (one.contribution > BigNum{})
                    rows.push_back({.PlayerID = one.id, .RaName = alliance->Name, .Score = one.contribution});
    return answerPage(reply, std::move(rows), request.Page);
}

// --- Winners

void showWinners(Player& player) {
    const auto& all = player.world().peek<StationsWon>().List;
    CGAllianceStationFightWinLastNotice notice;
    for (const Prize* prize : prizes()) {  // a client keeps the holder of a station that isn't named
        const auto won = std::ranges::find(all, prize->station, &StationWon::StationID);
        const Alliance* holder = won == all.end() ? nullptr : findAlliance(player.world(), won->AllianceID);
        notice.List.push_back({prize->station, orEmpty(holder).LeaderID, orEmpty(holder).Name});
    }
    player.push(notice);
}

/// To the real players who have done their share there. A resident hands them the alliance's awards at once.
void reward(World& world, const FightTeam& team, const Prize& prize, StationWon& won) {
    for (const Alliance* alliance : alliancesOf(world, team))
        for (const Standing& one :
             ranked(scores(world, team, *alliance, prize.station), &Standing::contribution)) {
            Player& member = *world.player(one.id);
            if (member.isResident() || !hasWorked(member, one.contribution)) continue;
            const bool isMain = alliance->ID == team.MainID;
            member.award(isMain ? kStationHeld : kHelpGiven, AWARD_SOURCE_STATION_FIGHT);
            if (!isMain || !isLedByResident(world, *alliance) || won.Left < 1) continue;
            --won.Left;
            member.award(prize.award, AWARD_SOURCE_STATION_FIGHT);
        }
}

void endFight(World& world, int) {
    auto& won = world.record<StationsWon>().List;
    won.clear();
    for (const Prize* prize : prizes()) {
        const std::vector<Rival> rivals = rivalsAt(world, prize->station);
        if (rivals.empty() || rivals.front().score <= BigNum{}) continue;
        won.push_back({prize->station, rivals.front().team->MainID, prize->count});
        reward(world, *rivals.front().team, *prize, won.back());
    }
    world.record<StationFight>() = {};
    tellStationHolders(world);
}

int showAwards(Player& player, Alliance& own, const CGAllianceStationFightAwardReq&,
               CGAllianceStationFightAwardRes& reply) {
    reply.IsLeader = own.LeaderID == player.id;
    for (const StationWon& won : player.world().peek<StationsWon>().List)
        if (const Prize* prize = prizeBy(&Prize::station, won.StationID); prize && won.AllianceID == own.ID)
            reply.List.push_back({.Idx = prize->id, .AwardID = prize->award, .Num = won.Left});
    return reply.List.empty() ? kNoAwards : 0;
}

int handOut(Player& player, Alliance& own, const CGAllianceStationFightSendAwardReq& request) {
    const Prize* prize = prizeBy(&Prize::id, request.TypeID);
    if (!prize) return Error::bad_request;
    auto& all = player.world().record<StationsWon>().List;
    const auto won = std::ranges::find(all, prize->station, &StationWon::StationID);
    if (won == all.end() || won->AllianceID != own.ID || won->Left < 1) return Error::items;
    if (roleIn(own, request.PlayerID) == Role::None) return kNotForThisPlayer;
    --won->Left;
    player.other(request.PlayerID)->award(prize->award, AWARD_SOURCE_STATION_FIGHT);
    return 0;
}
}  // namespace

void tellStationHolders(World& world) {
    for (Player* player : world.present()) showWinners(*player);
}

void addStationFightRules(Rules& rules) {
    rules.onStart(calendar::week, residentsSignUp);
    rules.onEnd(calendar::week, endFight);
    rules.onArrival(scoreArrival);
    rules.onFarewell(leaveFight);
    rules.onEnter(showWinners);
    rules.onReady([](Player& player) {
        const Alliance* own = allianceOf(player);
        if (!own || own->LeaderID != player.id || teamOf(player.world(), own->ID)) return;
        for (const FightInvitation& one : player.world().peek<StationFight>().Invitations)
            if (one.GuestID == own->ID) showInvitation(player, one);
    });
    // Not bound by what the leader before has decided
    rules.onBeginning("leader",
                      [](Player& player) { withdraw(player.world(), player.peek<PlayerAlliance>().ID); });

    rules.onBeginning("champion", [](Player& player) {
        auto& won = player.world().record<StationsWon>().List;
        const Prize& first = *prizes().front();
        std::erase_if(won, [&](const StationWon& one) { return one.StationID == first.station; });
        won.push_back({first.station, player.peek<PlayerAlliance>().ID, first.count});
    });

    using enum Role;
    onAlliance<CGAllianceStationFightMyInfoReq>(rules, Member, summary);
    onAlliance<CGAllianceStationFightGroupReq>(rules, Member, showTeam);
    onAlliance<CGAllianceStationFightMemberInfoReq>(rules, Member, listMembers);
    onAlliance<CGAllianceStationFightMainTlsReq>(rules, Member, rankTeams);
    onAlliance<CGAllianceStationFightHelpTlsReq>(rules, Member, rankHelpers);
    onAlliance<CGAllianceStationFightAllPlayerReq>(rules, Member, rankPlayers);
    onAlliance<CGAllianceStationFightAwardReq>(rules, Member, showAwards);
    onAlliance<CGAllianceStationFightInviteReq>(rules, Manager, invite);
    onAlliance<CGAllianceMemberStationFightSignReq>(rules, Leader, sign);
    onAlliance<CGAllianceStationFightAnswerReq>(rules, Leader, answer);
    onAlliance<CGAllianceStationFightQuitHelpReq>(rules, Leader, quit);
    onAlliance<CGAllianceStationFightKickHelpReq>(rules, Leader, kick);
    onAlliance<CGAllianceStationFightSendAwardReq>(rules, Leader, handOut);
}
