// An update comes into force as a whole or not at all, and its file list can do no harm.
#include <chrono>
#include <fstream>
#include <thread>

#include "engine/Label.h"
#include "panel/AwardTipsListUI.h"
#include "shell/MyDownLoader.h"
#include "shell/Resources.h"
#include "tests/shell/FileServer.h"
#include "tests/shell/PlayedShell.h"

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {

void write(const std::string& path, const std::string& text) {
    fs::create_directories(fs::path(path).parent_path());
    std::ofstream(path) << text;
}
std::string readFile(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}
std::string fontOf(const std::string& picture) {
    return "common lineHeight=34\npage id=0 file=\"" + picture +
           "\"\nchar id=49 x=0 y=0 width=9 height=9 xadvance=9 page=0\n";
}

constexpr int kUpdate = Resources::kPackagedVersion + 1;
const std::string kArrivals = "/incoming-" + std::to_string(kUpdate);

struct UpdaterTest : testing::Test {
    const std::string folder = testing::TempDir() + "updater-" + std::to_string(getpid()) + "/";
    std::string mine = folder + "mine";
    FileServer server;
    std::string place = server.url();
    int version = kUpdate;
    bool done = false, failed = false;

    UpdaterTest() { fs::remove_all(folder); }
    ~UpdaterTest() override { fs::remove_all(folder); }

    /// One run of the program; it ends when everything has come, or when `enough`.
    void download(
        const std::vector<std::string>& files, const std::function<bool()>& enough = [] { return false; }) {
        Resources resources(mine);
        MyDownLoader loader(resources);
        done = failed = false;
        CLResourceVerRes update{.BaseUrl = place, .Version = version, .Bytes = 100};
        for (const std::string& file : files) update.FileList.push_back({file});
        loader.DoWork(update);
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!done && !failed && !enough() && std::chrono::steady_clock::now() < end) {
            server.step();
            const auto outcome = loader.MyUpdate(0.1f);
            done = outcome == MyDownLoader::InForce;
            failed = outcome == MyDownLoader::Failed;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};

TEST_F(UpdaterTest, TheNextRunGoesOnWhereOneWasBrokenOff) {
    server.files = {{"/a", "first"}, {"/ui/b", "second"}, {"/c", "third"}};
    write(mine + "/a", "old");
    server.broken = "/ui/b";
    download({"/a", "/ui/b", "/c"}, [&] { return server.asked.size() == 3; });
    EXPECT_FALSE(done);
    EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), Resources::kPackagedVersion);
    EXPECT_EQ(Resources(mine).GetAbsolutePath("a"), "");
    EXPECT_EQ(readFile(mine + "/a"), "old");

    server.broken = "";
    server.asked.clear();
    download({"/a", "/ui/b", "/c"});
    EXPECT_TRUE(done);
    EXPECT_EQ(server.asked.front(), "/ui/b") << "what was whole is not fetched again";
    const Resources now(mine);
    EXPECT_EQ(now.GetLocalResVersionNumber(), kUpdate);
    EXPECT_THAT(now.GetReloadResList(), ElementsAre("/a", "/c", "/ui/b"));
    EXPECT_EQ(readFile(now.GetAbsolutePath("a")) + readFile(now.GetAbsolutePath("ui/b")), "firstsecond");
}

TEST_F(UpdaterTest, AnEmptyFileOfAnEarlierRunIsFetchedAgain) {
    server.files = {{"/a", "first"}};
    write(mine + kArrivals + "/a", "");
    download({"/a"});
    EXPECT_TRUE(done);
    EXPECT_EQ(readFile(mine + "/a"), "first");
}

