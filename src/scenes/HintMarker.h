// What points new players to the next useful thing, on the map and on the head-up display.
#pragma once

#include <string>

#include "data/NewbieGuide.h"
#include "widgets/MyLabelTTF.h"

MyLabelTTF* hintLabel(NewbieGuide::Text text);
/// A ring around a place, with a bouncing arrow and the words above it; or below, where above is no room.
Node* CreateDownNode(NewbieGuide::Text text, bool above = true);
