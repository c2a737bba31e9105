// What the robot does in the free trade zone: it builds what it has drawings of, and hauls for the trade
// tasks and the factories. It spends no gems there.
#include <deque>

#include "server/Quests.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "staticdata/FuncFormulas.h"
#include "tests/pace/Robot.h"

namespace {
constexpr int kSpareCrystals = 150;  // for a permit
constexpr int kKept = 60;            // of each product, for the buildings' levels
constexpr int kCrystalOffer = 301;   // in the sell match's shop

const StaticNaCargoBean& cargoRow(int cargo) { return *StaticMgr::GetStaticNaCargoBean(cargo); }
const StaticNaTaskBean& rowOf(const CGZoneTradeTaskElement& task) {
    return *StaticMgr::GetStaticNaTaskBean(task.TaskId);
}
bool carries(const CGAddItemTrainNotice& train, int cargo) {
    return StaticMgr::GetTrain(train.ItmeTrain.TrainTypeID)->cargoType == cargoRow(cargo).type;
}

std::vector<CGZoneTradeTaskElement> tradeTasks(Player& player) {
    auto all = player.peek<PlayerTradeTasks>().Daily;
    std::ranges::copy(player.peek<PlayerTradeTasks>().Weekly, std::back_inserter(all));
    return all;
}

std::optional<CGNaCreateBuildReq> siteFor(Player& player, const StaticZoneBuildShowBean& kind) {
    const auto& plot = *StaticMgr::GetStaticNaZoneCommonBean(1);
    const auto& standing = player.peek<PlayerZone>().Buildings;
    for (int y = 0; y + kind.rows <= plot.rows; ++y) {
        for (int x = 0; x + kind.columns <= plot.columns; ++x) {
            const auto isInTheWay = [&](const ZoneBuilding& one) {
                const auto& other = *StaticMgr::GetStaticZoneBuildShowBean(one.Place.Bid);
                const int side = std::max(other.columns, other.rows);  // it may be mirrored
                return x < one.Place.X + side && one.Place.X < x + kind.columns && y < one.Place.Y + side &&
                       one.Place.Y < y + kind.rows;
            };
            if (std::ranges::none_of(standing, isInTheWay))
                return CGNaCreateBuildReq{.DrawingId = kind.id, .X = x, .Y = y};
        }
    }
    return {};
}
}  // namespace

bool Robot::hasZone() { return way_ == Allrounder && player().peek<PlayerZone>().GuideRead; }

Robot::Zone Robot::zoneOfToday() {
    Zone zone = std::exchange(zone_, {});
    if (!hasZone()) return zone;
    zone.greenCrystals = greenCrystals_;
    zone.prosperity = prosperity(player());
    for (const ZoneBuilding& one : player().peek<PlayerZone>().Buildings) {
        zone.buildings += !one.Place.Landscape;
        zone.levels += one.Place.Landscape ? 0 : one.Lv - 1;
    }
    return zone;
}

void Robot::tendZone() {
    takeTasks();
    produceAndSell();
    buildUp();
    research();
    if (!player().station(ZiMaoQu_StationID)) does(CGOpenNewStationReq{.StationID = ZiMaoQu_StationID}, 10);
    // A warehouse's train comes to the garage when no place is free.
    for (const auto& [item, train] : std::vector(player().peek<PlayerTrains>().List)) {
        if (!train.NaCarriageNum || train.InService == TRAIN_IN_SERVICE) continue;
        if (trainsInService(player()) >= player().info().TrainMaxNum && !does(CGGarageUpgradeReq{})) break;
        does(CGEnableTrainReq{.StationID = stations().front().StationID, .InBagID = item.InBagID});
    }
}

