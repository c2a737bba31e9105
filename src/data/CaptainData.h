// A captain: drives a train, adds percentages to it, and sends it again by himself.
#pragma once

#include <vector>

#include "net/Messages.h"
#include "staticdata/StaticMgr.h"

struct SkillData {
    int id, level, slot;
};

struct CaptainData {
    CGItemListElement item;
    CGItemListElementCaptain captain;
    std::vector<int> wayStations;  // his saved route

    int id() const { return item.InBagID; }
    StaticCaptainBean* getScb() const { return StaticMgr::GetCapTain(captain.CaptainTypeID); }
    std::vector<SkillData> getSkillVec() const;
    bool hasSkill(int skill) const;
    int getMut(int skill) const;  // in percent
};
