// One group of passengers or consignment of cargo, and the store that knows where each of them is.
#pragma once

#include <compare>
#include <map>
#include <vector>

#include "foundation/Constants.h"
#include "net/Messages.h"
#include "staticdata/StaticMgr.h"

struct GoodsPlace {
    enum Kind { Station, Train } kind;
    int id;
    auto operator<=>(const GoodsPlace&) const = default;
};

struct GoodsData {
    CGGoodsListElement goods;
    GoodsPlace place;

    int id() const { return goods.GoodsID; }
    StaticGoodsBean* GetSgb() const { return StaticMgr::GetGoods(goods.GoodsTypeID); }
    const StaticGoodsBean& type() const { return orEmpty(GetSgb()); }
    bool isPassengers() const;
    bool GetLoaded() const { return place.kind == GoodsPlace::Train; }
    int GetGold() const;
    int GetToken() const;  // what green goods pay on arrival
};

/// Every item stands at exactly one place.
class Goods {
 public:
    const GoodsData* find(int id) const;
    /// The items of a place, in the order in which they came there.
    const std::vector<int>& at(GoodsPlace place) const;
    int size() const { return static_cast<int>(items_.size()); }

    void put(const CGGoodsListElement& element, GoodsPlace place);  // new, or from wherever it was
    void move(int id, GoodsPlace place);
    void remove(int id);
    void removeAll(GoodsPlace place);

 private:
    void leave(const GoodsData& item);
    std::map<int, GoodsData> items_;
    std::map<GoodsPlace, std::vector<int>> places_;
};
