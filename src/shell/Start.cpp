#include "shell/Start.h"

#include "base/Log.h"
#include "engine/Director.h"
#include "engine/TextField.h"
#include "foundation/media/SoundFactory.h"
#include "host/DesktopHost.h"
#include "host/Host.h"
#include "host/MyIapDelegate.h"
#include "host/Payments.h"
#include "shell/Game.h"
#include "shell/MyGate.h"
#include "shell/MyMain.h"
#include "shell/PlatformBox.h"
#include "shell/Preloader.h"
#include "shell/RailwayGame.h"
#include "shell/ResolutionAdapter.h"
#include "shell/Resources.h"
#include "staticdata/StaticMgr.h"
#include "widgets/Ui.h"

static void fitScreen() {
    const Size design =
        ResolutionAdapter::GetResolution(director::windowSize(), PValue::read("ui/resolutions.plist"));
    setScreen(design.w, design.h, ResolutionAdapter::dialogScale(design));
    director::setDesignSize(design);
}

/// What the platform says goes to whoever is there to hear it.
static void listenToHost() {
    const auto toStart = [](auto method) {
        return [method](const auto&... values) {
            if (g_pPreloader) (g_pPreloader.get()->*method)(values...);
        };
    };
    hostAnswers.LoginSuccess = [](const std::string& user, const std::string& token, const std::string&,
                                  const std::string&) {
        if (g_pPreloader) g_pPreloader->peluLoginSuccess(user, token);
    };
    hostAnswers.LoginFail = toStart(&Preloader::peluLoginError);
    hostAnswers.SetLocalShiMingState = toStart(&Preloader::SetLocalShiMingState);
    hostAnswers.SetLocalInfo = [](bool agreed, const std::string& channel) {
        if (!g_pPreloader) return;
        g_pPreloader->ShowLocalInfo(channel);
        g_pPreloader->SetZhengCeXieYiState(agreed);
    };
    hostAnswers.ReTry = [] {
        if (!g_pPreloader) return;
        MyGate::Shared()->DoHttpRequest();
        if (g_pMain) g_pMain->retry(HOST_BOX_RETRY);
    };
    ui::clipboard = [](const std::string& text) { host.SetClipboard(text); };
    hostAnswers.KeyboardWillShow = TextField::keyboardWillShow;
    hostAnswers.KeyboardWillHide = TextField::keyboardWillHide;
    hostAnswers.Exit = [] { MyMain::ExitGame(); };
    hostAnswers.OpenUpdateUrl = [] { MyGate::Shared()->OpenUpdateUrl(); };
    MyIapDelegate::shared();  // hears of payments
}

bool startGame(const Settings& settings, OwnGate ownGate) {
    if (!files::exists("static_data/StaticTrain.js")) {  // no world can do without it
        log("The game's files are missing: --assets takes the folder that the build has made, "
            "build/play/assets");
        return false;
    }
    currentSettings = settings;
    for (std::string* address : {&currentSettings.gate, &currentSettings.downloads})
        if (address->ends_with('/')) address->pop_back();  // a path follows
    Resources::open(Resources::GetMyResourceDir());
    payments::open();
    // The built-in server counts with today's tables, and so must its client, whatever another one once sent.
    // Nor would another one's atlas have today's pictures.
    if (settings.gate.empty()) files::overridePath = nullptr;
    StaticMgr::setReader(files::read, files::readReplaced);
    fitScreen();
    director::setWindowIcon("pic/window_icon.png");
    director::setFrameInterval(1.0 / 33);
    director::onBackground = [] {
        director::pause();
        SoundFactory::SharedSoundFactory().Stop();
    };
    director::onForeground = director::resume;
    if (!host.OpenPelu) useDesktopHost(settings, PlatformBox::show);  // a phone has brought its own
    listenToHost();
    makeGame = makeRailwayGame;
    // Somebody else's server has no part in our time.
    director::isWaiting = [outside = !settings.gate.empty()] { return outside || ui::box().isWaiting(); };
    if (settings.gate.empty()) {
        if (!ownGate) log("The settings name no gate to play at: give one with --gate");
        const auto gate = ownGate ? ownGate(settings) : std::nullopt;
        if (!gate || gate->empty()) return gate.has_value();
        currentSettings.gate = *gate;
    }
    director::scene()->add(make<Preloader>(), 10);
    return true;
}
