// One player in the game, as the rules see them.
#pragma once

#include <set>

#include "foundation/Constants.h"
#include "foundation/Errors.h"
#include "net/ServerConnection.h"
#include "server/Calendar.h"
#include "server/State.h"
#include "server/Store.h"

class World;

inline constexpr int kFirstResident = 101, kResidents = 60;  // real players begin at 1001

struct Price {
    BigNum gold;
    int64_t tokens = 0, gems = 0, crystals = 0;
    int64_t greenCrystals = 0, equipMaterial = 0;
    int64_t fame = 0, score = 0;  // the latter for what was spent before
};

class Player {
 public:
    Player(int id, World& world, Store& store) : id(id), world_(world), store_(store) {}
    Player(const Player&) = delete;

    const int id;
    bool isResident() const { return id >= kFirstResident && id < kFirstResident + kResidents; }
    const std::string& name() { return peek<PlayerName>().NickName; }
    int level() { return peek<PlayerProfile>().Info.Level; }
    /// Any player, present or away, or null for an unknown id. One's own id is not unknown.
    Player* other(int playerId);
    World& world() { return world_; }

    // Of this login
    bool listens = false;       // what is pushed before is lost
    bool hasLists = false;      // the client knows what the player owns, and can be told of changes
    bool infoIsStale = false;   // set by a daily rule that changed what only the whole player record tells
    int64_t nextSettling = 0;   // when time changes something next
    std::set<int> justBrought;  // goods that trains left at a station since its last list

    /// The player's records of state.txt, to read and to change: my<PlayerTrains>(). They are saved before
    /// anything that was pushed or answered leaves the server.
    template <class R>
    R& my() {
        static_assert(std::string_view(R::kName).starts_with(kOfPlayers), "or it outlives its player");
        return store_.get<R>(id);
    }
    /// Only to read: costs nothing at the next save, so it is the way to look through many players.
    template <class R>
    const R& peek() {
        return store_.peek<R>(id);
    }

    /// Any message to the client. Who is away misses it, and learns how things are from the next login.
    template <class M>
    void push(const M& message) {
        if (!listens) return;
        connection_->send(message);
        wasSent_ = true;
    }
    /// News that must not be missed: who is away gets it after the lists of the next login.
    template <class M>
    void tell(const M& message) {
        hasLists ? push(message) : keep(frameOf(message));
    }
    /// A question that waits for its answer: who doesn't see the game now is asked by `Rules::onReady`.
    template <class M>
    void ask(const M& question) {
        if (hasLists) push(question);
    }
    void deliverMail();
    void forgetNewsOf(const std::string& name);  // that waits for the next login

    /// Makes a request in the player's name, which the rules handle like any other: for residents and
    /// prepared starts.
    template <class Req>
    void act(const Req& request) {
        actOn(frameOf(request));
    }
    /// The same after a while, be the server stopped meanwhile or not. By then it may well be refused.
    template <class Req>
    void actLater(double delayMs, const Req& request) {
        delay(delayMs, frameOf(request));
    }

    CGPlayerInfoNotice& info() { return my<PlayerProfile>().Info; }
    // Null for an unknown id. The next change of the list ends the pointer.
    CGStationListElement* station(int stationId);
    CGAddItemTrainNotice* train(int inBagId);
    CGAddItemTrainNotice* trainInService(int inBagId);  // null also for one in the garage
    CGAddItemCaptainNotice* captain(int inBagId);
    CGAddItemCaptainNotice* captainOfTrain(int trainId);

    // Amounts that change are told to the client as well.
    void addGold(const BigNum& change);
    void addToken(int64_t change);
    void addGems(int64_t change);
    void addCrystal(int64_t change);
    void addExp(const BigNum& change);  // levels rise with it
    /// 0, or the refusal that says what is missing: then nothing was paid.
    [[nodiscard]] int pay(const Price& price);
    /// The same for what may yet be paid back: it isn't spent before `countSpending`.
    [[nodiscard]] int payAhead(const Price& price);
    void countSpending(const Price& price);
    /// An amount that the player record has no field for, by its bag type.
    BigNum purse(int bagType);
    bool halfPrice();         // upgrades are cheaper now
    bool knowsPass(int key);  // the secure pass, when one is set

    /// Gives what an award or a purchase names by its bag type.
    void give(int bagType, int item, const BigNum& amount);
    /// An award group of the tables, shown to the player as coming from an AWARD_SOURCE_.
    void award(int group, int source, int sourceExtra = 0) {
        award(std::vector<int>{group}, source, sourceExtra);
    }
    /// Several at once, with one sum of each thing.
    void award(const std::vector<int>& groups, int source, int sourceExtra = 0);
    /// Shows what has been given, now or at the next login.
    void showAwards(const CGAwardGettedNotice& notice);

    bool isOn(const ServerConnection& connection) const { return connection_ == &connection; }
    void logOut();  // closes the line

 private:
    friend class World;
    template <class M>
    static std::string frameOf(const M& message) {
        WireWriter out;
        writeFrame(out, message);
        return std::string(out.bytes());
    }
    void keep(std::string frame);
    void actOn(std::string_view frame);
    void delay(double delayMs, std::string frame);
    int add(int& amount, int64_t change);

    World& world_;
    Store& store_;
    ServerConnection* connection_ = nullptr;
    bool exists_ = false;
    bool wasSent_ = false;  // something that isn't saved yet
};

/// A line for `showAwards`, of this moment.
CGAwardGettedListElement awarded(int bagType, int item, int number, int source, int sourceExtra = 0);
