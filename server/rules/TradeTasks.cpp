// The trade centre: cargo that cities want, by the day and by the week.
#include <algorithm>

#include "foundation/Func.h"
#include "server/Depot.h"
#include "server/Rules.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int kToChooseFrom = 2;  // tasks on offer beyond those that may be accepted

using Task = CGZoneTradeTaskElement;

const StaticNaTaskBean& rowOf(const Task& task) {
    return orEmpty(StaticMgr::GetStaticNaTaskBean(task.TaskId));
}

// How many tasks of one period may be taken up, as the trade building's effect says. fillUp, show
// and acceptOrDrop all measure against this.
int mostTasks(Player& player, bool weekly) {
    return buildingEffect(player, NA_BUILDING_ID_TRADE,
                          weekly ? NaBuildingEff_Landscape_Trade2 : NaBuildingEff_Landscape_Trade1);
}

int countIn(const std::vector<Task>& tasks, int state) {
    return static_cast<int>(std::ranges::count(tasks, state, &Task::State));
}

// Doesn't look at the state, so callers must pass finished tasks only. It marks the task as paid
// itself, and that mark is what keeps it from being paid again.
void payFor(Player& player, Task& task) {
    const StaticNaTaskAwardBean& award = orEmpty(StaticMgr::GetStaticNaTaskAwardBean(task.TaskId));
    task.State = NA_TASK_Trade_STATE_AWARD;
    CGAwardGettedNotice notice;
    const auto give = [&](int bagType, int item, int amount) {
        player.give(bagType, item, amount);
        notice.AwardGettedList.push_back(awarded(bagType, item, amount, AWARD_SOURCE_MISSION));
    };
    give(BagType_Na_GreenCrystal, 0, award.greenCrystals);
    // Crystals come with every task, cargo only where the row doesn't rule it out. Both go into
    // one notice.
    if (!award.withoutCargo) give(BagType_Na_Cargo, award.cargo, award.amount);
    player.showAwards(notice);
}

/// A new day or week ends its tasks; the finished ones are still paid.
PlayerTradeTasks& renewTasks(Player& player) {
    auto& mine = player.my<PlayerTradeTasks>();
    const auto renew = [&](int& period, int present, std::vector<Task>& tasks) {
        // Stores the present period and compares the one before it in a single step. Within the
        // same day or week nothing else happens.
        if (std::exchange(period, present) == present) return;
        // The list is emptied before the loop, which runs over the old tasks taken out of it.
        // Those that were still open are dropped without pay.
        for (Task& task : std::exchange(tasks, {}))
            if (task.State == NA_TASK_Trade_STATE_FINISH) payFor(player, task);
    };
    renew(mine.Day, today(now()), mine.Daily);
    renew(mine.Week, firstDayOfWeek(), mine.Weekly);
    return mine;
}

// The list must not be empty: the highest index would then be -1.
template <class T>
const T& any(const std::vector<T>& list) {
    return list[static_cast<size_t>(Func::RandRange(0, static_cast<int>(list.size()) - 1))];
}

/// The player's stations that a train gets to from here, one after another.
std::vector<int> inReach(Player& player, int here, double range) {
    // found is both the result and the queue of stations still to search from, and others holds
    // what hasn't been reached yet.
    std::vector<int> found, others;
    for (const CGStationListElement& station : player.peek<PlayerStations>().Stations.StationList)
        others.push_back(station.StationID);
    // Each station found becomes the next starting point. With a range of 100, B at 80 from A and
    // C at 90 from B, a train at A gets to C by way of B, even if C is 170 from A.
    for (size_t next = 0;; here = found[next++]) {
        // The test is for being too far away, so partition moves those stations to the front and
        // returns the rest, which are the near ones.
        const auto near = std::ranges::partition(
            others, [&](int station) { return Func::GetStationDistanceByID(here, station) > range; });
        found.insert(found.end(), near.begin(), near.end());
        // A station that was found leaves others, so it can't be found twice and the search comes
        // to an end.
        others.erase(near.begin(), near.end());
        if (next == found.size()) return found;
    }
}

