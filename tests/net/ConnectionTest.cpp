#include <gtest/gtest.h>
#include <netdb.h>
#include <poll.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <ctime>
#include <functional>
#include <random>
#include <thread>

#include "base/Clock.h"
#include "net/ClientSocket.h"
#include "net/ServerConnection.h"
#include "tests/net/Frames.h"

static std::atomic<int> asleep = 0, turned = 0;  // seconds: the machine, and its wall clock by hand

/// The system's, for a machine that can be sent to sleep.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
    if (clock == CLOCK_REALTIME || clock == CLOCK_BOOTTIME) time->tv_sec += asleep;
    if (clock == CLOCK_REALTIME) time->tv_sec += turned;
    return result;
}

namespace {
struct Client : CGMsgDispatchSocket, CGIMsgDispatch {
    using ClientSocket::beginWaiting, ClientSocket::endWaiting;
    std::vector<int> stations;
    int connected = 0;
    std::function<void()> onEvent;

    explicit Client(bool syncTime = false) {
        SetPImd(this);
        SetIsSyncTime(syncTime);
    }
    void OnConnected() override { ++connected; }
    void on(CGEventNotice& event) override {
        stations.push_back(event.StationID);
        if (onEvent) onEvent();
    }
};

std::string event(int station) { return frameOf(CGEventNotice{.StationID = station}); }

/// A server that sends and takes plain bytes.
struct Connection : testing::Test {
    Listener listener;
    Socket peer;
    std::unique_ptr<Client> client;

    void SetUp() override { Clock::setManual(1'700'000'000'000); }
    void TearDown() override { Clock::setReal(); }

