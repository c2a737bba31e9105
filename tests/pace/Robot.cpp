#include "tests/pace/Robot.h"

#include <numeric>

#include "server/Alliances.h"
#include "server/Journeys.h"
#include "server/Platforms.h"
#include "server/Quests.h"
#include "server/Tally.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int kPlayers = 1000, kCaptainOffer = 212, kTokenOffer = 103, kWarehouse = 21;
constexpr int kEightHours = 2;    // an offer of idle time
constexpr int kLoadSeconds = 12;  // to find the train and draw its route
constexpr double kPieceSeconds = 0.7;
constexpr int kSpareTokens = 40;  // for wages and the night
constexpr int64_t kLeaving = 10 * Robot::kMinute;

int earningPower(const StaticTrainBean& type) {
    return (Func::getPersionSit(&type) + Func::getCargoSit(&type)) * type.speed;
}
int earningPower(const CGItemListElementTrain& train) {
    return earningPower(*StaticMgr::GetTrain(train.TrainTypeID)) * trainsIn(train);
}
}  // namespace

Robot::Robot(World& world, Way way, int home)
    : world_(world), way_(way), game_(world, kPlayers + home, {}, home) {
    // As after the guide, which the others skip.
    player().info().Level = 1;
    std::erase_if(player().my<PlayerQuests>().List, [](const auto& quest) {
        return StaticMgr::GetQuest(quest.MissionTypeID)->type == QuestType_Daily;
    });
}

void Robot::spend(int64_t ms) {
    played_ += ms;
    game_.pass(ms);
    observe();
}

void Robot::observe() {
    const double minutes = static_cast<double>(played_) / kMinute;
    biggestLeap = std::max(biggestLeap, player().level() - level_);
    const int green = player().peek<PlayerProfile>().Info.GreenCrystal;
    zone_.earned += std::max(green - std::exchange(greenCrystals_, green), 0);
    while (level_ < player().level()) minutesToLevel[++level_] = minutes;
    if (const auto* row = quest(); row && minutesToQuest.try_emplace(row->id, minutes).second)
        levelAtQuest[row->id] = level_;
}

const StaticQuestBean* Robot::quest() {
    for (const auto& one : player().peek<PlayerQuests>().List) {
        if (one.State != QuestState_Processing) continue;
        if (const auto* row = StaticMgr::GetQuest(one.MissionTypeID); row->type == QuestType_Normal)
            return row;
    }
    return nullptr;
}

double Robot::progress() {
    for (const auto& one : player().peek<PlayerQuests>().List)
        if (quest() && one.MissionTypeID == quest()->id) return one.Progress.toDouble();
    return 0;
}

bool Robot::knows(int deed) {
    return way_ == Greedy || std::ranges::any_of(levelAtQuest, [&](const auto& seen) {
               const StaticQuestBean* row = StaticMgr::GetQuest(seen.first);
               return row->goal == QuestSubType_OpenUI && row->target == deed;
           });
}

const std::vector<CGStationListElement>& Robot::stations() {
    return player().peek<PlayerStations>().Stations.StationList;
}

std::vector<int> Robot::trains() {
    std::multimap<int, int> byPower;
    for (const auto& train : player().peek<PlayerTrains>().List)
        if (train.ItmeTrain.InService == TRAIN_IN_SERVICE &&
            !(way_ == Allrounder && train.ItmeTrain.NaCarriageNum))
            byPower.emplace(-earningPower(train.ItmeTrain), train.ItemElement.InBagID);
    std::vector<int> ids;
    for (const auto& [power, id] : byPower) ids.push_back(id);
    return ids;
}

// --- The day

