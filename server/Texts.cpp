/*
 * Cuts a text down to its valid, visible UTF-8 characters, up to a given number of them.
 * characterSize must not get an empty text, as it reads the first byte unasked; the loop in
 * writtenPart sees to that.
 */
#include "server/Texts.h"

#include <algorithm>

namespace {
/// The size of the character at the front, or 0 where none begins.
size_t characterSize(std::string_view text) {
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const size_t size = byte(0) < 0x80 ? 1 : byte(0) < 0xC2 ? 0 : byte(0) < 0xE0 ? 2 : byte(0) < 0xF0 ? 3 : 4;
    if (size == 0 || size > text.size()) return 0;
    if (!std::ranges::all_of(text.substr(1, size - 1), [](char next) { return (next & 0xC0) == 0x80; }))
        return 0;
    if (size < 3) return size;
    const int start =
        byte(0) << 8 | byte(1);  // says whether the code is one that exists, in its shortest form
    // Refuses overlong forms, surrogates and codes above U+10FFFF: ED A0 80 would be the surrogate
    // U+D800.
    const bool exists = size == 3 ? start >= 0xE0A0 && (start < 0xEDA0 || start >= 0xEE80)
                                  : start >= 0xF090 && start < 0xF490;
    return exists ? size : 0;
}

bool isControl(std::string_view character) {
    const auto first = static_cast<unsigned char>(character[0]);
    return first < ' ' || first == 0x7F || (first == 0xC2 && static_cast<unsigned char>(character[1]) < 0xA0);
}
}  // namespace

std::string writtenPart(std::string_view text, int longest) {
    std::string written;
    for (int characters = 0; !text.empty() && characters < longest;) {
        const size_t size = characterSize(text);
        // A broken byte is dropped alone, so the loop moves on and a good character after it
        // survives.
        const std::string_view character = text.substr(0, std::max<size_t>(size, 1));
        text.remove_prefix(character.size());
        if (size == 0 || isControl(character)) continue;
        written += character;
        ++characters;
    }
    return written;
}
