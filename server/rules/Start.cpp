// What a new player begins with, and the first conversation after each login.
#include "foundation/Constants.h"
#include "server/Rules.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kFirstTrains[] = {5, 10, 10,
                                1};  // the client's first guide plays with the same, as bag ids 0 to 3
constexpr int kStations = 3;

CGAddItemTrainNotice newTrain(int bagId, int type, int station) {
    return {
        .ItemElement = {.BagID = BagType_Train, .InBagID = bagId, .ExpiredTm = NeverExpiredDt, .Number = 1},
        .ItmeTrain = {.TrainTypeID = type,
                      .CaptainID = NetInvalidID,
                      .SrcStationID = station,
                      .TrainPower = 240,
                      .InService = 1,
                      .RangeLevel = 1,
                      .SpeedLevel = 1,
                      .WeightLevel = 1,
                      .PowerLevel = 1}};
}

void begin(Player& player) {
    CGPlayerInfoNotice& info = player.info();
    info.Level = info.IsPassGuide ? 5 : 1;
    info.Gold = 100'000;
    info.Token = 50;
    info.Rmb = 100;
    info.DailyQuestAward = 1;
    info.TrainMaxNum = 10;
    info.CapMaxNum = 3;
    player.my<PlayerProfile>().Config = {.Cfg0 = 1, .Cfg1 = 1, .Cfg2 = 7};  // no gift packs wait

    auto& stations = player.my<PlayerStations>();
    const int province = stations.Provinces.List.front().ProvinceID;
    for (const StaticProvinceBean* row : StaticMgr::GetProvinceVec()->m_vec) {
        for (int i = 0; i < kStations && row->i(0) == province; ++i) {
            stations.Stations.StationList.push_back(
                {.StationID = row->i(2 + i), .Level = 1, .IsOpenCome = 1});
        }
    }
    if (stations.Stations.StationList.empty()) return;
    auto& trains = player.my<PlayerTrains>().List;
    for (int type : kFirstTrains) {
        trains.push_back(
            newTrain(static_cast<int>(trains.size()), type, stations.Stations.StationList[0].StationID));
    }
}

/// All that the player owns, and the word that this was all: the client shows its main screen then.
void pushItems(Player& player) {
    CGItemListRes trains{.PacketType = BagType_Train}, parts{.PacketType = BagType_Part},
        captains{.PacketType = BagType_Capt};
    // The first guide plays with trains of its own.
    if (player.info().IsPassGuide) {
        for (const auto& train : player.my<PlayerTrains>().List) {
            trains.ItemList.push_back(train.ItemElement);
            trains.ItmeListTrain.push_back(train.ItmeTrain);
        }
        for (const auto& part : player.my<PlayerParts>().List) {
            parts.ItemList.push_back(part.ItemElement);
            parts.ItemListPart.push_back(part.ItemPart);
        }
        for (const auto& captain : player.my<PlayerCaptains>().List) {
            captains.ItemList.push_back(captain.ItemElement);
            captains.ItemListCaptain.push_back(captain.ItemCaptain);
        }
    }
    player.push(trains);
    player.push(parts);
    player.push(captains);
    if (player.info().IsPassGuide) player.push(CGTrainDataFirstSendFinishNotice{});
}

bool isLastForcedStep(int guideId) {
    const StaticGuideBean* step = StaticMgr::GetGuide(guideId);
    return step && step->i(1) == 0 && step->i(8) == 0;
}
}  // namespace

void addStartRules(Rules& rules) {
    rules.onNewPlayer(begin);
    rules.onEnter([](Player& player) {
        player.push(player.my<PlayerProfile>().Config);
        player.push(player.my<PlayerStations>().Provinces);
        player.push(player.my<PlayerStations>().Stations);
    });
    rules.on<CGItemListReq>([](Player& player, const CGItemListReq&) {
        pushItems(player);
        if (player.info().IsPassGuide != 2) player.push(player.my<PlayerProfile>().Guide);
    });
    rules.on<CGSynGuideReq>([](Player& player, const CGSynGuideReq& done) {
        player.my<PlayerProfile>().Guide.GuideList.push_back({done.GuideID});
        if (player.info().IsPassGuide || !isLastForcedStep(done.GuideID)) return;
        player.info().IsPassGuide = 1;  // the client has dropped its toys and waits for the real things
        player.push(player.my<PlayerProfile>().Config);
        pushItems(player);
    });
}
