// Fight groups of up to three: on fourteen days of a season a duel of incomes against another group, then two
// of rest. Wins raise the group's level and bring its members points for the shop.
#include "server/records/FightGroups.h"

#include <algorithm>

#include "server/Gifts.h"
#include "server/Promises.h"
#include "server/Ranking.h"
#include "server/Residents.h"
#include "server/Texts.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kGroupSize = 3, kRounds = 14, kOnAPage = 3, kLongestName = 6, kChampionsKept = 30;
constexpr int kMostScore = 30'000;  // the client shows it as 16 bits
// Opponent holds a group's id while a duel is on, kNobody for a group that stands aside, and 0
// when no round is open. In OppFid, 0 also marks an opponent that has been dissolved.
constexpr int kDissolved = 0, kNobody = -1;
constexpr double kClientAddsMs = 2 * kHourMs, kAnswerMs = 5 * kSecondMs, kWooingMs = 2 * kMinuteMs;
constexpr int kPairingLuck = 468;

// The first three index promised::kRoundPoints in settle, so their order must match that table;
// kRunning is replaced before that.
enum Result { kDrawn, kWon, kLost, kRunning };
constexpr int kLevelAwards = 800, kRankAwards = 805;  // the first award group of each

using Member = CGFightGroupMemberElement;
using Round = CGFightGroupOppRes;

int thisSeason() { return calendar::fightSeason.number(); }
// The leader is whoever stands first in Members, so the order of members must be kept and a group
// must not be left empty.
int leaderOf(const FightGroup& group) { return group.Members.front().PlayerID; }

template <class Groups, class Is>
auto* findIn(Groups& groups, Is is) {
    const auto found = std::ranges::find_if(groups.List, is);
    return found == groups.List.end() ? nullptr : &*found;
}
auto withId(int id) {
    return [id](const FightGroup& group) { return group.ID == id; };
}
auto withMember(int id) {
    return [id](const FightGroup& group) {
        return std::ranges::count(group.Members, id, &Member::PlayerID) > 0;
    };
}
const FightGroup* groupOf(Player& player) {
    return findIn(player.world().peek<FightGroups>(), withMember(player.id));
}

std::vector<Player*> membersOf(World& world, const FightGroup& group) {
    std::vector<Player*> all;
    // Keeps the order of Members, on which settle relies when it matches incomes with members by
    // index.
    for (const Member& member : group.Members) all.push_back(world.player(member.PlayerID));
    return all;
}
bool isOfResidents(World& world, const FightGroup& group) {
    return std::ranges::all_of(membersOf(world, group), &Player::isResident);
}

std::vector<const FightGroup*> ranking(World& world) {
    std::vector<const FightGroup*> all;
    // Score decides and Total breaks ties. The pointers lead into the stored list, so it must not
    // gain or lose groups while a ranking is in use.
    for (const FightGroup& group : world.peek<FightGroups>().List) all.push_back(&group);
    return ranked(std::move(all),
                  [](const FightGroup* group) { return std::tie(group->Score, group->Total); });
}
/// 0 before it has scored.
int rankIn(const std::vector<const FightGroup*>& ranking, const FightGroup& group) {
    return group.Score > 0 ? rankOf(ranking, &FightGroup::ID, group.ID) : 0;
}

/// Fills in what the group's record and the rows of both lists have in common.
template <class Row>
Row described(const FightGroup& group, Row row) {
    const auto seat = [&](size_t i) { return i < group.Members.size() ? group.Members[i].PlayerID : 0; };
    row.Fname = group.Name;
    row.NumAll = group.Total;
    row.PlayerID1 = seat(0), row.PlayerID2 = seat(1), row.PlayerID3 = seat(2);
    return row;
}

std::vector<Member> incomes(World& world, const FightGroup& group, int day) {
    std::vector<Member> list;
    for (Player* member : membersOf(world, group)) list.push_back({member->id, tally(*member, day).Income});
    return ledByPlayers(world, std::move(list), &Member::PlayerID, &Member::Num);
}
BigNum sum(const std::vector<Member>& incomes) {
    BigNum all;
    for (const Member& member : incomes) all += member.Num;
    return all;
}

