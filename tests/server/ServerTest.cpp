#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "base/Clock.h"
#include "net/ClientSocket.h"
#include "net/Messages.h"
#include "server/GameServer.h"
#include "server/LocalServer.h"
#include "staticdata/StaticMgr.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
const std::string kWorld = testing::TempDir() + "railway-world-" + std::to_string(getpid()) + "/world.db";

/// The server as a program of its own. It goes as a process goes that is killed.
class Program {
 public:
    explicit Program(const std::string& world, const char* beginAs = "", const char* assets = ASSETS) {
        const char* arguments[] = {SERVER_PROGRAM, "--assets",   assets,        "--world",     world.c_str(),
                                   "--skip-guide", "--begin-as", beginAs,       "--gate-port", "0",
                                   "--login-port", "0",          "--game-port", "0",           nullptr};
        int ends[2];
        if (pipe(ends) != 0) return;
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        posix_spawn_file_actions_addclose(&actions, ends[0]);
        posix_spawn(&process_, SERVER_PROGRAM, &actions, nullptr, const_cast<char**>(arguments), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(ends[1]);
        const rlimit files{kFiles, kFiles};
        prlimit(process_, RLIMIT_NOFILE, &files, nullptr);
        for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) url_ += letter;
        close(ends[0]);
    }
    ~Program() {
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }
    std::string gateUrl() const { return url_; }
    void step() {}

    static constexpr int kFiles = 128;  // that it may open

 private:
    pid_t process_ = 0;
    std::string url_;
};

