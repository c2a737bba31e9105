#include "shell/MyGate.h"

#include <cstdlib>

#include "engine/Action.h"
#include "engine/Director.h"
#include "foundation/Func.h"
#include "host/Host.h"
#include "host/Settings.h"
#include "shell/Preloader.h"
#include "shell/SocketLogin.h"

static constexpr int kRetryTag = 1;

MyGate* MyGate::Shared() {
    static Weak<MyGate> gate;
    if (!gate) {
        gate = make<MyGate>();
        director::scene()->add(gate.get(), 200);  // its retries need time to pass
    }
    return gate.get();
}

int MyGate::GetBuild() { return std::atoi(Preloader::kBuild); }

// ---- asking

void MyGate::request(Mode mode) {
    mode_ = mode;
    if (g_pPreloader) user_ = g_pPreloader->GetPeluID();
    DoHttpRequest();
}

/// Nobody needs a real name any more once its user is in the game, or another one has logged in.
bool MyGate::isAwaited(Mode mode, const std::string& user) {
    return g_pPreloader && (mode == Mode::Gate || g_pPreloader->isRealNameAwaited(user));
}

std::string MyGate::url() const {
    using gateRules::urlEncode;
    const std::string who = "&thirdid=" + urlEncode(user_);
    const std::string name = urlEncode(g_pPreloader->GetShiMingName()),
                      card = urlEncode(g_pPreloader->GetShiMingIdNum());
    const std::string common = "?tm=" + std::to_string(Func::MillisecondNow()) +
                               "&ver=" + Preloader::kVersion + "&build=" + Preloader::kBuild;
    const std::string channel = "&pf=" + urlEncode(g_pPreloader->GetChannelSign());
    const std::string service = gateSays.shimingUrl + "/shiming.jsp" + common;
    switch (mode_) {
        case Mode::Gate:
            return currentSettings.gate + "/gate.jsp" + common + channel + "&test=0";
        case Mode::Status:
            return service + "&check=1" + who + channel;
        case Mode::Submission:
            return service + "&type=0" + who + "&name=" + name + "&idNum=" + card + channel;
    }
    return {};
}

void MyGate::DoHttpRequest() {
    stopActions(kRetryTag);
    if (!isAwaited(mode_, user_)) return;
    ++tries_;
    static constexpr const char* kTags[] = {"kxgate.js", "shiming_check", "shiming_renzheng"};
    http::get(url(), kTags[static_cast<int>(mode_)],
              weakly(this, [this, mode = mode_, user = user_](const HttpAnswer& answer) {
                  if (isAwaited(mode, user)) answered(mode, answer);
              }));
}

void MyGate::retryLater() {
    stopActions(kRetryTag);
    run(sequence({delay(3), call([this] {
                      if (tries_ <= 2) return DoHttpRequest();
                      tries_ = 0;
                      SetReTryFlag(ReTryFlag::ReGate);
                      host.OpenMsgBox("服务器连接失败！请检查网络。", HOST_BOX_RETRY);
                  })}),
        kRetryTag);
}

// ---- the answers

void MyGate::answered(Mode mode, const HttpAnswer& answer) {
    const bool understood =
        answer.ok() && (mode == Mode::Gate ? takeServers(answer.body) : takeRealName(mode, answer.body));
    if (!understood) retryLater();
}

bool MyGate::takeServers(const std::string& body) {
    auto bean = gateRules::readServers(body, gateSays);
    if (!bean) return false;
    gateSays = std::move(*bean);
    tries_ = 0;
    if (!gateSays.svrs.empty() && gateSays.svrs.back().isProtect == 1)
        g_pPreloader->OnProtect(gateSays.svrs.back().ptDate);
    if (!gateSays.gxbUrl.empty()) g_pPreloader->SetGxbUrl(gateSays.gxbUrl);

    if (!gateSays.dUrl.empty()) TipsDownLoadFullClient(gateSays.dUrl);
    else if (firstLogin_) g_pPreloader->OnPreLoadOk();
    else if (waiting_) connect(std::exchange(waiting_, {}).get());
    return true;
}

bool MyGate::takeRealName(Mode mode, const std::string& body) {
    const auto answer = mode == Mode::Status ? gateRules::readStatus(body) : gateRules::readSubmission(body);
    if (!answer) return false;
    if (mode == Mode::Status) tries_ = 0;
    switch (answer->verdict) {
        case gateRules::RealName::Form:
            g_pPreloader->ShowShiMingUI();
            break;
        case gateRules::RealName::Verified:
            g_pPreloader->RenZhengSuccSaveState();
            break;
        case gateRules::RealName::Pending:
            SetReTryFlag(ReTryFlag::ReGate);
            host.OpenMsgBox("实名状态认证中，请稍后再试！", HOST_BOX_RETRY);
            break;
        case gateRules::RealName::Refused:
            Preloader::OpenMsgBox(answer->text, HOST_BOX_PLAIN);
            g_pPreloader->EnableShiMingSend();
            break;
    }
    return true;
}

// ---- login servers and updates of the client

void MyGate::connect(SocketLogin* login) {
    const KxGateSvrsBean server = gateSays.svrs.empty() ? KxGateSvrsBean{} : gateSays.svrs.front();
    login->Connect(server.domain,
                   static_cast<uint16_t>(server.port));  // without a server it breaks, and offers a retry
}

void MyGate::Login2Svr(SocketLogin* login) {
    if (std::exchange(firstLogin_, false)) return connect(login);
    waiting_ = login;
    HttpGateInfo();
}

void MyGate::TipsDownLoadFullClient(const std::string& url) {
    updatePage_ = url;
    host.OpenMsgBox("非常抱歉，游戏版本已过期，无法进入游戏！请更新游戏版本！", HOST_BOX_OUTDATED);
}

void MyGate::OpenUpdateUrl() {
    if (!updatePage_.empty()) host.OpenUrl(updatePage_, -1);
}
