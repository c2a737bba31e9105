// Included before every file: Debian 12's std::stable_sort itself uses a function that is deprecated, and only
// there may that pass.
#pragma once

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wdeprecated-declarations"
#include <algorithm>
#pragma clang diagnostic pop
