/*
 * Takes the alliance's points, stock and named buyers from a full reply, then keeps them current
 * as single purchases and changes of rights come in. Rights are kept as a list of player ids per
 * goods, and the questions about rights all go through one lookup. An empty list counts the same
 * as no list: the goods are open to everyone.
 */
#include "data/AllianceStore.h"

#include <algorithm>

void AllianceStore::setAlliedStore(const CGAllianceStoreGoodsRes& reply) {
    honour = reply.HonorNum;
    level = reply.StoreLv;
    rights_.clear();
    for (const auto& right : reply.RightList) rights_[right.GoodsID].push_back(right.PlayerId);
    stock_.clear();
    // Keeps the low 16 bits, so the count is never negative: -1 would be stored as 65535.
    for (const auto& goods : reply.List) stock_[goods.GoodsID] = static_cast<uint16_t>(goods.GoodsNum);
}

void AllianceStore::SetStoreRight(int goodsId, int playerId, bool canBuy) {
    // Without this test a second grant would list the player twice, and a withdrawal from somebody
    // not listed would erase end(), which is undefined.
    if (canBuy == hasRight(goodsId, playerId)) return;
    std::vector<int>& holders = rights_[goodsId];
    if (canBuy) holders.push_back(playerId);
    else holders.erase(std::ranges::find(holders, playerId));
}

void AllianceStore::buyOk(int goodsId, int price) {
    honour -= price;
    // The test stops the count at 0 and keeps operator[] from adding an entry for goods that were
    // not in the stock.
    if (getGoodsNum(goodsId) > 0) --stock_[goodsId];
}

int AllianceStore::getGoodsNum(int goodsId) const {
    const auto found = stock_.find(goodsId);
    return found == stock_.end() ? 0 : found->second;
}

const std::vector<int>* AllianceStore::GetRightVecByGoodsId(int goodsId) const {
    const auto found = rights_.find(goodsId);
    return found == rights_.end() ? nullptr : &found->second;
}

bool AllianceStore::isReserved(int goodsId) const {
    const auto* holders = GetRightVecByGoodsId(goodsId);
    return holders && !holders->empty();
}

bool AllianceStore::hasRight(int goodsId, int playerId) const {
    const auto* holders = GetRightVecByGoodsId(goodsId);
    return holders && std::ranges::count(*holders, playerId);
}
