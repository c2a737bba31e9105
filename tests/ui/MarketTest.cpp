/*
 * Drives the market and the investment plans by scripted taps and checks the requests they cause.
 * The fixture puts the player at a station and loads the sprites before a test opens the market.
 * The tests answer a pending request by hand and close the message box where one is in the way, so
 * that a purchase is finished before the next begins.
 */
#include "panel/InputNumPanel.h"
#include "tests/player/HubStage.h"
#include "text/MarketListUI.h"
#include "ui/shop/InvestPanel.h"
#include "ui/shop/MarketListUI.h"

namespace text = texts::MarketListUI;

namespace {

struct Market : HubStage {
    MarketListUI* market = nullptr;

    void SetUp() override {
        HubStage::SetUp();
        tell(CGStationListNotice{.StationList = {{.StationID = 1, .Level = 1}}});
        edit(hub->railway).curSrcStation = 1;
        frames::load("ui/rgba4444_004.plist");
    }
    void open() {
        // The object is made once and reused, so a second call shows what reopening resets.
        if (!market) director::scene()->add(market = make<MarketListUI>());
        market->open();
        EXPECT_TRUE(play("wait 1100"));  // it flies in
    }
    // Begins with a line break so that it can follow another command. The point lies on the first
    // row's buy button, and the last tap confirms.
    static constexpr const char* kBuyFirst = "\nwait 50\ntap 430,317\ntap 是";
};

TEST_F(Market, IncomeTakesNoTapAndSendsNothing) {
    open();
    ASSERT_TRUE(play("tap " + text::tabScore()));
    // Choosing the tab asks for the score. With that request forgotten, the empty list at the end
    // proves that the redraw didn't ask again.
    sent.clear();
    director::touchBegan(0, {430, 317});
    // The gold arrives while the finger is down, and the release must still open the box.
    tell(CGGoldChangeNotice{.Gold = 1});
    director::step(0.03f);
    director::touchEnded(0, {430, 317});
    EXPECT_TRUE(ui::box().GetShow());
    director::step(0.03f);
    EXPECT_THAT(sent, testing::IsEmpty());
}

TEST_F(Market, EveryTabBuysInItsOwnWay) {
    open();
    ASSERT_TRUE(play(kBuyFirst));
    ASSERT_TRUE(hub->pending<CGBuyTrainReq>());
    EXPECT_EQ(hub->pending<CGBuyTrainReq>()->TrainTypeID, hub->market.GetTrainMarketDataVec(10)[0].trainType);
    EXPECT_EQ(hub->pending<CGBuyTrainReq>()->Num, 1);
    tell(CGBuyItemRes{});
    ui::box().closeTop();

    ASSERT_TRUE(play("tap " + text::tabParts() + kBuyFirst));
    ASSERT_TRUE(hub->pending<CGBuyPartReq>());
    EXPECT_EQ(hub->pending<CGBuyPartReq>()->PartTypeID, hub->market.GetPartDataVec(10)[0].part);
    EXPECT_EQ(hub->pending<CGBuyPartReq>()->Coid, 0);
    tell(CGBuyItemRes{});
    ui::box().closeTop();

    shown.clear();
    // Gems need an amount first, so a number panel opens instead of a confirmation.
    ASSERT_TRUE(play("tap " + text::tabGems() + "\ntap 购买"));
    EXPECT_THAT(shown, testing::ElementsAre("open InputNumPanel"));
    EXPECT_EQ(openedWith<panel::InputNumPanel>().purpose, InputNum_Type_BuyTrain);

    ASSERT_TRUE(play("tap " + text::tabScore() + "\nwait 50"));
    tell(CGMoneyScoreRes{.Score = 777});
    EXPECT_TRUE(reads(text::score(777)));
    ASSERT_TRUE(play(kBuyFirst));
    ASSERT_TRUE(hub->pending<CGMoneyScoreBuyReq>());
    EXPECT_EQ(hub->pending<CGMoneyScoreBuyReq>()->Idx, StaticMgr::GetMoneyScoreShopKv()->m_vec[0]->id);
    tell(CGMoneyScoreBuyRes{});
    // The purchase changes the score, so its answer makes the client ask for the new one.
    EXPECT_TRUE(hub->pending<CGMoneyScoreReq>());
}

TEST_F(Market, SearchLastsUntilAnotherTabOrOpening) {
    open();
    const auto name = [&](size_t i) { return hub->market.GetTrainMarketDataVec(10)[i].GetStb()->name; };
    // The escaped break reaches the script as part of the typed text and ends the input, while the
    // plain one ends the script's line.
    const std::string find =
        "tap " + text::searchHint() + "\ntype " + name(1) + "\\n\ntap " + text::search() + "\nwait 50";
    ASSERT_TRUE(play("tap arrow2_up.png\n" + find));
    // The search starts after turning the page, so it has to go back to the first page to show its
    // single result.
    EXPECT_TRUE(reads("001/001"));
    // A redraw for an unrelated reason must keep the search.
    hub->changes.report(Change::Parts);
    EXPECT_FALSE(reads(name(0)));
    ASSERT_TRUE(play("tap " + text::tabParts() + "\ntap " + text::tabTrains()));
    EXPECT_TRUE(reads(name(0)));
    // Nothing is typed here: the name has survived the change of tabs, though its search had
    // ended.
    ASSERT_TRUE(play("tap " + text::search() + "\nwait 50"));
    EXPECT_FALSE(reads(name(0)));
    open();
    EXPECT_TRUE(reads(name(0)));
}

TEST_F(Market, FameOpensAtLevel90) {
    edit(hub->info).Level = 89;
    open();
    EXPECT_FALSE(reads(text::tabFame()));
    edit(hub->info).Level = 90;
    // Four changes are used up and one is left, so after the next one the text shows 0 and a
    // further tap sends nothing.
    edit(hub->info).FameStoreFreshNum = 4;
    // The open panel learns of the new level through this report and then offers the tab.
    hub->changes.report(Change::Level);
    const auto& goods = StaticMgr::GetFameStore()->m_vec;
    tell(CGFameStoreNotice{
        .FameList = {{.ProductID = goods[0]->id, .HasBuy = 1}, {.ProductID = goods[1]->id}}});
    ASSERT_TRUE(
        play("wait 50\ntap " + text::tabFame() + "\nwait 50\ntap 购买\ntap 是"));  // the first is sold
    ASSERT_TRUE(hub->pending<CGBuyFameProductReq>());
    EXPECT_EQ(hub->pending<CGBuyFameProductReq>()->ProductID, goods[1]->id);
    tell(CGBuyFameProductRes{});
    ASSERT_TRUE(play("tap " + text::change() + "\ntap 是"));
    tell(CGFameStoreNotice{.FameList = {{.ProductID = goods[2]->id}}});
    tell(CGRandomFameProductRes{});
    EXPECT_TRUE(reads(text::changesLeft(0)));
    EXPECT_TRUE(reads(goods[2]->name));
    sent.clear();
    // The script's result isn't checked, as a tap may find no target any more; what matters is
    // that nothing is sent.
    play("wait 500\ntap " + text::change() + "\ntap 是");
    EXPECT_THAT(sent, testing::IsEmpty());
}

TEST_F(Market, PlansMarkWhatTheyHavePaid) {
    const auto& rows = StaticMgr::GetInvest(1)->m_vec;
    // Exactly the second row's level, so the purchase marks two rows as paid.
    edit(hub->info).Level = rows[1]->level;
    auto* plans = make<InvestPanel>();
    director::scene()->add(plans);
    plans->open();
    const auto marks = [] {
        const std::string tree = script::tree();
        int count = 0;
        // Goes one character past a match, since find() would otherwise return the same place
        // forever.
        for (size_t at = 0; (at = tree.find("invest_get.png", at)) != std::string::npos; ++at) ++count;
        return count;
    };
    ASSERT_TRUE(play("wait 1100\ntap 购买\ntap 是"));
    EXPECT_EQ(marks(), 0);
    ASSERT_TRUE(hub->pending<CGThirdBuyReq>());
    tell(CGInvestNotice{.InvestList = {{.InvestID = 100}}});
    tell(CGThirdBuyRes{});
    ui::box().closeTop();
    director::step(0.01f);
    EXPECT_EQ(marks(), 2);
    sent.clear();
    play("tap 购买\ntap 是");
    EXPECT_THAT(sent, testing::IsEmpty());
}

}  // namespace