/// Factories and warehouses first: they earn.
void Robot::buildUp() {
    const auto hasSpare = [&] { return greenCrystals_ > kSpareCrystals; };
    while (hasSpare() && does(CGNaBuildingDesignLottoryReq{.Type = NA_LOTTERY_DESIGN_NORMAL, .Num = 1})) {
    }
    if (greenCrystals_ > 10 * kSpareCrystals)
        does(CGNaBuildingDesignLottoryReq{.Type = NA_LOTTERY_DESIGN_ACTIVE, .Num = 20});
    for (const auto* kind : StaticMgr::GetNaZoneBuildShowKv()->m_vec) {
        const bool landscape = kind->type == NaBuilding_Type_Landscape;
        if (!buildingDrawings(player(), kind->id) || (landscape && !hasSpare())) continue;
        if (!game_.ask(CGNaBuildDrawingCheckReq{.BuildId = kind->id}).BuildRes) {
            if (const auto site = siteFor(player(), *kind)) does(*site, 15);
        } else if (!landscape) {
            if (hasSpare()) does(CGNaBuildingLvUpReq{.Bid = kind->id});
        } else {
            for (const ZoneBuilding& one : std::vector(player().peek<PlayerZone>().Buildings))
                if (one.Place.Bid == kind->id && does(CGNalandscapeLvUpReq{.Gid = one.Place.DataId})) break;
        }
    }
    for (const auto& [building, state] : std::vector(player().peek<PlayerZone>().Tasks))
        if (state == NA_TASK_BUILD_STATE_FINISH) does(CGNaTaskBuildAwardReq{.Bid = building});
}

void Robot::produceAndSell() {
    for (const StaticNaCargoBean* product : StaticMgr::GetNaCargoKv()->m_vec) {
        if (!product->factory || !buildingLevel(player(), product->factory)) continue;
        int count = buildingEffect(player(), product->factory, NaBuildingEff_Landscape_Pruduce) -
                    game_.ask(CGNaFactoryInfoReq{.Bid = product->factory}).Pnum;
        for (const auto* need : *StaticMgr::GetNaCargoProduceNeedVec(product->id))
            count = std::min(count, cargoInStock(player(), need->input) / need->amount);
        if (count > 0) does(CGNaFactoryProduceReq{.Cid = product->id, .Num = count}, 8);
        if (const int spare = cargoInStock(player(), product->id) - kKept; spare > 0)
            does(CGNaGoodsSellReq{.Cid = product->id, .Num = spare}, 8);
    }
    while (does(CGNaSellMatchShopBuyReq{.GoodsId = kCrystalOffer}, 2)) {
    }
}

/// With crystals that the buildings leave. It keeps the first piece, and takes the others apart.
void Robot::research() {
    if (greenCrystals_ < 3 * kSpareCrystals) return;
    does(CGNaResearchLottoryReq{.Type = NA_LOTTERY_RESEARCH_1, .Num = 1});
    const auto& pieces = player().peek<PlayerEquipment>().List;
    if (pieces.size() > 1) does(CGNaEquipSellReq{.Gid = pieces.back().Gid});
}

// --- Hauling

std::vector<int> Robot::haulers() {
    std::vector<int> ids;
    if (!hasZone()) return ids;
    for (const auto& [item, train] : player().peek<PlayerTrains>().List)
        if (train.NaCarriageNum && train.InService == TRAIN_IN_SERVICE) ids.push_back(item.InBagID);
    return ids;
}

std::vector<CGWayStationListElement> wayTo(Player& player, int station, int train) {
    const double range = TrainStats(player, *player.train(train), now()).range;
    const int here = player.train(train)->ItmeTrain.SrcStationID;
    std::map<int, int> cameFrom{{here, 0}};
    for (std::deque next{here}; !next.empty() && !cameFrom.contains(station); next.pop_front())
        for (const auto& one : player.peek<PlayerStations>().Stations.StationList)
            if (!cameFrom.contains(one.StationID) &&
                Func::GetStationDistanceByID(next.front(), one.StationID) <= range)
                cameFrom[one.StationID] = next.front(), next.push_back(one.StationID);
    std::vector<CGWayStationListElement> way;
    for (; cameFrom.contains(station) && station != here; station = cameFrom[station])
        way.insert(way.begin(), {station});
    return way;
}

/// The nearest station that has it, be it one that is still to be opened; 0 without one.
int Robot::sourceOf(int cargo, int train) {
    if (cargoRow(cargo).factory)
        return player().station(ZiMaoQu_StationID) && cargoInStock(player(), cargo) ? ZiMaoQu_StationID : 0;
    const auto& permits = player().peek<PlayerZoneCargo>().Permits;
    std::map<double, int> byDistance;
    for (const auto* seller : StaticMgr::GetNaCargoFreshKv()->m_vec) {
        if (seller->cargo != cargo) continue;
        if (std::ranges::count(permits, seller->station, &ZoneCount::Id)) return seller->station;
        if (player().station(seller->station) || mayOpen(*StaticMgr::GetStation(seller->station)))
            byDistance.emplace(
                Func::GetStationDistanceByID(owned(train).ItmeTrain.SrcStationID, seller->station),
                seller->station);
    }
    return byDistance.empty() ? 0 : byDistance.begin()->second;
}

