// A server's end of a connection: reads the client's preamble, then frames. Answers keep-alives and questions
// for the time by itself.
#pragma once

#include "base/Log.h"
#include "net/Codec.h"
#include "net/FrameStream.h"

class ServerConnection {
 public:
    /// With a protocol, everything that is said goes to the log, without its secrets.
    explicit ServerConnection(Socket socket, std::optional<Protocol> logged = {})
        : stream_(std::move(socket)), logged_(logged) {}

    /// Hands the next message that has arrived to handle(id, body). False: none has, or the client must first
    /// read what it was told: whoever asks faster than he reads would fill the memory.
    template <class F>
    bool step(F&& handle) {
        if (stream_.out.bytes().size() > kMostUnread) return false;
        const auto frame = next();
        if (!frame) return false;
        hasSpoken_ = true;
        if (answerSystem(frame->id)) return true;
        if (logged_) logReceived(*frame);
        handle(frame->id, WireReader(frame->body));
        return true;
    }

    /// Goes out with the next flush. A message that is too long ends the line: the client must neither wait
    /// for it for ever nor go on without it.
    template <class M>
    void send(const M& message) {
        if (logged_) log("-> " + describe(message));
        if (!writeFrame(stream_.out, message)) close();
    }
    void sendFrame(std::string_view frame);  // one that was written earlier
    /// What a server can't take gets a log line and no answer: an empty one would read as a success.
    static void refuse(Protocol protocol, int id);

    double (*time)() = nullptr;  // what it tells the client, if not this machine's

    bool open() const { return stream_.open(); }
    bool hasSpoken() const { return hasSpoken_; }  // in whole messages
    void flush() { stream_.flush(); }
    void close() { stream_.close(); }

 private:
    static constexpr size_t kMostUnread = 1 << 20;
    std::optional<FrameStream::Frame> next();
    bool answerSystem(int id);
    void logReceived(const FrameStream::Frame& frame) const;

    FrameStream stream_;
    std::optional<Protocol> logged_;
    bool greeted_ = false, hasSpoken_ = false;
};
