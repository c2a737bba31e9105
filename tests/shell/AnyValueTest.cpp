// No value in a message ends the game. On their way the server's answers and news get odd values, and more
// are pushed, while the dialogs that show them are open. ODD_SEEDS=17 repeats the seed that failed,
// ODD_SEEDS=100-200 looks for others.
#include <map>
#include <ranges>
#include <set>

#include "engine/FrameLists.h"
#include "engine/Menu.h"
#include "foundation/media/SoundFactory.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "shell/Game.h"
#include "shell/SocketGame.h"
#include "tests/player/AnyOpening.h"
#include "tests/shell/OddMessages.h"
#include "tests/shell/PlayedShell.h"
#include "widgets/Dialog.h"
#include "widgets/MyPageList.h"
#include "widgets/Ui.h"
namespace {

/// The first few, or those that ODD_SEEDS names.
auto seeds(unsigned last) {
    unsigned first = 1;
    if (const char* named = std::getenv("ODD_SEEDS"))
        if (std::sscanf(named, "%u-%u", &first, &last) == 1) last = first;
    return std::views::iota(first, last + 1);
}

bool isRequest(const MessageInfo& message) { return std::string_view(message.name).ends_with("Req"); }

struct AnyValue : PlayedShell {
    std::map<int, std::string> told;  // what the server has really said, the last of each kind
    std::set<int> asked;              // replies to what the open dialog has asked

    ~AnyValue() override { SoundFactory::SharedSoundFactory().SetSoundEnable(true); }  // may be tapped away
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
            if (isRequest(*message)) asked.insert(message->reply);
            else if (!body.empty()) body = oddBody(*message, told[id] = body);
        };
    }
    void push(int id) {
        const auto last = told.find(id);
        const bool madeUp = last == told.end() || below(4) == 0;
        const std::string body = oddBody(*messageInfo(Protocol::Game, id), madeUp ? "" : last->second);
        if (body.size() + kFrameHeader <= kFrameMax) world->gameLine.push(id, body);
    }
    static bool hasRows(Node* node) {
        if (!node || !node->isVisible()) return false;
        if (const auto* list = dynamic_cast<PageGrid*>(node); list && list->GetItemNum() > 0) return true;
        return std::ranges::any_of(node->children(), [](const auto& child) { return hasRows(child.get()); });
    }
    static void turnSomeTab(Node* node) {
        if (!node || !node->isVisible()) return;
        const auto children = node->children();
        if (auto* tabs = dynamic_cast<Tabs*>(node)) {
            const int tab = children.empty() ? 0 : below(children.size());
            if (!children.empty() && tabs->item(tab)->isVisible()) tabs->choose(tab);
        } else {
            for (const auto& child : children) turnSomeTab(child.get());
        }
    }
    static void tapSomeButton() {
        std::vector<FrameLists::Seen> buttons;
        FrameLists::seen(director::scene(), buttons);
        std::erase_if(buttons, [](const auto& seen) { return !dynamic_cast<MenuItem*>(seen.node.get()); });
        if (buttons.empty()) return;
        // Mostly one of the foremost: what lies behind a dialog or a box can't be tapped.
        const size_t fromFront =
            static_cast<size_t>(below(below(3) ? std::min<size_t>(buttons.size(), 12) : buttons.size()));
        const Vec2 at = buttons[buttons.size() - 1 - fromFront].box.centre();
        director::viewSeen();
        director::touchBegan(0, at);
        director::frame();
        director::touchEnded(0, at);
    }
};

TEST_F(AnyValue, LeavesTheGameRunning) {
    std::vector<int> news;
    for (const MessageInfo& message : allMessages(Protocol::Game))
        if (!isRequest(message)) news.push_back(message.id);
    std::vector<AnyOpening> dialogs = openings(AllPanels{});
    const std::function<int()> number = [] { return below(6); };
    for (const unsigned seed : seeds(3)) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        dice.seed(seed);
        std::ranges::shuffle(news, dice);
        std::ranges::shuffle(dialogs, dice);
        size_t next = 0;
        std::set<Panel> seen, withRows;
        const auto goOn = [&] {
            for (int more = 0; more < 8; ++more) push(news[next++ % news.size()]);
            for (const int reply : std::set(asked))
                if (reply) push(reply);
            for (int frames = below(10); frames >= 0; --frames) director::frame();
            for (const auto& [panel, open] : dialogs) {
                if (!panels().isShown(panel)) continue;
                seen.insert(panel);
                if (hasRows(panels().find(panel))) withRows.insert(panel);
            }
            tapSomeButton();
        };
        const auto beginAnew = [&] {
            push(CGPlayerInfoNotice::kId);  // it closes all dialogs
            until([] { return false; }, 20);
            if (!isInGame()) comeIn();
            while (ui::box().GetShow()) ui::box().closeTop();
            asked.clear();
        };
        for (const auto& [panel, open] : dialogs) {
            SCOPED_TRACE(panel);
            for (int round = 0; round < 6; ++round) {
                if (round % 2 == 0) beginAnew();
                if (!panels().isShown(panel)) open({number});
                turnSomeTab(panels().find(panel));
                goOn();
            }
        }
        EXPECT_GT(seen.size(), 100u) << "the others have heard little of it";
        EXPECT_GT(withRows.size(), 20u);
    }
}

using AnyLoginValue = PlayedShell;

TEST_F(AnyLoginValue, LeavesTheGameRunning) {
    for (const unsigned seed : seeds(2)) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        dice.seed(seed);
        world->loginLine.changes = [](int id, std::string& body) {
            const MessageInfo* message = messageInfo(Protocol::Login, id);
            if (message && !isRequest(*message) && !body.empty()) body = oddBody(*message, body);
        };
        start();
        play("until lan1.png\ntap lan1.png");
        for (int i = 0; i < 3; ++i) {
            world->loginLine.push(CLHBUserInfoNotice::kId,
                                  oddBody(*messageInfo(Protocol::Login, CLHBUserInfoNotice::kId)));
            until([] { return false; }, 100);
        }
        TearDown();
        SetUp();
    }
}

}  // namespace
