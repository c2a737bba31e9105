#include "foundation/Func.h"
#include "tests/player/HubStage.h"
#include "text/TrainUpgradePanel.h"
#include "ui/train/GjTrainInfoPanel.h"
#include "ui/train/NaCarriageLvUpPanel.h"
#include "ui/train/TrainUpgradePanel.h"

namespace text = texts::TrainUpgradePanel;

namespace {

struct TrainUpgrade : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        edit(hub->railway)
            .NewTrainData({.InBagID = 1}, {.TrainTypeID = 1,
                                           .SrcStationID = 1,
                                           .InService = TRAIN_IN_SERVICE,
                                           .CarriageNum = 4,
                                           .JinHuaLv = 5});
        auto* panel = make<TrainUpgradePanel>();
        director::scene()->add(panel);
        reopen(panel, {.train = 1});
        EXPECT_TRUE(play("wait 1100"));  // it flies in
    }
};

TEST_F(TrainUpgrade, EvolutionTakesWhatThereIs) {
    ASSERT_TRUE(play("tap " + text::evolve()));
    edit(hub->info).Crystal = 120;
    edit(hub->materials)[1] = 5;
    ASSERT_TRUE(play("tap " + text::plus10() + "\nuntil 2份材料和100水晶\ntap 是"));
    EXPECT_EQ(hub->pending<CGTrainJinHuaLvUpReq>()->Type, 2);
    tell(CGTrainJinHuaLvUpRes{.Lv = 7});
    EXPECT_TRUE(reads("\"" + text::level(7) + "\""));
    edit(hub->materials).clear();
    ASSERT_TRUE(play("tap " + text::plus1()));  // nothing to offer: the server says why
    EXPECT_EQ(hub->pending<CGTrainJinHuaLvUpReq>()->Type, 1);
}

TEST_F(TrainUpgrade, OverloadWantsAKindAndEndsWithItsDays) {
    ASSERT_TRUE(play("tap " + text::plus1()));
    EXPECT_FALSE(hub->pending<CGTrainChaoZaiLvUpReq>());
    while (ui::box().GetShow()) ui::box().closeTop();
    edit(hub->railway).chaoZai[1] = {.TrainID = 1, .Lv1 = 42, .EndDt = kNoon + 1e6, .Auto1 = 1};
    hub->changes.report(Change::Train, 1);
    EXPECT_TRUE(play("until " + text::level(42)));
    edit(hub->info).Gold = 1e9;
    ASSERT_TRUE(play("tap " + text::plus1()));
    EXPECT_TRUE(reads(text::overloadEnds(Func::FmtDtDm2(kNoon + 1'000'000))));
    ui::box().closeTop();
    edit(hub->railway).chaoZai[1].EndDt = kNoon - 1;
    hub->changes.report(Change::Train, 1);
    EXPECT_TRUE(play("wait 50"));
    EXPECT_FALSE(reads(text::level(42)));
    ASSERT_TRUE(play("tap " + text::plus1()));
    EXPECT_TRUE(reads(text::overloadDays()));
}

TEST_F(TrainUpgrade, ASheetGoesWithItsTrain) {
    open<GjTrainInfoPanel>({.train = 1});
    open<NaCarriageLvUpPanel>({.train = 1});
    EXPECT_TRUE(reads("close_up.png"));
    edit(hub->railway).savedRoutes.emplace();
    ui::ask("a question about it", {});
    edit(hub->railway).DelTrain(1);
    ASSERT_TRUE(play("wait 1100"));
    EXPECT_FALSE(reads("close_up.png"));
    ui::box().closeAllWaits();  // they hide what lies below them
    EXPECT_FALSE(reads("a question about it"));
}

TEST_F(TrainUpgrade, EachBoxSwitchesItsOwnOverload) {
    using Overload = CGTrainChaoZaiListElement;
    const std::pair<Phrase<>, int Overload::*> boxes[] = {{text::celebrationBox, &Overload::Auto1},
                                                          {text::leagueBox, &Overload::Auto2},
                                                          {text::stationFightBox, &Overload::Auto3},
                                                          {text::ladderBox, &Overload::Auto4},
                                                          {text::autoOverload, &Overload::AutoMax}};
    for (const auto& [box, flag] : boxes) {
        EXPECT_FALSE(edit(hub->railway).chaoZai[1].*flag) << box();
        ASSERT_TRUE(play("tap " + box()));
        tell(CGTrainChaoZaiSetRes{});
        EXPECT_TRUE(edit(hub->railway).chaoZai[1].*flag) << box();
    }
}

}  // namespace
