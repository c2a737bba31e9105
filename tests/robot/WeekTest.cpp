// A robot plays a week of the railway, from the hub's requests to the server's file, on a line that fails
// him. After every step his books and the server's are the same, and he can go on.
//
// A seed that fails is named by the test and plays the same again: ROBOT_SEEDS=17 test_robot.
// ROBOT_SEEDS=100-1000 plays many, ROBOT_DAYS=365 a year; ROBOT_LOG=1 shows the talk with the server.
#include <cstdlib>
#include <filesystem>
#include <random>
#include <set>

#include "foundation/Func.h"
#include "staticdata/FuncFormulas.h"
#include "tests/player/HubStage.h"
#include "tests/robot/Books.h"
#include "tests/robot/Lines.h"
#include "tests/robot/Trader.h"

namespace {
constexpr int64_t kSecond = 1000, kMinute = 60 * kSecond, kHour = 60 * kMinute;

class Week : public HubStage, public testing::WithParamInterface<unsigned> {
 protected:
    void SetUp() override {
        HubStage::SetUp();
        hub.reset();
        Func::seedRandom(GetParam());
        random_.seed(GetParam());
        std::filesystem::remove(world_);
        servers_.emplace(world_, GetParam());
        if (trades()) servers_->game.beginnings = {"rich", "zone", "trader"};
    }
    bool trades() const { return GetParam() % 3 == 0; }
    void TearDown() override {
        hub.reset();
        line_.reset();
        servers_.reset();
        for (const char* end : {"", "-good", ".lock"}) std::filesystem::remove(world_ + end);
        HubStage::TearDown();
    }

    // --- Chance
    int dice(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(std::max(sides, 1))); }
    bool chance(int percent) { return dice(100) < percent; }
    template <class List>
    auto any(const List& list) {
        return list[static_cast<size_t>(dice(static_cast<int>(list.size())))];
    }

    // --- The line
    /// One frame of the client and one step of the servers. False: nobody said anything.
    bool frame(size_t mostDown = SIZE_MAX) {
        const int heard = line_->heard;
        line_->Update();
        bool moved = wire_.carry(mostDown);
        servers_->game.step();
        moved |= wire_.carry(mostDown);
        if (hub) hub->update();
        return moved || line_->heard != heard;
    }
    void listen() {
        Clock::advance(kSecond);
        while (frame()) {
        }
    }

    void logIn() {
        wire_ = BadLine();
        line_ = std::make_unique<GameLine>(hub, servers_->ticketOf("robot"), wire_.takeClient());
        servers_->game.join(wire_.takeServer());
        line_->start();
        listen();
        ASSERT_TRUE(line_->ready);
        trader_.forgetStock();
    }

    /// What has been said may be heard at once, in parts, later, or never. Until a waiting box closes, nobody
    /// can do anything else.
    void wait() {
        if (!line_) return;
        do {
            if (chance(1)) return loseLine();
            if (chance(1)) fallSilent(dice(60));
            if (chance(70)) return listen();
            for (int frames = dice(4); frames > 0; --frames) {
                Clock::advance(dice(2000));
                frame(static_cast<size_t>(1 + dice(3000)));
            }
        } while (ui::box().isWaiting());
    }
    /// The same until all has been heard. False: the line was lost.
    bool answered() {
        wait();
        if (line_) listen();
        return line_ != nullptr;
    }
    /// Nothing comes through, and nothing gets lost.
    void fallSilent(int seconds) {
        for (int heard = -1; heard != line_->heard; line_->Update()) heard = line_->heard;
        const bool waits = ui::box().isWaiting();
        for (; seconds > 0; --seconds) {
            Clock::advance(kSecond);
            line_->Update();
            hub->update();
        }
        EXPECT_EQ(ui::box().isWaiting(), waits) << "whoever asked again now would pay twice";
    }
    void loseLine() {
        const int timesHeard = dice(3);
        wire_.cut(timesHeard);
        if (timesHeard > 1) trader_.heardTwice();
        while (line_->state() == ClientSocket::Connected) line_->Update();
        hub->setLine({});
        line_.reset();
        servers_->game.step();
    }
    /// Poor players meet the refusals, rich ones what money buys.
    void makeRich() {
        CGPlayerInfoNotice& their = servers_->store.get<PlayerProfile>(hub->info.PlayerID).Info;
        their.Gold = "1000000000000";
        their.Token = their.Rmb = their.Crystal = their.GreenCrystal = 10'000'000;
        servers_->store.save();
        loseLine();
        logIn();
    }
    template <class F>
    void step(F&& what) {
        SCOPED_TRACE("step " + std::to_string(++steps_));
        if (!line_) comeBack(), trader_.compareBooks(servers_->store, [this] { listen(); });
        what();
        while (ui::box().GetShow() && !ui::box().isWaiting()) ui::box().closeTop();
        if (!line_) return;
        listen();
        trader_.compareBooks(servers_->store, [this] { listen(); });
        compareBooks(*hub, servers_->store);
    }
    void comeBack() {
        if (chance(30)) {
            servers_.reset();
            servers_.emplace(world_, GetParam());
        }
        logIn();
    }

