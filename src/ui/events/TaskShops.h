// The three shops of the task event, as tabs of its dialog.
#pragma once

#include "player/GameDialog.h"

namespace taskShops {

TabPage* forScore();
TabPage* ofGifts();      // for others, with the gift score that the first one brings
TabPage* ofAlliances();  // for what the alliance's rank has won

}  // namespace taskShops
