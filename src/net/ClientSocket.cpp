#include "net/ClientSocket.h"

#include <exception>

#include "base/Clock.h"
#include "base/Log.h"

namespace {
constexpr int kFramesAnUpdate = 10;  // a burst from the server is spread over several pictures
constexpr int64_t kKeepAliveMs = 5'000;
constexpr int64_t kSilenceMs = 90'000;  // lines that live are silent for a minute, so half as long again

/// What goes wrong with one message must not cost the next.
template <class F>
void guarded(F&& work) {
    try {
        work();
    } catch (const std::exception& error) {
        log(std::string("A message handler failed: ") + error.what());
    } catch (...) {
        log("A message handler failed");
    }
}
}  // namespace

bool ClientSocket::Connect(const std::string& host, uint16_t port) {
    if (state_ != New) return false;
    host_ = host;
    port_ = port;
    dialer_.emplace(host, port);
    state_ = Connecting;
    return true;
}

void ClientSocket::Close() {
    if (state_ == Broken) return;
    dialer_.reset();
    stream_.close();
    state_ = Closed;
}

void ClientSocket::beginWaiting() {
    waits_ = true;
    serverHeard();
}

void ClientSocket::serverHeard() { silentSince_ = Clock::awakeMs(); }

bool ClientSocket::isLost() const {
    return state_ == Broken || state_ == Closed ||
           (isAwaited() && Clock::awakeMs() - silentSince_ > kSilenceMs);
}

void ClientSocket::Update() {
    if (!isAwaited()) serverHeard();
    const std::weak_ptr<void> alive = alive_;
    if (state_ == Connecting) guarded([this] { greet(); });
    for (int i = 0; i < kFramesAnUpdate && !alive.expired() && state_ == Connected; ++i) {
        const auto frame = stream_.next();
        if (!frame) break;
        guarded([&] { handle(*frame); });
    }
    if (alive.expired() || state_ != Connected) return;

    const int64_t now = Clock::steadyMs();
    if (now > nextKeepAlive_) {
        nextKeepAlive_ = now + kKeepAliveMs;
        sendBare(SYS_KEEP_ALIVE_REQ);
    }
    stream_.flush();
    if (!stream_.open()) state_ = Broken;
}

void ClientSocket::greet() {
    const Dialer::Progress progress = dialer_->step();
    if (progress == Dialer::Progress::Trying) return;
    if (progress == Dialer::Progress::Failed) {
        state_ = Broken;
        return;
    }
    Socket socket = dialer_->take();
    dialer_.reset();
    begin(std::move(socket));
}

/// The gateway in front of the servers reads this text before the first frame.
void ClientSocket::begin(Socket socket) {
    stream_ = FrameStream(std::move(socket));
    state_ = Connected;
    stream_.out.raw("vfe_l7_forward\r\nHost: " + host_ + ":" + std::to_string(port_) +
                    "\r\n\r\n<policy-file-succeed/>");
    nextKeepAlive_ = Clock::steadyMs() + kKeepAliveMs;
    stream_.flush();
    if (isSyncTime_) askTime();
    else OnConnected();
}

void ClientSocket::sendBare(int id) {
    stream_.out.beginFrame(id);
    stream_.out.endFrame();
    stream_.flush();
}

void ClientSocket::askTime() {
    clock_.ask();
    sendBare(SYS_SYNC_TIME_REQ);
}

void ClientSocket::handle(const FrameStream::Frame& frame) {
    if (frame.id == SYS_KEEP_ALIVE_RES) return;  // a gateway answers for a server that hangs
    if (waits_) serverHeard();
    WireReader body(frame.body);
    if (frame.id != SYS_SYNC_TIME_RES) return DispatchMsg(frame.id, body);
    const double serverMs = body.f64();
    if (!body.ok()) return;
    const ServerClock::Next next = clock_.answer(serverMs);
    if (next == ServerClock::Next::AskAgain) askTime();
    if (next == ServerClock::Next::Done) OnConnected();
}
