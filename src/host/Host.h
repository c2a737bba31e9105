// What the platform around the game does for it, and what it tells the game. The desktop program and the
// phone app each fill in one side (DesktopHost.h, apps/phone/JniPelu.cpp), the game's own rooms the other.
#pragma once

#include <cstdint>
#include <string>
#include <tuple>

#include "engine/Director.h"

/// A call that does nothing until somebody takes it.
template <class... Args>
class HostCall {
 public:
    template <class F>
    void operator=(F taker) {
        taker_ = std::move(taker);
    }
    void operator()(Args... args) const {
        if (taker_) taker_(args...);
    }
    explicit operator bool() const { return static_cast<bool>(taker_); }

 private:
    std::function<void(Args...)> taker_;
};

/// From the platform, from whatever thread: it arrives in a later frame, and whoever takes it by then gets
/// it.
template <class... Args>
class HostAnswer : public HostCall<Args...> {
 public:
    using HostCall<Args...>::operator=;
    void operator()(Args... args) const {
        director::post([this, values = std::tuple<std::decay_t<Args>...>(args...)] {
            std::apply([this](const auto&... value) { HostCall<Args...>::operator()(value...); }, values);
        });
    }
};

/// Is noted at once: there may be no game to hear of it, or the phone may end the one that sleeps.
struct PaymentAnswer : HostAnswer<int64_t, bool> {
    using HostAnswer::operator=;
    void operator()(int64_t order, bool paid) const;
};

/// Tells the platform's message box what to offer.
enum HostBox {
    HOST_BOX_PLAIN = 0,
    HOST_BOX_RETRY = -1,     // answered by ReTry
    HOST_BOX_REFUSED = -2,   // a login; answered by Exit, or by the LoginSuccess of another one
    HOST_BOX_OUTDATED = -3,  // answered by OpenUpdateUrl
    HOST_BOX_QUIT = -4,      // answered by Exit
};

/// Each answer that is named here has to come.
struct Host {
    using Text = const std::string&;

    HostCall<Text, int> OpenMsgBox;        // text, HostBox
    HostCall<int> OpenPelu;                // the platform's login; answered by LoginSuccess or LoginFail
    HostCall<bool> SetHaveLogin;           // true: the login counts, and leads into the game
    HostCall<> Logout;                     // for another account; answered by LoginSuccess or Exit
    HostCall<> AgreeZCXY;                  // to the user agreement: SetLocalInfo says so from now on
    HostCall<> InitSDK;                    // it was agreed just now: the platform may begin its work
    HostCall<Text> GetLocalShiMingStatus;  // of a user id; answered by SetLocalShiMingState
    HostCall<Text> SaveShiMingStatus;      // of a user id: SetLocalShiMingState says true from now on
    HostCall<Text, int> GetUserInfo;       // "", 0: the player's own; answered by PutPeluUserInfo
    HostCall<Text, int64_t, Text> Buy;  // MyIapDelegate's product, order, extra; answered by BuyProductResult
    HostCall<> GetLocalInfo;            // answered by SetLocalInfo
    HostCall<int> onQeCreateRole;       // player; this and the next two are reports
    HostCall<int, int, int> onQeEnterServer;  // player, level, gems
    HostCall<int, int, int> onQeLevelUp;      // player, level, gems
    HostCall<Text> SetClipboard;
    /// Address; 0: a page, -1: the client's update. Only a report on phones, where it is open by then.
    HostCall<Text, int> OpenUrl;

    // Nobody calls these so far.
    HostCall<> OpenPeluCenter, RefuseZCXY;
    HostCall<int, int64_t, Text> OptLocalPush;
};

struct HostAnswers {
    using Text = const std::string&;

    HostAnswer<Text, Text, Text, Text> LoginSuccess;  // user id, token, two texts that nobody reads
    HostAnswer<> LoginFail;                           // also when the player has left the login
    HostAnswer<> ReTry, Exit, OpenUpdateUrl;          // what the player chose in a message box
    /// Player, name, head picture, three numbers of the profile, distance, the player's own. Of that, only
    /// the name is shown.
    HostAnswer<int, Text, Text, int, int, int, Text, bool> PutPeluUserInfo;
    PaymentAnswer BuyProductResult;         // order, paid
    HostAnswer<bool, Text> SetLocalInfo;    // agreed before (then no InitSDK will come), channel
    HostAnswer<bool> SetLocalShiMingState;  // this user has shown a real name before
    HostAnswer<int> KeyboardWillShow;       // its height in the window's pixels
    HostAnswer<> KeyboardWillHide;
};

extern Host host;
extern HostAnswers hostAnswers;