TEST_F(UpdaterTest, TwoGamesInOneFolderHarmNothing) {
    CLResourceVerRes update{.BaseUrl = server.url(), .Version = kUpdate};
    for (char name = 'a'; name <= 'z'; ++name) {
        update.FileList.push_back({std::string("/") + name});
        server.files[update.FileList.back().FilePath] = std::string(100'000, name);
    }
    struct Game {
        explicit Game(const std::string& folder) : resources(folder) {}
        Resources resources;
        std::optional<MyDownLoader> loader{resources};
    };
    std::list<Game> games;
    for (int i = 0; i < 2; ++i) games.emplace_back(mine).loader->DoWork(update);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (int left = 2; left && std::chrono::steady_clock::now() < end;) {
        server.step();
        for (Game& game : games) {
            const auto outcome = game.loader ? game.loader->MyUpdate(0.1f) : MyDownLoader::None;
            EXPECT_NE(outcome, MyDownLoader::Failed);
            if (outcome != MyDownLoader::None) game.loader.reset(), --left;
        }
    }
    for (const auto& [path, bytes] : server.files) EXPECT_TRUE(readFile(mine + path) == bytes) << path;
}

TEST_F(UpdaterTest, ARelativeDataFolderKeepsItsUpdates) {
    server.files = {{"/a", "first"}};
    const fs::path before = fs::current_path();
    fs::create_directories(folder);
    fs::current_path(folder);
    files::setWritablePath("anna");
    mine = Resources::GetMyResourceDir();
    download({"/a"});
    EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), kUpdate);
    fs::current_path(before);
}

TEST_F(UpdaterTest, CancelledAtOnce) {
    server.files = {{"/a", "first"}};
    server.broken = "/a";
    server.stalls = true;
    download({"/a", "/b"}, [&] { return !server.asked.empty(); });
    const auto begin = std::chrono::steady_clock::now();
    download({"/a", "/b"}, [&] { return server.asked.size() == 2; });  // ends in mid-transfer
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
    EXPECT_THAT(server.asked, ElementsAre("/a", "/a"));
    EXPECT_FALSE(done);
    for (const auto& entry : fs::recursive_directory_iterator(mine))
        EXPECT_TRUE(entry.is_directory() || entry.path().filename() == "resource_version.plist")
            << entry.path();
}

TEST_F(UpdaterTest, AnErrorPageIsNoFileAndNobodyWaitsForOne) {
    server.files = {{"/a", "first"}};
    server.moved = {{"/nowhere", ""}};
    download({"/missing", "/nowhere", "/late", "/a"}, [&] {
        if (server.asked.size() == 4) server.files["/late"] = "there now";
        return false;
    });
    EXPECT_TRUE(done);
    EXPECT_THAT(Resources(mine).GetReloadResList(), ElementsAre("/a", "/late"));
    server.files["/missing"] = "found";
    server.moved.clear();
    server.files["/nowhere"] = "here";
    download({"/missing", "/nowhere", "/late", "/a"});
    EXPECT_THAT(Resources(mine).GetReloadResList(), ElementsAre("/a", "/late", "/missing", "/nowhere"));
}

TEST_F(UpdaterTest, NobodyWaitsForAnUpdateWithoutAPlace) {
    place = "";  // nor do the settings name one
    download({"/a"});
    EXPECT_TRUE(done);
    EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), Resources::kPackagedVersion)
        << "it is asked for again";
}

TEST_F(UpdaterTest, ARedirectionIsFollowedAndItsPageIsNoFile) {
    server.files = {{"/there", "first"}};
    server.moved = {{"/a", "/there"}, {"/b", ""}};
    download({"/b", "/a"}, [&] { return fs::exists(mine + kArrivals + "/a"); });
    EXPECT_FALSE(done);
    EXPECT_EQ(readFile(mine + kArrivals + "/a"), "first");
    EXPECT_FALSE(fs::exists(mine + kArrivals + "/b"));
}

TEST_F(UpdaterTest, InForceWholeOrNotAtAll) {
    const std::pair<std::vector<std::string>, bool> cases[] = {{{"/a", "/x", "/x"}, true},
                                                               {{"/a", "/x.part", "/x"}, true},
                                                               {{"/a", "/d/e", "/d"}, false},
                                                               {{"/a", "/x", "/folder"}, false}};
    for (const auto& [files, good] : cases) {
        SCOPED_TRACE(files[1] + " " + files[2]);
        fs::remove_all(mine);
        write(mine + "/a", "old");
        write(mine + "/folder/b", "old");
        for (const std::string& file : files) server.files[file] = "new";
        download(files);
        EXPECT_EQ(done, good);
        EXPECT_EQ(failed, !good);
        EXPECT_EQ(readFile(mine + "/a"), good ? "new" : "old");
        EXPECT_EQ(fs::exists(mine + "/x"), good);
        EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), good ? kUpdate : Resources::kPackagedVersion);
    }
}

