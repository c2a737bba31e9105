// The login server: says whether there is an update, knows the accounts and gives out tickets for the game
// server.
#pragma once

#include <map>

#include "net/Messages.h"
#include "net/ServerConnection.h"
#include "server/Lines.h"
#include "server/Store.h"

struct Update {
    std::string baseUrl;
    int version = 0, bytes = 0;
    std::vector<std::string> files;  // each begins with "/"
};

class LoginServer {
 public:
    LoginServer(uint16_t port, Store& store) : lines_(port), store_(store) {}

    bool ok() const { return lines_.ok(); }
    uint16_t port() const { return lines_.port(); }
    void step();
    void join(Socket client) { lines_.join(std::move(client), logged); }  // one that needn't knock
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
    CLUserLoginRes logIn(const CLUserLoginReq& user);
    int playerOf(const std::string& userId);

    Lines<ServerConnection> lines_;
    Store& store_;
    std::map<int, Ticket> tickets_;
};