void showGroup(Player& player) {
    const FightGroup* group = player.listens ? groupOf(player) : nullptr;
    if (!group) return;
    World& world = player.world();
    // Num is today's income so far, worked out anew for each notice, while Score, Won and Lost
    // change when a round is settled.
    player.push(described(*group, CGFightGroupInfoNotice{.Fid = static_cast<double>(group->ID),
                                                         .LeaderID = leaderOf(*group),
                                                         .FgScore = group->Score,
                                                         .MyScore = player.peek<PlayerFightGroup>().Score,
                                                         .Rank = 1.0 * rankIn(ranking(world), *group),
                                                         .Num = sum(incomes(world, *group, today())),
                                                         .Win = group->Won,
                                                         .Lose = group->Lost}));
}

// --- Rounds and seasons

/// The round against its present opponent, as far as it has come on that day.
Round roundOf(World& world, const FightGroup& group, int day) {
    // Built anew on each call and stored only by settle. Without an opponent the id is kNobody or
    // 0; if the opponent has been dissolved, it stays 0 and the other side's fields stay unset.
    Round round{.Round = calendar::fightSeason.dayOf(day),
                .Result = kRunning,
                .Score = group.Score,
                .OppFid = static_cast<double>(group.Opponent == kNobody ? kNobody : kDissolved),
                .MyList = incomes(world, group, day)};
    round.Num = sum(round.MyList);
    if (const FightGroup* other = findIn(world.peek<FightGroups>(), withId(group.Opponent))) {
        round.OppFid = other->ID;
        round.OppFname = other->Name;
        round.ScoreOpp = other->Score;
        round.OppList = incomes(world, *other, day);
        round.NumOpp = sum(round.OppList);
    }
    return round;
}

/// Groups meet those that earned about as much the day before. Residents stand aside when the number is odd.
void pair(World& world, int day) {
    // Days count from 0, so rounds run on days 0 to 13. On later days opponents stay 0, as
    // endRound left them.
    if (calendar::fightSeason.dayOf(day) >= kRounds) return;
    std::vector<std::pair<double, FightGroup*>> waiting;
    for (FightGroup& group : world.record<FightGroups>().List) {
        // Form shakes the order: an income of 1,000 with luck 0.7 is sorted as 1,200, so the same
        // two groups need not meet every day.
        const double form = 0.5 + world.luck(group.ID, day, kPairingLuck);
        waiting.emplace_back(sum(incomes(world, group, day - 1)).toDouble() * form, &group);
        // Every group begins as standing aside, and the last loop overwrites this for those that
        // get an opponent. create looks for the value to find a partner for a new group.
        group.Opponent = kNobody;
    }
    std::ranges::stable_sort(waiting, {}, [](const auto& one) { return one.first; });
    // With an odd number the pairing below would read past the end, so one group must go. That is
    // the lowest one made up of residents, or the lowest of all if there is none.
    if (waiting.size() % 2) {
        const auto aside =
            std::ranges::find_if(waiting, [&](const auto& one) { return isOfResidents(world, *one.second); });
        waiting.erase(aside == waiting.end() ? waiting.begin() : aside);
    }
    // Neighbours in the sorted list meet, and both sides must name each other. Of A to E with C
    // aside, A meets B and D meets E.
    for (size_t i = 0; i < waiting.size(); i += 2) {
        waiting[i].second->Opponent = waiting[i + 1].second->ID;
        waiting[i + 1].second->Opponent = waiting[i].second->ID;
    }
}

/// Points are for those who drove, twice as many when all three did.
void settle(World& world, FightGroup& group, Round round) {
    // Equal incomes are a draw, 0 against 0 included, but the group gets points only if it had any
    // income.
    round.Result = round.Num > round.NumOpp ? kWon : round.Num == round.NumOpp ? kDrawn : kLost;
    group.Won += round.Result == kWon;
    group.Lost += round.Result == kLost;
    group.Total += round.Num;
    if (round.Num > 0) group.Score += promised::kRoundPoints[round.Result].group;
    const bool all = std::ranges::count_if(round.MyList, [](auto& one) { return one.Num > 0; }) == kGroupSize;
    for (size_t i = 0; i < round.MyList.size(); ++i) {
        // Num adds up a member's income over the season, for giveSeasonAwards. The index fits
        // because endRound built the round from these same members just before.
        group.Members[i].Num += round.MyList[i].Num;
        Player& member = *world.player(round.MyList[i].PlayerID);
        if (member.isResident() || !hasWorked(member, round.MyList[i].Num)) continue;
        int& score = member.my<PlayerFightGroup>().Score;
        // These points are the member's own, to spend in the shop, and are capped apart from the
        // group's score: at 29,990 a gain of 20 gives 30,000.
        score = std::min(score + promised::kRoundPoints[round.Result].member * (all ? 2 : 1), kMostScore);
    }
    world.record<FightRounds>(group.ID).List.push_back(std::move(round));
}

