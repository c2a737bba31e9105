// The player's fight group: season, rankings, opponents, and what was bought in its shop.
#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "data/Paged.h"
#include "net/Messages.h"

inline constexpr int FIGHT_GROUP_LIST_PER_PAGE = 3;

class FightGroupMgr {
 public:
    int64_t startTm = 0;
    int season = 0, round = 0;  // as they were told then: nobody does so again at midnight
    int64_t toldTm = 0;
    bool isLeader = false;
    std::optional<CGFightGroupInfoNotice> info;
    Paged<CGFightGroupGetListRes, FIGHT_GROUP_LIST_PER_PAGE> topList;
    Paged<CGFightGroupWinListRes, FIGHT_GROUP_LIST_PER_PAGE> winList;
    Paged<CGFightGroupOppRes, 1> opponents;  // a round on each page
    bool haveBuyLogData = false;

    void setFightGroupInfoRes(const CGFightGroupInfoRes& reply);
    const CGFightGroupOppRes* getFightGroupOpp() const;  // null when there is none to show
    void resetTopListPage();

    void setBuyLog(const CGFightGroupBuyLogRes& reply);
    int getBuyCount(int goodsId) const;
    void addBuyCount(int goodsId) { ++buyCounts_[goodsId]; }

    /// All but the season: the ranking may still be open, and found another.
    void forgetGroup();

 private:
    std::map<int, int> buyCounts_;
};
