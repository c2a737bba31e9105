#include "net/Socket.h"

#include <arpa/inet.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <system_error>
#include <thread>

#include "base/Clock.h"

namespace {
constexpr int64_t kConnectMs = 10'000;
/// When nothing that was sent has arrived for so long, the network is another one now. After a gap the system
/// may wait as long again before it repeats what was lost, and gaps of 24 s happen.
constexpr int kDeadMs = 50'000;

std::vector<Address> resolve(const std::string& host, uint16_t port, int flags) {
    addrinfo hints{}, *found = nullptr;
    hints.ai_socktype = SOCK_STREAM;
    hints.ai_flags = flags;
    std::vector<Address> addresses;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found) != 0) return addresses;
    for (const addrinfo* a = found; a; a = a->ai_next) {
        Address& address = addresses.emplace_back();
        std::memcpy(&address.data, a->ai_addr, a->ai_addrlen);
        address.size = a->ai_addrlen;
    }
    freeaddrinfo(found);
    return addresses;
}

void sendAtOnce(const Socket& socket) {
    const int on = 1;
    setsockopt(socket.get(), IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}
}  // namespace

void Socket::close() {
    if (descriptor_ >= 0) ::close(std::exchange(descriptor_, -1));
}

struct Dialer::Lookup {
    std::vector<Address> addresses;
    std::atomic<bool> done = false;
};

Dialer::Dialer(const std::string& host, uint16_t port) : lookup_(std::make_shared<Lookup>()) {
    lookup_->addresses = resolve(host, port, AI_NUMERICHOST);
    lookup_->done = !lookup_->addresses.empty();
    if (lookup_->done) return;
    try {
        // The system's look-up can't be interrupted: the thread owns its share and nobody waits for it.
        std::thread([lookup = lookup_, host, port] {
            lookup->addresses = resolve(host, port, 0);
            lookup->done = true;
        }).detach();
    } catch (const std::system_error&) {
        lookup_->done = true;
    }
}

Dialer::Progress Dialer::step() {
    if (!lookup_->done) return Progress::Trying;
    while (true) {
        if (socket_) {
            pollfd wait{socket_.get(), POLLOUT, 0};
            if (poll(&wait, 1, 0) <= 0 && Clock::awakeMs() < giveUpAt_) return Progress::Trying;
            int error = 0;
            socklen_t size = sizeof error;
            getsockopt(socket_.get(), SOL_SOCKET, SO_ERROR, &error, &size);
            if (error == 0 && wait.revents) return Progress::Connected;
            socket_.close();
        }
        if (!tryNext()) return Progress::Failed;
    }
}

bool Dialer::tryNext() {
    while (next_ < lookup_->addresses.size()) {
        const Address& address = lookup_->addresses[next_++];
        socket_ = Socket(::socket(address.data.ss_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
        if (!socket_) continue;
        sendAtOnce(socket_);
        setsockopt(socket_.get(), IPPROTO_TCP, TCP_USER_TIMEOUT, &kDeadMs, sizeof kDeadMs);
        giveUpAt_ = Clock::awakeMs() + kConnectMs;
        const int result =
            connect(socket_.get(), reinterpret_cast<const sockaddr*>(&address.data), address.size);
        if (result == 0 || errno == EINPROGRESS || errno == EINTR) return true;
        socket_.close();
    }
    return false;
}

Listener::Listener(uint16_t port) {
    Socket socket(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0));
    const int on = 1;
    setsockopt(socket.get(), SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    socklen_t size = sizeof address;
    auto* where = reinterpret_cast<sockaddr*>(&address);
    if (bind(socket.get(), where, size) != 0 || listen(socket.get(), SOMAXCONN) != 0) return;
    getsockname(socket.get(), where, &size);
    port_ = ntohs(address.sin_port);
    socket_ = std::move(socket);
}

Socket Listener::accept() {
    Socket socket(accept4(socket_.get(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC));
    if (socket) sendAtOnce(socket);
    return socket;
}
