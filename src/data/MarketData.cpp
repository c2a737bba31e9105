#include "data/MarketData.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kOnSale = 1000, kRmbPart = 11;

TrainMarketData partRow(int part) {
    const StaticPartBean* row = StaticMgr::GetPart(part);
    return {TrainMarketData::Part, row ? row->train : 0, part};
}

}  // namespace

MarketData::MarketData() {
    for (const StaticTrainBean* train : StaticMgr::GetTrainVec()->m_vec)
        if (train->gems >= 1) rmb_.push_back({TrainMarketData::Train, train->id});
    for (const StaticCommodityBean* commodity : StaticMgr::GetCommodityKv()->m_vec) {
        const StaticCommodityIdsBean* content = StaticMgr::GetCommodityIds(commodity->id);
        if (commodity->itemType != kRmbPart || commodity->onSale < 1 || !content) continue;
        TrainMarketData row = partRow(content->part);
        row.kind = TrainMarketData::Commodity;
        row.commodity = commodity->id;
        rmb_.push_back(row);
    }
}

bool MarketData::GetCanLevelShow(int level, const StaticTrainBean& train) {
    return train.offered[std::clamp((level - 1) / 10, 0, 11)] == kOnSale;
}

void MarketData::InitMarketData(int level) const {
    if (!std::exchange(needReInit_, false)) return;
    parts_.clear();
    trains_.clear();
    for (const StaticTrainBean* train : StaticMgr::GetTrainVec()->m_vec) {
        if (!GetCanLevelShow(level, *train)) continue;
        trains_.push_back({TrainMarketData::Train, train->id});
        for (const int part : train->parts) parts_.push_back(partRow(part));
    }
}

void MarketData::SetMtlr(const CGMarketTrainListRes& reply) {
    trains_.clear();
    for (const CGMarketTrainListElement& element : reply.PartTrainList)
        trains_.push_back({TrainMarketData::Train, element.TrainTypeID});
}

void MarketData::SetMplr(const CGMarketPartListRes& reply) {
    constexpr double kNever = 9e15;
    nextRefresh_ =
        reply.NextRefreshTm >= 0 ? static_cast<int64_t>(std::min(reply.NextRefreshTm, kNever)) : -1;
    parts_.clear();
    for (const CGMarketPartListElement& element : reply.PartList)
        parts_.push_back(partRow(element.PartTypeID));
}
