// Opens every dialog, with the same kind of number wherever it takes one.
#pragma once

#include <functional>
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

template <class Values, class... Found>
void openWith(const AnyValueOf& any, const Found&... found) {
    if constexpr (requires { Values{{}, found..., any}; }) openWith<Values>(any, found..., any);
    else panels().show(Values::kName, Values{{}, found...});
}

struct AnyOpening {
    Panel name;
    void (*open)(const AnyValueOf&);
};
template <class... Values>
std::vector<AnyOpening> openings(PanelList<Values...>) {
    return {{Values::kName, [](const AnyValueOf& any) { openWith<Values>(any); }}...};
}
