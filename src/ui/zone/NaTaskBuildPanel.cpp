#include "ui/zone/NaTaskBuildPanel.h"

#include <algorithm>

#include "text/GamePlayer.h"
#include "text/NaTaskBuildCellRenderer.h"
#include "text/NaTaskBuildPanel.h"
#include "ui/zone/ZoneParts.h"
#include "widgets/Icons.h"

namespace text = texts::NaTaskBuildPanel;

namespace {

constexpr int kTakenAlready = 1;  // the one refusal that has a text of its own

const std::string& nameOf(int building) {
    return orEmpty(StaticMgr::GetStaticZoneBuildShowBean(building)).name;
}

}  // namespace

struct NaTaskBuildPanel::Task {
    int building, state;
    bool selected = false;

    int rank() const {
        return state == NA_TASK_BUILD_STATE_FINISH ? 0 : state == NA_TASK_BUILD_EMPTY ? 1 : 2;
    }
};

struct NaTaskBuildPanel::NaTaskBuildCellRenderer : BoardCell<Task> {
    explicit NaTaskBuildCellRenderer(NaTaskBuildPanel* panel) : panel(panel) {}
    NaTaskBuildPanel* panel;

    void show(int, const Task* task) override {
        namespace text = texts::NaTaskBuildCellRenderer;
        if (!task) return;
        const int building = task->building;
        barButton(*this, task->selected, [panel = panel, building] { panel->selectTask(building); });
        line({-120, 0}, text::build(nameOf(building)), 180, {.size = 18});
        if (task->state == NA_TASK_BUILD_STATE_AWARD)
            picture({98, 0}, "tuzhang.png", {.z = 10, .scale = 0.38f});
        if (task->state == NA_TASK_BUILD_STATE_FINISH)
            button({98, 0}, Look::Fang4, text::take(),
                   [panel = panel, building] { panel->takeAward(building); },
                   {.size = 20, .scale = 0.88f, .z = 20});
    }
};

void NaTaskBuildPanel::opened() {
    request(CGNaTaskBuildInfoReq{}, [this](const CGNaTaskBuildInfoRes& reply) {
        states_.clear();
        for (const CGNaTaskBuildElement& task : reply.List) states_[task.Bid] = task.St;
        list_->GotoPage(1);
    });
}

void NaTaskBuildPanel::build() {
    largeFrame(text::title());
    list_ = pagedList({245, 306}, 4, 1, {275, 88}, [this] { return make<NaTaskBuildCellRenderer>(this); },
                      {.previous = {70, 306}, .next = {420, 306}, .counter = {245, 100}});
    panel({685, 374}, "na_bg.png", {410, 216}, {16, 16, 28, 28}, 2);
    panel({685, 172}, "na_bg.png", {410, 176}, {16, 16, 28, 28}, 2);
    line({495, 458}, text::description(), 380, {.size = 24, .font = FN_HAIBAO});
    line({495, 236}, text::awards(), 380, {.size = 24, .font = FN_HAIBAO});
    detail_ = page(10).node();
}

void NaTaskBuildPanel::refresh() {
    std::vector<Task> tasks;
    for (const auto* row : StaticMgr::GetStaticNaTaskBuildKv()->m_vec)
        tasks.push_back({row->building, states_.contains(row->building) ? states_.at(row->building) : 0});
    std::ranges::stable_sort(tasks, {}, &Task::rank);
    // Until the player chooses one, the first is shown, also when the states put another on top.
    const int shown = selected_ >= 0 || tasks.empty() ? selected_ : tasks.front().building;
    for (Task& task : tasks) task.selected = task.building == shown;
    list_->SetDataCurPage(tasks);
    freshContent(shown);
}

void NaTaskBuildPanel::selectTask(int building) {
    selected_ = building;
    redraw();
}

void NaTaskBuildPanel::takeAward(int building) {
    request(CGNaTaskBuildAwardReq{.Bid = building},
            [=, this](const CGNaTaskBuildAwardRes&) {
                states_[building] = NA_TASK_BUILD_STATE_AWARD;
                selected_ = InvalidID;
                list_->GotoPage(1);
            },
            {.onError = [](int code) {
                ui::tell(code == kTakenAlready ? texts::GamePlayer::awardTakenAlready()
                                               : texts::GamePlayer::taskChanged());
            }});
}

void NaTaskBuildPanel::freshContent(int building) {
    detail_->removeAll();
    const auto& tasks = StaticMgr::GetStaticNaTaskBuildKv()->m_map;
    if (!tasks.contains(building)) return;
    Board on(detail_);
    on.line({495, 424}, text::buildOne(nameOf(building)), 180, {.font = FN_HAIBAO});
    if (Sprite* image = Func::newNaBuildingImg(building, {770, 360}, {190, 170})) detail_->add(image);
    const Text look{.size = 18, .font = FN_HAIBAO};
    for (const auto* award : StaticMgr::GetAwardVecByGroupId(tasks.at(building)->award)->m_vec) {
        if (award->itemType == BagType_Na_GreenCrystal) {
            on.picture({520, 187}, "emerald.png", {.fit = {40, 40}});
            on.line({556, 187}, award->amount, 320, look);
        } else if (award->itemType == BagType_Train) {
            constexpr int kOneCarriage = 10'000;
            on.picture({520, 130}, "train_icon.png", {.fit = {48, 48}});
            on.line({556, 118}, text::zoneCarriages(award->extra / kOneCarriage), 320, look);
            on.line({556, 142}, orEmpty(StaticMgr::GetTrain(award->item)).name, 320, look);
        }
    }
}
