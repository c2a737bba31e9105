// For the hub's own files: its texts, names in them, and its sounds.
#pragma once

#include <string>

#include "foundation/Lang.h"
#include "foundation/media/SoundFactory.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"

template <class... Args>
std::string text(int id, const Args&... args) {
    return lang("GamePlayer", id, args...);
}

using Func::stationName;

inline void playSound(int id) { SoundFactory::SharedSoundFactory().PlaySound(id); }
