// Whatever the server says, in whatever order: the hub stands, its books fit together, and no box locks the
// player.
#include <random>

#include "HubStage.h"
#include "net/Codec.h"

namespace {

struct Storm : HubStage {
    std::mt19937 random;
    int pick(int below) { return static_cast<int>(random() % static_cast<unsigned>(below)); }

    /// Mostly ids that may exist, and now and then one that can't.
    std::string body() {
        static constexpr int kOdd[] = {0x7fff, 0xffff, 0x8000, 0x4278, 0x3530};
        std::string bytes;
        for (int word = 0; word < 400; ++word) {
            const int value = pick(40) ? pick(5) : kOdd[pick(std::size(kOdd))];
            bytes += {static_cast<char>(value >> 8), static_cast<char>(value)};
        }
        return bytes;
    }

    /// What makes sense, so that there is something to break.
    void tellSense() {
        const int id = pick(6), station = pick(5);
        switch (pick(5)) {
            case 0:
                return void(tell(CGArrivalNotice{.StationIndex = 1 + pick(3), .TrainID = id}));
            case 1:
                return void(tell(CGStationListNotice{.StationList = {{.StationID = station, .Level = 1}}}));
            case 2:
                return void(tell(CGGoodsListRes{
                    .RefreshStatus = 1,
                    .GoodsList = {{id, 1, station, pick(5)}, {id + 6, 17, station, pick(5)}}}));
            default:
                tell(CGAddItemTrainNotice{.ItemElement = {.InBagID = id},
                                          .ItmeTrain = {.TrainTypeID = 1,
                                                        .CaptainID = NetInvalidID,
                                                        .SrcStationID = station,
                                                        .TrainPower = 300,
                                                        .InService = pick(4) > 0,
                                                        .RangeLevel = 1,
                                                        .SpeedLevel = 1,
                                                        .WeightLevel = 1,
                                                        .PowerLevel = 1}});
        }
    }

    void act() {
        const int id = pick(6), other = pick(6);
        switch (pick(24)) {
            case 0:
                return hub->SwitchTrain(id);
            case 1:
                return hub->EnterStation(id);
            case 2:
                return hub->NextTrain();
            case 3:
                return hub->PreTrain();
            case 4:
                return hub->ClickStation(id);
            case 5:
                return void(hub->LoadGoods(id));
            case 6:
                return void(hub->UnloadGoods(id));
            case 7:
                return hub->ReqSrcStationGoodsList(pick(2));
            case 8:
                return hub->WillStartTrain();
            case 9:
                if (TrainData* train = edit(hub->railway).GetTrainData())
                    train->route = {train->train.SrcStationID, other, id};
                hub->ReqStartTrain(pick(4) ? InvalidID : id);
                return void(tell(CGStartTrainsRes{}));
            case 10:
                return hub->ReqDirectArrival(id);
            case 11:
                return hub->ReqOpenNewStation(id, 0);
            case 12:
                return hub->ReqUpgradeTrain(id, other);
            case 13:
                return hub->ReqEnableTrain(id);
            case 14:
                return hub->ReqDisableTrain(id);
            case 15:
                return hub->ReqTrainGroupCompose(id, other, true);
            case 16:
                return hub->ReqAddCarriage(id, other, true);
            case 17:
                return hub->reqTrainToMaterial(id);
            case 18:
                return hub->AppointCapReq(id, other);
            case 19:
                return hub->CapSetWPReq(pick(2) ? InvalidID : id);
            case 20:
                return hub->ReqSaleStation(id);
            case 21:
                return hub->ReqBuyTrain(id, 1, false);
            case 22:
                return hub->reqTrainChaoZaiAll();
            default:
                return hub->update();
        }
    }

    /// Answers whatever box is open, or closes it.
    void press() {
        static constexpr Vec2 kButtons[] = {{558, 295}, {655, 295}, {718, 480}};
        const Vec2 at = kButtons[pick(3)];
        director::viewSeen();
        director::touchBegan(1, at);
        director::touchEnded(1, at);
        director::step(0.01f);
    }

    void checkBooks() {
        const Railway& railway = hub->railway;
        std::set<int> standing;
        for (const StationData& station : railway.stations()) {
            for (const int train : station.trains) {
                EXPECT_TRUE(railway.GetTrainDataByID(train)) << train;
                EXPECT_TRUE(standing.insert(train).second) << "stands twice: " << train;
            }
        }
        for (const TrainData& train : railway.trains()) EXPECT_FALSE(railway.backupTrains().find(train.id()));
        EXPECT_TRUE(!isId(railway.curTrain) || railway.GetTrainData()) << railway.curTrain;
        EXPECT_TRUE(!isId(railway.curSrcStation) || railway.GetCurSrcStationData()) << railway.curSrcStation;
    }
};

TEST_F(Storm, NothingBreaks) {
    std::vector<int> ids;  // of what a server says, the railway's own news over and over
    for (const MessageInfo& message : allMessages(Protocol::Game))
        if (!std::string_view(message.name).ends_with("Req")) ids.push_back(message.id);
    for (const int id :
         {CGStationListNotice::kId, CGItemListRes::kId, CGAddItemTrainNotice::kId, CGGoodsListRes::kId,
          CGStartTrainsRes::kId, CGArrivalNotice::kId, CGCapWpNotice::kId})
        ids.insert(ids.end(), 30, id);
    for (unsigned seed = 1; seed <= 30 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        random.seed(seed);
        newHub(seed % 4 != 0);  // some are still in the first guide
        while (ui::box().GetShow()) ui::box().closeTop();
        for (int i = 0; i < 3000 && !HasFailure(); ++i) {
            const std::string bytes = body();
            switch (pick(4)) {
                case 0:
                    dispatch(*hub, ids[pick(static_cast<int>(ids.size()))], WireReader(bytes));
                    break;
                case 1:
                    tellSense();
                    break;
                default:
                    act();
            }
            checkBooks();
            if (pick(20) == 0) press();
            if (pick(300) == 0) newHub(pick(4));  // another login, with questions still open
            if (pick(100) == 0) {
                hub->setLine({});
                EXPECT_FALSE(ui::box().isWaiting());
                hub->setLine([](const Outgoing&) { return true; });
            }
        }
    }
}

}  // namespace
