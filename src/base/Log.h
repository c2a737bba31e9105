// One line on standard error, written out at once, for what a developer should know.
#pragma once

#include <string_view>

void log(std::string_view line);
