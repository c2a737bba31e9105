#include "foundation/Lang.h"

namespace {

Lang::Source source = nullptr;

}  // namespace

void Lang::setSource(Source newSource) { source = newSource; }

const std::string& Lang::text(std::string_view group, int id) {
    static const std::string none;
    return source ? source(group, id) : none;
}
