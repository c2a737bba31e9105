#include "data/MarketData.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kOnSale = 1000, kRmbPart = 11;

TrainMarketData partRow(int part) {
    const StaticPartBean* row = StaticMgr::GetPart(part);
    return {TrainMarketData::Part, row ? row->i(3) : 0, part};
}

}  // namespace

MarketData::MarketData() {
    for (const StaticTrainBean* train : StaticMgr::GetTrainVec()->m_vec)
        if (train->i(20) >= 1) rmb_.push_back({TrainMarketData::Train, train->i(0)});
    for (const StaticCommodityBean* commodity : StaticMgr::GetCommodityKv()->m_vec) {
        const StaticCommodityIdsBean* content = StaticMgr::GetCommodityIds(commodity->i(0));
        if (commodity->i(6) != kRmbPart || commodity->i(4) < 1 || !content) continue;
        TrainMarketData row = partRow(content->i(1));
        row.kind = TrainMarketData::Commodity;
        row.commodity = commodity->i(0);
        rmb_.push_back(row);
    }
}

bool MarketData::GetCanLevelShow(int level, const StaticTrainBean& train) {
    return train.i(21 + std::clamp((level - 1) / 10, 0, 11)) == kOnSale;
}

void MarketData::InitMarketData(int level) {
    if (!std::exchange(needReInit_, false)) return;
    parts_.clear();
    trains_.clear();
    for (const StaticTrainBean* train : StaticMgr::GetTrainVec()->m_vec) {
        if (!GetCanLevelShow(level, *train)) continue;
        trains_.push_back({TrainMarketData::Train, train->i(0)});
        for (int column = 33; column <= 36; ++column) parts_.push_back(partRow(train->i(column)));
    }
}

void MarketData::SetMtlr(const CGMarketTrainListRes& reply) {
    trains_.clear();
    for (const CGMarketTrainListElement& element : reply.PartTrainList)
        trains_.push_back({TrainMarketData::Train, element.TrainTypeID});
}
