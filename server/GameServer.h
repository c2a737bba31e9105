// The game server's connections: logs players in with the ticket that the login server gave them, hands their
// requests to the rules, and lets no answer out before the world is saved.
#pragma once

#include <list>
#include <memory>

#include "server/LoginServer.h"
#include "server/Rules.h"

class GameServer {
 public:
    GameServer(uint16_t port, Store& store, LoginServer& login)
        : listener_(port), store_(store), login_(login) {}

    bool ok() const { return static_cast<bool>(listener_); }
    uint16_t port() const { return listener_.port(); }
    void step();
    void join(Socket client) { clients_.emplace_back(std::move(client), logged); }  // one that needn't knock

    int passGuide = 0;  // what new players get: 0 plays the first guide, 1 has played it
    std::optional<Protocol> logged;

 private:
    struct Client {
        Client(Socket socket, std::optional<Protocol> logged) : connection(std::move(socket), logged) {}
        ServerConnection connection;
        std::unique_ptr<Player> player;
    };
    void receive(Client& client, int id, WireReader body);
    void answer(Client& client, int id, WireReader body);
    void logIn(Client& client, const CGLoginToGameReq& request);
    template <class F>
    void savedOrUndone(Client& client, F&& work);

    Listener listener_;
    Store& store_;
    LoginServer& login_;
    Rules rules_;
    std::list<Client> clients_;
    int64_t nextRegular_ = 0;
};
