// What points new players to the next useful thing, on the map and on the head-up display.
#pragma once

#include <string>

#include "data/NewbieGuide.h"
#include "widgets/MyLabelTTF.h"

class Station;

MyLabelTTF* hintLabel(NewbieGuide::Text text);

/// Words about a city, in front of the map, with an arrow from them to it.
class MapHint : public Node {
 public:
    MapHint(NewbieGuide::Text text, Station* city);
    const NewbieGuide::Text text;
    Station* const city;

    /// What is seen there already. Rather than hide it, words stand up to `worth` points farther away.
    struct Taken {
        Rect box;
        float worth;
    };
    /// The one rule: whole on the screen, as near to the place as what is taken allows, or to the edge on the
    /// way there. They keep their side of it until another is much better, and add what they take.
    void standBy(Vec2 place, std::vector<Taken>& taken);
    bool takesTap(Vec2 at) const { return isVisible() && (words_->contains(at) || arrow_->contains(at)); }

 private:
    MyLabelTTF* words_;
    Sprite* arrow_;
    Vec2 side_;  // the way from the place to the words
};

/// A ring around a place, with a bouncing arrow and the words above it; or below, where above is no room.
Node* CreateDownNode(NewbieGuide::Text text, bool above);
