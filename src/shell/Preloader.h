// The start layer: loads the pictures behind a moving scene, asks the gate, offers the start button, gets the
// player's agreement, login and real name, and then starts the game. It stays in the scene, hidden.
#pragma once

#include <string>

#include "engine/Node.h"
#include "shell/Agreement.h"

class MyLabelTTF;
class MyMain;
class StartScenery;

class Preloader : public Layer {
 public:
    static constexpr const char *kVersion = "2.0.14", *kBuild = "258";

    Preloader();
    void onEnter() override;
    void update(float seconds) override;

    // From the gate
    void OnPreLoadOk();
    void OnProtect(const std::string& text);
    void SetGxbUrl(const std::string& url) { filingSite_ = url; }
    void ShowShiMingUI();
    void EnableShiMingSend();
    void RenZhengSuccSaveState();

    // From the platform
    void ShowLocalInfo(const std::string& channel);
    void SetZhengCeXieYiState(bool accepted) { agreementPending_ = !accepted; }
    void SetLocalShiMingState(bool verified);
    void peluLoginSuccess(const std::string& user, const std::string& token);
    void peluLoginError();

    static void loadBoxPictures();  // at once, for a box that can't wait for the rest
    static void OpenLunTan();

    const std::string& GetPeluID() const { return user_; }
    bool isRealNameAwaited(const std::string& user) const { return user == user_ && user != verified_; }
    const std::string& GetChannelSign() const { return channel_; }

 private:
    void MyInit();
    void askGate();
    void ShowStartGame();
    void ShowZCXYMain();
    void ShowZCXY(Policy policy);
    void OnFastStart();
    void askPlatform();
    void endForm();
    void DoStartGame();
    void ReleaseRes();
    Node* formParent();
    template <class T, class... Args>
    void show(Weak<T>& layer, Node* on, Args&&... args);

    int frames_ = 0;
    bool gateAsked_ = false, agreementPending_ = false;
    std::string user_, token_, channel_, verified_, filingSite_;
    std::string askedAbout_;  // one at a time, since the platform's answers name nobody
    Weak<StartScenery> scenery_;
    Weak<MyLabelTTF> loadingLabel_;
    Weak<Node> menu_;
    Weak<MyButton> start_;
    Weak<AgreementDialog> agreement_;
    Weak<PolicyPage> policy_;
    Weak<RealNameForm> form_;
};

extern Weak<Preloader> g_pPreloader;
