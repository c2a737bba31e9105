#include "ui/zone/ZoneTradePanel.h"

#include "foundation/Func.h"
#include "panel/RulePanel.h"
#include "staticdata/FuncNames.h"
#include "text/ZoneTradeCellRenderer.h"
#include "text/ZoneTradePanel.h"
#include "ui/zone/NaCargoIcon.h"
#include "ui/zone/ZoneParts.h"

namespace text = texts::ZoneTradePanel;

namespace {

constexpr int kRules = 54;

const StaticNaTaskBean& rowOf(const CGZoneTradeTaskElement& task) {
    return orEmpty(StaticMgr::GetStaticNaTaskBean(task.TaskId));
}

std::string inWords(const std::string& pattern, const CGZoneTradeTaskElement& task) {
    const StaticNaTaskBean& row = rowOf(task);
    return fillIn(pattern, {orEmpty(StaticMgr::GetStaticNaCargoBean(row.cargo)).name,
                            std::to_string(row.amount), orEmpty(StaticMgr::GetStation(task.City)).name});
}

struct ZoneTradeCellRenderer : BoardCell<ZoneTradePanel::Row> {
    void show(int, const ZoneTradePanel::Row* row) override {
        namespace word = texts::ZoneTradeCellRenderer;
        if (!row) return;
        barButton(*this, row->chosen, row->choose);
        label({-34, 0}, inWords(rowOf(row->task).title, row->task), {.box = {180, 76}});
        const auto offer = [&](Look look, const std::string& name, const std::string& question, bool accept) {
            button({96, 0}, look, name,
                   [choose = row->choose, id = row->task.TaskId, question, accept] {
                       ui::ask(question, [=] { hub().reqNaTradeTaskAcceptDrop(id, accept); });
                       choose();
                   },
                   {.size = accept ? 22.f : 20.f, .scale = accept ? 0.88f : 1});
        };
        const int state = row->task.State;
        if (state == NA_TASK_Trade_STATE_New && row->mayAccept)
            offer(Look::Fang4, word::accept(), word::askAccept(), true);
        if (state == NA_TASK_Trade_STATE_RECEIVE || state == NA_TASK_Trade_STATE_FINISH)
            offer(Look::Fang5, word::giveUp(), word::askGiveUp(), false);
        if (state == NA_TASK_Trade_STATE_AWARD) label({96, 0}, word::done(), {.size = 18});
    }
};

}  // namespace

void ZoneTradePanel::build() {
    title_ = largeFrame("", "pic/na_trade_bg.png", {480, 296});
    std::vector<Board> pages;
    for (Period& period : periods_) {
        period.list = pages.emplace_back(page()).pagedList(
            {221, 298}, 4, 1, {274, 96}, [] { return make<ZoneTradeCellRenderer>(); },
            {.previous = {57, 298}, .next = {385, 298}, .arrowScale = 0.6f});
    }
    tabs_ =
        tabs({{{80, 533}, text::tabDaily()}, {{176, 533}, text::tabWeekly()}}, [this](int) { refresh(); });
    tabs_->setPages(pages);
    for (const auto& [y, caption] :
         {std::pair(482.f, text::description()), {322, text::needsCargo()}, {178, text::awards()}})
        line({436, y}, caption, 400, {.size = 22, .font = FN_HAIBAO});
    take_ =
        button({856, 134}, Look::Blue, text::take(), [this] { hub().reqNaTradeTaskAward(period().chosen); });
    button({110, 67}, Look::Yellow, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); },
           {.scale = 0.8f});
    button({850, 67}, Look::Blue, text::upgrade(), [] { hub().reqNaBuildLvupCheck(NA_BUILDING_ID_TRADE, 0); },
           {.scale = 0.8f});
    counter_ = counterBar({480, 67});
    detail_ = page().node();
    refreshOn({Change::ZoneCargo});
}

void ZoneTradePanel::refresh() {
    const ZoneCargoData& zone = hub().zoneCargo;
    const bool weekly = tabs_->current() == 1;
    const TradeTasks& tasks = weekly ? zone.weekTasks : zone.dayTasks;
    title_->SetString(text::title(zone.tradeLevel));
    counter_->set(
        tasks.num, tasks.most,
        weekly ? text::tasksThisWeek(tasks.num, tasks.most) : text::tasksToday(tasks.num, tasks.most));
    showList(period(), tasks);
    const CGZoneTradeTaskElement* task = tasks.find(period().chosen);
    take_->setEnabled(task && task->State == NA_TASK_Trade_STATE_FINISH);
    detail_->removeAll();
    if (task) showTask(*task);
}

/// A task that changes its state changes its place, too: the list begins anew then.
void ZoneTradePanel::showList(Period& period, const TradeTasks& tasks) {
    const std::vector<CGZoneTradeTaskElement> order = tasks.sortData();
    std::map<int, int> states;
    for (const CGZoneTradeTaskElement& task : order) states[task.TaskId] = task.State;
    const CGZoneTradeTaskElement* chosen = tasks.find(period.chosen);
    const bool justPaid = chosen && chosen->State == NA_TASK_Trade_STATE_AWARD &&
                          period.states[chosen->TaskId] != chosen->State;
    if (!chosen || justPaid) period.chosen = order.empty() ? InvalidID : order.front().TaskId;

    std::vector<Row> rows;
    for (const CGZoneTradeTaskElement& task : order) {
        rows.push_back(
            {task, task.TaskId == period.chosen, tasks.checkAcceptNum(), [this, &period, id = task.TaskId] {
                 period.chosen = id;
                 redraw();
             }});
    }
    if (std::exchange(period.states, states) == states) period.list->SetDataCurPage(std::move(rows));
    else period.list->SetData(std::move(rows));
}

void ZoneTradePanel::showTask(const CGZoneTradeTaskElement& task) {
    Board on(detail_);
    const StaticNaTaskBean& row = rowOf(task);
    const StaticNaCargoBean& cargo = orEmpty(StaticMgr::GetStaticNaCargoBean(row.cargo));
    on.label({676, 410}, inWords(row.description, task),
             {.size = 22, .box = {476, 104}, .valign = VAlign::Top});
    on.put(make<NaCargoIcon>(), {490, 258})->loadImg(row.cargo);
    on.line({545, 286}, Func::getNaCargoTypeStr(cargo.type), 330, {.size = 18, .color = {45, 111, 180}});
    on.line({545, 259}, cargo.name, 330, {.size = 22});
    on.line({545, 232}, fmt("%d/%d", task.Curr, row.amount), 330, {.size = 22});

    const StaticNaTaskAwardBean* award = StaticMgr::GetStaticNaTaskAwardBean(task.TaskId);
    on.picture({490, 130}, "emerald.png", {.fit = {44, 44}});
    on.line({520, 130}, std::to_string(orEmpty(award).greenCrystals), 80, {.size = 22});
    if (!award || award->withoutCargo) return;
    on.put(make<NaCargoIcon>(), {630, 134})->loadImg(award->cargo);
    on.line({664, 130},
            fmt("%s×%d", orEmpty(StaticMgr::GetStaticNaCargoBean(award->cargo)).name, award->amount), 130,
            {.size = 22});
}
