// One line for what a developer should know, written out at once: on standard error, or into a phone's log.
#pragma once

#include <string_view>

void log(std::string_view line);
