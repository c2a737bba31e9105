#include "staticdata/FuncNames.h"

#include <algorithm>
#include <iterator>

#include "foundation/Constants.h"
#include "foundation/Func.h"
#include "staticdata/StaticMgr.h"
#include "text/Func.h"

namespace text = texts::Func;

namespace {

constexpr struct {
    int source;
    Phrase<> name;
} kSources[] = {
    {AWARD_SOURCE_ALLIANCE, text::fromAlliance},
    {AWARD_SOURCE_LADDER_MATCH, text::fromLadder},
    {AWARD_SOURCE_MISSION, text::fromQuest},
    {AWARD_SOURCE_TOPLIST, text::fromRanking},
    {AWARD_SOURCE_FRIEND_EVENT, text::fromFriends},
    {AWARD_SOURCE_LEVEL_UP, text::fromLevelUp},
    {AWARD_SOURCE_SHARE_STORY, text::fromSharing},
    {AWARD_SOURCE_INVITE_FRIEND, text::fromInviting},
    {AWARD_SOURCE_CELEBRATION, text::fromCelebration},
    {AWARD_SOURCE_GOODS, text::fromChest},
    {AWARD_SOURCE_SEVEN_DAYS, text::fromSevenDays},
    {AWARD_SOURCE_SYSTEM_SEND, text::fromGiver},
    {AWARD_SOURCE_ADD2_CLIENT, text::fromDownload},
    {AWARD_SOURCE_ADD2_LOTTERY, text::fromLottery},
    {AWARD_SOURCE_FREE_TOKEN, text::fromFreeTokens},
    {AWARD_SOURCE_TLS_PLAYER_TOTAL, text::fromOverallRanking},
    {AWARD_SOURCE_TLS_IN_STATION, text::fromStationRanking},
    {AWARD_SOURCE_GARAGE_VISIT, text::fromGarageVisit},
    {AWARD_SOURCE_FAME_STORE, text::fromFameShop},
    {AWARD_SOURCE_INVEST, text::fromInvestment},
    {AWARD_SOURCE_MUSEUM, text::fromMuseum},
    {AWARD_SOURCE_ALLIANCE_MATCH, text::fromAllianceSeason},
    {AWARD_SOURCE_STATION_FIGHT, text::fromStationFight},
    {AWARD_SOURCE_ALLIANCE_STORE, text::fromAllianceShop},
    {AWARD_SOURCE_ALLIANCE_DONATE, text::fromDonation},
    {AWARD_SOURCE_MONTH_CARD_AWARD, text::fromMonthCard},
    {AWARD_SOURCE_WEEK_CARD_AWARD, text::fromWeekCard},
    {AWARD_SOURCE_DAILYGEM, text::fromDailyRecharge},
    {AWARD_SOURCE_TOTALGEM, text::fromTotalRecharge},
    {AWARD_SOURCE_FIRSTRECHARGE, text::fromFirstRecharge},
    {AWARD_SOURCE_VIPWEEKAWARD, text::fromVipWeek},
    {AWARD_SOURCE_DAILYCITY, text::fromDailyCity},
    {AWARD_SOURCE_MONEYSCORE, text::fromSpendingShop},
    {AWARD_SOURCE_TASK, text::fromTaskEvent},
    {AWARD_SOURCE_FIGHTGROUP, text::fromFightGroup},
    {AWARD_SOURCE_FIGHTGROUP_SHOP, text::fromFightGroupShop},
    {AWARD_SOURCE_AllianceTask, text::fromAllianceTask},
    {AWARD_SOURCE_DiscountShop, text::fromDiscountShop},
    {AWARD_SOURCE_RechargeShop, text::fromShop},
    {AWARD_SOURCE_AllianceGroupBuy, text::fromAllianceGroupBuy},
    {AWARD_SOURCE_TaskAlliance, text::fromAllianceTaskShop},
    {AWARD_SOURCE_AllianceOvo, text::fromAllianceLeague},
    {AWARD_SOURCE_AllianceOvosingle, text::fromSingleLeague},
    {AWARD_SOURCE_NaTaskBuild, text::fromBuildTask},
    {AWARD_SOURCE_NaSellMatchShop, text::fromSellMatchShop},
    {AWARD_SOURCE_NaSellMatchTls, text::fromSellMatch},
    {AWARD_SOURCE_SvGroupBuy, text::fromServerGroupBuy},
};

}  // namespace

std::string Func::GetAwardSourceName(int source) {
    for (const auto& known : kSources)
        if (known.source == source) return known.name();
    return text::unknown();
}

