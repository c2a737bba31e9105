// For the hub's own files: its texts, names in them, its sounds, and a way to ask that several share.
#pragma once

#include <string>

#include "foundation/media/SoundFactory.h"
#include "player/RequestRoad.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "text/GamePlayer.h"

namespace text = texts::GamePlayer;

using Func::stationName;

inline constexpr int kNameRefused = 2;  // what this result code means in the answer to a renaming

/// The reply counts whatever its result, and that is no error.
inline RequestRoad::Ask anyResult(RequestRoad::Repeat repeat = RequestRoad::Repeat::Ignored) {
    return {.repeat = repeat, .onError = [](int) {}, .evenIfRefused = true};
}

inline void playSound(int id) { SoundFactory::SharedSoundFactory().PlaySound(id); }
