// The language texts, for every room: lang("GamePlayer", 14, name, tokens).
#pragma once

#include "foundation/Format.h"

namespace Lang {

using Source = std::string_view (*)(std::string_view group, int id);

// The static data store plugs itself in here; until then every text is empty.
void setSource(Source source);
std::string_view text(std::string_view group, int id);

}  // namespace Lang

// Without values the text comes as it stands, so a bare "100%" is safe.
template <class... Args>
std::string lang(std::string_view group, int id, const Args&... args) {
    if constexpr (sizeof...(Args) == 0) return std::string(Lang::text(group, id));
    else return fmt(Lang::text(group, id), args...);
}

/// The texts of one group: constexpr Texts text{"LotteryPanel"}; … text(3, name)
struct Texts {
    std::string_view group;
    template <class... Args>
    std::string operator()(int id, const Args&... args) const {
        return lang(group, id, args...);
    }
};
