#include "server/Alliances.h"

#include <algorithm>

#include "server/Journeys.h"
#include "server/Overload.h"
#include "server/Ranking.h"
#include "server/Residents.h"
#include "server/records/Overload.h"

namespace {
constexpr double kSettlement = 30 * kMinuteMs;
constexpr int kActivityOfLevel = 400, kHighestStoreLevel = 6;

Days thisSeason() { return calendar::allianceSeason.days(calendar::allianceSeason.number()); }

CGAlliedInfoNotice noticeOf(World& world, const Alliance& alliance) {
    const auto rank = [&](Days days) {
        return rankOf(rankedAlliances(world, days), &Standing::id, alliance.ID);
    };
    const int groupBuy = calendar::allianceGroupBuy.openOrNext();
    return {.AlliedID = alliance.ID,
            .AlliedName = alliance.Name,
            .AlliedDesc = alliance.Desc,
            .AlliedAnn = alliance.Ann,
            .LeaderCustomerID = alliance.LeaderID,
            .MgrID = alliance.MgrID,
            .CurMember = static_cast<int>(alliance.Members.size()),
            .MaxMember = alliance.MaxMember,
            .CurRank = rank(thisSeason()),
            .WeekRank = rank(calendar::week.days(calendar::week.number())),
            .BestRank = alliance.BestRank ? alliance.BestRank : InvalidID,
            .RecruitStatus = alliance.Closed,
            .MgrExpired = alliance.PaidUntil,
            .ApplicantNum = static_cast<int>(alliance.Applicants.size()),
            .StoreLv = storeLevel(alliance),
            .GroupBuyStartTm = calendar::allianceGroupBuy.start(groupBuy),
            .GroupBuyEndTm = calendar::allianceGroupBuy.end(groupBuy)};
}

void tellAbout(World& world, const Alliance& alliance, std::vector<Player*> members) {
    std::erase_if(members, [](const Player* member) { return !member->listens; });
    if (members.empty()) return;
    CGAlliedInfoNotice notice = noticeOf(world, alliance);
    const std::vector<Standing> standings = rankedMembers(world, alliance, thisSeason());
    notice.BestPlayer = standings.front().id;
    for (Player* member : members) {
        const int place = rankOf(standings, &Standing::id, member->id) - 1;
        member->push(notice);
        member->push(CGAlliedMemberInfoNotice{.PersionContributions = standings[place].contribution,
                                              .PersionRank = place});
    }
}
}  // namespace

std::vector<const Alliance*> alliances(World& world) {
    std::vector<const Alliance*> all;
    for (const AllianceEntry& entry : world.peek<AllianceList>().List)
        all.push_back(&world.peek<Alliance>(entry.ID));
    return all;
}

const Alliance* findAlliance(World& world, int id) {
    const bool listed = std::ranges::count(world.peek<AllianceList>().List, id, &AllianceEntry::ID);
    return listed ? &world.peek<Alliance>(id) : nullptr;
}

const Alliance* allianceOf(Player& player) {
    return findAlliance(player.world(), player.peek<PlayerAlliance>().ID);
}

Role roleIn(const Alliance& alliance, int playerId) {
    if (!std::ranges::count(alliance.Members, playerId, &AllianceMember::PlayerID)) return Role::None;
    return playerId == alliance.LeaderID ? Role::Leader
           : playerId == alliance.MgrID  ? Role::Manager
                                         : Role::Member;
}

std::vector<Player*> membersOf(World& world, const Alliance& alliance) {
    std::vector<Player*> members;
    for (const AllianceMember& member : alliance.Members) members.push_back(world.player(member.PlayerID));
    return members;
}

bool isLedByResident(World& world, const Alliance& alliance) {
    return world.player(alliance.LeaderID)->isResident();
}

Tally sinceJoining(World& world, const AllianceMember& member, Days days) {
    Player& player = *world.player(member.PlayerID);
    const Days left{std::max(days.first, member.SinceDay), days.last};
    const Tally all = tally(player, left);
    const bool justJoined = left.first == member.SinceDay && left.first <= left.last;
    return justJoined ? without(all, player.peek<PlayerAlliance>().Before) : all;
}

BigNum contribution(World& world, const AllianceMember& member, Days days) {
    return sinceJoining(world, member, days).Income + gainForAlliance(*world.player(member.PlayerID), days);
}

