// What a new player begins with, and the first conversation after each login.
#include "server/Depot.h"
#include "server/Journeys.h"
#include "server/Platforms.h"
#include "server/Quests.h"
#include "server/World.h"
#include "server/ZoneCargo.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kFirstGuide = 1, kForced = 0;
// Type and station, as the first guide has them: it plays with made-up trains, as bag ids 0 to 3.
constexpr std::pair<int, size_t> kFirstTrains[] = {{5, 1}, {10, 0}, {10, 2}, {1, 0}};

void begin(Player& player) {
    CGPlayerInfoNotice& info = player.info();
    info.Level = info.IsPassGuide ? 5 : 1;
    info.Gold = 10'000;
    info.Token = 50;
    info.Rmb = 100;
    info.DailyQuestAward = 1;
    info.TrainMaxNum = 10;
    info.CapMaxNum = 3;
    player.my<PlayerPurse>().Power = 500;

    auto& stations = player.my<PlayerStations>();
    const auto* provinces = StaticMgr::GetProvinceVec();
    if (provinces->m_vec.empty()) return;
    const auto chosen = provinces->m_map.find(stations.Provinces.List.front().ProvinceID);
    const StaticProvinceBean& home =
        chosen == provinces->m_map.end() ? *provinces->m_vec[0] : *chosen->second;
    stations.Provinces.List = {{.ProvinceID = home.id, .Status = 1}};
    for (size_t i = 0; i < kFirstStations; ++i) {
        stations.Stations.StationList.push_back({.StationID = home.stations[i], .Level = 1, .IsOpenCome = 1});
    }
    for (const auto& [type, station] : kFirstTrains) {
        addTrain(player, type, stations.Stations.StationList[station].StationID);
    }
    // The guide's steps that wait for their moment. The first chain starts by itself.
    for (const StaticGuideBean* step : StaticMgr::GetGuideVec()->m_vec) {
        if (step->type != kForced) player.my<PlayerProfile>().Guide.GuideList.push_back({step->id});
    }
}

/// In parts: a loaded train takes up to two kilobytes of the 64 that a message can hold.
template <class Item, class Record>
void pushItems(Player& player, int type, const std::vector<Item>& items, Record Item::* record,
               std::vector<Record> CGItemListRes::* list) {
    constexpr size_t kAtOnce = 25;
    CGItemListRes reply{.PacketType = type};
    for (const Item& item : items) {
        if (reply.ItemList.size() == kAtOnce && type != BagType_Part) {
            player.push(reply);
            reply = {.PacketType = type};
        }
        reply.ItemList.push_back(item.ItemElement);
        (reply.*list).push_back(item.*record);
    }
    player.push(reply);
}

/// All that the player owns, and the word that this was all: the client shows its main screen then. The first
/// guide plays with things of its own.
void pushEverything(Player& player) {
    if (!player.info().IsPassGuide) return;
    pushItems(player, BagType_Train, player.my<PlayerTrains>().List, &CGAddItemTrainNotice::ItmeTrain,
              &CGItemListRes::ItmeListTrain);
    pushItems(player, BagType_Part, player.my<PlayerParts>().List, &CGAddItemPartNotice::ItemPart,
              &CGItemListRes::ItemListPart);
    pushItems(player, BagType_Capt, player.my<PlayerCaptains>().List, &CGAddItemCaptainNotice::ItemCaptain,
              &CGItemListRes::ItemListCaptain);
    pushInParts(player, &CGCapWpNotice::CapList, player.my<PlayerCaptains>().Routes.CapList);
    player.push(player.my<PlayerAchievements>().Effects);
    pushEquipment(player);
    player.push(CGMissionListNotice{.MissionList = player.my<PlayerQuests>().List});
    player.push(CGPowerStorageNotice{.Power = player.my<PlayerPurse>().Power});
    for (const CGEventNotice& event : player.my<PlayerEvents>().List) {
        if (event.EndTime > now()) player.push(event);
    }
    player.push(CGTrainDataFirstSendFinishNotice{});
    player.hasLists = true;
    player.deliverMail();
    player.world().rules.ready(player);
}

int lastForcedStep() {
    int step = kFirstGuide;
    while (const StaticGuideBean* row = StaticMgr::GetGuide(step)) {
        if (!row->next) break;
        step = row->next;
    }
    return step;
}
}  // namespace

void addStartRules(Rules& rules) {
    rules.onNewPlayer(begin);
    rules.onReturn(settle);
    rules.onEnter([](Player& player) {
        player.push(player.my<PlayerProfile>().Config);
        player.push(player.my<PlayerStations>().Provinces);
        player.push(player.my<PlayerStations>().Stations);
    });
    rules.on<CGItemListReq>([](Player& player, const CGItemListReq&) {
        pushEverything(player);
        player.push(player.my<PlayerProfile>().Guide);
    });
    rules.on<CGSynGuideReq>([](Player& player, const CGSynGuideReq& done) {
        std::erase_if(player.my<PlayerProfile>().Guide.GuideList,
                      [&](const CGGuideListElement& step) { return step.GuideID == done.GuideID; });
        if (player.info().IsPassGuide || done.GuideID != lastForcedStep()) return;
        player.info().IsPassGuide = 1;  // the client has dropped its toys and waits for the real things
        player.push(player.my<PlayerProfile>().Config);
        pushEverything(player);
    });
    rules.on<CGPlayerHeadInfoListReq>(
        [](Player& player, const CGPlayerHeadInfoListReq& request, CGPlayerHeadInfoListRes& reply) {
            constexpr size_t kMostHeads = 500;  // fit into one message
            for (const auto& [id] : request.PlayerIdList) {
                Player* other = player.other(id);
                if (other && reply.PlayerHeadInfoList.size() < kMostHeads)
                    reply.PlayerHeadInfoList.push_back({.PlayerID = id, .NickName = other->name()});
            }
        });
}
