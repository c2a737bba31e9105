// What the program is told, and the store behind the gem dialog.
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <thread>

#include "engine/Files.h"
#include "host/Host.h"
#include "host/MyIapDelegate.h"
#include "host/Payments.h"
#include "host/Settings.h"
#include "host/WebView.h"

namespace {

TEST(SettingsTest, TheFileNamesEverySettingWithAValueThatItTakes) {
    const std::string folder = testing::TempDir() + "settings" + std::to_string(getpid()),
                      path = folder + "/settings.conf";
    std::filesystem::remove_all(folder);
    Settings settings;
    settings.readFile(path);  // writes it
    std::ofstream(path).close();
    settings.readFile(path);  // also into an empty one, which a full disk may have left
    std::stringstream written;
    written << std::ifstream(path).rdbuf();
    std::ofstream changed(path);
    int count = 0;
    for (std::string line; std::getline(written, line); ++count)
        changed << (line.starts_with("#") && line[1] != ' ' ? line.substr(1) : line) << "\n";
    changed
        << "size = 800x480\nforum = http://a.example/?b=c # d\nsilent = perhaps\nnew-game = yes\nnonsense\n";
    changed.close();
    ASSERT_GT(count, 40);

    testing::internal::CaptureStderr();
    settings.readFile(path);
    const std::string complaints = testing::internal::GetCapturedStderr();
    std::filesystem::remove_all(folder);
    for (const char* line : {"silent = perhaps", "new-game = yes", "nonsense"})
        EXPECT_NE(complaints.find(line), complaints.npos) << line;
    EXPECT_EQ(std::count(complaints.begin(), complaints.end(), '\n'), 3) << complaints;
    EXPECT_EQ(settings.width * 1000 + settings.height, 800480);
    EXPECT_EQ(settings.forum, "http://a.example/?b=c # d");
    EXPECT_EQ(settings.publisher, Settings().publisher);
    EXPECT_FALSE(settings.newGame || settings.silent);
}

TEST(SettingsTest, CommandLine) {
    const auto read = [](Settings& settings, std::vector<std::string> words) {
        std::vector<char*> pointers{nullptr};
        for (std::string& word : words) pointers.push_back(word.data());
        const char* problem = settings.readCommandLine(static_cast<int>(pointers.size()), pointers.data());
        return std::string(problem ? problem : "");
    };
    Settings settings;
    EXPECT_EQ(read(settings, {"--gate", "http://b.example", "--user", "u1", "--token", "t1", "--size",
                              "960x640", "--silent"}),
              "");
    EXPECT_EQ(settings.gate + settings.user + settings.token, "http://b.exampleu1t1");
    EXPECT_TRUE(settings.silent && settings.width == 960);
    EXPECT_NE(settings.dataPath(), Settings().dataPath()) << "its players and orders have the same numbers";
    EXPECT_EQ(settings.dataPath(), Settings{.gate = settings.gate + "/"}.dataPath());
    EXPECT_NE(read(settings, {"--user"}), "");
    EXPECT_NE(read(settings, {"--size", "0x640"}), "");
    EXPECT_NE(read(settings, {"--size", "960x640x"}), "");
    EXPECT_NE(read(settings, {"gate"}), "");
}

TEST(WebViewTest, ShowsTheWordsOfAnyPage) {
    const std::pair<std::string, const char*> cases[] = {
        {"<!DOCTYPE html><html><head><title>t</title><style>p{}</style></head><body><script>if (a < b) c();"
         "</script><h2>One</h2>\n<p>Two  <b>three</b>\nfour<p>Five<br>six<ul><li>a<li>b</ul></body></html>",
         "One\n\nTwo three four\n\nFive\nsix\n\na\nb"},
        {"&ldquo;&#8212;&#x4F60;&hellip;&rdquo; a &lt; b &amp;amp; <!-- not > this --> &copy;",
         "“—你…” a < b &amp; ©"},
        {"<table><tr><td>姓名<td>年龄<tr><td>甲</td><td>9</td></table>", "姓名 年龄\n甲 9"},
        {"<meta charset=gb2312><p>\xC4\xE3\xBA\xC3", "你好"},
        {"<header><h1>铁路</h1></header>欢\xE8\xBF来<hr>到\xE4", "铁路\n\n欢来\n到"},  // cut in mid-character
        {"你好", "你好"},
        {"", ""},
        {"<p", ""},
    };
    for (const auto& [page, words] : cases) EXPECT_EQ(WebView::plainText(page), words) << page;
    std::string deep = "top";
    for (int i = 0; i < 100'000; ++i) deep += "<b>";
    EXPECT_EQ(WebView::plainText(deep + "deep").substr(0, 3), "top");
}

TEST(Payments, AreKeptForTheirPlayerUntilTheServerKnows) {
    static const std::string folder = testing::TempDir() + "payments" + std::to_string(getpid()) + "/";
    std::atexit([] { std::filesystem::remove_all(folder); });  // other tests pay, too
    files::setWritablePath(folder);
    files::writeWhole(folder + "payments", "1 1001 0\n2 1001 0\n2 1002 0\n3 1001 1\n-4 1002 0\n5 10");
    const auto report = [](int64_t order) { hostAnswers.BuyProductResult(order, true); };
    for (const int64_t early : {2, 9}) std::thread(report, early).join();
    payments::open();
    report(-4);
    using Orders = std::vector<int64_t>;
    EXPECT_EQ(payments::unconfirmed(1001), (Orders{3, 9})) << "nobody here has begun 9";
    EXPECT_EQ(payments::unconfirmed(1002), (Orders{2, -4, 9})) << "who has begun 2 last";
    payments::confirmed(1001, 2);
    payments::confirmed(1001, 3);
    payments::confirmed(1002, 9);
    payments::begun(1002, -4);  // the server counts anew
    EXPECT_EQ(payments::unconfirmed(1001), Orders());
    EXPECT_EQ(files::readPath(folder + "payments"),
              "1 1001 0\n2 1001 0\n2 1002 1\n3 1001 0\n9 0 0\n-4 1002 0\n");
    for (int64_t order = 100; order < 200; ++order) payments::begun(1001, order);  // and never paid
    EXPECT_EQ(payments::unconfirmed(1002), Orders{2});
}

TEST(GemStore, SellsWhatItKnows) {
    MyIapDelegate& store = MyIapDelegate::shared();
    store.init();
    store.init();
    EXPECT_EQ(store.products().size(), 8u);
    EXPECT_EQ(store.GetProductInfoByCoid(145).price, "￥\u00A0648.00");
    EXPECT_EQ(store.GetProductInfoByCoid(138).description,
              "获得56个宝石，可用于游戏内购买各种稀有机车及点卷。");
    EXPECT_EQ(store.GetProductInfoByCoid(137).title, "未知");

    std::string paid;
    host.Buy = [&](const std::string& product, int64_t order, const std::string& extra) {
        paid = product + extra;
        hostAnswers.BuyProductResult(order, true);
    };
    int64_t reported = 0;
    store.onPaid = [&](int64_t order, bool good) { reported = good ? order : -order; };
    EXPECT_FALSE(store.Buy(146, 1, ""));
    EXPECT_EQ(paid, "");
    EXPECT_TRUE(store.Buy(139, 1ll << 60, "x"));
    EXPECT_EQ(paid, "228baoshix");
    EXPECT_EQ(reported, 0) << "the answer comes in a later frame";
    director::step(0);
    EXPECT_EQ(reported, 1ll << 60);
    store.onPaid = {};
    host = {};
}

}  // namespace
