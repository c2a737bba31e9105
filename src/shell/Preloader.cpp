#include "shell/Preloader.h"

#include "base/Log.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Texture.h"
#include "host/Host.h"
#include "host/KxGateBean.h"
#include "host/MyIapDelegate.h"
#include "host/Settings.h"
#include "shell/MyGate.h"
#include "shell/MyMain.h"
#include "shell/Resources.h"
#include "shell/StartScenery.h"
#include "widgets/Board.h"

Weak<Preloader> g_pPreloader;

namespace {

constexpr const char *kStartAtlases[] = {"ui/loading_01", "ui/loading_02",
                                         "ui/loading_04"},  // dropped when the game starts
    *kStays = "ui/loading_03";
constexpr const char* kAtlases[] = {"ui/rgb555a1_001", "ui/rgb555a1_002", "ui/rgba4444_000",
                                    "ui/rgba4444_001", "ui/rgba4444_002", "ui/rgba4444_003",
                                    "ui/rgba4444_004", "ui/rgba8888_001", "ui/rgba8888_002",
                                    "ui/rgba8888_003", "ui/rgba8888_004"};
constexpr float kLogoY = 0.71578f;
constexpr int kNextQuestion = 1;                 // to the platform, an action's tag
enum { kAgreement = 305, kFilingLink, kPages };  // heights: the link stays usable under the agreement

const std::string kHealth =
    "抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防受骗上当。适度游戏益脑，沉迷游戏伤身。合理安排时间，享受健"
    "康生活。 ";

}  // namespace

Preloader::Preloader() : filingSite_(currentSettings.filingSite) { g_pPreloader = this; }

void Preloader::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
    textures::removeUnused();  // of an earlier game
    std::vector<std::string> atlases(std::begin(kAtlases), std::end(kAtlases));
    for (const std::string& updated : Resources::shared().atlases()) {
        std::erase(atlases, updated);
        atlases.push_back(updated);
    }
    for (const std::string& atlas : atlases) ::frames::load(atlas + ".plist");
}

void Preloader::update(float) {
    if (!isVisible()) return;
    if (++frames_ == 3) MyInit();
}

void Preloader::MyInit() {
    for (const char* atlas : kStartAtlases) ::frames::load(std::string(atlas) + ".plist");
    ::frames::load(std::string(kStays) + ".plist");
    animations::load("ui/ani_loading.plist");

    Board on(static_cast<Node*>(this));
    scenery_ = on.put(make<StartScenery>(), {}, 0);
    loadingLabel_ = on.label({SCR_W2, SCR_H * 0.65578f - 170}, "Loading（加载中）……",
                             {.size = 28, .color = kWhite, .stroke = 2, .z = 80});
    on.picture({SCR_W2, SCR_H * kLogoY}, "logo.png", {.z = 199});

    const auto notice = [&](Vec2 at, const std::string& text, Color color = kWhite) {
        on.label(at, text, {.size = 12, .color = color, .stroke = 1, .z = 200, .font = FN_HEITI2});
    };
    notice({SCR_W2, 32}, kHealth);
    notice({SCR_W2, 20}, currentSettings.filingLine);
    notice({SCR_W2 + 235, 20}, "APP备案编号:" + currentSettings.appFiling, kGold);
    notice({SCR_W2, 8}, currentSettings.publisher);
    auto* filing = make<MyButton>("accountLogin_up.png", "accountLogin_down.png", "",
                                  [this] { host.OpenUrl(filingSite_, 0); });
    on.button({SCR_W2 + 235, 15}, filing, kFilingLink)->setOpacity(0);

    scenery_->setOff();
    run(sequence({delay(3), call([this] { askGate(); })}));  // though the platform is silent
    host.GetLocalInfo();
}

/// Once, when the channel is known: the answer may depend on it.
void Preloader::askGate() {
    if (scenery_ && !std::exchange(gateAsked_, true)) MyGate::Shared()->HttpGateInfo();
}

void Preloader::ShowLocalInfo(const std::string& channel) {
    channel_ = channel;
    Board(static_cast<Node*>(this))
        .label(
            {SCR_W / 2, SCR_H * kLogoY - 168}, std::string(kVersion) + "(" + kBuild + ")(WN)",
            {.size = 14, .box = {240, 20}, .align = Align::Centre, .color = kWhite, .stroke = 1, .z = 200});
    askGate();
}

// ---- the start screen

void Preloader::OnPreLoadOk() {
    if (!menu_ && isVisible()) ShowStartGame();
}

void Preloader::ShowStartGame() {
    MyIapDelegate::shared().init();
    Board on(make<Node>());
    add(on.node(), 300);
    menu_ = on.node();

    const auto button = [&](Vec2 at, const std::string& up, const std::string& down,
                            std::function<void()> tap) {
        return on.button(at, make<MyButton>(up, down, "", std::move(tap)));
    };
    start_ = button({SCR_W / 2, 75}, "lan1.png", "lan2.png", [this] { OnFastStart(); });
    button({SCR_W - 60, SCR_H - 60}, "zhengcexieyi_up.png", "zhengcexieyi_down.png",
           [this] { ShowZCXYMain(); });
    button({SCR_W - 60, SCR_H - 176}, "fangwenluntan_up.png", "fangwenluntan_down.png", [] {
        OpenLunTan();
    })->setVisible(gateSays.shenhe != 1);
    button({35, SCR_H - 42}, "pic/tip12years.png", "pic/tip12years.png",
           [this] { ShowZCXY(Policy::AgeTip); });

    if (loadingLabel_) loadingLabel_->setVisible(false);
    if (agreementPending_) ShowZCXYMain();
}