/// Nobody is no opponent to win against, or founding a group anew every day would win every day.
void endRound(World& world, int day) {
    std::vector<std::pair<FightGroup*, Round>> rounds;  // all before the first score changes
    FightGroups& all = world.record<FightGroups>();
    for (FightGroup& group : all.List)
        if (group.Opponent > 0) rounds.emplace_back(&group, roundOf(world, group, day));
    for (auto& [group, round] : rounds) settle(world, *group, std::move(round));
    // Clears kNobody too, so that roundOnPage adds no running round on the rest days.
    for (FightGroup& group : all.List) group.Opponent = 0;
}

/// Not for who has joined when most of the season was over.
void giveSeasonAwards(World& world, const FightGroup& group, int rank) {
    const std::vector<Round>& rounds = world.peek<FightRounds>(group.ID).List;
    const auto tookPart = [&](const Member& member) {
        // Counts the rounds stored for this group that list the member; seven of fourteen are
        // enough, as 2 * 7 >= 14. Rounds played in another group don't count.
        const auto played = std::ranges::count_if(rounds, [&](const Round& round) {
            return std::ranges::count(round.MyList, member.PlayerID, &Member::PlayerID) > 0;
        });
        return hasWorked(*world.player(member.PlayerID), member.Num) && 2 * played >= kRounds;
    };
    const auto levels =
        std::ranges::count_if(promised::kGroupLevels, [&](int from) { return group.Score >= from; });
    const auto places = std::ranges::count_if(promised::kGroupRanks, [&](int worst) { return rank > worst; });
    // Each level reached moves one award group on: with three reached it is 800 + 3 - 1 = 802.
    std::vector<int> awards{kLevelAwards + static_cast<int>(levels) - 1};
    if (places < std::ssize(promised::kGroupRanks)) awards.push_back(kRankAwards + static_cast<int>(places));
    for (const Member& member : group.Members)
        if (Player& player = *world.player(member.PlayerID); !player.isResident() && tookPart(member))
            player.award(awards, AWARD_SOURCE_FIGHTGROUP);
}

void endSeason(World& world, int season) {
    FightGroups& all = world.record<FightGroups>();
    // Awards and the champion read scores, incomes and rounds, so they must come before the reset
    // below. The ranking's pointers stay good because nothing here adds or removes groups.
    const auto best = ranking(world);
    for (const FightGroup* group : best) giveSeasonAwards(world, *group, rankIn(best, *group));
    if (!best.empty() && best.front()->Score > 0) {
        const CGFightGroupWinListElement champion{.Sid = season, .Score = best.front()->Score};
        all.Champions.insert(all.Champions.begin(), described(*best.front(), champion));
        if (all.Champions.size() > kChampionsKept) all.Champions.pop_back();
    }
    // Groups and their members go on into the next season. A player's own points in
    // PlayerFightGroup are not touched here and can still be spent.
    for (FightGroup& group : all.List) {
        group.Score = group.Won = group.Lost = 0;
        group.Total = 0;
        for (Member& member : group.Members) member.Num = 0;
        if (!world.peek<FightRounds>(group.ID).List.empty()) world.record<FightRounds>(group.ID) = {};
    }
    all.Invitations.clear();
}

/// Page 1 is the latest.
Round roundOnPage(Player& player, int page) {
    const FightGroup* group = groupOf(player);
    if (!group) return {.Res = Error::no_team};
    std::vector<Round> rounds = player.world().peek<FightRounds>(group->ID).List;
    // The running round joins the stored ones as the latest, also for a group standing aside, as
    // kNobody is not 0.
    if (group->Opponent) rounds.push_back(roundOf(player.world(), *group, today()));
    const int count = static_cast<int>(rounds.size());
    // Rounds are stored oldest first, so pages count from the back: of 5 rounds page 1 is index 4
    // and page 5 is index 0. Without any, an empty round is sent.
    Round round = count ? rounds[static_cast<size_t>(count - Page(rounds.size(), page, 1).number)] : Round{};
    round.AllNumber = count;
    return round;
}

// --- Coming and going

