// The daily city: crews of up to three bring goods to one city, or between two, and take awards for their
// points.
#include "server/records/DailyCity.h"

#include <algorithm>

#include "server/Platforms.h"
#include "server/Residents.h"
#include "staticdata/StaticMgr.h"

namespace {
enum Kind { kOneCity = 1, kTwoCities };
constexpr int kCrewSize = 3, kMostGoods = 9999, kWooedFromLevel = 10;
constexpr double kAnswerMs = 5 * kSecondMs, kWooingMs = 2 * kMinuteMs;
// Each draw asks luck for a number of its own: the cities use 420 to 422, the wooer 423, and the
// residents' work 429 and 430, because the kind is added to kWorkLuck.
constexpr int kCityLuck = 420, kWorkLuck = 428, kWooerLuck = 423;

using Member = CGDailyCityPlayerListElement;

bool isKind(int kind) { return kind == kOneCity || kind == kTwoCities; }

/// Between which trains go: the first such stations of the player.
std::vector<int> linkedStations(Player& player) {
    // The first own station that serves any other is kept, with those of the player's stations it
    // serves. If the player owns 3, 5 and 8, and 3 serves none while 5 serves 8 and 9, the result
    // is 5 and 8. If none serves any, all own stations remain.
    std::vector<int> own = stationsOf(player);
    for (const int first : own) {
        const std::vector<int> served = stationsServed(player, first);
        if (served.empty()) continue;
        // This erases from the vector the loop is walking, so the break must follow at once, and
        // first must be a copy.
        std::erase_if(own, [&](int one) { return one != first && !std::ranges::count(served, one); });
        break;
    }
    return own;
}

/// Everybody's goals are stations of their own: nobody could run a train to most of the others.
void chooseCities(Player& player, PlayerDailyCity& mine) {
    const std::vector<int> own = linkedStations(player);
    if (own.empty()) return;
    const auto draw = [&](int which, size_t of) {
        const double luck = player.world().luck(player.id, today(), kCityLuck + which);
        return static_cast<size_t>(luck * static_cast<double>(of));
    };
    const size_t first = draw(1, own.size());
    mine.City = own[draw(0, own.size())];
    mine.Twin1 = own[first];
    // The step from the first twin is between 1 and size - 1, so two or more stations give two
    // different twins: with 4 stations, first 2 and a draw of 1, the index is (2 + 1 + 1) % 4 = 0.
    // A single station is both twins.
    mine.Twin2 = own[(first + 1 + draw(2, own.size() - 1)) % own.size()];
}

// Renews the record at its first use on a new day, which clears counts, awards and Wooed and draws
// the cities. Changes to today's part must come through here, or they would land in an earlier
// day's record.
PlayerDailyCity& ofToday(Player& player) {
    PlayerDailyCity& mine = player.my<PlayerDailyCity>();
    if (mine.Day != today()) {
        mine = {.Day = today(), .Parts = {{}, {}}};
        chooseCities(player, mine);
    }
    return mine;
}

CityPart& partOf(Player& player, int kind) { return ofToday(player).Parts[kind == kTwoCities]; }

int goodsOf(Player& player, int kind) {
    if (!player.isResident()) {
        // Reads without renewing: a record from an earlier day counts as 0, so asking about a crew
        // mate doesn't draw their cities.
        const PlayerDailyCity& mine = player.peek<PlayerDailyCity>();
        return mine.Day == today() ? mine.Parts[kind == kTwoCities].Num : 0;
    }
    const auto* steps = StaticMgr::getStaticDailyCityScoreVec(kind);
    if (!steps || steps->empty()) return 0;
    // A resident's goods are worked out from the clock. If the last step needs 100 goods and luck
    // is 0.3, zeal is 1.0 and noon gives 50.
    const double zeal = 0.7 + player.world().luck(player.id, today(), kWorkLuck + kind);
    return static_cast<int>(steps->back()->threshold * zeal * (now() - startOfDay(today())) / kDayMs);
}

// The last step reached decides, so the steps must be sorted by rising threshold. With 10 goods
// for 1 point and 20 for 3, a count of 15 gives 1.
int pointsFor(int goods, int kind) {
    int points = 0;
    if (const auto* steps = StaticMgr::getStaticDailyCityScoreVec(kind))
        for (const StaticDailyCityScoreBean* step : *steps)
            if (goods >= step->threshold) points = step->score;
    return points;
}

// --- Crews

template <class Crews>
auto* findCrew(Crews& crews, int playerId, int kind) {
    // A template, so that peek's crews give a const pointer and record's a writable one. It leads
    // into List and holds until crews are added or removed.
    const auto found = std::ranges::find_if(crews.List, [&](const CityCrew& crew) {
        return crew.Kind == kind && std::ranges::count(crew.Members, playerId, &Member::PlayerID);
    });
    return found == crews.List.end() ? nullptr : &*found;
}

/// With the player, who may be the only one.
std::vector<Player*> crewOf(Player& player, int kind) {
    const CityCrew* crew = findCrew(player.world().peek<CityCrews>(), player.id, kind);
    // A player without a crew comes back alone, so callers read a size above 1 as being in a crew.
    if (!crew) return {&player};
    std::vector<Player*> all;
    for (const Member& member : crew->Members) all.push_back(player.other(member.PlayerID));
    return all;
}

std::vector<Member> listOf(Player& player, int kind) {
    std::vector<Member> list;
    for (Player* member : crewOf(player, kind)) list.push_back({member->id, goodsOf(*member, kind)});
    // The order must stay that of the crew's Members, because followResidents compares both by
    // index.
    return ledByPlayers(player.world(), std::move(list), &Member::PlayerID, &Member::Num);
}

void showCities(Player& player) {
    if (!player.listens) return;
    const PlayerDailyCity& mine = ofToday(player);
    player.push(CGDailyCityNotice{.StationID = mine.City,
                                  .StationID21 = mine.Twin1,
                                  .StationID22 = mine.Twin2,
                                  .Awardnum1 = mine.Parts[0].Awards,
                                  .Awardnum2 = mine.Parts[1].Awards,
                                  .List = listOf(player, kOneCity),
                                  .List2 = listOf(player, kTwoCities)});
}

void tellCrew(Player& player, int kind, const Member& one) {
    const CGDailyCityNumNotice notice{.PlayerId = one.PlayerID, .Num = one.Num, .Dctype = kind};
    for (Player* member : crewOf(player, kind)) member->push(notice);
}

/// Their work goes on with the clock, and with the players'.
void followResidents(Player& player) {
    // A resident's Num in the crew is the number last told, not the source of the count. Comparing
    // it with the fresh list sends notices for changes alone; players' goods are told by
    // countTrip.
    World& world = player.world();
    for (const int kind : {kOneCity, kTwoCities}) {
        const CityCrew* crew = findCrew(world.peek<CityCrews>(), player.id, kind);
        if (!crew) continue;
        const std::vector<Member> list = listOf(player, kind);
        for (size_t i = 0; i < list.size(); ++i) {
            if (!world.player(list[i].PlayerID)->isResident() || list[i].Num == crew->Members[i].Num)
                continue;
            findCrew(world.record<CityCrews>(), player.id, kind)->Members[i].Num = list[i].Num;
            tellCrew(player, kind, list[i]);
        }
    }
}

auto isInvitation(int kind, int from, int to) {
    return [=](const CityInvitation& one) { return one.Kind == kind && one.From == from && one.To == to; };
}

void showInvitation(Player& guest, const CityInvitation& one) {
    if (!findCrew(guest.world().peek<CityCrews>(), guest.id, one.Kind))
        guest.ask(CGDailyCityInviteNotice{.PlayerID = one.From, .Dctype = one.Kind});
}

int invite(Player& player, const CGDailyCityInviteReq& request) {
    const int kind = request.Dctype;
    Player* guest = player.other(request.PlayerID);
    if (!isKind(kind)) return Error::bad_request;
    if (!guest) return Error::no_player;
    if (guest == &player) return Error::yourself;
    if (crewOf(player, kind).size() >= kCrewSize) return Error::crew_full;
    if (crewOf(*guest, kind).size() > 1) return Error::other_in_crew;

    auto& open = player.world().record<CityCrews>().Invitations;
    // A repeated invitation is shown again but not stored twice, and a resident doesn't schedule a
    // second answer.
    const bool again = std::ranges::any_of(open, isInvitation(kind, player.id, guest->id));
    const CityInvitation invitation{kind, player.id, guest->id};
    if (!again) open.push_back(invitation);
    showInvitation(*guest, invitation);
    if (guest->isResident() && !again)
        guest->actLater(kAnswerMs, CGAnswerDailyCityReq{.IsJoin = 1, .PlayerID = player.id, .Dctype = kind});
    return 0;
}

int answer(Player& player, const CGAnswerDailyCityReq& request) {
    const int kind = request.Dctype;
    CityCrews& crews = player.world().record<CityCrews>();
    // The invitation is used up by any answer to it, a refusal or a failed join included.
    const bool invited = std::erase_if(crews.Invitations, isInvitation(kind, request.PlayerID, player.id));
    if (!request.IsJoin) return 0;
    if (!invited) return Error::invite_old;
    if (findCrew(crews, player.id, kind)) return Error::crew_joined;
    CityCrew* crew = findCrew(crews, request.PlayerID, kind);
    // An inviter without a crew starts one here. It has one member, so the size check below can't
    // fail and leave a crew of one behind.
    if (!crew) crew = &crews.List.emplace_back(CityCrew{kind, {{request.PlayerID, 0}}});
    if (crew->Members.size() >= kCrewSize) return Error::crew_full;
    crew->Members.push_back({player.id, 0});
    for (Player* member : crewOf(player, kind)) showCities(*member);
    return 0;
}

/// Who is left alone may join another crew.
void leaveCrews(Player& player) {
    CityCrews& crews = player.world().record<CityCrews>();
    std::erase_if(crews.Invitations,
                  [&](const auto& one) { return one.From == player.id || one.To == player.id; });
    for (const int kind : {kOneCity, kTwoCities}) {
        // Taken before the removal, since crewOf would no longer find the mates through this
        // player afterwards.
        std::vector<Player*> others = crewOf(player, kind);
        if (others.size() < 2) continue;
        std::erase(others, &player);
        std::erase_if(findCrew(crews, player.id, kind)->Members,
                      [&](const Member& member) { return member.PlayerID == player.id; });
        // A crew of three goes on as two, while one of two is dissolved.
        std::erase_if(crews.List, [](const CityCrew& crew) { return crew.Members.size() < 2; });
        for (Player* other : others) showCities(*other);
    }
}

/// Once a day, two residents team up and ask who has scored alone.
void woo(Player& player, int kind) {
    if (player.level() < kWooedFromLevel || crewOf(player, kind).size() > 1) return;
    // The flag is shared by both kinds and spent even when fewer than two residents are free, so a
    // player is wooed for at most one kind a day.
    if (std::exchange(ofToday(player).Wooed, 1)) return;
    std::vector<Player*> free = player.world().residents();
    std::erase_if(free, [&](Player* resident) { return crewOf(*resident, kind).size() > 1; });
    if (free.size() < 2) return;
    // Multiplying by size - 1 leaves room for pick + 1: with 5 free residents and luck 0.9 the
    // index is 3 and the partner 4.
    const auto pick = static_cast<size_t>(player.world().luck(player.id, today(), kWooerLuck) *
                                          static_cast<double>(free.size() - 1));
    // The partner is invited at once and answers after five seconds. The player is asked after two
    // minutes, which leaves time for the residents to form a crew with one seat free.
    free[pick]->act(CGDailyCityInviteReq{.PlayerID = free[pick + 1]->id, .Dctype = kind});
    free[pick]->actLater(kWooingMs, CGDailyCityInviteReq{.PlayerID = player.id, .Dctype = kind});
}

// --- Points and awards

/// A trip without the player's own hand carries no list of goods, and counts as one.
void countTrip(Player& player, const Trip& trip) {
    const PlayerDailyCity& mine = ofToday(player);
    const int64_t goods = !trip.goods.empty() ? std::ssize(trip.goods) : trip.gold > 0 ? trip.times : 0;
    // minmax sorts each pair, so 7 to 4 and 4 to 7 both match twins 4 and 7.
    const bool between = std::minmax(trip.from, trip.to) == std::minmax(mine.Twin1, mine.Twin2);
    // One trip can count for both kinds. Two cities come first, so if both would woo, that kind
    // takes the day's chance.
    for (const auto& [kind, counts] : {std::pair(kTwoCities, between), {kOneCity, trip.to == mine.City}}) {
        if (!counts || !goods) continue;
        int& num = partOf(player, kind).Num;
        num = static_cast<int>(std::min<int64_t>(num + goods, kMostGoods));
        tellCrew(player, kind, {player.id, num});
        if (player.listens && pointsFor(num, kind) > 0) woo(player, kind);
    }
}

int takeAward(Player& player, int kind) {
    const auto* awards = StaticMgr::getStaticDailyCityAwardVec(kind);
    if (!isKind(kind) || !awards) return Error::bad_request;
    int& taken = partOf(player, kind).Awards;
    // taken is both the number of awards had and the index of the next, so awards are taken in
    // their order.
    if (taken >= std::ssize(*awards)) return Error::done_already;
    const StaticDailyCityAwardBean& next = *(*awards)[static_cast<size_t>(taken)];
    int total = 0;
    // Goods become points member by member before they are added up. The total must reach the
    // award's score, and the player must have brought points too.
    for (const Member& member : listOf(player, kind)) total += pointsFor(member.Num, kind);
    if (total < next.score || pointsFor(goodsOf(player, kind), kind) <= 0) return Error::crew_points;
    ++taken;
    player.award(next.award, AWARD_SOURCE_DAILYCITY);
    return 0;
}

/// A morning's work is done, and residents have noticed.
void beginAsCarrier(Player& player) {
    constexpr int kToTheCity = 50, kBetweenTwo = 20;
    ofToday(player).Parts = {{.Num = kToTheCity}, {.Num = kBetweenTwo}};
    woo(player, kTwoCities);
}
}  // namespace

