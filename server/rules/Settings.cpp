// What the player has set: saved routes and the secure pass. And the end of an account.
#include <algorithm>

#include "server/Journeys.h"
#include "server/World.h"

namespace {
constexpr int kRoutePlaces = 10;

int saveRoute(Player& player, const CGSetSaveWpReq& request) {
    const bool known =
        std::ranges::all_of(request.List, [&](const auto& stop) { return player.station(stop.StationID); });
    if (!known || request.List.size() < 2 || request.List.size() > kMostStops || request.Wpid < 0 ||
        request.Wpid >= kRoutePlaces)
        return Error::no_route;
    auto& routes = player.my<PlayerRoutes>().List;
    std::erase_if(routes, [&](const CGWpListElement& route) { return route.Wpid == request.Wpid; });
    routes.push_back({.Wpid = request.Wpid, .WpList = request.List});
    return 0;
}

int setPass(Player& player, const CGSetSecurePassReq& request) {
    if (!player.knowsPass(request.OldPass)) return Error::pass_wrong;
    if (request.NewPass < 0) return Error::pass_empty;
    player.my<PlayerPurse>().Pass = request.NewPass;
    player.info().HasLock = 1;
    return 0;
}

/// Only the player's number stays taken. The user's next login begins a new railway.
void endAccount(Player& player) {
    World& world = player.world();
    for (Account& account : world.record<Accounts>().List) {
        if (account.PlayerID != player.id) continue;
        std::erase_if(world.record<RealNames>().List,
                      [&](const NamedUser& one) { return one.UserID == account.UserID; });
        account.UserID.clear();
    }
    std::erase_if(world.record<Passwords>().List,
                  [&](const Password& one) { return one.PlayerID == player.id; });
    world.forget(player);
}

/// Older games only cut off the login.
void forgetEnded(World& world) {
    for (const Account& account : world.peek<Accounts>().List)
        if (Player* player = world.player(account.PlayerID); player && account.UserID.empty())
            world.forget(*player);
}

void dropAccount(Player& player, const CGDropAccountWaitReq& request) {
    enum { kDropped, kWrongPass, kNoPassYet };
    const int result = !player.info().HasLock               ? kNoPassYet
                       : !player.knowsPass(request.KeyCode) ? kWrongPass
                                                            : kDropped;
    player.push(CGDropAccountWaitRes{.Res = result});
    if (result == kDropped) endAccount(player);
}
}  // namespace

void addSettingsRules(Rules& rules) {
    rules.onFounding("ended accounts", forgetEnded);
    rules.on<CGSetSaveWpReq>(saveRoute);
    rules.on<CGGetSaveWpReq>([](Player& player, const CGGetSaveWpReq&, CGGetSaveWpRes& reply) {
        for (int place = 0; place < kRoutePlaces; ++place)
            reply.AllWpList.push_back({.Wpid = place});  // free ones as well
        for (const CGWpListElement& route : player.my<PlayerRoutes>().List)
            if (route.Wpid < kRoutePlaces) reply.AllWpList[route.Wpid] = route;
    });
    rules.on<CGSetSecurePassReq>(setPass);
    rules.on<CGDropAccountWaitReq>(dropAccount);
}
