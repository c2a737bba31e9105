#include "tests/robot/BadLine.h"

#include <algorithm>

namespace {
void join(Socket& one, Socket& other) {
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0, ends) != 0) return;
    one = Socket(ends[0]);
    other = Socket(ends[1]);
}

/// False once the peer has hung up.
bool receive(const Socket& from, std::string& text) {
    char bytes[65536];
    ssize_t count;
    while ((count = recv(from.get(), bytes, sizeof bytes, 0)) > 0)
        text.append(bytes, static_cast<size_t>(count));
    return count < 0;
}

/// What the system has no room for stays in the text.
bool send(const Socket& to, std::string& text, size_t most = SIZE_MAX) {
    if (text.empty()) return false;
    const ssize_t count = ::send(to.get(), text.data(), std::min(text.size(), most), MSG_NOSIGNAL);
    if (count > 0) text.erase(0, static_cast<size_t>(count));
    return count > 0;
}
}  // namespace

BadLine::BadLine() {
    join(clientEnd_, client_);
    join(serverEnd_, server_);
}

bool BadLine::carry(size_t mostDown) {
    const bool asked = receive(client_, up_), answered = receive(server_, down_);
    const bool movedUp = send(server_, up_), moved = send(client_, down_, mostDown) || movedUp;
    if (!asked && up_.empty()) server_.close();
    if (!answered && down_.empty()) client_.close();
    return moved;
}

void BadLine::cut(int timesHeard) {
    receive(client_, up_);
    client_.close();
    const std::string lastWords = std::exchange(up_, {});
    for (; timesHeard > 0; --timesHeard) up_ += lastWords;
    send(server_, up_);
}
