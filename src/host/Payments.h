// Payments for orders that the game server has opened, until it has spoken of them. Whoever pays has left the
// game, and the phone may end it meanwhile: so a file keeps them, each with its player.
#pragma once

#include <cstdint>
#include <vector>

namespace payments {
void open();  // reads the file, once the program has a folder for it
void begun(int player, int64_t order);
void paid(int64_t order);  // from any thread, also while no game runs
/// Also true of an order that nobody here has begun.
bool isOf(int player, int64_t order);
/// What the game server is told at each login of the player.
std::vector<int64_t> unconfirmed(int player);
void confirmed(int player, int64_t order);
}  // namespace payments
