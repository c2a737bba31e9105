#include "ui/main/SysSetupPanel.h"

#include <algorithm>

#include "engine/Director.h"
#include "foundation/Func.h"
#include "host/Host.h"
#include "host/KxGateBean.h"
#include "panel/LockPanel.h"
#include "panel/SysSetupPanel.h"
#include "panel/ZcxyPanel.h"
#include "text/GamePlayer.h"
#include "text/SysSetupPanel.h"

namespace {

constexpr Vec2 kMiddle{480, 320};

namespace text = texts::SysSetupPanel;

MyInput::Spec field(Phrase<> placeholder, int most, MyInput::Spec::Allowed allowed, bool hidden = false) {
    return {.placeholder = placeholder(),
            .fontSize = 18,
            .background = "shurukuang.jpg",
            .box = {300, 30},
            .charLimit = most,
            .widthLimit = 300,
            .allowed = allowed,
            .hidden = hidden};
}

bool isPassword(const std::string& typed) {
    if (typed.size() >= 4 && typed.size() <= 10) return true;
    host.OpenMsgBox(text::badPasswordLength(), HOST_BOX_PLAIN);
    return false;
}

}  // namespace

void SysSetupPanel::open() {
    page_ = static_cast<Page>(std::clamp<int>(given().page, Main, Password));
    OnShow();
}

void SysSetupPanel::build() {
    for (int i = 0; i < kPages; ++i) pages_.push_back(page());
    buildMain(pages_[Main]);
    buildForms();
    buildDeletion(pages_[Deletion]);
}

void SysSetupPanel::refresh() { show(page_); }

void SysSetupPanel::show(Page page) {
    page_ = page;
    for (int i = 0; i < kPages; ++i) pages_[i].node()->setVisible(i == page);
    for (MyInput* input : {account_, accountPassword_, password_, pass_, phrase_}) input->Reset();
}

void SysSetupPanel::buildMain(Board on) {
    on.ground(kMiddle, "pic/setting_bg.png");
    const int player = hub().info.PlayerID;
    on.label({562, 400}, std::to_string(player), {.size = 18, .z = 50});
    const std::string& name = hub().heads.self.name;  // as the platform has it
    auto* nickname = on.label({562, 324}, name, {.size = 18, .z = 50, .fit = 180});
    on.head({327, 370}, player, name.empty() ? nickname : nullptr, {82, 82});
    on.button({770, 510}, Look::Close, "", [this] { close(); });

    const float shift = gateSays.showDropAcc ? 0 : 45;  // the row stays in the middle
    const auto tool = [&](float x, const std::string& name, std::function<void()> tap) {
        return on.button({x + shift, 225},
                         make<MyButton>(name + "_1.png", name + "_2.png", "", [tap = std::move(tap)] {
                             SoundFactory::OnBtnClick();
                             tap();
                         }));
    };
    tool(300, "set_loginpwd", [this] { show(hub().info.Account.empty() ? Account : Password); });
    tool(390, "set_trainpwd", [] {
        panel::SysSetupPanel::close();
        panel::LockPanel::open();
    });
    tool(570, "set_exit", [] { host.Logout(); })->setVisible(gateSays.showExit != 0);
    tool(660, "set_delete", [this] { show(Deletion); })->setVisible(gateSays.showDropAcc != 0);

    const auto face = [](const std::string& name) {
        return make<ImageItem>(name + "_1.png", name + "_2.png");
    };
    auto* sound = make<ToggleItem>(std::vector<MenuItem*>{face("set_sound_open"), face("set_sound_close")});
    sound->setPosition(480 + shift, 225);
    sound->setIndex(!SoundFactory::SharedSoundFactory().GetSoundEnable());
    sound->setCallback([sound](MenuItem*) {
        SoundFactory::SharedSoundFactory().SetSoundEnable(sound->index() == 0);
        SoundFactory::OnBtnClick();
    });
    on.menu()->add(sound);

    static constexpr Phrase<> kPolicies[] = {text::terms, text::privacy, text::childPrivacy};
    for (int policy = 0; policy < 3; ++policy)
        on.button({350.0f + 130 * policy, 145}, Look::WideBlue, kPolicies[policy](),
                  [policy] { panel::ZcxyPanel::open({.policy = policy}); }, {.size = 17, .scale = 0.9f});
}

