#include "ui/zone/NaSellMatchTlsPanel.h"

#include "panel/NaSellMatchShopPanel.h"
#include "panel/RulePanel.h"
#include "text/NaSellMatchTlsPanel.h"
#include "ui/ranking/PlayerCard.h"
#include "ui/zone/ZoneParts.h"

namespace text = texts::NaSellMatchTlsPanel;

namespace {

constexpr int kRules = 55;

struct NaSellMatchTlsCellRenderer : BoardCell<CGNaSellMatchTlsElement> {
    void show(int, const CGNaSellMatchTlsElement* row) override {
        panel({}, "na_bg.png", {774, 84}, {16, 16, 28, 28});
        if (!row) return;
        const Color color = row->Playerid == hub().info.PlayerID ? kBrown : kInk;
        label({-335, 0}, std::to_string(row->Rank),
              {.size = 26, .color = color, .font = FN_HAIBAO, .fit = 70});
        head({-255, 0}, row->Playerid, line({-210, 15}, "", 330, {.size = 22, .color = color}));
        line({-210, -15}, PlayerCard::id(row->Playerid).text, 330, {.size = 18, .color = {45, 111, 180}});
        line({170, 0}, std::to_string(wholeScore(row->Score)), 200, {.size = 22, .color = color});
    }
};

}  // namespace

void NaSellMatchTlsPanel::build() {
    largeFrame(text::title());
    for (const auto& [x, heading] :
         {std::pair(123.f, text::rank()), {270, text::player()}, {650, text::score()}})
        line({x, 482}, heading, 200, {.size = 22, .font = FN_HAIBAO});
    list_ = pagedList(
        {480, 280}, 4, 1, {774, 90}, [] { return make<NaSellMatchTlsCellRenderer>(); }, widePager(1));
    score_ = line({100, 68}, "", 300, {.font = FN_HAIBAO});
    button({710, 68}, Look::Yellow, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); },
           {.scale = 0.8f});
    button({820, 68}, Look::Blue, text::shop(), [] { panel::NaSellMatchShopPanel::open(); }, {.scale = 0.8f});
}

void NaSellMatchTlsPanel::refresh() {
    if (!match_) return;
    score_->SetString(text::myScore(wholeScore(match_->Score)));
    list_->SetDataCurPage(match_->List);
}
