#include "ui/museum/AchieveNeedPanel.h"

#include "text/AchieveNeedPanel.h"

namespace text = texts::AchieveNeedPanel;

void AchieveNeedPanel::build() {
    frame(text::title(), {.at = {480, 320}, .innerAt = {480, 290}, .innerSize = {576, 372}});
    name_ = line({210, 450}, "", 540, {.size = 24, .font = FN_HAIBAO});
    float y = 410;
    for (auto& level : levels_)
        level = label({480, std::exchange(y, y - 50)}, "", {.size = 18, .box = {540, 50}, .font = FN_HAIBAO});
}

void AchieveNeedPanel::refresh() {
    const StaticTrainBean* type = StaticMgr::GetTrain(given().trainType);
    const auto& rows = StaticMgr::GetAchieveKv()->m_map;
    const auto row = rows.find(given().trainType);
    if (!type || row == rows.end()) return;
    name_->SetString(type->name);
    static constexpr Phrase<'s', 'd', 'd', 'd', 'd'> kNeeds[] = {text::needs1, text::needs2, text::needs3,
                                                                 text::needs4, text::needs5, text::needs6};
    for (int level = 1; level <= static_cast<int>(levels_.size()); ++level)
        if (const auto* cost = StaticMgr::GetAchieveCostBean(level, row->second->costGrade))
            levels_[level - 1]->SetString(kNeeds[level - 1](type->name, cost->groups, cost->carriages,
                                                            cost->material, cost->evolution));
}
