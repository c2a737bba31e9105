// Asks the HTTP gate for servers and switches, and the real-name service about the player.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/Http.h"
#include "engine/Node.h"
#include "host/KxGateBean.h"

class SocketLogin;

class MyGate : public Node {
 public:
    static MyGate* Shared();

    void HttpGateInfo() { request(Mode::Gate); }
    /// `later`: unless the platform has told by then.
    void HttpGetShiMingState(bool later = false) { request(Mode::Status, {}, later); }
    void HttpRenZhengShiMing(const std::string& name, const std::string& idNum);
    void DoHttpRequest();  // what waits for 重试
    /// Connects to the login server; from the second time on the gate is asked anew first.
    void Login2Svr(SocketLogin* login);

    static int GetBuild();
    void TipsDownLoadFullClient(const std::string& url);
    void OpenUpdateUrl();

 private:
    enum class Mode { Gate, Status, Submission };
    /// Each goes by itself: while a real name is looked into, the last player's lost line may ask the gate.
    struct Question {
        std::string user;   // whom it is about
        std::string typed;  // his name and card
        int tries = 0;
        bool again = false;  // when the player taps 重试
    };
    void request(Mode mode, std::string typed = {}, bool later = false);
    void ask(Mode mode);
    void askLater(Mode mode);
    std::string url(Mode mode) const;
    void answered(Mode mode, const HttpAnswer& answer);
    bool takeServers(const std::string& body);
    bool takeRealName(Mode mode, const std::string& body);
    void offerRetry(Mode mode, const std::string& why);
    void connect(SocketLogin* login);
    bool isAwaited(Mode mode, const std::string& user) const;

    std::map<Mode, Question> questions_;
    bool firstLogin_ = true;
    bool isRetryOpen_ = false;  // its answer is sure to come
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
