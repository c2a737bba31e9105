// The zone's cargo on its way: permits, loading at stations and in the zone, warehouses and factories.
#include "server/ZoneCargo.h"

#include <algorithm>

#include "server/Counts.h"
#include "server/Journeys.h"
#include "server/Rules.h"
#include "server/Zone.h"

namespace {
constexpr int kPriceSwing = 20;  // percent by which a permit is dearer or cheaper from day to day

/// Stations are supplied and factories rested each day.
PlayerZoneCargo& books(Player& player) {
    auto& mine = player.my<PlayerZoneCargo>();
    if (std::exchange(mine.Day, today(now())) != mine.Day) mine.Taken.clear(), mine.Made.clear();
    return mine;
}

/// As the station's event has it, if that is one of these two.
int underEvent(int amount, int station, int raising, int lowering) {
    // Multiplies before dividing, so that little is lost to rounding. With 25 percent, 200 becomes
    // 250 under the raising event and 150 under the lowering one; any other event, or none, leaves
    // it at 200.
    const StaticNaEventBean& event = orEmpty(StaticMgr::GetNaEventBean(zoneEvent(station)));
    return amount *
           (100 + (event.id == raising    ? event.percent
                   : event.id == lowering ? -event.percent
                                          : 0)) /
           100;
}

// --- Permits

bool hasPermit(Player& player, int station) {
    // The entry itself is the permit; its Num isn't read.
    const auto& permits = player.my<PlayerZoneCargo>().Permits;
    return std::ranges::find(permits, station, &ZoneCount::Id) != permits.end();
}

// The price depends on day and station alone, so all players see the same one. The remainder is 0
// to 40, the swing -20 to 20: for day 100 and station 3, 1721 % 41 = 40 gives +20, and 500 becomes
// 600. The event's percentage is applied to that result.
int permitPrice(const StaticNaCargoFreshBean& seller) {
    const int swing = (today(now()) * 17 + seller.station * 7) % (2 * kPriceSwing + 1) - kPriceSwing;
    return underEvent(seller.permitPrice * (100 + swing) / 100, seller.station, NaEventID_XkzPrice_Add,
                      NaEventID_XkzPrice_Reduce);
}

// Station 0 asks for all of them.
void listPermits(Player& player, const CGNaXkzInfoReq& request, CGNaXkzInfoRes& reply) {
    for (const StaticNaCargoFreshBean* seller : StaticMgr::GetNaCargoFreshKv()->m_vec) {
        if (request.Stationid && request.Stationid != seller->station) continue;
        reply.List.push_back({.Stationid = seller->station,
                              .Price = permitPrice(*seller),
                              .IsBuy = hasPermit(player, seller->station)});
        // Only a question about a single station fixes a price for buyPermit, and it replaces the
        // one told before. Looking at the whole list fixes none.
        if (request.Stationid)
            player.my<PlayerZoneCargo>().Told = {{.Id = seller->station, .Num = reply.List.back().Price}};
    }
}

/// For the price that the question named, though it may have changed since.
int buyPermit(Player& player, const CGNaBuyXkzReq& request) {
    const StaticNaCargoFreshBean* seller = StaticMgr::GetStaticNaCargoFreshBean(request.Stationid);
    if (!seller || !player.station(seller->station)) return Error::not_for_sale;
    if (hasPermit(player, seller->station)) return Error::done_already;
    // A count of 0 stands for a price that wasn't told, and then today's price holds.
    const int told = countIn(player.my<PlayerZoneCargo>().Told, &ZoneCount::Id, seller->station);
    const int price = told ? told : permitPrice(*seller);
    // Gems and green crystals are charged at the same number. Payment comes before the permit is
    // stored, so a player who can't pay gets none.
    if (const int error = player.pay(request.Type ? Price{.gems = price} : Price{.greenCrystals = price}))
        return error;
    player.my<PlayerZoneCargo>().Permits.push_back({.Id = seller->station});
    return 0;
}

// --- Loading

int supply(const StaticNaCargoFreshBean& seller) {
    return underEvent(seller.amount, seller.station, NaEventID_FreshGoods_Add, NaEventID_FreshGoods_Reduce);
}

int onOffer(Player& player, const StaticNaCargoFreshBean& seller) {
    // An event can lower the supply below what was already taken: 100 with 90 taken, cut by 20
    // percent, leaves 80 - 90. That counts as nothing left rather than as less than nothing.
    return std::max(supply(seller) - countOf(books(player).Taken, &ZoneCount::Id, seller.station), 0);
}

void tellOffer(Player& player, const CGNaStationCargoReq& request, CGNaStationCargoRes& reply) {
    const StaticNaCargoFreshBean* seller = StaticMgr::GetStaticNaCargoFreshBean(request.Sid);
    if (!seller) return;
    reply.Max = supply(*seller);
    // When all is taken the list stays empty, while Max still tells the station's supply.
    if (const int count = onOffer(player, *seller)) reply.List = {{.Cid = seller->cargo, .Num = count}};
}

int roomOf(Player& player, int warehouse) {
    return buildingEffect(player, warehouse, NaBuildingEff_Landscape_CangKu);
}

/// 0, or why so much more can't be stored.
int checkRoom(Player& player, int warehouse, int64_t more) {
    // Level 0 means that there is no such warehouse to use.
    if (!buildingLevel(player, warehouse)) return Error::no_warehouse;
    // Filling up exactly is allowed: with room for 100 and 90 stored, 10 more fit and 11 don't. An
    // amount of 0 or less passes even if the warehouse is overfull, which produce needs when it
    // uses up more than it makes.
    return more > 0 && storedIn(player, warehouse) + more > roomOf(player, warehouse) ? Error::warehouse_full
                                                                                      : 0;
}

void tellWarehouses(Player& player, const CGNaZmqInfoReq&, CGNaZmqInfoRes& reply) {
    reply.CargoList = player.my<PlayerZoneCargo>().Stock;
    for (const StaticZoneBuildShowBean* building : StaticMgr::GetNaZoneBuildShowKv()->m_vec) {
        // The stock above is complete, but only warehouses in use are listed with their room.
        if (building->type != NaBuilding_Type_CangKu || !buildingLevel(player, building->id)) continue;
        reply.CangkuList.push_back({.Bid = building->id,
                                    .Ctype = StaticMgr::GetCangKuCargoType(building->id),
                                    .CurNum = storedIn(player, building->id),
                                    .MaxNum = roomOf(player, building->id)});
    }
}

/// 0, or why the train can't take that many.
int checkLoading(Player& player, const CGAddItemTrainNotice& train, const StaticNaCargoBean& cargo,
                 int count) {
    // Called for loading only; a train may be unloaded without these checks.
    const CGAddItemCaptainNotice* captain = player.captainOfTrain(train.ItemElement.InBagID);
    if (train.ItmeTrain.TrainPlace) return Error::not_now;
    if (captain && !captainRoute(player, captain->ItemElement.InBagID).empty()) return Error::captain_busy;
    // A train carries the one type of cargo that its model is made for.
    if (orEmpty(StaticMgr::GetTrain(train.ItmeTrain.TrainTypeID)).cargoType != cargo.type)
        return Error::wrong_cargo;
    // Counts what is already aboard: with room for 50 and 30 loaded, 20 more fit.
    const ZoneHaul haul = haulOf(player, train);
    return count > haul.room() - haul.units() ? Error::train_full : 0;
}

/// In the zone the other side is the warehouses' stock. `taken` is below zero for what the train leaves.
int moveInZone(Player& player, const StaticNaCargoBean& cargo, int taken, int& left) {
    // The stock changes the opposite way to the train. Loading 5 gives taken 5 and takes 5 from
    // the stock, unloading 5 gives taken -5 and adds 5. Unloading passes this line and is checked
    // for room on the next.
    if (taken > cargoInStock(player, cargo.id)) return Error::items;
    if (const int error = taken < 0 ? checkRoom(player, cargo.warehouse, -taken) : 0) return error;
    left = addCargo(player, cargo.id, -taken).Num;
    return 0;
}

/// A station takes back only what it offers.
int moveAtStation(Player& player, int station, const StaticNaCargoBean& cargo, int taken, int& left) {
    const StaticNaCargoFreshBean* seller = StaticMgr::GetStaticNaCargoFreshBean(station);
    if (!seller || seller->cargo != cargo.id) return Error::not_traded_here;
    // Only loading needs a permit. Bringing goods back doesn't.
    if (taken > 0 && !hasPermit(player, station)) return Error::no_permit;
    if (taken > onOffer(player, *seller)) return Error::items;
    // A negative number lowers the day's count, so what is put back is on offer again: 10 taken
    // and 4 returned count as 6.
    countOf(books(player).Taken, &ZoneCount::Id, station) += taken;
    left = onOffer(player, *seller);
    return 0;
}

// Loads or unloads a train where it stands. All that can refuse comes before the train changes,
// and the other side changes only if it accepts, so goods are neither lost nor doubled.
int move(Player& player, const CGNaTrainCargoChgReq& request, CGNaTrainCargoChgRes& reply) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
    const StaticNaCargoBean* cargo = StaticMgr::GetStaticNaCargoBean(request.Cid);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    // The direction comes from IsUp alone. A negative number would reverse it after the checks for
    // the other direction had been made.
    if (!cargo || request.Num < 1) return Error::bad_request;
    const int station = train->ItmeTrain.SrcStationID;
    // The event stops loading and unloading alike.
    if (zoneEvent(station) == NaEventID_Stop) return Error::loading_stopped;
    if (!request.IsUp && request.Num > cargoAboard(*train, cargo->id)) return Error::items;
    if (const int error = request.IsUp ? checkLoading(player, *train, *cargo, request.Num) : 0) return error;

