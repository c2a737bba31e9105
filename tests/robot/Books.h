// What a player owns, as the client and the server have it.
#pragma once

#include "player/GamePlayer.h"
#include "server/Store.h"

/// Expects both to say the same, every piece of goods at one place, and nothing that would stop the player.
/// The client must have heard all that was said.
void compareBooks(GamePlayer& hub, Store& store);