TEST_F(UpdaterTest, NamesThatLeadElsewhereAreLeftOut) {
    write(folder + "outside/victim", "untouched");
    fs::create_directories(mine);
    fs::create_directory_symlink(folder + "outside", mine + "/link");
    fs::create_symlink(folder + "outside/victim", mine + "/file");
    const std::vector<std::string> names = {"/../outside/victim",
                                            "/ui/../../outside/victim",
                                            folder + "outside/../victim",
                                            "//" + folder + "outside/victim",
                                            "/link/victim",
                                            "/file",
                                            "victim",
                                            "",
                                            "/",
                                            "/ui/",
                                            "/./a",
                                            "/..\\outside\\victim",
                                            std::string("/a\0b", 4),
                                            "/resource_version.plist",
                                            "/resource_version.plist/a",
                                            kArrivals + "/a"};
    for (const std::string& name : names) server.files[name] = "hostile";
    server.files["/ui/good"] = "good";
    std::vector<std::string> list = names;
    list.push_back("/ui/good");
    download(list);
    EXPECT_TRUE(done);
    EXPECT_THAT(server.asked, ElementsAre("/ui/good"));
    EXPECT_THAT(Resources(mine).GetReloadResList(), ElementsAre("/ui/good"));
    EXPECT_EQ(readFile(folder + "outside/victim"), "untouched");

    // Nor does a list of an older package delete elsewhere
    std::string books = readFile(mine + "/resource_version.plist");
    const auto swap = [&](const std::string& from, const std::string& to) {
        books.replace(books.find(from), from.size(), to);
    };
    swap("/ui/good", "/link/victim");
    swap(std::to_string(Resources::kPackagedVersion), "10300");
    write(mine + "/resource_version.plist", books);
    EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), Resources::kPackagedVersion);
    EXPECT_EQ(readFile(folder + "outside/victim"), "untouched");
}

TEST_F(UpdaterTest, NamesMayHoldWhatEndsAnAddress) {
    server.files = {{"/fonts/my%20letters%231%3F%2520", "ABC"}};
    download({"/fonts/my letters#1?%20"});
    EXPECT_EQ(readFile(mine + "/fonts/my letters#1?%20"), "ABC");
}

TEST_F(UpdaterTest, ABrokenFileTakesNoGoodOneAway) {
    const auto half = [](const std::string& file) {
        const std::string whole = readFile(ASSETS + file);
        return whole.substr(0, whole.size() / 2);
    };
    const std::string page = "<html>Log in to use this network</html>", list = "/ui/loading_01.plist",
                      atlas = "/ui/loading_01.png", font = "/fonts/goodsName.fnt",
                      letters = "/fonts/goodsName.png", photo = "/pic/award_bg.jpg",
                      table = "/static_data/StaticGoods.js", sound = "/audio/aboard.ogg";
    std::string hole = readFile(ASSETS + atlas);
    hole.replace(hole.size() / 2, 100, 100, '\0');
    const std::vector<std::string> all = {list, atlas, font, letters, photo, table, sound};
    for (const std::string& file : all) server.files[file] = readFile(ASSETS + file);
    server.files[font] = fontOf("goodsName.png");  // the game has none of its own
    server.files[letters] = readFile(ASSETS "/pic/tip12years.png");
    download(all);
    auto inForce = server.files;
    struct Case {
        std::string broken, bytes, partner;  // the other half of a pair stays old, too
    };
    for (const auto& [broken, bytes, partner] : std::vector<Case>{{atlas, half(atlas), list},
                                                                  {atlas, hole, list},
                                                                  {list, half(list), atlas},
                                                                  {photo, half(photo), ""},
                                                                  {table, half(table), ""},
                                                                  {letters, page, font},
                                                                  {font, page, letters},
                                                                  {sound, page, ""}}) {
        SCOPED_TRACE(broken);
        ++version;
        for (auto& [file, now] : server.files) {
            now += "\n";
            if (file != broken && file != partner) inForce[file] = now;
        }
        const std::string whole = std::exchange(server.files[broken], bytes);
        download(all);
        EXPECT_TRUE(done);
        for (const std::string& file : all) EXPECT_TRUE(readFile(mine + file) == inForce[file]) << file;
        server.files[broken] = whole;  // with the next update
    }
}

