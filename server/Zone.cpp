#include "server/Zone.h"

#include <algorithm>

#include "staticdata/StaticMgr.h"

namespace {

/// What the buildings that stand give of an effect: to that building, or with 0 to the zone as a whole.
int sumOfEffects(Player& player, int effect, int gainer) {
    int sum = 0;
    for (const ZoneBuilding& one : enterZone(player).Buildings) {
        if (!stands(one)) continue;
        for (const auto* row : StaticMgr::GetStaticNaBuildingLevelEffVec(one.Place.Bid, one.Lv))
            if (row->effect == effect && row->building == gainer) sum += row->value;
    }
    return sum;
}

}  // namespace

PlayerZone& enterZone(Player& player) {
    PlayerZone& zone = player.my<PlayerZone>();
    if (!std::exchange(zone.Founded, 1)) {
        for (const auto* first : StaticMgr::GetNaZoneOccupyKv()->m_vec)
            erect(player, first->building, first->column, first->row, first->mirrored);
    }
    return zone;
}

ZoneBuilding& erect(Player& player, int building, int x, int y, bool mirror) {
    PlayerZone& zone = enterZone(player);
    const auto* kind = StaticMgr::GetStaticZoneBuildShowBean(building);
    const bool hasTask = StaticMgr::GetStaticNaTaskBuildKv()->m_map.contains(building);
    if (hasTask && !std::ranges::count(zone.Tasks, building, &CGNaTaskBuildElement::Bid)) {
        zone.Tasks.push_back({.Bid = building, .St = NA_TASK_BUILD_STATE_FINISH});
        player.push(CGNaTaskBuildNotice{.Bid = building, .St = NA_TASK_BUILD_STATE_FINISH});
    }
    return zone.Buildings.emplace_back(
        ZoneBuilding{.Place = {.DataId = static_cast<double>(++zone.LastID),
                               .Bid = building,
                               .Landscape = kind && kind->type == NaBuilding_Type_Landscape,
                               .X = x,
                               .Y = y,
                               .Mirror = mirror,
                               .Scene = kOnThePlot},
                     .Lv = 1});
}

int buildingLevel(Player& player, int building) {
    for (const ZoneBuilding& one : enterZone(player).Buildings)
        if (one.Place.Bid == building && stands(one)) return one.Lv;
    return 0;
}

int ownEffect(Player& player, int building, int effect) {
    const auto* row =
        StaticMgr::GetStaticNaBuildingLevelEffBean(building, buildingLevel(player, building), effect);
    return row ? row->value : 0;
}

int landscapeEffect(Player& player, int building, int effect) {
    return sumOfEffects(player, effect, building);
}

int buildingEffect(Player& player, int building, int effect) {
    if (!buildingLevel(player, building)) return 0;
    return ownEffect(player, building, effect) + landscapeEffect(player, building, effect);
}

int prosperity(Player& player) { return sumOfEffects(player, NaBuildingEff_Landscape_FanRongDu, 0); }

int buildingDrawings(Player& player, int building) {
    const auto& drawings = player.my<PlayerZone>().Drawings;
    const auto found = std::ranges::find(drawings, building, &CGNaBuildingDrawingListElement::Bid);
    return found == drawings.end() ? 0 : found->Num;
}

void addBuildingDrawings(Player& player, int building, int change) {
    const int old = buildingDrawings(player, building), count = std::max(old + change, 0);
    auto& drawings = player.my<PlayerZone>().Drawings;
    std::erase_if(drawings, [&](const auto& drawing) { return drawing.Bid == building; });
    if (count) drawings.push_back({.Bid = building, .Num = count});
    player.push(CGNaBuildingDrawingChgNotice{.Bid = building, .ChgNum = count - old, .CurNum = count});
}

int zoneEventRound() {
    constexpr double kRoundMs = 4 * kHourMs;
    return static_cast<int>(now() / kRoundMs);
}

int zoneEvent(int station) {
    constexpr uint64_t kKinds = NaEventID_NaGoodsCostMut_Reduce, kOneIn = 6;
    if (!StaticMgr::GetStaticNaCargoFreshBean(station)) return 0;
    // Worked out from place and time, so that it is the same for everybody and needs no record.
    uint64_t dice = (uint64_t(zoneEventRound()) << 16) + uint64_t(station);
    for (int i = 0; i < 2; ++i) dice = (dice ^ dice >> 29) * 0x9e3779b97f4a7c15;
    const uint64_t event = (dice >> 32) % (kKinds * kOneIn) + 1;
    return event <= kKinds ? static_cast<int>(event) : 0;
}
