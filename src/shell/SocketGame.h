// The connection to the game server. It logs in, steers the first moments of a game, and hands every message
// to the player hub.
#pragma once

#include <optional>

#include "engine/Object.h"
#include "net/ClientSocket.h"
#include "net/Messages.h"

class SocketGame : public Tracked, public ClientSocket {
 public:
    explicit SocketGame(CLUserLoginRes login);

    void LoginToGame(int provinceId);
    /// The newbie guide is over: the hub goes on, and the screens begin at the map.
    void RebuildPlayerSelf();

    /// Whether a player information makes a new hub; `kept` is this connection's last one.
    static bool needsNewHub(bool hubStands, const CGPlayerInfoNotice* kept, const CGPlayerInfoNotice& fresh);

 private:
    void OnConnected() override;
    bool isAwaited() const override;
    void DispatchMsg(int id, WireReader body) override;
    void loggedIn(CGLoginToGameRes& answer);
    void playerKnown(CGPlayerInfoNotice& player);
    void guided(CGGuideNotice& guide);
    void announced(CGSystemAnnounceNotice& news);
    void trainsSent(CGTrainDataFirstSendFinishNotice&);
    void connectHub();
    void showGame();

    CLUserLoginRes login_;
    std::optional<CGPlayerInfoNotice> player_;
};
