#include "data/ZoneCargoData.h"

#include <algorithm>

#include "foundation/Constants.h"
#include "staticdata/FuncZoneCargo.h"

const CGZoneTradeTaskElement* TradeTasks::find(int taskId) const {
    const auto task = std::ranges::find(tasks, taskId, &CGZoneTradeTaskElement::TaskId);
    return task == tasks.end() ? nullptr : &*task;
}

std::vector<CGZoneTradeTaskElement> TradeTasks::sortData() const {
    std::vector<CGZoneTradeTaskElement> order;
    for (const int state : {NA_TASK_Trade_STATE_FINISH, NA_TASK_Trade_STATE_RECEIVE, NA_TASK_Trade_STATE_New,
                            NA_TASK_Trade_STATE_AWARD}) {
        for (const CGZoneTradeTaskElement& task : tasks)
            if (task.State == state) order.push_back(task);
    }
    return order;
}

bool TradeTasks::checkAcceptNum() const {
    return std::ranges::count_if(
               tasks, [](const auto& task) { return task.State != NA_TASK_Trade_STATE_New; }) < most;
}

int ZoneCargoData::getHaveNaCargoNum(int cargo) const {
    const auto held = stock.find(cargo);
    return held == stock.end() ? 0 : held->second;
}

void ZoneCargoData::onNaCargoChgOne(int cargo, int count) {
    if (count) stock[cargo] = count;
    else stock.erase(cargo);
}

void ZoneCargoData::onNaCargoChg(const std::vector<CGNaCargoListElement>& counts, bool clearFirst) {
    if (clearFirst) stock.clear();
    for (const auto& [cargo, count] : counts) onNaCargoChgOne(cargo, count);
}

int ZoneCargoData::storedIn(int warehouse) const {
    int sum = 0;
    for (const auto& [cargo, count] : stock)
        if (count > 0 && orEmpty(StaticMgr::GetStaticNaCargoBean(cargo)).warehouse == warehouse) sum += count;
    return sum;
}

void ZoneCargoData::chgZmqCargo(int cargo, int count) {
    if (const StaticNaCargoBean* row = StaticMgr::GetStaticNaCargoBean(cargo); row && warehouses) {
        const auto home =
            std::ranges::find(*warehouses, row->warehouse, &CGNaCangKuCargoInfoListElement::Bid);
        if (home != warehouses->end()) home->CurNum += count - getHaveNaCargoNum(cargo);
    }
    onNaCargoChgOne(cargo, count);
}

void ZoneCargoData::chgStationCargo(int station, int cargo, int count) {
    auto& offered = offers[station].List;
    auto row = std::ranges::find(offered, cargo, &CGNaStationCargoListElement::Cid);
    if (row == offered.end()) row = offered.insert(row, {.Cid = cargo});  // given back after all was taken
    if (count) row->Num = count;
    else offered.erase(row);
}

const ZoneCargoData::Works* ZoneCargoData::worksOf(int building) const {
    const auto known = works.find(building);
    return known == works.end() ? nullptr : &known->second;
}

void ZoneCargoData::raised(int building) {
    if (const auto known = works.find(building); known != works.end()) ++known->second.level;
}

int ZoneCargoData::capacity(int building) const {
    const Works* known = worksOf(building);
    return known ? Func::getNaCapacity(building, known->level) + known->extra : 0;
}

int ZoneCargoData::mostToProduce(int product) const {
    const StaticNaCargoBean* row = StaticMgr::GetStaticNaCargoBean(product);
    const auto factory = row ? works.find(row->factory) : works.end();
    if (factory == works.end()) return 0;
    int most = capacity(factory->first) - factory->second.produced;
    if (const auto* recipe = StaticMgr::GetNaCargoProduceNeedVec(product))
        for (const StaticNaCargoProduceBean* input : *recipe)
            most = std::min(most, input->amount ? getHaveNaCargoNum(input->input) / input->amount : 0);
    return std::max(most, 0);
}

void ZoneCargoData::onProduceOk(int product, int amount, const std::vector<CGNaCargoListElement>& counts) {
    const StaticNaCargoBean& row = orEmpty(StaticMgr::GetStaticNaCargoBean(product));
    const auto others = [&] { return storedIn(row.warehouse) - std::max(getHaveNaCargoNum(product), 0); };
    const int before = others();
    onNaCargoChg(counts);
    const auto factory = works.find(row.factory);
    if (factory == works.end()) return;
    factory->second.produced += amount;
    factory->second.stored += amount + others() - before;  // what went into it may have lain there too
}

void ZoneCargoData::acceptOrDrop(int taskId, int state) {
    for (TradeTasks* period : {&dayTasks, &weekTasks})
        for (CGZoneTradeTaskElement& task : period->tasks)
            if (task.TaskId == taskId) task.State = state;
}

void ZoneCargoData::onAwardSuccess(int taskId) {
    acceptOrDrop(taskId, NA_TASK_Trade_STATE_AWARD);
    if (dayTasks.find(taskId)) --dayTasks.num;
    else if (weekTasks.find(taskId)) --weekTasks.num;
}

int64_t wholeScore(double score) { return score > 0 ? static_cast<int64_t>(std::min(score, 9e18)) : 0; }
