#include "tests/player/HubStage.h"
#include "ui/station/StationSysPanel.h"

namespace {

constexpr int kStation = 1, kTomorrow = 24 * 3600 * 1000;

struct StationDialogs : HubStage {
    StationSysPanel* opened() {
        edit(hub->railway).ActiveStation({.StationID = kStation, .Level = 3, .IsOpenCome = 1});
        edit(hub->railway).curSrcStation = kStation;
        auto* panel = make<StationSysPanel>();
        director::scene()->add(panel);
        panel->OnShow();
        return panel;
    }
    static int eventOf(int eventClass) {
        int id = 1;
        while (StaticMgr::GetEvent(id) && StaticMgr::GetEvent(id)->eventClass != eventClass) ++id;
        return id;
    }
};

TEST_F(StationDialogs, TheTickShowsWhatTheServerKnows) {
    opened();
    const std::string on = "set_up_fuxuan.png";
    EXPECT_TRUE(reads(on));
    for (const int result : {0, 5}) {  // switched off; then a refusal to switch it on
        ASSERT_TRUE(play("tap 接收中转客货"));
        tell(CGSetStationComeRes{.Res = result});
        ui::box().closeTop();
        EXPECT_FALSE(reads(on)) << result;
        EXPECT_EQ(hub->railway.GetCurSrcStationData()->station.IsOpenCome, 0);
    }
    connected = false;
    ASSERT_TRUE(play("tap 接收中转客货"));
    EXPECT_FALSE(reads(on));
}

TEST_F(StationDialogs, ARunningAdvertisementIsNamedWithItsEnd) {
    opened();
    const auto begins = [&](int eventClass) {
        tell(CGEventNotice{.EventID = eventClass,
                           .EventTypeID = eventOf(eventClass),
                           .StationID = kStation,
                           .EndTime = kNoon + double(kTomorrow)});
    };
    begins(EVENT_CLASS_TARGET_STATION_AD);
    EXPECT_TRUE(reads("结束"));
    begins(EVENT_CLASS_STATION_UPGRADE);  // goes first
    EXPECT_FALSE(reads("结束"));
}

TEST_F(StationDialogs, AnAdvertisementGoesToTheStationThatWasAskedAbout) {
    opened();
    ASSERT_TRUE(play("tap 广告"));
    edit(hub->railway).ActiveStation({.StationID = kStation + 1, .Level = 1});
    edit(hub->railway).curSrcStation = kStation + 1;
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(hub->pending<CGPostADReq>()->StationID, kStation);

    edit(hub->railway).curSrcStation = kStation;
    ui::box().closeAllWaits();
    ASSERT_TRUE(play("tap 定向广告\ntap 是"));
    EXPECT_TRUE(hub->pending<CGPostDirectADReq>());
}

}  // namespace
