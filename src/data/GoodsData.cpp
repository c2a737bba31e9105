/*
 * Keeps goods in two maps that must agree: the items by id, and for each place the ids there in
 * order of arrival. Every change goes through put or remove, which update both.
 */
#include "data/GoodsData.h"

#include "staticdata/FuncFormulas.h"

bool GoodsData::isPassengers() const { return GetSgb() && type().subType == GOODS_SUB_TYPE_PASSENGERS; }

int GoodsData::GetGold() const {
    return static_cast<int>(Func::GetStationDistanceByID(goods.BeginStationID, goods.EndStationID) + 50);
}

// Rounds up to whole 500s: 1050 gold gives 1549 / 500 = 3, and 1000 gives 2.
int GoodsData::GetToken() const { return (GetGold() + 499) / 500; }

const GoodsData* Goods::find(int id) const {
    const auto found = items_.find(id);
    return found == items_.end() ? nullptr : &found->second;
}

const std::vector<int>& Goods::at(GoodsPlace place) const {
    static const std::vector<int> kNothing;
    const auto found = places_.find(place);
    return found == places_.end() ? kNothing : found->second;
}

void Goods::leave(const GoodsData& item) {
    // The item must be stored, because its place is used without a check for end().
    const auto place = places_.find(item.place);
    std::erase(place->second, item.id());
    if (place->second.empty()) places_.erase(place);
}

void Goods::put(const CGGoodsListElement& element, GoodsPlace place) {
    // Must come before the item is overwritten, since the old place is read from it.
    if (const GoodsData* known = find(element.GoodsID)) leave(*known);
    items_.insert_or_assign(element.GoodsID, GoodsData{element, place});
    places_[place].push_back(element.GoodsID);
}

void Goods::move(int id, GoodsPlace place) {
    // Passes a copy, because put overwrites the very item that this element belongs to.
    if (const GoodsData* item = find(id)) put(CGGoodsListElement(item->goods), place);
}

void Goods::remove(int id) {
    const auto found = items_.find(id);
    if (found == items_.end()) return;
    leave(found->second);
    items_.erase(found);
}

void Goods::removeAll(GoodsPlace place) {
    // Loops over a copy, because remove shortens the list and erases it with its last id.
    for (const int id : std::vector<int>(at(place))) remove(id);
}