    const int taken = request.IsUp ? request.Num : -request.Num;
    int left = 0;
    reply.IsZmq = station == ZiMaoQu_StationID;
    if (const int error = reply.IsZmq ? moveInZone(player, *cargo, taken, left)
                                      : moveAtStation(player, station, *cargo, taken, left)) {
        return error;
    }
    reply.Num = left;
    // Last, because the warehouse or the station may still refuse. Here taken has its own sign:
    // above zero the train gains.
    addCargoAboard(player, *train, cargo->id, taken);
    return 0;
}

// --- Warehouses and factories

void throwAway(Player& player, const CGNaCargoRemoveReq& request, CGNaCargoRemoveRes& reply) {
    // The lower limit matters as much as the upper one: removing a negative number would add
    // cargo.
    if (request.Num < 1 || request.Num > cargoInStock(player, request.Cid)) reply.Res = Error::items;
    else reply.Num = addCargo(player, request.Cid, -request.Num).Num;
}

void tellFactory(Player& player, const CGNaFactoryInfoReq& request, CGNaFactoryInfoRes& reply) {
    const auto& all = StaticMgr::GetNaCargoKv()->m_vec;
    // The factory is known by the first cargo that names it as its maker; that product also
    // decides which warehouse is shown. If there is none, or the factory has no level, the reply
    // stays empty.
    const auto product = std::ranges::find(all, request.Bid, &StaticNaCargoBean::factory);
    if (product == all.end() || !buildingLevel(player, request.Bid)) return;
    reply = {.Lv = buildingLevel(player, request.Bid),
             .Pnum = countOf(books(player).Made, &ZoneCount::Id, request.Bid),
             .DrawingNum = buildingDrawings(player, request.Bid),
             .ExNum = landscapeEffect(player, request.Bid, NaBuildingEff_Landscape_Pruduce),
             .CangKuCur = storedIn(player, (*product)->warehouse),
             .CangKuMax = roomOf(player, (*product)->warehouse)};
}