int create(Player& player, const CGFightGroupCreateReq& request) {
    const std::string& name = request.Fname;
    if (groupOf(player)) return Error::team_joined;
    if (name.size() < 2 || name.front() == ' ' || !isWritten(name, kLongestName)) return Error::name_bad;
    FightGroups& all = player.world().record<FightGroups>();
    if (std::ranges::count(all.List, name, &FightGroup::Name)) return Error::name_taken;

    // Ids count up from LastID and are not reused, so a new group can't inherit the rounds stored
    // under a dissolved group's id.
    FightGroup group{.ID = ++all.LastID, .Name = name, .Members = {{player.id, 0}}};
    if (calendar::fightSeason.dayOf() < kRounds) {  // it plays at once, against who stands aside today
        FightGroup* idle = findIn(all, [](const FightGroup& other) { return other.Opponent == kNobody; });
        // Both sides are set at once. Without a partner the new group is marked kNobody, and the
        // next one founded today can find it.
        group.Opponent = idle ? idle->ID : kNobody;
        if (idle) idle->Opponent = group.ID;
    }
    // idle points into this list and must not be used from here on, because adding a group may
    // move the others.
    all.List.push_back(std::move(group));
    showGroup(player);
    return 0;
}

void showInvitation(Player& guest, const GroupInvitation& invitation) {
    const FightGroup* group = findIn(guest.world().peek<FightGroups>(), withId(invitation.GroupID));
    if (group && !groupOf(guest))
        guest.ask(CGFightGroupInviteNotice{.WhoInvite = invitation.From, .Fname = group->Name});
}

int invite(Player& player, const CGFightGroupInviteReq& request) {
    const FightGroup* group = groupOf(player);
    Player* guest = player.other(request.BeInvitePlayer);
    if (!group) return Error::no_team;
    if (leaderOf(*group) != player.id) return Error::team_leader_only;
    if (!guest) return Error::no_player;
    if (guest == &player) return Error::yourself;
    if (group->Members.size() >= kGroupSize) return Error::team_full;
    if (groupOf(*guest)) return Error::other_in_team;

    auto& open = player.world().record<FightGroups>().Invitations;
    // An older invitation is replaced, because it may name a group this leader has had before.
    // again then keeps a resident from scheduling a second answer.
    const bool again =
        std::erase_if(open, [&](const auto& one) { return one.From == player.id && one.To == guest->id; });
    open.push_back({player.id, guest->id, group->ID});
    showInvitation(*guest, open.back());
    if (guest->isResident() && !again)
        guest->actLater(kAnswerMs, CGFightGroupAnswerReq{.IsJoin = 1, .WhoInvite = player.id});
    return 0;
}

int answer(Player& player, const CGFightGroupAnswerReq& request) {
    FightGroups& all = player.world().record<FightGroups>();
    FightGroup* group = nullptr;
    std::erase_if(all.Invitations, [&](const GroupInvitation& one) {
        const bool answered = one.From == request.WhoInvite && one.To == player.id;
        // The group is looked up through the invitation's id. It stays null if the group has been
        // dissolved or there was no invitation, and accepting then ends in invite_old.
        if (answered) group = findIn(all, withId(one.GroupID));
        return answered;
    });
    if (!request.IsJoin) return 0;
    if (!group) return Error::invite_old;
    if (groupOf(player)) return Error::team_joined;
    if (group->Members.size() >= kGroupSize) return Error::team_full;
    // The season's income starts at 0, but today's whole income counts for the running round at
    // once, since incomes reads the day's tally.
    group->Members.push_back({player.id, 0});
    for (Player* member : membersOf(player.world(), *group)) {
        member->push(CGFightGroupJoinNotice{.JoinPlayer = player.id});
        showGroup(*member);
    }
    return 0;
}

/// With its leader the whole group goes.
void takeOut(Player& player) {
    World& world = player.world();
    FightGroups& all = world.record<FightGroups>();
    // The player must be in a group: the callers check that, as the pointer is not tested here.
    FightGroup& group = *findIn(all, withMember(player.id));
    // Decided before the removal, after which another member or none would stand first.
    const bool dissolves = leaderOf(group) == player.id;
    for (Player* member : membersOf(world, group)) {
        if (member->isResident()) continue;
        const CGFightGroupLeaveNotice notice{.LeavePlayer = player.id};
        if (dissolves) member->tell(CGFightGroupDismissNotice{});
        else member == &player ? member->tell(notice) : member->push(notice);
    }
    std::erase_if(group.Members, [&](const Member& member) { return member.PlayerID == player.id; });
    if (!dissolves) return;
    // The rounds go first, while group still has its id. An opponent keeps the old id in Opponent,
    // and roundOf then reports it as dissolved.
    world.record<FightRounds>(group.ID) = {};
    std::erase_if(all.List, withId(group.ID));
}

