// The design office and the institute: draws for green crystals, so many a day, and their records.
#include "server/records/ZoneDraws.h"

#include <algorithm>

#include "foundation/Func.h"
#include "server/Rules.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "staticdata/StaticMgr.h"

namespace {

constexpr int kMostAtOnce = 999;  // of the event's designs, which no day limits
constexpr int kRecordsKept = 45;  // of each kind

PlayerZoneDraws& drawsOf(Player& player) {
    PlayerZoneDraws& draws = player.my<PlayerZoneDraws>();
    if (const int day = today(); draws.Day != day) draws = {.Day = day, .Records = draws.Records};
    return draws;
}

/// One of the day's counters.
struct Allowance {
    int building, effect;
    int PlayerZoneDraws::* used;

    int most(Player& player) const { return buildingEffect(player, building, effect); }
    int left(Player& player) const { return std::max(most(player) - drawsOf(player).*used, 0); }
};
constexpr Allowance kDesigns{NA_BUILDING_ID_DESIGN, NaBuildingEff_Landscape_Design,
                             &PlayerZoneDraws::Designs},
    kEquipment{NA_BUILDING_ID_RESEARCH, NaBuildingEff_Landscape_Research_1, &PlayerZoneDraws::Equipment},
    kTrainDrawings{NA_BUILDING_ID_RESEARCH, NaBuildingEff_Landscape_Research_2, &PlayerZoneDraws::Trains};

int payDraws(Player& player, int type, int count, const Allowance* allowance) {
    if (count < 1 || count > kMostAtOnce) return Error::bad_request;
    if (allowance && count > allowance->left(player)) return Error::limit;
    const int price = count * orEmpty(StaticMgr::GetNaLotteryCostBean(type)).cost;
    if (const int error = player.pay({.greenCrystals = price})) return error;
    if (allowance) drawsOf(player).*allowance->used += count;
    return 0;
}

/// Each as often as it is to be drawn. What a plot still lacks comes more often, and most of all the last
/// building, for which some would wait for weeks; the event has only landscapes beyond the plainest.
std::vector<int> buildingLots(Player& player, bool event) {
    const auto& all = StaticMgr::GetNaZoneBuildShowKv()->m_vec;
    const auto lacks = [&](const StaticZoneBuildShowBean* kind) {
        return kind->type != NaBuilding_Type_Landscape && !buildingLevel(player, kind->id) &&
               !buildingDrawings(player, kind->id);
    };
    const int often = std::ranges::count_if(all, lacks) == 1 ? 16 : 8;
    std::vector<int> lots;
    for (const auto* kind : all) {
        const bool landscape = kind->type == NaBuilding_Type_Landscape;
        if (event && (!landscape || kind->quality < 2)) continue;
        lots.insert(lots.end(),
                    landscape     ? std::max(5 - kind->quality, 1)
                    : lacks(kind) ? often
                                  : 4,
                    kind->id);
    }
    return lots;
}

std::vector<int> trainLots() {
    std::vector<int> lots;
    for (const auto* train : StaticMgr::GetTrainVec()->m_vec)
        if (train->mostZoneCarriages > 0) lots.push_back(train->id);
    return lots;
}

/// Draws drawings of one bag type, records them, gives them and shows them to the player.
void drawDrawings(Player& player, const std::vector<int>& lots, int count, int bagType, int recordKind) {
    if (lots.empty()) return;
    auto& records = drawsOf(player).Records;
    std::map<int, int> drawn;
    for (int i = 0; i < count; ++i) {
        const int lot = lots[Func::RandRange(0, static_cast<int>(lots.size()) - 1)];
        ++drawn[lot];
        records.insert(records.begin(), {.Kind = recordKind, .Cid = lot, .Tm = now()});
    }
    int kept = 0;
    std::erase_if(records,
                  [&](const ZoneDraw& one) { return one.Kind == recordKind && ++kept > kRecordsKept; });

    CGAwardGettedNotice notice;
    for (const auto& [item, number] : drawn) {
        player.give(bagType, item, number);
        notice.AwardGettedList.push_back(awarded(bagType, item, number, AWARD_SOURCE_ADD2_LOTTERY));
    }
    player.showAwards(notice);
}

int design(Player& player, const CGNaBuildingDesignLottoryReq& request) {
    const bool event = request.Type == NA_LOTTERY_DESIGN_ACTIVE;
    if (!event && request.Type != NA_LOTTERY_DESIGN_NORMAL) return Error::bad_request;
    if (event && !calendar::designEvent.isOpen()) return Error::closed;
    if (const int error = payDraws(player, request.Type, request.Num, event ? nullptr : &kDesigns))
        return error;
    drawDrawings(player, buildingLots(player, event), request.Num, BagType_Na_BuildingDrawing,
                 event ? NA_RECORD_DESIGN_ACTIVE : NA_RECORD_DESIGN_NORMAL);
    return 0;
}

int research(Player& player, const CGNaResearchLottoryReq& request) {
    if (request.Type < NA_LOTTERY_RESEARCH_1 || request.Type > NA_LOTTERY_RESEARCH_TRAIN_DRAWING)
        return Error::bad_request;
    const bool trains = request.Type == NA_LOTTERY_RESEARCH_TRAIN_DRAWING;
    if (const int error = payDraws(player, request.Type, request.Num, trains ? &kTrainDrawings : &kEquipment))
        return error;
    if (trains) {
        drawDrawings(player, trainLots(), request.Num, BagType_Na_TrainDrawing,
                     NA_RECORD_RESEARCH_TRAIN_DRAWING);
    } else {
        for (int i = 0; i < request.Num; ++i) addEquipment(player, request.Type);  // the kind is the slot
        player.showAwards(
            {{awarded(BagType_Na_Equip, request.Type, request.Num, AWARD_SOURCE_ADD2_LOTTERY)}});
    }
    return 0;
}

void listRecords(Player& player, const CGNaLotteryRecordReq& request, CGNaLotteryRecordRes& reply) {
    if (request.Type != NA_RECORD_DESIGN_NORMAL && request.Type != NA_RECORD_DESIGN_ACTIVE &&
        request.Type != NA_RECORD_RESEARCH_TRAIN_DRAWING)
        reply.Res = Error::bad_request;
    for (const ZoneDraw& one : drawsOf(player).Records)
        if (one.Kind == request.Type)
            reply.List.push_back(
                {.Index = static_cast<int>(reply.List.size()), .Cid = one.Cid, .Tm = one.Tm});
}

}  // namespace

void addZoneDrawsRules(Rules& rules) {
    rules.on<CGNaBuildingDesignUIReq>([](Player& player, const auto&, CGNaBuildingDesignUIRes& reply) {
        const int inEvent = calendar::designEvent.isOpen() ? kMostAtOnce : 0;
        reply = {.Lv = buildingLevel(player, NA_BUILDING_ID_DESIGN),
                 .Num = kDesigns.left(player),
                 .Max = kDesigns.most(player),
                 .InActive = inEvent > 0,
                 .ActiveNum = inEvent,
                 .ActiveMax = inEvent};
    });
    rules.on<CGNaResearchUIReq>([](Player& player, const auto&, CGNaResearchUIRes& reply) {
        reply = {.Lv = buildingLevel(player, NA_BUILDING_ID_RESEARCH),
                 .Num = kEquipment.left(player),
                 .Max = kEquipment.most(player),
                 .DrawNum = kTrainDrawings.left(player),
                 .DrawMax = kTrainDrawings.most(player)};
    });
    rules.on<CGNaBuildingDesignLottoryReq>(design);
    rules.on<CGNaResearchLottoryReq>(research);
    rules.on<CGNaLotteryRecordReq>(listRecords);
}
