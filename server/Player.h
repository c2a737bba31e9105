// One player in the game, as the rules see them.
#pragma once

#include <set>

#include "base/Clock.h"
#include "foundation/Constants.h"
#include "foundation/Errors.h"
#include "net/ServerConnection.h"
#include "server/State.h"
#include "server/Store.h"

/// In milliseconds since 1970, as the records keep times.
inline double now() { return static_cast<double>(Clock::wallMs()); }

struct Price {
    BigNum gold;
    int64_t tokens = 0, gems = 0, crystals = 0;
    int64_t fame = 0, score = 0;  // the latter for what was spent before
};

class Player {
 public:
    Player(int id, Store& store, ServerConnection& connection)
        : id(id), store_(store), connection_(connection) {}

    const int id;
    bool listens = false;       // what is pushed before is lost
    bool hasLists = false;      // the client knows what the player owns, and can be told of changes
    int64_t nextSettling = 0;   // when time changes something next
    std::set<int> justBrought;  // goods that trains left at a station since its last list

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
        if (listens) connection_.send(message);
    }

    CGPlayerInfoNotice& info() { return my<PlayerProfile>().Info; }
    // Null for an unknown id. The next change of the list ends the pointer.
    CGStationListElement* station(int stationId);
    CGAddItemTrainNotice* train(int inBagId);
    CGAddItemCaptainNotice* captain(int inBagId);
    CGAddItemCaptainNotice* captainOfTrain(int trainId);

    // Amounts that change are told to the client as well.
    void addGold(const BigNum& change);
    void addToken(int64_t change);
    void addGems(int64_t change);
    void addCrystal(int64_t change);
    void addExp(const BigNum& change);  // levels rise with it
    /// 0, or the refusal that says what is missing: then nothing was paid.
    int pay(const Price& price);
    /// An amount that the player record has no field for, by its bag type.
    BigNum purse(int bagType);
    bool halfPrice();  // upgrades are cheaper now
    /// 0, or the refusal of a wrong secure pass.
    int checkPass(int key);

    /// Gives what an award or a purchase names by its bag type.
    void give(int bagType, int item, const BigNum& amount);
    /// An award group of the tables, shown to the player as coming from an AWARD_SOURCE_.
    void award(int group, int source, int sourceExtra = 0) {
        award(std::vector<int>{group}, source, sourceExtra);
    }
    /// Several at once, with one sum of each thing.
    void award(const std::vector<int>& groups, int source, int sourceExtra = 0);

 private:
    int add(int& amount, int64_t change);

    Store& store_;
    ServerConnection& connection_;
};