void Robot::playDay() {
    const double begin = now();
    const int64_t end = played_ + kHour;
    game_.logIn();
    spend(kSecond);
    game_.say(CGSevenDaysGetAwardReq{});
    game_.ask(CGCapCashAllReq{});
    game_.arrivals.clear();
    for (const int train : trains())
        if (owned(train).ItmeTrain.TrainPlace) does(CGPutTrainPlaceReq{.TrainID = train}, 2);
    if (way_ == Greedy) spendGems();
    if (way_ == Allrounder) compete();

    for (int64_t nextShopping = 0; played_ < end;) {
        claim();
        if (isOdd()) spoil();
        if (const auto* row = quest()) pursue(*row);
        if (played_ >= nextShopping) {
            invest();
            if (hasZone()) tendZone();
            nextShopping = played_ + 10 * kMinute;
        }
        const int64_t before = played_;
        for (const int train : haulers())
            if (!isRunning(owned(train))) haul(train);
        std::vector<int> order = trains();
        if (quest() && quest()->goal == QuestSubType_SameCity)
            std::ranges::reverse(order);  // small ones fill up
        for (const int train : order) {
            if (isRunning(owned(train)) || player().captainOfTrain(train)) continue;
            if (end - played_ < kLeaving && knows(kRunsIdle) ? runIdle(train) : send(train)) break;
        }
        if (played_ == before) spend(20 * kSecond);
    }

    const double incomeBefore = std::exchange(income_, tallyOfAllTime(player()).Income.toDouble());
    double byHand = 0;
    for (const auto& arrival : game_.arrivals)
        if (!player().captainOfTrain(arrival.TrainID)) byHand += arrival.Gold.toDouble();
    days.push_back({.level = level_,
                    .quest = quest() ? quest()->id : 0,
                    .stations = static_cast<int>(stations().size()),
                    .trains = trainsInService(player()),
                    .income = income_ - incomeBefore,
                    .byHand = byHand,
                    .gold = gold(),
                    .wishes = wishes(),
                    .tokens = game_.token,
                    .captains = static_cast<int>(player().peek<PlayerCaptains>().List.size()),
                    .zone = zoneOfToday(),
                    .progress = progress()});
    game_.logOut();
    Clock::advance(static_cast<int64_t>(begin + kDayMs - now()));
}

void Robot::claim() {
    for (const auto& one : std::vector(player().peek<PlayerQuests>().List)) {
        if (one.State != QuestState_Processing) continue;
        const StaticQuestBean* row = StaticMgr::GetQuest(one.MissionTypeID);
        if (row->type == QuestType_Daily && row->goal == QuestSubType_Upgrade && one.Progress == 0)
            upgrade(game_.token);
        if (one.Progress < BigNum(row->amount)) continue;
        does(CGMissionCompleteReq{.MissionTypeID = row->id});
        if (row->type == QuestType_Daily) does(CGDailyFinalRewardReq{});
    }
}

void Robot::pursue(const StaticQuestBean& quest) {
    switch (quest.goal == QuestSubType_OpenUI ? quest.target : quest.goal) {
        case QuestSubType_OpenStation:
        case QuestSubType_OwnStaion:
            openStation(gold());
            break;
        case QuestSubType_GetItem:
            buyTrain();
            break;
        case QuestSubType_Upgrade:
            upgrade(game_.token);
            break;
        case QuestSubType_Boss:
            if (!waitingProvince(player())) challenge();
            break;
        case kCaptainDrives:
            employCaptains();
            break;
        case kRunsIdle:
            for (const int train : trains())
                if (!isRunning(owned(train)) && !player().captainOfTrain(train) && runIdle(train)) break;
            break;
        case kCoupled:
            couple();
            break;
        case kHasWarehouse:
            game_.ask(CGNaOpenReq{});
            does(CGNaGuideCompleteReq{}, 30);
            does(CGNaCreateBuildReq{.DrawingId = kWarehouse, .X = 14, .Y = 14}, 20);
            break;
        case kInAlliance:
            for (const Alliance* alliance : alliances(world_))
                if (does(CGAlliedJoinReq{.AlliedID = alliance->ID}, 30)) break;
            break;
    }
}

