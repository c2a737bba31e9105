// A rich player buys whatever he finds, wherever he is and whatever goes on there: each time he has more of
// it, or keeps his money.
#include <random>
#include <set>

#include "server/Depot.h"
#include "staticdata/FuncFormulas.h"
#include "tests/server/PlayedGame.h"

namespace {

struct Purchases : testing::Test {
    static Store& withTables(Store& store) {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        Func::seedRandom(1);
        Clock::setManual(1'700'000'000'000);
        return store;
    }
    void TearDown() override { Clock::setReal(); }

    int upTo(int most) { return std::uniform_int_distribution(0, most)(random); }
    const auto& any(const auto& list) { return list[static_cast<size_t>(upTo(std::ssize(list) - 1))]; }
    static int levels(const CGItemListElementTrain& t) {
        return t.SpeedLevel + t.RangeLevel + t.WeightLevel + t.PowerLevel;
    }

    auto money() {
        const CGPlayerInfoNotice& info = me.info();
        return std::array<BigNum, 4>{info.Gold, info.Token, info.Rmb, info.Crystal};
    }
    /// `owned` counts what the request is to bring.
    template <class Req>
    void buy(const Req& request, const std::function<double()>& owned) {
        SCOPED_TRACE(Req::kName);
        const auto had = money();
        const double before = owned();
        const bool refused = game.ask(request).Res != 0;
        if (money() == had) return;
        EXPECT_FALSE(refused);
        EXPECT_GT(owned(), before);
        bought.insert(Req::kId);
    }

    Store store{""};
    World world{withTables(store), 1};
    PlayedGame game{world, 1001, {"rich"}};
    Player& me = *game.player;
    std::mt19937 random{1};
    std::set<int> bought;
};

TEST_F(Purchases, BringWhatIsPaidFor) {
    me.info().AllStationOpen = 1;
    for (int i = 0; i < 4000 && !HasFailure(); ++i) {
        const int s = any(me.my<PlayerStations>().Stations.StationList).StationID;
        const int t = any(me.my<PlayerTrains>().List).ItemElement.InBagID, second = t + upTo(2) - 1;
        const int c = any(me.my<PlayerCaptains>().List).ItemElement.InBagID;
        const int city = any(StaticMgr::GetStationVec()->m_vec)->id, type = upTo(20), n = upTo(3);

        const auto inService = [&] { return trainsInService(me); };
        const auto length = [&] { return trainsIn(game.train(t)); };
        const auto waiting = [&] { return game.goodsAt(s).size(); };
        const auto stations = [&] { return me.my<PlayerStations>().Stations.StationList.size(); };
        const auto cards = [&] {
            return me.my<PlayerWelfare>().MonthEndTm + me.my<PlayerWelfare>().WeekEndTm;
        };
        const std::function<void()> deeds[] = {
            [&] { buy(CGEnableTrainReq{s, t}, inService); },
            [&] { buy(CGMaterialToTrainReq{type, s}, inService); },
            [&] { buy(CGBuyTrainReq{type, s, n}, inService); },
            [&] { buy(CGBuyTrainReq{type, s, n, 1}, [&] { return materials(me, type); }); },
            [&] { buy(CGTrainUpgradeReq{t, n}, [&] { return levels(game.train(t)); }); },
            [&] { buy(CGTrainJinHuaLvUpReq{t, n}, [&] { return game.train(t).JinHuaLv; }); },
            [&] { buy(CGTrainGroupComposeReq{t, second, n % 2}, length); },
            [&] { buy(CGAddCarriageReq{t, second, n % 2}, length); },
            [&] { buy(CGPostADReq{s}, waiting); },
            [&] { buy(CGPostDirectADReq{s}, waiting); },
            [&] { buy(CGStationUpgradeReq{s}, [&] { return me.station(s)->Level; }); },
            [&] { buy(CGOpenNewStationReq{city, n % 2}, stations); },
            [&] { buy(CGGarageUpgradeReq{n % 2}, [&] { return me.info().TrainMaxNum; }); },
            [&] { buy(CGGjTimeBuyReq{n}, [&] { return me.info().GjEndTm; }); },
            [&] { buy(CGThirdBuyReq{250 + n % 2, 1}, cards); },
            [&] { buy(CGCapSetWorkReq{c, n % 2}, [&] { return me.captain(c)->ItemCaptain.Workdt; }); },
            [&] { buy(CGCapCashReq{c}, [&] { return me.captain(c)->ItemCaptain.Workdt; }); },
            // Meanwhile
            [&] { game.ask(CGDisableTrainReq{t}); },
            [&] { game.pass(n * 10 * 60'000); },
            [&] { me.addToken(10'000); },
        };
        any(deeds)();
    }
    EXPECT_EQ(bought.size(), 16u);
}

}  // namespace