int kick(Player& player, const CGFightGroupKickReq& request) {
    const FightGroup* group = groupOf(player);
    if (!group) return Error::no_team;
    if (leaderOf(*group) != player.id) return Error::team_leader_only;
    // takeOut finds the group by the player it is given, so without this check a leader could
    // remove somebody from another group.
    if (!withMember(request.KickPlayer)(*group)) return Error::not_in_group;
    takeOut(*player.other(request.KickPlayer));
    return 0;
}

int leave(Player& player, const CGFightGroupLeaveReq&) {
    if (!groupOf(player)) return Error::no_team;
    takeOut(player);
    return 0;
}

/// A leader's group goes, with its name and its victories.
void leaveForGood(Player& player) {
    const FightGroup* group = groupOf(player);
    // Noted now, because takeOut may erase the group that the pointer leads to.
    const int led = group && leaderOf(*group) == player.id ? group->ID : 0;
    if (group) takeOut(player);
    FightGroups& all = player.world().record<FightGroups>();
    std::erase_if(all.Invitations,
                  [&](const auto& one) { return one.From == player.id || one.To == player.id; });
    // A champion row goes with its leader, who holds the first seat. Rows where the player held
    // another seat stay, with 0 in that seat.
    std::erase_if(all.Champions, [&](const auto& group) { return group.PlayerID1 == player.id; });
    for (auto& champion : all.Champions)
        for (int* member : {&champion.PlayerID2, &champion.PlayerID3})
            if (*member == player.id) *member = 0;
    const auto isPlayer = [&](const Member& member) { return member.PlayerID == player.id; };
    // The player may stand in the rounds of groups they belonged to or met, so the rounds of all
    // groups are searched. Just the entries go; the sums in Num and NumOpp stay as settled.
    for (const FightGroup& other : all.List)
        for (Round& round : player.world().record<FightRounds>(other.ID).List) {
            std::erase_if(round.MyList, isPlayer);
            std::erase_if(round.OppList, isPlayer);
            if (led && round.OppFid == led) round.OppFname.clear();
        }
}

/// Who looks around without a group is asked, once a day, by the residents nearest in level that have room.
void woo(Player& player) {
    // exchange marks today as used in the same step, so the day's chance is gone even if no leader
    // is found below.
    if (std::exchange(player.my<PlayerFightGroup>().WooedOn, today()) == today()) return;
    std::vector<Player*> leaders;
    for (const FightGroup& group : player.world().peek<FightGroups>().List)
        if (Player* leader = player.other(leaderOf(group));
            leader->isResident() && group.Members.size() < kGroupSize)
            leaders.push_back(leader);
    if (leaders.empty()) return;
    // min needs at least one leader, hence the check above. For a player at level 20, leaders at
    // 14 and 23 are 6 and 3 away, so the second is chosen.
    std::ranges::min(leaders, {}, [&](Player* leader) {
        return std::abs(leader->level() - player.level());
    })->actLater(kWooingMs, CGFightGroupInviteReq{.BeInvitePlayer = player.id});
}

/// Half of the residents stay free to be invited, and the last groups keep a seat.
void foundGroups(World& world) {
    constexpr const char* kNames[] = {"北方快车", "三人行", "风驰电掣", "铁三角",   "夜行货运队", "准点到达",
                                      "山海联运", "老司机", "汽笛合唱", "慢车也快", "一路绿灯"};
    constexpr size_t kFullGroups = 7;
    auto next = world.residents().begin();
    // Seven groups of three and four of two take 29 residents in turn, so the world must have at
    // least that many at its founding.
    for (size_t i = 0; i < std::size(kNames); ++i) {
        Player& leader = **next++;
        leader.act(CGFightGroupCreateReq{.Fname = kNames[i]});
        FightGroup* group = findIn(world.record<FightGroups>(), withMember(leader.id));
        // The comparison adds 1 from the eighth group on, which stops filling at two members. If
        // the group could not be created, the pointer is null and no seat is filled.
        while (group && group->Members.size() + (i >= kFullGroups) < kGroupSize)
            group->Members.push_back({(*next++)->id, 0});
    }
}

// --- The shop

/// Lists all goods, so that a client forgets the counts of the season before.
std::vector<CGFightGroupBuyLogElement>& boughtBy(Player& player) {
    PlayerFightGroup& mine = player.my<PlayerFightGroup>();
    // The counts of an earlier season are cleared at the first use in a new one, not at the
    // season's end.
    if (std::exchange(mine.Season, thisSeason()) != thisSeason()) mine.Bought.clear();
    for (const StaticFightGroupShopBean* row : StaticMgr::GetFightGroupShopKV()->m_vec)
        countOf(mine.Bought, &CGFightGroupBuyLogElement::GoodsID, row->id);
    return mine.Bought;
}

