// One connection to a server, as the client sees it. Its owner calls Update once a frame and lets it go when
// it is Broken or Closed. Main thread only.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "net/Codec.h"
#include "net/FrameStream.h"
#include "net/Handlers.h"
#include "net/ServerClock.h"

class ClientSocket {
 public:
    /// Broken and Closed are for ever.
    enum State { New, Connecting, Broken, Connected, Closed };

    virtual ~ClientSocket() = default;
    ClientSocket(const ClientSocket&) = delete;
    ClientSocket& operator=(const ClientSocket&) = delete;

    bool Connect(const std::string& host, uint16_t port);  // once; false when it was called before
    void Update();                                         // a handler may delete the connection
    void Close();
    State state() const { return state_; }
    /// Broken, closed, or silent for longer than a living line ever is while something was awaited.
    bool isLost() const;

    /// False when not connected, or when the message is too long to be sent.
    template <class Req>
    bool SendMsg(const Req& message) {
        if (state_ != Connected || !writeFrame(stream_.out, message)) return false;
        stream_.flush();
        return true;
    }

    int64_t SvrTm() const { return clock_.now(); }                 // the server's time, ms since 1970
    void SetIsSyncTime(bool syncTime) { isSyncTime_ = syncTime; }  // before connecting

 protected:
    ClientSocket() = default;
    void begin(Socket socket);  // a connection that stands already
    void beginWaiting();
    void endWaiting() { waits_ = false; }
    /// Between these two any message will do; an override may also wait for a certain one.
    virtual bool isAwaited() const { return waits_; }
    void serverHeard();
    virtual void OnConnected() {}  // after the clocks are compared
    virtual void DispatchMsg(int id, WireReader body) = 0;

 private:
    void greet();
    void sendBare(int id);
    void askTime();
    void handle(const FrameStream::Frame& frame);

    State state_ = New;
    std::string host_;
    uint16_t port_ = 0;
    std::optional<Dialer> dialer_;
    FrameStream stream_;
    ServerClock clock_;
    bool isSyncTime_ = true;
    int64_t nextKeepAlive_ = 0;
    bool waits_ = false;
    int64_t silentSince_ = 0;
    std::shared_ptr<void> alive_ = std::make_shared<char>();
};

/// A connection that hands each message to the protocol's handlers.
template <class Handler>
class MsgDispatchSocket : public ClientSocket {
 public:
    Handler* GetPImd() const { return pImd_; }
    void SetPImd(Handler* pImd) { pImd_ = pImd; }

 protected:
    void DispatchMsg(int id, WireReader body) override {
        if (pImd_) dispatch(*pImd_, id, body);
    }

 private:
    Handler* pImd_ = nullptr;
};
using CGMsgDispatchSocket = MsgDispatchSocket<CGIMsgDispatch>;
using CLMsgDispatchSocket = MsgDispatchSocket<CLIMsgDispatch>;
