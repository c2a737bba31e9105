// For the hub's own files: its texts, names in them, and its sounds.
#pragma once

#include <string>

#include "foundation/Lang.h"
#include "foundation/media/SoundFactory.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"

inline constexpr Texts text{"GamePlayer"};

using Func::stationName;

inline void playSound(int id) { SoundFactory::SharedSoundFactory().PlaySound(id); }
