// Idle runs: a train goes to and fro along its saved route for a day, as long as its power lasts.
#pragma once

#include "data/Railway.h"

struct IdleRun {
    int64_t trips = 0;         // in a day, as time allows; 0 when the route isn't fit for the train
    int64_t tripsByPower = 0;  // without recharging
    int64_t recharges = 0;     // that all trips take
    int power = 0;             // of one trip
};
IdleRun planIdleRun(const Railway& railway, const TrainData& train);

/// The trains that can begin their idle runs, when so much power is stored for recharging them.
std::vector<int> trainsForIdleRuns(const Railway& railway, int64_t storedPower);
