// Takes texts from anywhere apart into what stands on screen as one sign each.
#pragma once

#include <string_view>

struct Character {
    std::string_view bytes;  // valid UTF-8; with accents and joiners that belong to it
    char32_t code = 0;       // of the first; "\n" is the only control character left
};

/// The character at the front, which is taken off. False at the end. Broken bytes read as U+FFFD.
bool nextCharacter(std::string_view& text, Character& out);

/// Whether a line may end between two characters of a text written without spaces.
bool mayBreakBetween(char32_t before, char32_t after);
