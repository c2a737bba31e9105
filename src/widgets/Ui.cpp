#include "widgets/Ui.h"

#include "engine/Director.h"
#include "text/MyMsgBox.h"

namespace ui {

std::function<void(std::function<void()>)> passGate;
std::function<void(const std::string&)> clipboard;

static Weak<MyMsgBox> shared;
static Weak<HeadUpDisplay> notices;

void attach(MyMsgBox* box, HeadUpDisplay* display) {
    shared = box;
    notices = display;
}

MyMsgBox& box() {
    if (shared) return *shared.get();
    static const Ref<MyMsgBox> spare = make<MyMsgBox>(true);
    return *spare;
}

void notice(const std::string& text) {
    if (notices) notices->ShowInfo(text);
}

void noticeNow(const std::string& text) {
    if (notices) notices->DoShowInfo(text);
}

void tell(const std::string& text) { box().Ok(text); }

void ask(const std::string& text, std::function<void()> yes, std::function<void()> no) {
    box().YesOrNo(text, std::move(yes), std::move(no));
}

void guarded(std::function<void()> action) { passGate ? passGate(std::move(action)) : action(); }

void askGuarded(const std::string& text, std::function<void()> yes) {
    ask(text, [yes = std::move(yes)] { guarded(yes); });
}

void askPrice(std::function<std::string()> question, std::function<void()> yes, Asking how) {
    const std::string asked = question();
    if (asked.empty()) return;
    const auto answered = [=] {
        const std::string now = question();
        if (now == asked) return yes();
        if (now.empty()) return notice(texts::MyMsgBox::notToBeHad());
        notice(texts::MyMsgBox::priceChanged());
        askPrice(question, yes, how);
        director::interrupted();  // a second yes would meet the new price unread
    };
    how ? how(asked, answered) : ask(asked, answered);
}

void copy(const std::string& text, const std::string& thenNotice) {
    if (clipboard) clipboard(text);
    if (!thenNotice.empty()) notice(thenNotice);
}

}  // namespace ui
