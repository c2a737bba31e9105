#include "staticdata/FuncNames.h"

#include <algorithm>
#include <iterator>

#include "foundation/Constants.h"
#include "foundation/Func.h"
#include "foundation/Lang.h"
#include "staticdata/StaticMgr.h"

namespace {

constexpr int kUnknownText = 9;

// Their texts follow each other, from this one on.
constexpr int kFirstSourceText = 10;
constexpr int kSources[] = {
    AWARD_SOURCE_ALLIANCE,
    AWARD_SOURCE_LADDER_MATCH,
    AWARD_SOURCE_MISSION,
    AWARD_SOURCE_TOPLIST,
    AWARD_SOURCE_FRIEND_EVENT,
    AWARD_SOURCE_LEVEL_UP,
    AWARD_SOURCE_SHARE_STORY,
    AWARD_SOURCE_INVITE_FRIEND,
    AWARD_SOURCE_CELEBRATION,
    AWARD_SOURCE_GOODS,
    AWARD_SOURCE_SEVEN_DAYS,
    AWARD_SOURCE_SYSTEM_SEND,
    AWARD_SOURCE_ADD2_CLIENT,
    AWARD_SOURCE_ADD2_LOTTERY,
    AWARD_SOURCE_FREE_TOKEN,
    AWARD_SOURCE_TLS_PLAYER_TOTAL,
    AWARD_SOURCE_TLS_IN_STATION,
    AWARD_SOURCE_GARAGE_VISIT,
    AWARD_SOURCE_FAME_STORE,
    AWARD_SOURCE_INVEST,
    AWARD_SOURCE_MUSEUM,
    AWARD_SOURCE_ALLIANCE_MATCH,
    AWARD_SOURCE_STATION_FIGHT,
    AWARD_SOURCE_ALLIANCE_STORE,
    AWARD_SOURCE_ALLIANCE_DONATE,
    AWARD_SOURCE_MONTH_CARD_AWARD,
    AWARD_SOURCE_WEEK_CARD_AWARD,
    AWARD_SOURCE_DAILYGEM,
    AWARD_SOURCE_TOTALGEM,
    AWARD_SOURCE_FIRSTRECHARGE,
    AWARD_SOURCE_VIPWEEKAWARD,
    AWARD_SOURCE_DAILYCITY,
    AWARD_SOURCE_MONEYSCORE,
    AWARD_SOURCE_TASK,
    AWARD_SOURCE_FIGHTGROUP,
    AWARD_SOURCE_FIGHTGROUP_SHOP,
    AWARD_SOURCE_AllianceTask,
    AWARD_SOURCE_DiscountShop,
    AWARD_SOURCE_RechargeShop,
    AWARD_SOURCE_AllianceGroupBuy,
    AWARD_SOURCE_TaskAlliance,
    AWARD_SOURCE_AllianceOvo,
    AWARD_SOURCE_AllianceOvosingle,
};

}  // namespace

std::string Func::GetAwardSourceName(int source) {
    switch (source) {
        case AWARD_SOURCE_NaTaskBuild:
            return lang("Func", 106);
        case AWARD_SOURCE_NaSellMatchShop:
            return lang("Func", 112);
        case AWARD_SOURCE_NaSellMatchTls:
            return lang("Func", 113);
        case AWARD_SOURCE_SvGroupBuy:
            return lang("Func", 114);
    }
    const auto* place = std::ranges::find(kSources, source);
    return lang("Func", place == std::end(kSources) ? kUnknownText
                                                    : kFirstSourceText + static_cast<int>(place - kSources));
}

std::string Func::GetStringByBagID(int type) {
    switch (type) {
        case BagType_Token:
        case BagType_Token_By_Srcext:
            return lang("Func", 64);
        case BagType_Gold:
            return lang("Func", 65);
        case BagType_Crystal0:
        case BagType_Crystal_By_Srcext:
            return lang("Func", 66);
        case BagType_PowerStorage:
            return lang("Func", 67);
        case BagType_Part:
            return lang("Func", 68);
    }
    return "";
}