/// The server lists what has changed since the version that the client names.
TEST_F(UpdaterTest, WhatCameBrokenIsWholeLater) {
    struct Case {
        std::string broken;
        std::vector<std::string> all, before;  // what is in force until the repair
        std::vector<std::string> again;        // what every start asks for until then
    };
    const std::string atlas = "/ui/loading_01", half = "/ui/loading_02";  // of what was one atlas
    const std::string letters = "/fonts/a.png", table = "/static_data/StaticGoods.js",
                      other = "/static_data/StaticTrain.js", sound = "/audio/aboard.ogg";
    const std::vector<Case> cases{
        {half + ".1.png",
         {table, atlas + ".plist", atlas + ".png", half + ".1.png", half + ".plist", half + ".png"},
         {table},
         {half + ".1.png", half + ".plist", half + ".png"}},
        {letters, {"/fonts/a.fnt", letters, table}, {table}, {"/fonts/a.fnt", letters}},
        {other, {sound, table, other}, {sound}, {other}}};
    for (const Case& now : cases) {
        SCOPED_TRACE(now.broken);
        fs::remove_all(mine);
        std::map<std::string, int> changed;
        for (const std::string& file : now.all) {
            server.files[file] = readFile(ASSETS + file);
            changed[file] = kUpdate;
        }
        server.files["/fonts/a.fnt"] = fontOf("a.png");
        server.files[letters] = readFile(ASSETS "/pic/tip12years.png");
        const auto logIn = [&] {
            server.asked.clear();
            std::vector<std::string> list;
            for (const auto& [file, since] : changed)
                if (since > Resources(mine).GetLocalResVersionNumber()) list.push_back(file);
            if (!list.empty()) download(list);
            std::ranges::sort(server.asked);
        };

        const std::string whole = server.files[now.broken];
        server.files[now.broken].resize(whole.size() / 2);
        version = kUpdate;
        logIn();
        for (int logins = 0; logins < 2; ++logins) {
            EXPECT_EQ(Resources(mine).GetReloadResList(), now.before);
            logIn();
            EXPECT_EQ(server.asked, now.again);
        }

        server.files[now.broken] = whole;
        changed[now.broken] = version = kUpdate + 1;
        logIn();
        EXPECT_EQ(Resources(mine).GetReloadResList(), now.all);
        logIn();
        EXPECT_THAT(server.asked, ElementsAre());
    }
}

TEST_F(UpdaterTest, APageInPlaceOfAFileIsAskedForAgain) {
    const std::string picture = readFile(ASSETS "/pic/tip12years.png");
    server.files = {{"/pic/a.png", "<html>Look at this</html>"}};
    download({"/pic/a.png"}, [&] {
        if (!server.asked.empty()) server.files["/pic/a.png"] = picture;
        return false;
    });
    EXPECT_TRUE(readFile(mine + "/pic/a.png") == picture);
}

TEST_F(UpdaterTest, WhatAnOlderGameTookBrokenIsOutOfForceAtTheNextStart) {
    for (const char* file : {"/ui/loading_01.png", "/ui/loading_01.plist", "/pic/tip12years.png"})
        server.files[file] = readFile(ASSETS + std::string(file));
    download({"/ui/loading_01.png", "/ui/loading_01.plist", "/pic/tip12years.png"});
    std::string books = readFile(mine + "/resource_version.plist");
    books.replace(books.find("checked"), 7, "checked_resource_version_number");  // as it called that
    write(mine + "/resource_version.plist", books);
    write(mine + "/ui/loading_01.png", "");
    for (int starts = 0; starts < 2; ++starts)
        EXPECT_THAT(Resources(mine).GetReloadResList(), ElementsAre("/pic/tip12years.png"));
    EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), Resources::kPackagedVersion) << "it comes again";
}

TEST_F(UpdaterTest, ANewerPackageDropsWhatWasDownloadedForAnOlderOne) {
    server.files = {{"/ui/a", "first"}};
    download({"/ui/a"});
    std::string books = readFile(mine + "/resource_version.plist");
    const std::string packaged = std::to_string(Resources::kPackagedVersion);
    books.replace(books.find(packaged), packaged.size(), "10300");
    write(mine + "/resource_version.plist", books);
    EXPECT_EQ(Resources(mine).GetAbsolutePath("ui/a"), "");
    EXPECT_FALSE(fs::exists(mine + "/ui/a"));
}

