// All players, present or away, real or resident, and the time that passes for them. What a rule changes here
// is saved as a whole before anybody hears of it.
#pragma once

#include <functional>
#include <map>
#include <vector>

#include "server/Rules.h"

class World {
 public:
    /// Only a world that is founded takes the seed; 0 leaves it to chance.
    explicit World(Store& store, unsigned seed = 0);
    ~World();

    Player* player(int id);          // null for an unknown id
    std::vector<Player*> players();  // by id
    const std::vector<Player*>& residents() const { return residents_; }
    std::vector<Player*> present();  // logged in now

    /// A record of everybody, or with a key one of many: record<Alliance>(id). To read and to change.
    template <class R>
    R& record(int key = 0) {
        return store_.get<R>(key);
    }
    /// Only to read: costs nothing at the next save.
    template <class R>
    const R& peek(int key = 0) {
        return store_.peek<R>(key);
    }

    /// For good: nothing of the player stays, and the line takes no further request.
    void forget(Player& player);

    /// From 0 up to 1, and in this world always the same for the same numbers: luck(player.id, today()).
    double luck(int a, int b = 0, int c = 0) const;
    int firstDay() const { return firstDay_; }  // a month before its first player came

    const Rules rules;

    // For the game server
    /// Takes over the computer's clock, unless that is behind. Only while nobody is there, who has been told
    /// another time.
    void setClock();
    /// Makes a player who is new, and sends the first messages.
    struct Newcomer {
        int passGuide = 0, province = 1;
        std::vector<std::string> beginnings;
    };
    Player& logIn(int id, ServerConnection& connection, const Newcomer& ifNew);
    /// Settles in their order the midnights and the delayed requests that are due.
    void advance();
    /// Saves the work. If that fails it is undone, and whoever was sent anything of it loses the line.
    bool savedOrUndone(const std::function<void()>& work);

 private:
    friend class Player;
    Player& add(int id);
    Player& create(int id, const Newcomer& how);
    void open();
    void found();
    void noteTime();
    void passMidnight(int day);
    void actOnDelayed();
    void renew(Player& player);

    Store& store_;
    std::map<int, Player> players_;
    std::vector<Player*> residents_;
    unsigned seed_;
    int firstDay_ = 0;
    bool opened_ = false;
    double nextDue_ = 0;  // a midnight or a delayed request
};
