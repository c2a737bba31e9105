// A field and its button: a list is searched when the button is tapped.
#pragma once

#include "widgets/Board.h"

struct SearchWords {
    std::string hint, find;  // in the empty field, and on the button
};
MyInput* searchField(Board& on, Vec2 at, float width, const SearchWords& words,
                     std::function<void(const std::string&)> search);
