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

    /// Hands what has arrived to handle(id, body), a limited number of frames at a time.
    template <class F>
    void step(F&& handle) {
        for (int i = 0; i < kFramesAStep && stream_.open(); ++i) {
            const auto frame = next();
            if (!frame) break;
            if (answerSystem(frame->id)) continue;
            if (logged_) logReceived(*frame);
            handle(frame->id, WireReader(frame->body));
        }
        stream_.flush();
    }

    /// Goes out at the end of the step.
    template <class M>
    bool send(const M& message) {
        if (logged_) log("-> " + describe(message));
        return writeFrame(stream_.out, message);
    }
    void sendFrame(std::string_view frame);  // one that was written earlier
    /// What a server can't take gets a log line and no answer: an empty one would read as a success.
    static void refuse(Protocol protocol, int id);

    double (*time)() = nullptr;  // what it tells the client, if not this machine's

    bool open() const { return stream_.open(); }
    void flush() { stream_.flush(); }
    void close() { stream_.close(); }

 private:
    static constexpr int kFramesAStep = 100;
    std::optional<FrameStream::Frame> next();
    bool answerSystem(int id);
    void logReceived(const FrameStream::Frame& frame) const;

    FrameStream stream_;
    std::optional<Protocol> logged_;
    bool greeted_ = false;
};
