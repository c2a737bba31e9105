// Frames over one socket, in both directions; client and server connections are built on it. Nothing blocks:
// what the system doesn't take yet waits here, what hasn't been asked for waits in the system.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "net/Socket.h"
#include "net/Wire.h"

enum SystemMessage {
    SYS_KEEP_ALIVE_REQ = 10,
    SYS_KEEP_ALIVE_RES = 11,
    SYS_SYNC_TIME_REQ = 20,
    SYS_SYNC_TIME_RES = 21
};

class FrameStream {
 public:
    FrameStream() = default;
    explicit FrameStream(Socket socket);

    struct Frame {
        int id;
        std::string_view body;  // until the next call
    };
    /// The next whole frame, if there is one. All that came before the peer's end is handed out first.
    std::optional<Frame> next();
    /// Text that isn't in a frame, through its last character; for servers.
    std::optional<std::string> textThrough(char last, size_t longest);

    WireWriter out;  // what is written here goes out with the next flush
    void flush();

    bool open() const { return static_cast<bool>(socket_); }
    void close();  // what hasn't gone out is dropped

 private:
    bool receive();  // false: nothing more for now, or for ever
    std::string_view waiting() const { return {in_.data() + begin_, end_ - begin_}; }

    Socket socket_;
    std::vector<char> in_;
    size_t begin_ = 0, end_ = 0;
    int64_t progressAt_ = 0;
    bool sendFailed_ = false;
};
