// The drawing surface of the window. A scene that did not change is not drawn again.
#pragma once

#include <string>
#include <vector>

#include "engine/Node.h"

struct SDL_Window;

namespace render {
/// The window's drawing surface; false, with one log line, when the machine gives none.
bool openContext(SDL_Window* window);
void closeContext();  // pictures come back in the next one
bool contextLost();   // the system took it, and the window has a new, empty one; false: it can't draw
bool isOpen();

void setDesignSize(Size size);  // all of it visible, uniformly scaled, centred, with bars around
Rect viewport();                // of the design screen, in window pixels, from the lower-left corner
float pixelsPerUnit();

/// False when nothing changed since the last frame: the window keeps showing it. Where nobody looks, the
/// frame is only put together, and drawn when a picture of it is taken.
bool frame(Node* scene, bool isSeen = true);
void invalidate();  // the window lost its picture
/// The scene as a PNG file, in window pixels.
bool savePicture(const std::string& file);
/// Straight RGBA rows of the window, top row first, with a freshly drawn scene.
std::vector<uint8_t> readPixels(int& w, int& h);

struct Statistics {
    unsigned drawCalls = 0, quads = 0;  // of the last drawn frame
    uint64_t framesDrawn = 0;
};
const Statistics& statistics();
}  // namespace render
