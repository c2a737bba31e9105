#include "PlayedShell.h"
#include "player/GamePlayer.h"

using FirstGuide = PlayedShell;

TEST_F(FirstGuide, WhatTheServerSentMeanwhileIsThereAfterIt) {
    start();
    ASSERT_TRUE(
        play("until lan1.png\ntap lan1.png\nuntil 京津冀\ntap 京津冀\nuntil 确定\ntap 确定\nuntil 欢迎上车"));
    const int tokens = hub().info.Token;
    world->gameLine.push(CGTokenChangeNotice{.Token = 7});
    world->gameLine.push(CGTrainMaterialNotice{.List = {{.TrainTypeId = 3, .Num = 2}}});
    ASSERT_TRUE(until([] { return !hub().materials.empty(); }));

    ASSERT_TRUE(until([] {
        for (int op = GuideOp_ButtonNext; op <= GuideOp_StoreButton; ++op) hub().TryDoGuide(op);
        hub().TryDoGuide(GuideOp_SceneChange);
        return hub().guidePassed() && !hub().railway.trains().empty();  // the real ones
    }));
    EXPECT_EQ(hub().info.Token, tokens + 7);
    EXPECT_EQ(hub().materials.size(), 1u);
    EXPECT_TRUE(hub().fameNotice);
}

TEST_F(FirstGuide, AProvinceIsTappedWhereItWillStand) {
    start();
    EXPECT_TRUE(
        play("until lan1.png\ntap lan1.png\nuntil create_pagectrl.png\ntap 382,361\nuntil 从京津冀开始"));
}

TEST_F(FirstGuide, ADoubleTapOnAProvinceDoesNotBeginThere) {
    start();
    EXPECT_TRUE(play(
        "until lan1.png\ntap lan1.png\nuntil 内蒙古\nwait 600\ntap 390,130\nwait 200\ntap 390,130\nwait 300\n"
        "until 从内蒙古开始"));
}