template <class Server, class F>
bool until(Server& server, F&& done) {
    for (int i = 0; i < 10'000; ++i) {
        server.step();
        if (done()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

template <class Server>
std::string httpGet(Server& server, const std::string& target) {
    const std::string url = server.gateUrl();
    Dialer dialer("127.0.0.1", static_cast<uint16_t>(std::stoi(url.substr(url.rfind(':') + 1))));
    until(server, [&] { return dialer.step() == Dialer::Progress::Connected; });
    FrameStream stream(dialer.take());
    stream.out.raw("GET " + target + " HTTP/1.1\r\nHost: x\r\n\r\n");
    stream.flush();
    std::string answer;
    until(server, [&] {
        while (auto line = stream.textThrough('\n', 1000)) answer += *line;
        return !stream.open();
    });
    return answer;
}

/// What a client does from the gate to the map, with the names of the messages that come.
struct Game : CGMsgDispatchSocket, CGIMsgDispatch, CLIMsgDispatch {
    struct Login : CLMsgDispatchSocket {
        std::string user;
        void OnConnected() override {
            SendMsg(CLVersionBuildReq{.Ver = 10427, .Build = 258, .UrlTag = "local"});
            SendMsg(CLUserLoginReq{.ThirdUserID = user, .ThirdKey = "t1", .ThirdExt = "local"});
        }
    } login;
    CLResourceVerRes update;
    CLUserLoginRes ticket;
    CGPlayerInfoNotice info;
    CGItemListRes trains;
    CGChatNotice chat;
    CGPlayerHeadInfoListRes heads;
    std::vector<std::string> heard;
    std::string nickname;
    using CGIMsgDispatch::on;
    using CLIMsgDispatch::on;

    explicit Game(std::string user = "u1") : nickname("Mr " + user) {
        login.user = std::move(user);
        login.SetPImd(this);
        login.SetIsSyncTime(false);
        SetPImd(this);
    }
    void on(CLResourceVerRes& message) override { update = message; }
    void on(CLUserLoginRes& message) override { ticket = message; }
    void on(CGPlayerInfoNotice& message) override { info = message; }
    void on(CGChatNotice& message) override { chat = message; }
    void on(CGPlayerHeadInfoListRes& message) override { heads = message; }
    void on(CGItemListRes& message) override {
        if (message.PacketType == 1) trains = message;
    }
    void on(CGLoginToGameRes& message) override {
        if (message.ErrorCode == 0) SendMsg(CGItemListReq{.Pages = 3});
    }
    using CGIMsgDispatch::onAny;
    bool onAny(const AnyMessage& any) override {
        heard.push_back(any.name);
        return false;
    }
    void OnConnected() override {
        SendMsg(CGLoginToGameReq{.PlayerID = ticket.PlayerID,
                                 .UserStatus = ticket.UserStatus,
                                 .Token = ticket.Token,
                                 .Md5chk = ticket.Md5chk,
                                 .ProvinceID = ticket.UserStatus ? 0 : 1,
                                 .ThirdNickName = nickname});
    }

    template <class Server>
    void logIn(Server& server) {
        const std::string gate = httpGet(server, "/gate.jsp?tm=1");
        login.Connect("127.0.0.1", static_cast<uint16_t>(std::stoi(gate.substr(gate.find("\"port\":") + 7))));
        ASSERT_TRUE(until(server, [&] { return login.Update(), !ticket.Token.empty() || ticket.ErrorCode; }));
        heard.clear();
    }
    /// Through the last message that is expected.
    template <class Server>
    void play(Server& server, const std::string& last) {
        if (state() == New) Connect(ticket.Ip, static_cast<uint16_t>(ticket.Port));
        ASSERT_TRUE(until(server, [&] { return Update(), !heard.empty() && heard.back() == last; }))
            << heard.size();
    }
};

uint16_t portOf(const std::string& url) {
    return static_cast<uint16_t>(std::stoi(url.substr(url.rfind(':') + 1)));
}

FrameStream dial(uint16_t port) {
    Dialer dialer("127.0.0.1", port);
    while (dialer.step() == Dialer::Progress::Trying) std::this_thread::yield();
    return FrameStream(dialer.take());
}

/// Says the same again and again, as fast as it is taken.
class Flood {
 public:
    Flood(uint16_t port, const std::string& first, const std::string& always)
        : thread_([=](const std::stop_token& enough) {
              FrameStream line = dial(port);
              line.out.raw(first);
              while (!enough.stop_requested()) {
                  if (line.out.bytes().empty()) line.out.raw(always);
                  line.flush();
                  while (line.next()) {
                  }
              }
          }) {}

 private:
    std::jthread thread_;
};

template <class M>
std::string frameOf(const M& message) {
    WireWriter out;
    writeFrame(out, message);
    return std::string(out.bytes());
}

/// A request with all fields zero.
struct Zeros {
    const MessageInfo* message;
};
}  // namespace
template <>
bool writeFrame(WireWriter& out, const Zeros& request) {
    out.beginFrame(request.message->id);
    out.raw(std::string(request.message->size, '\0'));
    return out.endFrame();
}
namespace {

struct Server : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    void TearDown() override { std::filesystem::remove_all(std::filesystem::path(kWorld).parent_path()); }
};
}  // namespace

TEST_F(Server, LeadsAPlayerToTheMap) {
    LocalServer server({.passGuide = 1});
    Game game;
    game.logIn(server);
    EXPECT_EQ(game.update.Bytes, 0);
    EXPECT_EQ(game.ticket.UserStatus, 1);
    game.play(server, "CGGuideNotice");
    // What builds on another comes after it, whatever else is told between them.
    auto next = game.heard.begin();
    for (const char* message :
         {"CGLoginToGameRes", "CGPlayerInfoNotice", "CGProvinceOpenListNotice", "CGStationListNotice",
          "CGItemListRes", "CGItemListRes", "CGItemListRes", "CGCapWpNotice", "CGMissionListNotice",
          "CGTrainDataFirstSendFinishNotice", "CGGuideNotice"}) {
        next = std::find(next, game.heard.end(), message);
        ASSERT_NE(next, game.heard.end()) << message;
        ++next;
    }
    EXPECT_EQ(game.heard[1], "CGPlayerInfoNotice");  // nothing before it is heard
    EXPECT_EQ(game.info.PlayerID, 1001);
    EXPECT_EQ(game.trains.ItmeListTrain.size(), 4u);
}

TEST_F(Server, PretendsNoSuccess) {
    LocalServer server({.passGuide = 1});
    Game game;
    game.logIn(server);
    game.play(server, "CGGuideNotice");
    MessageInfo cutShort = *messageInfo(Protocol::Game, CGStationUpgradeReq::kId);
    cutShort.size = 1;
    game.SendMsg(Zeros{&cutShort});
    game.SendMsg(CGPaintTrainReq{});
    game.SendMsg(CGNaCargoInfoReq{});
    game.play(server, "CGNaCargoInfoRes");
    EXPECT_THAT(game.heard,
                testing::Each(testing::Not(testing::AnyOf("CGStationUpgradeRes", "CGPaintTrainRes"))));
}

TEST_F(Server, AnswersEveryRequest) {
    LocalServer server({.passGuide = 1});
    Game game;
    game.logIn(server);
    game.play(server, "CGGuideNotice");
    const Rules rules;
    for (int id = 101; const MessageInfo* request = messageInfo(Protocol::Game, id); ++id) {
        if (!request->sentByClient || id == CGLoginToGameReq::kId) continue;
        EXPECT_TRUE(rules.hasRule(id)) << request->name;
        if (!rules.hasRule(id) || !request->reply || id == CGDropAccountWaitReq::kId) continue;
        game.heard.clear();
        game.SendMsg(Zeros{request});
        const char* reply = messageInfo(Protocol::Game, request->reply)->name;
        EXPECT_TRUE(until(server, [&] { return game.Update(), std::ranges::count(game.heard, reply) > 0; }))
            << request->name;
    }
}

TEST_F(Server, GivesTheRealTrainsWhenTheFirstGuideEnds) {
    LocalServer server({.world = kWorld});
    {
        Game game;
        game.logIn(server);
        EXPECT_EQ(game.ticket.UserStatus, 0);
        game.play(server, "CGGuideNotice");
        EXPECT_EQ(game.info.IsPassGuide, 0);
        EXPECT_TRUE(game.trains.ItmeListTrain.empty());
        int last = 1;
        while (const int next = StaticMgr::GetGuide(last)->next) last = next;
        game.SendMsg(CGSynGuideReq{.GuideID = last});
        game.play(server, "CGTrainDataFirstSendFinishNotice");
        EXPECT_EQ(game.trains.ItmeListTrain.size(), 4u);
    }
    Game again;
    again.logIn(server);
    EXPECT_EQ(again.ticket.UserStatus, 1);
    again.play(server, "CGGuideNotice");
    EXPECT_EQ(again.info.IsPassGuide, 1);
}

TEST_F(Server, TakesATicketOnlyFromWhomItGaveItTo) {
    LocalServer server({});
    Game honest, other("u2"), thief("u3");
    honest.logIn(server);
    other.logIn(server);
    EXPECT_EQ(other.ticket.PlayerID, 1002);
    thief.ticket = other.ticket;
    thief.ticket.PlayerID = honest.ticket.PlayerID;
    thief.play(server, "CGLoginToGameRes");
    thief.SendMsg(CGMuseumReq{});
    honest.play(server, "CGGuideNotice");
    EXPECT_THAT(thief.heard, ElementsAre("CGLoginToGameRes"));
    Game twice;
    twice.ticket = honest.ticket;
    twice.play(server, "CGLoginToGameRes");
    EXPECT_EQ(twice.info.PlayerID, 0);
}

/// Also for a ticket that a second device has got before.
TEST_F(Server, WhoseAccountHasEndedBeginsAnew) {
    LocalServer server({.world = kWorld, .passGuide = 1});
    Game game, late;
    game.logIn(server);
    game.play(server, "CGGuideNotice");
    late.logIn(server);
    game.SendMsg(CGSetSecurePassReq{.NewPass = 1234});
    game.SendMsg(CGDropAccountWaitReq{.KeyCode = 1234});
    game.play(server, "CGDropAccountWaitRes");
    game.SendMsg(CGMuseumReq{});
    ASSERT_TRUE(until(server, [&] { return game.Update(), game.state() == ClientSocket::Broken; }));
    EXPECT_EQ(game.heard.back(), "CGDropAccountWaitRes");
    late.play(server, "CGLoginToGameRes");
    EXPECT_EQ(late.info.PlayerID, 0);

    Game again;
    again.logIn(server);
    again.play(server, "CGGuideNotice");
    EXPECT_EQ(again.info.PlayerID, game.info.PlayerID + 1);
}

TEST_F(Server, TwoClientsOfOneProgramMeet) {
    Program server(kWorld);
    Game before("anna"), anna("anna"), bert("bert");
    before.logIn(server);
    before.play(server, "CGGuideNotice");
    before.Close();
    anna.nickname = "";  // so she keeps the one that she had
    for (Game* game : {&anna, &bert}) {
        game->logIn(server);
        game->play(server, "CGGuideNotice");
    }
    anna.SendMsg(CGSendChatReq{.Content = "hello"});
    anna.play(server, "CGSendChatRes");
    ASSERT_TRUE(until(server, [&] { return bert.Update(), bert.chat.Content == "hello"; }));
    bert.SendMsg(CGPlayerHeadInfoListReq{.PlayerIdList = {{bert.chat.Sender}, {4242}, {kFirstResident}}});
    bert.play(server, "CGPlayerHeadInfoListRes");
    ASSERT_EQ(bert.heads.PlayerHeadInfoList.size(), 2u);
    EXPECT_EQ(bert.heads.PlayerHeadInfoList[0].NickName, "Mr anna");

    // The newer login of a user plays, and the end of the older line doesn't end it.
    Game again("bert");
    again.logIn(server);
    again.play(server, "CGGuideNotice");
    ASSERT_TRUE(until(server, [&] { return bert.Update(), bert.state() == ClientSocket::Broken; }));
    anna.SendMsg(CGSendChatReq{.Content = "welcome back"});
    EXPECT_TRUE(
        until(server, [&] { return anna.Update(), again.Update(), again.chat.Content == "welcome back"; }));
    // Nor do the two throw each other out for ever: the older one is told not to come back by itself.
    EXPECT_EQ(bert.heard.back(), "CGLoginToGameRes");
    // Who has lost his line comes back at once, though the server hasn't heard of the loss.
    Game back("bert");
    back.logIn(server);
    back.play(server, "CGGuideNotice");
    EXPECT_EQ(back.info.PlayerID, bert.info.PlayerID);
}

TEST_F(Server, AnswersOverHttp) {
    const auto folder = std::filesystem::path(kWorld).parent_path() / "update";
    std::filesystem::create_directories(folder / "ui");
    std::ofstream(folder / "ui/pos.plist") << "new positions\n";
    std::ofstream(folder / "ui/pos.1.png") << "a page\n";
    std::ofstream(folder / "ui/alone.png") << "an older list would cut it up";
    LocalServer server({.askRealName = true, .updateFolder = folder, .updateVersion = 10428});
    EXPECT_THAT(httpGet(server, "/res/ui/pos.plist"), HasSubstr("\r\n\r\nnew positions\n"));
    for (const char* wrong : {"/res/../world.db", "/res/", "/res/nothing", "/", ""}) {
        EXPECT_THAT(httpGet(server, wrong), HasSubstr("HTTP/1.1 404")) << wrong;
    }
    Clock::setManual(1'700'000'000'000);  // 2023-11-15 in the game's zone
    const auto ask = [&](const std::string& query) {
        return httpGet(server, "/shiming.jsp?thirdid=u1&" + query);
    };
    EXPECT_THAT(ask("check=1"), HasSubstr("{}"));
    EXPECT_THAT(ask("type=0&idNum=110101200511161234&pf=x"), HasSubstr("-101"));  // 18 tomorrow
    EXPECT_THAT(ask("type=0&idNum=110101200599991234"), HasSubstr("\"errcode\":1"));
    EXPECT_THAT(ask("type=0&idNum=110101200511151234"), HasSubstr("\"status\":0"));
    EXPECT_THAT(ask("check=1"), HasSubstr("\"status\":0"));
    Clock::setReal();

    Game game;
    game.logIn(server);
    EXPECT_EQ(game.update.Bytes, 21);
    std::set<std::string> files;
    for (const auto& file : game.update.FileList) files.insert(file.FilePath);
    EXPECT_THAT(files, ElementsAre("/ui/pos.1.png", "/ui/pos.plist"));
    EXPECT_EQ(game.update.BaseUrl, server.gateUrl() + "/res");
}

/// Clocks are put right some time after the computer has started, and may be put wrong.
TEST_F(Server, GoesByTheComputersClockFromOneLoginToTheNext) {
    constexpr int64_t kNoon = 1'800'000'000'000, kDay = 86'400'000;
    Clock::setManual(kNoon - 1000 * kDay);
    LocalServer server({.passGuide = 1});
    const auto play = [&](Game& game) {
        game.logIn(server);
        game.play(server, "CGTrainDataFirstSendFinishNotice");
    };
    Clock::setManual(kNoon);
    Game first, second;
    play(first);
    EXPECT_EQ(first.SvrTm(), kNoon) << "put right before anybody came";
    const auto playOn = [&](int64_t clock, int64_t ms) {
        Clock::setManual(clock);
        for (int i = 0; i < 200; ++i) {
            if (i == 100) Clock::advance(ms);
            server.step();
            first.Update();
        }
    };
    playOn(kNoon + 3 * kDay, 50'000);  // only for a moment
    playOn(kNoon - 1000 * kDay, 70'000);
    playOn(kNoon + kDay / 25, 70'000);  // less than an hour
    EXPECT_FALSE(first.isLost());
    EXPECT_EQ(now(), kNoon + 190'000);
    playOn(kNoon + 3 * kDay, 70'000);
    EXPECT_TRUE(first.isLost()) << "it must ask anew";
    play(second);
    EXPECT_EQ(second.SvrTm(), Clock::wallMs());
    Clock::setReal();
}

TEST_F(Server, RemembersWhatItAcknowledged) {
    std::filesystem::create_directories(std::filesystem::path(kWorld).parent_path());
    EXPECT_EXIT(
        {
            Store store(kWorld);
            store.get<PlayerProfile>(1).Info.Gold = 5;
            if (!store.save()) std::exit(1);
            store.get<PlayerProfile>(1).Info.Gold = 6;
            std::raise(SIGKILL);
        },
        testing::KilledBySignal(SIGKILL), "");
    Store store(kWorld);
    const auto gold = [&]() -> BigNum& { return store.get<PlayerProfile>(1).Info.Gold; };
    EXPECT_EQ(gold(), 5);
    gold() = 7;
    store.revert();
    EXPECT_EQ(gold(), 5);
    EXPECT_FALSE(Store(kWorld).ok());  // one server for a world
    // Nothing that a list can't hold is saved in part.
    gold() = 8;
    store.get<PlayerTrains>(1).List.resize(70'000);
    EXPECT_FALSE(store.save());
    store.revert();
    EXPECT_EQ(gold(), 5);
}

TEST_F(Server, LetsNobodyKeepOthersWaiting) {
    Program server(kWorld, "rich");
    Game anna("anna"), rude("rude");
    for (Game* game : {&anna, &rude}) {
        game->logIn(server);
        game->play(server, "CGGuideNotice");
    }
    rude.SendMsg(CGCreateAccountPwdReq{.Acc = "rude", .Pwd = "secret"});
    rude.play(server, "CGCreateAccountPwdRes");
    const std::string gate = httpGet(server, "/gate.jsp");
    const uint16_t loginPort = portOf(gate.substr(0, gate.find(",\"status")));
    const auto gamePort = static_cast<uint16_t>(rude.ticket.Port);

    std::vector<FrameStream> silent;
    std::optional<Flood> flood;
    const struct {
        const char* what;
        std::function<void()> begin;
    } cases[] = {
        {"nothing", [] {}},
        {"password checks",
         [&] {
             flood.emplace(loginPort, ">", frameOf(CLAccountPwdCheckReq{.Acc = "rude", .Pwd = "wrong"}));
         }},
        {"an endless head",
         [&] { flood.emplace(portOf(server.gateUrl()), "GET / HTTP/1.1\r\n", "a: b\r\n"); }},
        {"silent lines",
         [&] {
             for (int i = 0; i < 2 * Program::kFiles; ++i)
                 silent.push_back(dial(i % 2 ? gamePort : loginPort));
         }},
        {"new passwords",
         [&] {
             for (int i = 0; i < 100; ++i) rude.SendMsg(CGChgLoginPwdReq{.Pwd = "secret"});
         }},
        {"trains by the thousand",
         [&] {
             const StaticTrainBean* train = StaticMgr::GetTrain(1);
             for (int i = 0; i < 20; ++i) {
                 for (const int part : train->parts)
                     rude.SendMsg(CGBuyPartReq{.PartTypeID = part, .Num = 1000});
                 rude.SendMsg(CGTrainInstallReq{.TrainTypeID = train->id, .Num = 1000});
             }
             rude.SendMsg(CGTrainToMaterialAllReq{});
         }},
    };
    for (const auto& [what, begin] : cases) {
        begin();
        SCOPED_TRACE(what);
        for (int i = 0; i < 10; ++i) {
            anna.heard.clear();
            anna.SendMsg(CGMuseumReq{});
            anna.play(server, "CGMuseumRes");  // within ten seconds, for a busy machine's sake
        }
        Game newcomer(what);
        newcomer.logIn(server);
        newcomer.play(server, "CGGuideNotice");
        flood.reset();
    }
}

TEST_F(Server, AProgramWithoutItsTablesOffersNoWorld) {
    EXPECT_EQ(Program(kWorld, "", TEST_DATA).gateUrl(), "");
    EXPECT_FALSE(std::filesystem::exists(kWorld));

    // Other content may lack a file, and each dialog's texts have their own.
    const auto other = std::filesystem::path(kWorld).parent_path() / "other";
    std::filesystem::create_directories(other / "static_data");
    for (const auto& file : std::filesystem::directory_iterator(ASSETS "/static_data"))
        if (!file.is_directory())
            std::filesystem::create_symlink(file, other / "static_data" / file.path().filename());
    EXPECT_NE(Program(kWorld, "", other.c_str()).gateUrl(), "");
}

/// Names a train again and again, until the server is killed at any moment.
TEST_F(Server, AProgramThatIsKilledLosesNothing) {
    std::mt19937 random(testing::UnitTest::GetInstance()->random_seed());
    int acknowledged = 0;
    for (int round = 0; round < 4; ++round) {
        Program server(kWorld);
        Game game;
        game.logIn(server);
        game.play(server, "CGGuideNotice");
        const std::string& name = game.trains.ItmeListTrain.at(0).TrainName;
        const int kept = name.empty() ? 0 : std::stoi(name);
        EXPECT_GE(kept, acknowledged);
        EXPECT_LE(kept, acknowledged + 1);  // the last one may have been on its way
        acknowledged = kept;
        const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(20 + random() % 200);
        game.heard.clear();
        game.SendMsg(CGTrainRenameReq{.NewName = std::to_string(acknowledged + 1)});
        const int least = acknowledged + 3;  // however busy the machine is
        while (game.state() == ClientSocket::Connected &&
               (acknowledged < least || std::chrono::steady_clock::now() < end)) {
            game.Update();
            if (game.heard.empty()) continue;
            game.heard.clear();
            game.SendMsg(CGTrainRenameReq{.NewName = std::to_string(++acknowledged + 1)});
        }
    }
    EXPECT_GT(acknowledged, 10);
}
