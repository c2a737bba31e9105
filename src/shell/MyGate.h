// Asks the HTTP gate for servers and switches, and the real-name service about the player.
#pragma once

#include <optional>
#include <string>

#include "engine/Http.h"
#include "engine/Node.h"
#include "host/KxGateBean.h"

class SocketLogin;

/// What the retry button of the platform's box repeats.
enum class ReTryFlag { None, Relogin, ReGate };

class MyGate : public Node {
 public:
    static MyGate* Shared();

    void HttpGateInfo() { request(Mode::Gate); }
    void HttpGetShiMingState() { request(Mode::Status); }
    void HttpRenZhengShiMing() { request(Mode::Submission); }
    void DoHttpRequest();  // the last one again
    /// Connects to the login server; from the second time on the gate is asked anew first.
    void Login2Svr(SocketLogin* login);

    static int GetBuild();
    void TipsDownLoadFullClient(const std::string& url);
    void OpenUpdateUrl();

    static void SetReTryFlag(ReTryFlag flag) { retry_ = flag; }
    static ReTryFlag GetReTryFlag() { return retry_; }

 private:
    enum class Mode { Gate, Status, Submission };
    void request(Mode mode);
    std::string url() const;
    void answered(Mode mode, const HttpAnswer& answer);
    bool takeServers(const std::string& body);
    bool takeRealName(Mode mode, const std::string& body);
    void retryLater();
    void connect(SocketLogin* login);

    static inline ReTryFlag retry_ = ReTryFlag::None;
    static bool isAwaited(Mode mode, const std::string& user);
    Mode mode_ = Mode::Gate;
    std::string user_;  // whom the last request is about
    int tries_ = 0;
    bool firstLogin_ = true;
    Weak<SocketLogin> waiting_;
    std::string updatePage_;
};

/// What the answers mean; nothing when they can't be understood, and are asked for again.
namespace gateRules {

/// `before` keeps what the answer doesn't name.
std::optional<KxGateBean> readServers(const std::string& json, KxGateBean before);

struct RealName {
    enum Verdict { Form, Verified, Pending, Refused } verdict;
    std::string text{};  // why it was refused
    bool operator==(const RealName&) const = default;
};
std::optional<RealName> readStatus(const std::string& json);
std::optional<RealName> readSubmission(const std::string& json);

std::string urlEncode(const std::string& text);

}  // namespace gateRules
