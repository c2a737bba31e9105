#include "shell/MyMain.h"

#include "base/Clock.h"
#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Label.h"
#include "engine/Texture.h"
#include "foundation/media/SoundFactory.h"
#include "host/Host.h"
#include "shell/CreatePanel.h"
#include "shell/Game.h"
#include "shell/LoadingScreen.h"
#include "shell/Preloader.h"
#include "shell/Resources.h"
#include "shell/SocketGame.h"
#include "shell/SocketLogin.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

Weak<MyMain> g_pMain;
std::function<std::unique_ptr<Game>()> makeGame;

template <class T>
static void take(Weak<T>& layer) {
    if (layer) layer->removeFromParent();
    layer = {};
}

MyMain::MyMain() { g_pMain = this; }

MyMain::~MyMain() {
    if (railway_) railway_->setLine({});
}

void MyMain::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
    MyMaskLayer::setRoot(this);
    DoLoadRes();
}

void MyMain::DoLoadRes() {
    StaticMgr::init();
    animations::load("ui/ani.plist");
    SoundFactory::SharedSoundFactory().init(Func::GetSoundFile, [] {
        return g_pMain && g_pMain->railway_ ? g_pMain->railway_->view() : SoundFactory::View::Other;
    });
}

// ---- login

SocketLogin* MyMain::GetSocketLogin() const {
    const auto* at = std::get_if<AtLoginServer>(&line_);
    return at ? at->socket.get() : nullptr;
}

MyDownLoader* MyMain::GetMdl() const {
    const auto* at = std::get_if<AtLoginServer>(&line_);
    return at ? at->downloader.get() : nullptr;
}

SocketGame* MyMain::GetSocketGame() const {
    const auto* at = std::get_if<AtGameServer>(&line_);
    return at ? at->socket.get() : nullptr;
}

void MyMain::setLine(Line line) {
    if (GetSocketGame() && railway_) railway_->setLine({});
    line_ = std::move(line);
    relogin_.isComing = false;
    offered_ = HOST_BOX_PLAIN;
}

void MyMain::DoLogin(Identity identity) {
    endLogin();
    if (!railway_ || identity.user != identity_.user) {  // nothing of the last player is left for this one
        nickname_.clear();
        ClearUi();
        if (makeGame) railway_ = makeGame();
        SoundFactory::SharedSoundFactory().SetSoundEnable(true);
    }
    identity_ = std::move(identity);
    ReLogin();
}

void MyMain::ReLogin() {
    setLine(
        AtLoginServer{std::make_unique<SocketLogin>(), std::make_unique<MyDownLoader>(Resources::shared())});
}

void MyMain::SetSocketGame(std::unique_ptr<SocketGame> game) { setLine(AtGameServer{std::move(game)}); }

void MyMain::LoginToGame(int provinceId) {
    if (SocketGame* game = GetSocketGame()) game->LoginToGame(provinceId);
}

void MyMain::stopLogin(const std::string& why, int box) {
    endLogin();
    offered_ = box;
    if (box == HOST_BOX_RETRY && std::exchange(isRetryOpen_, true))
        return;  // as when the platform reports him again
    host.OpenMsgBox(why, box);
}

void MyMain::retry(int box) {
    if (box == HOST_BOX_RETRY) isRetryOpen_ = false;
    if (offered_ == box) relogin_ = {.isComing = true};
}

void MyMain::endLogin() {
    setLine(Offline{});
    while (ui::box().GetShow()) ui::box().closeTop();  // whatever they ask belongs to the lost game
    take(create_);
    ShowInfoNode();
}

// ---- once a frame

void MyMain::update(float seconds) {
    if (!isVisible()) return;
    if (isReplaced() && (GetSocketLogin() || GetSocketGame())) loseLine();
    if (GetSocketLogin()) pumpLogin(seconds);
    if (GetSocketGame()) pumpGame();
    if (railway_) railway_->update();

    const int64_t now = Clock::steadyMs();
    if (nextStatus_ < now) {
        nextStatus_ = now + 100;
        const std::string text = status(now);
        if (loading_) loading_->setStatus(text);
        if (relogin_.isDue(now) && !isReplaced()) {
            relogin_.begun(now);
            ReLogin();
        }
    }
    SoundFactory::SharedSoundFactory().update(seconds);
}

