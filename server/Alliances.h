// The alliances, for every area of the rules that has to do with them: who belongs where, who may ask what,
// and how the members hear of it.
#pragma once

#include <functional>
#include <vector>

#include "server/World.h"
#include "server/records/Alliances.h"

/// In the order of their rights.
enum class Role { None, Member, Manager, Leader };

/// The founding that makes the residents' alliances. Foundings run in the order of their names.
inline const std::string kAllianceFounding = "alliances";

// To read. To change one: world.record<Alliance>(id).
std::vector<const Alliance*> alliances(World& world);  // the oldest first
const Alliance* findAlliance(World& world, int id);    // null: there is none, or none any more
const Alliance* allianceOf(Player& player);
Role roleIn(const Alliance& alliance, int playerId);
std::vector<Player*> membersOf(World& world, const Alliance& alliance);
/// Then nobody waits for a real player's decision.
bool isLedByResident(World& world, const Alliance& alliance);

/// What a member has achieved on those days since joining, and what the trains have earned.
Tally sinceJoining(World& world, const AllianceMember& member, Days days);
BigNum contribution(World& world, const AllianceMember& member, Days days);
/// Enough for a share in what the alliance won on those days.
bool hasEarned(World& world, const Alliance& alliance, int playerId, Days days);
struct Standing {
    int id;  // of an alliance or a member
    BigNum contribution;
};
/// What each member brings to the alliance's rank. Where a player leads, residents only follow.
std::vector<Standing> shares(World& world, const Alliance& alliance,
                             const std::function<BigNum(const AllianceMember&)>& share);
std::vector<Standing> rankedAlliances(World& world, Days days);
std::vector<Standing> rankedMembers(World& world, const Alliance& alliance, Days days);
int storeLevel(const Alliance& alliance);
/// A resident gives the last season's awards at once, to those who did most.
void letResidentAward(World& world, Alliance& alliance);

/// The half hour after midnight, in which alliances answer nobody.
bool alliancesSettle();
/// 0, or why the player may not ask now what needs this role.
int checkRole(Player& player, Role least);

/// The only ways in and out. Whoever comes withdraws all applications; whoever goes loses office and rights.
void enrol(Alliance& alliance, Player& player);
void dismiss(Alliance& alliance, Player& player);
/// With the invitations that the player got.
void withdrawApplications(Player& player);
/// Without members. Nothing of it stays but its unfinished group buys, and the activity that brought honour.
void dissolve(World& world, int allianceId);

/// Tells everybody who is present which alliances hold stations, and who leads them.
void tellStationHolders(World& world);

/// Sends the alliance's record to the members who are present.
void announce(World& world, int allianceId);
void announceTo(Player& member);
template <class M>
void pushToMembers(World& world, const Alliance& alliance, const M& message) {
    for (Player* member : membersOf(world, alliance)) member->push(message);
}

/// Puts an entry first into a log, which forgets its oldest.
template <class Entry>
void addToLog(std::vector<Entry>& log, Entry entry) {
    constexpr size_t kRemembered = 90;
    log.insert(log.begin(), std::move(entry));
    if (log.size() > kRemembered) log.pop_back();
}

enum class News { None, Announced };

/// A request about the asker's own alliance, which the rule only sees from a member of at least this role and
/// outside the settlement: int rule(Player&, Alliance&, const Req&[, Reply&]) gives the result. A reply that
/// has no result refuses by being empty.
template <class Req, class F>
void onAlliance(Rules& rules, Role least, F rule, News news = News::None) {
    rules.on<Req>([=](Player& player, const Req& request) {
        ReplyOf<Req> reply;
        const int id = player.peek<PlayerAlliance>().ID;
        int result = checkRole(player, least);
        if (!result) {
            Alliance& alliance = player.world().record<Alliance>(id);
            if constexpr (std::is_invocable_v<F, Player&, Alliance&, const Req&>)
                result = rule(player, alliance, request);
            else result = rule(player, alliance, request, reply);
        }
        if constexpr (requires { reply.Res; }) reply.Res = result;
        player.push(reply);
        // After the reply, upon which a client changes its own copy
        if (!result && news == News::Announced) announce(player.world(), id);
    });
}
