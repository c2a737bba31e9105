#include <arpa/inet.h>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "Stage.h"
#include "base/Clock.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/TextField.h"

using System = Stage;

/// In place of the system's, for libcurl too: a name server that doesn't answer. No test needs another one.
static std::atomic<int> lookups = 0;
extern "C" int getaddrinfo(const char*, const char*, const addrinfo*, addrinfo**) {
    ++lookups;
    std::this_thread::sleep_for(std::chrono::seconds(30));
    return EAI_AGAIN;
}

TEST_F(System, APauseIsPartOfTheNextStep) {
    struct Timed : Node {
        float last = 0;
        void update(float seconds) override { last = seconds; }
    };
    auto* node = make<Timed>();
    node->scheduleUpdate();
    director::scene()->add(node);
    Clock::setManual(0);
    director::frame();  // has what passed before the test
    node->last = 0;
    director::pause();
    Clock::advance(5000);
    director::frame();
    EXPECT_EQ(node->last, 0);
    director::resume();
    director::frame();
    Clock::setReal();
    EXPECT_NEAR(node->last, 5, 0.1);
}

TEST_F(System, TasksRunInOrderOnTheMainThread) {
    std::vector<int> order;
    const auto main = std::this_thread::get_id();
    const auto note = [&](int n) {
        order.push_back(n);
        EXPECT_EQ(std::this_thread::get_id(), main);
    };
    std::thread([&] {
        director::post([&] {
            note(1);
            director::post([&] { note(3); });
        });
        director::post([] { throw std::runtime_error("one that fails, for a test"); });
        director::post([&] { note(2); });
    }).join();
    EXPECT_TRUE(order.empty());
    director::step(0);
    director::step(0);
    EXPECT_EQ(order, (std::vector{1, 2, 3}));
}

TEST_F(System, ASilentServerTimesOut) {
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    bind(server, reinterpret_cast<sockaddr*>(&address), length);
    listen(server, 1);
    getsockname(server, reinterpret_cast<sockaddr*>(&address), &length);

    bool answered = false, dead = false;
    auto* owner = new Probe;
    owner->whenDying = [&] { dead = true; };
    const auto done = [&, held = Ref<Node>(owner)](const HttpAnswer& answer) {
        answered = true;
        EXPECT_FALSE(dead);
        EXPECT_FALSE(answer.ok());
        EXPECT_EQ(answer.tag, "list");
    };
    http::get("http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/", "list", std::move(done),
              1);
    owner->release();
    for (int i = 0; i < 500 && !answered; ++i) {
        director::step(0);
        usleep(10000);
    }
    close(server);
    EXPECT_TRUE(answered);
}

TEST_F(System, ANameServerThatDoesNotAnswerHoldsNothing) {
    setenv("no_proxy", "*", 1);  // a proxy would look the name up itself
    const auto begin = std::chrono::steady_clock::now();
    std::string error;
    http::get("http://somewhere.example/", "", [&](const HttpAnswer& answer) { error = answer.error; }, 1);
    while (http::isBusy()) director::step(0), usleep(10000);
    EXPECT_NE(error, "");
    http::get("http://somewhere.example/", "", [](const HttpAnswer&) { FAIL(); });
    while (lookups < 2) usleep(10000);
    http::shutDown();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(20));
}

TEST_F(System, FieldsAskBeforeTheyChange) {
    auto* field = make<TextField>("name", TextStyle{});
    director::scene()->add(field);
    field->onInsert = [](const std::string& text) {
        return text.find_first_not_of("0123456789\n") == text.npos;
    };
    director::typeText("5");
    EXPECT_EQ(field->text(), "");
    field->attach();
    director::typeText("1a");
    EXPECT_EQ(field->text(), "");
    director::typeText("12");
    director::pressBackspace();
    EXPECT_EQ(field->text(), "1");
    field->setText("上海x");
    EXPECT_EQ(field->length(), 3);
    director::typeText("7\n");
    EXPECT_EQ(field->text(), "上海x7");
    EXPECT_FALSE(field->isAttached());
    auto* other = make<TextField>("", TextStyle{});
    director::scene()->add(other);
    field->attach();
    other->attach();
    EXPECT_EQ(TextField::attached(), other);
    other->removeFromParent();
    EXPECT_EQ(TextField::attached(), nullptr);
}

