// What the ladder has to say after a login, for the main screen.
#pragma once

inline constexpr int kLadderLevel = 10;

/// Presents today's opponent, once a round on a device; after that today's round, when the opponent leads.
void OnShowTodayOpponentOrTodayMatch();
