// The server of those who play alone. It turns with the frames, so that scripted time is its time too.
#pragma once

#include <optional>
#include <string>

#include "host/Settings.h"

/// Puts it into the scene and gives the address of its gate, as an OwnGate does.
std::optional<std::string> startBuiltInServer(const Settings& settings);
