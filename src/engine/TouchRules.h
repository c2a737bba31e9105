// Who gets a touch, and whether it counts as a tap: the part of `director` that knows fingers. The frame loop
// tells it how time passes.
#pragma once

namespace touches {
void frameBegins(float seconds);  // since the last one
void allHeard();                  // what fingers have done up to this frame
void frameDrawn(double seconds);  // what it took; a large dialog takes its time before it can be seen
void reset();
}  // namespace touches