bool hasEarned(World& world, const Alliance& alliance, int playerId, Days days) {
    const auto member = std::ranges::find(alliance.Members, playerId, &AllianceMember::PlayerID);
    return member != alliance.Members.end() &&
           hasWorked(*world.player(playerId), contribution(world, *member, days));
}

std::vector<Standing> shares(World& world, const Alliance& alliance,
                             const std::function<BigNum(const AllianceMember&)>& share) {
    std::vector<Standing> all;
    for (const AllianceMember& member : alliance.Members) all.push_back({member.PlayerID, share(member)});
    if (isLedByResident(world, alliance)) return all;
    return ledByPlayers(world, std::move(all), &Standing::id, &Standing::contribution);
}

std::vector<Standing> rankedAlliances(World& world, Days days) {
    const auto share = [&](const AllianceMember& member) { return contribution(world, member, days); };
    std::vector<Standing> all;
    for (const Alliance* alliance : alliances(world)) {
        all.push_back({alliance->ID, {}});
        for (const Standing& member : shares(world, *alliance, share))
            all.back().contribution += member.contribution;
    }
    return ranked(std::move(all), &Standing::contribution);
}

std::vector<Standing> rankedMembers(World& world, const Alliance& alliance, Days days) {
    std::vector<Standing> all;
    for (const AllianceMember& member : alliance.Members)
        all.push_back({member.PlayerID, contribution(world, member, days)});
    return ranked(std::move(all), &Standing::contribution);
}

int storeLevel(const Alliance& alliance) {
    return std::min(1 + alliance.Activity / kActivityOfLevel, kHighestStoreLevel);
}

bool alliancesSettle() { return now() - startOfDay(today()) < kSettlement; }

int checkRole(Player& player, Role least) {
    if (alliancesSettle() && !player.isResident()) return Error::settling;
    if (least == Role::None) return 0;
    const Alliance* alliance = allianceOf(player);
    if (!alliance) return Error::no_alliance;
    if (roleIn(*alliance, player.id) >= least) return 0;
    return least == Role::Leader ? Error::leader_only : Error::alliance_right;
}

void enrol(Alliance& alliance, Player& player) {
    if (!player.isResident()) {  // what his trains have earned until now isn't theirs
        settle(player);
        player.my<PlayerOverloadGains>().Alliance.clear();
    }
    alliance.Members.push_back({player.id, today()});
    player.my<PlayerAlliance>().ID = alliance.ID;
    player.my<PlayerAlliance>().Before = tally(player, today());
    withdrawApplications(player);
}

void dismiss(Alliance& alliance, Player& player) {
    std::erase_if(alliance.Members, [&](const AllianceMember& one) { return one.PlayerID == player.id; });
    std::erase_if(player.world().record<AllianceShelf>(alliance.ID).Rights,
                  [&](const auto& right) { return right.PlayerId == player.id; });
    if (alliance.MgrID == player.id) alliance.MgrID = 0;
    player.my<PlayerAlliance>().ID = 0;
}

void withdrawApplications(Player& player) {
    World& world = player.world();
    const auto isPlayer = [&](const auto& one) { return one.PlayerID == player.id; };
    for (const Alliance* alliance : alliances(world)) {
        if (std::ranges::any_of(alliance->Invited, isPlayer))
            std::erase_if(world.record<Alliance>(alliance->ID).Invited, isPlayer);
        if (std::ranges::none_of(alliance->Applicants, isPlayer)) continue;
        std::erase_if(world.record<Alliance>(alliance->ID).Applicants, isPlayer);
        if (roleIn(*alliance, player.id) == Role::None) announce(world, alliance->ID);
    }
}

void dissolve(World& world, int allianceId) {
    std::erase_if(world.record<AllianceList>().List,
                  [=](const AllianceEntry& one) { return one.ID == allianceId; });
    Alliance& alliance = world.record<Alliance>(allianceId);
    alliance = {.Activity = alliance.Activity};
    world.record<AllianceChat>(allianceId) = {};
    tellStationHolders(world);
}

void announce(World& world, int allianceId) {
    if (const Alliance* alliance = findAlliance(world, allianceId))
        tellAbout(world, *alliance, membersOf(world, *alliance));
}

void announceTo(Player& member) {
    if (const Alliance* alliance = allianceOf(member)) tellAbout(member.world(), *alliance, {&member});
}
