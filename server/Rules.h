// What the game server does beyond its default answer, the reply with all fields zero. Each area of the game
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

#include "server/Player.h"

class Rules {
 public:
    Rules();  // with the rules of every area

    /// Handles a request. What the handler pushes goes out before the reply. Without the third argument a
    /// handler returns the reply's result code, or answers by pushing, or not at all.
    template <class Req, class F>
    void on(F handler) {
        add(Req::kId, Req::kName, [handler](Player& player, WireReader body) {
            Req request;
            if (!readBody(body, request)) return false;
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
    void onNewPlayer(Hook hook) { newPlayer_.push_back(std::move(hook)); }  // what a new player begins with
    void onReturn(Hook hook) {
        return_.push_back(std::move(hook));
    }  // before a login: catches up on the time away
    void onEnter(Hook hook) { enter_.push_back(std::move(hook)); }  // after a login: pushes its lists
    void regularly(Hook hook) {
        regular_.push_back(std::move(hook));
    }  // a few times a second, for what time does

    // For the game server
    bool handle(Player& player, int id, WireReader body) const;  // false: no rule, or a body cut short
    void newPlayer(Player& player) const { run(newPlayer_, player); }
    void returns(Player& player) const { run(return_, player); }
    void enter(Player& player) const { run(enter_, player); }
    void regular(Player& player) const { run(regular_, player); }

 private:
    using Handler = std::function<bool(Player&, WireReader)>;
    void add(int id, const char* name, Handler handler);
    static void run(const std::vector<Hook>& hooks, Player& player) {
        for (const Hook& hook : hooks) hook(player);
    }

    std::map<int, Handler> handlers_;
    std::vector<Hook> newPlayer_, return_, enter_, regular_;
};
