// From the game's codes to the words that players read.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "staticdata/StaticTables.h"

namespace Func {

std::string GetAwardSourceName(int source);  // AWARD_SOURCE_
std::string GetStringByBagID(int type);      // BagType_
std::string getCountryStr(int country);
std::string stationName(int id);  // empty for none

// Effects of achievements: each type raises something for a train group type, or for a country.
bool isAchieveOnlyEffetedByTrainGroupId(int type);
bool isAchieveOnlyEffetedByCountry(int type);
int getAchieveEffType(int type, int trainGroup, int country);
// trainLvUpPercent: AchieveData::getTrainLvUpToken of the level subject / 1000, which type 21 shows.
std::string getAchieveEffStr(int type, int subject, int value, int trainLvUpPercent = 0);
std::string getAchieveTipStr(int value, bool plus);  // "(+12)"

std::string getEquipName(int kind);
std::string getEquipEffValueStr(std::string_view prefix, int kind, int mode, int value);
std::string getNaCargoTypeStr(int id);
std::string getNaEventDes(const StaticNaEventBean* event);
std::vector<std::string> GetLevelNewSys(int level);  // what opens at this player level

std::string GetSoundFile(int id);  // SND_; empty without a row

int getGoodsType(const StaticGoodsBean* goods);  // GOODS_TYPE_

}  // namespace Func