void SysSetupPanel::buildForms() {
    const auto form = [this](Page page, Phrase<> caption, void (SysSetupPanel::*send)()) {
        Board on = pages_[page];
        on.ground(kMiddle, "msgboxbg.png");
        on.label({480, 388}, caption(), {.size = 18, .box = {320, 20}, .valign = VAlign::Top});
        on.button({718, 430}, Look::Close, "", [this] { show(Main); }, {.z = 20});
        on.button({480, 245}, Look::Blue, text::ok(), [this, send] { (this->*send)(); },
                  {.scale = 0.83f, .z = 20});
        return on;
    };
    Board account = form(Account, text::aboutAccount, &SysSetupPanel::OnSetAccPwd);
    account_ = account.input({480, 350}, field(text::accountHint, 8, MyInput::Spec::Name), 10);
    accountPassword_ =
        account.input({480, 310}, field(text::passwordHint, 10, MyInput::Spec::SafeCode, true), 10);
    password_ = form(Password, text::enterNewPassword, &SysSetupPanel::OnSetPwd)
                    .input({480, 340}, field(text::newPasswordHint, 10, MyInput::Spec::SafeCode, true), 10);
}

void SysSetupPanel::buildDeletion(Board on) {
    on.panel(kMiddle, "msgboxbg.png", {459, 320}, {30, 30, 399, 102}, 0)->setTouchMode(TouchMode::Cover);
    on.label({480, 422}, text::aboutDeleting(), {.size = 18, .box = {392, 50}, .valign = VAlign::Top});
    constexpr float kFields = 529;
    const auto row = [&](float y, Phrase<> caption, const MyInput::Spec& spec) {
        on.line({284, y}, caption(), 84, {.size = 18});
        return on.input({kFields, y}, spec, 10);
    };
    pass_ = row(374, text::pass, field(text::passHint, 8, MyInput::Spec::Number, true));
    on.label({kFields, 334}, text::sentence(), {.size = 20, .box = {300, 30}, .color = kRed});
    phrase_ = row(298, text::confirmation, field(text::confirmationHint, 30, MyInput::Spec::Name));
    on.button({480, 205}, Look::Blue, text::deleteAccount(), [this] { doDropAccount(); }, {.scale = 0.83f});
    on.button({712, 470}, Look::Close, "", [this] { show(Main); });
}

void SysSetupPanel::OnSetAccPwd() {
    const std::string account = account_->GetContentStr(), password = accountPassword_->GetContentStr();
    if (account.empty()) return host.OpenMsgBox(text::accountMissing(), HOST_BOX_PLAIN);
    if (!isPassword(password)) return;
    hub().reqCreateAccountPwd(account, password);
}

void SysSetupPanel::OnSetPwd() {
    const std::string password = password_->GetContentStr();
    if (!isPassword(password)) return;
    hub().ask(CGChgLoginPwdReq{.Pwd = password}, [](auto&) {
        panel::SysSetupPanel::close();
        ui::tell(texts::GamePlayer::passSet());
    });
}

void SysSetupPanel::doDropAccount() {
    enum { kWrongPass = 1, kNoPassYet = 2 };  // result codes of this request
    const std::string pass = pass_->GetContentStr(), phrase = phrase_->GetContentStr();
    if (pass.empty()) return ui::tell(hub().info.HasLock ? text::passHint() : texts::GamePlayer::noPassYet());
    if (phrase != text::sentence()) return ui::tell(text::wrongConfirmation());
    const int key = Func::myStoi(pass);
    if (key > UINT16_MAX) return ui::tell(texts::GamePlayer::wrongPass());  // would arrive as another number
    ui::box().YesOrNo(text::askDeleteAccount(),
                      [key] {
                          hub().ask(CGDropAccountWaitReq{.KeyCode = key}, [](auto&) { director::end(); },
                                    {.texts = {{kWrongPass, texts::GamePlayer::wrongPass},
                                               {kNoPassYet, texts::GamePlayer::noPassYet}}});
                      },
                      {}, {.yes = text::deleteAccount()});
}
