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
    const std::vector<TrainMarketData>& GetPartDataVec(int level) { return InitMarketData(level), parts_; }
    const std::vector<TrainMarketData>& GetTrainMarketDataVec(int level) {
        return InitMarketData(level), trains_;
    }
    void SetNeedReInit() { needReInit_ = true; }
    const std::vector<TrainMarketData>& GetTrainRmbMarketDataVec() const { return rmb_; }

    void SetMtlr(const CGMarketTrainListRes& reply);

    static bool GetCanLevelShow(int level, const StaticTrainBean& train);

 private:
    void InitMarketData(int level);

    std::vector<TrainMarketData> parts_, trains_, rmb_;
    bool needReInit_ = true;
};
