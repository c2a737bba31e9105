// A question that the player answers by typing, in the shared box.
#pragma once

#include "widgets/MyInput.h"

namespace ui {

struct TextQuestion {
    std::string question, yes = "确定", no = "取消";
    MyInput::Spec field;  // its font, box and background are given
};
/// `yes` receives what was typed, after the box has closed.
void askText(TextQuestion look, std::function<void(const std::string& typed)> yes,
             std::function<void()> no = {});

}  // namespace ui
