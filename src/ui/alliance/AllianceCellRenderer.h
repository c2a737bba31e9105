// The alliances of the list's current page as cards: for the list, and for the ranking.
#pragma once

#include "ui/ranking/PlayerCard.h"

namespace AllianceCellRenderer {

enum class Joining { Offered, Hidden };
std::vector<PlayerCard> cards(Joining joining);

}  // namespace AllianceCellRenderer
