// A hub with the real tables on a small screen, a line that only notes what leaves, and views and dialogs
// that only note where the player is led.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "base/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/FrameLists.h"
#include "engine/Script.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "tests/player/Edit.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

class HubStage : public testing::Test, Panels, Views {
 protected:
    static constexpr int64_t kNoon = 1'800'000'000'000 / 86'400'000 * 86'400'000 + 4 * 3'600'000;  // in UTC+8

    std::unique_ptr<GamePlayer> hub;
    std::vector<std::string> sent;   // names of requests
    std::vector<std::string> shown;  // "station", "map 1", "open 12", ...
    std::vector<int> guideSteps;     // reported ones
    bool connected = true;

    static void SetUpTestSuite() {
        director::setFrameInterval(0.001);
        director::openWindow({.title = "test", .width = 960, .height = 640, .offscreen = true});
        director::setDesignSize({SCR_W, SCR_H});
        files::addSearchPath(ASSETS);
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        StaticMgr::ReInit();
        for (const char* list : {"ui/rgba8888_001.plist", "ui/rgba4444_002.plist"}) frames::load(list);
    }
    static void TearDownTestSuite() {
        director::closeWindow();
        files::clearSearchPaths();
        director::setFrameInterval(1.0 / 33);
    }

    void SetUp() override {
        Clock::setManual(kNoon);
        furnish();
        setPanels(this);
        setViews(this);
        newHub(true);
    }
    void TearDown() override {
        hub.reset();
        setPanels(nullptr);
        setViews(nullptr);
        director::resetScene();
        Clock::setReal();
    }

    /// For long plays without frames, in which no closed box is ever freed and no notice ever goes by.
    void sweep() {
        sent.clear();
        shown.clear();
        director::resetScene();
        furnish();
        Object::drainPool();
    }

    void newHub(bool guidePassed) {
        hub = std::make_unique<GamePlayer>();
        hub->setLine([this](const Outgoing& out) {
            if (!connected) return false;
            sent.push_back(out.name);
            if (const auto* guide = out.as<CGSynGuideReq>()) guideSteps.push_back(guide->GuideID);
            return true;
        });
        tell(CGPlayerInfoNotice{
            .PlayerID = 7, .Level = 10, .Gold = 1000, .Token = 50, .IsPassGuide = guidePassed});
    }

    /// As the connection does it. False: nobody had asked.
    template <class M>
    bool tell(M message) {
        if (hub->onAny({M::kId, M::kName, &message})) return true;
        static_cast<CGIMsgDispatch&>(*hub).on(message);
        return false;
    }
    static bool play(const std::string& commands) {
        std::istringstream in(commands);
        return script::play(in);
    }
    /// A dialog by itself, once it has flown in.
    template <class T>
    static T* open(const PanelArgs& args) {
        auto* dialog = make<T>();
        director::scene()->add(dialog);
        dialog->open(args);
        EXPECT_TRUE(play("wait 1100"));
        return dialog;
    }
    template <class T>
    static T* open(int64_t argument = 0) {
        return open<T>({.numbers = {argument}});
    }
    /// Whether the text can be read now.
    static bool reads(const std::string& text) {
        director::step(0.01f);
        return script::tree().find(text) != std::string::npos;
    }

 private:
    static void furnish() {
        MyMaskLayer::setRoot(director::scene());
        auto* box = make<MyMsgBox>();
        auto* notices = make<HeadUpDisplay>();
        director::scene()->add(box, 1);
        director::scene()->add(notices, 2);
        ui::attach(box, notices);
    }
    void note(const std::string& what, int id) { shown.push_back(what + " " + std::to_string(id)); }

    void show(Panel panel, const PanelArgs& args) override {
        shown.push_back("open " + std::to_string(static_cast<int>(panel)) + " " + std::to_string(args[0]));
    }
    void close(Panel) override {}
    Dialog* find(Panel) const override { return nullptr; }
    bool isShown(Panel) const override { return false; }

    int view_ = CUR_PANEL_MAP, usetage_ = CHINA_MAP_USETAGE_NORMAL, train_ = InvalidID;
    void showMap(int usetage, int) override {
        note("map", usetage_ = usetage);
        view_ = usetage == CHINA_MAP_USETAGE_NORMAL ? CUR_PANEL_MAP : CUR_PANEL_MAP_WP;
    }
    void showStation() override { view_ = CUR_PANEL_STATION, note("station", hub->railway.curSrcStation); }
    void showRunning(int train) override { view_ = CUR_PANEL_RUN, note("running", train_ = train); }
    void focusStation(int) override {}
    void focusBoss(int province) override { note("boss", province); }
    int current() const override { return view_; }
    int usetage() const override { return usetage_; }
    int runningTrain() const override { return train_; }
};