TEST_F(UpdaterTest, AnUpdateThatWasBrokenOffOrClearedAwayLeavesNoHalf) {
    server.files = {{"/a", "first"}, {"/b", "first"}};
    download({"/a", "/b"});
    const auto replaced = [&](int by) { return mine + "/incoming-" + std::to_string(by) + ".old"; };
    write(replaced(version) + "/a", "older");
    write(replaced(version + 1) + "/b", "first");
    write(mine + "/b", "second");  // and there its process ended
    EXPECT_EQ(Resources(mine).GetLocalResVersionNumber(), version);
    EXPECT_EQ(readFile(mine + "/a") + readFile(mine + "/b"), "firstfirst");

    fs::remove(mine + "/b");  // by a phone that needs room
    const Resources now(mine);
    EXPECT_THAT(now.GetReloadResList(), ElementsAre("/a"));
    EXPECT_EQ(now.GetLocalResVersionNumber(), Resources::kPackagedVersion) << "it comes again";
}

struct UpdatedGameTest : PlayedShell {
    void SetUp() override {
        PlayedShell::SetUp();
        world->gate.files = folder + "offered";
        world->login.update = {.baseUrl = world->gate.url() + "/res", .version = kUpdate};
    }
    void TearDown() override {
        PlayedShell::TearDown();  // the downloads are gone
        StaticMgr::ReInit();
        BitmapLabel::forgetFonts();
    }
    void offer(const std::string& file, const std::string& bytes) {
        write(world->gate.files + file, bytes);
        world->login.update.files.push_back(file);
        world->login.update.bytes += static_cast<int>(bytes.size());
    }
    static std::string changed(const std::string& file, const std::string& from, const std::string& to) {
        std::string text = readFile(ASSETS + file);
        EXPECT_NE(text.find(from), text.npos) << file;
        return text.replace(text.find(from), from.size(), to);
    }
};

/// A table, a text and a picture that the client has read already.
TEST_F(UpdatedGameTest, TakesFilesIntoUseAtOnceAndKeepsThem) {
    offer("/static_data/StaticProvince.js", changed("/static_data/StaticProvince.js", "京津冀", "蓬莱仙岛"));
    offer("/static_data/lang/cn/CreatePanel.js",
          changed("/static_data/lang/cn/CreatePanel.js", "开始", "启程"));
    offer("/pic/open_station_ui.png", readFile(ASSETS "/pic/tip12years.png"));
    const Size before = frames::get("pic/open_station_ui.png")->size,
               after = frames::get("pic/tip12years.png")->size;
    ASSERT_NE(before.w, after.w);

    start();
    director::isWaiting = [] { return true; };  // for the downloads
    ASSERT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 蓬莱仙岛\nwait 700\ntap 蓬莱仙岛\nuntil 启程"));
    EXPECT_EQ(frames::get("pic/open_station_ui.png")->size.w, after.w);
    EXPECT_EQ(Resources(folder + "MyResource").GetLocalResVersionNumber(), kUpdate);

    // Somebody else's files don't rule the server in the program.
    startGame({.offscreen = true}, [](const Settings&) { return std::optional<std::string>(""); });
    StaticMgr::ReInit();
    EXPECT_EQ(StaticMgr::GetProvinceVec()->m_vec[0]->name, "京津冀");
    EXPECT_EQ(files::readReplaced("pic/open_station_ui.png"), "");
}

/// New goods have their pictures in an atlas that no version of the game knows; a later one takes some over.
TEST_F(UpdatedGameTest, AnAddedAtlasIsThereAtEveryStart) {
    const auto atlas = [&](const std::string& name, const std::string& frames) {
        offer("/ui/" + name + ".png", readFile(ASSETS "/pic/tip12years.png"));
        offer("/ui/" + name + ".plist",
              "<plist><dict><key>frames</key><dict>" + frames + "</dict></dict></plist>");
    };
    const auto frame = [](const std::string& name, const std::string& width) {
        return "<key>" + name + "</key><string>0,0,9,9,0,0," + width + ",9</string>";
    };
    const auto isInForce = [&](float shared) {
        return frames::find("tea.png") && frames::get("shared.png")->size.w == shared;
    };
    const auto lineHeight = [] { return BitmapLabel::write("1", "fonts/mapStationPopu.fnt", {})->size().h; };
    offer("/fonts/mapStationPopu.fnt", fontOf("mapStationPopu.png"));
    offer("/fonts/mapStationPopu.png", readFile(ASSETS "/pic/tip12years.png"));
    atlas("goods_z", frame("tea.png", "20") + frame("shared.png", "20"));
    EXPECT_NE(lineHeight(), 34);
    for (int version = kUpdate; version < kUpdate + 2; ++version) {
        world->login.update.version = version;
        start();
        director::isWaiting = [] { return true; };
        ASSERT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 京津冀"));
        EXPECT_TRUE(isInForce(version == kUpdate ? 20 : 30));
        EXPECT_EQ(lineHeight(), 34);
        http::shutDown();
        director::resetScene();
        newWorld();
        world->gate.files = folder + "offered";
        world->login.update = {.baseUrl = world->gate.url() + "/res"};
        atlas("goods_a", frame("shared.png", "30"));
    }
    for (const char* list : {"ui/goods_a.plist", "ui/goods_z.plist"}) frames::remove(list);
    start();
    ASSERT_TRUE(play("until lan1.png"));
    EXPECT_TRUE(isInForce(30));
}

