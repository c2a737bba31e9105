// The game server's connections: logs players in with the ticket that the login server gave them, hands their
// requests to the rules, and lets no answer out before the world is saved.
#pragma once

#include "server/LoginServer.h"
#include "server/World.h"

class GameServer {
 public:
    GameServer(uint16_t port, Store& store, LoginServer& login, unsigned seed = 0)
        : world(store, seed), lines_(port), login_(login) {}

    bool ok() const { return lines_.ok(); }
    uint16_t port() const { return lines_.port(); }
    void step();
    void join(Socket client) { lines_.join(std::move(client), logged); }  // one that needn't knock

    World world;
    std::vector<std::string> beginnings;  // of new players
    int passGuide = 0;                    // what new players get: 0 plays the first guide, 1 has played it
    std::optional<Protocol> logged;

 private:
    struct Client : ServerConnection {
        Client(Socket socket, std::optional<Protocol> logged) : ServerConnection(std::move(socket), logged) {
            time = now;
        }
        ~Client() {
            if (player && player->isOn(*this)) player->logOut();
        }
        Player* player = nullptr;
    };
    void receive(Client& client, int id, WireReader body);
    void answer(Client& client, int id, WireReader body);
    void logIn(Client& client, const CGLoginToGameReq& request);
    void followClock();

    Lines<Client> lines_;
    LoginServer& login_;
    int64_t nextRegular_ = 0;
    int64_t agreedAt_ = 0;  // with the computer's clock
};
