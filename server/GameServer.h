// The game server's connections: logs players in with the ticket that the login server gave them, hands their
// requests to the rules, and lets no answer out before the world is saved.
#pragma once

#include <list>

#include "server/LoginServer.h"
#include "server/World.h"

class GameServer {
 public:
    GameServer(uint16_t port, Store& store, LoginServer& login, unsigned seed = 0)
        : world(store, seed), listener_(port), login_(login) {}

    bool ok() const { return static_cast<bool>(listener_); }
    uint16_t port() const { return listener_.port(); }
    void step();
    void join(Socket client) { clients_.emplace_back(std::move(client), logged); }  // one that needn't knock

    World world;
    std::vector<std::string> beginnings;  // of new players
    int passGuide = 0;                    // what new players get: 0 plays the first guide, 1 has played it
    std::optional<Protocol> logged;

 private:
    struct Client {
        Client(Socket socket, std::optional<Protocol> logged) : connection(std::move(socket), logged) {
            connection.time = now;
        }
        ServerConnection connection;
        Player* player = nullptr;
    };
    void receive(Client& client, int id, WireReader body);
    void answer(Client& client, int id, WireReader body);
    void logIn(Client& client, const CGLoginToGameReq& request);

    Listener listener_;
    LoginServer& login_;
    std::list<Client> clients_;
    int64_t nextRegular_ = 0;
};
