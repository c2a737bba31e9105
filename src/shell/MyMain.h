// The root layer of the game: owns both connections and the updater, turns them once a frame, shows the
// loading screen while there is nothing else to show, and logs in again when the line is lost.
#pragma once

#include <memory>
#include <string>
#include <variant>

#include "engine/Node.h"
#include "net/Messages.h"
#include "shell/MyDownLoader.h"
#include "shell/Relogin.h"

class CreatePanel;
class LoadingScreen;
class Game;
class HeadUpDisplay;
class MyMsgBox;
class SocketGame;
class SocketLogin;

/// Who the platform says that the player is.
struct Identity {
    std::string user, token, channel, extensionKey;
};

class MyMain : public Layer {
 public:
    MyMain();
    ~MyMain() override;
    void onEnter() override;
    void update(float seconds) override;

    // Login
    void DoLogin(Identity identity);
    void ReLogin();
    void SetSocketGame(std::unique_ptr<SocketGame> game);  // the login is done
    void LoginToGame(int provinceId);
    /// The login has come to nothing. Its connection ends, and the box is the one way on.
    void stopLogin(const std::string& why, int box);
    void endLogin();      // the same for whoever opens a box of his own
    void retry(int box);  // its answer, perhaps late or twice
    const Identity& identity() const { return identity_; }
    void SetHbuin(CLHBUserInfoNotice user) { nickname_ = std::move(user.Nickname); }
    const std::string& nickname() const { return nickname_; }
    SocketLogin* GetSocketLogin() const;
    SocketGame* GetSocketGame() const;

    // The game's files
    MyDownLoader* GetMdl() const;  // null unless at the login server
    /// Takes replaced files into use, and logs in. `force`: a download has just ended.
    void DoReplaceLoadRes(bool force);

    // Screens
    Game* railway() const { return railway_.get(); }
    void ShowInfoNode();
    void HideInfoNode();
    void announce(const std::string& text);  // on the loading screen
    void ShowCreateUI();
    void InitUI(bool rebuild);
    void rebuildUI() { InitUI(true); }
    void ShowUI();

    static void ExitGame();

 private:
    // Where the login stands. A connection may end its own state from within a handler.
    struct Offline {};
    struct AtLoginServer {
        std::unique_ptr<SocketLogin> socket;
        std::unique_ptr<MyDownLoader> downloader;
    };
    struct AtGameServer {
        std::unique_ptr<SocketGame> socket;
    };
    using Line = std::variant<Offline, AtLoginServer, AtGameServer>;
    void setLine(Line line);
    void loseLine();
    bool isReplaced() const;  // the platform has named somebody else, who may not play yet

    void DoLoadRes();
    void InitLayer();
    void ClearUi();
    void pumpLogin(float seconds);
    void pumpGame();
    std::string status(int64_t now) const;

    Identity identity_;
    std::string nickname_;
    std::unique_ptr<Game> railway_;
    Line line_;
    Relogin relogin_;
    int offered_ = 0;           // the box that ended the last login
    bool isRetryOpen_ = false;  // perhaps since an earlier one
    int64_t nextStatus_ = 0;
    Weak<LoadingScreen> loading_;
    Weak<CreatePanel> create_;
    Weak<MyMsgBox> box_;
    Weak<HeadUpDisplay> notices_;
};

extern Weak<MyMain> g_pMain;
