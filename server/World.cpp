#include "server/World.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <random>

#include "base/Log.h"
#include "server/Journeys.h"
#include "server/Residents.h"

namespace {
/// A new world has been going for a while: every cycle has begun once, and there are results to look at.
constexpr int kDaysOfHistory = 30;
constexpr int kPlaysElsewhere = 2;

/// now() stands at a moment of the past.
struct Settling {
    explicit Settling(double time) { worldTime::settling = time; }
    ~Settling() { worldTime::settling = 0; }
};

/// One area's fault must not stop the calendar for all, and for ever.
void guarded(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        log(std::string("A rule of the calendar failed: ") + error.what());
    }
}

uint64_t mixed(uint64_t bits) {
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    return bits ^ bits >> 31;
}
}  // namespace

World::World(Store& store, unsigned seed) : store_(store), seed_(seed ? seed : std::random_device{}()) {
    setClock();
}

World::~World() {
    if (opened_) {
        noteTime();
        store_.save();
    }
    worldTime::ahead.reset();
}

Player& World::add(int id) { return players_.try_emplace(id, id, *this, store_).first->second; }

Player* World::player(int id) {
    const auto found = players_.find(id);
    return found != players_.end() && found->second.exists_ ? &found->second : nullptr;
}

std::vector<Player*> World::players() {
    std::vector<Player*> all;
    for (auto& [id, player] : players_)
        if (player.exists_) all.push_back(&player);
    return all;
}

std::vector<Player*> World::present() {
    std::vector<Player*> all;
    for (auto& [id, player] : players_)
        if (player.listens) all.push_back(&player);
    return all;
}

double World::luck(int a, int b, int c) const {
    uint64_t bits = seed_;
    for (const int number : {a, b, c})
        bits = mixed(bits + 0x9e3779b97f4a7c15 + static_cast<uint32_t>(number));
    return static_cast<double>(bits >> 11) / static_cast<double>(uint64_t{1} << 53);
}

Player& World::create(int id, const Newcomer& how) {
    Player& player = add(id);
    player.exists_ = true;
    player.info().PlayerID = id;
    player.info().IsPassGuide = how.passGuide;
    player.my<PlayerStations>().Provinces.List = {{std::max(how.province, 1), 1}};
    rules.newPlayer(player);
    return player;
}

Player& World::logIn(int id, ServerConnection& connection, const Newcomer& ifNew) {
    advance();
    const bool isNew = !player(id);
    Player& player = isNew ? create(id, ifNew) : add(id);
    if (player.listens) {  // or the other game would come back by itself, and throw out this one
        player.push(CGLoginToGameRes{.ErrorCode = kPlaysElsewhere});
        player.connection_->flush();
    }
    player.logOut();
    if (isNew && !ifNew.beginnings.empty()) {
        for (const std::string& name : ifNew.beginnings) rules.begin(name, player);
        player.my<PlayerMail>() = {};  // a prepared start begins in peace
    }
    renew(player);
    rules.returns(player);
    player.connection_ = &connection;
    player.listens = true;
    player.push(CGLoginToGameRes{});
    player.push(player.info());  // the client hears nothing that comes before its own record
    player.infoIsStale = false;
    rules.enter(player);
    return player;
}

void World::forget(Player& player) {
    player.connection_ = nullptr;  // stays open for the last answer
    player.logOut();
    rules.farewell(player);
    std::erase_if(record<DelayedRequests>().List,
                  [&](const DelayedRequest& one) { return one.PlayerID == player.id; });
    store_.forget(player.id);
    player.exists_ = false;
}

void World::renew(Player& player) {
    if (player.peek<PlayerDay>().Day == today()) return;
    player.my<PlayerDay>().Day = today();
    rules.renew(player);
    // Only when it has to be: the client goes back to its map with every player record.
    if (std::exchange(player.infoIsStale, false) && player.hasLists) player.push(player.info());
}

/// Also after work was undone: who exists is the store's to say.
void World::open() {
    for (auto& [id, player] : players_) player.exists_ = false;
    for (const int id : store_.owners<PlayerProfile>())
        if (store_.peek<PlayerProfile>(id).Info.PlayerID) add(id).exists_ = true;
    if (!peek<WorldCalendar>().Day) {
        const int first = today() - kDaysOfHistory;
        record<WorldCalendar>() = {.Seed = static_cast<int>(seed_), .FirstDay = first, .Day = first};
    }
    const WorldCalendar& calendar = peek<WorldCalendar>();
    seed_ = static_cast<unsigned>(calendar.Seed);
    firstDay_ = calendar.FirstDay;
    opened_ = true;
    nextDue_ = 0;
    found();
}

