// A prepared start for the zone's trade, after those that give money and buildings: --begin-as
// rich,zone,trader. The first train stands ready at a station near the zone, and a city on the way wants that
// station's cargo.
#include <algorithm>

#include "server/Rules.h"
#include "server/ZoneCargo.h"
#include "server/records/SellMatch.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int kCarriages = 3, kZoneCarriages = 3, kDrawings = 3, kScore = 1000;

void openStation(Player& player, int id) {
    auto& [stations, provinces] = player.my<PlayerStations>();
    const int province = orEmpty(StaticMgr::GetStation(id)).province;
    std::erase_if(provinces.List, [&](const auto& known) { return known.ProvinceID == province; });
    provinces.List.push_back({.ProvinceID = province, .Status = 1});
    if (!player.station(id)) stations.StationList.push_back({.StationID = id, .Level = 1, .IsOpenCome = 1});
}

void beginAsTrader(Player& player) {
    std::vector<StaticNaCargoFreshBean*> sellers = StaticMgr::GetNaCargoFreshKv()->m_vec;
    std::ranges::stable_sort(sellers, {}, [](const auto* seller) {
        return Func::GetStationDistanceByID(seller->station, ZiMaoQu_StationID);
    });
    const int city = sellers[0]->station, source = sellers[1]->station, cargo = sellers[1]->cargo;
    for (const int station : {ZiMaoQu_StationID, city, source}) openStation(player, station);

    const int cargoType = StaticMgr::GetStaticNaCargoBean(cargo)->type;
    const auto& types = StaticMgr::GetTrainVec()->m_map;
    const auto [id, hauler] = *std::ranges::find_if(types, [&](const auto& type) {
        const auto& [id, row] = type;
        return row->cargoType == cargoType && id >= row->zoneCarriage;  // a freight train
    });
    CGItemListElementTrain& train = player.my<PlayerTrains>().List.front().ItmeTrain;
    train.TrainTypeID = id;
    train.TrainPower = hauler->power;
    train.SrcStationID = source;
    train.CarriageNum = kCarriages;
    train.NaCarriageNum = kZoneCarriages;
    for (int slot = 1; slot <= kEquipSlots; ++slot) addEquipment(player, slot, cargoType);
    addTrainDrawings(player, train.TrainTypeID, kDrawings);
    player.my<PlayerSellMatch>().ToSpend = kScore;

    auto& tasks = player.my<PlayerTradeTasks>();
    tasks.Day = today();
    for (int id = 1; const StaticNaTaskBean* task = StaticMgr::GetStaticNaTaskBean(id); ++id)
        if (task->cargo == cargo && !task->weekly)
            tasks.Daily = {{.TaskId = id, .City = city, .State = NA_TASK_Trade_STATE_New}};
}

/// After "trader": the train meets the conditions for one more zone carriage.
void readyToLengthen(Player& player) {
    CGItemListElementTrain& train = player.my<PlayerTrains>().List.front().ItmeTrain;
    const StaticNaCarriageLvupBean& needs =
        orEmpty(StaticMgr::GetNaCarriageLvupBean(train.NaCarriageNum + 1));
    train.CarriageNum = needs.carriages;
    train.GroupNum = needs.groups;
    player.my<PlayerAchievements>().List.push_back(
        {.TrainTypeId = train.TrainTypeID, .Lv = needs.achievement});
}
}  // namespace

void addTraderRules(Rules& rules) {
    rules.onBeginning("trader", beginAsTrader);
    rules.onBeginning("lengthening", readyToLengthen);
}