// Cargo from a factory is loaded at ZiMaoQu_StationID alone, and only if the player has that
// building. Other cargo is loaded where the station's own row names it.
bool canLoad(Player& player, const StaticNaCargoBean& cargo, int station) {
    return cargo.factory ? station == ZiMaoQu_StationID && buildingLevel(player, cargo.factory)
                         : orEmpty(StaticMgr::GetStaticNaCargoFreshBean(station)).cargo == cargo.id;
}

/// The tasks whose cargo a train can load at one of the player's stations and bring to another. Without
/// `haulers`: if it were a hauler for that cargo.
std::vector<Task> possibleTasks(Player& player, bool weekly, bool haulers) {
    // A search already made, kept so that similar trains needn't repeat it.
    struct Reach {
        int cargoType;
        double range;
        std::vector<int> stations;
    };
    std::vector<Reach> known;
    std::vector<Task> tasks;
    for (const CGAddItemTrainNotice& train : player.peek<PlayerTrains>().List) {
        if (haulers && !train.ItmeTrain.NaCarriageNum) continue;
        const int cargoType = orEmpty(StaticMgr::GetTrain(train.ItmeTrain.TrainTypeID)).cargoType;
        const int here = train.ItmeTrain.SrcStationID;
        const double range = TrainStats(player, train, now()).range;
        // A train adds nothing if one for the same cargo type, with at least its range, already
        // gets to where it stands: that one's stations include all that this one could reach.
        if (std::ranges::any_of(known, [&](const Reach& other) {  // who has many trains would wait for this
                return other.cargoType == cargoType && other.range >= range &&
                       std::ranges::count(other.stations, here);
            }))
            continue;
        // The reference points into known and holds only until the next search is added, so it
        // must not outlive this turn of the loop.
        const auto& stations = known.emplace_back(cargoType, range, inReach(player, here, range)).stations;
        for (int id = 1; const StaticNaTaskBean* row = StaticMgr::GetStaticNaTaskBean(id); ++id) {
            const StaticNaCargoBean& cargo = orEmpty(StaticMgr::GetStaticNaCargoBean(row->cargo));
            if ((row->weekly != 0) != weekly || (haulers && cargo.type != cargoType)) continue;
            std::vector<int> cities = stations;
            // Cities that can load the cargo are no destinations for it. That at least one was
            // removed shows that the cargo can be had within reach.
            const bool isSold =
                std::erase_if(cities, [&](int city) { return canLoad(player, cargo, city); }) > 0;
            std::erase(cities, ZiMaoQu_StationID);
            // The city is drawn here, once for each train that could do the task. The same task
            // may therefore be in the result several times with different cities, and fillUp has
            // to see to it that only one is taken.
            if (isSold && !cities.empty())
                tasks.push_back({.TaskId = id, .City = any(cities), .State = NA_TASK_Trade_STATE_New});
        }
        // Without haulers the cargo type isn't compared, and the first train stands for all.
        if (!haulers) break;
    }
    return tasks;
}

/// As many as the centre's level brings, if the player can do so many. What can't be done any more, or not
/// with the haulers that came since, makes room.
void fillUp(Player& player, std::vector<Task>& tasks, bool weekly) {
    // Tasks for the haulers at hand come first. Only when there are none at all does the second
    // search pretend that a train could haul the cargo.
    std::vector<Task> possible = possibleTasks(player, weekly, true);
    if (possible.empty()) possible = possibleTasks(player, weekly, false);
    // Only new tasks for which nothing was delivered may go. One that was dropped halfway keeps
    // its place, and with it what was already brought.
    std::erase_if(tasks, [&](const Task& task) {
        return task.State == NA_TASK_Trade_STATE_New && !task.Curr &&
               !std::ranges::count(possible, task.TaskId, &Task::TaskId);
    });
    const auto isOnOffer = [&](const Task& task) {
        return std::ranges::count(tasks, task.TaskId, &Task::TaskId) > 0;
    };
    // Accepted, finished and paid tasks count here too. If three may be accepted, the list is
    // filled up to five, and a paid task keeps its place until the day or week is over.
    while (std::ssize(tasks) < mostTasks(player, weekly) + kToChooseFrom) {
        // Repeated before each draw, since the task drawn last may be in possible again with
        // another city.
        std::erase_if(possible, isOnOffer);
        if (possible.empty()) return;
        tasks.push_back(any(possible));
    }
}

