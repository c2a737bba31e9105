#include "tests/player/HubStage.h"
#include "text/BuyGoldPanel.h"
#include "ui/shop/BuyGoldPanel.h"

namespace text = texts::BuyGoldPanel;

namespace {

struct Store : HubStage {
    void open(int page) { HubStage::open<BuyGoldPanel>({.page = page}); }
    static int priceOf(int commodity) { return StaticMgr::GetCommodity(commodity)->price; }
};

TEST_F(Store, CardsKeepThePricesThatTheyWereLaidOutWith) {
    edit(hub->info).BuyTokenDiscount = 50;
    edit(hub->info).CrystalTokenEndTm = kNoon + 1000.0;
    open(0);  // an unknown page: tokens
    EXPECT_TRUE(reads(text::gems(priceOf(104) / 2)));
    Clock::setManual(kNoon + 2000);
    hub->changes.report(Change::Money);
    director::step(0.01f);
    EXPECT_TRUE(reads(text::gems(priceOf(104) / 2)));

    edit(hub->info).GreenCrystalDiscount = 50;  // begins later
    edit(hub->info).GreenCrystalEndTm = kNoon + 1e6;
    ASSERT_TRUE(play("tap 绿水晶"));
    EXPECT_TRUE(reads(text::gems(priceOf(1388))));
}

TEST_F(Store, CaptainsAreHiredUntilTheirPlacesRunOut) {
    edit(hub->info).CapMaxNum = 499;
    open(BG_PANEL_TYPE_CAPTAIN);
    ASSERT_TRUE(play("tap arrow2_up.png"));
    EXPECT_TRUE(reads("02/02"));
    ASSERT_TRUE(play("tap 司机"));  // the page shown already stays where it is
    EXPECT_TRUE(reads("02/02"));
    ASSERT_TRUE(play("tap arrow2_up.png\ntap 430,315\ntap 是"));
    EXPECT_EQ(sent.back(), "CGThirdBuyReq");
    tell(CGThirdBuyRes{});
    ui::box().closeTop();

    edit(hub->info).CapMaxNum = 500;
    sent.clear();
    ASSERT_TRUE(play("tap 430,315"));
    EXPECT_TRUE(reads(text::captainSlotsFull()));
    EXPECT_THAT(sent, testing::IsEmpty());
}

}  // namespace
