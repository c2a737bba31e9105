// What points new players to the next useful thing, on the map and on the head-up display.
#pragma once

#include <string>

#include "data/NewbieGuide.h"
#include "widgets/MyLabelTTF.h"

MyLabelTTF* hintLabel(NewbieGuide::Text text);

/// Words about a place of the map, which may move anywhere.
class MapHint : public Node {
 public:
    /// The words stand `height` above the place; below the city's name where the top bar leaves no room, or
    /// `city` stands that they must not hide; else beside the place.
    MapHint(NewbieGuide::Text text, float height, const Node* city);
    MyLabelTTF* words() const { return words_; }
    /// Moves the words into the screen while the place is on it. With `beckon` also when it isn't: they then
    /// wait at the edge, and an arrow shows the way. `tracked`: the quest line stands in the upper left.
    void keepInView(bool beckon, bool tracked);

 private:
    MyLabelTTF* words_;
    Sprite* arrow_;
    float height_;
    Weak<const Node> city_;
};

/// A ring around a place, with a bouncing arrow and the words above it; or below, where above is no room.
Node* CreateDownNode(NewbieGuide::Text text, bool above = true);
