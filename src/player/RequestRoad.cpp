#include "player/RequestRoad.h"

#include <algorithm>
#include <cstdlib>

#include "base/Clock.h"
#include "foundation/Func.h"
#include "text/GamePlayer.h"
#include "widgets/TextQuestion.h"
#include "widgets/Ui.h"

namespace text = texts::GamePlayer;

// Until an answer is overdue, as long again until the player may go on, and until nobody believes in one
static constexpr int64_t kPatience = 10'000, kHope = 300'000;

/// Whose answer it is: the oldest request's that the server hasn't passed over, or else the last one's that
/// it has. Whoever asks again thus gets his own answer, though the first one never came.
template <class Requests, class Fits>
static auto nextInTurn(Requests& waiting, Fits fits) {
    auto next = waiting.end();
    for (auto it = waiting.begin(); it != waiting.end() && (next == waiting.end() || next->late); ++it)
        if (fits(*it)) next = it;
    return next;
}

constinit const Phrase<> RequestRoad::kPleaseWait = text::pleaseWait;

RequestRoad::Ask RequestRoad::everyTime(ErrorTexts texts) {
    return {.wait = text::working, .repeat = Repeat::Sent, .texts = std::move(texts)};
}

RequestRoad::Ask RequestRoad::anyResult(Repeat repeat) {
    return {.repeat = repeat, .onError = [](int) {}, .evenIfRefused = true};
}

bool RequestRoad::isInAllianceBalanceTm() {
    constexpr int64_t kDay = 86400000, kZone = 8 * 3600000, kWindow = 30 * 60000;
    return (Func::GetServerTm() + kZone) % kDay < kWindow;
}

bool RequestRoad::begin(const Outgoing& out, void (*forget)(const void*), int replyId,
                        int (*resultOf)(const AnyMessage&), Answered done, Ask&& how,
                        std::optional<int> key) {
    const std::shared_ptr<const void> request(out.record, forget);
    if (how.settlementWindow && isInAllianceBalanceTm()) {
        ui::tell(text::alliancesSettling());
        return false;
    }
    ++requestsMade_;
    // Filed and announced first: a local answer comes back inside the sending.
    const bool waits{how.wait};
    if (waits) ui::box().NonClose(how.wait());
    pending_.push_back(
        {out.id, replyId, request, resultOf, std::move(done), std::move(how), key, waits, Clock::awakeMs()});
    const Weak<RequestRoad> self = this;
    if (hand(out)) return true;
    if (self)
        pending_.remove_if([&](const Pending& p) {
            if (p.request != request) return false;
            if (p.waits) ui::box().closeWait();
            return true;
        });
    return false;
}

bool RequestRoad::receive(const AnyMessage& message) {
    const auto next = nextInTurn(pending_, [&](const Pending& p) {
        return p.replyId == message.id && (!p.how.answers || p.how.answers(message));
    });
    if (next == pending_.end()) {
        pushes_.tell(message);
        return false;
    }
    const Pending answered = std::move(*next);
    pending_.erase(next);
    answeredUntil_ = std::max(answeredUntil_, answered.since);
    if (answered.waits) ui::box().closeWait();
    const Weak<RequestRoad> self = this;  // an answer may replace the whole hub
    const bool good = judge(answered.resultOf(message), answered.how);
    if (good && answered.key) passKey_ = *answered.key;
    if (good && answered.how.onGood) answered.how.onGood();
    if (good || answered.how.evenIfRefused) answered.done(message);
    if (self && answered.how.always) answered.how.always();
    return true;
}

bool RequestRoad::giveUp(int requestId) {
    const auto next = nextInTurn(pending_, [&](const Pending& p) { return p.requestId == requestId; });
    if (next == pending_.end()) return false;
    if (next->waits) ui::box().closeWait();
    pending_.erase(next);
    return true;
}

bool RequestRoad::checkPatience() {
    const int64_t now = Clock::awakeMs();
    pending_.remove_if([&](const Pending& p) { return p.late && now - p.since > kHope; });
    std::vector<std::function<void()>> ended;
    bool doubts = false;
    for (Pending& p : pending_) {
        if (p.late || now - p.since < kPatience) continue;
        doubts |= !p.overdueSince;
        // Or nobody would find out that the line is dead, and his buttons rest for ever.
        if (p.how.repeat == Repeat::Ignored && !std::exchange(p.waits, true))
            ui::box().NonClose(text::pleaseWait());
        // Until something asked later is answered, this answer may be under way: who asked again would pay
        // twice.
        if (!p.overdueSince && answeredUntil_ - p.since >= kPatience) p.overdueSince = now;
        if (!p.overdueSince || now - p.overdueSince < kPatience) continue;
        p.late = true;
        if (p.how.always) ended.push_back(p.how.always);
        if (!std::exchange(p.waits, false)) continue;
        ui::box().closeWait();
        ui::notice(text::noAnswer());
    }
    for (const auto& goOn : ended) goOn();
    if (!doubts || now < nextDoubt_) return false;
    nextDoubt_ = now + kPatience;
    return true;
}

void RequestRoad::dropPending() {
    if (std::exchange(pending_, {}).empty()) return;
    ui::box().closeAllWaits();
}

bool RequestRoad::judge(int result, const Ask& how) {
    if (result == 0) return true;
    if (const auto own = how.texts.find(result); own != how.texts.end()) {
        if (!own->second) return true;  // kNoError
        ui::tell(own->second());
    } else if (how.onError) how.onError(result);
    else ShowError(result);
    return false;
}

void RequestRoad::tryDoUnlock(std::function<void()> action, std::function<void()> onOpen,
                              std::function<void()> onClose) {
    if (!hasLock() || (passKey_ != kNoPass && passKey_ != kPassChanged)) return action();
    if (onOpen) onOpen();
    ui::askText(
        {text::enterPass(),
         text::ok(),
         text::cancel(),
         {.placeholder = " ", .charLimit = 4, .allowed = MyInput::Spec::Number, .hidden = true}},
        [this, self = Weak<RequestRoad>(this), action, onClose](const std::string& digits) {
            if (onClose) onClose();
            if (!self) return;  // a new login has come between
            passKey_ = digits.empty() ? kNoPass : std::atoi(digits.c_str());
            action();
            // Only the server's yes makes it the remembered key.
            if (self) passKey_ = kNoPass;
        },
        onClose);
}
