// From the first picture to the start of the game: what the gate, the platform and the player decide there.
#include "host/KxGateBean.h"
#include "shell/Agreement.h"
#include "shell/MyGate.h"
#include "shell/Relogin.h"
#include "shell/ResolutionAdapter.h"
#include "shell/SocketGame.h"
#include "tests/shell/FileServer.h"
#include "tests/shell/PlayedShell.h"

namespace {

TEST(Start, DesignSizeFitsTheScreen) {
    const struct {
        Size screen, design;
        float scale;
    } cases[] = {{{1920, 1080}, {1136, 639}, 0.9986f},
                 {{2160, 1080}, {1136, 568}, 0.8851f},
                 {{2340, 1080}, {1136, 524.31f}, 0.8f},
                 {{3440, 1440}, {1136, 475.53f}, 0.6866f},
                 {{3840, 1080}, {1136, 473.33f}, 0.6809f},
                 {{800, 480}, {1136, 681.6f}, 1},
                 {{1280, 800}, {1024, 640}, 1},
                 {{960, 640}, {960, 640}, 1},
                 {{2048, 1536}, {1024, 768}, 1},
                 {{1280, 1024}, {1024, 768}, 1},
                 {{1000, 1000}, {960, 768}, 1},
                 {{1000, 500}, {900, 700}, 1}};  // the last one is listed
    const PValue known =
        PValue::parse("<plist><dict><key>1000x500</key><string>{900,700}</string></dict></plist>");
    for (const auto& [screen, design, scale] : cases) {
        const Size size = ResolutionAdapter::GetResolution(screen, known);
        EXPECT_NEAR(size.w, design.w, 0.01) << screen.w;
        EXPECT_NEAR(size.h, design.h, 0.01) << screen.w;
        EXPECT_NEAR(ResolutionAdapter::dialogScale(size), scale, 0.0001) << screen.w;
    }
}

TEST(Start, GateAnswersAreReadWithCare) {
    const KxGateBean before;
    for (const char* broken : {"", "[]", "{}", R"({"svrs":{}})", R"({"svrs":[)"})
        EXPECT_FALSE(gateRules::readServers(broken, before));
    EXPECT_FALSE(gateRules::readServers(std::string(500'000, '['), before));
    const auto read = gateRules::readServers(
        R"({"svrs":[{"name":"一区","domain":"a.example","port":9001},{"domain":5,"port":70000,"isProtect":1,"ptDate":"八点"}],
            "showExit":0,"showHB":"yes","hbmail":"新闻"})",
        before);
    ASSERT_TRUE(read && read->svrs.size() == 2);
    EXPECT_EQ(read->svrs[0].domain + ":" + std::to_string(read->svrs[0].port), "a.example:9001");
    EXPECT_EQ(read->svrs[1].domain + ":" + std::to_string(read->svrs[1].port), ":0");
    EXPECT_EQ(read->svrs[1].ptDate, "八点");
    EXPECT_EQ(read->showExit, 0);
    EXPECT_EQ(read->showHB, before.showHB);
    EXPECT_EQ(read->showShiMing, 1) << "real names are asked for unless the gate says otherwise";

    using gateRules::RealName;
    const std::pair<const char*, std::optional<RealName>> states[] = {
        {R"({"status":0})", {{RealName::Verified}}},
        {R"({"status":1})", {{RealName::Pending}}},
        {"{}", {{RealName::Form}}},
        {"?", {}}};
    for (const auto& [json, answer] : states) EXPECT_EQ(gateRules::readStatus(json), answer) << json;
    const std::pair<const char*, std::optional<RealName>> submissions[] = {
        {R"({"errcode":0,"status":0})", {{RealName::Verified}}},
        {R"({"errcode":0,"status":1})", {{RealName::Pending}}},
        {R"({"errcode":0})", {{RealName::Refused, "认证失败，请确认所填信息"}}},
        {R"({"errcode":-101})", {{RealName::Refused, "未满18周岁无法进入游戏"}}},
        {R"({"status":0})", {{RealName::Refused, "身份信息错误，认证失败！"}}},
        {"?", {}}};
    for (const auto& [json, answer] : submissions) EXPECT_EQ(gateRules::readSubmission(json), answer) << json;
    EXPECT_EQ(gateRules::urlEncode("张 a-._~/&"), "%E5%BC%A0+a-._~%2F%26");
}

TEST(Start, CardNumbers) {
    const std::pair<const char*, bool> cases[] = {{"11010519491231002X", true},
                                                  {"11010519491231002x", true},
                                                  {"110105194912310021", true},
                                                  {"1101051949123100", false},
                                                  {"1101051949X2310021", false},
                                                  {"11010519491231002?", false},
                                                  {"", false}};
    for (const auto& [number, good] : cases) EXPECT_EQ(RealNameForm::IsValidCardID(number), good) << number;
}

TEST(Start, LoadingScreenCountsInWholeMinutes) {
    EXPECT_EQ(downloadText({45.2f, 65}), "正在更新资源完成45.20%（预计剩余1分5秒）");
    EXPECT_EQ(downloadText({1, 3700}), "正在更新资源完成1.00%（预计剩余61分40秒）");
    EXPECT_EQ(downloadText({99.5f, 2}), "正在更新资源完成99.50%（预计剩余2秒）");

    Relogin relogin;
    EXPECT_FALSE(relogin.isDue(100));
    relogin.lost(1000);
    EXPECT_TRUE(relogin.isDue(1000));
    relogin.begun(1000);
    EXPECT_FALSE(relogin.isComing) << "the next one is the player's";
    relogin.lost(3000);
    EXPECT_FALSE(relogin.isDue(5999));
    EXPECT_EQ(relogin.countdown(3001), 3);
    EXPECT_TRUE(relogin.isDue(6000));
}

TEST(Start, AHubLastsAsLongAsItsLogin) {
    const CGPlayerInfoNotice inGuide{.IsPassGuide = 0}, passed{.IsPassGuide = 1};
    EXPECT_TRUE(SocketGame::needsNewHub(false, nullptr, inGuide));
    EXPECT_TRUE(SocketGame::needsNewHub(true, nullptr, passed)) << "the hub is of an earlier connection";
    EXPECT_FALSE(SocketGame::needsNewHub(true, &inGuide, inGuide));
    EXPECT_TRUE(SocketGame::needsNewHub(true, &inGuide, passed));
    EXPECT_FALSE(SocketGame::needsNewHub(true, &passed, passed));
}

struct StartScreen : PlayedShell {
    /// A gate that says what the test wants.
    struct Gate : Node, FileServer {
        Gate() { scheduleUpdate(); }
        void update(float) override { step(); }
    };
    Gate* gate = nullptr;
    static Gate* newGate() {
        auto* one = make<Gate>();
        director::scene()->add(one);
        return one;
    }
    Settings withGate(const std::string& answer) {
        gate = newGate();
        gate->files["/gate.jsp"] = answer;
        return {.gate = gate->url()};
    }
    /// Somebody is in the game, and the next one's real name can be asked for there.
    Gate* playsWithNameService() {
        makeItEasy();
        start();
        EXPECT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 北京"));
        return newGate();
    }
};

TEST_F(StartScreen, MaintenanceIsAnnounced) {
    start(withGate(R"({"svrs":[{},{"isProtect":1,"ptDate":"今天十点结束"}]})"));
    EXPECT_TRUE(play("until 游戏正在维护中\nuntil 今天十点结束\nuntil lan1.png"));
}

TEST_F(StartScreen, TheGateIsToldTheChannel) {
    Settings settings = withGate(R"({"svrs":[{}]})");
    settings.channel = "north";
    start(settings);
    EXPECT_TRUE(until([this] { return !gate->question.empty(); }, 1000)) << "as soon as it is known";
    EXPECT_THAT(gate->question, testing::HasSubstr("&pf=north&"));
    hostAnswers.SetLocalInfo(true, "north");  // once more
    EXPECT_TRUE(play("until lan1.png\nwait 500"));
    EXPECT_EQ(gate->asked.size(), 1u);
}

TEST_F(StartScreen, OfTheGamesFilesItsTablesMustBeThere) {
    namespace fs = std::filesystem;
    const fs::path assets = folder + "assets";
    fs::create_directories(assets);
    for (const auto& entry : fs::recursive_directory_iterator(ASSETS)) {
        const fs::path place = assets / entry.path().lexically_relative(ASSETS);
        entry.is_directory() ? void(fs::create_directory(place)) : fs::create_symlink(entry, place);
    }
    fs::remove(assets / "ui/resolutions.plist");  // without it, every screen takes the size of its shape
    files::clearSearchPaths();
    files::addSearchPath(assets);
    start();
    EXPECT_TRUE(play("until lan1.png"));
    fs::remove_all(assets / "static_data");
    EXPECT_FALSE(startGame({.offscreen = true}));
    files::clearSearchPaths();
    files::addSearchPath(ASSETS);
}

TEST_F(StartScreen, ASilentPlatformHoldsNobodyUp) {
    start();
    host.GetLocalInfo = {};
    EXPECT_TRUE(play("until lan1.png"));
}

TEST_F(StartScreen, AnEndlessAnswerIsAFailedTry) {
    start(withGate(R"({"svrs":[]})" + std::string(5 << 20, ' ')));
    EXPECT_TRUE(play("until 服务器连接失败 60000"));
}

TEST_F(StartScreen, ARealNameCountsOnlyForTheUserAskedAbout) {
    world->gate.askRealName = true;
    start();
    ASSERT_TRUE(play("until lan1.png"));
    std::string asked;
    host.GetLocalShiMingStatus = [&](const std::string& user) { asked += user + ' '; };
    for (const char* user : {"", "anna", "bert"}) hostAnswers.LoginSuccess(user, "", "", "");
    for (int i = 0; i < 2; ++i) hostAnswers.SetLocalShiMingState(true);  // anna, late and twice
    EXPECT_TRUE(play("until 游戏实名登记"));
    EXPECT_FALSE(g_pMain);
    hostAnswers.LoginFail();
    ASSERT_TRUE(play("until lan1.png"));
    hostAnswers.LoginSuccess("anna", "", "", "");
    EXPECT_TRUE(play("until 游戏实名登记")) << "the platform says nothing";
    hostAnswers.SetLocalShiMingState(true);  // bert
    EXPECT_TRUE(until([&] { return asked == "anna bert anna "; }, 3000)) << asked;
    EXPECT_FALSE(g_pMain);
    hostAnswers.LoginSuccess("bert", "", "", "");
    hostAnswers.SetLocalShiMingState(true);  // anna, who is away for a moment
    hostAnswers.LoginSuccess("anna", "", "", "");
    EXPECT_TRUE(until([&] { return asked == "anna bert anna anna "; }, 3000)) << asked;
    hostAnswers.SetLocalShiMingState(true);
    EXPECT_TRUE(until([] { return bool(g_pMain); }, 1000)) << "whatever the name service says";
}

TEST_F(StartScreen, AnOldClientIsLedToItsUpdate) {
    start(withGate(R"({"svrs":[],"dUrl":"http://new.example/"})"));
    std::string opened;
    host.OpenUrl = [&](const std::string& url, int) { opened = url; };
    ASSERT_TRUE(play("until 游戏版本已过期\ntap 更新\nwait 100\ntap 更新"));
    EXPECT_EQ(opened, "http://new.example/");
    EXPECT_FALSE(reads("lan1.png"));
}

TEST_F(StartScreen, AClientThatTheLoginServerTurnsAwayIsLedToItsUpdateToo) {
    world->loginLine.changes = [](int id, std::string& body) {
        if (id != CLResourceVerRes::kId) return;
        WireWriter out;
        writeFrame(out, CLResourceVerRes{.BaseUrl = "http://new.example/", .Bytes = -1});
        body = out.bytes().substr(kFrameHeader);
    };
    start();
    std::string opened;
    host.OpenUrl = [&](const std::string& url, int) { opened = url; };
    ASSERT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 游戏版本已过期"));
    world->loginLine.cutAll();
    EXPECT_TRUE(play("wait 500\ntap 更新"));
    EXPECT_EQ(opened, "http://new.example/");
}

TEST_F(StartScreen, AGateOnThisMachineNeedsNoProxy) {
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    start({.gate = world->gate.url() + "/"});
    EXPECT_TRUE(play("until lan1.png"));
    unsetenv("http_proxy");
}

TEST_F(StartScreen, WithoutAgreementNoLogin) {
    start({.askAgreement = true});
    int logins = 0;
    ASSERT_TRUE(play("until checkbox0.png"));
    host.OpenPelu = [&](int) { ++logins; };
    EXPECT_FALSE(reads("lan1.png"));
    EXPECT_FALSE(play("tap quedingxieyi_gray.png")) << "not yet";
    std::string opened;
    host.OpenUrl = [&](const std::string& url, int) { opened = url; };
    EXPECT_TRUE(play(fmt("tap %d,15", SCR_W2 + 235)));
    EXPECT_EQ(opened, currentSettings.filingSite);
    EXPECT_TRUE(play(
        "tap zcxy_yszc1.png\nuntil 隐私\ntap quedingxieyi_up.png\nuntil checkbox0.png\n"  // a page, and back
        "tap jujuexieyi_up.png\nuntil 是否退出游戏\ntap 取消\n"
        "tap checkbox0.png\ntap quedingxieyi_up.png\nuntil lan1.png\ntap lan1.png"));
    EXPECT_EQ(logins, 1);
}

TEST_F(StartScreen, RealNamesAreAskedOnce) {
    world->gate.askRealName = true;
    start();
    ASSERT_TRUE(play(
        "until lan1.png\ntap lan1.png\nuntil 游戏实名登记\n"
        "tap quedingxieyi_up.png\nuntil 请输入正确的姓名\ntap 确定\n"
        "tap 输入姓名\ntype 张三丰\\n\ntap quedingxieyi_up.png\nuntil 请输入正确的身份证号\ntap 确定\n"
        "tap 输入身份证号\ntype 11010520201231002X\\n\ntap quedingxieyi_up.png\nuntil 未满18周岁\ntap 确定"));
    ASSERT_TRUE(play("tap 608,270"));
    for (int i = 0; i < 18; ++i) director::pressBackspace();
    ASSERT_TRUE(play("type 11010519491231002X\\n\ntap quedingxieyi_up.png\nuntil 京津冀"));

    // The same person again, after a while
    hostAnswers.LoginSuccess("local", "", "", "");
    EXPECT_TRUE(play("until 健康游戏忠告\nuntil 京津冀"));
    // and somebody else, with the game behind
    hostAnswers.LoginSuccess("guest", "", "", "");
    EXPECT_TRUE(play("until 游戏实名登记\ntap 输入姓名\ntype 李四\\n"));
    // who sees no name but his own, nor a form when he is none at all
    hostAnswers.LoginSuccess("another guest", "", "", "");
    EXPECT_TRUE(play("until 输入姓名"));
    EXPECT_FALSE(reads("李四"));
    hostAnswers.LoginFail();
    EXPECT_TRUE(until([] { return !reads("游戏实名登记"); }, 1000));
}

TEST_F(StartScreen, ANameThatIsLookedIntoOutlastsTheLastPlayersLine) {
    Gate* names = playsWithNameService();
    names->files["/shiming.jsp"] = R"({"status":1})";
    world->loginLine.passes = [](int) { return false; };
    world->gameLine.cutAll();
    ASSERT_TRUE(play("until 连接服务器失败"));
    gateSays.showShiMing = 1;
    gateSays.shimingUrl = names->url();
    hostAnswers.LoginSuccess("guest", "", "", "");
    ASSERT_TRUE(play("until 实名状态认证中"));
    world->loginLine.passes = [](int) { return true; };
    names->files["/shiming.jsp"] = R"({"status":0})";
    ASSERT_TRUE(play("tap 重试"));
    EXPECT_TRUE(until([] { return g_pMain->identity().user == "guest"; }, 10'000));
}

TEST_F(StartScreen, ATypedNameWaitsForItsOwnAnswerAndCountsForNobodyElse) {
    Gate* names = playsWithNameService();
    const auto comesIn = [&](const char* user, const char* state) {
        names->files["/shiming.jsp"] = state;
        hostAnswers.LoginSuccess(user, "", "", "");
    };
    const std::string pending = R"({"errcode":0,"status":1})";
    gateSays.showShiMing = 1;
    gateSays.shimingUrl = names->url();
    comesIn("guest", "{}");
    ASSERT_TRUE(
        play("until 游戏实名登记\ntap 输入姓名\ntype 李四\\n\ntap 输入身份证号\ntype 11010519491231002X\\n"));
    names->files["/shiming.jsp"] = pending;
    ASSERT_TRUE(play("tap quedingxieyi_up.png\nuntil 实名状态认证中"));
    comesIn("guest", pending.c_str());  // once more
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(play("wait 500\ntap 重试\nuntil 实名状态认证中\nwait 500"));
    EXPECT_EQ(std::ranges::count(shown(), "实名状态认证中，请稍后再试！", &Shown::text), 1);
    comesIn("guest", R"({"errcode":1})");  // and again; now his name is refused
    ASSERT_TRUE(play("wait 500\ntap 重试\nuntil 身份信息错误\ntap 确定\nwait 100"));
    EXPECT_TRUE(reads("quedingxieyi_up.png")) << "he can send another one";

    names->files["/shiming.jsp"] = pending;
    ASSERT_TRUE(play("tap quedingxieyi_up.png\nuntil 实名状态认证中"));
    comesIn("another guest", "{}");
    ASSERT_TRUE(play("until 输入姓名"));
    names->files["/shiming.jsp"] = R"({"errcode":0,"status":0})";
    ASSERT_TRUE(play("tap 重试\nwait 1000"));
    EXPECT_TRUE(reads("输入姓名")) << "he has sent none";

    EXPECT_FALSE(g_pMain->GetSocketGame()) << "nor does he get at the last one's railway";
    hostAnswers.LoginFail();
    EXPECT_TRUE(until([] { return g_pMain->GetSocketGame(); }, 10'000));
}

TEST_F(StartScreen, HoweverOftenThePlatformReportsPlayersOneBoxWaitsForThem) {
    Gate* names = playsWithNameService();
    names->files["/shiming.jsp"] = R"({"status":1})";
    gateSays.shimingUrl = names->url();
    world->loginLine.passes = [](int) { return false; };
    for (const auto& [asksNames, box] :
         {std::pair{1, "实名状态认证中，请稍后再试！"}, {0, "连接服务器失败！请检查网络。"}}) {
        gateSays.showShiMing = asksNames;
        for (int round = 0; round < 2; ++round) {
            for (const char* user : {"guest", "guest", "another guest"}) {
                hostAnswers.LoginSuccess(user, "", "", "");
                ASSERT_TRUE(play("wait 5000"));
            }
            EXPECT_EQ(std::ranges::count(shown(), box, &Shown::text), 1) << round;
            ASSERT_TRUE(play("tap 重试"));
        }
    }
}

TEST_F(StartScreen, ALateAnswerAboutTheLastUserCountsForNobodyElse) {
    Gate* names = playsWithNameService();
    names->files["/shiming.jsp"] = R"({"status":0})";
    names->scheduleUpdate(false);  // it is slow
    gateSays.showShiMing = 1;
    gateSays.shimingUrl = names->url();
    host.GetLocalShiMingStatus = [](const std::string&) {};
    hostAnswers.LoginSuccess("guest", "", "", "");
    ASSERT_TRUE(play("wait 4000"));
    hostAnswers.LoginSuccess("another guest", "", "", "");
    names->scheduleUpdate();
    ASSERT_TRUE(until([&] { return !names->asked.empty(); }));
    names->files["/shiming.jsp"] = "{}";
    EXPECT_FALSE(until([] { return g_pMain->identity().user == "another guest"; }, 1000));
}

TEST_F(StartScreen, ALoginThatThePlatformReportsByItselfWaitsForTheStartButton) {
    start({.askAgreement = true});
    const auto reported = [] {
        hostAnswers.LoginSuccess("local", "", "", "");
        return reads("checkbox0.png");
    };
    ASSERT_TRUE(until(reported));
    ASSERT_TRUE(play("tap checkbox0.png"));
    reported();  // between the tick and 确定
    until([] { return false; }, 200);
    EXPECT_FALSE(g_pMain);
    ASSERT_TRUE(play("tap checkbox1.png"));
    const std::string agree = "tap checkbox0.png\ntap quedingxieyi_up.png\nuntil lan1.png\ntap lan1.png\n";
    const auto logIn = std::exchange(host.OpenPelu, {});
    ASSERT_TRUE(play(agree));
    // It may say late that nobody has agreed.
    hostAnswers.SetLocalInfo(false, "");
    hostAnswers.LoginSuccess("local", "", "", "");
    host.OpenPelu = logIn;
    EXPECT_TRUE(play("until lan1.png\ntap lan1.png\nuntil checkbox0.png\n" + agree + "until 京津冀"));
}

}  // namespace
