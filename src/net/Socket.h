// TCP sockets that never block: one that connects, one that listens. Descriptors close themselves.
#pragma once

#include <sys/socket.h>

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class Socket {
 public:
    Socket() = default;
    explicit Socket(int descriptor) : descriptor_(descriptor) {}
    Socket(Socket&& other) noexcept : descriptor_(std::exchange(other.descriptor_, -1)) {}
    Socket& operator=(Socket&& other) noexcept {
        std::swap(descriptor_, other.descriptor_);
        return *this;
    }
    ~Socket() { close(); }

    int get() const { return descriptor_; }
    explicit operator bool() const { return descriptor_ >= 0; }
    void close();

 private:
    int descriptor_ = -1;
};

struct Address {
    sockaddr_storage data{};
    socklen_t size = 0;
};

/// Looks a host up, on a thread when it is a name, and tries its addresses one after the other.
class Dialer {
 public:
    Dialer(const std::string& host, uint16_t port);

    enum class Progress { Trying, Connected, Failed };
    Progress step();
    Socket take() { return std::move(socket_); }  // once connected

 private:
    struct Lookup;
    bool tryNext();

    std::shared_ptr<Lookup> lookup_;
    size_t next_ = 0;
    Socket socket_;
    int64_t giveUpAt_ = 0;
};

/// Accepts connections from this machine only. Port 0 lets the system choose one.
class Listener {
 public:
    explicit Listener(uint16_t port = 0);
    explicit operator bool() const { return static_cast<bool>(socket_); }
    uint16_t port() const { return port_; }
    Socket accept();  // empty when nobody waits

 private:
    Socket socket_;
    uint16_t port_ = 0;
};
