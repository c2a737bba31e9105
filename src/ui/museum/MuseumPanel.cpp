#include "ui/museum/MuseumPanel.h"

#include "panel/AchieveEffPanel.h"
#include "panel/MuseumRulePanel.h"
#include "panel/MuseumTrainPanel.h"
#include "panel/RulePanel.h"
#include "text/MuseumCellRenderer.h"
#include "text/MuseumPanel.h"

namespace {

constexpr int kAchievementRules = 28;

namespace text = texts::MuseumPanel;

struct Row {
    std::string name, picture;
    std::function<void()> enter;
};

struct RoomCell : BoardCell<Row> {
    void show(int, const Row* row) override {
        if (!row) return;
        picture({}, row->picture, {.z = 5});
        line({-125, -47}, row->name, 150, {.font = FN_HAIBAO});
        button({86, -47}, "sold", texts::MuseumCellRenderer::enter(), row->enter, {.scale = 0.85f});
    }
};

template <class Table>
std::vector<Row> rooms(const Table& table, void (*enter)(int room)) {
    std::vector<Row> rows;
    for (const auto* room : table)
        rows.push_back({room->name, room->picture, [enter, id = room->id] { enter(id); }});
    return rows;
}

}  // namespace

void MuseumPanel::build() {
    frame(text::title(), {.at = {480, 320}, .innerAt = {480, 270}, .innerSize = {584, 358}});
    auto* kinds = tabs({{{255, 470}, text::tabMuseum()}, {{347, 470}, text::tabAchievements()}}, [](int) {});
    Board museum = page(10), achievements = page(10);
    const auto fill = [](Board& on, const std::vector<Row>& rows, void (*rules)()) {
        on.put(make<MyPageList<Row>>(
                   2, 2, Size{268, 147}, [] { return make<RoomCell>(); }, true),
               {480, 290})
            ->SetData(rows);
        on.button({722, 60}, Look::Blue, text::rules(), rules, {.size = 20});
    };
    fill(
        museum,
        rooms(*StaticMgr::GetMuseumClient(), [](int room) { panel::MuseumTrainPanel::open({.room = room}); }),
        panel::MuseumRulePanel::open);
    fill(achievements,
         rooms(StaticMgr::GetAchieveRoomKv()->m_vec, [](int room) { hub().reqAchieveInfo(room, true); }),
         [] { panel::RulePanel::open({.rule = kAchievementRules}); });
    achievements.button({608, 60}, Look::Blue, text::effects(), [] { panel::AchieveEffPanel::open(); },
                        {.size = 20});
    kinds->setPages({museum, achievements});
    kinds->choose(1);
}
