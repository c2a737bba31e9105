// The one road on which requests leave for the game server and find their answers again:
// wait box, doubled taps, error texts, secure pass and the alliances' settlement window are its business.
#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "data/Listeners.h"
#include "engine/Object.h"
#include "foundation/Phrase.h"
#include "net/Codec.h"
#include "net/Handlers.h"
#include "net/Messages.h"
#include "net/SecurePass.h"

/// A request on its way, for whoever takes it: the connection, or the guide that answers by itself.
struct Outgoing {
    int id;
    const char* name;
    const void* record;
    bool (*write)(WireWriter& out, const void* record);
    template <class M>
    const M* as() const {
        return id == M::kId ? static_cast<const M*>(record) : nullptr;
    }
};

/// For RequestRoad::Ask: {.wait = kNoWaitBox}, {.texts = {{code, kNoError}}}
inline constexpr Phrase<> kNoWaitBox, kNoError;

class RequestRoad : public Tracked {
 public:
    /// False: nobody will answer.
    using Line = std::function<bool(const Outgoing&)>;
    /// An empty one: the connection is gone, see dropPending.
    void setLine(Line line) {
        line_ = std::move(line);
        if (!line_) dropPending();
    }

    enum class Repeat { Ignored, Sent };  // what a second call does while the first waits for its answer
    using ErrorTexts = std::map<int, Phrase<>>;  // by result code
    static const Phrase<>
        kPleaseWait;  // not written here, or each new text of the hub would compile every screen
    struct Ask {
        Phrase<> wait = kPleaseWait;  // what the wait box says
        Repeat repeat = Repeat::Ignored;
        bool settlementWindow = false;            // refused while the alliances settle their day
        ErrorTexts texts{};                       // in place of the usual error
        std::function<void(int code)> onError{};  // in place of the usual error
        std::function<void()> onGood{};           // says that it worked, also when who asked is gone by then
        std::function<void()> always{};           // after the answer, good or bad, or when it is late
        std::function<bool(const AnyMessage&)> answers{};  // not given: the next reply of its kind does
        bool evenIfRefused = false;                        // `done` gets a refusal too, after its error
    };
    /// For what may be asked again before its answer is there. By itself a request goes one at a time.
    static Ask everyTime(ErrorTexts texts = {});
    /// The reply counts whatever its result, and that is no error.
    static Ask anyResult(Repeat repeat = Repeat::Ignored);
    /// Sends a request. `done` gets the reply when its result is 0; it may capture ids and amounts, and holds
    /// whoever else it needs weakly. False: nothing was sent.
    template <class Req, class Done>
    bool ask(Req request, Done done, Ask how);
    template <class Req, class Done>
    bool ask(Req request, Done done) {
        return ask(std::move(request), std::move(done), Ask{});
    }
    /// Sends what has no answer.
    template <class Req>
    bool send(const Req& request) {
        ++requestsMade_;
        return hand(outgoing(request));
    }

    /// The oldest request of this kind that still waits, or null.
    template <class Req>
    const Req* pending() const {
        for (const auto& p : pending_)
            if (p.requestId == Req::kId && !p.late) return static_cast<const Req*>(p.request.get());
        return nullptr;
    }
    /// Once a frame: whoever waits for what the server has passed over may go on. An answer that comes later
    /// still counts. True: ask the server anything, to learn whether it has.
    bool checkPatience();
    /// Gives a message to the request that waits for it; false when none does.
    bool receive(const AnyMessage& message);
    /// Whatever no request waits for goes to these, for as long as their owners live.
    void hearPushes(const Tracked* owner, Listeners<AnyMessage>::Listener listener) {
        pushes_.listen(owner, std::move(listener));
    }
    int requestsMade() const { return requestsMade_; }
    /// The connection is gone, nobody will answer: the wait boxes close, the requests are forgotten.
    void dropPending();

    /// The half hour after midnight, in which the alliances settle their day.
    static bool isInAllianceBalanceTm();

    /// The secure pass in front of guarded actions. Runs the action at once when no pass is to be asked for.
    void tryDoUnlock(std::function<void()> action, std::function<void()> onOpen = {},
                     std::function<void()> onClose = {});
    void forgetPass() { passKey_ = kPassChanged; }  // it was set or changed

 protected:
    /// Somebody nearer than the server may answer.
    virtual bool hand(const Outgoing& out) { return handToServer(out); }
    bool handToServer(const Outgoing& out) { return line_ && line_(out); }
    template <class Req>
    static Outgoing outgoing(const Req& request) {
        return {Req::kId, Req::kName, &request, [](WireWriter& out, const void* record) {
                    return writeFrame(out, *static_cast<const Req*>(record));
                }};
    }
    /// A request ends without its answer; false when none of this kind waits.
    bool giveUp(int requestId);
    virtual bool hasLock() const = 0;
    virtual void ShowError(int code) = 0;

 private:
    static constexpr int kNoPass = 20000, kPassChanged = -1;
    using Answered = std::function<void(const AnyMessage&)>;
    struct Pending {
        int requestId, replyId;
        std::shared_ptr<const void> request;
        int (*resultOf)(const AnyMessage& reply);
        Answered done;
        Ask how;
        std::optional<int> key;  // the secure pass that went with it: remembered when the server took it
        bool waits;
        int64_t since;
        int64_t overdueSince = 0;  // 0: the answer may be under way
        bool late = false;
    };
    /// All of `ask` that needs no types, and so is compiled once. Takes the record, to end it with `forget`.
    bool begin(const Outgoing& out, void (*forget)(const void*), int replyId,
               int (*resultOf)(const AnyMessage&), Answered done, Ask&& how, std::optional<int> key);
    /// Shows the fitting error; true when the result was good.
    bool judge(int result, const Ask& how);
    int passKey() const { return passKey_ == kPassChanged ? kNoPass : passKey_; }

    Line line_;
    int64_t answeredUntil_ = 0;  // when the latest request left that was answered
    int64_t nextDoubt_ = 0;
    Listeners<AnyMessage> pushes_;
    int requestsMade_ = 0;
    std::list<Pending> pending_;
    int passKey_ = kNoPass;
};

template <class Req, class Done>
bool RequestRoad::ask(Req request, Done done, Ask how) {
    using Reply = typename Req::Reply;
    if (how.repeat == Repeat::Ignored && pending<Req>()) return false;
    std::optional<int> key;
    if constexpr (constexpr auto pass = passField<Req>(); pass != nullptr) key = request.*pass = passKey();
    return begin(
        outgoing(*new const Req(std::move(request))),
        [](const void* kept) { delete static_cast<const Req*>(kept); }, Reply::kId,
        [](const AnyMessage& reply) { return int{resultOf(*reply.as<Reply>())}; },
        [done = std::move(done)](const AnyMessage& reply) mutable { done(*reply.as<Reply>()); },
        std::move(how), key);
}