    /// What no client of ours would say. It may do something, but never anything that can't be.
    void talkNonsense() {
        trader_.mayChangeAnyhow();
        static constexpr int kValues[] = {0, 1, 2, 3, 4, 5, 10, 12, 100, 1000, NetInvalidID, -1, -32768};
        for (int requests = 30; requests > 0; --requests) {
            MessageInfo message;
            do message = any(allMessages(Protocol::Game));
            while (!std::string_view(message.name).ends_with("Req"));
            if (message.id == CGSetSecurePassReq::kId) continue;  // the player couldn't know it
            WireWriter frame;
            frame.beginFrame(message.id);
            for (int words = dice(12); words > 0; --words) frame.u16(kValues[dice(std::size(kValues))]);
            frame.endFrame();
            line_->SendMsg(
                Outgoing{message.id, message.name, &frame, [](WireWriter& out, const void* record) {
                             out.room(kFrameMax);
                             out.raw(static_cast<const WireWriter*>(record)->bytes());
                             return true;
                         }});
        }
        listen();
        loseLine();
    }

    // --- What the player does
    Railway& railway() { return edit(hub->railway); }
    std::vector<int> standingTrains() {
        std::vector<int> ids;
        for (const TrainData& train : railway().trains())
            if (!train.IsRunning() && !train.train.TrainPlace) ids.push_back(train.id());
        return ids;
    }
    int train() {
        return chance(90) && !railway().trains().empty() ? any(railway().trains().ids()) : dice(30);
    }
    int storedTrain() {
        return railway().backupTrains().empty() ? dice(30) : any(railway().backupTrains().ids());
    }
    /// A stored train that can be joined to this one.
    int deputy(int id) {
        const TrainData* train = railway().GetTrainDataByID(id);
        for (const TrainData& stored : railway().backupTrains())
            if (train && stored.train.TrainTypeID == train->train.TrainTypeID && chance(50))
                return stored.id();
        return storedTrain();
    }
    int trainType() { return 1 + dice(4); }  // few, so that parts and material add up
    int station() { return any(railway().stations().ids()); }
    int captain() { return railway().captains().empty() ? 0 : any(railway().captains().ids()); }

