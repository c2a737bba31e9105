// The celebration at a glance.
#pragma once

#include "player/GameDialog.h"
#include "text/CelebrationRulePanel.h"

class CelebrationRulePanel : public GameDialog {
 public:
    CelebrationRulePanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override {
        namespace text = texts::CelebrationRulePanel;
        frame(text::title());
        float y = 440;
        for (const Phrase<>& rule : {text::rule1, text::rule2, text::rule3, text::rule4}) {
            picture({232, y}, "xing.png", {.z = 2});
            label({500, y - 20}, rule(), {.size = 18, .box = {490, 62}, .valign = VAlign::Top});
            y -= 72;
        }
    }
};
