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

/// The user's next login begins a new railway; nobody reaches the old one any more.
int dropAccount(Player& player, const CGDropAccountWaitReq& request) {
    enum { kWrongPass = 1, kNoPassYet = 2 };
    if (!player.info().HasLock) return kNoPassYet;
    if (!player.knowsPass(request.KeyCode)) return kWrongPass;
    for (Account& account : player.world().record<Accounts>().List)
        if (account.PlayerID == player.id) account.UserID.clear();
    std::erase_if(player.world().record<Passwords>().List,
                  [&](const Password& one) { return one.PlayerID == player.id; });
    return 0;
}
}  // namespace

void addSettingsRules(Rules& rules) {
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
