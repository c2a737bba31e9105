// The game's tables and language texts. Everyone reads them through these look-ups; whatever does not
// exist is null, 0 or empty. Rows stay valid for good, but show old values once the data were replaced.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "staticdata/StaticTables.h"

// Turns ids into rows, groups and texts of the data loaded last. It has no state of its own: each
// look-up asks tables() or the Store in the .cpp file anew, so after ReInit() the next call sees
// the new data while pointers fetched before still show the old. Macros write most look-ups,
// joining the table's name to both the row type and the member. Rows come back as pointers that
// are not const, and a change to one would show for every reader.
class StaticMgr {
 public:
    // Gives the bytes of a file such as "static_data/StaticGoods.js", or an empty text.
    using Reader = std::function<std::string(const std::string& path)>;
    /// At first: files below the current folder. `replaced` gives the game's own file where `reader` gives a
    /// downloaded one: a text that the download lacks is taken from there.
    static void setReader(Reader reader, Reader replaced = {});
    static Reader readBelow(const std::string& folder);

    // Further calls do nothing, and look-ups made before it find nothing.
    static void init();    // loads everything, once
    // Does nothing before init() has loaded, so it cannot stand in for it.
    static void ReInit();  // loads everything again, after an update of the files

    // The view points into the loaded file and needs no copy. A text that its group lacks comes
    // back empty and is logged once.
    static std::string_view GetLangStr(std::string_view group, int id);

    // One row by its id
#define ROW(function, table) \
    static Static##table##Bean* function(int id) { return find(tables().table, id); }
    // This line becomes GetGoods(id), which searches tables().Goods and returns a StaticGoodsBean*
    // or null. It works for plain maps and for KeyVector alike, since find() has a form for each.
    ROW(GetGoods, Goods)
    ROW(GetStation, Station)
    ROW(GetStationLevel, StationLevel)
    ROW(GetTrain, Train)
    ROW(GetTrainLevel, TrainLevel)
    ROW(GetEvent, Event)
    ROW(GetPart, Part)
    ROW(GetAllianceTaxes, AllianceTaxes)
    ROW(GetAllianceStoreGoods, AllianceStationFightStore)
    ROW(GetOvosingleGoods, AllianceOvosingleShop)
    ROW(GetAllianceTaskGoods, AllianceTaskShopTrain)
    ROW(GetAllianceTaskTlsGoods, AllianceTaskShopTrainTls)
    ROW(GetAllianceGroupBuyGoods, AllianceGroupBuyShop)
    ROW(GetQuest, Quest)
    ROW(GetError, ErrorDefine)
    ROW(GetGuide, Guide)
    ROW(GetGuideDlg, GuideDlg)
    ROW(GetGuideUi, GuideUi)
    ROW(GetSound, Sound)
    ROW(GetCommodity, Commodity)
    ROW(GetCommodityIds, CommodityIds)
    ROW(GetSysAnn, SystemAnnounce)
    ROW(GetSevenDays, SevenDaysAward)
    ROW(GetCapTain, Captain)
    ROW(GetCaptainSkill, CaptainSkill)
    ROW(GetCaptainSlot, CaptainSlot)
    ROW(GetCompose, TrainGroupCompose)
    ROW(GetFameStore, FameStore)
    ROW(GetProvinceNear, ProvinceNear)
    ROW(GetVip, Vip)
    ROW(GetMoneyScoreShop, MoneyScoreShop)
    ROW(GetTaskShopBean, TaskShop)
    ROW(GetTaskGiftShopBean, TaskGiftShop)
    ROW(GetStaticNaCargoBean, NaCargo)
    ROW(GetStaticNaCargoFreshBean, NaCargoFresh)
    ROW(GetNaCargoTypeBean, NaCargoType)
    ROW(GetNaCarriageLvupBean, NaCarriageLvup)
    ROW(GetNaEffBean, NaEff)
    ROW(GetNaEventBean, NaEvent)
    ROW(GetNaLandscapeBean, NaLandscape)
    ROW(GetNaLotteryCostBean, NaLotteryCost)
    ROW(GetStaticNaTaskBean, NaTask)
    ROW(GetStaticNaTaskAwardBean, NaTaskAward)
    ROW(GetStaticNaZoneCommonBean, ZoneCommon)
    ROW(GetStaticZoneBuildShowBean, ZoneBuildShow)
    ROW(GetStaticZoneOccupyBean, ZoneOccupy)
#undef ROW

    // One row by two numbers
#define ROW(function, table, key)                                \
    static Static##table##Bean* function(int64_t a, int64_t b) { \
        return find(tables().table, static_cast<int>(key));      \
    }
    ROW(GetCaptainSkillLevel, CaptainSkillLevel, a * 1000 + b)
    ROW(GetAllianceDonateBean, AllianceDonate, a * 100 + b)
    ROW(getStaticAllianceGroupBuyCostBean, AllianceGroupBuyCost, a * 1000 + b)
    ROW(GetAchieveCostBean, AchieveCost, b * 100 + a)
    ROW(GetDailyCity, DailyCity, a * 10 + b)
    ROW(GetNaEquipPropBean, NaEquipProp, b * 10 + a)
