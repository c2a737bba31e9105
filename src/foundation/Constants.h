// Numbers that client, server and tables agree on, by family.
#pragma once

#include <cstdint>

// Holds plain compile-time numbers and unnamed enums and has no code that runs. Enums with
// written-out values keep their gaps, while the others count up from their first entry, so their
// order is part of their meaning. The enums are unscoped: their names land in the global namespace
// and turn into int silently, so the compiler does not object when a number of one family is
// passed where another is meant. Inserting an entry into a counted list renumbers what follows it.
inline constexpr int InvalidID = -1;
// The largest value of a signed 16-bit field. It differs from InvalidID, so a check against one
// does not catch the other.
inline constexpr int NetInvalidID = 32767;  // no id, in a 16-bit field
// In milliseconds: 24 * 60 * 60 * 1000.
inline constexpr int64_t ONE_DAY = 86400000;
// Thirty minutes on the same millisecond scale as ONE_DAY.
inline constexpr int64_t FRESH_GOODS_TIME_SPACE = 1800000;
// The last second of the year 9999 in UTC+8, in milliseconds. It needs 64 bits, and it stays an
// ordinary number, so "expires later than now" works without a special case.
inline constexpr int64_t NeverExpiredDt = 253402271999000;

// What can be owned or given
enum {
    // The values are written out and have gaps: 2, 5, 6, 22 to 25 and 29 to 31 have no name here.
    // Code that gets such a number needs a default branch, and these values cannot serve as a
    // dense array index.
    BagType_Train = 1,
    BagType_Part = 3,
    BagType_Capt = 4,
    BagType_Gold = 7,
    BagType_Token = 8,
    BagType_Exp = 9,
    BagType_Love = 10,
    BagType_Gem = 11,
    BagType_PowerStorage = 12,
    BagType_Red = 13,
    BagType_AllianceHonor = 14,
    BAGTYPE_SPEAKER = 15,
    BagType_Crystal0 = 16,
    BagType_Crystal_By_Srcext = 17,
    BagType_Token_By_Srcext = 18,
    BagType_Gem_By_Srcext = 19,
    BagType_LuckyScore = 20,
    BagType_LuckyScore_By_Srcext = 21,
    BagType_MoneyScore = 26,
    BagType_Coupon = 27,
    BagType_TaskAlliance = 28,
    BagType_Na_BuildingDrawing = 32,
    BagType_Na_TrainDrawing = 33,
    BagType_Na_Equip = 34,
    BagType_Na_GreenCrystal = 35,
    BagType_Na_Cargo = 36,
    BagType_Na_EquipMaterial = 37,
};

