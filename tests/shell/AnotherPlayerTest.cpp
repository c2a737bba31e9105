// Several players share a phone, and so a running game: nobody meets anything of the one before him, and each
// gets what he has paid for.
#include <regex>
#include <thread>

#include "foundation/media/SoundFactory.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "scenes/SceneStationPlatform.h"
#include "tests/shell/PlayedShell.h"
#include "widgets/Ui.h"

namespace {

struct AnotherPlayer : PlayedShell {
    void SetUp() override {
        PlayedShell::SetUp();
        makeItEasy();
        start();
        ASSERT_TRUE(play("until lan1.png"));
    }
    void comesIn(const std::string& user, const std::string& token = "") {
        const Weak<GamePlayer> last = g_pGamePlayer;
        hostAnswers.LoginSuccess(user, token, "", "");
        ASSERT_TRUE(until([&] {
            return !last && hasHub() && !hub().railway.trains().empty() && !reads("《健康游戏忠告》");
        }));
    }
    template <class T>
    static T& find(Node& in = *director::scene()) {
        T* found = nullptr;
        const std::function<void(Node&)> look = [&](Node& node) {
            if (auto* it = dynamic_cast<T*>(&node)) found = it;
            for (const auto& child : node.children()) look(*child);
        };
        look(in);
        return *found;
    }
    /// The map and a platform, without what moves.
    static std::string screens() {
        play("wait 1000");
        std::string all = script::tree();
        views().showStation();
        play("wait 1000");
        all += script::tree();
        return std::regex_replace(all, std::regex("\\d{4}\\.png"), ".png");
    }
};

TEST_F(AnotherPlayer, MeetsNothingOfTheLastOne) {
    comesIn("sister");
    const std::string own = screens();
    comesIn("brother", "name:小乙");
    for (int i = 0; i < 5; ++i) find<ChinaMap>().OnZoomDown();
    find<ChinaMap>().SetTrainShow(false);
    find<SceneStationPlatform>().SetShowGoodsMode(1);
    SoundFactory::SharedSoundFactory().SetSoundEnable(false);
    ui::notice("a notice");
    ui::ask("a question", {});
    comesIn("sister");
    EXPECT_EQ(screens(), own);
    EXPECT_EQ(g_pMain->nickname(), "");
    EXPECT_TRUE(SoundFactory::SharedSoundFactory().GetSoundEnable());
}

TEST_F(AnotherPlayer, GetsNoGemsThatTheLastOneHasPaid) {
    int64_t order = 0;
    host.Buy = [&](const std::string&, int64_t opened, const std::string&) { order = opened; };
    const auto buy = [&] {
        hub().ReqBuyGem(139);
        ASSERT_TRUE(until([&] { return order != 0; }));
    };
    const auto gemsOf = [&](const char* user) {
        comesIn(user);
        until([] { return false; }, 500);
        return hub().info.Rmb;
    };
    const int before = gemsOf("sister");
    buy();
    const int64_t cancelled = std::exchange(order, 0);
    hostAnswers.BuyProductResult(cancelled, false);
    ASSERT_EQ(gemsOf("brother"), before);
    buy();

    // The phone ends the game behind the payment.
    const Ref<ServedWorld> kept = world.get();
    director::resetScene();
    std::thread([&] { hostAnswers.BuyProductResult(order, true); }).join();
    director::resetScene();
    kept->scheduleUpdate();
    director::scene()->add(kept);
    start();
    ASSERT_TRUE(play("until lan1.png"));
    EXPECT_EQ(gemsOf("sister"), before);
    for (int again = 0; again < 2; ++again) {
        EXPECT_EQ(gemsOf("brother"), before + 228);
        EXPECT_EQ(gemsOf("sister"), before);
        hostAnswers.BuyProductResult(order, true);
    }
}

}  // namespace
