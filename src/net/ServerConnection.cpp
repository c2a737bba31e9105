#include "net/ServerConnection.h"

#include "base/Clock.h"

namespace {
constexpr size_t kLongestPreamble = 1024;
}

std::optional<FrameStream::Frame> ServerConnection::next() {
    if (!greeted_) greeted_ = stream_.textThrough('>', kLongestPreamble).has_value();
    return greeted_ ? stream_.next() : std::nullopt;
}

bool ServerConnection::answerSystem(int id) {
    if (id != SYS_KEEP_ALIVE_REQ && id != SYS_SYNC_TIME_REQ) return false;
    stream_.out.beginFrame(id + 1);
    if (id == SYS_SYNC_TIME_REQ) stream_.out.f64(time ? time() : static_cast<double>(Clock::wallMs()));
    stream_.out.endFrame();
    return true;
}

void ServerConnection::logReceived(const FrameStream::Frame& frame) const {
    const MessageInfo* message = messageInfo(*logged_, frame.id);
    log("<- " + (message ? message->describe(WireReader(frame.body))
                         : "unknown message " + std::to_string(frame.id)));
}

void ServerConnection::refuse(Protocol protocol, int id) {
    const MessageInfo* request = messageInfo(protocol, id);
    log("No answer to " + (request ? request->name : "message " + std::to_string(id)) +
        ": it has no rule, or its body is cut short");
}

void ServerConnection::sendFrame(std::string_view frame) {
    if (logged_) log("-> a message that was kept, " + std::to_string(frame.size()) + " bytes");
    stream_.out.raw(frame);
}
