// Names and words from other people, who may send anything: the game shows them among its own.
#pragma once

#include <string>
#include <string_view>

/// Without line breaks, so that nobody speaks as the game does. Empty when there is nothing to see.
void makeOneLine(std::string& text);

/// The character at the front, which is taken off. A broken one reads as any other.
char32_t takeCharacter(std::string_view& text);
