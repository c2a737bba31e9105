// Messages as no server should send them, yet well-formed: any field may hold any value.
#pragma once

#include <random>
#include <string>
#include <string_view>

#include "net/Codec.h"

extern std::mt19937 dice;
int below(size_t n);

/// The body of a server's message, with odd values in some fields; without one that was told, it is made up.
std::string oddBody(const MessageInfo& message, std::string_view told = {});
