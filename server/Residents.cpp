/*
 * Works out the residents' levels, railways, money and tallies from draws of world.luck and the
 * day, so no past day has to be recorded. levelOn gives the level for a day; usualIncome and
 * bestTripShare turn it into gold, which both tally functions gather in Figures. moveIn ends in
 * keepUp, which rebuilds the railway only when the level has moved but sets the money at every
 * call. Equal arguments must give equal luck, or figures already shown would change.
 */
#include "server/Residents.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "server/Depot.h"
#include "server/World.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr std::array<const char*, kResidents> kNames = {
    "北国风笛",           "小站日记",     "江南快线",   "老张开火车", "雪域天路", "一路向南",
    "绿皮慢车",           "东海明珠",     "铁轨上的猫", "大漠驼铃",   "巴山夜雨", "追风少年",
    "长安通运",           "阿青的车队",   "汽笛声声",   "岭南货运",   "白山黑水", "三号站台",
    "云上列车",           "煤城老李",     "海风号",     "西湖晚班车", "草原之星", "扳道工小王",
    "黄河铁运",           "糖葫芦专列",   "山城轨道",   "午夜卧铺",   "天山来客", "橘子洲头",
    "准点先生",           "金陵车行",     "八百里秦川", "小满快运",   "燕赵联运", "蒸汽朋友",
    "彩云之南",           "终点站见",     "齐鲁大车",   "不晚点的鱼", "塞上江南", "红灯停一停",
    "闽江渡口",           "车窗边的风景", "中原枢纽",   "南瓜车长",   "松花江畔", "慢慢开",
    "万里通铁路运输公司", "漓江烟雨",     "隧道尽头",   "徽州商帮",   "Momo",     "关东大车店",
    "椰风环岛线",         "守车人",       "晋商号",     "下一站春天", "洞庭渔火", "铁"};

/// What luck is asked for.
enum Draw { kRank = -1, kHome = -2, kGrowth = -3, kTrain = -4, kDayOff = 0, kIncome, kBest, kSpending };

constexpr int kLowestLevel = 6, kHighestAtFirst = 100, kLastLevel = 120, kDaysForALevel = 20;
constexpr double kDaysOff = 0.06;
constexpr double kMostLuck = 1.5;

/// More of them are beginners than tycoons.
int levelOn(const World& world, int id, int day) {
    constexpr int kStride = 37;  // shares no factor with their number: every place is taken once
    const int place = (id * kStride + static_cast<int>(world.luck(0, kRank) * kResidents)) % kResidents;
    const double share = static_cast<double>(place) / (kResidents - 1);
    // The share is partly squared, which crowds the low levels: the middle place, share 0.5,
    // begins at 6 + 94 * 0.5 * 0.65, so at level 36 instead of 53.
    const int first =
        kLowestLevel + static_cast<int>((kHighestAtFirst - kLowestLevel) * share * (0.3 + 0.7 * share));
    // Days before the world's first count as zero, so nobody drops below the first level. After
    // 100 days this is 5, which adds 1 level at luck 0 and 6 at luck near 1.
    const double grown = static_cast<double>(std::max(day - world.firstDay(), 0)) / kDaysForALevel;
    return std::min(first + static_cast<int>(grown * (0.3 + world.luck(id, kGrowth))), kLastLevel);
}

/// Of a day: somewhat below that of a player of this level who follows the quests (tests/pace).
double usualIncome(int level) {
    // Filled once, at the first call. The table ends at kLastLevel, so a level must lie in 0 to
    // 120, which the cap in levelOn ensures. Level 100 earns 20 * 10,000,000 = 200,000,000 gold a
    // day.
    static const auto incomes = [] {
        std::array<double, kLastLevel + 1> all{};
        for (size_t i = 0; i < all.size(); ++i) all[i] = 20 * std::pow(static_cast<double>(i), 3.5);
        return all;
    }();
    return incomes[static_cast<size_t>(level)];
}

/// Of the day's income: the larger a railway, the more trips it makes.
double bestTripShare(int level) { return 0.2 / level; }

struct Figures {
    double income = 0, best = 0, trips = 0, spending = 0;

    // Sums stay fractional until tally() cuts them, so parts of days add up. A full day at level
    // 15 has 12 + 7 = 19 trips.
    void addDays(int level, double days, double spendingDays) {
        income += usualIncome(level) * days;
        trips += (12 + level / 2) * days;
        spending += level * spendingDays;
    }
    Tally tally() const {
        constexpr int kGoodsATrip = 9;
        const auto whole = [](double number) { return static_cast<int>(number); };
        return {.Income = static_cast<int64_t>(income),
                .BestDeparture = static_cast<int64_t>(best),
                .Trips = whole(trips),
                .Goods = whole(trips * kGoodsATrip),
                .TokensSpent = whole(spending * 4),
                .CrystalsSpent = whole(spending),
                .GemsSpent = whole(spending / 2),
                .Recharged = whole(spending / 2)};
    }
};

// Past days give 1, days to come 0. Today gives 0.5 at noon, which makes today's figures grow.
double partGone(int day) { return std::clamp((now() - startOfDay(day)) / kDayMs, 0.0, 1.0); }

/// The nearest to the first one, with their provinces.
void openStations(Player& player, size_t number) {
    auto& mine = player.my<PlayerStations>();
    auto& stations = mine.Stations.StationList;
    if (stations.empty() || stations.size() >= number) return;
    std::vector<std::pair<double, const StaticStationBean*>> near;
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec)
        near.emplace_back(Func::GetStationDistanceByID(stations.front().StationID, row->id), row);
    std::ranges::stable_sort(near, {}, [](const auto& one) { return one.first; });
    for (const auto& [distance, row] : near) {
        if (stations.size() == number) break;
        // Skips what is open already, the first station included, so a repeated call only fills up
        // to the number.
        if (player.station(row->id)) continue;
        stations.push_back({.StationID = row->id, .Level = 1, .IsOpenCome = 1});
        if (!std::ranges::count(mine.Provinces.List, row->province, &CGProvinceOpenListElement::ProvinceID))
            mine.Provinces.List.push_back({.ProvinceID = row->province, .Status = 1});
    }
}

