// The railway's formulas that stand on their own: distances, times, prices, captains' rights.
#pragma once

#include <cstdint>

#include "data/Railway.h"

namespace Func {

// Distances and angles
double GetStationDistanceByID(int a, int b);  // 0 for an unknown station
double GetStationDistanceByBean(const StaticStationBean& a, const StaticStationBean& b);
double GetAngle(double x1, double y1, double x2, double y2);

// Travel time in milliseconds, and the power that it takes
int64_t GetRunTime(int64_t distance, int64_t speed, int64_t bonus);
int64_t GetFlyTime(const Railway& railway, const TrainData& train, int64_t distance);
int64_t GetFlyTime(const Railway& railway, const TrainData& train);  // along the planned route
int64_t GetArrivalTime(const Railway& railway, const TrainData& train);
int GetPowerUseByTm(int64_t ms);
int GetPowerUse(const Railway& railway, const TrainData& train);

// Captains
int getCapMutByTrainID(const Railway& railway, int train, int skill);  // in percent
bool IsDream(const Railway& railway, int captain);                     // drives the train that he dreams of
bool CanCaptainAutoSend(const Railway& railway, int captain);
bool CanCaptainSetWp(const Railway& railway, int captain);

// Prices; -1 where none applies
int64_t GetBuyStationGold(int station);
int64_t GetStationSoldGold(const Railway& railway, int station);
int64_t GetStationUpgradeMoney(const Railway& railway, int station);
int GetFreshTokenUse(int station);
int64_t GetTrainAccToken(const TrainData& train);  // to arrive at once
int GetTrainPartToken(int trainType);
int64_t GetPartSoldGold(int part);
int64_t slotGold(int limit);  // one more place for trains, or for captains
int GetFameFreshToken(int refreshes);

// Overload and evolution
int64_t getChaoZaiBaseCost(int level);
double getChaoZaiMut(int level);
double getJinHuaMut(int level);
BigNum getChaoZaiCost(int amount, int level);
int64_t getNaEventGoodsCostMut(const StaticNaEventBean* event);  // in 1/10000

// Places of one unit of a train: all of them, and the number that is shown
int getPersionSit(const StaticTrainBean* train);
int getPersionSitShow(const StaticTrainBean* train);
int getCargoSit(const StaticTrainBean* train);
int getCargoSitShow(const StaticTrainBean* train);

// By the player's level
inline constexpr int GetLevelStationNum(int) { return 200; }
int GetLevelTrainNum(int level);
BigNum CountLevelExp(int level);

StaticProvinceBean* GetStartProvince(int a, int b, int c);  // the one that holds the three stations

}  // namespace Func
