// The client reckons runs, goods and power by itself. Here its books and the server's are compared at every
// step.
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "data/FuncRailway.h"
#include "server/Depot.h"
#include "tests/server/PlayedGame.h"

namespace {
constexpr int64_t kMorning = 1'700'000'000'000;

class Client : public PlayedGame {
 public:
    explicit Client(Store& store) : PlayedGame(store) { logInAgain(); }

    void logInAgain() {
        predicted_.clear();
        listed_.clear();
        railway = std::make_unique<Railway>();
        logIn();
        pass(0);
    }

    void askForGoods(int type) {
        StationData& station = *railway->GetCurSrcStationData();
        const auto request = railway->goodsListReq(type);
        station.Refreshed(Clock::wallMs());
        const auto reply = ask(request);
        if (reply.RefreshStatus != 1) return;
        railway->SetGoodsDataList(station.id(), reply);
        listed_.insert(station.id());
    }

    void start(const std::vector<int>& route) {
        const int train = railway->curTrain;
        railway->GetTrainData()->route = route;
        const BigNum income = railway->GetTrainData()->IncomeThisDepartToStation(*railway, route.back());
        // The forecast counts goods again where a city stands twice.
        const bool simple = std::set(route.begin(), route.end()).size() == route.size();
        route_ = route;
        if (ask(railway->startTrainsReq(route)).Res == 0 && simple) predicted_[train] = income;
    }

    void compare() {
        for (const auto& [item, server] : player->my<PlayerTrains>().List) {
            SCOPED_TRACE(item.InBagID);
            const TrainData* train = railway->GetTrainDataByID(item.InBagID);
            ASSERT_TRUE(train);
            const auto& client = train->train;
            EXPECT_EQ(client.SrcStationID, server.SrcStationID);
            EXPECT_EQ(client.DestStationID, server.DestStationID);
            EXPECT_EQ(client.TrainPower, server.TrainPower);
            if (!server.DestStationID) continue;
            EXPECT_NEAR(client.ArriveTm, server.ArriveTm, 1);
            const auto& aboard = railway->GetVecLoadGoods(item.InBagID);
            EXPECT_EQ(std::set(aboard.begin(), aboard.end()), ids(server.GoodsList));
        }
        for (const Platform& platform : player->my<PlayerPlatforms>().List) {
            if (!listed_.contains(platform.StationID)) continue;
            std::set<int> seen;
            for (const GoodsData* item : railway->GetGoodsVec(platform.StationID)) seen.insert(item->id());
            EXPECT_EQ(seen, ids(platform.Goods));
        }
    }

    std::unique_ptr<Railway> railway;
    int forecasts = 0;  // that came true

 private:
    static std::set<int> ids(const std::vector<CGGoodsListElement>& goods) {
        std::set<int> ids;
        for (const auto& item : goods) ids.insert(item.GoodsID);
        return ids;
    }

    bool onAny(const AnyMessage& any) override {
        if (!railway) return false;
        if (const auto* stations = any.as<CGStationListNotice>()) railway->SetStationList(*stations);
        if (const auto* train = any.as<CGAddItemTrainNotice>())
            railway->NewTrainData(train->ItemElement, train->ItmeTrain);
        if (const auto* reply = any.as<CGStartTrainsRes>(); reply && !reply->Res)
            railway->ResStartTrain(reply->TrainID, route_);
        if (const auto* power = any.as<CGPowerChangeNotice>()) {
            railway->GetTrainDataByID(power->TrainID)->train.TrainPower = power->Power;
        }
        if (const auto* list = any.as<CGItemListRes>()) {
            if (list->PacketType == BagType_Train) railway->SetTrainListData(*list);
            if (list->PacketType == BagType_Capt) railway->setCaptainList(*list);
        }
        if (const auto* arrival = any.as<CGArrivalNotice>()) {
            const bool end = railway->OnTrainArrival(*arrival).what == Railway::Arrival::End;
            const auto forecast = predicted_.find(arrival->TrainID);
            if (forecast == predicted_.end()) return false;
            forecast->second -= arrival->Gold;
            if (!end) return false;
            EXPECT_LE(forecast->second.abs(), 3);  // each stop pays whole gold
            predicted_.erase(forecast);
            ++forecasts;
        }
        return false;
    }

    std::vector<int> route_;
    std::map<int, BigNum> predicted_;
    std::set<int> listed_;
};

struct Agreement : testing::TestWithParam<unsigned> {};
}  // namespace

TEST_P(Agreement, LastsThroughADayOfPlay) {
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    Clock::setManual(kMorning);
    Func::seedRandom(GetParam());
    std::mt19937 random(GetParam());
    const auto dice = [&](size_t sides) { return static_cast<int>(random() % sides); };

    Store store("");
    Client game(store);
    game.ask(CGThirdBuyReq{.Coid = 212, .Num = 1});
    game.ask(CGCapSetWorkReq{.IsWork = 1});
    game.ask(CGAppointCapReq{});
    ASSERT_EQ(game.ask(CGCapCurTrainDreamReq{}).Res, 0);

    for (int step = 0; step < 2000 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        const std::vector<int> stations = game.railway->stations().ids();
        std::vector<int> standing;
        for (const TrainData& train : game.railway->trains()) {
            if (!train.IsRunning()) standing.push_back(train.id());
        }
        const int what = dice(100);
        if (what < 50 && !standing.empty()) {
            Railway& railway = *game.railway;
            railway.SwitchTrain(standing[static_cast<size_t>(dice(standing.size()))]);
            if (railway.GetCurSrcStationData()->CanRefresh(Clock::wallMs()))
                game.askForGoods(REQ_TYPE_NORMAL);
            if (dice(8) == 0) game.askForGoods(REQ_TYPE_FORCE);
            for (const GoodsData* item : railway.GetShowGoodsVec(railway.curSrcStation)) {
                if (!item->GetLoaded() && dice(2)) railway.LoadGoods(item->id());
            }
            std::vector<int> route = {railway.curSrcStation};
            for (int hops = 1 + dice(3); hops > 0; --hops) {
                const int next = stations[static_cast<size_t>(dice(stations.size()))];
                const double far = Func::GetStationDistanceByID(route.back(), next);
                if (next != route.back() && far <= railway.GetTrainData()->GetTrainRange(railway))
                    route.push_back(next);
            }
            if (route.size() > 1) game.start(route);
        } else if (what < 90) {
            game.pass(dice(120'000));
        } else if (what < 92) {
            Clock::advance(dice(7'200'000));
            game.logInAgain();
        } else if (isRunning(*game.player->train(0))) {
            game.ask(CGCapStopAutoSendReq{});
        } else {
            const int to = stations[static_cast<size_t>(dice(stations.size()))];
            if (game.ask(CGCapSetWPReq{.List = {{to}}}).Res) continue;
            for (const int goods : std::vector(game.railway->GetVecLoadGoods(0)))
                game.railway->unload(0, goods);
            game.pass(0);
        }
        game.compare();
    }
    EXPECT_GT(game.forecasts, 200);
    Clock::setReal();
}
INSTANTIATE_TEST_SUITE_P(Seeds, Agreement, testing::Range(1u, 6u));
