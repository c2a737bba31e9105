// The login server: says whether there is an update, knows the accounts and gives out tickets for the game
// server.
#pragma once

#include <list>
#include <map>

#include "net/ServerConnection.h"
#include "server/Store.h"

struct Update {
    std::string baseUrl;
    int version = 0, bytes = 0;
    std::vector<std::string> files;  // each begins with "/"
};

class LoginServer {
 public:
    LoginServer(uint16_t port, Store& store) : listener_(port), store_(store) {}

    bool ok() const { return static_cast<bool>(listener_); }
    uint16_t port() const { return listener_.port(); }
    void step();
    void join(Socket client) {
        connections_.emplace_back(std::move(client), logged);
    }  // one that needn't knock
    /// True once for each ticket.
    bool redeem(int playerId, const std::string& token, const std::string& check);

    uint16_t gamePort = 0;
    bool everyoneHasARole = false;  // no role dialog for new players
    Update update;
    std::optional<Protocol> logged;

 private:
    struct Ticket {
        std::string token, check;
    };
    void answer(ServerConnection& connection, int id, WireReader body);
    int playerOf(const std::string& userId);

    Listener listener_;
    Store& store_;
    std::list<ServerConnection> connections_;
    std::map<int, Ticket> tickets_;
};
