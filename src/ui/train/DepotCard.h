// What the cards of the garage and of the workshop have in common.
#pragma once

#include <array>

#include "data/DepotData.h"
#include "foundation/Phrase.h"
#include "widgets/Board.h"

/// The glittering ground, which is a button as a whole; without an action an empty place with its word.
void depotCard(Board& on, std::function<void()> tapped, const std::string& emptyWord);
/// How many heads, bodies, engines and drawings there are, in these words.
void partCounts(Board& on, const TrainInstallData& depot, const std::array<Phrase<'d'>, 4>& words);