/// With what the quests leave.
void Robot::invest() {
    if (way_ != Greedy && !knows(kCaptainDrives)) return;
    if (way_ != Greedy && player().info().Rmb >= StaticMgr::GetCommodity(kCaptainOffer)->price &&
        player().peek<PlayerCaptains>().List.size() < trains().size() / 3)
        does(CGThirdBuyReq{.Coid = kCaptainOffer, .Num = 1});
    employCaptains();
    if (knows(kCoupled)) couple();
    if (game_.token > 4 * kSpareTokens) buyTrain();
    for (int i = 0; i < 3 && upgrade((game_.token - kSpareTokens) / 20);) ++i;
    if (way_ == Greedy || knows(kCoupled)) openStation(gold() / 4);
    // What the railway has no use for goes into the ladder.
    const std::vector<double> prices = wishes();
    if (gold() > std::accumulate(prices.begin(), prices.end(), 0.0) / 2) {
        constexpr int kLadder = 4, kTenLevels = 2;
        does(CGTrainChaoZaiSetReq{.TrainID = trains().front(), .Type = kLadder, .IsAuto = 1});
        does(CGTrainChaoZaiLvUpReq{.TrainID = trains().front(), .Type = kTenLevels});
    }
    // Where trains stand, more goods are wanted.
    for (const int train : trains()) {
        const CGStationListElement station = *player().station(owned(train).ItmeTrain.SrcStationID);
        if (static_cast<double>(Func::GetStationUpgradeMoney(station.StationID, station.Level)) < gold() / 20)
            does(CGStationUpgradeReq{.StationID = station.StationID});
    }
}

/// League and task event count its trips unasked.
void Robot::compete() {
    constexpr int kGold = 1, kDonations = 3;
    if (!allianceOf(player())) return;
    does(CGFightGroupCreateReq{.Fname = "机器人"}, 20);
    for (int i = 0; i < kDonations; ++i) does(CGAllianceMemberDonateReq{.Type = kGold}, 2);
}

bool Robot::mayOpen(const StaticStationBean& station) {
    const auto isOpen = [&](const auto& one) { return one.Status && one.ProvinceID == station.province; };
    return !player().station(station.id) &&
           (player().info().AllStationOpen ||
            std::ranges::any_of(player().peek<PlayerStations>().Provinces.List, isOpen));
}

std::vector<double> Robot::wishes() {
    constexpr int kPlacesAhead = 10;
    std::vector<double> prices;
    const auto wish = [&](int64_t price) { prices.push_back(static_cast<double>(price)); };
    for (int more = 0; more < kPlacesAhead; ++more)
        wish(Func::GetNextPlaceGold(player().info().TrainMaxNum + more));
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec)
        if (mayOpen(*row)) wish(Func::GetBuyStationGold(row->id));
    for (const auto& station : stations())
        if (StaticMgr::GetStationLevel(station.Level + 1))
            wish(Func::GetStationUpgradeMoney(station.StationID, station.Level));
    return prices;
}

/// At first for the best that the black market has, later for captains.
void Robot::spendGems() {
    if (days.empty()) does(CGThirdBuyReq{.Coid = kTokenOffer, .Num = 1});
    while (player().peek<PlayerCaptains>().List.size() < trains().size() / 2 &&
           does(CGThirdBuyReq{.Coid = kCaptainOffer, .Num = 1})) {
    }
    std::multimap<int, int> byPower;
    for (const auto& offer : game_.ask(CGBlackmarketReq{}).List)
        if (offer.TrainTypeID > 0)
            byPower.emplace(-earningPower(*StaticMgr::GetTrain(offer.TrainTypeID)), offer.TrainTypeID);
    for (const auto& [power, type] : byPower) {
        if (-power <= earningPower(owned(trains().back()).ItmeTrain)) break;
        if (trainsInService(player()) == player().info().TrainMaxNum && !does(CGGarageUpgradeReq{})) break;
        does(CGBlackmarketBuyReq{.TrainTypeID = type, .StationID = stations().front().StationID});
    }
}

// --- Trains on their way

CGStartTrainsReq Robot::bestLoad(int train, const std::vector<CGGoodsListElement>& goods) {
    const TrainStats can = stats(train);
    std::map<int, CGStartTrainsReq> loads;
    std::map<int, std::array<int, 2>> taken;
    for (const auto& item : goods) {
        const int kind = StaticMgr::GetGoods(item.GoodsTypeID)->subType;
        if (taken[item.EndStationID][kind]++ <
            (kind == GOODS_SUB_TYPE_PASSENGERS ? can.passengers : can.cargo))
            loads[item.EndStationID].LoadedGoodsIDList.push_back({item.GoodsID});
    }
    CGStartTrainsReq best;
    double most = 0;
    const double forFull = quest() && quest()->goal == QuestSubType_SameCity ? 100 : 1.25;
    for (const auto& [to, load] : loads) {
        const int from = owned(train).ItmeTrain.SrcStationID;
        if (Func::GetStationDistanceByID(from, to) > can.range) continue;
        const bool full = std::ssize(load.LoadedGoodsIDList) == can.passengers + can.cargo;
        const double pay = Func::GetGoodsGold(from, to, 0).toDouble() *
                           static_cast<double>(load.LoadedGoodsIDList.size()) * (full ? forFull : 1);
        if (pay <= most) continue;
        most = pay;
        best = {.TrainID = train, .WayStationIDList = {{to}}, .LoadedGoodsIDList = load.LoadedGoodsIDList};
    }
    return best;
}

