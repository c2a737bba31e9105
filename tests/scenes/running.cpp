// The view of a train on its way, and who passes it.
#include "foundation/Func.h"
#include "scenes/RunScene.h"
#include "tests/scenes/TrainStage.h"

namespace {

class RunTest : public TrainStage {
 protected:
    void SetUp() override {
        TrainStage::SetUp();
        director::scene()->add(view = make<RunScene>());
    }
    void ride(int train) {
        edit(hub.railway).GetTrainDataByID(train)->train.DestStationID = kHere;
        view->ShowTrain(train);
    }
    static int trains(const Node* in) {
        int found = dynamic_cast<const SceneTrain*>(in) != nullptr;
        for (const Ref<Node>& child : in->children()) found += trains(child.get());
        return found;
    }
    int trains() const { return trains(view); }

    RunScene* view;
};

TEST_F(RunTest, SomebodyPassesEveryFiveMinutes) {
    ride(kTrain);
    double now = 0;
    for (const auto& [time, seen] : {std::pair(299, 1), {301, 2}, {333, 2}, {337, 1}, {599, 1}, {601, 2}}) {
        pass(static_cast<float>(time - now));
        now = time;
        EXPECT_EQ(trains(), seen) << time;
    }
}

TEST_F(RunTest, DuringTheSettlementAnybodyPassesWithoutAWord) {
    int asked = 0;
    hub.setLine([&](const Outgoing& out) { return asked += out.id == CGAlliedMemberListReq::kId, false; });
    CGAlliedInfoNotice own{.AlliedID = 1, .CurMember = 2};
    hub.on(own);
    ride(kTrain);
    for (const auto& [minute, requests, seen] : {std::tuple(29, 0, 2), {30, 1, 1}}) {
        Func::setServerClock([time = int64_t{16 * 60 + minute} * 60'000] { return time; });  // after midnight
        pass(301);
        EXPECT_EQ(asked, requests);
        EXPECT_EQ(trains(), seen);
        EXPECT_FALSE(ui::box().GetShow());
    }
    Func::setServerClock({});
}

TEST_F(RunTest, ARobotOfTheAllianceComesAtOnce) {
    hub.setLine([](const Outgoing& out) { return out.id == CGAlliedMemberListReq::kId; });
    Func::setServerClock([] { return int64_t{4 * 3'600'000}; });  // noon
    CGAlliedInfoNotice own{.AlliedID = 1, .CurMember = 2};
    hub.on(own);
    ride(kTrain);
    pass(301);
    CGAlliedMemberListRes members{.MemberList = {{.PlayerID = RobotID}}};
    EXPECT_TRUE(hub.onAny({members.kId, members.kName, &members}));
    pass(0.1f);
    EXPECT_EQ(trains(), 2);
    Func::setServerClock({});
}

TEST_F(RunTest, EachTrainIsPassedInItsOwnTime) {
    constexpr int kOther = 6;
    addTrain(kOther, 2);
    ride(kTrain);
    pass(200);
    ride(kOther);
    pass(101);
    EXPECT_EQ(trains(), 1);
    ride(kTrain);
    pass(0.1f);
    EXPECT_EQ(trains(), 2);
    ride(kOther);
    EXPECT_EQ(trains(), 1);
    view->setVisible(false);
    pass(0.1f);
    EXPECT_EQ(trains(), 1);
}

}  // namespace
