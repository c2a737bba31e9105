/*
 * Plays the lottery panel against the server's answers. The fixture gives 6000 crystals and a
 * running lottery at 50 a draw, then opens the panel. A tap asks for confirmation, a confirmed
 * draw blocks the buttons, and its answer updates the count and frees them.
 */
#include "foundation/Errors.h"
#include "panel/BuyGoldPanel.h"
#include "tests/player/HubStage.h"
#include "text/LotteryPanel.h"
#include "ui/shop/LotteryPanel.h"

namespace text = texts::LotteryPanel;

namespace {

struct Lottery : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        edit(hub->info).Crystal = 6000;
        edit(hub->lottery)
            .SetLir({.OpenType = 2,
                     .Cost = 50,
                     .StartTm = kNoon - 1.0,
                     .EndTm = 1.0 * kNoon + ONE_DAY,
                     .LastAwardGroupID = -1});
        auto* panel = make<LotteryPanel>();
        director::scene()->add(panel);
        panel->OnShow();
        director::step(1.1f);  // it flies in
    }
    void draw(const std::string& button) {
        ASSERT_TRUE(play("tap " + button + "\ntap 是"));
        director::step(0.01f);
    }
    static bool counts(int draws) {
        const std::string text = text::drawnToday(draws);
        // Compares what follows the line break. Without a break find() gives npos, npos + 1 wraps
        // to 0 and the whole text is compared.
        return reads(text.substr(text.find('\n') + 1));
    }
    bool asks() { return play("tap " + text::drawOnce()) && reads(text::askDrawOnce(50, "水晶")); }
};

TEST_F(Lottery, ADrawCountsAndNamesWhatItWon) {
    edit(hub->info).LotteryToday = 19950;
    ASSERT_TRUE(play("tap " + text::drawHundred()));
    EXPECT_TRUE(reads(text::askDrawHundred(5000, "水晶")));
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(sent.back(), "CGLotteryRunReq");
    director::step(0.01f);
    EXPECT_FALSE(asks());  // nothing can be touched until the answer
    tell(CGTokenChangeNotice{.Token = 10});
    constexpr int kShownAsWell = 3;  // no error in this answer
    tell(CGLotteryRunRes{.Context = 100, .Res = kShownAsWell, .AwardGroupId = 13});
    hub->update();
    // 19950 + 100 would be 20050, but the count shown stops at 20000.
    EXPECT_TRUE(counts(20000));
    EXPECT_TRUE(reads(SystemAnnounceData::FixParam("agid:13")));
    EXPECT_EQ(hub->info.Token, 60);
    EXPECT_TRUE(asks());
    ui::box().closeTop();
    // Just over half a day after noon a new day has begun, which resets the count, while the
    // lottery itself runs until the next noon.
    Clock::advance(ONE_DAY / 2 + 1);
    hub->update();
    director::step(0.01f);
    EXPECT_TRUE(counts(0));
}

TEST_F(Lottery, ARefusalLeavesTheCountAndFreesTheButtons) {
    draw(text::drawTen());
    tell(CGLotteryRunRes{.Context = 10, .Res = Error::closed});
    ui::box().closeTop();
    EXPECT_TRUE(counts(0));
    EXPECT_TRUE(asks());
}

TEST_F(Lottery, WithoutTheMoneyNothingIsSent) {
    // One crystal short of ten draws at 50.
    edit(hub->info).Crystal = 499;
    draw(text::drawTen());
    EXPECT_THAT(sent, testing::Not(testing::Contains("CGLotteryRunReq")));
    EXPECT_EQ(openedWith<panel::BuyGoldPanel>().page, BG_PANEL_TYPE_CAPTAIN);  // where crystals are sold
}

}  // namespace