bool Robot::send(int train) {
    const int here = owned(train).ItmeTrain.SrcStationID,
              places = stats(train).passengers + stats(train).cargo;
    if (owned(train).ItmeTrain.TrainPlace) does(CGPutTrainPlaceReq{.TrainID = train}, 2);
    if (owned(train).ItmeTrain.TrainPower < 10) return false;
    CGStartTrainsReq load = bestLoad(train, game_.goodsAt(here));
    const bool mayRefresh =
        refreshesLeft(platformOf(player(), here), now()) || game_.token > 2 * kSpareTokens;
    if (std::ssize(load.LoadedGoodsIDList) * 2 < places && mayRefresh) {
        load = bestLoad(train, game_.goodsAt(here, REQ_TYPE_FORCE));
        spend(3 * kSecond);
    }
    const auto pieces = static_cast<double>(load.LoadedGoodsIDList.size());
    if (pieces == 0 || !does(load, kLoadSeconds + static_cast<int>(pieces * kPieceSeconds))) return false;
    if ((way_ == Greedy || way_ == Hasty) && level_ <= Func::kFreeArrivalLevel)
        does(CGDirectArrivalReq{.TrainID = train}, 2);
    return true;
}

int Robot::farthest(int train) {
    const double range = stats(train).range;
    const int here = owned(train).ItmeTrain.SrcStationID;
    return std::ranges::max(stations(), {},
                            [&](const auto& station) {
                                const double distance = Func::GetStationDistanceByID(here, station.StationID);
                                return distance <= range ? distance : -1;
                            })
        .StationID;
}

bool Robot::runIdle(int train) {
    if (player().info().GjEndTm < now() + kHour && !does(CGGjTimeBuyReq{.Type = kEightHours})) return false;
    return does(CGPutTrainPlaceReq{.TrainID = train, .Type = 1}, 2) &&
           does(CGSetSaveWpReq{.List = {{owned(train).ItmeTrain.SrcStationID}, {farthest(train)}}}, 8) &&
           does(CGGjStartReq{.TrainID = train}, 2);
}

std::pair<double, double> Robot::compareHours() {
    game_.logIn();
    for (const auto& captain : std::vector(player().peek<PlayerCaptains>().List))
        does(CGCapStopAutoSendReq{.CapID = captain.ItemElement.InBagID});
    spend(12 * kHour);  // all trains are in, and have power
    const int train = trains().front();
    const double start = gold();
    for (const int64_t end = played_ + kHour; played_ < end;)
        if (isRunning(owned(train)) || !send(train)) spend(10 * kSecond);
    const double attended = gold() - start;

    spend(kHour);
    game_.ask(CGCapCashAllReq{});
    const double before = tallyOfAllTime(player()).Income.toDouble();
    EXPECT_TRUE(runIdle(train));
    const double hours = (owned(train).ItmeTrain.GjEndTm - now()) / kHour;
    return {attended, (tallyOfAllTime(player()).Income.toDouble() - before) / hours};
}

/// Each gets the best train that stands free, and the longest way that it can go.
void Robot::employCaptains() {
    for (const auto& one : std::vector(player().peek<PlayerCaptains>().List)) {
        const int captain = one.ItemElement.InBagID;
        if (!one.ItemCaptain.IsWork && !does(CGCapSetWorkReq{.CaptainID = captain, .IsWork = 1})) {
            if (game_.token > kSpareTokens) does(CGAddCapSlotReq{});
            continue;
        }
        const auto* present = player().train(one.ItemCaptain.TrainID);
        const bool drives = !captainRoute(player(), captain).empty();
        const int enough = present && drives ? 2 * earningPower(present->ItmeTrain) : 0;
        for (const int train : trains()) {
            const auto* driver = player().captainOfTrain(train);
            if (earningPower(owned(train).ItmeTrain) < enough) break;
            if (isRunning(owned(train)) || owned(train).ItmeTrain.TrainPlace ||
                (driver && driver->ItemElement.InBagID != captain))
                continue;
            if (drives) does(CGCapStopAutoSendReq{.CapID = captain});
            if (does(CGAppointCapReq{.CaptainID = captain, .TrainID = train}, 10) &&
                does(CGCapCurTrainDreamReq{.CaptainID = captain}))
                does(CGCapSetWPReq{.CaptainID = captain, .List = {{farthest(train)}}}, 10);
            break;
        }
    }
}

