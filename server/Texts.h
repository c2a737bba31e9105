// Texts that players type, as far as they can be kept and shown to others.
#pragma once

#include <string>
#include <string_view>

/// The first characters of a text, at most so many, without those that aren't for writing.
std::string writtenPart(std::string_view text, int longest);
/// Whether that is all of it.
inline bool isWritten(std::string_view text, int longest) { return writtenPart(text, longest) == text; }
