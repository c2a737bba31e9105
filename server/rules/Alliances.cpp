// Founding, finding, joining and leaving alliances, and what their officers decide.
#include "server/Alliances.h"

#include <algorithm>

#include "server/Announcements.h"
#include "server/Ranking.h"
#include "server/Texts.h"
#include "staticdata/AllianceFees.h"

namespace {
// Results for which the client has words of its own
constexpr int kBadWords = 32767, kNameTaken = 32766, kNotAMember = 2, kHasAlliance = 3, kFull = 5;
constexpr int kOfPage = 6, kLeastLevel = 10, kMostApplications = 5, kMostToDisband = 10;
constexpr int kLongestName = 10, kLongestText = 30, kLevelsOfStar = 25;
constexpr double kMonth = 30 * kDayMs, kResidentThinks = 20 * kSecondMs, kInvitesAfter = 90 * kSecondMs;
constexpr int kCallersAtFirst = 8, kCallersOfDay = 2;

bool isSize(int members) { return members % allianceFee::kStep == 0 && allianceFee::create(members) > 0; }

/// Nobody but the game speaks as the game.
bool isFit(const std::string& words, int longest) {
    return isWritten(words, longest) && words.find("官方") == std::string::npos &&
           words.find("客服") == std::string::npos;
}

template <class List>
bool has(const List& list, int playerId) {
    return std::ranges::any_of(list, [&](const auto& one) { return one.PlayerID == playerId; });
}
template <class List>
bool drop(List& list, int playerId) {
    return std::erase_if(list, [&](const auto& one) { return one.PlayerID == playerId; });
}

int checkFree(Player& player) {
    if (allianceOf(player)) return Error::in_alliance;
    return player.level() < kLeastLevel && !player.isResident() ? Error::level : 0;
}

int checkRoom(const Alliance& alliance) {
    if (std::ssize(alliance.Members) >= alliance.MaxMember) return Error::alliance_full;
    return alliance.PaidUntil < now() ? Error::alliance_overdue : 0;
}

/// In the words for its officers.
int checkOwnRoom(const Alliance& alliance) {
    const int error = checkRoom(alliance);
    return error == Error::alliance_full ? Error::alliance_no_room : error;
}

// --- Lists

/// Those of this week's ranking that are wanted. No page: the first few, as if there were no more.
template <class F>
CGAlliedListRes listOf(World& world, std::optional<int> page, F wanted) {
    std::vector<CGAlliedListElement> rows;
    int rank = 0;
    for (const Standing& standing : rankedAlliances(world, calendar::week.days(calendar::week.number()))) {
        const Alliance& one = world.peek<Alliance>(standing.id);
        ++rank;
        if (!wanted(one)) continue;
        rows.push_back({one.ID, one.Name, one.Desc, one.LeaderID, static_cast<int>(one.Members.size()),
                        one.MaxMember, rank, one.Closed, standing.contribution});
    }
    CGAlliedListRes list{.AlliedList = Page(rows.size(), page.value_or(1), kOfPage).cut(rows)};
    list.AllNumber = static_cast<int>(page ? rows.size() : list.AlliedList.size());
    return list;
}

/// Who looks around without an alliance gets an invitation from one of the residents', once a day.
void letResidentInvite(Player& player) {
    World& world = player.world();
    if (checkFree(player) || player.peek<PlayerAlliance>().InvitedDay == today()) return;
    for (const Alliance* one : ranked(alliances(world), [&](const Alliance* any) {
             return world.luck(any->ID, player.id, today());
         })) {
        if (!isLedByResident(world, *one) || one->Closed || checkRoom(*one)) continue;
        player.my<PlayerAlliance>().InvitedDay = today();
        return world.player(one->LeaderID)
            ->actLater(kInvitesAfter,
                       CGAlliedInviteToJoinReq{.PlayerID = one->LeaderID, .InvitedPID = player.id});
    }
}

void list(Player& player, const CGAlliedListReq& request, CGAlliedListRes& reply) {
    letResidentInvite(player);
    if (request.Page) reply = listOf(player.world(), request.Page, [](const Alliance&) { return true; });
    else
        reply =
            listOf(player.world(), {}, [&](const Alliance& one) { return has(one.Applicants, player.id); });
}

int find(Player& player, const CGAlliedFindReq& request) {
    const CGAlliedListRes found = listOf(player.world(), {}, [&](const Alliance& one) {
        return one.Name.find(request.InputName) != std::string::npos;
    });
    if (request.InputName.empty() || found.AlliedList.empty()) return Error::gone;
    player.push(found);
    return 0;
}

double lastSeen(Player& member) {
    if (member.isResident()) return now() - 3 * kDayMs * member.world().luck(member.id, today());
    return member.listens ? now() : member.peek<PlayerAlliance>().SeenTm;
}

int listMembers(Player& player, Alliance& alliance, const CGAlliedMemberListReq& request,
                CGAlliedMemberListRes& reply) {
    const Cycle& season = calendar::allianceSeason;
    const std::vector<Standing> all = rankedMembers(player.world(), alliance, season.days(season.number()));
    reply.AllNumber = static_cast<int>(all.size());
    for (const Standing& standing : Page(all.size(), request.Page, kOfPage).cut(all)) {
        Player& member = *player.other(standing.id);
        reply.MemberList.push_back({member.id, standing.contribution, member.level(), lastSeen(member)});
    }
    return 0;
}

int listApplicants(Player& player, Alliance& alliance, const CGAlliedApplicantListReq& request,
                   CGAlliedApplicantListRes& reply) {
    const auto& all = alliance.Applicants;
    reply.AllNumber = static_cast<int>(all.size());
    for (const AllianceApplicant& one : Page(all.size(), request.Page, kOfPage).cut(all)) {
        const int level = player.other(one.PlayerID)->level();
        reply.AlliedApplicantList.push_back({one.PlayerID, one.Time, level, 1 + level / kLevelsOfStar});
    }
    return 0;
}

// --- Coming and going

/// Residents without an alliance knock at a real player's, one after the other.
void attractCallers(World& world, const Alliance& alliance, int callers) {
    int coming = 0;
    for (Player* resident :
         ranked(world.residents(), [&](Player* one) { return world.luck(one->id, alliance.ID, today()); }))
        if (coming < callers && !allianceOf(*resident) && !has(alliance.Applicants, resident->id))
            resident->actLater(++coming * kResidentThinks / 2, CGAlliedJoinReq{.AlliedID = alliance.ID});
}

void letResidentDecide(World& world, const Alliance& alliance, int applicantId) {
    if (!isLedByResident(world, alliance)) return;
    Player& leader = *world.player(alliance.LeaderID);
    leader.actLater(kResidentThinks, CGAlliedApprovalReq{.ApplicantID = applicantId});
    leader.actLater(kResidentThinks + 1,
                    CGRefusedApplicantReq{.ApplicantID = applicantId});  // if it was full
}

int create(Player& player, const CGCreateAlliedReq& request) {
    World& world = player.world();
    const std::string& name = request.AlliedName;
    if (const int error = checkFree(player)) return error;
    if (request.PlayerId != player.id || !isSize(request.MaxMembers)) return Error::bad_request;
    if (name.size() < 2 || name.find_first_not_of(' ') == std::string::npos) return Error::alliance_name;
    if (!isFit(name, kLongestName) || !isFit(request.AlliedDesc, kLongestText)) return kBadWords;
    if (std::ranges::count(alliances(world), name, &Alliance::Name)) return kNameTaken;
    if (const int error = player.pay({.tokens = allianceFee::create(request.MaxMembers)})) return error;

    AllianceList& all = world.record<AllianceList>();
    all.List.push_back({++all.LastID});
    Alliance& alliance = world.record<Alliance>(all.LastID);
    alliance = {.ID = all.LastID,
                .Name = name,
                .Desc = request.AlliedDesc,
                .LeaderID = player.id,
                .MaxMember = request.MaxMembers,
                .PaidUntil = now() + kMonth,
                .FoundedDay = today()};
    enrol(alliance, player);
    announceTo(player);
    announce(world, Headline::Alliance, {player.name(), name});
    if (!player.isResident()) attractCallers(world, alliance, kCallersAtFirst);
    return 0;
}

int apply(Player& player, const CGAlliedJoinReq& request) {
    World& world = player.world();
    const Alliance* alliance = findAlliance(world, request.AlliedID);
    if (const int error = checkFree(player)) return error;
    if (!alliance) return Error::alliance_gone;
    if (has(alliance->Applicants, player.id)) return Error::applied;
    if (alliance->Closed) return Error::alliance_closed;
    if (const int error = checkRoom(*alliance)) return error;
    const auto appliedTo = [&](const Alliance* one) { return has(one->Applicants, player.id); };
    if (std::ranges::count_if(alliances(world), appliedTo) >= kMostApplications) return Error::applications;
    world.record<Alliance>(alliance->ID).Applicants.push_back({player.id, now()});
    announce(world, alliance->ID);
    letResidentDecide(world, *alliance, player.id);
    return 0;
}

/// An application that was refused meanwhile is just as gone, and the client has no other way to learn it.
int withdraw(Player& player, const CGCancelJoinReq& request) {
    World& world = player.world();
    if (allianceOf(player)) return Error::in_alliance;
    if (findAlliance(world, request.AlliedID) &&
        drop(world.record<Alliance>(request.AlliedID).Applicants, player.id))
        announce(world, request.AlliedID);
    return 0;
}

int approve(Player& player, Alliance& alliance, const CGAlliedApprovalReq& request) {
    if (!has(alliance.Applicants, request.ApplicantID)) return Error::application_gone;
    if (const int error = checkOwnRoom(alliance)) return error;
    Player& applicant = *player.other(request.ApplicantID);
    enrol(alliance, applicant);
    applicant.push(CGAlliedApprovedNotice{.AlliedID = alliance.ID, .ApplicantID = applicant.id});
    return 0;
}

int refuse(Player&, Alliance& alliance, const CGRefusedApplicantReq& request) {
    auto& waiting = alliance.Applicants;
    const int id = request.ApplicantID || waiting.empty() ? request.ApplicantID : waiting.front().PlayerID;
    return drop(waiting, id) ? 0 : Error::application_gone;
}

void showInvitation(Player& guest, const Alliance& alliance) {
    guest.ask(CGAlliedInviteToJoinNotice{
        .AlliedID = alliance.ID, .GuestID = guest.id, .AlliedName = alliance.Name});
}

int invite(Player& player, Alliance& alliance, const CGAlliedInviteToJoinReq& request) {
    Player* guest = player.other(request.InvitedPID);
    if (request.PlayerID != player.id) return Error::bad_request;
    if (!guest) return Error::no_player;
    if (const int error = checkFree(*guest))
        return error == Error::in_alliance ? kHasAlliance : Error::guest_level;
    if (const int error = checkOwnRoom(alliance)) return error;
    if (!has(alliance.Invited, guest->id)) alliance.Invited.push_back({guest->id});
    showInvitation(*guest, alliance);
    if (guest->isResident())
        guest->actLater(kResidentThinks,
                        CGAlliedInviteAcceptReq{.PlayerID = guest->id, .AlliedID = alliance.ID});
    return 0;
}

/// An answer of either kind uses the invitation up.
template <class Answer>
bool takeInvitation(Player& player, const Answer& answer) {
    return answer.PlayerID == player.id && findAlliance(player.world(), answer.AlliedID) &&
           drop(player.world().record<Alliance>(answer.AlliedID).Invited, player.id);
}

int acceptInvitation(Player& player, const CGAlliedInviteAcceptReq& request) {
    if (const int error = checkFree(player)) return error;
    if (!takeInvitation(player, request)) return Error::invite_old;
    Alliance& alliance = player.world().record<Alliance>(request.AlliedID);
    if (const int error = checkRoom(alliance)) return error == Error::alliance_full ? kFull : error;
    enrol(alliance, player);
    announce(player.world(), alliance.ID);
    return 0;
}

int refuseInvitation(Player& player, const CGAlliedInviteRefusedReq& request) {
    return takeInvitation(player, request) ? 0 : Error::invite_old;
}

int removeMember(Player& player, Alliance& alliance, const CGAlliedRemoveMemberReq& request) {
    const Role own = roleIn(alliance, player.id), other = roleIn(alliance, request.MemberID);
    if (other == Role::None) return Error::not_a_member;
    if (request.MemberID == player.id ? own == Role::Leader : own <= other) return Error::alliance_right;
    dismiss(alliance, *player.other(request.MemberID));
    return 0;
}

int disband(Player& player, Alliance& alliance, const CGAlliedDisbandReq&) {
    if (std::ssize(alliance.Members) > kMostToDisband) return Error::conditions;
    for (Player* member : membersOf(player.world(), alliance)) dismiss(alliance, *member);
    dissolve(player.world(), alliance.ID);
    return 0;
}

// --- Settings and offices

int write(std::string& kept, const std::string& words) {
    if (!isFit(words, kLongestText)) return kBadWords;
    kept = words;
    return 0;
}
int changeDesc(Player&, Alliance& alliance, const CGAlliedUpdateDescReq& request) {
    return write(alliance.Desc, request.NewDesc);
}
int changeAnn(Player&, Alliance& alliance, const CGAlliedUpdateAnnReq& request) {
    return write(alliance.Ann, request.NewAnn);
}

int improve(Player& player, Alliance& alliance, const CGImproveAlliedReq& request) {
    if (!isSize(request.Members)) return Error::bad_request;
    if (request.Members <= alliance.MaxMember) return Error::done_already;
    if (const int error = player.pay({.tokens = allianceFee::improve(alliance.MaxMember, request.Members)}))
        return error;
    alliance.MaxMember = request.Members;
    return 0;
}

int payUpkeep(Player& player, Alliance& alliance, const CGAlliedPayMgrFeeReq& request) {
    if (request.Amount != 1) return Error::bad_request;
    if (const int error = player.pay({.tokens = allianceFee::manage(alliance.MaxMember)})) return error;
    alliance.PaidUntil = std::max(alliance.PaidUntil, now()) + kMonth;
    return 0;
}

int recruit(Player&, Alliance& alliance, const CGAlliedUpdateRecruitStatusReq& request) {
    alliance.Closed = request.RecruitStatus != 0;
    return 0;
}

int appoint(Player& player, Alliance& alliance, const CGSetAllianceMgrReq& request) {
    if (roleIn(alliance, request.MgrID) == Role::None) return kNotAMember;
    if (request.MgrID == player.id) return Error::bad_request;
    alliance.MgrID = request.MgrID;
    return 0;
}

/// What waits for a resident's decision is decided.
void makeLeader(World& world, Alliance& alliance, int playerId) {
    alliance.LeaderID = playerId;
    if (alliance.MgrID == playerId) alliance.MgrID = 0;
    for (const AllianceApplicant& one : alliance.Applicants) letResidentDecide(world, alliance, one.PlayerID);
    letResidentAward(world, alliance);
    tellStationHolders(world);
}

int handOver(Player& player, Alliance& alliance, const CGChgAllianceOwnerReq& request) {
    if (roleIn(alliance, request.NewOwnerID) == Role::None) return kNotAMember;
    if (request.NewOwnerID == player.id) return Error::bad_request;
    if (player.info().Crystal < allianceFee::kCrystalsToHandOver) return Error::crystals;
    makeLeader(player.world(), alliance, request.NewOwnerID);
    return 0;
}

/// A leader is followed by a real player if there is one, by the manager rather than by who came first.
void leaveForGood(Player& player) {
    World& world = player.world();
    withdrawApplications(player);
    const Alliance* own = allianceOf(player);
    if (!own) return;
    Alliance& alliance = world.record<Alliance>(own->ID);
    const int manager = alliance.MgrID;
    dismiss(alliance, player);
    if (alliance.Members.empty()) return dissolve(world, alliance.ID);
    const auto heirs = ranked(membersOf(world, alliance),
                              [&](Player* one) { return std::pair(!one->isResident(), one->id == manager); });
    if (alliance.LeaderID == player.id) makeLeader(world, alliance, heirs.front()->id);
    announce(world, alliance.ID);
}

/// What anybody may ask, outside the settlement.
template <class Req>
void onOutsider(Rules& rules, int (*rule)(Player&, const Req&)) {
    rules.on<Req>([rule](Player& player, const Req& request) {
        const int error = checkRole(player, Role::None);
        return error ? error : rule(player, request);
    });
}
}  // namespace