std::string Func::GetStringByBagID(int type) {
    switch (type) {
        case BagType_Token:
        case BagType_Token_By_Srcext:
            return text::tokens();
        case BagType_Gold:
            return text::gold();
        case BagType_Crystal0:
        case BagType_Crystal_By_Srcext:
            return text::crystals();
        case BagType_PowerStorage:
            return text::battery();
        case BagType_Part:
            return text::part();
    }
    return "";
}

std::string Func::stationName(int id) {
    const StaticStationBean* row = StaticMgr::GetStation(id);
    return row ? row->name : "";
}

std::string Func::getCountryStr(int country) {
    static constexpr Phrase<> kCountries[] = {text::anyCountry, text::china, text::germany, text::america};
    return country >= 0 && country <= 3 ? kCountries[country]() : text::unknown();
}

bool Func::isAchieveOnlyEffetedByTrainGroupId(int type) { return (type >= 4 && type <= 11) || type == 19; }

bool Func::isAchieveOnlyEffetedByCountry(int type) { return (type >= 12 && type <= 18) || type == 20; }

int Func::getAchieveEffType(int type, int trainGroup, int country) {
    if (isAchieveOnlyEffetedByTrainGroupId(type)) return trainGroup;
    return type < 3 || type == 21 || isAchieveOnlyEffetedByCountry(type) ? country : 0;
}

std::string Func::getAchieveEffStr(int type, int subject, int value, int trainLvUpPercent) {
    if (type == 3) return text::effectWage(value);
    if (type == 21) return text::effectUpgradePrice(subject / 1000, subject % 1000, trainLvUpPercent);
    const bool byGroup = isAchieveOnlyEffetedByTrainGroupId(type);
    if (!byGroup && !isAchieveOnlyEffetedByCountry(type)) return text::unknown();

    // The types from 4 on. 12 to 14 say of a country what 9 to 11 say of a group, and 20 what 19 says.
    static constexpr Phrase<'s', 'd'> kAdded[] = {
        text::effectDistance, text::effectSpeed,     text::effectWeight,    text::effectPower,
        text::effectSeats,    text::effectOverload,  text::effectEvolution, text::effectComfort,
        text::effectOverload, text::effectEvolution, text::effectComfort};
    // The types from 15 on
    static constexpr Phrase<'s', 's'> kMultiplied[] = {text::effectPassengerIncome, text::effectCargoIncome,
                                                       text::effectExperience,      text::effectSameCity,
                                                       text::effectIncome,          text::effectIncome};
    const std::string name = byGroup ? StaticMgr::GetTrainGrouptypeName(subject) : getCountryStr(subject);
    return type < 15 ? kAdded[type - 4](name, value) : kMultiplied[type - 15](name, getRate(value));
}

std::string Func::getAchieveTipStr(int value, bool plus) {
    return value < 1 ? "" : fmt("(%s%d)", plus ? "+" : "-", value);
}

std::string Func::getEquipName(int kind) {
    static constexpr Phrase<> kKinds[] = {text::equipPower, text::equipBrake, text::equipBody};
    return kind >= 1 && kind <= 3 ? kKinds[kind - 1]() : "";
}

std::string Func::getEquipEffValueStr(std::string_view prefix, int kind, int mode, int value) {
    if (kind == 3 && mode == 2) return text::equipEffect(prefix, value);
    return std::string(prefix) + getNaMutStr(value, !(kind == 1 && mode == 2));
}

std::string Func::getNaCargoTypeStr(int id) {
    const auto* type = StaticMgr::GetNaCargoTypeBean(id);
    return type ? type->name : "";
}

std::string Func::getNaEventDes(const StaticNaEventBean* event) { return event ? event->description : ""; }

std::vector<std::string> Func::GetLevelNewSys(int level) {
    std::vector<std::string> names;
    for (const auto* system : StaticMgr::GetSysOpenVec()->m_vec)
        if (system->level == level) names.push_back(system->name);
    return names;
}

std::string Func::GetSoundFile(int id) {
    const auto* sound = StaticMgr::GetSound(id);
    return sound ? "audio/" + sound->file + ".ogg" : "";
}

int Func::getGoodsType(const StaticGoodsBean* goods) {
    switch (goods ? goods->useType : GOODS_USE_TYPE_NORMAL) {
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
    return !goods || goods->resultType == GOODS_RESULT_TYPE_NORMAL ? GOODS_TYPE_COIN : GOODS_TYPE_TOKEN;
}
