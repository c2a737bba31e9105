// Which cities are drawn large and with their names at a scale of the map, so that none covers another.
#pragma once

#include <vector>

#include "engine/Types.h"

struct CityLabel {
    // What is known
    Vec2 place;      // in the map picture's pixels, y downwards
    Rect picture;    // around the place, at scale 1
    Size title;      // stands in the middle below the picture
    bool keepsSize;  // does not shrink with the map, where there is room
    // What comes out: sizes on the screen; 0: no title
    float scale = 1, titleScale = 1;
};

/// The more important cities come first.
void arrangeCities(std::vector<CityLabel>& cities, float mapScale);
