#include <gtest/gtest.h>

#include <limits>
#include <random>

#include "net/Handlers.h"
#include "tests/net/Frames.h"
#include "tests/net/Heap.h"

TEST(Codec, WritesTheseFrames) {
    EXPECT_EQ(hex(frameOf(CGGoodsListReq{.StationID = 5, .ReqType = 1, .UnfreshGoodsList = {{7}, {9}}})),
              "00 12 00 67 00 05 00 01 00 02 00 00 00 07 00 00 00 09");
    EXPECT_EQ(hex(frameOf(CGFightGroupCreateReq{.Fname = "abc"})), "00 09 01 c3 00 03 61 62 63");
    EXPECT_EQ(hex(frameOf(CGMuseumReq{})), "00 04 01 4b");
    EXPECT_EQ(hex(frameOf(CGStartTrainsReq{.TrainID = 12,
                                           .DestStationID = 30,
                                           .WayStationIDList = {{4}, {8}, {15}},
                                           .LoadedGoodsIDList = {{100}, {200}}})),
              "00 1a 00 6c 00 0c 00 1e 00 03 00 04 00 08 00 0f 00 02 00 00 00 64 00 00 00 c8");
    EXPECT_EQ(hex(frameOf(CLCreateRoleReq{})), "00 04 00 76");
    EXPECT_EQ(hex(frameOf(CLVersionBuildReq{.Ver = 3, .Build = 12})),
              "00 0e 00 6a 00 00 00 03 00 00 00 0c 00 00");
    EXPECT_EQ(hex(frameOf(CLUserLoginRes{.PlayerID = 1001,
                                         .UserStatus = 1,
                                         .Ip = "127.0.0.1",
                                         .Port = 9002,
                                         .Token = "tk",
                                         .Md5chk = "ck"})),
              "00 27 00 66 00 00 03 e9 00 01 00 09 31 32 37 2e 30 2e 30 2e 31 23 2a 00 02 74 6b 00 02 63 6b "
              "00 00 00 00 00 00 00 00");
    EXPECT_EQ(hex(frameOf(CGGoldChangeNotice{.Gold = -12})), "00 09 00 9b 00 03 2d 31 32");
    EXPECT_EQ(hex(frameOf(CGNalandscapeLvUpReq{.Gid = 1})), "00 0c 02 74 3f f0 00 00 00 00 00 00");
}

TEST(Codec, ReadsBackWhatItWrites) {
    CGItemListRes sent{.PacketType = -1};
    sent.ItmeListTrain = {{.TrainTypeID = 5, .TrainName = "和谐号", .GoodsList = {{1, 2, 3, 4}}},
                          {.WayStationIDList = {{47}, {48}}, .NaCargoList = {{1, 2}}}};
    sent.ItemListCaptain = {{.Name = "x"}};
    std::string frame = frameOf(sent);
    CGItemListRes got;
    ASSERT_TRUE(readFrame(frame + "later fields", got));
    EXPECT_EQ(got.PacketType, -1);  // 65535 on the wire
    EXPECT_EQ(got.ItmeListTrain[0].TrainName, "和谐号");
    EXPECT_EQ(got.ItmeListTrain[1].WayStationIDList[1].StationID, 48);
    EXPECT_EQ(describe(got), describe(sent));

    CGArrivalNotice arrival;
    ASSERT_TRUE(readFrame(frameOf(CGArrivalNotice{.Gold = "123456789012345678901234567890.5"}), arrival));
    EXPECT_EQ(arrival.Gold, BigNum("123456789012345678901234567890"));
}

template <class M>
static std::string readBack(std::string M::* field) {
    M sent, got;
    sent.*field = "a\nb";
    EXPECT_TRUE(readFrame(frameOf(sent), got));
    return got.*field;
}

TEST(Codec, PlayersSpeakOnOneLine) {
    EXPECT_EQ(readBack(&CGChatNotice::Content), "a b");
    EXPECT_EQ(readBack(&CGFightGroupInfoNotice::Fname), "a b");
    // A server refuses it by itself, and platforms write as they like.
    EXPECT_EQ(readBack(&CGFightGroupCreateReq::Fname), "a\nb");
    EXPECT_EQ(readBack(&CGPeluOrderOptDataRes::Data), "a\nb");
    EXPECT_EQ(readBack(&CLUserLoginRes::ThirdMsg), "a\nb");
}

TEST(Codec, DropsEveryCutBody) {
    CGItemListRes sent{.ItemList = {{1, 1, 1, 1}}, .ItmeListTrain = {{.TrainName = "a"}}};
    const std::string frame = frameOf(sent);
    for (size_t size = kFrameHeader; size < frame.size(); ++size) {
        CGItemListRes got;
        EXPECT_FALSE(readFrame(std::string_view(frame).substr(0, size), got)) << size;
    }
    // A count alone takes no memory.
    CGStationListNotice stations;
    EXPECT_FALSE(readBody(WireReader(std::string_view("\xff\xff\0\0\0\0", 6)), stations));
    EXPECT_EQ(stations.StationList.capacity(), 0u);
}