void Robot::takeTasks() {
    game_.ask(CGNaTradeCenterUIReq{});
    for (const auto& task : tradeTasks(player())) {
        const auto canDoIt = [&](int train) {
            return carries(owned(train), rowOf(task).cargo) && sourceOf(rowOf(task).cargo, train);
        };
        if (task.State == NA_TASK_Trade_STATE_FINISH)
            zone_.tasks += does(CGNaTradeTaskAwardReq{.TaskId = task.TaskId});
        else if (task.State == NA_TASK_Trade_STATE_New && std::ranges::any_of(haulers(), canDoIt))
            does(CGNaTradeTaskAcceptDropReq{.TaskId = task.TaskId, .St = 1});
    }
}

/// The accepted tasks, what the buildings' next levels are made of, then anything for the factories.
std::vector<Robot::Errand> Robot::errands() {
    std::vector<Errand> all;
    for (const auto& task : tradeTasks(player()))
        if (task.State == NA_TASK_Trade_STATE_RECEIVE)
            all.push_back({rowOf(task).cargo, rowOf(task).amount - task.Curr, task.City});
    if (!player().station(ZiMaoQu_StationID)) return all;
    const auto fetch = [&](int raw) {
        if (buildingLevel(player(), cargoRow(raw).warehouse) && cargoInStock(player(), raw) < kKept)
            all.push_back({raw, kKept, ZiMaoQu_StationID});
    };
    for (const ZoneBuilding& one : player().peek<PlayerZone>().Buildings) {
        const auto* costs = StaticMgr::GetStaticNaBuildingLevelCostBeanVec(0, one.Lv + 1);
        if (one.Place.Landscape || !costs) continue;
        for (const auto* cost : *costs)
            if (cost->kind == NaNeed_Cargo && cargoInStock(player(), cost->cargo) < cost->amount)
                for (const auto* need : *StaticMgr::GetNaCargoProduceNeedVec(cost->cargo)) fetch(need->input);
    }
    for (const StaticNaCargoBean* cargo : StaticMgr::GetNaCargoKv()->m_vec)
        if (!cargo->factory) fetch(cargo->id);
    return all;
}

/// One step of the first errand that it can run.
bool Robot::haul(int train) {
    const auto goTo = [&](int station) {
        const auto way = wayTo(player(), station, train);
        return !way.empty() && does(CGStartTrainsReq{.TrainID = train, .WayStationIDList = way}, 12);
    };
    const auto move = [&](int cargo, int count, bool up) {
        return does(CGNaTrainCargoChgReq{.TrainID = train, .Cid = cargo, .Num = count, .IsUp = up}, 8);
    };
    const int here = owned(train).ItmeTrain.SrcStationID;
    const std::vector<Errand> all = errands();
    if (const auto aboard = owned(train).ItmeTrain.NaCargoList; !aboard.empty()) {
        const auto [cargo, count] = aboard.front();
        const auto errand = std::ranges::find(all, cargo, &Errand::cargo);
        const int to = errand != all.end()                   ? errand->to
                       : player().station(ZiMaoQu_StationID) ? ZiMaoQu_StationID
                                                             : sourceOf(cargo, train);
        return to == here ? move(cargo, count, false) : goTo(to);
    }
    for (const auto& [cargo, amount, to] : all) {
        const int source = carries(owned(train), cargo) ? sourceOf(cargo, train) : 0;
        if (!source || (!player().station(source) && !does(CGOpenNewStationReq{.StationID = source}, 10)))
            continue;
        if (source != here) {
            if (goTo(source)) return true;
            continue;
        }
        does(CGNaBuyXkzReq{.Stationid = here});
        const int wanted = std::min(haulOf(player(), owned(train)).room(), amount + 1);  // a run uses one up
        return move(cargo,
                    here == ZiMaoQu_StationID ? std::min(wanted, cargoInStock(player(), cargo)) : wanted,
                    true) &&
               goTo(to);
    }
    return false;
}
