// A language text by its name. The build makes the constants from content/lang, one header for each group:
//     #include "text/LotteryPanel.h"
//     namespace text = texts::LotteryPanel;  …  text::title(), text::askDrawOnce(cost, money)
#pragma once

#include "foundation/Format.h"
#include "foundation/Lang.h"

/// What a placeholder takes: 's' anything that can be written, 'd' a number.
template <char Kind>
struct PhraseValue : FmtArg {
    template <class T>
        requires std::constructible_from<FmtArg, const T&> &&
                 (Kind == 's' || !std::convertible_to<const T&, std::string_view>)
    PhraseValue(const T& value) : FmtArg(value) {}
};

/// A small value for tables and options, typed by its placeholders: "%s needs %d" is a Phrase<'s', 'd'>.
/// The words are looked up when it is called, so they follow a download.
template <char... Kinds>
class Phrase {
 public:
    constexpr Phrase() = default;  // none: false, and reads as ""
    constexpr Phrase(const char* group, int number) : group_(group), number_(number) {}

    constexpr explicit operator bool() const { return group_ != nullptr; }

    std::string operator()(const PhraseValue<Kinds>&... values) const {
        if constexpr (sizeof...(Kinds) == 0) {
            return std::string(pattern());  // as it stands, so a bare "100%" is safe
        } else {
            const FmtArg list[] = {static_cast<const FmtArg&>(values)...};
            return fmtArgs(pattern(), list);
        }
    }
    /// With its placeholders unfilled.
    std::string_view pattern() const { return group_ ? Lang::text(group_, number_) : ""; }

 private:
    const char* group_ = nullptr;
    int number_ = 0;
};
