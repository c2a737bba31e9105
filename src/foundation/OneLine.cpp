/*
 * Flattens a text to one line and empties it if nothing in it can be seen.
 */
#include "foundation/OneLine.h"

#include <algorithm>
#include <utility>

namespace {

// Ranges include both ends; the first covers control characters and the space.
constexpr std::pair<char32_t, char32_t> kUnseen[] = {
    {0, 0x20},        {0x7f, 0xa0},     {0xad, 0xad},      {0x34f, 0x34f},   {0x61c, 0x61c},
    {0x115f, 0x1160}, {0x17b4, 0x17b5}, {0x180b, 0x180f},  {0x2000, 0x200f}, {0x2028, 0x202f},
    {0x205f, 0x206f}, {0x2800, 0x2800}, {0x3000, 0x3000},  {0x3164, 0x3164}, {0xfe00, 0xfe0f},
    {0xfeff, 0xfeff}, {0xffa0, 0xffa0}, {0xe0000, 0xe0fff}};

bool isSeen(std::string_view text) {
    while (!text.empty()) {
        const char32_t code = takeCharacter(text);
        if (std::ranges::none_of(kUnseen,
                                 [=](auto range) { return code >= range.first && code <= range.second; }))
            return true;
    }
    return false;
}

}  // namespace

// Needs a non-empty text. A lead byte 0xe4 means three bytes, of which it gives the low four bits.
// A character cut off at the end takes only the bytes left.
char32_t takeCharacter(std::string_view& text) {
    const auto lead = static_cast<unsigned char>(text[0]);
    const size_t length = lead < 0x80 ? 1 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4;
    char32_t code = length == 1 ? lead : lead & (0xff >> (length + 1));
    for (size_t i = 1; i < std::min(length, text.size()); ++i) code = code << 6 | (text[i] & 0x3f);
    text.remove_prefix(std::min(length, text.size()));
    return code;
}

// A run of control characters becomes one space, and none at the start or after a space.
void makeOneLine(std::string& text) {
    std::string line;
    for (const char c : text) {
        const bool breaks = static_cast<unsigned char>(c) < ' ';
        if (!breaks) line += c;
        else if (!line.empty() && line.back() != ' ') line += ' ';
    }
    text = isSeen(line) ? std::move(line) : "";
}