#undef ROW

    // A whole table
#define ALL(function, table) \
    static const decltype(StaticTables::table)* function() { return &tables().table; }
    ALL(GetGoodsVec, Goods)
    ALL(GetStationVec, Station)
    ALL(GetTrainVec, Train)
    ALL(GetProvinceVec, Province)
    ALL(GetQuestVec, Quest)
    ALL(GetGuideVec, Guide)
    ALL(GetGuideDlgVec, GuideDlg)
    ALL(GetAwardVec, Award)
    ALL(GetSysOpenVec, SysOpen)
    ALL(GetCommodityKv, Commodity)
    ALL(GetCaptainVec, Captain)
    ALL(GetCaptainSkillVec, CaptainSkill)
    ALL(GetCaptainSkillLevelVec, CaptainSkillLevel)
    ALL(GetCaptainSlotec, CaptainSlot)
    ALL(GetComposeBean, TrainGroupCompose)
    ALL(GetFameStore, FameStore)
    ALL(GetProvinceNearVec, ProvinceNear)
    ALL(GetVipVec, Vip)
    ALL(GetMoneyScoreShopKv, MoneyScoreShop)
    ALL(GetAllianceStationFightStoreKV, AllianceStationFightStore)
    ALL(GetAllianceStationFightAwardKV, AllianceStationFightAward)
    ALL(GetFightGroupShopKV, FightGroupShop)
    ALL(GetDiscountKV, Discount)
    ALL(GetTaskShopKv, TaskShop)
    ALL(GetTaskGiftShopKv, TaskGiftShop)
    ALL(GetTaskAllianceTlsShopKv, TaskAllianceTlsShop)
    ALL(GetVipGiftKv, VipGift)
    ALL(GetRechargeShopKv, RechargeShop)
    ALL(GetRechargeDailyShopKv, RechargeDailyShop)
    ALL(GetAchieveKv, Achieve)
    ALL(GetAchieveRoomKv, AchieveRoom)
    ALL(GetAllianceTaskTrainVec, AllianceTaskTrain)
    ALL(GetAllianceTaskShopKv, AllianceTaskShopTrain)
    ALL(GetAllianceTaskTlsShopKv, AllianceTaskShopTrainTls)
    ALL(getStaticAllianceGroupBuyShopKv, AllianceGroupBuyShop)
    ALL(GetOvosingleShopKv, AllianceOvosingleShop)
    ALL(GetNaCargoKv, NaCargo)
    ALL(GetNaCargoFreshKv, NaCargoFresh)
    ALL(GetNaZoneBuildShowKv, ZoneBuildShow)
    ALL(GetNaZoneOccupyKv, ZoneOccupy)
    ALL(GetStaticNaTaskBuildKv, NaTaskBuild)
    ALL(GetStaticNaSellMatchShopKv, NaSellMatchShop)
    ALL(GetStaticSvGroupBuyShopKv, SvGroupBuyShop)
    ALL(GetPublicNoticeVec, PublicNotice)
    ALL(GetMuseumClient, MuseumClient)
    ALL(GetCelebrationShopVec, CelebrationShop)
    ALL(GetWorldCelebrationShopVec, WorldCelebrationShop)
    ALL(GetToplistScoreAwardMap, ToplistScoreAward)
    ALL(GetBlackmarketMap, Blackmarket)
    ALL(GetMuseumElement, MuseumTrain)
    ALL(GetSevenDaysMap, SevenDays)
#undef ALL

    // Positions of the stamps
    static const RowList<StaticPosBean>* GetPosVipAwardVec() { return &tables().Pos[0]; }
    // The index picks one of the four lists that add() fills by list number. The pointer is never
    // null; a list without rows is just empty.
    static const RowList<StaticPosBean>* GetPosAllianceTaskTrain() { return &tables().Pos[1]; }
    static const RowList<StaticPosBean>* GetPosAllianceTaskToken() { return &tables().Pos[2]; }
    static const RowList<StaticPosBean>* GetPosAllianceTaskCrystal() { return &tables().Pos[3]; }

    // A group of rows, by what they share
