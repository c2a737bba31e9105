#include "ui/museum/AchieveEffPanel.h"

#include <algorithm>

#include "player/FuncPlayer.h"
#include "staticdata/FuncNames.h"
#include "text/AchieveEffPanel.h"

namespace {

constexpr Vec2 kBoxes[] = {{254, 99}, {432, 99}, {610, 99}, {254, 61}, {432, 61}};
bool chosen[] = {true, true, true, true, true};  // as long as the program runs

/// The box that an effect belongs to: train groups, all trains, or one of three countries.
int boxOf(const CGAchieveEffListElement& effect) {
    if (Func::isAchieveOnlyEffetedByTrainGroupId(effect.EffId)) return 0;
    if (!Func::isAchieveOnlyEffetedByCountry(effect.EffId)) return effect.EffId < 4 ? 1 : -1;
    return effect.Type >= 0 && effect.Type <= 3 ? 1 + effect.Type : -1;
}

struct EffectLine : BoardCell<CGAchieveEffListElement> {
    void show(int, const CGAchieveEffListElement* effect) override {
        if (effect)
            line({-265, 0}, Func::getAchieveEffStr(effect->EffId, effect->Type, effect->Value), 530,
                 {.size = 18, .font = FN_HAIBAO});
    }
};

}  // namespace

void AchieveEffPanel::build() {
    namespace text = texts::AchieveEffPanel;
    frame(text::title(), {.at = {480, 320}});
    list_ =
        pagedList({480, 305}, 16, 1, {540, 20}, [] { return make<EffectLine>(); },
                  {.previous = {170, 305}, .next = {792, 305}, .counter = {700, 139}, .none = text::none});
    static constexpr Phrase<> kFilters[] = {text::byType, text::general, text::china, text::germany,
                                            text::america};
    for (int i = 0; i < 5; ++i)
        checkBox(kBoxes[i], kFilters[i](), chosen[i], [this, i](bool on) {
            chosen[i] = on;
            refresh();
            list_->GotoPage(1);
        });
    refreshOn({Change::Achieve});
}

void AchieveEffPanel::refresh() {
    std::vector<CGAchieveEffListElement> effects;
    for (const auto& [key, effect] : Func::achieve().getAchieveEffMap())
        if (const int box = boxOf(effect); box >= 0 && chosen[box]) effects.push_back(effect);
    std::ranges::sort(effects, {}, [](const auto& effect) { return std::pair(effect.EffId, effect.Type); });
    list_->SetDataCurPage(effects);
}