// Makes goods from stock, within the factory's output for the day. Everything is checked before
// the first change, so a refusal uses up nothing and leaves `counts` empty.
int produce(Player& player, const CGNaFactoryProduceReq& request, std::vector<CGNaCargoListElement>& counts) {
    const StaticNaCargoBean* product = StaticMgr::GetStaticNaCargoBean(request.Cid);
    const auto* recipe = StaticMgr::GetNaCargoProduceNeedVec(request.Cid);
    if (!product || !recipe || request.Num < 1) return Error::bad_request;
    if (!buildingLevel(player, product->factory)) return Error::gone;
    // A reference into the day's list: adding to it below is what records the output.
    int& made = countOf(books(player).Made, &ZoneCount::Id, product->factory);
    if (request.Num > buildingEffect(player, product->factory, NaBuildingEff_Landscape_Pruduce) - made)
        return Error::factory_output;
    int64_t more = request.Num;  // in the product's warehouse, which may also hold what goes into it
    for (const StaticNaCargoProduceBean* need : *recipe) {
        // In 64 bits, since the number comes from the request and the product could overflow.
        const int64_t amount = int64_t{need->amount} * request.Num;
        if (cargoInStock(player, need->input) < amount) return Error::factory_input;
        // What is used up makes room in the same warehouse. For 10 pieces that take 2 each of such
        // an input, `more` is 10 - 20 = -10, and a full warehouse is no obstacle.
        if (orEmpty(StaticMgr::GetStaticNaCargoBean(need->input)).warehouse == product->warehouse)
            more -= amount;
    }
    if (const int error = checkRoom(player, product->warehouse, more)) return error;
    made += request.Num;
    // Fits into an int by now, because the stock was found to cover it. The inputs leave before
    // the product arrives, as the check for room assumed.
    for (const StaticNaCargoProduceBean* need : *recipe)
        counts.push_back(addCargo(player, need->input, -need->amount * request.Num));
    counts.push_back(addCargo(player, product->id, request.Num));
    return 0;
}
}  // namespace

