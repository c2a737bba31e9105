// Where the desktop program enters the game.
#pragma once

#include "host/Settings.h"

/// Fits the layout to the window, joins platform and game, and puts the start layer into the scene.
bool startGame(const Settings& settings);
