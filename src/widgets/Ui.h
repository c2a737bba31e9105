// The shared message box and notices, for every room above. The shell hangs the real ones in.
#pragma once

#include "widgets/HeadUpDisplay.h"
#include "widgets/MyMsgBox.h"

namespace ui {

void attach(MyMsgBox* box, HeadUpDisplay* notices);
/// The shared box. Always there: before the shell stands, one that nobody sees.
MyMsgBox& box();

void notice(const std::string& text);                            // floats up and fades
void tell(const std::string& text, std::function<void()> ok = {});  // one button
/// A question; capture values (ids, amounts), not rows.
void ask(const std::string& text, std::function<void()> yes, std::function<void()> no = {});

}  // namespace ui
