// The shared message box and notices, for every room above. The shell hangs the real ones in.
#pragma once

#include "widgets/HeadUpDisplay.h"
#include "widgets/MyMsgBox.h"

namespace ui {

void attach(MyMsgBox* box, HeadUpDisplay* notices);
/// The shared box. Always there: before the shell stands, one that nobody sees.
MyMsgBox& box();

void notice(const std::string& text);  // floats up and fades
/// Answers a touch that is often repeated: at once, or not at all while another notice stands.
void noticeNow(const std::string& text);
/// One button, which only closes the box, like its X: what has to follow doesn't wait for it.
void tell(const std::string& text);
/// A question; capture values (ids, amounts), not rows.
void ask(const std::string& text, std::function<void()> yes, std::function<void()> no = {});

/// The secure pass in front of an action that gives something away. The player hub plugs it in; without it
/// the action runs at once.
extern std::function<void(std::function<void()> action)> passGate;
void guarded(std::function<void()> action);
/// First the question, then the pass.
void askGuarded(const std::string& text, std::function<void()> yes);

/// How a question is put: `askGuarded`, or a box of one's own.
using Asking = std::function<void(const std::string& text, std::function<void()> yes)>;
/// A question that names a price, or whatever else may change while it is open. A yes takes no more than it
/// named: when `question` reads otherwise by then, it is only asked anew, and not at all when it is empty.
void askPrice(std::function<std::string()> question, std::function<void()> yes, Asking how = {});

/// The platform's clipboard, and what puts a text there; the shell plugs the former in.
extern std::function<void(const std::string& text)> clipboard;
void copy(const std::string& text, const std::string& thenNotice = {});

}  // namespace ui
