#include "widgets/TextQuestion.h"

#include "widgets/Board.h"
#include "widgets/Ui.h"

void ui::askText(TextQuestion look, std::function<void(const std::string&)> yes, std::function<void()> no) {
    constexpr float kWidth = 423;
    look.field.fontSize = 20;
    look.field.box = {kWidth, 22};
    look.field.background = "shurukuang.jpg";
    auto* content = make<Node>();
    Board on(content);
    on.label({0, 40}, look.question, {.box = {kWidth, 22}});
    const Ref<MyInput> typed = on.input({0, -20}, std::move(look.field));
    box().YesOrNo("", [typed, yes = std::move(yes)] { yes(typed->GetContentStr()); }, std::move(no),
                  {.yes = look.yes, .no = look.no, .content = content});
}
