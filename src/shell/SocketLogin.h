// The connection to the login server: version, updates, login, and on to the game server.
#pragma once

#include "engine/Object.h"
#include "net/ClientSocket.h"

struct Identity;

class SocketLogin : public Tracked, public CLMsgDispatchSocket, public CLIMsgDispatch {
 public:
    explicit SocketLogin(int rcFlag = 0);  // asks the gate for a server
    int GetRcFlag() const { return rcFlag_; }
    void logIn(const Identity& who);

 private:
    void OnConnected() override;
    void on(CLResourceVerRes& update) override;
    void on(CLHBUserInfoNotice& user) override;
    void on(CLUserLoginRes& login) override;
    int rcFlag_;
};