    void connect(bool syncTime = false) {
        client = std::make_unique<Client>(syncTime);
        client->Connect("127.0.0.1", listener.port());
        waitFor([&] { return client->Update(), client->state() != ClientSocket::Connecting; });
        waitFor([&] { return static_cast<bool>(peer = listener.accept()); });
    }
    void say(std::string_view bytes) {
        ASSERT_EQ(send(peer.get(), bytes.data(), bytes.size(), MSG_NOSIGNAL),
                  static_cast<ssize_t>(bytes.size()));
    }
    std::string hear() {
        char bytes[1000];
        pollfd wait{peer.get(), POLLIN, 0};
        if (poll(&wait, 1, 20) <= 0) return {};
        const ssize_t count = recv(peer.get(), bytes, sizeof bytes, 0);
        return {bytes, static_cast<size_t>(std::max<ssize_t>(count, 0))};
    }
    static void waitFor(const std::function<bool()>& done) {
        for (int i = 0; i < 2000 && !done(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    std::string greeting() {
        return "vfe_l7_forward\r\nHost: 127.0.0.1:" + std::to_string(listener.port()) +
               "\r\n\r\n<policy-file-succeed/>";
    }
};
}  // namespace

TEST_F(Connection, GreetsAndKeepsAlive) {
    connect();
    EXPECT_EQ(hear(), greeting());
    EXPECT_EQ(client->connected, 1);
    EXPECT_FALSE(client->Connect("127.0.0.1", listener.port()));
    const std::pair<int, std::string> steps[] = {
        {5000, ""}, {1, "00 04 00 0a"}, {5000, ""}, {60'000, "00 04 00 0a"}, {0, ""}};
    for (const auto& [pause, sent] : steps) {
        Clock::advance(pause);
        client->Update();
        EXPECT_EQ(hex(hear()), sent) << pause;
    }
}

TEST_F(Connection, HandsOutTenFramesAnUpdate) {
    connect();
    std::string burst = std::string("\0\4\0\x0b", 4);  // a keep-alive's answer
    for (int i = 1; i < 25; ++i) burst += event(i);
    say(burst);
    peer.close();  // what came before the end still counts
    std::vector<size_t> counts;
    for (int i = 0; i < 3; ++i) {
        client->Update();
        counts.push_back(client->stations.size());
    }
    EXPECT_EQ(counts, (std::vector<size_t>{9, 19, 24}));
    client->Update();
    EXPECT_EQ(client->state(), ClientSocket::Broken);
    client->Close();
    EXPECT_EQ(client->state(), ClientSocket::Broken);
}

TEST_F(Connection, TakesFramesCutAnywhere) {
    connect();
    const std::string frames = event(1) + event(2);
    for (char c : frames) {
        say({&c, 1});
        client->Update();
    }
    EXPECT_EQ(client->stations, (std::vector{1, 2}));
    say(event(3).substr(0, 10));  // the rest never comes
    client->Update();
    EXPECT_EQ(client->state(), ClientSocket::Connected);
    peer.close();
    client->Update();
    EXPECT_EQ(client->state(), ClientSocket::Broken);
}

TEST_F(Connection, EndsAtALengthBelowTheHeader) {
    connect();
    say(event(1) + std::string("\0\3\0\x66", 4) + event(2));
    client->Update();
    EXPECT_EQ(client->stations, std::vector{1});
    EXPECT_EQ(client->state(), ClientSocket::Broken);
    EXPECT_FALSE(client->SendMsg(CGMuseumReq{}));
}

TEST_F(Connection, SurvivesItsHandlers) {
    connect();
    int events = 0;
    client->onEvent = [&] {
        if (++events == 1) throw std::runtime_error("first");
        if (events == 2) throw 2;
        if (events == 4) client.reset();
    };
    say(event(1) + event(2) + event(3) + event(4) + event(5));
    client->Update();
    EXPECT_EQ(events, 4);
    EXPECT_EQ(client, nullptr);
}

TEST_F(Connection, StaysClosed) {
    Client early;
    early.Connect("127.0.0.1", listener.port());
    early.Close();
    early.Update();
    EXPECT_EQ(early.state(), ClientSocket::Closed);

    Client refused;
    refused.Connect("127.0.0.1", 1);
    waitFor([&] { return refused.Update(), refused.state() == ClientSocket::Broken; });
    EXPECT_EQ(refused.state(), ClientSocket::Broken);

    if (!gethostbyname("localhost")) GTEST_SKIP() << "a bare system, without /etc/hosts";
    Client named;  // looked up on a thread
    named.Connect("localhost", listener.port());
    waitFor([&] { return named.Update(), named.state() != ClientSocket::Connecting; });
    EXPECT_EQ(named.state(), ClientSocket::Connected);
    EXPECT_TRUE(named.SendMsg(CGMuseumReq{}));
}

TEST_F(Connection, GivesUpOnAPeerThatTakesNothing) {
    connect();
    const CGSendChatReq chat{.Content = std::string(60'000, 'x')};
    for (int i = 0; i < 200; ++i) ASSERT_TRUE(client->SendMsg(chat));
    client->Update();
    EXPECT_EQ(client->state(), ClientSocket::Connected);
    Clock::advance(10'000);
    client->Update();
    EXPECT_EQ(client->state(), ClientSocket::Broken);
}

TEST_F(Connection, ComparesClocksWithOurServer) {
    connect(true);
    ServerConnection server(std::move(peer));
    std::vector<int> ids;
    for (int i = 0; i < 10; ++i) {
        while (server.step([&](int id, WireReader) {
            ids.push_back(id);
            server.send(CGEventNotice{});
        })) {
        }
        server.flush();
        client->Update();
        if (i == 5) client->SendMsg(CGMuseumReq{});
    }
    EXPECT_EQ(client->connected, 1);
    EXPECT_EQ(client->SvrTm(), 1'700'000'000'000);
    EXPECT_EQ(ids, std::vector{331});
    EXPECT_EQ(client->stations, std::vector{0});
}

TEST_F(Connection, KeepsTheServersTimeAndItsLineThroughASleep) {
    Clock::setReal();
    connect(true);
    ServerConnection server(std::move(peer));
    const auto exchange = [&] {
        while (server.step([](int, WireReader) {})) {
        }
        server.flush();
        client->Update();
    };
    for (int i = 0; i < 5; ++i) exchange();
    ASSERT_EQ(client->connected, 1);
    const CGSendChatReq chat{.Content = std::string(60'000, 'x')};
    for (int i = 0; i < 200; ++i) ASSERT_TRUE(client->SendMsg(chat));
    client->beginWaiting();

    constexpr int kNight = 9 * 3600;
    const int64_t before = Clock::wallMs();
    asleep += kNight;
    EXPECT_NEAR(double(client->SvrTm() - before), kNight * 1000., 5000);
    client->Update();
    EXPECT_FALSE(client->isLost());
    turned = -kNight;
    EXPECT_NEAR(double(client->SvrTm() - before), kNight * 1000., 5000);
    turned = 0;
}

TEST_F(Connection, TellsSilenceFromDeath) {
    connect();
    const auto pass = [&](int seconds) {
        for (; seconds > 0; --seconds) Clock::advance(1000), client->Update();
    };
    client->beginWaiting();
    pass(60);
    EXPECT_FALSE(client->isLost());
    say(event(1));
    client->Update();
    pass(89);
    EXPECT_FALSE(client->isLost());
    say(std::string("\0\4\0\x0b", 4));  // the gateway answers a keep-alive, and the server has hung up
    pass(2);
    EXPECT_TRUE(client->isLost());
    client->endWaiting();
    pass(200);
    EXPECT_FALSE(client->isLost()) << "a line on which nothing happens";
}

TEST_F(Connection, EndsWithAMessageThatDoesNotFit) {
    connect();
    ServerConnection server(std::move(peer));
    server.send(CGChatNotice{.Content = std::string(70'000, 'x')});
    EXPECT_FALSE(server.open());
    client->Update();
    EXPECT_EQ(client->state(), ClientSocket::Broken);
}

TEST_F(Connection, AnswersNoFasterThanTheClientReads) {
    connect();
    ServerConnection server(std::move(peer));
    constexpr int kAsked = 2000;
    for (int i = 0; i < kAsked; ++i) client->SendMsg(CGPlayerHeadInfoListReq{});
    int answered = 0;
    const auto answer = [&](int, WireReader) {
        server.send(CGChatNotice{.Content = std::string(50'000, ' ')});
        ++answered;
    };
    const auto serve = [&] {
        while (server.step(answer)) {
        }
        server.flush();
    };
    for (int i = 0; i < 100; ++i) serve();
    EXPECT_LT(answered, kAsked / 4);  // the rest waits in the system
    waitFor([&] { return serve(), client->Update(), answered == kAsked; });
    EXPECT_EQ(answered, kAsked);
}

TEST(ServerClock, TrustsTheQuickestExchange) {
    using enum ServerClock::Next;
    constexpr int64_t kStart = 1'000'000, kServer = 5'000'000;
    struct {
        std::vector<int> delays;
        int64_t ahead;  // of the local clock, at the end
    } const cases[] = {
        {{120, 80, 90}, kServer - kStart + 40 - 200},  // answered at 200 after the start
        {{5000, 5000, 5000, 4999}, kServer - kStart + 2499 - 19'999},
        {std::vector<int>(11, 6000), kServer - kStart + 3000 - 6000},
    };
    for (const auto& [delays, ahead] : cases) {
        Clock::setManual(kStart);
        ServerClock clock;
        EXPECT_EQ(clock.answer(1), Ignore);
        EXPECT_EQ(clock.now(), kStart);
        for (size_t i = 0; i < delays.size(); ++i) {
            clock.ask();
            Clock::advance(delays[i]);
            EXPECT_EQ(clock.answer(kServer), i + 1 < delays.size() ? AskAgain : Done);
        }
        EXPECT_EQ(clock.answer(1), Ignore);  // a stray answer logs nobody in twice
        EXPECT_EQ(clock.now(), Clock::wallMs() + ahead);
    }
    Clock::setManual(kStart);
    ServerClock clock;
    for (double wrong : {std::numeric_limits<double>::quiet_NaN(), 1e300, -1e300}) {
        clock.ask();
        EXPECT_EQ(clock.answer(wrong), AskAgain);
    }
    EXPECT_EQ(clock.now(), kStart);
    Clock::setReal();
}

// Random pieces of good and broken streams: no frame is lost or made up before the first broken length.
TEST_F(Connection, SurvivesAnyStream) {
    std::mt19937 random(2);
    testing::internal::CaptureStderr();
    for (const FuzzTime time; time;) {
        connect();
        std::string stream;
        size_t good = 0;
        while (random() % 30) {
            const int id = static_cast<int>(random() % 720);
            if (id < 360) stream += event(1), ++good;
            else (stream += std::string{0, 5, static_cast<char>(id >> 8), static_cast<char>(id)}) += 'x';
        }
        stream += std::string{0, static_cast<char>(random() % 4), 1, 1} + event(1);
        for (size_t at = 0; at < stream.size();) {
            const size_t piece = std::min<size_t>(1 + random() % 100, stream.size() - at);
            if (send(peer.get(), stream.data() + at, piece, MSG_NOSIGNAL) < 0) break;
            at += piece;
            client->Update();
        }
        waitFor([&] { return client->Update(), client->state() == ClientSocket::Broken; });
        ASSERT_EQ(client->stations.size(), good);
    }
    testing::internal::GetCapturedStderr();
}