// Where an award came from
enum {
    // Numbers 17, 23, 26, 27, 38 and 49 have no name here. Because every value is written out, the
    // order of the lines does not matter, but a new source needs its own number.
    AWARD_SOURCE_ALLIANCE = 1,
    AWARD_SOURCE_MISSION = 2,
    AWARD_SOURCE_TOPLIST = 3,
    AWARD_SOURCE_LADDER_MATCH = 4,
    AWARD_SOURCE_TRAIN_UPGRADE = 5,
    AWARD_SOURCE_FRIEND_EVENT = 6,
    AWARD_SOURCE_LEVEL_UP = 7,
    AWARD_SOURCE_SHARE_STORY = 8,
    AWARD_SOURCE_INVITE_FRIEND = 9,
    AWARD_SOURCE_CELEBRATION = 10,
    AWARD_SOURCE_GOODS = 11,
    AWARD_SOURCE_SEVEN_DAYS = 12,
    AWARD_SOURCE_SYSTEM_SEND = 13,
    AWARD_SOURCE_ADD2_CLIENT = 14,
    AWARD_SOURCE_ADD2_LOTTERY = 15,
    AWARD_SOURCE_FREE_TOKEN = 16,
    AWARD_SOURCE_TLS_PLAYER_TOTAL = 18,
    AWARD_SOURCE_TLS_IN_STATION = 19,
    AWARD_SOURCE_GARAGE_VISIT = 20,
    AWARD_SOURCE_FAME_STORE = 21,
    AWARD_SOURCE_INVEST = 22,
    AWARD_SOURCE_MUSEUM = 24,
    AWARD_SOURCE_ALLIANCE_MATCH = 25,
    AWARD_SOURCE_STATION_FIGHT = 28,
    AWARD_SOURCE_MONTH_CARD_AWARD = 29,
    AWARD_SOURCE_WEEK_CARD_AWARD = 30,
    AWARD_SOURCE_DAILYGEM = 31,
    AWARD_SOURCE_TOTALGEM = 32,
    AWARD_SOURCE_FIRSTRECHARGE = 33,
    AWARD_SOURCE_VIPWEEKAWARD = 34,
    AWARD_SOURCE_ALLIANCE_STORE = 35,
    AWARD_SOURCE_ALLIANCE_DONATE = 36,
    AWARD_SOURCE_DAILYCITY = 37,
    AWARD_SOURCE_MONEYSCORE = 39,
    AWARD_SOURCE_TASK = 40,
    AWARD_SOURCE_FIGHTGROUP = 41,
    AWARD_SOURCE_FIGHTGROUP_SHOP = 42,
    AWARD_SOURCE_AllianceTask = 43,
    AWARD_SOURCE_DiscountShop = 44,
    AWARD_SOURCE_RechargeShop = 45,
    AWARD_SOURCE_AllianceGroupBuy = 46,
    AWARD_SOURCE_TaskAlliance = 47,
    AWARD_SOURCE_AllianceOvo = 48,
    AWARD_SOURCE_AllianceOvosingle = 50,
    AWARD_SOURCE_NaTaskBuild = 51,
    AWARD_SOURCE_NaSellMatchShop = 52,
    AWARD_SOURCE_NaSellMatchTls = 53,
    AWARD_SOURCE_SvGroupBuy = 54,
};

// What a row of a list shows
enum {
    // Counts from 0, so the first toplist is 0, TLDFLAG_TASK is 6 and the last entry is 53. A new
    // row kind goes at the end; placed beside its relatives, it would shift the ones below it.
    TLDFLAG_WEEKLY_INCOME_TOPLIST,
    TLDFLAG_WEEKLY_INCOME_PER_DEPART_TOPLIST,
    TLDFLAG_WEEKLY_CASH_TOPLIST,
    TLDFLAG_WEEKLY_INCOME_TOPLIST_BEGINNER,
    TLDFLAG_WEEKLY_INCOME_PER_DEPART_TOPLIST_BEGINNER,
    TLDFLAG_WEEKLY_CASH_TOPLIST_BEGINNER,
    TLDFLAG_TASK,
    TLDFLAG_ASF_MAIN,
    TLDFLAG_ASF_HELP,
    TLDFLAG_ASF_PLAYER,
    TLDFLAG_ASF_GROUP,
    TLDFLAG_ASF_GROUP_HELPER,
    TLDFLAG_VIPGIFT_GIVE,
    TLDFLAG_VIPGIFT_RECEIVE,
    TLDFLAG_TASKGIFT_GIVE,
    TLDFLAG_TASKGIFT_RECEIVE,
    TLDFLAG_RECHARGE_GIVE,
    TLDFLAG_RECHARGE_RECEIVE,
    TLDFLAG_RECHARGEDAILY_GIVE,
    TLDFLAG_RECHARGEDAILY_RECEIVE,
    TLDFLAG_VIPGIFT_SHOP,
    TLDFLAG_TASKGIFT_SHOP,
    TLDFLAG_RECHARGEGIFT_SHOP,
    TLDFLAG_RECHARGEDAILYGIFT_SHOP,
    TLDFLAG_CELE_SHOP,
    TLDFLAG_WORLDCELE_SHOP,
    TLDFLAG_MUSEUM,
    TLDFLAG_ACHIEVE,
    TLDFLAG_ACHIEVE_TRAIN,
    TLDFLAG_ACHIEVE_TRAIN_FRIEND,
    TLDFLAG_GARAGE_PART,
    TLDFLAG_GARAGE_TRAIN,
    TLDFLAG_GARAGE_MATERIAL,
    TLDFLAG_TASK_ALLIANCE,
    TLDFLAG_TASK_ALLIANCE_SHOP,
    TLDFLAG_ALLIANCE_GROUP_BUY,
    TLDFLAG_ALLIANCE_GROUP_BUY_NAMELIST,
    TLDFLAG_ALLIANCE_GROUP_BUY_COSTLIST,
    TLDFLAG_ALLIANCE_TASK_SHOP,
    TLDFLAG_ALLIANCE_TASK_TLS_SHOP,
    TLDFLAG_ALLIANCE_OVOSINGLE_SHOP,
    TLDFLAG_ALLIANCE_OVOSINGLE_GIVE,
    TLDFLAG_ALLIANCE_OVOSINGLE_RECEIVE,
    TLDFLAG_NaCargoType,
    TLDFLAG_NaCangKuInfo,
    TLDFLAG_NaStationCargo_Normal,
    TLDFLAG_NaStationCargo_ZMQ,
    TLDFLAG_NaBuildingLvUpCost_Static,
    TLDFLAG_NaBuildingLvUpCost_Element,
    TLDFLAG_NaBag_Building,
    TLDFLAG_NaBag_BuildingDrawing,
    TLDFLAG_NaBag_Equip,
    TLDFLAG_NaBag_TrainDrawing,
    TLDFLAG_ALLIANCE_OVOSINGLE_GIFT,
};

