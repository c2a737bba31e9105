#include "ui/captain/CaptainRulePanel.h"

void CaptainRulePanel::build() {
    frame(lang("CaptainRulePanel", 0));
    label({485, 300}, lang("CaptainRulePanel", 1), {.size = 18, .box = {524, 320}, .valign = VAlign::Top});
}
