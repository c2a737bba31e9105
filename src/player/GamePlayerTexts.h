// For the hub's own files: its texts, names in them, and its sounds.
#pragma once

#include <string>

#include "foundation/media/SoundFactory.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "text/GamePlayer.h"

namespace text = texts::GamePlayer;

using Func::stationName;

inline constexpr int kNameRefused = 2;  // what this result code means in the answer to a renaming

inline void playSound(int id) { SoundFactory::SharedSoundFactory().PlaySound(id); }
