// Where the programs enter the game.
#pragma once

#include "host/Settings.h"

/// Starts a server and gives the address of its gate; none when it can't.
using OwnGate = std::string (*)(const Settings& settings);

/// Fits the layout to the window, joins platform and game, and puts the start layer into the scene.
/// `ownGate` is called where the settings name no gate.
bool startGame(const Settings& settings, OwnGate ownGate = nullptr);