// What the quantity dialog asks for
enum {
    // Counts from 0 to 15. Zero is a real use, the sale of parts, so a zeroed variable does not
    // mean "nothing asked".
    InputNum_Type_SellPart,
    InputNum_Type_ThirdBuy,
    InputNum_Type_BuyTrain,
    InputNum_Type_BuyPart,
    InputNum_Type_Sell_Material,
    InputNum_Type_Part_Compose,
    InputNum_Type_AllianceGroupBuy,
    InputNum_Type_NaFactoryProduce,
    InputNum_Type_NaCangKu_DeleteCargo,
    InputNum_Type_StationCargoUp,
    InputNum_Type_TrainCargoDown,
    InputNum_Type_SellTrainDrawing,
    InputNum_Type_SellBuildingDrawing,
    InputNum_Type_NaDesignLottery,
    InputNum_Type_NaReserchLottery,
    InputNum_Type_NaCangKu_CargoToScore,
};

// The order differs from that of the TLDFLAG gift rows, where the task gift comes before the
// recharge gifts; here it is 3, after both. Converting between the two families takes an explicit
// mapping, not an offset.
enum {
    GIFTLOG_TYPE_VIP,
    GIFTLOG_TYPE_RECHARGE,
    GIFTLOG_TYPE_RECHARGEDAILY,
    GIFTLOG_TYPE_TASK,
    GIFTLOG_TYPE_OVOSINGLE
};

// Pages of the buy dialog
enum {
    // Only the first value is given and the rest count on from it, up to 6 for the recharge shop.
    // Zero is no page.
    BG_PANEL_TYPE_GEM = 1,
    BG_PANEL_TYPE_CAPTAIN,
    BG_PANEL_TYPE_TOKEN,
    BG_PANEL_TYPE_GOLD,
    BG_PANEL_TYPE_GreenCrystal,
    BG_PANEL_TYPE_RechargeShop,
};

// Counts from 0 for the station to 4 for the zone.
enum { CUR_PANEL_STATION, CUR_PANEL_RUN, CUR_PANEL_MAP, CUR_PANEL_MAP_WP, CUR_PANEL_ZONE };

// What the map is open for
enum {
    // Zero is the normal use, so a zeroed variable opens the plain map. The two ways to start a
    // train are 1 and 3, not neighbours, so a range check does not cover them.
    CHINA_MAP_USETAGE_NORMAL,
    CHINA_MAP_USETAGE_START_TRAIN,
    CHINA_MAP_USETAGE_VISIT,
    CHINA_MAP_USETAGE_START_TRAIN_GUAJI,
};

// The states rise from 0 to 4, with failure above completion. A test for "at least complete"
// therefore lets failed quests through too; compare for equality where only success counts.
enum { QuestState_Unsee, QuestState_Unaccept, QuestState_Processing, QuestState_Complete, QuestState_Failed };

// Zero is kept for the unknown type, and the real types run from 1 to 7.
enum {
    QuestType_Unknown,
    QuestType_Daily,
    QuestType_Celebration,
    QuestType_Fame,
    QuestType_Normal,
    QuestType_DailyGetAward,
    QuestType_Newbie,
    QuestType_DailyInvited,
};