TEST(Codec, RefusesWhatItsLengthFieldsCantHold) {
    WireWriter out;
    ASSERT_TRUE(writeFrame(out, CGSendChatReq{.Content = std::string(65'531 - 7, 'x')}));
    EXPECT_EQ(hex(out.bytes().substr(0, 4)), "ff ff 01 96");
    EXPECT_FALSE(writeFrame(out, CGSendChatReq{.Content = std::string(65'531 - 6, 'x')}));
    EXPECT_FALSE(writeFrame(out, CGSendChatReq{.Content = std::string(70'000, 'x')}));
    CGPlayerHeadInfoListReq many;
    many.PlayerIdList.resize(70'000);
    EXPECT_FALSE(writeFrame(out, many));
    EXPECT_EQ(out.bytes().size(), 65'535u);
}

TEST(Codec, LogsWithoutSecrets) {
    EXPECT_EQ(describe(CGCloseStationReq{.StationID = 5, .KeyCode = 1234}),
              "CGCloseStationReq StationID=5 KeyCode=***");
    const std::string login = frameOf(CLUserLoginReq{.ThirdUserID = "u\n1", .ThirdKey = "t1"});
    EXPECT_EQ(messageInfo(Protocol::Login, 101)->describe(WireReader(login.substr(4))),
              "CLUserLoginReq ThirdUserID=\"u?1\" ThirdKey=*** ThirdExt=*** Rcflag=0");
}

TEST(Codec, KnowsWhatAnswersARequest) {
    static_assert(std::is_same_v<ReplyOf<CGBuyTrainReq>, CGBuyItemRes>);
    static_assert(std::is_same_v<ReplyOf<CGSynGuideReq>, void>);
    const std::pair<int, int> replies[] = {{103, 104}, {148, 150}, {219, 223},
                                           {250, 0},   {413, 415}, {475, 278}};
    for (auto [request, reply] : replies) EXPECT_EQ(messageInfo(Protocol::Game, request)->reply, reply);
    EXPECT_EQ(messageInfo(Protocol::Login, 106)->reply, 105);
    EXPECT_EQ(messageInfo(Protocol::Game, allMessages(Protocol::Game).back().id + 1), nullptr);
    EXPECT_EQ(messageInfo(Protocol::Game, 100), nullptr);
    EXPECT_EQ(resultOf(CGSendChatRes{.ErrCode = 3}), 3);
}

namespace {
struct Listening : CGIMsgDispatch, CLIMsgDispatch {
    std::string heard;
    bool stop = false;
    using CGIMsgDispatch::on;
    using CLIMsgDispatch::on;
    void on(CGEventNotice&) override { heard += "event "; }
    void on(CLUserLoginRes&) override { heard += "login "; }
    void on(CGGoodsListRes& goods) override {
        heard += std::to_string(std::move(goods.GoodsList).size()) + " goods ";
    }
    bool onAny(const AnyMessage& any) override {
        if (any.as<CGGoodsListRes>()) heard += "any ";
        return stop;
    }
};
}  // namespace

TEST(Codec, HandsAMessageToItsHandler) {
    Listening handlers;
    const std::string zeros(64, '\0');
    auto game = [&](int id, std::string_view body) {
        dispatch(static_cast<CGIMsgDispatch&>(handlers), id, WireReader(body));
    };
    game(102, zeros);
    dispatch(static_cast<CLIMsgDispatch&>(handlers), 102, WireReader(zeros));
    game(104, frameOf(CGGoodsListRes{.GoodsList = {{1}, {2}}}).substr(4));
    game(102, "");     // cut short
    game(103, zeros);  // a request
    game(800, zeros);  // nothing
    handlers.stop = true;
    game(104, zeros);
    EXPECT_EQ(handlers.heard, "event login any 2 goods any ");
}

// Random bodies for every message take no more memory than what is in them.
TEST(Codec, SurvivesAnyBody) {
    std::mt19937 random(1);
    CGIMsgDispatch game;
    CLIMsgDispatch login;
    testing::internal::CaptureStderr();
    int64_t bodies = 0;
    std::string body;
    for (const FuzzTime time; time;) {
        const bool large = random() % 100 == 0, wild = random() % 2;
        body.resize(random() % (large ? 65'532 : 200));
        // Small values make counts and lengths that fit, so that the reader gets deep into the record.
        for (char& c : body) c = static_cast<char>(wild || random() % 4 == 0 ? random() : random() % 8 == 0);
        const auto all = allMessages(Protocol::Game);
        const int id = all[random() % all.size()].id;
        heapTaken = 0;
        dispatch(game, id, WireReader(body));
        dispatch(login, id, WireReader(body));
        ASSERT_LT(heapTaken, 1000 + 40 * body.size()) << id;
        messageInfo(Protocol::Game, id)->describe(WireReader(body));
        if (++bodies % 1000 == 0) testing::internal::GetCapturedStderr(), testing::internal::CaptureStderr();
    }
    testing::internal::GetCapturedStderr();
    std::printf("%lld bodies\n", static_cast<long long>(bodies));
}