#define GROUP(function, table)                                                   \
    static const decltype(StaticTables::table)::mapped_type* function(int key) { \
        return findGroup(tables().table, key);                                   \
    }
    // Gives null for an unknown key, so check before walking the group. Some names exist above as
    // well: GetBlackmarketMap() returns the whole table, GetBlackmarketMap(key) one group of it.
    GROUP(GetInvest, Invest)
    GROUP(GetBlackmarketMap, Blackmarket)
    GROUP(GetMuseumElement, MuseumTrain)
    GROUP(GetSevenDaysVec, SevenDays)
    GROUP(GetActiveRulesVec, ActiveRule)
    GROUP(getStaticDailyCityAwardVec, DailyCityAward)
    GROUP(getStaticDailyCityScoreVec, DailyCityScore)
    GROUP(GetNaCargoProduceNeedVec, NaCargoProduce)
    GROUP(GetNaEquipLvupCostVec, NaEquipLvupCost)
#undef GROUP
    static StaticActiveRulesBean* GetActiveRules(int group);  // its first page
    // Never null. The keys are the rows' places in the whole table.
    static const KeyVector<StaticAwardBean>* GetAwardVecByGroupId(int group);

    // Values and derived lists
    static bool isCouponTrain(int train) { return find(tables().CouponTrain, train); }
    // An unknown id gives 0, which getCouplingCrystals would pass on as a price of 0.
    static int GetTrainGroupComposeMaterialUseCrystal(int id) {
        return orEmpty(find(tables().TrainGroupComposeMaterial, id)).crystals;
    }
    // Gives 0 for a train that the table lacks.
    static int GetJinhuaMaxLv(int train) { return orEmpty(find(tables().JinhuaLv, train)).highest; }
    // Returns a copy, empty for an unknown type, so it does not depend on the row.
    static std::string GetTrainGrouptypeName(int type);
    // Takes a place in the list, counted from 0, and not an id. A place outside the list gives
    // null.
    static StaticMuseumClientBean* GetMuseumClient(int place);
    // Each line once, in the order in which the table first names it.
    static const std::vector<int>* GetAllianceTasklineVec();
    // Each page once; pass one to GetStaticNaHelpVec for its rows.
    static const std::vector<int>* GetStaticNaHelpIdxVec();                // pages
    static const RowList<StaticNaHelpBean>* GetStaticNaHelpVec(int page);  // their paragraphs
    // One row for each product
    static const RowList<StaticNaCargoProduceBean>* GetNaCargoProduceProductVec();

    // Levels of the zone's buildings
    static const RowList<StaticNaBuildingLevelCostBean>* GetStaticNaBuildingLevelCostBeanVec(int64_t a,
                                                                                             int64_t b) {
        // The numbers 10 and 12 give the key 10012, one of those that getStaticNabuildMaxLv counts
        // for landscapes. The second number must stay below 1000, or it runs into the keys of the
        // next first number: 1 and 1000 would look up 2 and 0.
        return findGroup(tables().NaBuildingLevelCost, a * 1000 + b);
    }
    static const RowList<StaticNaBuildingLevelNeedBean>* GetStaticNaBuildingLevelNeedBeanVec(int64_t a,
                                                                                             int64_t b) {
        // The factor differs from that of the cost table: 3 and 7 give 30007 here, but 3007 there.
        return findGroup(tables().NaBuildingLevelNeed, a * 10000 + b);
    }
    // The highest level with a row in the cost table, worked out once at loading; 0 while nothing
    // is loaded.
    static int getStaticNabuildMaxLv(bool landscape);
    // Rows are stored by ranges of levels, so this gathers all whose range includes the level. The
    // list is built anew on each call and belongs to the caller, though its rows do not.
    static RowList<StaticNaBuildingLevelEffBean> GetStaticNaBuildingLevelEffVec(int building, int level);
    // The first row with this effect among those for the level, or null. getNaCapacity reads a
    // building's capacity through it.
    static StaticNaBuildingLevelEffBean* GetStaticNaBuildingLevelEffBean(int building, int level, int effect);
    // Gives 0 where no cargo names the warehouse.
    static int GetCangKuCargoType(int warehouse);

 private:
    // The tables of the newest Store. Asking on each look-up, rather than keeping the reference,
    // is what makes a reload show.
    static const StaticTables& tables();

    // For maps whose values are pointers, so a missing key and a null row look the same to the
    // caller.
    template <class Map>
    static typename Map::mapped_type find(const Map& map, int key) {
        const auto entry = map.find(key);
        return entry == map.end() ? nullptr : entry->second;
    }
    // Chosen over the general form for a KeyVector. It searches m_map, so of rows added under the
    // same key the last one is found.
    template <class T>
    static T* find(const KeyVector<T>& table, int key) {
        return find(table.m_map, key);
    }
    // For maps that hold the groups themselves: the result points into the map, without a copy.
    template <class Map>
    static const typename Map::mapped_type* findGroup(const Map& map, int64_t key) {
        // Some of these maps have int keys and others wider ones. The cast fits the key to the
        // map, so for an int map it has to lie within the range of int.
        const auto group = map.find(static_cast<typename Map::key_type>(key));
        return group == map.end() ? nullptr : &group->second;
    }
};
