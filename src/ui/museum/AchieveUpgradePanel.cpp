#include "ui/museum/AchieveUpgradePanel.h"

#include "panel/AchieveNeedPanel.h"
#include "player/FuncPlayer.h"
#include "staticdata/FuncNames.h"
#include "text/AchieveUpgradePanel.h"

namespace {

constexpr int kLevels = 6;
constexpr Color kAhead{110, 110, 110};

namespace text = texts::AchieveUpgradePanel;

const StaticAchieveBean* rowOf(int trainType) {
    const auto& rows = StaticMgr::GetAchieveKv()->m_map;
    const auto row = rows.find(trainType);
    return row == rows.end() ? nullptr : row->second;
}

/// What level `level` brings.
std::string effectOf(const StaticAchieveBean& row, int level) {
    const auto [type, subject, gain] = row.steps[level - 1];
    const int value = type < 3 ? static_cast<int>(Func::achieve().getEffValue(type, subject)) : gain;
    static constexpr Phrase<'s'> kEffects[] = {text::effect1, text::effect2, text::effect3,
                                               text::effect4, text::effect5, text::effect6};
    return kEffects[level - 1](
        Func::getAchieveEffStr(type, Func::getAchieveEffType(type, subject, subject), value,
                               Func::achieve().getTrainLvUpToken(subject / 1000, 0, true)));
}

}  // namespace

void AchieveUpgradePanel::open() {
    level_ = given().level;
    OnShow();
}

void AchieveUpgradePanel::build() {
    frame(text::title(), {.at = {480, 320}, .innerAt = {480, 290}, .innerSize = {576, 372}});
    name_ = line({210, 450}, "", 540, {.size = 24, .font = FN_HAIBAO});
    static constexpr Phrase<> kLevels[] = {text::level1, text::level2, text::level3,
                                           text::level4, text::level5, text::level6};
    float y = 415;
    for (size_t i = 0; i < effects_.size(); ++i, y -= 27)
        effects_[i] = line({210, y}, kLevels[i](), 540, {.size = 18, .color = kAhead, .font = FN_HAIBAO});
    line({210, 235}, text::conditions(), 540, {.size = 24, .font = FN_HAIBAO});
    cost_ = label({480, 175}, "", {.size = 18, .box = {540, 80}, .valign = VAlign::Top, .font = FN_HAIBAO});
    button({608, 60}, Look::Blue, text::conditions(),
           [this] { panel::AchieveNeedPanel::open({.trainType = given().trainType}); }, {.size = 20});
    upgrade_ = button({722, 60}, Look::Blue, text::upgrade(), [this] { askForLevel(); }, {.size = 20});
    refreshOn({Change::Achieve});
}

void AchieveUpgradePanel::opened() {
    if (const StaticAchieveBean* row = rowOf(given().trainType)) hub().reqAchieveInfo(row->room, false);
}

void AchieveUpgradePanel::refresh() {
    upgrade_->setVisible(given().own);
    upgrade_->setEnabled(false);
    const StaticTrainBean* type = StaticMgr::GetTrain(given().trainType);
    const StaticAchieveBean* row = rowOf(given().trainType);
    if (!type || !row) return;
    const auto& known = hub().railway.achieve.getAchieveMap();
    if (!known) return;  // it is on its way
    if (given().own)
        if (const auto mine = known->find(given().trainType); mine != known->end()) level_ = mine->second.Lv;

    name_->SetString(type->name);
    for (int level = 1; level <= kLevels; ++level) {
        effects_[level - 1]->SetString(effectOf(*row, level));
        effects_[level - 1]->setColor(level <= level_ ? kGreen : kAhead);
    }
    const auto* next = level_ < kLevels ? StaticMgr::GetAchieveCostBean(level_ + 1, row->costGrade) : nullptr;
    cost_->SetString(next ? text::needs(type->name, next->groups, next->carriages, next->evolution,
                                        type->name, next->material)
                          : text::atHighest());
    upgrade_->setEnabled(next);
}

std::string AchieveUpgradePanel::question() const {
    const StaticAchieveBean* row = rowOf(given().trainType);
    const auto* next =
        row && level_ < kLevels ? StaticMgr::GetAchieveCostBean(level_ + 1, row->costGrade) : nullptr;
    if (!next) return "";
    return text::askUpgrade(level_ + 1, effectOf(*row, level_ + 1), next->evolution,
                            orEmpty(StaticMgr::GetTrain(given().trainType)).name, next->material);
}

void AchieveUpgradePanel::askForLevel() {
    ui::askPrice([self = Weak<AchieveUpgradePanel>(this)] { return self ? self->question() : ""; },
                 [type = given().trainType] { hub().reqAchieveLvUp(type); });
}