void Preloader::OnProtect(const std::string& text) {
    if (!isVisible()) {
        if (g_pMain) g_pMain->announce("游戏正在维护中... " + text);
        return;
    }
    Board on(static_cast<Node*>(this));
    on.put(make<ColorLayer>(Color{0, 0, 0, 145}, Size{SCR_W, 100}), {0, 150}, 110);
    on.label({SCR_W2, 220}, "游戏正在维护中...", {.size = 24, .color = kGold, .z = 110});
    on.label({SCR_W2, 172}, text, {.size = 24, .color = kWhite, .z = 110});
}

void Preloader::OpenLunTan() { host.OpenUrl(currentSettings.forum, 0); }

void Preloader::loadBoxPictures() { ::frames::load("ui/rgba8888_001.plist"); }

// ---- agreement and policies

/// One of a kind: the one shown before goes.
template <class T, class... Args>
void Preloader::show(Weak<T>& layer, Node* on, Args&&... args) {
    if (layer) layer->removeFromParent();
    layer = make<T>(std::forward<Args>(args)...);
    on->add(layer.get(), kPages);
}

void Preloader::ShowZCXYMain() {
    if (menu_) menu_->setVisible(false);
    const auto agree = [this] {
        agreementPending_ = false;
        host.AgreeZCXY();
        host.InitSDK();
        if (menu_) menu_->setVisible(true);
        agreement_->setVisible(false);
    };
    const bool accepted = !std::exchange(agreementPending_, true);  // a tick alone agrees to nothing
    show(agreement_, this, accepted,
         AgreementDialog::Calls{.agree = agree, .read = [this](Policy policy) { ShowZCXY(policy); }});
    agreement_->setZ(kAgreement);
}

void Preloader::ShowZCXY(Policy policy) {
    if (agreement_) agreement_->setVisible(false);
    if (menu_) menu_->setVisible(false);
    show(policy_, this, policy, [this] {
        policy_->removeFromParent();
        if (agreement_) agreement_->setVisible(true);
        else if (menu_) menu_->setVisible(true);
    });
}

// ---- login

void Preloader::OnFastStart() {
    if (agreementPending_) return ShowZCXYMain();
    start_->setEnabled(false);
    host.OpenPelu(1);
}

void Preloader::peluLoginSuccess(const std::string& user, const std::string& token) {
    const bool isEarly = isVisible() && (!menu_ || agreementPending_);
    if (user.empty() || isEarly) return peluLoginError();  // the start button asks again
    if (user != user_) endForm();
    user_ = user;
    token_ = token;
    if (gateSays.showShiMing == 0 || verified_ == user_) return DoStartGame();
    MyGate::Shared()->HttpGetShiMingState(true);
    askPlatform();
}

void Preloader::askPlatform() {
    if (user_.empty() || !askedAbout_.empty() || !isRealNameAwaited(user_)) return;
    askedAbout_ = user_;
    host.GetLocalShiMingStatus(user_);
}

void Preloader::peluLoginError() {
    endForm();
    user_ = token_ = "";
    if (start_) start_->setEnabled(true);
    if (g_pMain) g_pMain->retry(HOST_BOX_REFUSED);  // it is refused again, with its box
}

void Preloader::SetLocalShiMingState(bool verified) {
    if (askedAbout_.empty()) return;
    const bool isHeard = isRealNameAwaited(askedAbout_);
    // The next question waits, since an answer may come twice. It may be about the same one, who was away.
    stopActions(kNextQuestion);
    run(sequence({delay(1), call([this, isHeard] {
                      if (std::exchange(askedAbout_, "") != user_ || !isHeard) askPlatform();
                  })}),
        kNextQuestion);
    if (!isHeard) return;
    if (!verified) return MyGate::Shared()->HttpGetShiMingState();
    verified_ = user_;
    DoStartGame();
}

/// Once the game runs, this layer is hidden: a form needed then stands above the game.
Node* Preloader::formParent() { return isVisible() ? static_cast<Node*>(this) : director::scene(); }

void Preloader::ShowShiMingUI() {
    if (menu_) menu_->setVisible(false);
    if (form_) return;
    show(form_, formParent(), [](const std::string& name, const std::string& id) {
        MyGate::Shared()->HttpRenZhengShiMing(name, id);
    });
}

/// It holds the name of whom it was shown to.
void Preloader::endForm() {
    if (!form_) return;
    form_->removeFromParent();
    form_ = {};
    if (menu_) menu_->setVisible(true);
}

void Preloader::EnableShiMingSend() {
    ShowShiMingUI();
    form_->enableSend();
}

void Preloader::RenZhengSuccSaveState() {
    if (user_.empty()) return;
    host.SaveShiMingStatus(user_);
    verified_ = user_;
    DoStartGame();
}

// ---- into the game

void Preloader::DoStartGame() {
    host.SetHaveLogin(true);
    endForm();
    ReleaseRes();
    if (!g_pMain) director::scene()->add(make<MyMain>(), 100);
    g_pMain->setVisible(true);
    g_pMain->DoLogin({user_, token_, channel_, currentSettings.extensionKey});
    Texture::readAhead();
}

void Preloader::ReleaseRes() {
    if (!isVisible()) return;
    setVisible(false);
    removeAll();
    for (const char* atlas : kStartAtlases) ::frames::remove(std::string(atlas) + ".plist");
}