TEST_F(System, WhatIsBeingComposedIsSeenButIsNoText) {
    auto* field = make<TextField>("name", TextStyle{});
    director::scene()->add(field);
    field->onInsert = [](const std::string& text) { return text != "逆号"; };
    field->attach();
    director::typeText("小");
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"小你好", [] { director::typeText("你好"); }},
        {"小", [] { director::typeText("逆号"); }},
        {"小", [] { director::composeText(""); }},
        {"小", [=] { field->detach(); }},
    };
    for (const auto& [text, end] : ends) {
        field->setText("小");
        director::composeText("nihao");
        EXPECT_EQ(field->describe().text, std::string("小nihao"));
        EXPECT_EQ(field->text(), "小");
        end();
        EXPECT_EQ(field->describe().text, std::string(text));
    }
}

/// In place of SDL's.
static bool onPhone = false;
extern "C" const char* SDL_GetPlatform() { return onPhone ? "Android" : "Linux"; }

TEST_F(System, APhonesInputMethodTakesBackWhatItWroteAndNoMore) {
    onPhone = true;
    auto* field = make<TextField>("name", TextStyle{});
    director::scene()->add(field);
    field->onInsert = [=](const std::string& text) { return text != "'" && field->length() < 12; };
    const auto spell = [](const std::string& letters) {
        for (const char letter : letters) director::typeText({letter});
    };
    const auto replace = [](int characters, const std::string& text) {
        while (characters-- > 0) director::pressBackspace();
        director::typeText(text);
    };
    field->setText("欧阳");
    field->attach();
    spell("xiao'ming");
    replace(9, "晓明");
    EXPECT_EQ(field->text(), "欧阳晓明");
    spell("aikebaierjiang");
    replace(14, "艾克baierjiang");  // half of the word is chosen
    replace(10, "拜尔江😀");
    replace(1, "");
    EXPECT_EQ(field->text(), "欧阳晓明艾克拜尔江");

    spell("ni");
    field->setText("7");  // by the game, meanwhile
    replace(2, "你");
    EXPECT_EQ(field->text(), "7你");

    auto* other = make<TextField>("", TextStyle{});
    director::scene()->add(other);
    other->setText("12");
    spell("''");
    other->attach();
    replace(1, "3\n4");
    EXPECT_EQ(other->text(), "13");
    EXPECT_FALSE(other->isAttached());
    onPhone = false;
}

TEST_F(System, AHintIsReadFromItsBeginningToItsEnd) {
    const std::string hint(40, 'm');
    for (const Align align : {Align::Left, Align::Centre, Align::Right}) {
        const TextStyle style{.size = 20, .box = {200, 24}, .align = align};
        auto* field = make<TextField>(hint, style);
        const Node* label = field->children().front()->children().front();
        const float width = measureText(hint, {.size = 20}).w, scale = label->scale();
        const float middle = label->box().centre().x;
        const float left = align == Align::Left    ? label->box().x
                           : align == Align::Right ? label->box().right() - width * scale
                                                   : middle - width * scale / 2;
        EXPECT_GT(width, 200);
        EXPECT_GE(left, -0.5f);
        EXPECT_LE(left + width * scale, 200.5f);
        field->setText(hint);
        EXPECT_EQ(label->scale(), 1);
    }
}

TEST_F(System, FilesAndPropertyLists) {
    const std::string folder = testing::TempDir() + "engine" + std::to_string(getpid()) + "/";
    std::filesystem::remove_all(folder);
    files::setWritablePath(folder);
    EXPECT_EQ(store::integer("round"), 0);
    store::setInteger("round", -7);
    EXPECT_EQ(store::integer("round"), -7);

    EXPECT_EQ(PValue::read("missing.plist").size(), 0u);
    EXPECT_EQ(PValue::parse("<plist><dict><key>a</key>").size(), 0u);
    PValue list = PValue::dict();
    list.entries["names"] = PValue::array();
    for (const char* name : {"z", "a & <b>", " ", ""}) list.entries["names"].items.push_back(PValue(name));
    ASSERT_TRUE(list.write(folder + "deep/list.plist"));
    files::addSearchPath(folder);
    const PValue back = PValue::read("deep/list.plist");
    ASSERT_EQ(back["names"].size(), 4u);
    EXPECT_EQ(back["names"][0].text, "z");
    EXPECT_EQ(back["names"][1].text, "a & <b>");
    EXPECT_EQ(back["names"][2].text, " ");
    EXPECT_FALSE(back["other"][3]["deeper"]);
    EXPECT_FALSE(PValue::dict().write("/proc/no/such/place"));
    files::clearSearchPaths();
    EXPECT_FALSE(files::exists("deep/list.plist"));
    std::filesystem::remove_all(folder);

    const std::pair<const char*, Vec2> points[] = {
        {"{ 1.5,-2}", {1.5f, -2}}, {"{+3, 4 }", {3, 4}}, {"{1,2", {}}, {"1,2", {}}, {"{1;2}", {}}, {"", {}}};
    for (const auto& [text, point] : points) EXPECT_EQ(PValue(text).point(), point) << text;
}
