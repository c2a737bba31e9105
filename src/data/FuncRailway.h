// Formulas that ask the player's own trains and captains. What needs only tables is in
// staticdata/FuncFormulas.h.
#pragma once

#include <cstdint>

#include "data/Railway.h"
#include "staticdata/FuncFormulas.h"

namespace Func {

// Journeys
int64_t GetFlyTime(const Railway& railway, const TrainData& train, int64_t distance);
int64_t GetFlyTime(const Railway& railway, const TrainData& train);  // along the planned route
int64_t GetArrivalTime(const Railway& railway, const TrainData& train);
int GetPowerUse(const Railway& railway, const TrainData& train);
int GetTrainAccToken(const TrainData& train);  // to finish the running journey at once

// Stations
/// Whether a train in service could get there, if the player had a station there.
bool isWithinReach(const Railway& railway, int station);

// Captains
int getCapMutByTrainID(const Railway& railway, int train, int skill);  // in percent; 0 unless one is at work
bool IsDream(const Railway& railway, int captain);  // drives the type of train that he dreams of
bool CanCaptainSetWp(const Railway& railway, int captain);
bool CanCaptainAutoSend(const Railway& railway, int captain);
bool CanTrainAutoStart(const Railway& railway,
                       int train);  // has one at work who may send it along any saved route

}  // namespace Func
