// A player at the rules' table: asks, hears every answer, and keeps the books that a client keeps.
#pragma once

#include <fcntl.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "base/Clock.h"
#include "foundation/Func.h"
#include "net/Handlers.h"
#include "server/World.h"
#include "staticdata/StaticMgr.h"

class PlayedGame : public CGIMsgDispatch {
 public:
    /// Alone with the residents.
    explicit PlayedGame(Store& store, int id = 1)
        : ownWorld_(std::make_unique<World>(store, 1)), world_(*ownWorld_), id_(id) {
        logIn();
    }
    /// One of several in a world, with prepared starts if there are any.
    PlayedGame(World& world, int id, std::vector<std::string> beginnings = {}, int province = 1)
        : world_(world), id_(id), province_(province), beginnings_(std::move(beginnings)) {
        logIn();
    }
    ~PlayedGame() override { logOut(); }

    void logOut() {
        if (player && player->isOn(*connection_)) player->logOut();
    }
    /// Anew, as after a lost connection.
    void logIn() {
        logOut();
        int ends[2];
        ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends), 0);
        connection_ = std::make_unique<ServerConnection>(Socket(ends[0]));
        client_ = FrameStream(Socket(ends[1]));
        player = &world_.logIn(id_, *connection_,
                               {.passGuide = 1, .province = province_, .beginnings = beginnings_});
        ask(CGItemListReq{});
    }

    template <class Req>
    ReplyOf<Req> ask(const Req& request) {
        WireWriter out;
        writeFrame(out, request);
        EXPECT_TRUE(handle(Req::kId, WireReader(out.bytes().substr(kFrameHeader))));
        hear();
        ReplyOf<Req> reply;
        if (const auto found = heard.find(ReplyOf<Req>::kId); found != heard.end())
            readBody(WireReader(found->second), reply);
        return reply;
    }
    void say(const auto& request) {
        WireWriter out;
        writeFrame(out, request);
        EXPECT_TRUE(handle(request.kId, WireReader(out.bytes().substr(kFrameHeader))));
        hear();
    }
    /// A body of any kind. False: no rule takes it.
    bool say(int id, std::string_view body) {
        const bool taken = handle(id, WireReader(body));
        hear();
        return taken;
    }
    /// All that the server remembers of the player.
    std::string world() {
        WireWriter out;
        const auto add = [&]<class... R>(std::tuple<R...>*) { (writeRecord(out, player->my<R>()), ...); };
        add(static_cast<std::tuple<PlayerProfile, PlayerStations, PlayerTrains, PlayerParts, PlayerCaptains,
                                   PlayerPlatforms, PlayerRuns, PlayerEvents, PlayerQuests, PlayerRoutes,
                                   PlayerAchievements, PlayerWorkshop, PlayerPurse, PlayerWelfare,
                                   PlayerOrders, PlayerMuseum, PlayerMarket, PlayerGiftShops>*>(nullptr));
        return std::string(out.bytes());
    }
    void pass(int64_t ms) {
        Clock::advance(ms);
        world_.advance();
        world_.rules.regular(*player);
        hear();
    }

    /// The last message of this kind that hear() brought.
    template <class M>
    std::optional<M> last() {
        M message;
        const auto found = heard.find(M::kId);
        return found != heard.end() && readBody(WireReader(found->second), message) ? std::optional(message)
                                                                                    : std::nullopt;
    }
    /// What has come, also of what others did.
    void hear() {
        EXPECT_TRUE(world_.savedOrUndone([] {}));
        heard.clear();
        for (bool more = true; more;) {
            more = false;
            connection_->flush();
            while (const auto frame = client_.next()) {
                more = true;
                heard[frame->id] = frame->body;
                dispatch(*this, frame->id, WireReader(frame->body));
            }
        }
        if (!world_.player(id_)) return;  // the account has ended
        EXPECT_EQ(gold, player->info().Gold);
        EXPECT_EQ(token, player->info().Token);
        EXPECT_EQ(exp, player->info().Exp);
        EXPECT_FALSE(gold.isNegative());
    }

    std::vector<CGGoodsListElement> goodsAt(int station, int type = REQ_TYPE_NORMAL) {
        return ask(CGGoodsListReq{.StationID = station, .ReqType = type}).GoodsList;
    }
    /// Orders a small pack of gems and pays for it. Returns how many they are.
    int recharge() {
        constexpr int kPack = 139;
        const auto order =
            ask(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_NEW, .OptData = kPack}).List.at(0);
        say(CGPeluOrderOptReq{.OptTag = PELU_ORDER_OPTTAG_CSSUCCEED, .OptData = order.OrderID});
        return StaticMgr::GetCommodity(kPack)->amount;
    }
    const CGItemListElementTrain& train(int id) { return player->train(id)->ItmeTrain; }

    Player* player = nullptr;
    std::map<int, std::string> heard;  // the last message of each kind, since the last question
    BigNum gold, exp;                  // as the client reckons them
    int token = 0;
    std::vector<CGArrivalNotice> arrivals;

 private:
    using CGIMsgDispatch::on;
    void on(CGPlayerInfoNotice& info) override { gold = info.Gold, token = info.Token, exp = info.Exp; }
    void on(CGGoldChangeNotice& notice) override { gold += notice.Gold; }
    void on(CGTokenChangeNotice& notice) override { token += notice.Token; }
    void on(CGExpChangeNotice& notice) override { exp = notice.Exp; }
    void on(CGArrivalNotice& notice) override { arrivals.push_back(notice); }
    /// The client shows the game now, and closes what has opened before.
    void on(CGTrainDataFirstSendFinishNotice&) override {
        for (const int question : {CGAlliedInviteToJoinNotice::kId, CGAllianceStationFightInviteNotice::kId,
                                   CGFightGroupInviteNotice::kId, CGDailyCityInviteNotice::kId})
            heard.erase(question);
    }

    bool handle(int id, WireReader body) {
        world_.advance();
        return world_.rules.handle(*player, id, body);
    }

    std::unique_ptr<World> ownWorld_;
    World& world_;
    const int id_, province_ = 1;
    const std::vector<std::string> beginnings_;
    std::unique_ptr<ServerConnection> connection_;
    FrameStream client_;
};
