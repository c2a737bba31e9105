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
#include "player/GameDialog.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "tests/player/Edit.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

/// The values that a dialog is opened with.
struct NoValues {};
template <class Dialog>
struct GivenTo {
    using Type = NoValues;
};
template <class Dialog>
    requires requires { typename Dialog::Given; }
struct GivenTo<Dialog> {
    using Type = typename Dialog::Given;
};
template <class Dialog>
using Given = typename GivenTo<Dialog>::Type;

class HubStage : public testing::Test, Panels, Views {
 protected:
    static constexpr int64_t kNoon = 1'800'000'000'000 / 86'400'000 * 86'400'000 + 4 * 3'600'000;  // in UTC+8

    std::unique_ptr<GamePlayer> hub;
    std::vector<std::string> sent;   // names of requests
    std::vector<std::string> shown;  // "station", "map 1", "open MuseumPanel", ...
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
    void introduce(int player, const std::string& name) {
        edit(hub->heads).OptPhile(player);
        edit(hub->heads).PushPhile({.PlayerID = player, .NickName = name});
    }
    static bool play(const std::string& commands) {
        std::istringstream in(commands);
        return script::play(in);
    }
    /// A dialog by itself, once it has flown in.
    template <class T>
    static T* open(const Given<T>& values = Given<T>{}) {
        T* dialog = begin<T>(values);
        EXPECT_TRUE(play("wait 1100"));
        return dialog;
    }
    /// The same in its first frame.
    template <class T>
    static T* begin(const Given<T>& values = Given<T>{}) {
        auto* dialog = make<T>();
        reopen(dialog, values);
        return dialog;
    }
    template <class T>
    static void reopen(T* dialog, const Given<T>& values = Given<T>{}) {
        dialog->give(values);
        if (!dialog->parent()) director::scene()->add(dialog);
        static_cast<GameDialog*>(dialog)->open();
    }
    /// What the hub or a view has last opened this dialog with.
    template <class Values>
    const Values& openedWith() const {
        return std::any_cast<const Values&>(values_);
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

    void show(Panel panel, const std::any& values) override {
        shown.push_back("open " + std::string(panel));
        values_ = values;
    }
    void close(Panel) override {}
    Dialog* find(Panel) const override { return nullptr; }
    bool isShown(Panel) const override { return false; }

    std::any values_;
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
