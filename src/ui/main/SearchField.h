// A field and its button: a list is searched when the button is tapped. The dialog keeps the words, and hands
// them on with the rows: `list_->SetDataCurPage(found, search_)`.
#pragma once

#include "widgets/Board.h"

struct SearchWords {
    std::string hint, find;  // in the empty field, and on the button
};
/// `into` and `refresh` are those of the dialog that it stands on.
void searchField(Board& on, Vec2 at, float width, const SearchWords& words, std::string& into,
                 std::function<void()> refresh);

/// A search for nothing finds all.
inline bool matches(const std::string& name, const std::string& search) {
    return name.find(search) != std::string::npos;
}
