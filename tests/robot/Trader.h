// The robot's trade in the zone, and the ledger that says where its cargo is.
#pragma once

#include <functional>
#include <optional>
#include <tuple>

#include "player/GamePlayer.h"
#include "server/Store.h"

class Trader {
 public:
    /// `wait` lets the answers come, or loses the line: false.
    Trader(std::function<int(int sides)> dice, std::function<bool()> wait)
        : dice_(std::move(dice)), wait_(std::move(wait)) {}

    /// One step, sensible or not: loading, a trip, equipment, a factory, a trade task.
    void trade();
    int moves = 0;  // of cargo, that the server allowed

    /// Cargo comes and goes only where a step says so: by that many units, unless the step is refused.
    void mayChangeBy(int64_t units) { allowed_ = units; }
    void heardTwice() { twice_ = true; }
    void mayChangeAnyhow() { total_.reset(); }
    /// The client can't know its stock, as after a login: like a dialog, the robot will ask for it.
    void forgetStock() { knowsStock_ = false; }
    /// After each step. `listen` lets all answers come.
    void compareBooks(Store& store, const std::function<void()>& listen);

 private:
    void load(int trainId);
    void drive(const TrainData& train);
    void equip(int trainId);
    void dispose();
    void produce();
    void doTask();
    template <class List>
    auto any(const List& list) {
        return *std::next(list.begin(), dice_(static_cast<int>(list.size())));
    }
    /// Mostly a count up to `most`, sometimes one that can't be.
    int count(int most) { return dice_(10) ? 1 + dice_(most) : any(std::vector{0, -1, most + 1, INT_MAX}); }

    std::function<int(int)> dice_;
    std::function<bool()> wait_;
    std::optional<int64_t> total_;
    int64_t allowed_ = 0;
    std::tuple<int, int, int, int> periods_;
    bool twice_ = false, knowsStock_ = false;
};
