// Where the programs enter the game.
#pragma once

#include <optional>

#include "host/Settings.h"

/// Starts a server and gives the address of its gate. Empty: it can't, and says why on the screen; none: in
/// the log.
using OwnGate = std::optional<std::string> (*)(const Settings& settings);

/// Fits the layout to the window, joins platform and game, and puts the start layer into the scene.
/// `ownGate` is called where the settings name no gate.
bool startGame(const Settings& settings, OwnGate ownGate = nullptr);