// Unlike the quest types, this list has no unknown entry: 0 already means opening a page.
enum {
    QuestSubType_OpenUI,
    QuestSubType_GetItem,
    QuestSubType_Upgrade,
    QuestSubType_OpenStation,
    QuestSubType_GetGold,
    QuestSubType_OwnStaion,
    QuestSubType_Cargo,
    QuestSubType_SameCity,
    QuestSubType_Boss,
};

// Quests that the client itself reports
enum {
    // These are single numbers out of a wider range, hence the jumps from 3 to 8 to 13. Nothing
    // can be derived from the order.
    MissionTrigger_OpenFriendGarage = 3,
    MissionTrigger_OpenAlliance = 8,
    MissionTrigger_OpenStore = 13,
    MissionTrigger_QuestUINewbie = 16,
    MissionTrigger_QuestUIInvited = 17,
};

// Zero stands for unknown, and the known classes are 1 to 5.
enum {
    EVENT_CLASS_UNKNOWN,
    EVENT_CLASS_AD,
    EVENT_CLASS_STATION_UPGRADE,
    EVENT_CLASS_ACTIVITY_ALLIANCE,
    EVENT_CLASS_FRIEND,
    EVENT_CLASS_TARGET_STATION_AD,
};

// This and the next three lists each start at 0 and describe different sides of goods, so equal
// numbers mean different things: 3 is GOODS_USE_TYPE_RED but also GOODS_TYPE_PRESTIGE. Keep track
// of which list a field belongs to.
enum { GOODS_USE_TYPE_NORMAL, GOODS_USE_TYPE_EVENT, GOODS_USE_TYPE_TARGETFRESH, GOODS_USE_TYPE_RED };
enum { GOODS_SUB_TYPE_PASSENGERS, GOODS_SUB_TYPE_CARGO };
enum { GOODS_RESULT_TYPE_NORMAL, GOODS_RESULT_TYPE_GREEN, GOODS_RESULT_TYPE_AWARD };
enum { GOODS_TYPE_COIN, GOODS_TYPE_ALLI, GOODS_TYPE_BOX, GOODS_TYPE_PRESTIGE, GOODS_TYPE_TOKEN };

enum { REQ_TYPE_NORMAL, REQ_TYPE_FORCE };
// What the lists of trains are opened for: to look, or to choose one for the captains' dialog
enum {
    // Counts from 0, the unknown purpose, to 3.
    TrainListOpenType_Unknow,
    TrainListOpenType_Compose,
    TrainListOpenType_Museum,
    TrainListOpenType_Strength
};
// The values 0 and 1 also work as a plain truth value.
enum { TRAIN_NOT_IN_SERVICE, TRAIN_IN_SERVICE };
inline constexpr int TRAIN_GROUP_NUM_MAX = 6;
// Counts from 0, so speed is 0 and power 3.
enum { TRAINUPDATE_SPEED, TRAINUPDATE_RANGE, TRAINUPDATE_WEIGHT, TRAINUPDATE_POWER };
enum { PART_CLASS_BODY, PART_CLASS_ENGINE, PART_CLASS_HEAD, PART_CLASS_BLUEPRINTS };

// What the player does while a guide waits for it
enum {
    // The steps run from 1 to 12 and the scene change stands apart at 100, which leaves room for
    // more steps. Zero is no step.
    GuideOp_ButtonNext = 1,
    GuideOp_ClickCity = 2,
    GuideOp_BoardTrain = 3,
    GuideOp_StationDepartButton = 4,
    GuideOp_DirectArrive = 5,
    GuideOp_MapDepartButton = 6,
    GuideOp_TrainListButton = 7,
    GuideOp_TrainIcon = 8,
    GuideOp_DirectArriveButton = 9,
    GuideOp_FinishQuestButton = 10,
    GuideOp_RunMapButton = 11,
    GuideOp_StoreButton = 12,
    GuideOp_SceneChange = 100,
};