void MyMain::pumpLogin(float seconds) {
    GetSocketLogin()->Update();
    if (!GetSocketLogin()) return;
    if (GetSocketLogin()->isLost()) return stopLogin("连接服务器失败！请检查网络。", HOST_BOX_RETRY);
    const MyDownLoader::Outcome update = GetMdl()->MyUpdate(seconds);
    if (update == MyDownLoader::InForce) DoReplaceLoadRes(true);
    if (update == MyDownLoader::Failed) stopLogin("更新失败！请检查存储空间后重试。", HOST_BOX_RETRY);
}

void MyMain::pumpGame() {
    GetSocketGame()->Update();
    if (GetSocketGame() && GetSocketGame()->isLost()) loseLine();
}

void MyMain::loseLine() {
    endLogin();
    relogin_.lost(Clock::steadyMs());
}

bool MyMain::isReplaced() const {
    return g_pPreloader && !g_pPreloader->GetPeluID().empty() && g_pPreloader->GetPeluID() != identity_.user;
}

std::string MyMain::status(int64_t now) const {
    if (GetSocketGame()) return "正在进入游戏……";
    if (const MyDownLoader* downloader = GetMdl()) {
        const float left = downloader->GetDlRemainSec();
        return left > 0 ? downloadText({downloader->GetProgressPer(), left}) : "正在连接服务器……";
    }
    const int seconds = relogin_.isComing ? relogin_.countdown(now) : 0;
    return seconds > 0 ? fmt("网络异常，将于%d秒后重新连接。", seconds) : "正在获取信息……";
}

// ---- the game's files

/// What is shown from now on comes from the downloaded copies.
static void takeIntoUse(const std::vector<std::string>& paths) {
    bool tables = false;
    for (const std::string& path : paths) {
        const std::string name = path.substr(1);
        textures::remove(name);
        audio::forget(name);
        if (name.starts_with("static_data/")) tables = true;
        if (name == "ui/ani.plist") animations::load(name);
    }
    BitmapLabel::forgetFonts();
    for (const std::string& atlas : Resources::shared().atlases()) frames::load(atlas + ".plist");
    if (tables) StaticMgr::ReInit();
}

void MyMain::DoReplaceLoadRes(bool force) {
    if (force) {
        ClearUi();
        takeIntoUse(Resources::shared().GetReloadResList());
    }
    if (force || !box_) InitLayer();
    GetSocketLogin()->logIn(identity_);
}

// ---- screens

/// The next login makes them anew.
void MyMain::ClearUi() {
    if (railway_) railway_->clear();
    take(create_);
    take(box_);
    take(notices_);
}

void MyMain::InitLayer() {
    if (!box_) add((box_ = make<MyMsgBox>()).get(), 55);
    take(notices_);
    add((notices_ = make<HeadUpDisplay>()).get(), 60);
    notices_->setY(SCR_H * 0.28125f);
    ui::attach(box_.get(), notices_.get());
    if (railway_) railway_->build(*this);
}

void MyMain::ShowInfoNode() {
    if (loading_) return;
    loading_ = make<LoadingScreen>();
    add(loading_.get(), 50);
    if (create_) create_->setVisible(false);
    if (railway_) railway_->setVisible(false);
}

void MyMain::announce(const std::string& text) {
    if (loading_) loading_->setTip(text);
}

void MyMain::HideInfoNode() {
    if (!loading_) return;
    take(loading_);
    if (railway_) railway_->setVisible(true);
}

void MyMain::ShowCreateUI() {
    if (!create_) {
        create_ = make<CreatePanel>([this](int province) { LoginToGame(province); });
        add(create_.get(), 20);
    }
    create_->setVisible(true);
    create_->OnShow();
    take(loading_);
    if (railway_) railway_->setVisible(false);
}

void MyMain::InitUI(bool rebuild) {
    take(create_);
    InitLayer();
    if (railway_) railway_->enter(rebuild);
}

void MyMain::ShowUI() {
    if (!railway_) return;
    HideInfoNode();
    ui::box().closeWait();
    railway_->show();
}

void MyMain::ExitGame() { director::end(); }