    /// Fills a train for the city that most want to go to.
    void travel() {
        const std::vector<int> standing = standingTrains();
        if (standing.empty()) return;
        const int id = any(standing);
        hub->SwitchTrain(id);
        const int from = railway().curSrcStation;
        hub->ReqSrcStationGoodsList(chance(10) ? REQ_TYPE_FORCE : REQ_TYPE_NORMAL);
        wait();
        const TrainData* train = railway().GetTrainDataByID(id);
        if (!train || train->IsRunning() || railway().curTrain != id) return;

        std::map<int, int> wanted;
        for (const GoodsData* item : railway().GetShowGoodsVec(from)) ++wanted[item->goods.EndStationID];
        std::erase_if(wanted, [&](const auto& city) {
            return city.first == from || !railway().GetStationDataByID(city.first) ||
                   Func::GetStationDistanceByID(from, city.first) > train->GetTrainRange(railway());
        });
        int to = station();
        if (!wanted.empty())
            to = std::ranges::max_element(wanted, {}, [](const auto& city) { return city.second; })->first;
        for (const GoodsData* item : railway().GetShowGoodsVec(from)) {
            if (!item->GetLoaded() && (item->goods.EndStationID == to || chance(5)))
                hub->LoadGoods(item->id(), true);
        }
        if (const auto aboard = railway().GetVecLoadGoods(id); !aboard.empty() && chance(10))
            hub->UnloadGoods(any(aboard));
        if (chance(10)) wait();
        std::vector<int> route = {from, to};
        if (chance(20)) route.push_back(station());
        railway().setRoute(id, route);
        // The forecast counts goods again where a city stands twice.
        const bool simple = std::set(route.begin(), route.end()).size() == route.size();
        const BigNum forecast = train->IncomeThisDepartToStation(railway(), route.back());
        if (line_) line_->income.erase(id);
        trader_.mayChangeBy(-train->getCargoRunCostNum(railway()));
        hub->ReqStartTrain();
        if (chance(5)) hub->ReqStartTrain();  // tapped twice
        wait();
        const TrainData* gone = railway().GetTrainDataByID(id);
        if (!gone || !gone->IsRunning() || gone->train.IsCapSend) return;  // a captain may have been quicker
        ++trips_;
        if (!simple || chance(90)) return;
        Clock::advance(static_cast<int64_t>(gone->train.ArriveTm) - Clock::wallMs());
        if (!line_) return;
        listen();
        EXPECT_LE((line_->income[id] - forecast).abs(), 3);  // each stop pays whole gold
        ++forecasts_;
    }

    /// One step nearer to a captain who drives by himself.
    void employ() {
        const CaptainData* data = railway().getCaptainDataByCapID(captain());
        if (!data) return hub->ReqThirdBuy(212, 1);
        const int id = data->id(), trainId = data->captain.TrainID;
        const TrainData* train = railway().GetTrainDataByID(trainId);
        if (!data->captain.IsWork) return hub->CapSetWorkReq(id, true);
        if (!train) return hub->AppointCapReq(id, this->train());
        if (!Func::CanCaptainSetWp(railway(), id)) return hub->reqCapCurTrainDream(id);
        if (train->IsRunning() || !data->wayStations.empty())
            return chance(50) ? hub->CapStopAutoSendReq(id) : hub->CapCashReq(id);
        hub->SwitchTrain(trainId);
        railway().setRoute(trainId, {train->train.SrcStationID, station()});
        hub->CapSetWPReq();
    }
    /// One step nearer to a train's idle runs.
    void idle() {
        const int id = train();
        const TrainData* train = railway().GetTrainDataByID(id);
        if (!train || train->IsRunning()) return;
        if (hub->info.GjEndTm < static_cast<double>(Clock::wallMs())) return hub->reqGjTimeBuy(1 + dice(3));
        if (!train->train.TrainPlace) return hub->reqPutTrainPlace(id, 1);
        railway().setRoute(id, {train->train.SrcStationID, station()});
        hub->ReqSetSaveWp(id % 5, id);
        wait();
        if (line_) hub->reqGjStart(id, id % 5);
    }

