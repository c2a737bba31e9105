// The zone's plot: building, moving, taking back and raising buildings, their tasks, and the zone's events.
#include "server/records/ZoneBuildings.h"

#include <algorithm>

#include "server/Rules.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "staticdata/StaticMgr.h"

namespace {

constexpr int kPlot = 1;               // of the tables
constexpr int kCrystalsOfQuality = 3;  // for a drawing that is sold; less than any draw costs
constexpr int kAwardTaken = 1;         // has a text of its own
/// What a player gets for reading the guide: a first warehouse, its factory, a flower bed, and the means
/// to build them even after all the draws of a day.
constexpr int kFirstDrawings[] = {21, 11, 101}, kFirstCrystals = 300;

using Need = CGZoneBuildDrawingCheckElement;
using Needs = std::vector<Need>;

// Null for an id that the table lacks. Requests answer that with Error::gone or go through
// orEmpty.
const StaticZoneBuildShowBean* kindOf(int building) {
    return StaticMgr::GetStaticZoneBuildShowBean(building);
}
bool isLandscape(const StaticZoneBuildShowBean& kind) { return kind.type == NaBuilding_Type_Landscape; }

// Finds a building whether it stands or lies in the bag, so callers must check which. The pointer
// leads into the player's own list: don't keep it across a call that adds or removes buildings.
ZoneBuilding* withId(Player& player, double dataId) {
    auto& all = enterZone(player).Buildings;
    const auto found = std::ranges::find(all, dataId, [](const auto& one) { return one.Place.DataId; });
    return found == all.end() ? nullptr : &*found;
}

/// Null unless it stands on the plot.
ZoneBuilding* standing(Player& player, double dataId) {
    ZoneBuilding* building = withId(player, dataId);
    return building && stands(*building) ? building : nullptr;
}

/// The player's only one of a kind that is no landscape.
ZoneBuilding* theOne(Player& player, int building) {
    // One in the bag counts too. checkStep relies on that to refuse a second factory or warehouse
    // while the first is packed away, and raiseBuilding has to check for itself that the one it
    // gets stands.
    for (ZoneBuilding& one : enterZone(player).Buildings)
        if (one.Place.Bid == building && !one.Place.Landscape) return &one;
    return nullptr;
}

int countStanding(Player& player, int building) {
    return static_cast<int>(std::ranges::count_if(enterZone(player).Buildings, [&](const auto& one) {
        return one.Place.Bid == building && stands(one);
    }));
}

// A landscape may stand as often as its row says, anything else once. Pieces in the bag don't
// count, so a player can own more of a landscape than may stand.
bool mayOneMoreStand(Player& player, int building) {
    const auto* landscape = StaticMgr::GetNaLandscapeBean(building);
    return countStanding(player, building) < (landscape ? landscape->most : 1);
}

// --- Room

struct Cells {
    // Half open: endX and endY are the first cells past the building.
    int x, y, endX, endY;
};

// Mirroring swaps width and depth. A kind of 3 columns and 2 rows at (4, 5) ends at (7, 7),
// mirrored at (6, 8).
Cells cellsOf(const CGZoneBuildElement& place) {
    const auto& kind = orEmpty(kindOf(place.Bid));
    return {place.X, place.Y, place.X + (place.Mirror ? kind.rows : kind.columns),
            place.Y + (place.Mirror ? kind.columns : kind.rows)};
}

// Returns 0 if the place is free. It changes nothing, so the requests call it before they pay or
// store anything.
int checkRoom(Player& player, const CGZoneBuildElement& place) {
    if (place.Mirror > 1) return Error::bad_request;
    const auto& plot = orEmpty(StaticMgr::GetStaticNaZoneCommonBean(kPlot));
    const Cells a = cellsOf(place);
    // An end equal to the plot's size is still inside, as ends are exclusive: on 20 columns, a
    // building 3 wide may start at 17 at most.
    if (a.x < 0 || a.y < 0 || a.endX > plot.columns || a.endY > plot.rows) return Error::off_plot;
    for (const ZoneBuilding& other : enterZone(player).Buildings) {
        // A building doesn't block itself, so it can shift by one cell or turn where it stands.
        // What is in the bag keeps its old X and Y but takes no room.
        if (!stands(other) || other.Place.DataId == place.DataId) continue;
        const Cells b = cellsOf(other.Place);
        // They overlap only if their spans cross on both axes. Touching is allowed: columns 0 to 3
        // and 3 to 5 share no cell, as 3 < 3 fails.
        if (a.x < b.endX && b.x < a.endX && a.y < b.endY && b.y < a.endY) return Error::no_room;
    }
    return 0;
}

// Works on a copy that keeps id and kind. Callers check the copy first and store the same result
// after, so a refused request leaves the building as it was.
CGZoneBuildElement placedBy(const auto& request, CGZoneBuildElement place) {
    place.X = request.X;
    place.Y = request.Y;
    place.Mirror = request.Mirror;
    place.Scene = kOnThePlot;
    return place;
}

// --- What a step to the next level needs; building is the step from level 0

Needs costsOf(Player& player, const StaticZoneBuildShowBean& kind, int level) {
    // Curr is what the player has now and Need what the step takes. The same list serves the
    // client's display, the check and the payment, so the three can't drift apart.
    Needs costs;
    // Landscapes have rows of their own under ten times their id, all other buildings share those
    // under 0. The row is that of the level to be reached: landscape 101 going from 2 to 3 reads
    // 1010 and 3, building 11 reads 0 and 3. No rows means no costs.
    const auto* rows =
        StaticMgr::GetStaticNaBuildingLevelCostBeanVec(isLandscape(kind) ? kind.id * 10 : 0, level + 1);
    if (!rows) return costs;
    for (const auto* row : *rows) {
        // Any kind of row that is neither drawings nor cargo is counted, and paid in payStep, as
        // green crystals. A new kind needs a branch in both places.
        const int has = row->kind == NaNeed_Drawings ? buildingDrawings(player, kind.id)
                        : row->kind == NaNeed_Cargo  ? cargoInStock(player, row->cargo)
                                                     : player.info().GreenCrystal;
        costs.push_back({.Cid = row->kind == NaNeed_Drawings ? kind.id : row->cargo,
                         .Type = row->kind,
                         .Curr = has,
                         .Need = row->amount});
    }
    return costs;
}

// Conditions must be met but are not spent. They are looked up by the level the building has now,
// while costsOf looks up the next one: a step from 2 to 3 reads conditions of 2 and costs of 3.
Needs conditionsOf(Player& player, const StaticZoneBuildShowBean& kind, int level) {
    Needs conditions;
    const auto* rows = StaticMgr::GetStaticNaBuildingLevelNeedBeanVec(kind.id, level);
    if (!rows) return conditions;
    // A row without a building asks for prosperity. One with a building asks how many of it stand,
    // so those in the bag don't help.
    for (const auto* row : *rows) {
        conditions.push_back(
            {.Cid = row->building,
             .Type = row->building ? NaNeed_Building : NaNeed_Prosperity,
             .Curr = row->building ? countStanding(player, row->building) : prosperity(player),
             .Need = row->amount});
    }
    return conditions;
}

// The order of the list decides which refusal the player sees. at() throws for a type without an
// entry, so a new need must be added to the map as well.
int firstLack(const Needs& needs) {
    static const std::map<int, int> kRefusals{{NaNeed_Drawings, Error::no_drawing},
                                              {NaNeed_Cargo, Error::items},
                                              {NaNeed_GreenCrystals, Error::green_crystals},
                                              {NaNeed_Prosperity, Error::prosperity},
                                              {NaNeed_Building, Error::building_missing}};
    for (const Need& need : needs)
        if (need.Curr < need.Need) return kRefusals.at(need.Type);
    return 0;
}

// Returns 0 if the step can be taken, and changes nothing. Conditions come before costs, so a
// player who lacks both is told of the condition.
int checkStep(Player& player, const StaticZoneBuildShowBean& kind, int level) {
    // Level 0 means a new building. theOne also finds one in the bag, which must be put back
    // instead of built anew; mayOneMoreStand sets the limit for landscapes.
    if (level == 0 && (theOne(player, kind.id) || !mayOneMoreStand(player, kind.id)))
        return Error::building_limit;
    if (level >= StaticMgr::getStaticNabuildMaxLv(isLandscape(kind))) return Error::building_max;
    if (const int error = firstLack(conditionsOf(player, kind, level))) return error;
    return firstLack(costsOf(player, kind, level));
}

/// All of it or nothing. `left` gets the new counts of the cargo.
int payStep(Player& player, const StaticZoneBuildShowBean& kind, int level,
            std::vector<CGNaCargoListElement>& left) {
    // Has to come before the first payment: the loop below has no way to refuse or to give
    // anything back.
    if (const int error = checkStep(player, kind, level)) return error;
    for (const Need& cost : costsOf(player, kind, level)) {
        if (cost.Type == NaNeed_Drawings) addBuildingDrawings(player, kind.id, -cost.Need);
        else if (cost.Type == NaNeed_Cargo) left.push_back(addCargo(player, cost.Cid, -cost.Need));
        else player.give(BagType_Na_GreenCrystal, 0, -cost.Need);
    }
    return 0;
}

// --- The requests

int buildFromDrawing(Player& player, const CGNaCreateBuildReq& request, CGNaCreateBuildRes& reply) {
    const auto* kind = kindOf(request.DrawingId);
    if (!kind) return Error::gone;
    // Room is checked before payStep, which takes the drawings and goods. In the other order a
    // player would pay for a place that is then refused.
    if (const int error = checkRoom(player, placedBy(request, {.Bid = kind->id}))) return error;
    if (const int error = payStep(player, *kind, 0, reply.List)) return error;
    reply.DataId = erect(player, kind->id, request.X, request.Y, request.Mirror).Place.DataId;
    return 0;
}

// Puts back a building that was taken up. It costs nothing, and the record is the same one, so id
// and level are kept.
int buildFromBag(Player& player, const CGNaCreateBuildReq& request, CGNaCreateBuildRes& reply) {
    ZoneBuilding* building = withId(player, request.DataId);
    if (!building || stands(*building)) return Error::gone;
    // The limit is checked again because others of the kind may have been built while this one lay
    // in the bag.
    if (!mayOneMoreStand(player, building->Place.Bid)) return Error::building_limit;
    if (const int error = checkRoom(player, placedBy(request, building->Place))) return error;
    building->Place = placedBy(request, building->Place);
    reply.DataId = request.DataId;
    return 0;
}

// Both id and kind must match a building on the plot. The number standing doesn't change, so there
// is no limit to check here, only room.
int moveBuilding(Player& player, const CGNaMoveBuildReq& request) {
    ZoneBuilding* building = standing(player, request.DataId);
    if (!building || building->Place.Bid != request.Bid) return Error::gone;
    if (const int error = checkRoom(player, placedBy(request, building->Place))) return error;
    building->Place = placedBy(request, building->Place);
    return 0;
}

int takeBack(Player& player, const CGNaRecycleBuildReq& request) {
    ZoneBuilding* building = standing(player, request.DataId);
    if (!building || building->Place.Bid != request.Bid) return Error::gone;
    // Compares by the order of the enum: types before NaBuilding_Type_Factory can't be taken up.
    // Inserting a type there changes what this refuses.
    if (orEmpty(kindOf(request.Bid)).type < NaBuilding_Type_Factory) return Error::building_stays;
    // Goods are kept by warehouse, so one that still holds some has to stay on the plot until it
    // is empty.
    if (storedIn(player, request.Bid)) return Error::warehouse_in_use;
    building->Place.Scene = kInTheBag;
    return 0;
}

// Only what lies in the bag can go. A standing building gets the same answer as an unknown id and
// has to be taken back first.
int throwAway(Player& player, const CGNaBuildUIDelReq& request) {
    const bool was = std::erase_if(enterZone(player).Buildings, [&](const ZoneBuilding& one) {
        return one.Place.DataId == request.DataId && !stands(one);
    });
    return was ? 0 : Error::gone;
}

int sellDrawings(Player& player, const CGNaBuildingDrawingSellReq& request) {
    const auto* kind = kindOf(request.Bid);
    if (!kind) return Error::gone;
    // A number below 1 would turn the sale round: drawings would be added and crystals taken.
    if (request.Num < 1) return Error::bad_request;
    if (request.Num > buildingDrawings(player, kind->id)) return Error::no_drawing;
    addBuildingDrawings(player, kind->id, -request.Num);
    // Five drawings of quality 2 bring 5 * 2 * 3 = 30 crystals. The product is reckoned in 64
    // bits, so a large number can't overflow.
    player.give(BagType_Na_GreenCrystal, 0, int64_t{request.Num} * kind->quality * kCrystalsOfQuality);
    return 0;
}

// Accepts null, so that callers can pass on the result of a search as it is. Null, a building in
// the bag and an unknown kind are all Error::gone.
int raiseBuilding(Player& player, ZoneBuilding* building, std::vector<CGNaCargoListElement>& left) {
    const auto* kind = building && stands(*building) ? kindOf(building->Place.Bid) : nullptr;
    if (!kind) return Error::gone;
    // Lv is still the old level here, which is what payStep expects. Raising it first would charge
    // for the step after.
    if (const int error = payStep(player, *kind, building->Lv, left)) return error;
    ++building->Lv;
    return 0;
}

void checkDrawing(Player& player, const CGNaBuildDrawingCheckReq& request, CGNaBuildDrawingCheckRes& reply) {
    const auto* kind = kindOf(request.BuildId);
    if (!kind) {
        reply.Res = Error::gone;
        return;
    }
    // Res tells whether the question could be answered, BuildRes whether the building could be
    // built now. The assignment replaces the whole reply, so conditions are appended after it.
    reply = {.BuildRes = checkStep(player, *kind, 0),
             .Landscape = isLandscape(*kind),
             .List = costsOf(player, *kind, 0)};
    for (const Need& condition : conditionsOf(player, *kind, 0)) reply.List.push_back(condition);
}

void checkLevelUp(Player& player, const CGNaBuildLvupCheckReq& request, CGNaBuildLvupCheckRes& reply) {
    const auto* kind = kindOf(request.BuildId);
    // Without an id the kind alone must do, which works only for buildings that are the player's
    // only one. Landscapes have to be asked for by id.
    const ZoneBuilding* building =
        request.DataId ? withId(player, request.DataId) : theOne(player, request.BuildId);
    if (!kind || !building || building->Place.Bid != kind->id || !stands(*building)) {
        reply.Res = Error::gone;
        return;
    }
    // List holds the costs alone here. A condition that isn't met shows only in BuildRes.
    reply = {.Lv = building->Lv,
             .BuildRes = checkStep(player, *kind, building->Lv),
             .Landscape = isLandscape(*kind),
             .CurNum = countStanding(player, kind->id),
             .List = costsOf(player, *kind, building->Lv)};
}

int awardTask(Player& player, const CGNaTaskBuildAwardReq& request) {
    auto& tasks = enterZone(player).Tasks;
    const auto task = std::ranges::find(tasks, request.Bid, &CGNaTaskBuildElement::Bid);
    const auto& rows = StaticMgr::GetStaticNaTaskBuildKv()->m_map;
    if (task == tasks.end() || !rows.contains(request.Bid)) return Error::conditions;
    // The stored state is what makes the award a single one: a repeated request ends here with its
    // own answer and gets nothing.
    if (task->St == NA_TASK_BUILD_STATE_AWARD) return kAwardTaken;
    task->St = NA_TASK_BUILD_STATE_AWARD;
    player.award(rows.at(request.Bid)->award, AWARD_SOURCE_NaTaskBuild);
    return 0;
}

int completeGuide(Player& player, const CGNaGuideCompleteReq&) {
    // exchange marks the guide as read and tells whether it was before. A repeated request
    // succeeds but gives nothing more.
    if (std::exchange(enterZone(player).GuideRead, 1)) return 0;
    for (const int building : kFirstDrawings) addBuildingDrawings(player, building, 1);
    player.give(BagType_Na_GreenCrystal, 0, kFirstCrystals);
    return 0;
}

// Storing the round is what keeps the regular check from sending the same events again. Stations
// without an event are left out, and the notice goes out even if its list is empty.
void pushEvents(Player& player) {
    player.my<PlayerZoneEvents>().Round = zoneEventRound();
    CGNaEventNotice notice;
    for (const auto* source : StaticMgr::GetNaCargoFreshKv()->m_vec)
        if (const int event = zoneEvent(source->station))
            notice.List.push_back({.Eid = event, .Stationid = source->station});
    player.push(notice);
}

// --- Prepared starts

/// Half built, with something in every warehouse, drawings of everything and a fountain in the bag.
void beginWithZone(Player& player) {
    // These are erected without checkRoom or payStep, so the places must be kept clear of each
    // other by hand when the plan changes.
    constexpr struct {
        int building, x, y;
    } kPlan[] = {{11, 0, 16}, {21, 0, 13},  {12, 4, 20},  {22, 0, 20},  {13, 8, 20},   {23, 8, 17},
                 {14, 16, 0}, {24, 12, 0},  {15, 20, 4},  {25, 20, 1},  {26, 20, 8},   {101, 0, 0},
                 {102, 2, 0}, {102, 0, 2},  {103, 4, 4},  {104, 1, 5},  {105, 0, 9},   {106, 5, 0},
                 {107, 9, 0}, {108, 4, 15}, {109, 15, 6}, {110, 8, 12}, {111, 12, 12}, {112, 7, 4}};
    constexpr int kCargo = 60, kDrawings = 5;
    enterZone(player).GuideRead = 1;
    for (const auto& [building, x, y] : kPlan) erect(player, building, x, y);
    // Goes into the bag at once, so it doesn't matter that its cell is taken.
    erect(player, 103, 0, 0).Place.Scene = kInTheBag;
    for (const auto* cargo : StaticMgr::GetNaCargoKv()->m_vec) addCargo(player, cargo->id, kCargo);
    for (const auto* kind : StaticMgr::GetNaZoneBuildShowKv()->m_vec)
        addBuildingDrawings(player, kind->id, kDrawings);
}

/// As many of everything as may stand, wherever there is room.
void beginWithFullZone(Player& player) {
    // Reaches each cell once only while the number of cells is no multiple of 5 or 41, the factors
    // of 205. On 576 cells it would visit 0, 205, 410, 39 and so on.
    constexpr int kStride = 205;  // visits every cell, far from the last
    const auto& plot = orEmpty(StaticMgr::GetStaticNaZoneCommonBean(kPlot));
    const int cells = plot.columns * plot.rows;
    beginWithZone(player);
    for (const auto* kind : StaticMgr::GetNaZoneBuildShowKv()->m_vec) {
        // Kinds that the plan has already brought to their limit are skipped. Without any cells
        // the loop doesn't run, so nothing is divided by zero.
        for (int i = 0; i < cells && mayOneMoreStand(player, kind->id); ++i) {
            // The id shifts the start, so that kinds don't all begin at the same cell. Cells are
            // numbered row by row: with 24 columns, cell 205 is x 13, y 8.
            const int cell = (i + kind->id) * kStride % cells, x = cell % plot.columns,
                      y = cell / plot.columns;
            if (!checkRoom(player, {.Bid = kind->id, .X = x, .Y = y, .Mirror = i % 2}))
                erect(player, kind->id, x, y, i % 2);
        }
    }
}

}  // namespace