void show(Player& player, const CGNaTradeCenterUIReq&, CGNaTradeCenterUIRes& reply) {
    const int level = buildingLevel(player, NA_BUILDING_ID_TRADE);
    if (!level) {
        reply.Res = Error::not_now;
        return;
    }
    // Must come before fillUp, or new tasks would be added to lists that are about to be emptied.
    PlayerTradeTasks& mine = renewTasks(player);
    fillUp(player, mine.Daily, false);
    fillUp(player, mine.Weekly, true);
    const int dayMost = mostTasks(player, false), weekMost = mostTasks(player, true);
    // What is left is the most that may be accepted, less those already paid: with three allowed
    // and one paid, two remain.
    reply = {.Lv = level,
             .DayNum = dayMost - countIn(mine.Daily, NA_TASK_Trade_STATE_AWARD),
             .DayMax = dayMost,
             .WeekNum = weekMost - countIn(mine.Weekly, NA_TASK_Trade_STATE_AWARD),
             .WeekMax = weekMost,
             .Day = mine.Daily,
             .Week = mine.Weekly};
}

/// Those of its period, and itself: null when it isn't on offer any more.
std::pair<std::vector<Task>&, Task*> find(PlayerTradeTasks& mine, int taskId) {
    auto& tasks = rowOf({.TaskId = taskId}).weekly ? mine.Weekly : mine.Daily;
    const auto task = std::ranges::find(tasks, taskId, &Task::TaskId);
    // The pointer leads into the list and is good only until tasks are added or removed there.
    return {tasks, task == tasks.end() ? nullptr : &*task};
}

/// What was delivered for a dropped task counts again when it is taken up anew.
void acceptOrDrop(Player& player, const CGNaTradeTaskAcceptDropReq& request,
                  CGNaTradeTaskAcceptDropRes& reply) {
    const auto [tasks, task] = find(renewTasks(player), request.TaskId);
    const bool accepts = request.St != 0;
    // Only a new task can be accepted, and only an accepted or finished one dropped. A paid one
    // can do neither, so its reward can't be earned a second time.
    if (!task || task->State == NA_TASK_Trade_STATE_AWARD ||
        (task->State == NA_TASK_Trade_STATE_New) != accepts) {
        reply.Res = Error::gone;
    } else if (accepts && std::ssize(tasks) - countIn(tasks, NA_TASK_Trade_STATE_New) >=
                              mostTasks(player, rowOf(*task).weekly)) {
        // All tasks that aren't new count against the limit, paid ones included. With five in the
        // list, two of them new, and three allowed, no further one can be accepted.
        reply.Res = Error::limit;
    } else {
        // A task that was dropped after everything had been delivered is finished again as soon as
        // it is accepted.
        reply.CurSt = task->State = !accepts                           ? NA_TASK_Trade_STATE_New
                                    : task->Curr < rowOf(*task).amount ? NA_TASK_Trade_STATE_RECEIVE
                                                                       : NA_TASK_Trade_STATE_FINISH;
    }
}

/// Before a new day or week ends the task: that would pay it, and leave nothing to ask for.
int takeAward(Player& player, const CGNaTradeTaskAwardReq& request) {
    Task* task = find(player.my<PlayerTradeTasks>(), request.TaskId).second;
    if (!task) return Error::gone;
    if (task->State == NA_TASK_Trade_STATE_AWARD) return Error::done_already;
    if (task->State != NA_TASK_Trade_STATE_FINISH) return Error::conditions;
    payFor(player, *task);
    return 0;
}
}  // namespace

void deliverForTasks(Player& player, CGAddItemTrainNotice& train, int station) {
    // First of all, so that the cargo isn't spent on a task whose day or week has ended.
    PlayerTradeTasks& mine = renewTasks(player);
    // Daily tasks come first, and weekly ones get what is left aboard.
    for (auto* tasks : {&mine.Daily, &mine.Weekly}) {
        for (Task& task : *tasks) {
            if (task.State != NA_TASK_Trade_STATE_RECEIVE || task.City != station) continue;
            const StaticNaTaskBean& row = rowOf(task);
            // No more than the task still lacks: with 30 of 40 delivered and 25 aboard, 10 are
            // unloaded and 15 stay on the train.
            const int count = std::min(cargoAboard(train, row.cargo), row.amount - task.Curr);
            // Taken off the train at once, so that the next task for the same cargo sees only what
            // remains.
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
