// The whole client from its start layer on, against the real server's parts, with somebody on the line who
// can cut it.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <functional>
#include <list>
#include <sstream>

#include "base/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Script.h"
#include "engine/Texture.h"
#include "host/Host.h"
#include "host/KxGateBean.h"
#include "net/Codec.h"
#include "net/FrameStream.h"
#include "server/GameServer.h"
#include "server/HttpGate.h"
#include "shell/MyMain.h"
#include "shell/Start.h"
#include "staticdata/StaticMgr.h"

/// Hands frames on between a client and a server. `passes` may say no: then both have lost their line.
class Middleman {
 public:
    explicit Middleman(uint16_t server) : server_(server) {}
    uint16_t port() const { return listener_.port(); }
    std::function<bool(int id)> passes = [](int) { return true; };
    std::function<void(int id, std::string& body)> changes = [](int, std::string&) {};

    void step() {
        while (Socket client = listener_.accept()) calls_.emplace_back(std::move(client), server_);
        for (Call& call : calls_) step(call);
        calls_.remove_if([](const Call& call) { return !call.client.open(); });
    }
    /// As if the server had sent it.
    template <class M>
    void push(const M& message) {
        for (Call& call : calls_) writeFrame(call.client.out, message);
    }
    void push(int id, std::string_view body) {
        for (Call& call : calls_) write(call.client.out, id, body);
    }
    void cutAll() { calls_.clear(); }

 private:
    struct Call {
        Call(Socket socket, uint16_t server) : client(std::move(socket)), dialer("127.0.0.1", server) {}
        FrameStream client, server;
        Dialer dialer;
    };
    void step(Call& call) {
        if (!call.server.open()) {
            if (call.dialer.step() != Dialer::Progress::Connected) return;
            const auto greeting = call.client.textThrough('>', 1000);
            if (!greeting) return;
            call.server = FrameStream(call.dialer.take());
            call.server.out.raw(*greeting);
        }
        handOn(call, call.client, call.server);
        handOn(call, call.server, call.client);
    }
    static void write(WireWriter& out, int id, std::string_view body) {
        out.beginFrame(id);
        out.raw(body);
        out.endFrame();
    }
    void handOn(Call& call, FrameStream& from, FrameStream& to) {
        while (const auto frame = from.next()) {
            if (frame->id != SYS_KEEP_ALIVE_REQ && frame->id != SYS_KEEP_ALIVE_RES && !passes(frame->id)) {
                call.client.close();
                return;
            }
            std::string body(frame->body);
            changes(frame->id, body);
            write(to.out, frame->id, body);
        }
        to.flush();
        if (!from.open()) call.client.close();
    }

    Listener listener_;
    uint16_t server_;
    std::list<Call> calls_;
};

/// The server, turned once a frame.
struct ServedWorld : Node {
    Store store{""};
    HttpGate gate;
    LoginServer login{0, store};
    GameServer game{0, store, login};
    Middleman loginLine{login.port()}, gameLine{game.port()};
    bool isAwake = true;  // the gate always is

    explicit ServedWorld(uint16_t gatePort = 0) : gate(gatePort, store) {
        gate.loginPort = loginLine.port();
        gate.pages = ASSETS "/pages";
        login.gamePort = gameLine.port();
        scheduleUpdate();
    }
    void update(float) override {
        gate.step();
        if (!isAwake) return;
        loginLine.step();
        login.step();
        gameLine.step();
        game.step();
    }
};

class PlayedShell : public testing::Test {
 protected:
    static void SetUpTestSuite() {
        // One for all suites: graphics drivers leak when they are unloaded.
        [[maybe_unused]] static const bool open =
            director::openWindow({.title = "test", .width = 142, .height = 80, .offscreen = true});
        files::addSearchPath(ASSETS);
    }
    static void TearDownTestSuite() { files::clearSearchPaths(); }
    void SetUp() override {
        folder = testing::TempDir() + "shell-" + std::to_string(getpid()) + "/";
        std::filesystem::remove_all(folder);
        files::setWritablePath(folder);
        newWorld();
    }
    void TearDown() override {
        http::shutDown();
        director::resetScene();
        host = {};
        gateSays = {};
        std::filesystem::remove_all(folder);
    }

    void newWorld(uint16_t gatePort = 0) {
        world = make<ServedWorld>(gatePort);
        director::scene()->add(world.get());
    }
    /// New players have a role, and nothing opens by itself.
    void makeItEasy() {
        world->login.everyoneHasARole = true;
        world->game.passGuide = 2;
    }
    void start(Settings settings = {}) {
        if (settings.gate.empty()) settings.gate = world->gate.url();
        settings.offscreen = true;
        ASSERT_TRUE(startGame(settings));
        director::isWaiting = {};  // the server turns with the frames
    }
    /// Lines as in src/engine/Script.h.
    static bool play(const std::string& commands) {
        std::istringstream in(commands);
        return script::play(in);
    }
    static bool reads(const std::string& text) { return script::tree().find(text) != std::string::npos; }
    struct Shown {
        std::string text;
        Rect box;
    };
    /// The buttons, texts and pictures on the screen, back to front.
    static std::vector<Shown> shown() {
        std::vector<Shown> all;
        std::istringstream tree(script::tree());
        for (std::string line; std::getline(tree, line);) {
            constexpr std::string_view kText = "\"text\":\"", kBox = "\",\"x\":";
            const size_t text = line.find(kText) + kText.size(), box = line.find(kBox, text);
            Rect at;
            if (box != line.npos && std::sscanf(line.c_str() + box, "\",\"x\":%f,\"y\":%f,\"w\":%f,\"h\":%f",
                                                &at.x, &at.y, &at.w, &at.h) == 4)
                all.push_back({line.substr(text, box - text), at});
        }
        return all;
    }
    static bool until(const std::function<bool()>& there, int64_t ms = 60'000) {
        for (const int64_t end = Clock::steadyMs() + ms; !there(); director::frame())
            if (Clock::steadyMs() > end) return false;
        return true;
    }

    Weak<ServedWorld> world;
    std::string folder;
};