void addZoneCargoRules(Rules& rules) {
    rules.on<CGNaXkzInfoReq>(listPermits);
    rules.on<CGNaBuyXkzReq>(buyPermit);
    rules.on<CGNaStationCargoReq>(tellOffer);
    rules.on<CGNaZmqInfoReq>(tellWarehouses);
    rules.on<CGNaTrainCargoChgReq>(
        [](Player& player, const CGNaTrainCargoChgReq& request, CGNaTrainCargoChgRes& reply) {
            // move fills in the rest of the reply itself; only its result goes into Res.
            reply.Res = move(player, request, reply);
        });
    rules.on<CGNaCargoInfoReq>([](Player& player, const CGNaCargoInfoReq&, CGNaCargoInfoRes& reply) {
        reply.List = player.my<PlayerZoneCargo>().Stock;
    });
    rules.on<CGNaCargoRemoveReq>(throwAway);
    rules.on<CGNaCangKuInfoReq>(
        [](Player& player, const CGNaCangKuInfoReq& request, CGNaCangKuInfoRes& reply) {
            // ExNum is the part that landscapes add. The whole room and what is stored are told by
            // tellWarehouses.
            reply = {.Lv = buildingLevel(player, request.Bid),
                     .DrawingNum = buildingDrawings(player, request.Bid),
                     .ExNum = landscapeEffect(player, request.Bid, NaBuildingEff_Landscape_CangKu)};
        });
    rules.on<CGNaFactoryInfoReq>(tellFactory);
    rules.on<CGNaFactoryProduceReq>(
        [](Player& player, const CGNaFactoryProduceReq& request, CGNaFactoryProduceRes& reply) {
            // On success List has the new count of each input, then that of the product.
            reply.Res = produce(player, request, reply.List);
        });
}
