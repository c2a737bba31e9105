#include "tests/player/HubStage.h"
#include "ui/chat/BarrageLayer.h"
#include "ui/chat/ChatPanel.h"

namespace {

TEST(ChatText, EmoticonsAreTwoDigitsAfterAColon) {
    const struct {
        const char* text;
        std::vector<ChatPiece> pieces;
    } cases[] = {
        {"", {}},
        {"ab:05cd", {{"ab"}, {"", 5}, {"cd"}}},
        {":01:30", {{"", 1}, {"", 30}}},
        {":31:00", {{":31:00"}}},
        {"5:0", {{"5:0"}}},
        {"::05", {{"::05"}}},
        {":1x", {{"", 1}}},
        {":1站", {{":1站"}}},  // no half characters
        {"%s%n :07", {{"%s%n "}, {"", 7}}},
    };
    for (const auto& [text, pieces] : cases) EXPECT_EQ(chatPieces(text), pieces) << text;
}

struct Chats : HubStage {
    static void SetUpTestSuite() {
        HubStage::SetUpTestSuite();
        frames::load("ui/rgba4444_004.plist");
    }
    static void show(ChatPanel* panel) {
        panel->OnShow();
        director::step(1.1f);  // it flies in
    }
    ChatPanel* opened() {
        auto* panel = make<ChatPanel>();
        director::scene()->add(panel);
        show(panel);
        return panel;
    }
    void say(const std::string& text, int channel = ChatData::TAG_WORLD, int sender = 8) {
        tell(CGChatNotice{.Sender = sender, .Channel = channel, .Content = text});
    }
};

TEST_F(Chats, ShowsTheNewestOfItsChannel) {
    for (int i = 0; i < 60; ++i) say("world" + std::to_string(i));
    say("ours", ChatData::TAG_ALLI);
    ChatPanel* panel = opened();
    EXPECT_TRUE(reads("world59") && !reads("ours") && !reads("world10") && !reads("暂时没有消息"));
    ASSERT_TRUE(play("tap 联盟"));
    EXPECT_TRUE(reads("ours") && !reads("world59") && !reads("关闭弹幕"));
    panel->OnHide();
    director::step(1.1f);
    show(panel);
    say("%d%s\nnext");
    EXPECT_TRUE(reads("%d%s next") && reads("关闭弹幕"));
}

TEST_F(Chats, TheWorldTakesSpeakers) {
    opened();
    EXPECT_TRUE(reads("暂时没有消息"));
    ASSERT_TRUE(play("tap 发送"));
    director::step(0.3f);
    EXPECT_TRUE(reads("先写点什么再发送吧"));
    ASSERT_TRUE(play("tap emj_up.png\ntap emj_07.png\ntap emj_30.png\ntap 20,20\ntap 发送"));
    EXPECT_TRUE(sent.empty() || sent.back() != "CGSendChatReq");
    ui::box().closeTop();
    tell(CGAttrChgNotice{.Flag = 1, .Value = 1});
    EXPECT_TRUE(reads("×1") && reads(":07:30"));
    connected = false;
    ASSERT_TRUE(play("tap 发送"));
    EXPECT_TRUE(reads(":07:30"));  // nobody has heard it
    connected = true;
    ASSERT_TRUE(play("tap 发送"));
    EXPECT_EQ(sent.back(), "CGSendChatReq");
    EXPECT_FALSE(reads(":07:30"));
    tell(CGSendChatRes{});
    ASSERT_TRUE(play("tap 购买\ntap 买10个"));
    EXPECT_EQ(hub->pending<CGBuySpeakerReq>()->Count, 10);
}

TEST_F(Chats, WhatTheWorldSaysFliesByOnce) {
    auto* barrage = make<BarrageLayer>();
    director::scene()->add(barrage);
    director::step(0.01f);
    tell(CGChatRecordNotice{.World = {{.Sender = 8, .Content = "old"}}});
    say("ours", ChatData::TAG_ALLI);
    EXPECT_TRUE(barrage->children().empty());

    say("hello");
    say("mine", ChatData::TAG_WORLD, 7);
    EXPECT_FALSE(reads("hello"));  // nobody knows yet who says it
    hub->update();
    tell(CGPlayerHeadInfoListRes{
        .PlayerHeadInfoList = {{.PlayerID = 7, .NickName = "me"}, {.PlayerID = 8, .NickName = "%s"}}});
    director::step(3);
    EXPECT_TRUE(reads("hello") && reads("%s") && reads("mine"));
    for (int i = 0; i < 20; ++i) director::step(1);
    EXPECT_TRUE(barrage->children().empty());

    say("from nobody", ChatData::TAG_WORLD, 9);
    for (int i = 0; i < 62; ++i) director::step(1);
    EXPECT_TRUE(barrage->children().empty());
}

}  // namespace
