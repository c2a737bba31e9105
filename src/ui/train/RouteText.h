// The routes of idle runs in words.
#pragma once

#include <string>

#include "data/TrainData.h"
#include "foundation/Phrase.h"

/// Between which stations the train's idle run goes. `planned` takes the number and both
/// ends of a saved route, and `none` stands for a missing one.
std::string idleRoute(const TrainData& train, Phrase<'d', 's', 's'> planned, Phrase<> none);