TEST_F(UpdatedGameTest, ARunningGameReturnsWithTheUpdate) {
    makeItEasy();
    start();
    ASSERT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 北京"));
    offer("/static_data/StaticStation.js", changed("/static_data/StaticStation.js", "北京", "燕京"));
    director::isWaiting = [] { return true; };
    world->gameLine.push(CGAwardGettedNotice{
        .AwardGettedList = {{.BagId = BagType_Token, .GetNumber = 5, .Source = AWARD_SOURCE_SYSTEM_SEND}}});
    ASSERT_TRUE(until([] { return panel::AwardTipsListUI::isShown(); }));
    world->gameLine.cutAll();
    EXPECT_TRUE(play("until 健康游戏忠告\nuntil 燕京\nwait 1000\nuntil 燕京"));
    EXPECT_TRUE(panel::AwardTipsListUI::isShown()) << "nobody has read it yet";
    hostAnswers.LoginSuccess("guest", "", "", "");
    EXPECT_TRUE(play("until 健康游戏忠告\nuntil 燕京\nwait 1000"));
    EXPECT_FALSE(panel::AwardTipsListUI::isShown()) << "it is another one's";
}

TEST_F(UpdatedGameTest, AFailedUpdateSaysSoAndEveryNewLoginCanDownload) {
    offer("/a", "new");
    write(folder + "MyResource/a/in the way", "");
    start();
    director::isWaiting = [] { return true; };
    ASSERT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 更新失败"));
    fs::remove_all(folder + "MyResource/a");
    ASSERT_TRUE(play("tap 重试\nuntil 京津冀"));

    offer("/b", "newer");
    world->login.update.version = kUpdate + 1;
    hostAnswers.LoginSuccess("local", "", "", "");
    EXPECT_TRUE(until([] { return Resources::shared().GetLocalResVersionNumber() == kUpdate + 1; }, 10'000));
}

TEST_F(UpdatedGameTest, WhoeverLosesTheLineDoesNotWaitForABrokenFileAgain) {
    offer("/pic/a.png", "half of it");
    start();
    director::isWaiting = [] { return true; };
    ASSERT_TRUE(play("until lan1.png\ntap lan1.png\nuntil 京津冀"));
    const std::string fetched = folder + "MyResource" + kArrivals + "/pic/a.png";
    ASSERT_TRUE(fs::remove(fetched));
    world->gameLine.cutAll();
    ASSERT_TRUE(play("until 健康游戏忠告\nuntil 京津冀"));
    EXPECT_FALSE(fs::exists(fetched));
}

TEST_F(UpdatedGameTest, ALineLostInTheMiddleCostsOneButton) {
    for (const char* file : {"/a", "/b", "/c", "/d"}) offer(file, "new");
    const Listener silent;  // so that the download can't end before the line does
    const std::string files =
        std::exchange(world->login.update.baseUrl, "http://127.0.0.1:" + std::to_string(silent.port()));
    start();
    director::isWaiting = [] { return true; };
    ASSERT_TRUE(play("until lan1.png\ntap lan1.png"));
    ASSERT_TRUE(until([&] { return fs::exists(folder + "MyResource" + kArrivals + ".part"); }));
    world->loginLine.cutAll();
    world->login.update.baseUrl = files;
    EXPECT_TRUE(play("until 连接服务器失败\ntap 重试\nuntil 京津冀"));
    EXPECT_EQ(Resources::shared().GetReloadResList().size(), 4u);
}

}  // namespace