void addAlliancesRules(Rules& rules) {
    rules.onStart(calendar::day, [](World& world, int) {
        announce(world, Headline::System, {"联盟正在结算，00:30恢复。"});
    });
    rules.onEnter([](Player& player) {
        player.my<PlayerAlliance>().SeenTm = now();
        announceTo(player);
    });
    rules.onReady([](Player& player) {
        for (const Alliance* alliance : alliances(player.world()))
            if (has(alliance->Invited, player.id)) showInvitation(player, *alliance);
    });
    rules.daily([](Player& player) {
        const Alliance* own = allianceOf(player);
        if (own && own->LeaderID == player.id && !player.isResident())
            attractCallers(player.world(), *own, kCallersOfDay);
    });

    rules.onFarewell(leaveForGood);

    // A client takes this reply without the notice for "no alliance", so it is never refused.
    rules.on<CGAlliedInfoReq>([](Player& player, const CGAlliedInfoReq& request, CGAlliedInfoRes& reply) {
        reply = {.PlayerId = request.PlayerId, .Res = request.PlayerId == player.id ? 0 : Error::not_yours};
        if (!reply.Res) announceTo(player);
    });
    rules.on<CGAlliedListReq>(list);
    onOutsider(rules, find);
    onOutsider(rules, create);
    onOutsider(rules, apply);
    onOutsider(rules, withdraw);
    onOutsider(rules, acceptInvitation);
    onOutsider(rules, refuseInvitation);

    using enum Role;
    constexpr News kNews = News::Announced;
    onAlliance<CGAlliedMemberListReq>(rules, Member, listMembers);
    onAlliance<CGAlliedRemoveMemberReq>(rules, Member, removeMember,
                                        kNews);  // oneself, or one of a lower role
    onAlliance<CGAlliedApplicantListReq>(rules, Manager, listApplicants);
    onAlliance<CGAlliedApprovalReq>(rules, Manager, approve, kNews);
    onAlliance<CGRefusedApplicantReq>(rules, Manager, refuse, kNews);
    onAlliance<CGAlliedInviteToJoinReq>(rules, Manager, invite);
    onAlliance<CGAlliedUpdateDescReq>(rules, Manager, changeDesc, kNews);
    onAlliance<CGAlliedUpdateAnnReq>(rules, Manager, changeAnn, kNews);
    onAlliance<CGImproveAlliedReq>(rules, Manager, improve, kNews);
    onAlliance<CGAlliedPayMgrFeeReq>(rules, Leader, payUpkeep, kNews);
    onAlliance<CGAlliedUpdateRecruitStatusReq>(rules, Leader, recruit, kNews);
    onAlliance<CGSetAllianceMgrReq>(rules, Leader, appoint, kNews);
    onAlliance<CGChgAllianceOwnerReq>(rules, Leader, handOver, kNews);
    onAlliance<CGAlliedDisbandReq>(rules, Leader, disband);
}
