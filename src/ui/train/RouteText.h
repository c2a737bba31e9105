// The routes of idle runs in words.
#pragma once

#include <string>

#include "data/TrainData.h"

/// Between which stations the train's idle run goes. Of its group, text `planned` takes the number and both
/// ends of a saved route, and text `none` stands for a missing one.
std::string idleRoute(const TrainData& train, const char* group, int planned, int none);
