#include "shell/Agreement.h"

#include <algorithm>
#include <cctype>

#include "engine/Director.h"
#include "host/Host.h"
#include "host/Settings.h"
#include "widgets/Board.h"
#include "widgets/Icons.h"

namespace {

MyButton* plainButton(const std::string& up, const std::string& down, const std::string& gray,
                      std::function<void()> tap) {
    return make<MyButton>(up, down, gray, std::move(tap));
}

MyButton* sureButton(std::function<void()> tap) {
    return plainButton("quedingxieyi_up.png", "quedingxieyi_down.png", "quedingxieyi_gray.png",
                       std::move(tap));
}

}  // namespace

AgreementDialog::AgreementDialog(bool accepted, Calls calls) {
    const Vec2 middle{SCR_W2, SCR_H2};
    Board on(static_cast<Node*>(this));
    setTouchMode(TouchMode::Cover);
    on.picture(middle, "pic/na_tip_bg.png");
    on.label(middle + Vec2{30, 70}, "我已详细阅读并同意“用户协议”和“隐私保护指引”",
             {.box = {340, 50}, .z = 5, .font = FN_HAIBAO});

    auto* tick = make<ToggleItem>(
        std::vector<MenuItem*>{make<ImageItem>("checkbox0.png", ""), make<ImageItem>("checkbox1.png", "")});
    tick->setPosition(middle + Vec2{-172, 70});
    tick->setIndex(accepted);
    tick->setCallback([this, tick](MenuItem*) { agree_->setEnabled(tick->index() == 1); });
    on.menu(20)->add(tick);

    const std::pair<const char*, Policy> links[] = {{"zcxy_yhxy", Policy::UserAgreement},
                                                    {"zcxy_yszc", Policy::Privacy},
                                                    {"zcxy_etys", Policy::Children}};
    float x = -150;
    for (const auto& [frame, policy] : links) {
        const std::string name = frame, down = name + "2.png";
        on.button(middle + Vec2{x, -10},
                  plainButton(name + "1.png", down, down, [read = calls.read, policy] { read(policy); }), 20);
        x += 150;
    }

    agree_ = on.button(middle + Vec2{150, -90}, sureButton(calls.agree), 20);
    agree_->setEnabled(accepted);
    const std::string refuse = "jujuexieyi_down.png";
    on.button(middle + Vec2{-150, -90},
              plainButton("jujuexieyi_up.png", refuse, refuse,
                          [] { host.OpenMsgBox("拒绝后将退出游戏。\n是否退出游戏？", HOST_BOX_QUIT); }),
              20);
}

PolicyPage::PolicyPage(Policy policy, std::function<void()> close) {
    const bool ageTip = policy == Policy::AgeTip;
    setTouchMode(TouchMode::Cover);
    Board on(static_cast<Node*>(this));
    layPolicy(on, policy, false);
    if (!ageTip)
        on.label({480, 66},
                 "开发者：" + currentSettings.developer + "\n应用名称：" + currentSettings.application,
                 {.size = 16, .box = {830, 50}, .z = 30});
    on.button({ageTip ? 480.f : 800.f, 66}, sureButton(std::move(close)), 20)->setScale(0.8f);
    Func::AdjustPos(this, true);
}

RealNameForm::RealNameForm(std::function<void(const std::string&, const std::string&)> send)
    : send_(std::move(send)) {
    const Vec2 middle{SCR_W2, SCR_H2};
    Board on(static_cast<Node*>(this));
    setTouchMode(TouchMode::Cover);
    on.panel(middle, "shiming_bg.png", {500, 330}, {16, 16, 28, 28});
    on.label(middle + Vec2{0, 130}, "游戏实名登记", {.size = 30, .font = FN_HAIBAO});
    on.label(
        middle + Vec2{0, 60},
        "   亲爱的玩家，根据国家相关法规规定、政策要求，游戏用户需要进行实名制信息登记，为了您的游戏体验，"
        "请您尽快完善您的认证信息。未满18岁无法进入游戏。",
        {.size = 18, .box = {460, 90}});
    on.label(middle + Vec2{-180, 0}, "姓  名：", {.box = {100, 30}});
    on.label(middle + Vec2{-180, -50}, "身份证：", {.box = {100, 30}});

    MyInput::Spec spec{.placeholder = "输入姓名",
                       .fontSize = 20,
                       .background = "shurukuang0.jpg",
                       .charLimit = 20,
                       .widthLimit = 370,
                       .allowed = MyInput::Spec::Name};
    name_ = on.input(middle + Vec2{40, 0}, spec, 10);
    spec.placeholder = "输入身份证号";
    spec.charLimit = 18;
    spec.allowed = MyInput::Spec::SafeCode;
    spec.hidden = true;
    id_ = on.input(middle + Vec2{40, -50}, spec, 10);
    button_ = on.button(middle + Vec2{0, -120}, sureButton([this] { submit(); }), 100);
}

void RealNameForm::enableSend() { button_->setEnabled(true); }

void RealNameForm::submit() {
    const std::string name = name_->GetContentStr(), id = id_->GetContentStr();
    if (name.empty()) return host.OpenMsgBox("请输入正确的姓名", HOST_BOX_PLAIN);
    if (!IsValidCardID(id)) return host.OpenMsgBox("请输入正确的身份证号", HOST_BOX_PLAIN);
    button_->setEnabled(false);
    send_(name, id);
}

bool RealNameForm::IsValidCardID(const std::string& id) {
    const auto digit = [](unsigned char c) { return c >= '0' && c <= '9'; };
    return id.size() >= 18 && std::all_of(id.begin(), id.begin() + 17, digit) &&
           (digit(id[17]) || (id[17] >= 'a' && id[17] <= 'z') || (id[17] >= 'A' && id[17] <= 'Z'));
}
