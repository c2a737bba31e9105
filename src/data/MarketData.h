// What the market offers: trains and parts for the player's level, and what is sold for real money.
#pragma once

#include <vector>

#include "net/Messages.h"
#include "staticdata/StaticMgr.h"

struct TrainMarketData {
    enum Kind { Train, Part, Commodity } kind;
    int trainType;
    int part = 0;
    int commodity = 0;  // that contains the part

    StaticTrainBean* GetStb() const { return StaticMgr::GetTrain(trainType); }
};

class MarketData {
 public:
    MarketData();

    // For tokens; built again after SetNeedReInit, which follows every change of level
    const std::vector<TrainMarketData>& GetPartDataVec(int level) const {
        return InitMarketData(level), parts_;
    }
    const std::vector<TrainMarketData>& GetTrainMarketDataVec(int level) const {
        return InitMarketData(level), trains_;
    }
    void SetNeedReInit() { needReInit_ = true; }
    const std::vector<TrainMarketData>& GetTrainRmbMarketDataVec() const { return rmb_; }

    // A server's own lists, until the next change of level
    void SetMtlr(const CGMarketTrainListRes& reply);
    void SetMplr(const CGMarketPartListRes& reply);
    int64_t GetRefresRemainMs(int64_t now) const { return nextRefresh_ > now ? nextRefresh_ - now : 0; }

    static bool GetCanLevelShow(int level, const StaticTrainBean& train);

 private:
    void InitMarketData(int level) const;

    std::vector<TrainMarketData> rmb_;
    mutable std::vector<TrainMarketData> parts_, trains_;  // made when they are asked for
    mutable bool needReInit_ = true;
    int64_t nextRefresh_ = -1;
};