/// What this world hasn't got yet, be it new or older than a rule.
void World::found() {
    const Settling past(std::max(startOfDay(peek<WorldCalendar>().Day), peek<WorldClock>().Time));
    residents_.clear();
    for (int id = kFirstResident; id < kFirstResident + kResidents; ++id) {
        if (!player(id)) moveIn(create(id, {.passGuide = 1, .province = homeProvince(*this, id)}));
        residents_.push_back(player(id));
    }
    for (const auto& [name, hook] : rules.foundings()) {
        if (std::ranges::count(peek<WorldCalendar>().Founded, name, &Founding::Name)) continue;
        record<WorldCalendar>().Founded.push_back({name});
        guarded([&] { hook(*this); });
    }
}

void World::setClock() {
    const WorldClock& last = peek<WorldClock>();
    auto time = static_cast<double>(Clock::wallMs());
    // Who once played with a clock that was days ahead stays whole days ahead. Else none would begin until
    // the real time is there. Two at most pass at once: the last clock may have been behind, even by years.
    if (time < last.Time && last.Clock) {
        const double passed = std::clamp(time - last.Clock + kHourMs, 0.0, 2 * kDayMs);
        time += std::floor((last.Time + passed - time) / kDayMs) * kDayMs;
    }
    worldTime::ahead = std::max(time, last.Time) - static_cast<double>(Clock::steadyMs());
}

void World::noteTime() {
    record<WorldClock>() = {.Time = now(), .Clock = static_cast<double>(Clock::wallMs())};
}

void World::advance() {
    if (!opened_) open();
    const double time = now();
    if (time > peek<WorldClock>().Time + kMinuteMs) noteTime();
    if (time < nextDue_) return;
    const int lastDay = peek<WorldCalendar>().Day;
    for (;;) {
        const int tomorrow = peek<WorldCalendar>().Day + 1;
        const auto& delayed = peek<DelayedRequests>().List;
        const bool requestFirst = !delayed.empty() && delayed.front().Time < startOfDay(tomorrow);
        nextDue_ = requestFirst ? delayed.front().Time : startOfDay(tomorrow);
        if (nextDue_ > time) break;
        requestFirst ? actOnDelayed() : passMidnight(tomorrow);
    }
    if (peek<WorldCalendar>().Day == lastDay) return;
    for (Player* resident : residents_) keepUp(*resident);
    for (Player* player : present()) renew(*player);
}

void World::passMidnight(int day) {
    {
        // What arrived by then counts for the day that ends. Nobody played in the history of a new world.
        const Settling lastMoment(startOfDay(day) - 1);
        for (auto& [id, player] : players_) {
            if (player.exists_ && !player.isResident() && day > firstDay_ + kDaysOfHistory)
                guarded([&] { settleAll(player); });
        }
    }
    const Settling midnight(startOfDay(day));
    record<WorldCalendar>().Day = day;
    for (const Rules::Turn& turn : rules.ends()) {
        if (turn.cycle.dayOf(day - 1) == turn.cycle.lasts - 1)
            guarded([&] { turn.hook(*this, turn.cycle.number(day - 1)); });
    }
    for (const Rules::Turn& turn : rules.starts()) {
        if (turn.cycle.dayOf(day) == 0) guarded([&] { turn.hook(*this, turn.cycle.number(day)); });
    }
}

void World::actOnDelayed() {
    auto& delayed = record<DelayedRequests>().List;
    const DelayedRequest request = std::move(delayed.front());
    delayed.erase(delayed.begin());
    const Settling then(request.Time);
    if (Player* actor = player(request.PlayerID)) guarded([&] { actor->actOn(request.Frame); });
}

bool World::savedOrUndone(const std::function<void()>& work) {
    bool saved = false;
    try {
        work();
        saved = store_.save([this] { noteTime(); });  // so that every saved time stays in the past
    } catch (const std::exception& error) {
        log(std::string("A rule failed: ") + error.what());
    }
    if (!saved) {
        store_.revert();
        opened_ = false;
    }
    for (auto& [id, player] : players_) {
        if (std::exchange(player.wasSent_, false) && !saved) player.logOut();
    }
    return saved;
}
