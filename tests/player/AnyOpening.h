// Opens every dialog, with the same kind of number wherever it takes one.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "player/AllPanels.h"

/// Stands for any value: numbers are asked for, functions do nothing, the rest is empty.
struct AnyValueOf {
    std::function<int()> number;
    template <class T>
    operator T() const {
        constexpr auto nothing = [](auto&&...) {};
        if constexpr (std::is_arithmetic_v<T>) return static_cast<T>(number());
        else if constexpr (std::is_constructible_v<T, decltype(nothing)>) return T(nothing);
        else return T{};
    }
};

/// With as many values as it has.
template <class Values, size_t... Places>
void openWith(const AnyValueOf& any, std::index_sequence<Places...>) {
    if constexpr (requires { Values{{}, (void(Places), any)...}; })
        panels().show(Values::kName, Values{{}, (void(Places), any)...});
    else openWith<Values>(any, std::make_index_sequence<sizeof...(Places) - 1>());
}

struct AnyOpening {
    Panel name;
    void (*open)(const AnyValueOf&);
};
template <class... Values>
std::vector<AnyOpening> openings(PanelList<Values...>) {
    return {{Values::kName,
             [](const AnyValueOf& any) { openWith<Values>(any, std::make_index_sequence<9>()); }}...};
}
