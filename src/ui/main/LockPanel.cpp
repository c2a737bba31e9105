#include "ui/main/LockPanel.h"

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "text/LockPanel.h"

namespace {

constexpr int kNoPass = 20000;  // in place of the old one

namespace text = texts::LockPanel;

}  // namespace

void LockPanel::build() {
    frame(text::title(), {.innerAt = {480, 295}});
    constexpr float kLeft = 340, kRight = 620, kHeadings = 424;
    for (const float x : {kLeft, kRight}) panel({x, 295}, "innerBg.png", {268, 336}, {10, 10, 20, 20}, 2);
    label({kLeft, kHeadings}, text::about(), {.size = 24, .font = FN_HAIBAO});
    label({kLeft, 310}, text::explanation(), {.size = 18, .box = {242, 180}, .valign = VAlign::Top});
    picture({kLeft, 190}, "secure_pass.png", {.z = 3});

    const struct {
        Phrase<> title;
        std::vector<Phrase<>> fields;
    } pages[] = {{text::setPass, {text::firstPass, text::firstPassAgain}},
                 {text::changePass, {text::oldPass, text::newPass, text::newPassAgain}}};
    for (const auto& [title, fields] : pages) {
        Board on = Board::page();
        on.label({kRight, kHeadings}, title(), {.size = 24, .font = FN_HAIBAO});
        float y = 382;
        for (const Phrase<>& field : fields) {
            on.label({kRight, y}, field());
            inputs_[pages_.size()].push_back(on.input({kRight, y - 32}, {.placeholder = text::passHint(),
                                                                         .fontSize = 18,
                                                                         .background = "shurukuang.jpg",
                                                                         .charLimit = 4,
                                                                         .widthLimit = 222,
                                                                         .allowed = MyInput::Spec::Number,
                                                                         .hidden = true}));
            y -= 78;
        }
        pages_.push_back(on);
    }
    button({722, 69}, Look::Blue, text::ok(), [this] { OnClickOK(); });
}

void LockPanel::refresh() {
    for (int i = 0; i < 2; ++i) {
        pages_[i].node()->setVisible(i == page());
        for (MyInput* input : inputs_[i]) input->Reset();
    }
}

void LockPanel::OnClickOK() {
    std::vector<std::string> typed;
    for (const MyInput* input : inputs_[page()]) typed.push_back(input->GetContentStr());
    if (std::ranges::find(typed, "") != typed.end()) return hub().ShowError(Error::pass_empty);
    const std::string& pass = typed.back();
    if (pass != typed[typed.size() - 2]) return hub().ShowError(Error::pass_differs);
    hub().ReqSetSecurePass(page() ? Func::myStoi(typed[0]) : kNoPass, Func::myStoi(pass),
                           weakly(this, [this] { refresh(); }));
}
