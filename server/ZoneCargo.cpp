#include "server/ZoneCargo.h"

#include <algorithm>

#include "foundation/Func.h"
#include "server/Counts.h"
#include "server/Depot.h"
#include "server/Zone.h"

namespace {
/// Of a list of counts by a key, in which no count is 0.
template <class Count>
Count addTo(std::vector<Count>& counts, int Count::* key, int wanted, int change) {
    auto count = std::ranges::find(counts, wanted, key);
    if (count == counts.end()) (*(count = counts.insert(count, Count{}))).*key = wanted;
    count->Num = std::max(count->Num + change, 0);
    const Count result = *count;
    if (!result.Num) counts.erase(count);
    return result;
}
}  // namespace

int cargoInStock(Player& player, int cargo) {
    return countIn(player.my<PlayerZoneCargo>().Stock, &CGNaCargoListElement::Cid, cargo);
}

int storedIn(Player& player, int warehouse) {
    int sum = 0;
    for (const auto& [cargo, count] : player.my<PlayerZoneCargo>().Stock)
        if (orEmpty(StaticMgr::GetStaticNaCargoBean(cargo)).warehouse == warehouse) sum += count;
    return sum;
}

CGNaCargoListElement addCargo(Player& player, int cargo, int change) {
    return addTo(player.my<PlayerZoneCargo>().Stock, &CGNaCargoListElement::Cid, cargo, change);
}

// --- On trains

ZoneHaul haulOf(Player& player, const CGAddItemTrainNotice& train) {
    const CGItemListElementTrain& t = train.ItmeTrain;
    ZoneHaul haul(orEmpty(StaticMgr::GetTrain(t.TrainTypeID)), t.CarriageNum, t.NaCarriageNum);
    for (const auto& [cargo, count] : t.NaCargoList) haul.load(cargo, count);
    for (const CGTrainEquipListElement& piece : player.peek<PlayerEquipment>().List)
        if (piece.Trainid == train.ItemElement.InBagID) haul.fit(piece);
    return haul;
}

int cargoAboard(const CGAddItemTrainNotice& train, int cargo) {
    return countIn(train.ItmeTrain.NaCargoList, &CGItemListElementCargo::Cid, cargo);
}

void addCargoAboard(Player& player, CGAddItemTrainNotice& train, int cargo, int change) {
    if (!change) return;
    const auto count = addTo(train.ItmeTrain.NaCargoList, &CGItemListElementCargo::Cid, cargo, change);
    player.push(CGTrainCargoChgNotice{.Trainid = train.ItemElement.InBagID, .List = {count}});
}

void cargoDeparts(Player& player, const CGAddItemTrainNotice& train) {
    if (train.ItmeTrain.NaCargoList.empty()) return;
    const auto* event = StaticMgr::GetNaEventBean(zoneEvent(train.ItmeTrain.SrcStationID));
    addTo(player.my<PlayerZoneCargo>().Fares, &ZoneCount::Id, train.ItemElement.InBagID,
          static_cast<int>(haulOf(player, train).cost(event)));
}

void cargoArrives(Player& player, CGAddItemTrainNotice& train, int station) {
    if (train.ItmeTrain.NaCargoList.empty()) return;
    auto& fares = player.my<PlayerZoneCargo>().Fares;
    int fare = countIn(fares, &ZoneCount::Id, train.ItemElement.InBagID);
    addTo(fares, &ZoneCount::Id, train.ItemElement.InBagID, -fare);
    for (const auto& [cargo, count] : std::vector(train.ItmeTrain.NaCargoList)) {
        addCargoAboard(player, train, cargo, -std::min(fare, count));
        fare -= std::min(fare, count);
    }
    deliverForTasks(player, train, station);
}

// --- Equipment

void addEquipment(Player& player, int slot, int cargoType) {
    if (!cargoType) {
        const auto& all = StaticMgr::GetNaCargoKv()->m_vec;
        cargoType = all[static_cast<size_t>(Func::RandRange(0, static_cast<int>(all.size()) - 1))]->type;
    }
    auto& [lastId, pieces] = player.my<PlayerEquipment>();
    pieces.push_back({.Gid = static_cast<double>(++lastId),
                      .Eid = slot,
                      .Trainid = NetInvalidID,
                      .Ctype1 = cargoType,
                      .Ctype2 = cargoType});
    setEquipmentLevel(pieces.back(), 1);
    if (player.hasLists) player.push(CGTrainEquipNotice{.List = {pieces.back()}});
}

void setEquipmentLevel(CGTrainEquipListElement& piece, int level) {
    const auto value = [&](int cargoType, size_t effect) {
        const StaticNaEquipPropBean& row = orEmpty(StaticMgr::GetNaEquipPropBean(piece.Eid, cargoType));
        return row.firstValues[effect] + row.gains[effect] * (level - 1);
    };
    piece.Lv = level;
    piece.Value1 = value(piece.Ctype1, 0);
    piece.Value2 = value(piece.Ctype2, 1);
}

void takeOffEquipment(Player& player, int trainId) {
    CGTrainEquipNotice notice;
    for (CGTrainEquipListElement& piece : player.my<PlayerEquipment>().List) {
        if (piece.Trainid != trainId) continue;
        piece.Trainid = NetInvalidID;
        notice.List.push_back(piece);
    }
    if (!notice.List.empty()) player.push(notice);
}

void pushEquipment(Player& player) {
    pushInParts(player, &CGTrainEquipNotice::List, player.my<PlayerEquipment>().List, {.IsAll = 1});
}

// --- Drawings

const std::vector<CGZoneDrawingUIElement>& trainDrawings(Player& player) {
    return player.my<PlayerTrainDrawings>().List;
}

void addTrainDrawings(Player& player, int trainType, int change) {
    constexpr int kFullSet = 5;
    auto& drawings = player.my<PlayerTrainDrawings>().List;
    const int sets = addTo(drawings, &CGZoneDrawingUIElement::TrainTypeId, trainType, change).Num / kFullSet;
    if (!sets) return;
    addTo(drawings, &CGZoneDrawingUIElement::TrainTypeId, trainType, -sets * kFullSet);
    player.give(BagType_Train, trainType, sets);
    player.showAwards({{awarded(BagType_Train, trainType, sets, AWARD_SOURCE_SYSTEM_SEND)}});
}
