// The railway's economy as pure functions of table rows and plain numbers. What needs the player's own
// trains, stations and captains takes their values; the rooms above look them up.
// An id without a row costs nothing, unless said otherwise.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "foundation/BigNum.h"
#include "staticdata/StaticTables.h"

namespace Func {

// Distances
double GetStationDistanceByID(int a, int b);
double GetStationDistanceByBean(const StaticStationBean& a, const StaticStationBean& b);
double GetWayToProvince(int station, int province);           // to its nearest city
double GetAngle(double x1, double y1, double x2, double y2);  // from 0 to below 2 pi; a vertical line: pi / 2
/// Where a train stands or is going, and how far it gets without a stop.
struct TrainReach {
    int station;
    double range;
};
/// Of a player's stations those to which his trains can take somebody from here, with stops at the others on
/// the way, the easiest to reach first. None where no train can come.
std::vector<int> GetStationsServed(int from, const std::vector<int>& stations,
                                   const std::vector<TrainReach>& trains);

// Journeys, in milliseconds. Bonus and overload are those of the train's captain and load.
int64_t GetRunTime(int64_t distance, int64_t speed, int64_t bonus);
int64_t GetFlyTime(int64_t distance, int64_t speed, int64_t bonus, int64_t overload);  // overload in 1/10000
int GetPowerUseByTm(int64_t ms);
inline constexpr int kFreeArrivalLevel = 40;  // up to it a journey is finished at once for nothing
// Tokens to finish a running journey at once.
int GetTrainAccToken(int groups, int carriages, int64_t distance, int64_t departure, int64_t arrival,
                     int64_t now);

// Stations
inline constexpr int kGoldForToken = 500;  // where a place or a station may be paid for with either
int64_t GetBuyStationGold(int station);
int64_t GetStationSoldGold(int station, int level);
int64_t GetStationUpgradeMoney(int station, int level);
inline int GetStationSpeedLevelUpToken(int) { return -1; }  // not for sale
int GetFreshTokenUse(int station);
int GetMaxTransit(int station, int level);  // goods that may wait there for another train
inline int GetLevelStationNum(int) { return 200; }

// Parts, places and shops
int GetTrainPartToken(int train);                   // -1 without a part
int64_t GetPartSoldGold(int part, int number = 1);  // -1 for an unknown part
int64_t GetNextPlaceGold(int places);               // one more place for a train or a captain
int64_t GetFameFreshToken(int refreshes);
/// To put a train of the garage, or of that much material, into service.
int64_t GetTrainUseToken(int type, int64_t trains, bool halfPrice);
/// What it costs to do without the missing parts of a train.
struct FillPrice {
    enum Money { None, Crystals, Gems } money = None;  // None: not possible
    int64_t price = 0;
};
FillPrice GetFillPrice(const StaticTrainBean* train, const std::array<bool, 4>& owned);  // by PART_CLASS_
int64_t GetCaptainWage(const StaticCaptainBean* type, int64_t reduction);
int getDiscountGoodsPrice(int price, int ticket);  // a ticket of type n leaves n tenths to pay; 0: none
BigNum GetCelebrationPrice(const StaticCelebrationShopBean& goods, const BigNum& baseScore);
struct MuseumPrice {
    int64_t gold, tokens;  // either
};
MuseumPrice GetMuseumSlotPrice(int slot);
inline constexpr int kFameLevel = 90, kFameRedraws = 5;  // of the market's last tab; redraws a day
inline constexpr int kMissedDayGems = 28;                // to sign in for it later

// Overload and evolution
inline constexpr int64_t kOverloadCost = 18339200;
inline constexpr int kEvolutionCrystals = 50;                  // a level
inline constexpr int kLevelsAtOnce[] = {0, 1, 10, 100, 1000};  // by the request's type; 0: all
inline constexpr int TRAIN_CHAOZAI_MAX_LEVEL_TRAIN = 1000;     // before the achievements' bonus
inline int64_t getChaoZaiBaseCost(int level) { return level * kOverloadCost; }
double getChaoZaiMut(int level);
double getJinHuaMut(int level);
BigNum getChaoZaiCost(int amount, int level);
int getNaEventGoodsCostMut(const StaticNaEventBean* event);  // in 1/10000

// Trains. Achievements and captains come in as the numbers that they add.
enum class TrainValue { Range, Speed, Weight, Power };
/// Of the type at a level of that value; a captain lengthens range and power.
int64_t GetTrainValue(const StaticTrainBean* train, TrainValue value, int level, int captainPercent = 0);
/// Single trains of its type that went into one.
int64_t trainsIn(int groups, int carriages);
double GetRangeWithOverload(double range, int64_t overload);  // in 1/10000
/// What one kind of places gets of a bonus; the codes are the type's columns, 0 for what it doesn't carry.
int64_t GetPersionSitShare(int64_t bonus, int passengerCode, int cargoCode);
int64_t GetCargoSitShare(int64_t bonus, int passengerCode, int cargoCode);

int GetTrainLvUpCost(int level, bool halfPrice);  // tokens for a train's next level
/// Achievements lower it, by bands of levels.
inline constexpr int kLvUpToken = 21;  // the effect, whose type is the band: lowest level * 1000 + highest
struct LvUpBand {
    int key = 0, percent = 0;
};
LvUpBand GetLvUpBand(int level);
int GetLvUpReduction(const LvUpBand& band, int64_t steps, int cost);

// What a run earns and costs
double GetGroupFactor(int groups, int carriages = 0);
BigNum GetGoodsGold(int beginStation, int endStation, int groups);
/// On the sum of a run's goods: comfort counts for full trains to one city, and for evolved ones.
BigNum GetRunIncome(BigNum goodsGold, bool sameCity, int captainPercent, int evolution, int comfort);
/// Of a train that a captain sent: always as if full.
BigNum GetCaptainRunIncome(int places, double distance, int captainPercent, int evolution, int comfort,
                           int groups, int carriages);
BigNum GetRunCost(int64_t distance, int64_t weight, int64_t speed, int groups, int carriages);

BigNum CountLevelExp(int level);     // experience that leads to a level
int64_t ladderClassPrice(int from);  // tokens for the next class

// Places of a train type; those shown are the units of the column, the hundreds come on top
int getPersionSit(const StaticTrainBean* train);
int getPersionSitShow(const StaticTrainBean* train);
int getCargoSit(const StaticTrainBean* train);
int getCargoSitShow(const StaticTrainBean* train);

int GetLevelTrainNum(int level);                            // train types on sale at a player level
StaticProvinceBean* GetStartProvince(int a, int b, int c);  // the one that holds all three stations

}  // namespace Func
