#include "net/FrameStream.h"

#include <cerrno>
#include <cstring>

#include "base/Clock.h"

namespace {
constexpr int64_t kStallMs = 10'000;  // a peer that takes nothing for so long is gone
}

FrameStream::FrameStream(Socket socket) : socket_(std::move(socket)), in_(kFrameMax) {}

void FrameStream::close() {
    socket_.close();
    out.clear();
    begin_ = end_ = 0;
}

std::optional<FrameStream::Frame> FrameStream::next() {
    do {
        const std::string_view bytes = waiting();
        if (bytes.size() < kFrameHeader) continue;
        WireReader header(bytes);
        const size_t length = static_cast<uint16_t>(header.u16());
        const int id = static_cast<uint16_t>(header.u16());
        if (length < kFrameHeader) {
            socket_.close();
            break;
        }
        if (bytes.size() < length) continue;
        begin_ += length;
        return Frame{id, bytes.substr(kFrameHeader, length - kFrameHeader)};
    } while (receive());
    return {};
}

std::optional<std::string> FrameStream::textThrough(char last, size_t longest) {
    do {
        const std::string_view bytes = waiting();
        const size_t end = bytes.find(last);
        if (end < longest) {
            begin_ += end + 1;
            return std::string(bytes.substr(0, end + 1));
        }
        if (bytes.size() >= longest) {
            socket_.close();
            break;
        }
    } while (receive());
    return {};
}

bool FrameStream::receive() {
    if (!socket_) return false;
    std::memmove(in_.data(), in_.data() + begin_, end_ - begin_);
    end_ -= begin_;
    begin_ = 0;
    ssize_t count;
    do count = recv(socket_.get(), in_.data() + end_, in_.size() - end_, 0);
    while (count < 0 && errno == EINTR);
    if (count > 0) {
        end_ += static_cast<size_t>(count);
        return true;
    }
    if (count == 0 || (errno != EAGAIN && errno != EWOULDBLOCK) || sendFailed_) socket_.close();
    return false;
}

void FrameStream::flush() {
    const int64_t now = Clock::awakeMs();
    if (out.bytes().empty()) progressAt_ = now;
    while (socket_ && !sendFailed_ && !out.bytes().empty()) {
        const ssize_t count = send(socket_.get(), out.bytes().data(), out.bytes().size(), MSG_NOSIGNAL);
        if (count > 0) {
            out.drop(static_cast<size_t>(count));
            progressAt_ = now;
        } else if (errno == EAGAIN || errno == EWOULDBLOCK) {
            if (now - progressAt_ >= kStallMs) socket_.close();
            return;
        } else if (errno != EINTR) {
            sendFailed_ = true;  // the peer's last words may still wait to be read
        }
    }
    if (sendFailed_) out.clear();
}
