/*
 * Passes text lookups to one plugged-in function, or answers with an empty text.
 */
#include "foundation/Lang.h"

namespace {

Lang::Source source = nullptr;

}  // namespace

void Lang::setSource(Source newSource) { source = newSource; }

std::string_view Lang::text(std::string_view group, int id) { return source ? source(group, id) : ""; }