void addDailyCityRules(Rules& rules) {
    rules.onStart(calendar::day, [](World& world, int) {
        const CityCrews& crews = world.peek<CityCrews>();
        if (!crews.List.empty() || !crews.Invitations.empty()) world.record<CityCrews>() = {};
    });
    rules.daily([](Player& player) {
        const PlayerDailyCity& mine = ofToday(player);
        player.push(CGDailyCityStationChgNotice{mine.City, mine.Twin1, mine.Twin2});
        showCities(player);  // the client has just forgotten its crews, the player included
    });
    rules.onEnter(showCities);
    rules.onReady([](Player& player) {
        for (const CityInvitation& one : player.world().peek<CityCrews>().Invitations)
            if (one.To == player.id) showInvitation(player, one);
    });
    rules.onFarewell(leaveCrews);
    rules.regularly(followResidents);
    rules.onArrival(countTrip);
    rules.onBeginning("carrier", beginAsCarrier);

    rules.on<CGDailyCityInviteReq>(invite);
    rules.on<CGAnswerDailyCityReq>(answer);
    rules.on<CGGetDailyCityAwardReq>(
        [](Player& player, const CGGetDailyCityAwardReq& request, CGGetDailyCityAwardRes& reply) {
            reply.Res = takeAward(player, request.Dctype);
            // Read after takeAward, so that it includes an award just taken.
            reply.Awardnum = partOf(player, request.Dctype).Awards;
        });
}
