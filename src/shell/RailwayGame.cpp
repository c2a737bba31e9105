// The whole game behind the shell: the player hub, the world views and the main screen above them.
#include "shell/RailwayGame.h"

#include "player/GamePlayer.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/PosMgr.h"
#include "shell/Game.h"
#include "shell/MyMain.h"
#include "shell/SocketGame.h"
#include "ui/chat/BarrageLayer.h"
#include "ui/main/MainPanel.h"

namespace {

constexpr int kFirstFocus = 47;  // the station in the middle of the first picture

class RailwayGame : public Game {
 public:
    ~RailwayGame() override { clear(); }

    CGIMsgDispatch* hub() override { return hub_.get(); }
    void newHub() override {
        hub_ = std::make_unique<GamePlayer>(hub_ ? hub_->awards : unread_);
        hub_->onGuideLeft = [] {
            if (g_pMain && g_pMain->GetSocketGame()) g_pMain->GetSocketGame()->RebuildPlayerSelf();
        };
    }
    void setLine(RequestRoad::Line line) override {
        if (!hub_) return;
        if (!line) hub_->dropPending();
        hub_->setLine(std::move(line));
    }
    void update() override {
        if (hub_) hub_->update();
    }

    void build(Node& root) override {
        root_ = &root;
        if (scenes_) return;
        auto* scenes = make<GameSceneLayer>();
        root.add(scenes, 10);
        scenes->focusStation(kFirstFocus);
        scenes->setVisible(false);
        scenes_ = scenes;
        setViews(scenes);
    }
    void enter(bool rebuild) override {
        if (!main_) {
            auto* main = make<MainPanel>(scenes_.get());
            root_->add(main, 20);
            main->setVisible(false);
            main_ = main;
            setPanels(main);
            root_->add((barrage_ = make<BarrageLayer>()).get(), 100);
        } else if (!rebuild) {
            ui::box().closeQuestions();  // their answers go with the dialogs
            main_->ReInit();
        }
        scenes_->showMap();
    }
    void show() override {
        main_->ShowPublicButton();
        setVisible(true);
        main_->CheckLoginOpen();
    }
    void setVisible(bool visible) override {
        if (scenes_) scenes_->setVisible(visible);
        if (main_) main_->setVisible(visible);
        if (barrage_) barrage_->setVisible(visible);
    }
    void clear() override {
        setPanels(nullptr);
        setViews(nullptr);
        if (barrage_) barrage_->removeFromParent();
        if (main_) main_->removeFromParent();
        if (scenes_) scenes_->removeFromParent();
        barrage_ = {};
        main_ = {};
        scenes_ = {};
        PosMgr::Reset();
        if (hub_) unread_ = hub_->awards;
        hub_ = nullptr;
    }
    SoundFactory::View view() const override {
        using View = SoundFactory::View;
        if (!scenes_ || !scenes_->isVisible()) return View::Other;  // hidden while the line is lost
        const int shown = scenes_->current();
        return shown == CUR_PANEL_STATION ? View::Station
               : shown == CUR_PANEL_RUN   ? View::Running
                                          : View::Other;
    }

 private:
    std::unique_ptr<GamePlayer> hub_;
    AwardData unread_;  // of a hub that went with the old files
    Weak<Node> root_;
    Weak<GameSceneLayer> scenes_;
    Weak<MainPanel> main_;
    Weak<BarrageLayer> barrage_;
};

}  // namespace

std::unique_ptr<Game> makeRailwayGame() { return std::make_unique<RailwayGame>(); }
