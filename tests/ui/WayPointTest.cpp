#include "tests/player/HubStage.h"
#include "text/WayPointCellRenderer.h"
#include "text/WayPointPanel.h"
#include "ui/train/WayPointPanel.h"

namespace cell = texts::WayPointCellRenderer;
namespace text = texts::WayPointPanel;

namespace {

// Neighbours, the third of which isn't the player's
constexpr int kHome = 1, kNear = 2, kForeign = 3;

struct WayPoint : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        tell(CGStationListNotice{
            .StationList = {{.StationID = kHome, .Level = 1}, {.StationID = kNear, .Level = 1}}});
        const int far = StaticMgr::GetTrainVec()->m_vec.back()->id;
        edit(hub->railway)
            .NewTrainData({.InBagID = 1}, {.TrainTypeID = far,
                                           .SrcStationID = kHome,
                                           .InService = TRAIN_IN_SERVICE,
                                           .RangeLevel = 90,
                                           .SpeedLevel = 1,
                                           .WeightLevel = 1,
                                           .PowerLevel = 1});
        hub->SwitchTrain(1);
        auto& routes = edit(hub->railway).savedRoutes.emplace();
        routes[0] = {kNear, kHome};
        routes[1] = {kHome, kForeign};
        routes[2] = {};
        sent.clear();
    }
    void open() {
        auto* panel = make<WayPointPanel>();
        director::scene()->add(panel);
        panel->open();
        EXPECT_TRUE(play("wait 1100"));  // it flies in
    }
    /// By their order on the page.
    static std::vector<bool> enabled(Phrase<> word) {
        std::vector<bool> all;
        std::istringstream lines(script::tree());
        for (std::string line; std::getline(lines, line);)
            if (line.find("\"button\"") != line.npos && line.find("\"" + word() + "\"") != line.npos)
                all.push_back(line.find("\"enabled\":true") != line.npos);
        return all;
    }
};

TEST_F(WayPoint, OnlyFittingRoutesCanBeTaken) {
    open();
    EXPECT_EQ(enabled(cell::normal), (std::vector{true, false}));
    EXPECT_EQ(enabled(cell::automatic), (std::vector{false, false}));  // nobody drives the train
    EXPECT_EQ(enabled(cell::save), (std::vector{true, true}));

    edit(hub->railway)
        .setCaptain({.InBagID = 5}, {.CaptainTypeID = 1,
                                     .Dream = hub->railway.GetTrainData()->train.TrainTypeID,
                                     .Workdt = kNoon + 1e6,
                                     .IsWork = 1,
                                     .TrainID = 1,
                                     .Looks = 1});
    EXPECT_TRUE(play("wait 50"));
    EXPECT_EQ(enabled(cell::automatic), (std::vector{true, false}));
    views().showMap(CHINA_MAP_USETAGE_START_TRAIN, 1);
    ASSERT_TRUE(play("tap " + cell::automatic()));
    ASSERT_TRUE(hub->pending<CGCapSetWPReq>());
    EXPECT_EQ(hub->pending<CGCapSetWPReq>()->List.at(0).StationID, kNear);
}

TEST_F(WayPoint, AnEmptyTrainDepartsAfterAQuestion) {
    open();
    ASSERT_TRUE(play("tap " + cell::normal() + "\nuntil " + text::askStartEmpty() + "\ntap 是"));
    ASSERT_TRUE(hub->pending<CGStartTrainsReq>());
    EXPECT_EQ(hub->pending<CGStartTrainsReq>()->TrainID, 1);
}

TEST_F(WayPoint, ThePlannedRouteIsSaved) {
    open();
    edit(hub->railway).setRoute(1, {kHome});
    ASSERT_TRUE(play("tap " + cell::save()));
    EXPECT_TRUE(reads(text::planFirst()));
    ui::box().closeTop();
    edit(hub->railway).setRoute(1, {kHome, kNear});
    ASSERT_TRUE(play("tap " + cell::save()));  // the lower one
    tell(CGSetSaveWpRes{});
    EXPECT_TRUE(reads(cell::to(StaticMgr::GetStation(kNear)->name)));
    EXPECT_EQ(hub->railway.savedRoutes->at(1), (std::vector{kHome, kNear}));
}

TEST_F(WayPoint, AnIdleRunHasItsOwnButton) {
    edit(hub->railway).trainGuaJi = 1;
    open();
    EXPECT_EQ(enabled(cell::idle), (std::vector{true, false}));
    EXPECT_TRUE(enabled(cell::normal).empty());
    ASSERT_TRUE(play("tap " + cell::idle()));
    EXPECT_EQ(hub->pending<CGGjStartReq>()->Wpid, 0);
}

}  // namespace
