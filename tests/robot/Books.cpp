#include "tests/robot/Books.h"

#include <gtest/gtest.h>

#include <set>

#include "server/State.h"
#include "tests/player/Edit.h"
#include "widgets/Ui.h"

namespace {
struct Books {
    GamePlayer& hub;
    Store& store;
    Railway& railway = edit(hub.railway);
    std::set<int> allGoods{};

    template <class R>
    const R& their() {
        return store.get<R>(hub.info.PlayerID);
    }
    std::set<int> idsOf(const std::vector<CGGoodsListElement>& goods) {
        std::set<int> ids;
        for (const auto& item : goods) {
            ids.insert(item.GoodsID);
            EXPECT_TRUE(allGoods.insert(item.GoodsID).second) << "in two places: " << item.GoodsID;
        }
        return ids;
    }

    void money() {
        CGPlayerInfoNotice mine = hub.info;
        const CGPlayerInfoNotice& info = their<PlayerProfile>().Info;
        mine.MaxOnceIncome = info.MaxOnceIncome;  // told at the next login
        EXPECT_EQ(describe(mine), describe(info));
        EXPECT_FALSE(mine.Gold.isNegative());
        EXPECT_EQ(hub.powerRecharge, their<PlayerPurse>().Power);
    }

    /// Without what each side keeps in a way of its own.
    static std::string look(CGItemListElementTrain train) {
        train.GoodsList.clear();
        train.NaCargoList.clear();
        train.WayStationIDList.clear();
        train.ArriveTm = train.DepartTm = 0;
        train.CaptainID = 0;
        return describe(CGAddItemTrainNotice{.ItmeTrain = std::move(train)});
    }
    void trains() {
        const auto& trains = their<PlayerTrains>().List;
        EXPECT_EQ(railway.trains().size() + railway.backupTrains().size(), static_cast<int>(trains.size()));
        for (const auto& [item, train] : trains) {
            SCOPED_TRACE("train " + std::to_string(item.InBagID));
            const bool inService = train.InService == TRAIN_IN_SERVICE;
            const TrainData* my = inService ? railway.GetTrainDataByID(item.InBagID)
                                            : railway.GetBackupTrainDataByID(item.InBagID);
            ASSERT_TRUE(my);
            EXPECT_EQ(look(my->train), look(train));
            EXPECT_TRUE(!inService || railway.GetStationDataByID(train.SrcStationID));
            const std::set<int> aboard = idsOf(train.GoodsList);
            if (!train.DestStationID) continue;
            EXPECT_NEAR(my->train.ArriveTm - my->train.DepartTm, train.ArriveTm - train.DepartTm, 1);
            const auto& loaded = railway.GetVecLoadGoods(item.InBagID);
            EXPECT_EQ(std::set(loaded.begin(), loaded.end()), aboard);
        }
    }

    void stations() {
        const auto& stations = their<PlayerStations>().Stations.StationList;
        EXPECT_EQ(railway.stations().size(), static_cast<int>(stations.size()));
        for (const CGStationListElement& station : stations) {
            const StationData* my = railway.GetStationDataByID(station.StationID);
            ASSERT_TRUE(my) << station.StationID;
            EXPECT_EQ(my->station.Level, station.Level) << station.StationID;
        }
        for (const Platform& platform : their<PlayerPlatforms>().List) {
            const std::set<int> waiting = idsOf(platform.Goods);
            const StationData* station = railway.GetStationDataByID(platform.StationID);
            if (!station || !station->lastRefresh) continue;  // sold, or the client hasn't asked yet
            std::set<int> seen;
            for (const GoodsData* item : railway.GetGoodsVec(station->id())) seen.insert(item->id());
            EXPECT_EQ(seen, waiting) << platform.StationID;
        }
    }

