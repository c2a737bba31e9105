// One player in the game, as the rules see them.
#pragma once

#include "net/ServerConnection.h"
#include "server/State.h"
#include "server/Store.h"

class Player {
 public:
    Player(int id, Store& store, ServerConnection& connection)
        : id(id), store_(store), connection_(connection) {}

    const int id;

    /// The player's records of state.txt, to read and to change: my<PlayerTrains>(). They are saved before
    /// anything that was pushed or answered leaves the server.
    template <class R>
    R& my() {
        return store_.get<R>(id);
    }
    /// The records that belong to everybody.
    template <class R>
    R& world() {
        return store_.get<R>(0);
    }

    /// Any message to the client.
    template <class M>
    void push(const M& message) {
        connection_.send(message);
    }

    CGPlayerInfoNotice& info() { return my<PlayerProfile>().Info; }
    // Amounts that change are told to the client as well.
    void addGold(const BigNum& change);
    void addToken(int change);
    void addGems(int change);
    void addCrystal(int change);
    void addExp(const BigNum& change);

 private:
    Store& store_;
    ServerConnection& connection_;
};