// --- Purchases

/// The best that the market has for the tokens. The worst train makes room when a place is too dear.
bool Robot::buyTrain() {
    const StaticTrainBean* best = nullptr;
    for (const StaticTrainBean* row : StaticMgr::GetTrainVec()->m_vec)
        if (!row->gems && isOffered(*row, level_) && row->price <= game_.token &&
            (!best || earningPower(*row) > earningPower(*best)))
            best = row;
    if (!best) return false;
    if (trainsInService(player()) >= player().info().TrainMaxNum && !does(CGGarageUpgradeReq{})) {
        const int worst = trains().back();
        if (earningPower(owned(worst).ItmeTrain) >= earningPower(*best)) return false;
        if (!does(CGDisableTrainReq{.InBagID = worst})) return false;
    }
    const int station = stations()[trains().size() % stations().size()].StationID;
    return does(CGBuyTrainReq{.TrainTypeID = best->id, .StationID = station, .Num = 1}, 15);
}

bool Robot::couple() {
    const auto isFree = [&](int train) {
        return !isRunning(owned(train)) && !player().captainOfTrain(train);
    };
    const std::vector<int> all = trains();
    for (const int first : all) {
        for (const int second : all) {
            const auto &a = owned(first).ItmeTrain, &b = owned(second).ItmeTrain;
            if (first == second || a.TrainTypeID != b.TrainTypeID || a.GroupNum != b.GroupNum) continue;
            if (!isFree(first) || !isFree(second)) continue;
            if (player().info().Crystal < StaticMgr::GetCompose(a.GroupNum + 1)->crystals) continue;
            return does(CGDisableTrainReq{.InBagID = second}) &&
                   does(CGTrainGroupComposeReq{.TrainID0 = first, .TrainID1 = second, .IsTrain = 1}, 15);
        }
    }
    return false;
}

/// The speed that is cheapest to raise, of the better train.
bool Robot::upgrade(int mostTokens) {
    const int train = std::ranges::min(trains(), {}, [&](int id) { return owned(id).ItmeTrain.SpeedLevel; });
    return StaticMgr::GetTrainLevel(owned(train).ItmeTrain.SpeedLevel)->cost <= mostTokens &&
           does(CGTrainUpgradeReq{.TrainID = train, .UpgradeType = TRAINUPDATE_SPEED});
}

/// The cheapest for its way: the greedy one wants them far apart, the others near. The wasteful one takes the
/// farthest that it can pay.
bool Robot::openStation(double mostGold) {
    const int home = stations().front().StationID;
    int best = 0;
    double least = 0;
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec) {
        const auto price = static_cast<double>(Func::GetBuyStationGold(row->id));
        if (price > mostGold || !mayOpen(*row)) continue;
        const double way = Func::GetStationDistanceByID(home, row->id);
        const double cost = way_ == Wasteful                                       ? -way
                            : way_ == Greedy && way < stats(trains().back()).range ? price / way
                                                                                   : price * way;
        if (!best || cost < least) best = row->id, least = cost;
    }
    return best && does(CGOpenNewStationReq{.StationID = best}, 10);
}

void Robot::challenge() {
    std::vector<int> near;
    for (const auto& mine : player().peek<PlayerStations>().Provinces.List)
        std::ranges::copy_if(StaticMgr::GetProvinceNear(mine.ProvinceID)->neighbours,
                             std::back_inserter(near), [](int id) { return id > 0; });
    if (isOdd())
        std::ranges::stable_partition(near, [](int id) { return StaticMgr::GetProvinceNear(id)->foreign; });
    for (const int neighbour : near)
        if (does(CGSetWaitOpenProvinceReq{.PorvinceID = neighbour}, 15)) return;
}