void addZoneBuildingsRules(Rules& rules) {
    rules.onBeginning("zone", beginWithZone);
    rules.onBeginning("fullzone", beginWithFullZone);
    rules.onEnter(pushEvents);
    // Tells players who are already here of a new round. Those who enter are told by the rule
    // above.
    rules.regularly([](Player& player) {
        if (player.peek<PlayerZoneEvents>().Round != zoneEventRound()) pushEvents(player);
    });

    rules.on<CGNaOpenReq>([](Player& player, const auto&, CGNaOpenRes& reply) {
        reply = {.IsShowGuide = !enterZone(player).GuideRead, .Prosperity = prosperity(player)};
        for (const ZoneBuilding& one : enterZone(player).Buildings)
            if (stands(one)) reply.List.push_back(one.Place);
    });
    rules.on<CGNaCreateBuildReq>(
        [](Player& player, const CGNaCreateBuildReq& request, CGNaCreateBuildRes& reply) {
            // A drawing id means a new building; without one, DataId names a building in the bag.
            // Prosperity is read afterwards, so that it includes what was just placed.
            reply.Res = (request.DrawingId ? buildFromDrawing : buildFromBag)(player, request, reply);
            reply.Prosperity = prosperity(player);
        });
    rules.on<CGNaMoveBuildReq>(moveBuilding);
    rules.on<CGNaRecycleBuildReq>(
        [](Player& player, const CGNaRecycleBuildReq& request, CGNaRecycleBuildRes& reply) {
            // The braces are evaluated from left to right, so takeBack has run before prosperity
            // is read.
            reply = {.Res = takeBack(player, request), .Prosperity = prosperity(player)};
        });

    rules.on<CGNaGetAllBuildingDrawingReq>(
        [](Player& player, const auto&, CGNaGetAllBuildingDrawingRes& reply) {
            reply.List = enterZone(player).Drawings;
        });
    rules.on<CGNaBuildingDrawingSellReq>(sellDrawings);
    rules.on<CGNaBuildUIReq>([](Player& player, const auto&, CGNaBuildUIRes& reply) {
        reply.DrawingList = trainDrawings(player);
        for (const ZoneBuilding& one : enterZone(player).Buildings) {
            // The counterpart of the opening list: only what lies in the bag.
            if (stands(one)) continue;
            reply.List.push_back({.DataId = one.Place.DataId,
                                  .Bid = one.Place.Bid,
                                  .Landscape = one.Place.Landscape,
                                  .Lv = one.Lv});
        }
    });
    rules.on<CGNaBuildUIDelReq>(throwAway);

    rules.on<CGNaBuildDrawingCheckReq>(checkDrawing);
    rules.on<CGNaBuildLvupCheckReq>(checkLevelUp);
    rules.on<CGNaBuildingLvUpReq>(
        [](Player& player, const CGNaBuildingLvUpReq& request, CGNaBuildingLvUpRes& reply) {
            // The kind is enough to find a building that is no landscape. Landscapes may stand
            // many times and are raised by id below.
            reply.Res = raiseBuilding(player, theOne(player, request.Bid), reply.List);
        });
    rules.on<CGNalandscapeLvUpReq>(
        [](Player& player, const CGNalandscapeLvUpReq& request, CGNalandscapeLvUpRes& reply) {
            ZoneBuilding* piece = withId(player, request.Gid);
            // Only landscapes pass; any other building becomes null and so Error::gone.
            reply.Res = raiseBuilding(player, piece && piece->Place.Landscape ? piece : nullptr, reply.List);
            reply.Prosperity = prosperity(player);
        });

    rules.on<CGNaTaskBuildInfoReq>([](Player& player, const auto&, CGNaTaskBuildInfoRes& reply) {
        reply.List = enterZone(player).Tasks;
    });
    rules.on<CGNaTaskBuildAwardReq>(awardTask);
    rules.on<CGNaGuideCompleteReq>(completeGuide);
}
