// Trains, parts and captains of a player, as several rules need them.
#pragma once

#include <array>

#include "server/Player.h"
#include "staticdata/StaticTables.h"

/// 0, or the refusal of more trains or captains than there can be. Ask before anything is paid for them.
int checkLimit(Player& player, int bagType, int64_t more = 1);
CGAddItemTrainNotice& addTrain(Player& player, int type,
                               int station = 0);  // in the garage when the places are taken
/// With what an award says of it: zone carriages, carriages and group level, two digits each.
void addAwardedTrain(Player& player, int type, int extra);
void removeTrains(Player& player, const std::set<int>& ids);
void addPart(Player& player, int type, int number);      // below zero: takes them away
void addMaterial(Player& player, int type, int number);  // as well
int materials(Player& player, int type);
void addCaptain(Player& player, int type = 0);                            // 0: whoever comes
void pushCaptain(Player& player, const CGAddItemCaptainNotice& captain);  // after a change

/// A list of any length, in several messages. For notices that the client adds to what it knows.
template <class Notice, class Item>
void pushInParts(Player& player, std::vector<Item> Notice::* list, const std::vector<Item>& all,
                 Notice notice = {}) {
    constexpr size_t kAtOnce = 250;  // a message holds 64 kilobytes
    for (const Item& item : all) {
        if ((notice.*list).size() == kAtOnce) player.push(std::exchange(notice, {}));
        (notice.*list).push_back(item);
    }
    player.push(notice);
}

bool isOffered(const StaticTrainBean& train, int level);  // by the market
/// Whether the other shops let a player of this level have it: well ahead of the market, but not years.
bool isWithinReach(const StaticTrainBean& train, int level);
int trainsInService(Player& player);
bool isRunning(const CGAddItemTrainNotice& train);
/// Whether the captain has been paid and does his work.
bool works(const CGAddItemCaptainNotice& captain, double now);
/// The captain's percentage of a skill.
int skillPercent(CGAddItemCaptainNotice& captain, int skill);
struct SkillSlot {
    int &skill, &level;
};
std::array<SkillSlot, 5> skillSlots(CGItemListElementCaptain& captain);

/// How many trains of its type it took to make that one.
int trainsIn(const CGItemListElementTrain& train);

// Achievement effects, for trains of a type or a country, 0 for all trains
enum {
    kEffectRange = 4,
    kEffectSpeed,
    kEffectWeight,
    kEffectPower,
    kEffectSeats,
    kEffectOverload,
    kEffectEvolution,
    kEffectComfort,
    kGroupEffects = 3  // the same of the last three, for a country
};
/// The sum of an effect.
int64_t achieved(Player& player, int effect, int type);
int achievementLevel(Player& player, int trainType);
/// One of the last three, with what its country and all trains have of it.
int64_t achievedAlike(Player& player, int effect, const StaticTrainBean* type);

/// What a train can do, with all that helps it now.
struct TrainStats {
    TrainStats(Player& player, const CGAddItemTrainNotice& train, double now);
    const StaticTrainBean* type;
    int64_t speed, weight, power;
    double range;
    int64_t overload;                  // by zone carriages and their cargo, in 1/10000
    int passengers, cargo;             // places
    int placesOfType;                  // without carriages: what a captain's run pays
    int comfort;                       // in 1/10000
    int sameCityPercent, timePercent;  // of the captain
};

/// A standing train charges itself, a unit at a time: enough for running four hours a day.
inline constexpr double kChargeMs = 300'000;
void charge(Player& player, CGAddItemTrainNotice& train, double now);