// Starts at 1 and counts on to 7, so an array indexed by it needs eight places or a shift by one.
enum {
    CaptainSkillIndex_AutoSend = 1,
    CaptainSkillIndex_Distance,
    CaptainSkillIndex_Power,
    CaptainSkillIndex_RunTime,
    CaptainSkillIndex_AlliContribution,
    CaptainSkillIndex_Celebration,
    CaptainSkillIndex_SameCity,
};
// A second name for the same number, as a plain int. It follows the enum entry if that is
// renumbered.
inline constexpr int CaptainSkill_AutoSend = CaptainSkillIndex_AutoSend;

// The working buildings count from 1 to 5, while landscape stands apart at 100.
enum {
    NaBuilding_Type_Trade = 1,
    NaBuilding_Type_Design,
    NaBuilding_Type_Research,
    NaBuilding_Type_Factory,
    NaBuilding_Type_CangKu,
    NaBuilding_Type_Landscape = 100,
};
// These are ids, not types, although both give 1, 2 and 3 to trade, design and research. The match
// ends there, so one should not stand in for the other.
enum { NA_BUILDING_ID_TRADE = 1, NA_BUILDING_ID_DESIGN, NA_BUILDING_ID_RESEARCH };
// What a building or its next level costs, then what must be there for it
enum { NaNeed_Drawings, NaNeed_Cargo, NaNeed_GreenCrystals, NaNeed_Prosperity = 10, NaNeed_Building };
// Zero is the empty state, followed by 1 for finish and 2 for award.
enum { NA_TASK_BUILD_EMPTY, NA_TASK_BUILD_STATE_FINISH, NA_TASK_BUILD_STATE_AWARD };
// Research takes 1 to 4, with the train drawing last, and design takes 5 and 6.
enum {
    NA_LOTTERY_RESEARCH_1 = 1,
    NA_LOTTERY_RESEARCH_2,
    NA_LOTTERY_RESEARCH_3,
    NA_LOTTERY_RESEARCH_TRAIN_DRAWING,
    NA_LOTTERY_DESIGN_NORMAL,
    NA_LOTTERY_DESIGN_ACTIVE,
};
// Not the lottery numbers plus an offset: the normal design draw is 5 there and 21 here, but the
// train drawing is 4 there and 24 here. The value 23 is skipped, which is why the last one is
// written out.
enum { NA_RECORD_DESIGN_NORMAL = 21, NA_RECORD_DESIGN_ACTIVE, NA_RECORD_RESEARCH_TRAIN_DRAWING = 24 };

// Counts from 1 to 10, so 0 is no effect. The trade effects are split: 5 and 6, then 9 and 10.
enum {
    NaBuildingEff_Landscape_FanRongDu = 1,
    NaBuildingEff_Landscape_Design,
    NaBuildingEff_Landscape_Research_1,
    NaBuildingEff_Landscape_Research_2,
    NaBuildingEff_Landscape_Trade1,
    NaBuildingEff_Landscape_Trade2,
    NaBuildingEff_Landscape_Pruduce,
    NaBuildingEff_Landscape_CangKu,
    NaBuildingEff_Landscape_TradeFresh1,
    NaBuildingEff_Landscape_TradeFresh2,
};

// Reducing comes before adding for fresh goods (1, 2) but after it for the two price pairs (5, 6
// and 7, 8). Odd or even therefore does not tell the direction.
enum {
    NaEventID_FreshGoods_Reduce = 1,
    NaEventID_FreshGoods_Add,
    NaEventID_Stop,
    NaEventID_RunTime_Add,
    NaEventID_XkzPrice_Add,
    NaEventID_XkzPrice_Reduce,
    NaEventID_NaGoodsCostMut_Add,
    NaEventID_NaGoodsCostMut_Reduce,
};

// Orders of the payment service
enum {
    // What is asked of the service, 0 to 3. The next list, about how an order is shown, uses the
    // same numbers.
    PELU_ORDER_OPTTAG_LIST,
    PELU_ORDER_OPTTAG_NEW,
    PELU_ORDER_OPTTAG_CSSUCCEED,
    PELU_ORDER_OPTTAG_CSFAILD
};
// Zero means dispatched, so a field that was merely zeroed reads as a dispatched order.
enum {
    PELU_ORDER_SHOWTAG_DISPATCHED,
    PELU_ORDER_SHOWTAG_WAIT,
    PELU_ORDER_SHOWTAG_DISPATCHED_ERR,
    PELU_ORDER_SHOWTAG_HIDE,
};