int buy(Player& player, const CGFightGroupBuyReq& request) {
    const auto* found = goodsIn(StaticMgr::GetFightGroupShopKV()->m_vec, request.GoodID);
    const FightGroup* group = groupOf(player);
    if (!found) return Error::not_for_sale;
    if (!group) return Error::no_team;
    const StaticFightGroupShopBean& goods = *found;
    int& bought = countOf(boughtBy(player), &CGFightGroupBuyLogElement::GoodsID, goods.id);
    int& score = player.my<PlayerFightGroup>().Score;
    if (bought >= goods.limit) return Error::sold_out;
    // The group's score is a condition and isn't spent; the price is taken from the player's own
    // points. All checks come before the first payment, so a refusal costs nothing.
    if (group->Score < goods.groupScore) return Error::team_level;
    if (score < goods.price) return Error::score;
    score -= goods.price;
    ++bought;
    player.award(goods.award, AWARD_SOURCE_FIGHTGROUP_SHOP);
    return 0;
}

void addListRules(Rules& rules) {
    rules.on<CGFightGroupGetListReq>([](Player& player, const CGFightGroupGetListReq& request,
                                        CGFightGroupGetListRes& reply) {
        const auto best = ranking(player.world());
        reply.AllNumber = static_cast<int>(best.size());
        for (const FightGroup* group : Page(best.size(), request.Page, kOnAPage).cut(best))
            reply.List.push_back(described(*group, CGFightGroupElement{.Fid = static_cast<double>(group->ID),
                                                                       .Score = group->Score,
                                                                       .Rank = 1.0 * rankIn(best, *group)}));
    });
    rules.on<CGFightGroupWinListReq>(
        [](Player& player, const CGFightGroupWinListReq& request, CGFightGroupWinListRes& reply) {
            const auto& champions = player.world().peek<FightGroups>().Champions;
            reply.AllNumber = static_cast<int>(champions.size());
            reply.List = Page(champions.size(), request.Page, kOnAPage).cut(champions);
        });
    rules.on<CGFightGroupOppReq>([](Player& player, const CGFightGroupOppReq& request) {
        player.push(roundOnPage(player, request.Page));
    });
    rules.on<CGFightGroupBuyLogReq>([](Player& player, const CGFightGroupBuyLogReq&,
                                       CGFightGroupBuyLogRes& reply) { reply.List = boughtBy(player); });
}
}  // namespace

void addFightGroupsRules(Rules& rules) {
    rules.onFounding("fight groups", foundGroups);
    // Each round day pair sets the opponents, and endRound settles and clears them. pair
    // overwrites Opponent, so the rounds of the day before must be settled by then.
    rules.onStart(calendar::day, pair);
    rules.onEnd(calendar::day, endRound);
    rules.onEnd(calendar::fightSeason, endSeason);
    rules.onEnter(showGroup);
    rules.onReady([](Player& player) {
        for (const GroupInvitation& one : player.world().peek<FightGroups>().Invitations)
            if (one.To == player.id) showInvitation(player, one);
    });
    rules.onFarewell(leaveForGood);
    rules.daily(showGroup);  // for a dialog that is open at midnight
    rules.onBeginning("earner", [](Player& player) { count(player, {.Income = 1'000'000'000}); });

    rules.on<CGFightGroupInfoReq>([](Player& player, const CGFightGroupInfoReq&, CGFightGroupInfoRes& reply) {
        constexpr int kSeasonFactor = 100;
        reply.Res = groupOf(player) ? 0 : Error::no_team;
        reply.StartTm = calendar::fightSeason.start(0) - kClientAddsMs;
        // Season and day share one number: day 5 of season 12 gives 1205.
        reply.SrData = thisSeason() * kSeasonFactor + calendar::fightSeason.dayOf();
        reply.Res ? woo(player) : showGroup(player);
    });
    rules.on<CGFightGroupCreateReq>(create);
    rules.on<CGFightGroupInviteReq>(invite);
    rules.on<CGFightGroupAnswerReq>(answer);
    rules.on<CGFightGroupKickReq>(kick);
    rules.on<CGFightGroupLeaveReq>(leave);
    rules.on<CGFightGroupBuyReq>(buy);
    addListRules(rules);
}
