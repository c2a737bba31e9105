// Where the language texts come from, by group and number. Code asks for them by name: see Phrase.h.
#pragma once

#include <string_view>

namespace Lang {

using Source = std::string_view (*)(std::string_view group, int id);

// The static data store plugs itself in here; until then every text is empty.
void setSource(Source source);
std::string_view text(std::string_view group, int id);

}  // namespace Lang
