// Numbers with a meaning that the server, the tables and the client share.
#pragma once

#include <cstdint>

enum : int {
    InvalidID = -1,        // no train, no captain, no station
    NetInvalidID = 32767,  // the same on the wire
};
// Refuses just these two values; 0 passes, so code that uses 0 for none must test for it
// separately.
inline constexpr bool isId(int id) { return id != InvalidID && id != NetInvalidID; }

// Kinds of items, in bags and in awards
enum : int {
    // The values are written out because they are shared, and there are gaps between them. A new
    // kind needs its agreed number, not simply the next one.
    BagType_Train = 1,
    BagType_Part = 3,
    BagType_Capt = 4,
    BagType_Gold = 7,
    BagType_Token = 8,
    BagType_Exp = 9,
    BagType_Gem = 11,
    BagType_PowerStorage = 12,
    BagType_Crystal0 = 16,
    BagType_Crystal_By_Srcext = 17,
    BagType_Token_By_Srcext = 18,
    BagType_MoneyScore = 26,
    BagType_Na_BuildingDrawing = 32,
    BagType_Na_TrainDrawing = 33,
    BagType_Na_GreenCrystal = 35,
};

// Here and in the lists below, names without a number count on from the one before, starting at 0.
// Inserting or reordering names would change the values of those behind.
enum : int { TRAIN_NOT_IN_SERVICE, TRAIN_IN_SERVICE };
enum : int { TRAINUPDATE_SPEED, TRAINUPDATE_RANGE, TRAINUPDATE_WEIGHT, TRAINUPDATE_POWER };
inline constexpr int TRAIN_GROUP_NUM_MAX = 6;
inline constexpr int TRAIN_CHAOZAI_MAX_LEVEL_TRAIN = 1000;  // before the achievements' bonus

enum : int { GOODS_USE_TYPE_NORMAL, GOODS_USE_TYPE_EVENT, GOODS_USE_TYPE_TARGETFRESH, GOODS_USE_TYPE_RED };
enum : int { GOODS_SUB_TYPE_PASSENGERS, GOODS_SUB_TYPE_CARGO };
enum : int { GOODS_RESULT_TYPE_NORMAL, GOODS_RESULT_TYPE_GREEN, GOODS_RESULT_TYPE_AWARD };
enum : int { REQ_TYPE_NORMAL, REQ_TYPE_FORCE };  // asking for goods: half-hourly, or paid for
// In milliseconds: 30 * 60 * 1000 = 1800000, the half hour of the normal request.
inline constexpr int64_t FRESH_GOODS_TIME_SPACE = 1800000;

enum : int {
    EVENT_CLASS_UNKNOWN,
    EVENT_CLASS_AD,
    EVENT_CLASS_STATION_UPGRADE,
    EVENT_CLASS_ACTIVITY_ALLIANCE,
    EVENT_CLASS_FRIEND,
    EVENT_CLASS_TARGET_STATION_AD,
};

enum : int {
    // Starts at 1 because CaptainData takes a skill id below 1 for an empty slot. Counting on,
    // CaptainSkillIndex_RunTime is 4.
    CaptainSkillIndex_AutoSend = 1,
    CaptainSkillIndex_Distance,
    CaptainSkillIndex_Power,
    CaptainSkillIndex_RunTime,
    CaptainSkillIndex_AlliContribution,
    CaptainSkillIndex_Celebration,
    CaptainSkillIndex_SameCity,
};

// DepotData uses these as indexes into an array of four slots, with PART_CLASS_BLUEPRINTS (3) as
// the last. A further class would need a larger array there.
enum : int { PART_CLASS_BODY, PART_CLASS_ENGINE, PART_CLASS_HEAD, PART_CLASS_BLUEPRINTS };

enum : int {
    NaEventID_FreshGoods_Reduce = 1,
    NaEventID_FreshGoods_Add,
    NaEventID_Stop,
    NaEventID_RunTime_Add,
    NaEventID_XkzPrice_Add,
    NaEventID_XkzPrice_Reduce,
    NaEventID_NaGoodsCostMut_Add,
    NaEventID_NaGoodsCostMut_Reduce,
};

enum : int { DAILY_CITY_TYPE1 = 1, DAILY_CITY_TYPE2 };

enum : int {
    PELU_ORDER_SHOWTAG_DISPATCHED,
    PELU_ORDER_SHOWTAG_WAIT,
    PELU_ORDER_SHOWTAG_DISPATCHED_ERR,
    PELU_ORDER_SHOWTAG_HIDE,
};
