#include "shell/MyGate.h"

#include <cstdlib>

#include "engine/Action.h"
#include "engine/Director.h"
#include "foundation/Func.h"
#include "host/Host.h"
#include "host/Settings.h"
#include "shell/Preloader.h"
#include "shell/SocketLogin.h"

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

void MyGate::request(Mode mode, std::string typed, bool later) {
    questions_[mode] = {.user = g_pPreloader ? g_pPreloader->GetPeluID() : "", .typed = std::move(typed)};
    later ? askLater(mode) : ask(mode);
}

void MyGate::HttpRenZhengShiMing(const std::string& name, const std::string& idNum) {
    using gateRules::urlEncode;
    request(Mode::Submission, "&name=" + urlEncode(name) + "&idNum=" + urlEncode(idNum));
}

void MyGate::DoHttpRequest() {
    isRetryOpen_ = false;
    for (const auto& [mode, question] : questions_)
        if (question.again) ask(mode);
}

/// A login that has ended needs no server, and who is in the game or has left no real name.
bool MyGate::isAwaited(Mode mode, const std::string& user) const {
    return g_pPreloader &&
           (mode == Mode::Gate ? firstLogin_ || waiting_ : g_pPreloader->isRealNameAwaited(user));
}

std::string MyGate::url(Mode mode) const {
    using gateRules::urlEncode;
    const Question& question = questions_.at(mode);
    const std::string who = "&thirdid=" + urlEncode(question.user);
    const std::string common = "?tm=" + std::to_string(Func::MillisecondNow()) +
                               "&ver=" + Preloader::kVersion + "&build=" + Preloader::kBuild;
    const std::string channel = "&pf=" + urlEncode(g_pPreloader->GetChannelSign());
    const std::string service = gateSays.shimingUrl + "/shiming.jsp" + common;
    switch (mode) {
        case Mode::Gate:
            return currentSettings.gate + "/gate.jsp" + common + channel + "&test=0";
        case Mode::Status:
            return service + "&check=1" + who + channel;
        case Mode::Submission:
            return service + "&type=0" + who + question.typed + channel;
    }
    return {};
}

void MyGate::ask(Mode mode) {
    Question& question = questions_[mode];
    const int tag = static_cast<int>(mode);
    question.again = false;
    stopActions(tag);
    if (!isAwaited(mode, question.user)) return;
    if (question.tries == 3) return offerRetry(mode, "服务器连接失败！请检查网络。");
    ++question.tries;
    static constexpr const char* kTags[] = {"kxgate.js", "shiming_check", "shiming_renzheng"};
    http::get(url(mode), kTags[tag],
              weakly(this, [this, mode, user = question.user](const HttpAnswer& answer) {
                  if (isAwaited(mode, user)) answered(mode, answer);
              }));
}

void MyGate::askLater(Mode mode) {
    const int tag = static_cast<int>(mode);
    stopActions(tag);
    run(sequence({delay(3), call([this, mode] { ask(mode); })}), tag);
}

/// One box is the way on for all that waits.
void MyGate::offerRetry(Mode mode, const std::string& why) {
    questions_[mode].tries = 0;
    questions_[mode].again = true;
    if (!std::exchange(isRetryOpen_, true)) host.OpenMsgBox(why, HOST_BOX_RETRY);
}

// ---- the answers

void MyGate::answered(Mode mode, const HttpAnswer& answer) {
    const bool understood =
        answer.ok() && (mode == Mode::Gate ? takeServers(answer.body) : takeRealName(mode, answer.body));
    if (understood) questions_[mode].tries = 0;
    else askLater(mode);
}

bool MyGate::takeServers(const std::string& body) {
    auto bean = gateRules::readServers(body, gateSays);
    if (!bean) return false;
    gateSays = std::move(*bean);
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
    switch (answer->verdict) {
        case gateRules::RealName::Form:
            g_pPreloader->ShowShiMingUI();
            break;
        case gateRules::RealName::Verified:
            g_pPreloader->RenZhengSuccSaveState();
            break;
        case gateRules::RealName::Pending:
            offerRetry(mode, "实名状态认证中，请稍后再试！");
            break;
        case gateRules::RealName::Refused:
            host.OpenMsgBox(answer->text, HOST_BOX_PLAIN);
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