    void captains() {
        const auto& [captains, routes] = their<PlayerCaptains>();
        std::map<int, std::vector<int>> stops;
        for (const CGCapWpElement& route : routes.CapList)
            for (const auto& stop : route.WayStationIDList) stops[route.CaptainID].push_back(stop.StationID);
        EXPECT_EQ(railway.captains().size(), static_cast<int>(captains.size()));
        for (const CGAddItemCaptainNotice& captain : captains) {
            const CaptainData* my = railway.getCaptainDataByCapID(captain.ItemElement.InBagID);
            ASSERT_TRUE(my);
            CGItemListElementCaptain mine = my->captain;
            if (!isId(mine.TrainID)) mine.TrainID = NetInvalidID;
            mine.SendDt = captain.ItemCaptain.SendDt;  // only a seed for the client
            EXPECT_EQ(describe(CGAddItemCaptainNotice{my->item, mine}), describe(captain));
            EXPECT_EQ(my->wayStations, stops[my->id()]);
        }
    }

    void depot() {
        const auto& parts = their<PlayerParts>().List;
        EXPECT_EQ(railway.depot.GetPartDataVec().size(), static_cast<int>(parts.size()));
        for (const auto& [item, part] : parts) {
            const PartData* my = railway.depot.GetPartDataVec().find(item.InBagID);
            ASSERT_TRUE(my);
            EXPECT_EQ(my->part.PartTypeID, part.PartTypeID);
            EXPECT_EQ(my->item.Number, item.Number);
        }
        std::map<int, int> materials;
        for (const auto& [type, number] : their<PlayerWorkshop>().Materials) materials[type] = number;
        EXPECT_EQ(hub.materials, materials);
        for (const CGTrainChaoZaiListElement& overload : their<PlayerWorkshop>().Overloads)
            EXPECT_EQ(describe(CGTrainChaoZaiNotice{{railway.chaoZai[overload.TrainID]}}),
                      describe(CGTrainChaoZaiNotice{{overload}}));
    }

    void achievements() {
        const auto& [effects, levels] = their<PlayerAchievements>();
        for (const auto& [effect, type, value] : effects.List)
            EXPECT_EQ(railway.achieve.getEffValue(effect, type), value);
        if (const auto& known = railway.achieve.getAchieveMap()) {
            EXPECT_EQ(known->size(), levels.size());
            for (const CGAchieveListElement& level : levels)
                EXPECT_EQ(describe(CGAchieveInfoRes{{known->at(level.TrainTypeId)}}),
                          describe(CGAchieveInfoRes{{level}}));
        }
        for (const CGMuseumListElement& slot : their<PlayerMuseum>().List) {
            const auto my = hub.museum.find(slot.Msoid / 100'000);
            if (my == hub.museum.end()) continue;  // the client hasn't asked yet
            EXPECT_EQ(my->second.Msoid, slot.Msoid);
            EXPECT_EQ(my->second.Num, slot.Num);
        }
        for (const auto& [type, progress, state] : their<PlayerQuests>().List) {
            EXPECT_EQ(edit(hub.missions)[type].Progress, progress) << type;
            EXPECT_EQ(edit(hub.missions)[type].State, state) << type;
        }
    }

    void zoneBuildings() {
        if (hub.zone.buildings().empty()) return;  // the client hasn't been there yet
        const PlayerZone& zone = their<PlayerZone>();
        std::set<std::tuple<int64_t, int, int, int, bool>> mine, theirs;
        for (const auto& [gid, one] : hub.zone.buildings())
            mine.emplace(one.dataId, one.buildId, one.start.col, one.start.row, one.mirror);
        for (const auto& [place, level] : zone.Buildings)
            if (place.Scene) theirs.emplace(place.DataId, place.Bid, place.X, place.Y, place.Mirror);
        EXPECT_EQ(mine, theirs);
        std::map<int, int> drawings;
        for (const auto& [building, count] : zone.Drawings) drawings[building] = count;
        EXPECT_EQ(hub.zone.getNabuildingDrawingMap(), drawings);
    }
};
}  // namespace

void compareBooks(GamePlayer& hub, Store& store) {
    Books books{hub, store};
    books.money();
    books.trains();
    books.stations();
    books.captains();
    books.depot();
    books.achievements();
    books.zoneBuildings();
    EXPECT_FALSE(ui::box().isWaiting());
}
