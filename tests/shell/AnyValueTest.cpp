// No value in a message ends the game. On their way the server's answers and news get odd values, and more
// are pushed, while the dialogs that show them are open. ODD_SEEDS=17 repeats the seed that failed,
// ODD_SEEDS=100-200 looks for others.
#include <map>
#include <set>

#include "engine/FrameLists.h"
#include "engine/Menu.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "shell/Game.h"
#include "shell/SocketGame.h"
#include "tests/shell/OddMessages.h"
#include "tests/shell/PlayedShell.h"
#include "widgets/Ui.h"

namespace {

struct AnyValue : PlayedShell {
    std::map<int, std::string> told;  // what the server has really said, the last of each kind
    std::set<int> asked;              // replies to what the open dialog has asked

    void SetUp() override {
        PlayedShell::SetUp();
        world->login.everyoneHasARole = true;
        world->game.passGuide = 1;
        world->game.beginnings = {"rich", "zone", "leader", "trader"};
        start();
        ASSERT_TRUE(play("until lan1.png\ntap lan1.png"));
    }
    static bool hasPlayer() { return g_pMain && g_pMain->GetSocketGame() && g_pMain->railway()->hub(); }
    static bool isInGame() { return hasPlayer() && hub().guidePassed() && !reads("《健康游戏忠告》"); }
    /// Logs in, again if need be, and hears the truth until then.
    void comeIn() {
        world->gameLine.changes = [this](int id, const std::string& body) { told[id] = body; };
        if (hasPlayer()) world->gameLine.cutAll();
        ASSERT_TRUE(until([] {
            if (reads("重试")) play("tap 重试");
            return isInGame() && !hub().railway.trains().empty();
        }));
        while (ui::box().GetShow()) ui::box().closeTop();
        world->gameLine.changes = [this](int id, std::string& body) {
            const MessageInfo* message = messageInfo(Protocol::Game, id);
            if (!message) return;
            if (std::string_view(message->name).ends_with("Req")) asked.insert(message->reply);
            else if (!body.empty()) body = oddBody(*message, told[id] = body);
        };
    }
    void push(int id) {
        const auto last = told.find(id);
        const bool madeUp = last == told.end() || below(4) == 0;
        const std::string body = oddBody(*messageInfo(Protocol::Game, id), madeUp ? "" : last->second);
        if (body.size() + kFrameHeader <= kFrameMax) world->gameLine.push(id, body);
    }
    static void tapSomeButton() {
        std::vector<FrameLists::Seen> buttons;
        FrameLists::seen(director::scene(), buttons);
        std::erase_if(buttons, [](const auto& seen) { return !dynamic_cast<MenuItem*>(seen.node.get()); });
        if (buttons.empty()) return;
        const Vec2 at = buttons[static_cast<size_t>(below(buttons.size()))].box.centre();
        director::touchBegan(0, at);
        director::frame();
        director::touchEnded(0, at);
    }
};

TEST_F(AnyValue, LeavesTheGameRunning) {
    unsigned first = 1, last = 1;
    if (const char* seeds = std::getenv("ODD_SEEDS"))
        if (std::sscanf(seeds, "%u-%u", &first, &last) == 1) last = first;
    std::vector<int> news;
    for (const MessageInfo& message : allMessages(Protocol::Game))
        if (!std::string_view(message.name).ends_with("Req")) news.push_back(message.id);
    for (unsigned seed = first; seed <= last; ++seed) {
        dice.seed(seed);
        std::ranges::shuffle(news, dice);
        size_t next = 0;
        int stillOpen = 0;
        for (int i = 0; i < static_cast<int>(Panel::None); ++i) {
            SCOPED_TRACE("seed " + std::to_string(seed) + ", dialog " + std::to_string(i));
            const auto panel = static_cast<Panel>(i);
            push(CGPlayerInfoNotice::kId);  // it closes all dialogs
            until([] { return false; }, 200);
            if (!isInGame()) comeIn();
            asked.clear();
            panels().show(panel, {.numbers = {below(6), below(6), below(6)}});
            for (int round = 0; round < 6; ++round) {
                for (int more = 0; more < 3; ++more) push(news[next++ % news.size()]);
                for (const int reply : std::set(asked))
                    if (reply) push(reply);
                for (int frames = below(10); frames >= 0; --frames) director::frame();
                tapSomeButton();
            }
            stillOpen += panels().isShown(panel);
            panels().close(panel);
        }
        EXPECT_GT(stillOpen, 60) << "of seed " << seed << ": the others have seen little of it";
    }
}

}  // namespace
