// Every dialog of player/panels.def, for the main screen that makes them.
#pragma once

#include <concepts>
#include <type_traits>
#include <vector>

#include "player/GameDialog.h"

enum { Kept = 1, Instead = 2, Afloat = 4 };  // as panels.def explains them

struct DialogRow {
    Panel name;
    int how;
    GameDialog* (*make)();
};
/// The build writes it from panels.def.
const std::vector<DialogRow>& allDialogs();

/// A dialog that takes other values than its row says doesn't compile.
template <class Dialog, class Values>
GameDialog* made() {
    if constexpr (requires { typename Dialog::Given; })
        static_assert(std::same_as<typename Dialog::Given, Values>);
    else static_assert(std::is_empty_v<Values>);
    return make<Dialog>();
}
