#include "ui/ladder/LadderRulePanel.h"

#include "text/LadderRulePanel.h"

namespace text = texts::LadderRulePanel;

void LadderRulePanel::build() {
    frame(text::title());
    float y = 440;
    for (const std::string& rule :
         {text::rule1(), text::rule2(), text::rule3(), text::rule4(), text::rule5()}) {
        picture({232, y}, "xing.png", {.z = 2});
        label({500, y - 25}, rule, {.size = 18, .box = {500, 74}, .valign = VAlign::Top});
        y -= 57;
    }
    button({722, 69}, Look::Blue, text::join(), [] { hub().ReqFGSignUpLadderMatch(); });
}