std::string Func::stationName(int id) {
    const StaticStationBean* row = StaticMgr::GetStation(id);
    return row ? row->s(1) : "";
}

std::string Func::getCountryStr(int country) {
    return lang("Func", country >= 0 && country <= 3 ? 74 + country : kUnknownText);
}

bool Func::isAchieveOnlyEffetedByTrainGroupId(int type) { return (type >= 4 && type <= 11) || type == 19; }

bool Func::isAchieveOnlyEffetedByCountry(int type) { return (type >= 12 && type <= 18) || type == 20; }

int Func::getAchieveEffType(int type, int trainGroup, int country) {
    if (isAchieveOnlyEffetedByTrainGroupId(type)) return trainGroup;
    return type < 3 || type == 21 || isAchieveOnlyEffetedByCountry(type) ? country : 0;
}

std::string Func::getAchieveEffStr(int type, int subject, int value, int trainLvUpPercent) {
    if (type == 3) return lang("Func", 78, value);
    if (type == 21) return lang("Func", 92, subject / 1000, subject % 1000, trainLvUpPercent);
    const bool byGroup = isAchieveOnlyEffetedByTrainGroupId(type);
    if (!byGroup && !isAchieveOnlyEffetedByCountry(type)) return lang("Func", kUnknownText);

    // 12 to 14 say of a country what 9 to 11 say of a group, and 20 what 19 says.
    const int text = type == 20 ? 91 : type <= 11 ? 75 + type : 72 + type;
    const std::string name = byGroup ? StaticMgr::GetTrainGrouptypeName(subject) : getCountryStr(subject);
    return type < 15 ? lang("Func", text, name, value) : lang("Func", text, name, getRate(value));
}

std::string Func::getAchieveTipStr(int value, bool plus) {
    return value < 1 ? "" : fmt("(%s%d)", plus ? "+" : "-", value);
}

std::string Func::getEquipName(int kind) { return kind >= 1 && kind <= 3 ? lang("Func", 102 + kind) : ""; }

std::string Func::getEquipEffValueStr(std::string_view prefix, int kind, int mode, int value) {
    if (kind == 3 && mode == 2) return lang("Func", 102, prefix, value);
    return std::string(prefix) + getNaMutStr(value, !(kind == 1 && mode == 2));
}

std::string Func::getNaCargoTypeStr(int id) {
    const auto* type = StaticMgr::GetNaCargoTypeBean(id);
    return type ? type->s(1) : "";
}

std::string Func::getNaEventDes(const StaticNaEventBean* event) { return event ? event->s(2) : ""; }

std::vector<std::string> Func::GetLevelNewSys(int level) {
    std::vector<std::string> names;
    for (const auto* system : StaticMgr::GetSysOpenVec()->m_vec)
        if (system->i(1) == level) names.push_back(system->s(2));
    return names;
}

std::string Func::GetSoundFile(int id) {
    const auto* sound = StaticMgr::GetSound(id);
    return sound ? "audio/" + sound->s(2) + ".ogg" : "";
}

int Func::getGoodsType(const StaticGoodsBean* goods) {
    switch (goods ? goods->i(3) : GOODS_USE_TYPE_NORMAL) {
        case GOODS_USE_TYPE_EVENT:
            return GOODS_TYPE_ALLI;
        case GOODS_USE_TYPE_TARGETFRESH:
            return GOODS_TYPE_BOX;
        case GOODS_USE_TYPE_RED:
            return GOODS_TYPE_PRESTIGE;
        case GOODS_USE_TYPE_NORMAL:
            break;
        default:
            return GOODS_TYPE_COIN;
    }
    return !goods || goods->i(5) == GOODS_RESULT_TYPE_NORMAL ? GOODS_TYPE_COIN : GOODS_TYPE_TOKEN;
}
