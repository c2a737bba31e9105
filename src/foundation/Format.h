// Fills values into texts that come from data files: "%s needs %d tokens".
// A placeholder without a fitting value stays visible in the text; nothing else can go wrong.
#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "foundation/BigNum.h"

class FmtArg {
 public:
    template <std::integral T>
    FmtArg(T value)
        : FmtArg(static_cast<std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>(value)) {}
    template <class T>
        requires std::is_enum_v<T>
    FmtArg(T value) : FmtArg(static_cast<std::underlying_type_t<T>>(value)) {}
    // None of these is inline: nearly every file would compile the variant anew.
    FmtArg(int64_t value);
    FmtArg(uint64_t value);
    FmtArg(double value);
    FmtArg(std::string_view value);
    FmtArg(const std::string& value);
    FmtArg(const char* value);
    FmtArg(const BigNum& value);
    FmtArg(const FmtArg& other);
    ~FmtArg();

 private:
    friend std::string fmtArgs(std::string_view text, std::span<const FmtArg> args);
    std::variant<int64_t, uint64_t, double, std::string_view, std::string>
        value_;  // the last: digits of a BigNum
};

std::string fmtArgs(std::string_view text, std::span<const FmtArg> args);

// Knows %d %i %u %s %f with flags, width and precision, and %%. Length marks (%lld) are read over:
// the value knows its own size. %s and %d take any value, %f any number: older text files have a number where
// a name now stands.
template <class... Args>
std::string fmt(std::string_view text, const Args&... args) {
    if constexpr (sizeof...(Args) == 0) {
        return fmtArgs(text, {});
    } else {
        const FmtArg list[] = {FmtArg(args)...};
        return fmtArgs(text, list);
    }
}

/// For texts of the tables: puts the values where {0}, {1} and so on stand.
std::string fillIn(std::string_view text, std::initializer_list<std::string_view> values);
