#include "shell/MyMain.h"

#include "engine/Director.h"
#include "engine/Texture.h"
#include "foundation/Clock.h"
#include "foundation/media/SoundFactory.h"
#include "host/Host.h"
#include "shell/CreatePanel.h"
#include "shell/LoadingScreen.h"
#include "shell/Preloader.h"
#include "shell/Game.h"
#include "shell/Resources.h"
#include "shell/SocketGame.h"
#include "shell/SocketLogin.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

Weak<MyMain> g_pMain;
std::function<std::unique_ptr<Game>()> makeGame;

MyMain::MyMain() {
    g_pMain = this;
    newDownloader();
    if (makeGame) railway_ = makeGame();
}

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
    SoundFactory::SharedSoundFactory().init(Func::GetSoundFile, [] { return SoundFactory::View::Other; });
}

void MyMain::newDownloader() {
    downloader_ = std::make_unique<MyDownLoader>(Resources::shared(), [this] { DoReplaceLoadRes(true); });
}

// ---- login

void MyMain::DoLogin(Identity identity) {
    identity_ = std::move(identity);
    ShowInfoNode();
    login_ = std::make_unique<SocketLogin>();
}

void MyMain::ReLogin() {
    newDownloader();
    login_ = std::make_unique<SocketLogin>();
}

void MyMain::SetSocketGame(std::unique_ptr<SocketGame> game) {
    if (login_) login_->Close();  // the pump lets it go
    game_ = std::move(game);
}

void MyMain::LoginToGame(int provinceId) {
    if (game_) game_->LoginToGame(provinceId);
}

/// Later, since it is the connection itself that says so.
void MyMain::gameRefused() {
    director::post(weakly(this, [this] {
        game_ = nullptr;
        if (create_) create_->removeFromParent();
        ShowInfoNode();
        Preloader::OpenMsgBox("登录失败，请稍候再试！", HOST_BOX_RETRY);
    }));
}

// ---- once a frame

void MyMain::update(float seconds) {
    if (!isVisible()) return;
    if (login_) pumpLogin(seconds);
    if (game_) pumpGame();
    if (railway_) railway_->update();

    const int64_t now = Clock::steadyMs();
    if (nextStatus_ < now) {
        nextStatus_ = now + 100;
        const std::string text = status(now);
        if (loading_) loading_->setStatus(text);
        if (!login_ && !game_ && relogin_.isDue(now)) {
            relogin_.begun(now);
            ReLogin();
        }
    }
    SoundFactory::SharedSoundFactory().update(seconds);
}

void MyMain::pumpLogin(float seconds) {
    if (login_->state() == ClientSocket::Closed) {
        login_ = nullptr;
    } else if (login_->state() == ClientSocket::Broken) {
        login_ = nullptr;
        if (!loading_ || !relogin_.isComing()) Preloader::OpenMsgBox("连接服务器失败！请检查网络。", HOST_BOX_RETRY);
    } else {
        login_->Update();
        downloader_->MyUpdate(seconds);
    }
}

void MyMain::pumpGame() {
    game_->Update();
    if (!game_ || (game_->state() != ClientSocket::Closed && game_->state() != ClientSocket::Broken)) return;
    game_ = nullptr;
    if (railway_) railway_->setLine({});
    ui::box().closeTop();
    ShowInfoNode();
    relogin_.lost(Clock::steadyMs());
}

std::string MyMain::status(int64_t now) const {
    if (game_) return "正在进入游戏……";
    if (login_) {
        const float left = downloader_->GetDlRemainSec();
        return left > 0 ? downloadText({downloader_->GetProgressPer(), left}) : "正在连接服务器……";
    }
    const int seconds = relogin_.isComing() ? relogin_.countdown(now) : 0;
    return seconds > 0 ? fmt("网络异常，将于%d秒后重新连接。", seconds) : "正在获取信息……";
}

// ---- the game's files

static void reloadAtlas(const std::string& list) {
    const std::string picture = list.substr(0, list.size() - 6) + ".png";
    frames::remove(list);
    textures::remove(picture);
    frames::load(list, textures::load(picture));
}

void MyMain::DoReplaceLoadRes(bool force) {
    if (force) {
        if (railway_) railway_->clear();
        bool tables = false;
        for (const std::string& path : Resources::shared().GetReloadResList()) {
            const std::string name = path.substr(1);
            if (path.find("static_data/") != path.npos)
                tables = true;
            else if (path.ends_with("/ani.plist"))
                animations::remove(name), animations::load(name);
            else if (path.starts_with("/ui/") && path.ends_with(".plist") && !path.ends_with("/pos.plist") &&
                     !path.ends_with("/part_res.plist"))
                reloadAtlas(name);
        }
        if (tables) StaticMgr::ReInit();
    }
    if (force || !built_) InitLayer();
    login_->SendMsg(CLUserLoginReq{.ThirdUserID = identity_.user,
                                   .ThirdKey = identity_.token,
                                   .ThirdExt = identity_.channel,
                                   .Rcflag = login_->GetRcFlag()});
}

// ---- screens

void MyMain::InitLayer() {
    built_ = true;
    if (box_) box_->removeFromParent();
    if (notices_) notices_->removeFromParent();
    auto* box = make<MyMsgBox>();
    auto* notices = make<HeadUpDisplay>();
    notices->setY(SCR_H * 0.28125f);
    add(box, 55);
    add(notices, 60);
    box_ = box;
    notices_ = notices;
    ui::attach(box, notices);
    if (railway_) railway_->build(*this);
}

void MyMain::ShowInfoNode() {
    if (loading_) return;
    loading_ = make<LoadingScreen>();
    add(loading_.get(), 50);
    if (railway_) railway_->setVisible(false);
}

void MyMain::removeInfoNode() {
    if (loading_) loading_->removeFromParent();
    loading_ = {};
}

void MyMain::HideInfoNode() {
    if (!loading_) return;
    removeInfoNode();
    if (railway_) railway_->setVisible(true);
}

void MyMain::ShowCreateUI() {
    if (!create_) {
        create_ = make<CreatePanel>([this](int province) { LoginToGame(province); });
        add(create_.get(), 20);
    }
    create_->OnShow();
    removeInfoNode();
    if (railway_) railway_->setVisible(false);
}

void MyMain::InitUI(bool rebuild) {
    if (create_) create_->removeFromParent();
    InitLayer();
    if (railway_) railway_->enter(rebuild);
}

void MyMain::ShowUI() {
    if (!railway_) return;
    HideInfoNode();
    ui::box().closeTop();
    railway_->show();
}

void MyMain::ExitGame() { director::end(); }
