/*
 * Checks that an open dialog follows the server's data without disturbing the player's input.
 * Restless fetches a score, listens to a push and replaces its button at every redraw. The tests
 * send notices or move the clock during a touch or after typing, then compare taps, text and
 * requests.
 */
#include "player/GameDialog.h"
#include "tests/player/HubStage.h"

namespace {

/// Makes its button anew at every redraw.
struct Restless : GameDialog {
    Restless() : GameDialog(Entry::Appears) {}
    void build() override {
        // Made here and not in refresh(), so that a redraw doesn't replace the field and lose what
        // was typed.
        name = input({480, 500}, {});
        onPush<CGDiscountTicketMyNotice>([this](const auto& notice) { tickets = notice.Num; });
        refreshOn({Change::Money});
    }
    void opened() override { fetch(CGMoneyScoreReq{}, score, {.wait = kNoWaitBox}); }
    void refresh() override {
        if (shown) shown->removeFromParent();
        Board on = page();
        shown = on.node();
        on.button({480, 320}, Look::Blue, fmt("%d and %d", tickets, score.Score), [this] { ++taps; });
        on.label({480, 200}, fmt("tokens%d", hub().info.Token));
        // The comparison is strict: the sale is over as soon as the clock reaches end.
        on.label({480, 100}, hub().GetSvrTm() < end ? "on sale" : "over");
    }
    int64_t end = hub().GetSvrTm() + 60'000;
    Node* shown = nullptr;
    MyInput* name = nullptr;
    CGMoneyScoreRes score;
    int tickets = 0, taps = 0;
};

struct LiveViews : HubStage {
    Restless* dialog = nullptr;
    void SetUp() override {
        HubStage::SetUp();
        director::scene()->add(dialog = make<Restless>());
        dialog->open();
    }
};

TEST_F(LiveViews, ARedrawTakesNeitherTheButtonNorTheTypedText) {
    director::touchBegan(0, {480, 320});
    // The redraw falls between press and release, and the tap must still count. The notice carries
    // a gain, so 50 tokens become 55.
    tell(CGTokenChangeNotice{.Token = 5});
    director::step(0.03f);
    director::touchEnded(0, {480, 320});
    EXPECT_EQ(dialog->taps, 1);
    EXPECT_TRUE(reads("tokens55"));

    ASSERT_TRUE(play("tap 480,500\ntype x\\n"));
    tell(CGTokenChangeNotice{.Token = 5});
    EXPECT_TRUE(reads("tokens60"));
    EXPECT_TRUE(reads("on sale"));
    Clock::setManual(kNoon + 60'000);  // nothing but the clock says that it is over
    ASSERT_TRUE(play("until over"));
    EXPECT_EQ(dialog->name->GetContentStr(), "x");
    // The one request belongs to the opening; redraws must not fetch again.
    EXPECT_THAT(sent, testing::ElementsAre("CGMoneyScoreReq"));
}

TEST_F(LiveViews, ARestingThumbDelaysNothing) {
    // This finger rests beside the button, so the redraw may not wait for its release.
    director::touchBegan(1, {900, 320});
    tell(CGTokenChangeNotice{.Token = 5});
    EXPECT_TRUE(reads("tokens55"));
}

TEST_F(LiveViews, AnswersAndPushesAreShownWhileItIsOpen) {
    tell(CGMoneyScoreRes{.Score = 7});
    tell(CGDiscountTicketMyNotice{.Num = 3});
    EXPECT_TRUE(reads("3 and 7"));
    dialog->OnHide();
    tell(CGDiscountTicketMyNotice{.Num = 4});
    EXPECT_EQ(dialog->tickets, 3);
}

}  // namespace
