#include "ui/main/LockPanel.h"

#include "foundation/Func.h"

namespace {

constexpr int kNoPass = 20000;  // in place of the old one
enum { kDifferent = 4002, kEmpty = 4003 };

constexpr Texts text{"LockPanel"};

}  // namespace

void LockPanel::build() {
    frame(text(0), {.innerAt = {480, 295}});
    constexpr float kLeft = 340, kRight = 620, kHeadings = 424;
    for (const float x : {kLeft, kRight}) panel({x, 295}, "innerBg.png", {268, 336}, {10, 10, 20, 20}, 2);
    label({kLeft, kHeadings}, text(1), {.size = 24, .font = FN_HAIBAO});
    label({kLeft, 310}, text(2), {.size = 18, .box = {242, 180}, .valign = VAlign::Top});
    picture({kLeft, 190}, "secure_pass.png", {.z = 3});

    const struct {
        int title;
        std::vector<int> fields;
    } pages[] = {{3, {4, 5}}, {7, {8, 9, 10}}};
    for (const auto& [title, fields] : pages) {
        Board on = Board::page();
        on.label({kRight, kHeadings}, text(title), {.size = 24, .font = FN_HAIBAO});
        float y = 382;
        for (const int field : fields) {
            on.label({kRight, y}, text(field));
            inputs_[pages_.size()].push_back(on.input({kRight, y - 32}, {.placeholder = text(6),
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
    button({722, 69}, Look::Blue, text(11), [this] { OnClickOK(); });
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
    if (std::ranges::find(typed, "") != typed.end()) return hub().ShowError(kEmpty);
    const std::string& pass = typed.back();
    if (pass != typed[typed.size() - 2]) return hub().ShowError(kDifferent);
    hub().ReqSetSecurePass(page() ? Func::myStoi(typed[0]) : kNoPass, Func::myStoi(pass),
                           weakly(this, [this] { refresh(); }));
}
