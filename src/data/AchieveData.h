// The player's train achievements and what they add to the trains.
#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "net/Messages.h"

class AchieveData {
 public:
    int64_t getEffValue(int effect, int type) const;  // type 0: effects on all trains
    int64_t getCapPayReduce() const { return getEffValue(3, 0); }
    int64_t getRange(int type) const { return getEffValue(4, type); }
    int64_t getSpeed(int type) const { return getEffValue(5, type); }
    int64_t getWeight(int type) const { return getEffValue(6, type); }
    int64_t getPower(int type) const { return getEffValue(7, type); }
    int64_t getSit(int type) const { return getEffValue(8, type); }
    // The seat bonus, shared out between the two kinds that a train carries
    int64_t getPersionSit(int type, int passengerCode, int cargoCode) const;
    int64_t getCargoSit(int type, int passengerCode, int cargoCode) const;
    int getChaoZai(int type, int group) const { return sum(9, type, group); }
    int getJinHua(int type, int group) const { return sum(10, type, group); }
    int getComfort(int type, int group) const { return sum(11, type, group); }  // in 1/10000 of the income
    /// Tokens off the price of a level; with `raw` the percentage of one step.
    int getTrainLvUpToken(int level, int cost, bool raw) const;

    void onMsgAchieveEffNotice(const CGAchieveEffNotice& notice);
    void onMsgAchieveInfoRes(const CGAchieveInfoRes& reply);
    // False while the list has not been asked for
    bool OnMsgAchieveLvUpRes(const CGAchieveLvUpReq& request);
    bool OnMsgAchieveAttentionRes(const CGAchieveAttentionReq& request);

    const std::map<int64_t, CGAchieveEffListElement>& getAchieveEffMap() const { return effects_; }
    /// By train type; empty until the first reply.
    const std::optional<std::map<int, CGAchieveListElement>>& getAchieveMap() const { return achievements_; }

 private:
    int sum(int effect, int type, int group) const;
    CGAchieveListElement* achievement(int trainType);

    std::map<int64_t, CGAchieveEffListElement> effects_;  // key: type * 1000 + effect
    std::optional<std::map<int, CGAchieveListElement>> achievements_;
};
