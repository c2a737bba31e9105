// A player at the rules' table: asks, hears every answer, and keeps the books that a client keeps.
#pragma once

#include <fcntl.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "base/Clock.h"
#include "foundation/Func.h"
#include "net/Handlers.h"
#include "server/Rules.h"
#include "staticdata/StaticMgr.h"

class PlayedGame : public CGIMsgDispatch {
 public:
    explicit PlayedGame(Store& store, int id = 1) : store_(store), id_(id) { logIn(); }

    /// Anew, as after a lost connection.
    void logIn() {
        int ends[2];
        ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends), 0);
        connection_ = std::make_unique<ServerConnection>(Socket(ends[0]));
        client_ = FrameStream(Socket(ends[1]));
        player = std::make_unique<Player>(id_, store_, *connection_);
        if (!player->info().PlayerID) {
            player->info().PlayerID = id_;
            player->info().IsPassGuide = 1;
            player->my<PlayerStations>().Provinces.List = {{1, 1}};
            rules_.newPlayer(*player);
        }
        rules_.returns(*player);
        player->listens = true;
        gold = player->info().Gold;
        token = player->info().Token;
        exp = player->info().Exp;
        rules_.enter(*player);
        ask(CGItemListReq{});
    }

    template <class Req>
    ReplyOf<Req> ask(const Req& request) {
        WireWriter out;
        writeFrame(out, request);
        EXPECT_TRUE(rules_.handle(*player, Req::kId, WireReader(out.bytes().substr(kFrameHeader))));
        hear();
        ReplyOf<Req> reply;
        if (const auto found = heard.find(ReplyOf<Req>::kId); found != heard.end())
            readBody(WireReader(found->second), reply);
        return reply;
    }
    void say(const auto& request) {
        WireWriter out;
        writeFrame(out, request);
        EXPECT_TRUE(rules_.handle(*player, request.kId, WireReader(out.bytes().substr(kFrameHeader))));
        hear();
    }
    /// A body of any kind. False: no rule takes it.
    bool say(int id, std::string_view body) {
        const bool taken = rules_.handle(*player, id, WireReader(body));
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
        rules_.regular(*player);
        hear();
    }

    std::vector<CGGoodsListElement> goodsAt(int station, int type = REQ_TYPE_NORMAL) {
        return ask(CGGoodsListReq{.StationID = station, .ReqType = type}).GoodsList;
    }
    const CGItemListElementTrain& train(int id) { return player->train(id)->ItmeTrain; }

    std::unique_ptr<Player> player;
    std::map<int, std::string> heard;  // the last message of each kind, since the last question
    BigNum gold, exp;                  // as the client reckons them
    int token = 0;
    std::vector<CGArrivalNotice> arrivals;

 private:
    using CGIMsgDispatch::on;
    void on(CGGoldChangeNotice& notice) override { gold += notice.Gold; }
    void on(CGTokenChangeNotice& notice) override { token += notice.Token; }
    void on(CGExpChangeNotice& notice) override { exp = notice.Exp; }
    void on(CGArrivalNotice& notice) override { arrivals.push_back(notice); }

    void hear() {
        EXPECT_TRUE(store_.save());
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
        EXPECT_EQ(gold, player->info().Gold);
        EXPECT_EQ(token, player->info().Token);
        EXPECT_EQ(exp, player->info().Exp);
        EXPECT_FALSE(gold.isNegative());
    }

    Store& store_;
    const int id_;
    Rules rules_;
    std::unique_ptr<ServerConnection> connection_;
    FrameStream client_;
};
