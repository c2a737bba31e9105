// A prepared start for whoever wants to see the game of a player who has come far: --begin-as rich.
#include "server/Depot.h"
#include "server/Residents.h"
#include "server/Rules.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kLevel = 40, kStations = 24, kTrains = 12, kFreePlaces = 8, kCaptains = 3;
constexpr int kSpareTypes = 3, kSpares = 8;
constexpr std::pair<int, int64_t> kWealth[] = {{BagType_Gold, 5'000'000'000},
                                               {BagType_Token, 500'000},
                                               {BagType_Gem, 100'000},
                                               {BagType_Crystal0, 100'000},
                                               {BagType_Na_GreenCrystal, 100'000},
                                               {BagType_Na_EquipMaterial, 10'000},
                                               {BagType_PowerStorage, 50'000},
                                               {BagType_Red, 1'000'000},
                                               {BagType_MoneyScore, 100'000},
                                               {BagType_Coupon, 200},
                                               {BAGTYPE_SPEAKER, 20}};

void beginRich(Player& player) {
    buildRailway(player, kLevel, kStations, kTrains);
    player.info().TrainMaxNum += kFreePlaces;
    player.info().CapMaxNum = kCaptains + 2;
    player.my<PlayerProfile>().Guide = {};
    for (const auto& [bagType, amount] : kWealth) player.give(bagType, 0, amount);
    for (int type = 1; type <= kCaptains; ++type) addCaptain(player, type);
    for (int id = kTrains - kSpareTypes; id < kTrains; ++id) {
        const CGAddItemTrainNotice* train = player.train(id);
        if (!train) continue;
        const int type = train->ItmeTrain.TrainTypeID;
        addMaterial(player, type, kSpares);
        for (const int part : StaticMgr::GetTrain(type)->parts) addPart(player, part, kSpares);
        addTrain(player, type).ItmeTrain.InService = TRAIN_NOT_IN_SERVICE;
    }
}

/// Has what the museum's first stand and the first achievement ask for.
void beginAsCollector(Player& player) {
    constexpr int kFirstTrain = 1;
    addMaterial(player, kFirstTrain, kSpares);
    addTrain(player, kFirstTrain);
    addTrain(player, kFirstTrain).ItmeTrain.InService = TRAIN_NOT_IN_SERVICE;
}
}  // namespace

void addBeginningsRules(Rules& rules) {
    rules.onBeginning("rich", beginRich);
    rules.onBeginning("collector", beginAsCollector);
    rules.onBeginning("famous", [](Player& player) { player.info().Level = Func::kFameLevel; });
}
