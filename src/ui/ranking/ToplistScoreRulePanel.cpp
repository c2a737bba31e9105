#include "ui/ranking/ToplistScoreRulePanel.h"

#include "text/ToplistScoreRulePanel.h"

namespace text = texts::ToplistScoreRulePanel;

void ToplistScoreRulePanel::build() {
    frame(text::title(), {.innerAt = {480, 292}});
    line({225, 430}, text::heading(), 518, {.size = 24, .font = FN_HAIBAO});
    label({488, 269}, text::body(), {.size = 18, .box = {512, 280}, .valign = VAlign::Top});
}
