// The trade centre: cargo that cities want, by the day and by the week.
#include <algorithm>
#include <set>

#include "foundation/Func.h"
#include "server/Rules.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"

namespace {
constexpr int kToChooseFrom = 2;  // tasks on offer beyond those that may be accepted

using Task = CGZoneTradeTaskElement;

const StaticNaTaskBean& rowOf(const Task& task) {
    return orEmpty(StaticMgr::GetStaticNaTaskBean(task.TaskId));
}

int mostTasks(Player& player, bool weekly) {
    return buildingEffect(player, NA_BUILDING_ID_TRADE,
                          weekly ? NaBuildingEff_Landscape_Trade2 : NaBuildingEff_Landscape_Trade1);
}

int countIn(const std::vector<Task>& tasks, int state) {
    return static_cast<int>(std::ranges::count(tasks, state, &Task::State));
}

void payFor(Player& player, Task& task) {
    const StaticNaTaskAwardBean& award = orEmpty(StaticMgr::GetStaticNaTaskAwardBean(task.TaskId));
    task.State = NA_TASK_Trade_STATE_AWARD;
    CGAwardGettedNotice notice;
    const auto give = [&](int bagType, int item, int amount) {
        player.give(bagType, item, amount);
        notice.AwardGettedList.push_back(awarded(bagType, item, amount, AWARD_SOURCE_MISSION));
    };
    give(BagType_Na_GreenCrystal, 0, award.greenCrystals);
    if (!award.withoutCargo) give(BagType_Na_Cargo, award.cargo, award.amount);
    player.showAwards(notice);
}

/// A new day or week ends its tasks; the finished ones are still paid.
PlayerTradeTasks& tasksOf(Player& player) {
    auto& mine = player.my<PlayerTradeTasks>();
    const auto renew = [&](int& period, int present, std::vector<Task>& tasks) {
        if (std::exchange(period, present) == present) return;
        for (Task& task : std::exchange(tasks, {}))
            if (task.State == NA_TASK_Trade_STATE_FINISH) payFor(player, task);
    };
    renew(mine.Day, today(now()), mine.Daily);
    renew(mine.Week, firstDayOfWeek(), mine.Weekly);
    return mine;
}

template <class T>
const T& any(const std::vector<T>& list) {
    return list[static_cast<size_t>(Func::RandRange(0, static_cast<int>(list.size()) - 1))];
}

/// One of the player's cities where the cargo isn't to be had; 0 without one.
int cityFor(Player& player, int cargo) {
    std::vector<int> cities;
    for (const CGStationListElement& station : player.my<PlayerStations>().Stations.StationList) {
        const int id = station.StationID;
        if (id != ZiMaoQu_StationID && orEmpty(StaticMgr::GetStaticNaCargoFreshBean(id)).cargo != cargo)
            cities.push_back(id);
    }
    return cities.empty() ? 0 : any(cities);
}

/// As many as the centre's level brings, first those that the player's trains can carry.
void fillUp(Player& player, std::vector<Task>& tasks, bool weekly) {
    std::set<int> carried;
    for (const auto& [item, train] : player.my<PlayerTrains>().List)
        if (train.NaCarriageNum) carried.insert(orEmpty(StaticMgr::GetTrain(train.TrainTypeID)).cargoType);
    std::vector<const StaticNaTaskBean*> fitting, others;
    for (int id = 1; const StaticNaTaskBean* row = StaticMgr::GetStaticNaTaskBean(id); ++id) {
        if ((row->weekly != 0) != weekly || std::ranges::count(tasks, id, &Task::TaskId)) continue;
        (carried.contains(orEmpty(StaticMgr::GetStaticNaCargoBean(row->cargo)).type) ? fitting : others)
            .push_back(row);
    }
    const int wanted = mostTasks(player, weekly) + kToChooseFrom;
    for (auto* rows : {&fitting, &others}) {
        while (std::ssize(tasks) < wanted && !rows->empty()) {
            const StaticNaTaskBean* row = any(*rows);
            std::erase(*rows, row);
            if (const int city = cityFor(player, row->cargo))
                tasks.push_back({.TaskId = row->id, .City = city, .State = NA_TASK_Trade_STATE_New});
        }
    }
}

void show(Player& player, const CGNaTradeCenterUIReq&, CGNaTradeCenterUIRes& reply) {
    const int level = buildingLevel(player, NA_BUILDING_ID_TRADE);
    if (!level) {
        reply.Res = Error::not_now;
        return;
    }
    PlayerTradeTasks& mine = tasksOf(player);
    fillUp(player, mine.Daily, false);
    fillUp(player, mine.Weekly, true);
    const int dayMost = mostTasks(player, false), weekMost = mostTasks(player, true);
    reply = {.Lv = level,
             .DayNum = dayMost - countIn(mine.Daily, NA_TASK_Trade_STATE_AWARD),
             .DayMax = dayMost,
             .WeekNum = weekMost - countIn(mine.Weekly, NA_TASK_Trade_STATE_AWARD),
             .WeekMax = weekMost,
             .Day = mine.Daily,
             .Week = mine.Weekly};
}

/// Those of its period, and itself: null when it isn't on offer any more.
std::pair<std::vector<Task>&, Task*> find(Player& player, int taskId) {
    PlayerTradeTasks& mine = tasksOf(player);
    auto& tasks = rowOf({.TaskId = taskId}).weekly ? mine.Weekly : mine.Daily;
    const auto task = std::ranges::find(tasks, taskId, &Task::TaskId);
    return {tasks, task == tasks.end() ? nullptr : &*task};
}

/// What was delivered for a dropped task counts again when it is taken up anew.
void acceptOrDrop(Player& player, const CGNaTradeTaskAcceptDropReq& request,
                  CGNaTradeTaskAcceptDropRes& reply) {
    const auto [tasks, task] = find(player, request.TaskId);
    const bool accepts = request.St != 0;
    if (!task || task->State == NA_TASK_Trade_STATE_AWARD ||
        (task->State == NA_TASK_Trade_STATE_New) != accepts) {
        reply.Res = Error::gone;
    } else if (accepts && std::ssize(tasks) - countIn(tasks, NA_TASK_Trade_STATE_New) >=
                              mostTasks(player, rowOf(*task).weekly)) {
        reply.Res = Error::limit;
    } else {
        reply.CurSt = task->State = !accepts                           ? NA_TASK_Trade_STATE_New
                                    : task->Curr < rowOf(*task).amount ? NA_TASK_Trade_STATE_RECEIVE
                                                                       : NA_TASK_Trade_STATE_FINISH;
    }
}

int takeAward(Player& player, const CGNaTradeTaskAwardReq& request) {
    Task* task = find(player, request.TaskId).second;
    if (!task) return Error::gone;
    if (task->State == NA_TASK_Trade_STATE_AWARD) return Error::done_already;
    if (task->State != NA_TASK_Trade_STATE_FINISH) return Error::conditions;
    payFor(player, *task);
    return 0;
}
}  // namespace

void deliverForTasks(Player& player, CGAddItemTrainNotice& train, int station) {
    PlayerTradeTasks& mine = tasksOf(player);
    for (auto* tasks : {&mine.Daily, &mine.Weekly}) {
        for (Task& task : *tasks) {
            if (task.State != NA_TASK_Trade_STATE_RECEIVE || task.City != station) continue;
            const StaticNaTaskBean& row = rowOf(task);
            const int count = std::min(cargoAboard(train, row.cargo), row.amount - task.Curr);
            addCargoAboard(player, train, row.cargo, -count);
            task.Curr += count;
            if (task.Curr >= row.amount) task.State = NA_TASK_Trade_STATE_FINISH;
        }
    }
}

void addTradeTasksRules(Rules& rules) {
    rules.on<CGNaTradeCenterUIReq>(show);
    rules.on<CGNaTradeTaskAcceptDropReq>(acceptOrDrop);
    rules.on<CGNaTradeTaskAwardReq>(takeAward);
}
