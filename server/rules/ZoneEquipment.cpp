// Equipment of trains: fitted, taken off, raised and sold. And the sale of drawings of trains.
#include <algorithm>

#include "server/Depot.h"
#include "server/Rules.h"
#include "server/ZoneCargo.h"

namespace {
constexpr int kMaterialOfPiece = 5;  // and half of what its levels took
constexpr int kCrystalsOfDrawing = 10;

CGTrainEquipListElement* pieceOf(Player& player, double gid) {
    auto& pieces = player.my<PlayerEquipment>().List;
    const auto piece = std::ranges::find(pieces, gid, &CGTrainEquipListElement::Gid);
    return piece == pieces.end() ? nullptr : &*piece;
}

CGTrainEquipListElement* fittedTo(Player& player, int trainId, int slot) {
    for (CGTrainEquipListElement& piece : player.my<PlayerEquipment>().List)
        if (piece.Trainid == trainId && piece.Eid == slot) return &piece;
    return nullptr;
}

/// Puts a piece, or none, into a slot of a standing train. What was there goes back to the bag.
int refit(Player& player, int trainId, int slot, CGTrainEquipListElement* piece) {
    const CGAddItemTrainNotice* train = player.trainInService(trainId);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    if (!orEmpty(StaticMgr::GetTrain(train->ItmeTrain.TrainTypeID)).mostZoneCarriages)
        return Error::conditions;
    CGTrainEquipListElement* old = fittedTo(player, trainId, slot);
    if (!old && !piece) return Error::done_already;
    ZoneHaul haul = haulOf(player, *train);
    haul.fit(piece ? *piece : CGTrainEquipListElement{.Eid = slot});
    if (haul.units() > haul.room()) return Error::cargo_aboard;

    CGTrainEquipNotice notice;
    for (const auto& [changed, place] :
         {std::pair<CGTrainEquipListElement*, int>(old, NetInvalidID), {piece, trainId}}) {
        if (!changed) continue;
        changed->Trainid = place;
        notice.List.push_back(*changed);
    }
    player.push(notice);
    return 0;
}

int fit(Player& player, const CGNaEquipOnTrainReq& request) {
    CGTrainEquipListElement* piece = pieceOf(player, request.Gid);
    if (!piece) return Error::gone;
    if (piece->Trainid != NetInvalidID) return Error::equipment_fitted;
    return refit(player, request.Trainid, piece->Eid, piece);
}

void takeOff(Player& player, const CGNaEquipOffTrainReq& request, CGNaEquipOffTrainRes& reply) {
    const CGTrainEquipListElement* piece = fittedTo(player, request.Trainid, request.Eid);
    reply.Res = refit(player, request.Trainid, request.Eid, nullptr);
    if (!reply.Res) reply.Gid = piece->Gid;
}

Price priceOfLevel(int level) {
    Price price;
    if (const auto* costs = StaticMgr::GetNaEquipLvupCostVec(level))
        for (const StaticNaEquipLvupCostBean* cost : *costs)
            (cost->kind ? price.greenCrystals : price.equipMaterial) += cost->amount;
    return price;
}

void raisePiece(Player& player, const CGNaEquipLvUpReq& request, CGNaEquipLvUpRes& reply) {
    CGTrainEquipListElement* piece = pieceOf(player, request.Gid);
    reply.Res = !piece                                             ? Error::gone
                : !StaticMgr::GetNaEquipLvupCostVec(piece->Lv + 1) ? Error::train_max_level
                                                                   : player.pay(priceOfLevel(piece->Lv + 1));
    if (reply.Res) return;
    setEquipmentLevel(*piece, piece->Lv + 1);
    reply = {.Lv = piece->Lv, .Value1 = piece->Value1, .Value2 = piece->Value2};
}

int sell(Player& player, const CGNaEquipSellReq& request) {
    const CGTrainEquipListElement* piece = pieceOf(player, request.Gid);
    if (!piece) return Error::gone;
    if (piece->Trainid != NetInvalidID) return Error::equipment_fitted;
    int64_t spent = 0;
    for (int level = 2; level <= piece->Lv; ++level) spent += priceOfLevel(level).equipMaterial;
    std::erase_if(player.my<PlayerEquipment>().List,
                  [&](const auto& sold) { return sold.Gid == request.Gid; });
    player.give(BagType_Na_EquipMaterial, 0, kMaterialOfPiece + spent / 2);
    return 0;
}

int sellDrawings(Player& player, const CGNaTrainDrawingSellReq& request) {
    const auto& drawings = trainDrawings(player);
    const auto held = std::ranges::find(drawings, request.TrainTypeId, &CGZoneDrawingUIElement::TrainTypeId);
    if (held == drawings.end() || request.Num < 1 || request.Num > held->Num) return Error::items;
    addTrainDrawings(player, request.TrainTypeId, -request.Num);
    player.give(BagType_Na_GreenCrystal, 0, int64_t{kCrystalsOfDrawing} * request.Num);
    return 0;
}
}  // namespace

void addZoneEquipmentRules(Rules& rules) {
    rules.on<CGNaEquipOnTrainReq>(fit);
    rules.on<CGNaEquipOffTrainReq>(takeOff);
    rules.on<CGNaEquipLvUpReq>(raisePiece);
    rules.on<CGNaEquipSellReq>(sell);
    rules.on<CGNaTrainDrawingSellReq>(sellDrawings);
}
