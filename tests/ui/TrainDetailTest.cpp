#include "foundation/Errors.h"
#include "panel/CaptainGaragePanel.h"
#include "tests/player/HubStage.h"
#include "text/NaCarriageLvUpPanel.h"
#include "text/TrainDetailPanel.h"
#include "text/ZoneEquipPropShowPanel.h"
#include "ui/train/NaCarriageLvUpPanel.h"
#include "ui/train/TrainDetailPanel.h"
#include "ui/train/ZoneEquipPropShowPanel.h"

namespace text = texts::TrainDetailPanel;

namespace {

struct TrainDetail : HubStage {
    TrainDetailPanel* panel = nullptr;

    void SetUp() override {
        HubStage::SetUp();
        tell(CGStationListNotice{.StationList = {{.StationID = 1, .Level = 1}}});
        for (const int id : {1, 2})
            edit(hub->railway)
                .NewTrainData({.InBagID = id}, {.TrainTypeID = 1,
                                                .SrcStationID = 1,
                                                .TrainName = "第" + std::to_string(id) + "号",
                                                .InService = TRAIN_IN_SERVICE,
                                                .RangeLevel = 1,
                                                .SpeedLevel = 5,
                                                .WeightLevel = 1,
                                                .PowerLevel = 1});
        hub->SwitchTrain(1);
        panel = make<TrainDetailPanel>();
        reopen(panel, {.train = 1});
        EXPECT_TRUE(play("wait 1100"));  // it flies in
        sent.clear();
    }
};

TEST_F(TrainDetail, RaisesAValueForItsPrice) {
    const int price = StaticMgr::GetTrainLevel(5)->cost;
    ASSERT_TRUE(reads(text::level(5)));
    const auto ask = [&](int asked) {
        director::viewSeen();
        return play("tap 558,273\nuntil \"" + text::askUpgrade(text::speed(), asked) + "\"\n");
    };
    ASSERT_TRUE(ask(price));
    ui::box().closeTop();
    edit(hub->info).HalfOpenStartTm = kNoon - 1e6, edit(hub->info).HalfOpenEndTm = kNoon + 1e6;
    ASSERT_TRUE(ask((price + 1) / 2));
    edit(hub->railway).curTrain = 2;  // another has come to the platform
    ASSERT_TRUE(play("tap 是"));
    EXPECT_EQ(hub->pending<CGTrainUpgradeReq>()->TrainID, 1);
    EXPECT_EQ(hub->pending<CGTrainUpgradeReq>()->UpgradeType, TRAINUPDATE_SPEED);
    tell(CGTrainUpgradeRes{});
    EXPECT_TRUE(reads(text::level(6)));
    ui::box().closeTop();
    ASSERT_TRUE(play("tap 828,395\ntype 飞驰号\ntap " + text::rename()));
    EXPECT_EQ(hub->pending<CGTrainRenameReq>()->TrainID, 1);
}

TEST_F(TrainDetail, ANameIsLongEnoughAndItsOwn) {
    const struct {
        std::string name, notice;
    } refused[] = {{"ab", text::nameTooShort()}, {"第2号", text::nameTaken("第2号")}};
    for (const auto& [name, notice] : refused) {
        reopen(panel, {.train = 1});  // with an empty field
        ASSERT_TRUE(play("tap 828,395\ntype " + name + "\ntap " + text::rename() + "\nuntil " + notice));
        EXPECT_TRUE(sent.empty());
    }
}

TEST_F(TrainDetail, GetsACaptainAndStoredPower) {
    constexpr int kCaptain = 5;
    edit(hub->railway).setCaptain({.InBagID = kCaptain}, {.CaptainTypeID = 1, .IsWork = 1, .Looks = 1});
    ASSERT_TRUE(play("tap " + text::autoBattery()));
    EXPECT_EQ(hub->pending<CGTrainAutoRechangeReq>()->IsAuto, 1);
    tell(CGTrainAutoRechangeRes{});
    ASSERT_TRUE(play("tap " + text::appoint()));
    openedWith<panel::CaptainGaragePanel>().choose(kCaptain);
    const auto* appointed = hub->pending<CGAppointCapReq>();
    ASSERT_TRUE(appointed);
    EXPECT_EQ(std::pair(appointed->CaptainID, appointed->TrainID), std::pair(kCaptain, 1));
    tell(CGAppointCapRes{});
    reopen(panel, {.train = 1});
    ASSERT_TRUE(play("wait 1100\ntap " + text::relieve()));
    EXPECT_EQ(hub->pending<CGDispointCapReq>()->CaptainID, kCaptain);
}

TEST_F(TrainDetail, ZoneEquipmentIsTakenOff) {
    EXPECT_FALSE(reads(text::equipment()));  // such a train takes none
    constexpr int kPuller = 25;
    edit(hub->railway)
        .NewTrainData({.InBagID = 3}, {.TrainTypeID = kPuller,
                                       .SrcStationID = 1,
                                       .InService = TRAIN_IN_SERVICE,
                                       .NaCarriageNum = StaticMgr::GetTrain(kPuller)->mostZoneCarriages});
    edit(hub->railway).equips[9] = {
        .Gid = 9, .Eid = 2, .Trainid = 3, .Ctype1 = 1, .Value1 = 1234, .Ctype2 = 1, .Value2 = 20000};
    reopen(panel, {.train = 3});
    ASSERT_TRUE(play("tap " + text::equipment()));
    tell(CGAchieveGetLvRes{.Lv = 4});
    EXPECT_TRUE(reads(text::achievementLevel(4)));
    EXPECT_TRUE(reads("12.34%"));
    ASSERT_TRUE(play("tap " + text::takeOff()));
    EXPECT_EQ(hub->pending<CGNaEquipOffTrainReq>()->Eid, 2);
    tell(CGNaEquipOffTrainRes{.Gid = 9});
    EXPECT_FALSE(reads("12.34%"));
    shown.clear();
    ASSERT_TRUE(play("tap " + text::addCarriage()));  // it pulls all that it can
    EXPECT_TRUE(shown.empty());
}

TEST_F(TrainDetail, EquipmentRisesToItsLastLevel) {
    panel->removeFromParent();
    int last = 1;
    while (StaticMgr::GetNaEquipLvupCostVec(last + 1)) ++last;
    const CGTrainEquipListElement equip{
        .Gid = 9, .Eid = 1, .Trainid = 1, .Lv = last - 1, .Ctype1 = 1, .Ctype2 = 1};
    edit(hub->railway).equips[9] = equip;
    open<ZoneEquipPropShowPanel>({.piece = 9});
    namespace word = texts::ZoneEquipPropShowPanel;
    ASSERT_TRUE(play("tap " + word::upgrade() + "\ntap 是"));
    tell(CGNaEquipLvUpRes{.Res = Error::material});  // the material of trains wouldn't help
    ASSERT_TRUE(play("until 装备材料不足\ntap 确定\ntap " + word::upgrade() + "\ntap 是"));
    tell(CGNaEquipLvUpRes{.Lv = last, .Value1 = 1234});
    EXPECT_TRUE(reads(word::level(last)));
    EXPECT_TRUE(reads("12.34%"));
    EXPECT_FALSE(play("tap " + word::upgrade()));
}

TEST_F(TrainDetail, OneMoreZoneCarriage) {
    const auto* sheet = open<NaCarriageLvUpPanel>({.train = 1});
    namespace word = texts::NaCarriageLvUpPanel;
    for (const int carriages : {1, 2}) {
        EXPECT_TRUE(reads(word::greenCrystals(StaticMgr::GetNaCarriageLvupBean(carriages)->greenCrystals)));
        auto train = hub->railway.GetTrainDataByID(1)->train;
        train.NaCarriageNum = carriages;
        tell(CGAddItemTrainNotice{{.InBagID = 1}, train});  // as a whole
    }
    ASSERT_TRUE(play("tap " + word::add() + "\ntap 是"));
    tell(CGNaCarriageLvUpRes{});
    EXPECT_EQ(hub->railway.GetTrainDataByID(1)->train.NaCarriageNum, 3);
    EXPECT_FALSE(sheet->IsShow());
}

TEST_F(TrainDetail, TheSecurePassGuardsTheTrain) {
    ASSERT_TRUE(play("tap " + text::store() + "\nuntil " + text::askStore("第1号") + "\ntap 是"));
    EXPECT_EQ(hub->pending<CGDisableTrainReq>()->InBagID, 1);
}

}  // namespace