    /// One step of building the zone. Half of the places are taken or off the plot.
    void develop() {
        trader_.mayChangeAnyhow();
        const auto& standing = hub->zone.buildings();
        if (standing.empty()) return hub->reqNaGetAllBuildingDrawing(), hub->reqNaOpen(1);
        ZoneBuildData one = std::next(standing.begin(), dice(static_cast<int>(standing.size())))->second;
        one.start = {dice(28) - 2, dice(28) - 2};
        one.mirror = chance(50);
        const auto& drawings = hub->zone.getNabuildingDrawingMap();
        const int drawing = drawings.empty()
                                ? dice(30)
                                : std::next(drawings.begin(), dice(static_cast<int>(drawings.size())))->first;
        const auto& stored = hub->zoneCargo.storedBuildings;
        const std::function<void()> kDeeds[] = {
            [&] { hub->reqNaGuideComplete(); },
            [&] { hub->reqNaBuildingDesignLottory(NA_LOTTERY_DESIGN_NORMAL + dice(2), 1 + dice(3)); },
            [&] { hub->reqNaResearchLottory(1 + dice(4), 1); },
            [&] { hub->reqNaCreateBuild({drawing, drawing, drawing > 100, true, one.mirror, one.start}); },
            [&] { hub->reqNaMoveBuild(one); },
            [&] { hub->reqNaRecycleBuild(one); },
            [&] {
                one.landscape ? hub->reqNalandscapeLvUp(one.dataId) : hub->reqNaBuildingLvUp(one.buildId);
            },
            [&] {
                if (stored.empty() || chance(30)) return hub->reqNaBuildUI();
                const auto kept = any(stored);
                hub->reqNaCreateBuild(
                    {int64_t(kept.DataId), kept.Bid, kept.Landscape == 1, false, one.mirror, one.start});
            },
        };
        kDeeds[dice(static_cast<int>(std::size(kDeeds)))]();
    }

    /// From whoever sends it by himself.
    void callBack() {
        for (const TrainData& train : railway().trains())
            if (train.train.TrainPlace && !train.IsRunning()) return hub->reqPutTrainPlace(train.id(), 0);
        for (const CaptainData& captain : railway().captains())
            if (!captain.wayStations.empty()) return hub->CapStopAutoSendReq(captain.id());
    }

    /// Among the others: contests, an alliance, and the shops that they pay for.
    void compete() {
        trader_.mayChangeAnyhow();  // awards may hold cargo
        GamePlayer& me = *hub;
        const int resident = 101 + dice(60), goods = 1 + dice(8);
        const auto nothing = [](const auto&) {};
        const std::function<void()> kDeeds[] = {
            [&] { me.ReqFGSignUpLadderMatch(); },
            [&] { me.ReqAutoSignUp(chance(70)); },
            [&] { me.ReqLadderClassUpgrade(dice(3)); },
            [&] { me.ReqWeeklyIncomeToplist(dice(20)); },
            [&] { me.reqDailyInvite(resident, dice(3)); },
            [&] { me.reqGetDailyCityAward(dice(3)); },
            [&] { me.reqFightGroupCreate("G" + std::to_string(dice(20))); },
            [&] { me.reqFightGroupInvite(resident); },
            [&] { me.reqFightGroupKick(chance(20) ? me.info.PlayerID : resident); },
            [&] { me.reqFightGroupBuy(goods); },
            [&] { me.reqTaskBuy(goods); },
            [&] { me.reqTaskGiftBuy(goods, resident); },
            [&] { me.ReqJoinToAllied(1 + dice(8)); },
            [&] { me.ReqCreateAlliance("A" + std::to_string(dice(20)), "", 20); },
            [&] { chance(80) ? me.ReqAlliedApproval(resident) : me.ReqAlliedRemoveMember(me.info.PlayerID); },
            [&] { me.reqAllianceMemberDonate(1 + dice(3)); },
            [&] { me.reqAllianceStoreBuyGood(goods); },
            [&] { me.reqAllianceGroupBuy(goods, 1); },
            [&] { me.reqAllianceMemberStationFightSign(dice(5)); },
            [&] { me.reqAllianceTaskInfo(); },
            [&] { me.ask(CGBuyCeleGoodsReq{.GoodsId = goods}, nothing); },
            [&] { me.ask(CGBuyWorldCeleGoodsReq{.GoodsId = goods}, nothing); },
        };
        kDeeds[dice(std::size(kDeeds))]();
    }

