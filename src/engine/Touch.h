// One finger (or the mouse) on the screen, in design coordinates.
#pragma once

#include <vector>

#include "engine/Types.h"

struct Touch {
    int id = 0;
    Vec2 location, previous, start;
};
using Touches = std::vector<Touch>;

/// What a node wants of touches. Single listeners are asked first, front to back; what none of them
/// swallowed goes to the `Many` listeners.
enum class TouchMode {
    None,
    Cover,    ///< follows none, but nobody behind gets those that begin on its box
    One,      ///< follows a touch whose `touchBegan` it answered with true; others get it too
    OneOnly,  ///< the same, and nobody behind gets the touch
    Many,
};
