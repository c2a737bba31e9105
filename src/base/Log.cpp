#include "base/Log.h"

#include <cstdio>
#include <string>

void log(std::string_view line) {
    const std::string out = std::string(line) + '\n';  // one write, so that threads don't mix their lines
    std::fwrite(out.data(), 1, out.size(), stderr);
    std::fflush(stderr);
}