    void doSomething() {
        if (chance(15)) return compete(), wait();
        if (chance(15)) return develop(), wait();
        GamePlayer& me = *hub;
        const std::function<void()> kDeeds[] = {
            [&] { me.ReqDirectArrival(train()); },
            [&] { me.reqUpgradeStation(station()); },
            [&] {
                std::vector<int> near;
                for (const auto* city : StaticMgr::GetStationVec()->m_vec)
                    if (me.railway.provinces.contains(city->province) || chance(1)) near.push_back(city->id);
                me.ReqOpenNewStation(any(near), dice(2));
            },
            [&] { me.ReqPostAd(station()); },
            [&] { me.ReqPostDirectAd(station()); },
            [&] {
                if (chance(10)) me.ReqSaleStation(station());
            },
            [&] { me.ReqUpgradeTrain(train(), dice(4)); },
            [&] { me.ReqTrainRename(train(), "T" + std::to_string(dice(20))); },
            [&] { me.ReqEnableTrain(storedTrain()); },
            [&] { me.ReqDisableTrain(train()); },
            [&] { me.ReqGrarageUpgradeReq(dice(2)); },
            [&] { me.ReqBuyTrain(trainType(), 1 + dice(2), false); },
            [&] { me.ReqBuyPart(StaticMgr::GetTrain(trainType())->parts[dice(4)], 0, 1 + dice(3)); },
            [&] {
                const int type = trainType();
                const auto parts = me.railway.depot.GetTrainInstallDataByTrainTypeID(type);
                for (size_t part = 0; part < parts.slots.size(); ++part)
                    if (!parts.slots[part].num)
                        return me.ReqBuyPart(StaticMgr::GetTrain(type)->parts[part], 0, 1);
                me.ReqInstallTrain(type, 1);
            },
            [&] { me.ReqTrainFillPart(trainType()); },
            [&] {
                const auto& parts = me.railway.depot.GetPartDataVec();
                if (!parts.empty()) me.ReqSalePart(any(parts.ids()), 1 + dice(2));
            },
            [&] {
                const int id = train();
                me.ReqTrainGroupCompose(id, chance(20) ? train() : deputy(id), chance(80));
            },
            [&] {
                const int id = train();
                me.ReqAddCarriage(id, deputy(id), chance(50));
            },
            [&] { me.reqTrainToMaterial(storedTrain()); },
            [&] {
                if (chance(20)) me.reqTrainToMaterialAll();
            },
            [&] { me.reqMaterialToTrain(trainType()); },
            [&] {
                if (!me.materials.empty()) me.reqSellMaterial(me.materials.begin()->first, 1 + dice(2));
            },
            [&] { me.reqTrainJinHuaLvUp(train(), dice(5)); },
            [&] { me.reqTrainChaoZaiSet(train(), dice(5), true); },
            [&] { me.reqTrainChaoZaiLvUp(train(), 1 + dice(2)); },
            [&] { me.reqTrainChaoZaiAll(); },
            [&] { me.ReqMuseum(); },
            [&] { me.ReqMuseumOpen(me.museum.contains(1) ? me.museum.at(1).Msoid + 1 : 101001, dice(2)); },
            [&] { me.ReqMuseumPut(me.museum.contains(1) ? me.museum.at(1).Msoid : 101001); },
            [&] { me.reqAchieveInfo(1, false); },
            [&] { me.reqAchieveLvUp(me.materials.empty() ? 1 : me.materials.begin()->first); },
            [&] { me.reqAchieveAttention(1 + dice(12)); },
            [&] { me.ReqThirdBuy(any(std::vector{212, 101, 102, 104, 219}), 1); },
            [&] { me.reqTrainAutoRechange(train(), chance(50)); },
            [&] { me.CapRandomDreamReq(captain()); },
            [&] { me.reqCapCurTrainDream(captain()); },
            [&] { me.CapRandomSkillReq(captain(), dice(3), 1 + dice(7)); },
            [&] { me.AppointCapReq(captain(), train()); },
            [&] {
                if (chance(20)) me.DispointCapReq(captain());
            },
            [&] { me.CapSetWorkReq(captain(), chance(80)); },
            [&] { me.CapCashReq(captain()); },
            [&] { me.reqCapCashAll(); },
            [&] { me.CapSendReq(captain()); },
            [&] {
                if (chance(10)) me.CapSoldReq(captain());
            },
            [&] { me.CapStopAutoSendReq(captain()); },
            [&] { me.AddCapSlotReq(); },
            [&] { me.CapSkillUpgradeReq(captain(), dice(3)); },
            [&] { me.CapAddSkillSlotReq(captain()); },
            [&] { me.ReqSetSaveWp(dice(5), train()); },
            [&] { callBack(); },
            [&] { me.reqGjStartAll(me.railway.trains().ids()); },
            [&] { me.ReqGetSaveWp(); },
            [&] {
                for (const auto* quest : me.GetNormalQuestVec()) me.ReqMissionComplete(quest->MissionTypeID);
            },
            [&] {
                for (const auto* quest : me.GetDailyQuestVec()) me.ReqMissionComplete(quest->MissionTypeID);
            },
            [&] { me.ReqMissionTrigger(dice(10)); },
            [&] { me.ReqDailyFinalReward(); },
            [&] {
                const auto near = me.getVecNearProvince();
                if (!near.empty()) me.ask(CGSetWaitOpenProvinceReq{.PorvinceID = any(near)}, [](auto&) {});
            },
            [&] { me.EnterStation(station()); },
            [&] { me.NextTrain(); },
        };
        const int what = dice(static_cast<int>(std::size(kDeeds)) + 16);
        what < 8 ? employ() : what < 16 ? idle() : kDeeds[what - 16]();
        wait();
    }

