// What the game server does with a request; without a rule there is no answer. Each area of the game
// has a file rules/<Area>.cpp with one function, which is called by itself:
//
//     void addDepotRules(Rules& rules) {  // in rules/Depot.cpp
//         rules.on<CGTrainRenameReq>([](Player& player, const CGTrainRenameReq& req, CGTrainRenameRes& res) {
//         ... });
//     }
#pragma once

#include <functional>
#include <map>
#include <type_traits>
#include <vector>

#include "net/SecurePass.h"
#include "server/Player.h"
#include "server/Tally.h"

class Rules {
 public:
    Rules();  // with the rules of every area

    /// Handles a request. What the handler pushes goes out before the reply. Without the third argument a
    /// handler returns the reply's result code, or answers by pushing, or not at all. A guarded request only
    /// comes to it with the player's secure pass.
    template <class Req, class F>
    void on(F handler) {
        add(Req::kId, Req::kName, [handler](Player& player, WireReader body) {
            Req request;
            if (!readBody(body, request)) return false;
            if constexpr (constexpr auto pass = passField<Req>(); pass != nullptr) {
                if (!player.knowsPass(request.*pass))
                    return player.push(ReplyOf<Req>{.Res = Error::pass_wrong}), true;
            }
            if constexpr (std::is_invocable_r_v<int, F, Player&, const Req&>) {
                ReplyOf<Req> reply;
                reply.Res = handler(player, request);
                player.push(reply);
            } else if constexpr (std::is_invocable_v<F, Player&, const Req&>) {
                handler(player, request);
            } else {
                ReplyOf<Req> reply;
                handler(player, request, reply);
                player.push(reply);
            }
            return true;
        });
    }

    using Hook = std::function<void(Player&)>;
    /// What a new player begins with, and a resident too.
    void onNewPlayer(Hook hook) { newPlayer_.push_back(std::move(hook)); }
    /// A prepared start, for --begin-as NAME: changes a new player before the first login.
    void onBeginning(const std::string& name, Hook hook) { beginnings_.emplace(name, std::move(hook)); }
    /// Before a login: catches up on the time away.
    void onReturn(Hook hook) { return_.push_back(std::move(hook)); }
    /// After a login: pushes its lists.
    void onEnter(Hook hook) { enter_.push_back(std::move(hook)); }
    /// When the client has them all and shows the game: asks what waits for an answer. Boxes that open before
    /// are closed unseen.
    void onReady(Hook hook) { ready_.push_back(std::move(hook)); }
    /// A few times a second for who is present, for what time does.
    void regularly(Hook hook) { regular_.push_back(std::move(hook)); }
    /// What renews daily: before a player's first login of a day, or after midnight for who is present.
    void daily(Hook hook) { daily_.push_back(std::move(hook)); }

    /// Before the player's own records are deleted: takes the player out of what is shared.
    void onFarewell(Hook hook) { farewell_.push_back(std::move(hook)); }

    using TripHook = std::function<void(Player&, const Trip&)>;
    void onArrival(TripHook hook) { arrival_.push_back(std::move(hook)); }  // at every stop

    /// Once in every world, also in one that is older than this rule. The residents are there by then.
    using WorldHook = std::function<void(World&)>;
    void onFounding(const std::string& name, WorldHook hook) { foundings_.emplace(name, std::move(hook)); }
    /// Exactly once for each number of a cycle of the calendar, with now() at that midnight, however long ago
    /// it was. First what ends, the shorter before the longer; then what starts, the longer before the
    /// shorter.
    struct Turn {
        Cycle cycle;
        std::function<void(World&, int number)> hook;
    };
    void onEnd(const Cycle& cycle, decltype(Turn::hook) hook);
    void onStart(const Cycle& cycle, decltype(Turn::hook) hook);

    // For the world
    bool handle(Player& player, int id, WireReader body) const;  // false: no rule, or a body cut short
    bool hasRule(int id) const { return handlers_.contains(id); }
    void newPlayer(Player& player) const { run(newPlayer_, player); }
    void returns(Player& player) const { run(return_, player); }
    void enter(Player& player) const { run(enter_, player); }
    void ready(Player& player) const { run(ready_, player); }
    void regular(Player& player) const { run(regular_, player); }
    void renew(Player& player) const { run(daily_, player); }
    void farewell(Player& player) const { run(farewell_, player); }
    void arrives(Player& player, const Trip& trip) const { run(arrival_, player, trip); }
    bool hasBeginning(const std::string& name) const { return beginnings_.contains(name); }
    void begin(const std::string& name, Player& player) const;
    const std::map<std::string, WorldHook>& foundings() const { return foundings_; }
    const std::vector<Turn>& ends() const { return ends_; }
    const std::vector<Turn>& starts() const { return starts_; }

 private:
    using Handler = std::function<bool(Player&, WireReader)>;
    void add(int id, const char* name, Handler handler);
    template <class Hooks, class... More>
    static void run(const Hooks& hooks, Player& player, const More&... more) {
        for (const auto& hook : hooks) hook(player, more...);
    }

    std::map<int, Handler> handlers_;
    std::vector<Hook> newPlayer_, return_, enter_, ready_, regular_, daily_, farewell_;
    std::vector<TripHook> arrival_;
    std::multimap<std::string, Hook> beginnings_;
    std::map<std::string, WorldHook> foundings_;
    std::vector<Turn> ends_, starts_;
};
