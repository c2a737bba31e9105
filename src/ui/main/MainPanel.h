// The main screen above the world views. It owns the head-up display, the guide's overlay and every dialog,
// and decides where a dialog stands, what it dims and which one it takes the place of.
#pragma once

#include <functional>
#include <map>

#include "player/GameDialog.h"

class GameSceneLayer;
class GuidePanel;
class MyMaskLayer;
class TitleInfoPanel;

class MainPanel : public Layer, public Panels {
 public:
    using Maker = std::function<GameDialog*(Panel)>;
    explicit MainPanel(GameSceneLayer* views, Maker maker = makeDialog);  // the table's, or a test's
    ~MainPanel() override;

    void show(Panel panel, const std::any& values) override;
    void close(Panel panel) override;
    Dialog* find(Panel panel) const override;
    bool isShown(Panel panel) const override;

    /// The bare main screen: no dialog is open.
    void ShowPublicButton();
    /// The same for another login: nothing is left of the last one.
    void ReInit();
    /// The player has come in: the news, then what else opens by itself, one after another.
    void CheckLoginOpen();

    TitleInfoPanel* GettitleInfoPannel() const { return display_; }
    GuidePanel* GetguidePanel() const { return guide_; }

 private:
    struct Open {
        GameDialog* dialog;
        Panel hides;  // for as long as this one is open
        bool inView() const { return dialog->IsShow() && dialog->isVisible(); }
    };

    static GameDialog* makeDialog(Panel panel);
    void MainPanelInitLayer();
    GameDialog* dialog(Panel panel, const std::any& values);
    Panel top(bool afloat) const;
    void arrange();
    void openNextAtLogin();
    bool rechargeShopIsDue();

    GameSceneLayer* views_;
    Maker make_;
    Layer* popups_ = nullptr;
    MyMaskLayer* dim_ = nullptr;
    TitleInfoPanel* display_ = nullptr;
    GuidePanel* guide_ = nullptr;
    std::map<Panel, Open> dialogs_;
    size_t loginStep_ = 0;
    bool rechargeShopShown_ = false;
    Panel openedAtLogin_;
};
