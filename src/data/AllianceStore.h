// The alliance's store as the server last told it, with the purchases and the changes of rights since.
#pragma once

#include <map>
#include <vector>

#include "net/Messages.h"

class AllianceStore {
 public:
    int honour = 0, level = 0;
    std::vector<int> allMembers;  // whom the leader may give rights

    void setAlliedStore(const CGAllianceStoreGoodsRes& reply);
    void SetStoreRight(int goodsId, int playerId, bool canBuy);
    void buyOk(int goodsId, int price);

    int getGoodsNum(int goodsId) const;
    /// Null: nobody was ever named for these goods.
    const std::vector<int>* GetRightVecByGoodsId(int goodsId) const;
    /// Only those who are named may buy.
    bool isReserved(int goodsId) const;
    bool hasRight(int goodsId, int playerId) const;

 private:
    std::map<int, int> stock_;
    std::map<int, std::vector<int>> rights_;
};