/// A tycoon's trains are long and strong.
void improveTrains(Player& resident, int level) {
    for (CGAddItemTrainNotice& train : resident.my<PlayerTrains>().List) {
        // The draw hangs on the train's bag ID, so only the level changes its care. Luck 0.5 at
        // level 60 gives 0.25: speed and range 16, weight and power 8, one carriage.
        const double care =
            resident.world().luck(resident.id, kTrain, train.ItemElement.InBagID) * level / kLastLevel;
        CGItemListElementTrain& t = train.ItmeTrain;
        t.SpeedLevel = t.RangeLevel = 1 + static_cast<int>(care * 60);
        t.WeightLevel = t.PowerLevel = 1 + static_cast<int>(care * 30);
        t.GroupNum = static_cast<int>(care * TRAIN_GROUP_NUM_MAX);
        t.CarriageNum = static_cast<int>(care * 4);
    }
}
}  // namespace

void buildRailway(Player& player, int level, int stations, int trains) {
    player.info().Level = level;
    player.info().TrainMaxNum = std::max(player.info().TrainMaxNum, trains);
    openStations(player, static_cast<size_t>(stations));
    // Moves in steps of ten: level 45 gives 40 - 30 = 10, so trains with a firstLevel of 11 or
    // more qualify.
    const int oldest = (level - 1) / 10 * 10 - 30;  // they were new thirty levels ago
    std::vector<int> offered;
    for (const auto& [id, row] : StaticMgr::GetTrainVec()->m_map)
        if (isOffered(*row, level) && row->firstLevel > oldest) offered.push_back(id);
    const auto& owned = player.my<PlayerStations>().Stations.StationList;
    if (offered.empty() || owned.empty()) return;
    // Counts on from the trains already there, so a repeated call adds only the missing ones.
    for (size_t i = player.my<PlayerTrains>().List.size(); std::cmp_less(i, trains); ++i) {
        const size_t pick = static_cast<size_t>(player.id) + i * 7;
        addTrain(player, offered[pick % offered.size()], owned[i % owned.size()].StationID);
    }
}

int homeProvince(World& world, int residentId) {
    const auto& provinces = StaticMgr::GetProvinceVec()->m_vec;
    if (provinces.empty()) return 1;
    // The index stays inside the table as long as luck is below 1: 0.99 of 30 provinces gives 29.
    return provinces[static_cast<size_t>(world.luck(residentId, kHome) *
                                         static_cast<double>(provinces.size()))]
        ->id;
}

void moveIn(Player& resident) {
    resident.my<PlayerName>().NickName = kNames[static_cast<size_t>(resident.id - kFirstResident)];
    resident.my<PlayerProfile>().Guide = {};
    // levelOn gives no level below 6, so keepUp is sure to see a change and builds the first
    // railway.
    resident.info().Level = 0;
    keepUp(resident);
}

void keepUp(Player& resident) {
    constexpr int kDaysSaved = 5, kPlenty = 100'000;  // whatever a rule lets them buy, they can pay
    const int level = levelOn(resident.world(), resident.id, today());
    if (resident.info().Level != level) {
        buildRailway(resident, level, 3 + level / 2, 4 + level / 6);
        improveTrains(resident, level);
    }
    CGPlayerInfoNotice& info = resident.info();
    // Replaces whatever was earned or spent since. The draw hangs on the day, so the sum stays the
    // same until midnight.
    info.Gold = static_cast<int64_t>(usualIncome(level) * kDaysSaved *
                                     (0.5 + resident.world().luck(resident.id, today())));
    info.Token = info.Rmb = info.Crystal = kPlenty;
    info.MaxOnceIncome = residentTallyOfAllTime(resident).BestDeparture;
}

Tally residentTally(Player& resident, Days days) {
    const World& world = resident.world();
    Figures sum;
    for (int day = days.first, last = std::min(days.last, today()); day <= last; ++day) {
        const auto luck = [&](Draw what) { return world.luck(resident.id, day, what); };
        if (luck(kDayOff) < kDaysOff) continue;
        const int level = levelOn(world, resident.id, day);
        const double part = partGone(day), played = part * (kMostLuck - luck(kIncome));
        sum.addDays(level, played, part * 2 * luck(kSpending));
        // Capped by what was played so far, or a trip shortly after midnight could bring more than
        // the whole day's income.
        sum.best = std::max(sum.best, usualIncome(level) *
                                          std::min(played, bestTripShare(level) * (kMostLuck - luck(kBest))));
    }
    return sum.tally();
}

Tally residentTallyOfAllTime(Player& resident) {
    const World& world = resident.world();
    const int level = levelOn(world, resident.id, today());
    // Assumes a career before the world began: level 50 at luck 0.5 adds 12.5 days to those since
    // the first day.
    const double days = level * (0.2 + 0.1 * world.luck(resident.id, kIncome)) + today() - world.firstDay() +
                        partGone(today());
    // The factor starts at 1.5, the most a day in residentTally reaches, and levels don't fall
    // with time, so no single day shows a better trip.
    Figures sum{.best = usualIncome(level) * bestTripShare(level) *
                        (kMostLuck + 0.2 * world.luck(resident.id, kGrowth))};
    sum.addDays(level, days, days);
    return sum.tally();
}