    std::string world_ = testing::TempDir() + "robot-" + std::to_string(getpid());
    std::mt19937 random_;
    std::optional<Servers> servers_;
    BadLine wire_;
    std::unique_ptr<GameLine> line_;
    Trader trader_{[this](int sides) { return dice(sides); }, [this] { return answered(); }};
    int steps_ = 0, trips_ = 0, forecasts_ = 0;
};
}  // namespace

TEST_P(Week, BooksAgree) {
    logIn();
    if (GetParam() % 2) makeRich();
    const char* wanted = std::getenv("ROBOT_DAYS");
    const int days = wanted ? std::atoi(wanted) : 7;
    for (int day = 0; day < days && !HasFailure(); ++day) {
        SCOPED_TRACE("day " + std::to_string(day));
        const int64_t evening = Clock::wallMs() + ONE_DAY;
        while (Clock::wallMs() < evening && !HasFailure()) {
            if (chance(trades() ? 60 : 3)) step([&] { trader_.trade(); });
            step([&] { chance(1) ? talkNonsense() : chance(50) ? travel() : doSomething(); });
            if (chance(50)) Clock::advance(dice(2 * kMinute));
            if (chance(2)) Clock::advance(dice(8 * kHour));
        }
        // Whatever happened, a train can be sent again.
        for (int tries = 0, before = trips_; trips_ == before && !HasFailure(); ++tries) {
            ASSERT_LT(tries, 100);
            step([&] { tries % 2 ? travel() : callBack(); });
            Clock::advance(kHour);
        }
        sweep();
    }
    EXPECT_GT(trips_, 100);
    EXPECT_GT(forecasts_, 10);
    EXPECT_TRUE(!trades() || trader_.moves > 0);
    RecordProperty("moves", trader_.moves);
}
INSTANTIATE_TEST_SUITE_P(Seeds, Week, testing::ValuesIn(seeds()), testing::PrintToStringParamName());
