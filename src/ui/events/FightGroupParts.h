// What the dialogs of the fight groups share.
#pragma once

#include "widgets/Board.h"

namespace fightGroups {

inline constexpr int kRules = 37;

/// When a day of a season begins; round r is played on day r.
int64_t getFightGroupTm(int season, int day);

/// The level that a group's score gives, in its colour; it begins at its place.
void level(Board& on, Vec2 left, int score, float size, float width);

}  // namespace fightGroups
