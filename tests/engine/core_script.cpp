#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <sstream>
#include <thread>

#include "Stage.h"
#include "base/Clock.h"
#include "engine/Script.h"
#include "engine/TextField.h"

using namespace std::chrono_literals;

struct Scripts : Stage {
    int taps = 0;
    void SetUp() override {
        director::setFrameInterval(0.001);
        ASSERT_TRUE(director::openWindow({.title = "test", .width = 960, .height = 640, .offscreen = true}));
        director::setDesignSize({SCR_W, SCR_H});
    }
    void TearDown() override {
        director::resetScene();
        director::closeWindow();
        director::setFrameInterval(1.0 / 33);
        Clock::setReal();
    }
    MenuItem* button(const std::string& text, Vec2 at) {
        auto* item = buttonAt(at, [this](MenuItem*) { ++taps; });
        auto* caption = make<Label>(text);
        caption->setPosition(50, 25);
        item->add(caption);
        return item;
    }
    static bool play(const std::string& commands) {
        std::istringstream in(commands);
        return script::play(in);
    }
};

TEST_F(Scripts, WhatTookLongToDrawTakesNoTapThatWasMeantForThePictureBefore) {
    director::scene()->add(make<Menu>(std::vector{button("Buy", {200, 200})}));
    ASSERT_TRUE(play("tap 200,200"));
    director::post([] {
        director::viewChanged();
        Clock::advance(600);
    });
    ASSERT_TRUE(play("wait 300\ntap 200,200"));
    EXPECT_EQ(taps, 1);
    ASSERT_TRUE(play("wait 400\ntap 200,200"));
    EXPECT_EQ(taps, 2);
}

TEST_F(Scripts, TapWhatAPlayerCouldTap) {
    auto* menu = make<Menu>(std::vector{button("Buy", {200, 200}), button("Sell now", {400, 200})});
    director::scene()->add(menu);
    EXPECT_TRUE(play("# buying\ntap Buy\n\ntap \"Sell\"\ntap 200,200\nquit\ntap Nothing\n"));
    EXPECT_EQ(taps, 3);

    // Half covered: still to be had. Wholly covered, disabled, hidden or absent: not.
    struct Cover : Node {
        Cover() { setTouchMode(TouchMode::OneOnly); }
        bool touchBegan(const Touch& touch) override { return box().contains(touch.location); }
    };
    auto* cover = make<Cover>();
    cover->setSize({60, 100});
    cover->setPosition(195, 150);
    director::scene()->add(cover);
    EXPECT_TRUE(play("tap Buy"));
    cover->setPosition(150, 150);
    cover->setSize({100, 100});
    testing::internal::CaptureStderr();
    EXPECT_FALSE(play("tap Buy"));
    EXPECT_FALSE(play("wait 1\ntap Bread"));
    menu->setEnabled(false);
    EXPECT_FALSE(play("tap Sell now"));
    EXPECT_FALSE(play("until Done 20"));
    EXPECT_FALSE(play("type x"));
    EXPECT_FALSE(play("jump"));
    EXPECT_EQ(taps, 4);
    const std::string lines = testing::internal::GetCapturedStderr();
    EXPECT_NE(
        lines.find(
            "Script line 2, tap Bread: \"Bread\" is not on the screen; there is \"Buy\", \"Sell now\"\n"),
        lines.npos)
        << lines;
    EXPECT_NE(lines.find("it is disabled"), lines.npos) << lines;
}

TEST_F(Scripts, WaitDragTypeAndLook) {
    struct Strip : Node {
        Vec2 last;
        Strip() { setTouchMode(TouchMode::One); }
        bool touchBegan(const Touch&) override { return true; }
        void touchEnded(const Touch& touch) override { last = touch.location; }
    };
    auto* strip = make<Strip>();
    auto* field = make<TextField>("name", TextStyle{});
    field->setPosition(300, 300);
    director::scene()->add(strip);
    director::scene()->add(field);
    field->attach();
    strip->run(sequence({delay(5), call([=] { field->setText("late"); })}));
    const std::string mine = testing::TempDir() + "script" + std::to_string(getpid()) + "-",
                      shot = mine + "shot.png", tree = mine + "tree.txt";
    const int64_t before = Clock::steadyMs();
    EXPECT_TRUE(play("type 上海\\n\nuntil 上海\nuntil late 6000\ndrag 10,20 110,20 100\nshot " + shot +
                     "\ntree " + tree));
    EXPECT_NEAR(double(Clock::steadyMs() - before), 5100, 100);
    EXPECT_EQ(strip->last, (Vec2{110, 20}));
    EXPECT_FALSE(field->isAttached());
    EXPECT_GT(std::filesystem::file_size(shot), 100u);
    for (const std::string& file : {shot, tree}) std::filesystem::remove(file);
    EXPECT_NE(script::tree().find(R"({"kind":"field","text":"late",)"), std::string::npos);
}

/// While this program is slow, the server it plays against goes on in its own time.
TEST_F(Scripts, HaveThePatienceThatAnAnswerFromOutsideNeeds) {
    struct Server : Node {
        std::chrono::steady_clock::time_point answers;
        std::function<void()> answer;
        void update(float) override {
            if (answers == decltype(answers)()) {
                std::this_thread::sleep_for(300ms);  // a slow frame
                answers = std::chrono::steady_clock::now() + 100ms;
            } else if (std::chrono::steady_clock::now() > answers) {
                answer();
            }
        }
    };
    auto* menu = make<Menu>(std::vector{button("Buy", {200, 200})});
    menu->setTouchMode(TouchMode::None);
    auto* server = make<Server>();
    server->answer = [=] { menu->setTouchMode(TouchMode::OneOnly); };
    server->scheduleUpdate();
    director::scene()->add(menu);
    director::scene()->add(server);
    director::isWaiting = [] { return true; };
    EXPECT_TRUE(play("tap Buy"));
    EXPECT_EQ(taps, 1);
    server->answers = {};
    server->answer = [this, menu] { menu->add(button("Sell", {400, 200})); };
    EXPECT_TRUE(play("until Sell 200"));
    director::isWaiting = nullptr;
}
