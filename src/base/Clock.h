// The one clock of the program. Tests and scripted runs turn it by hand.
#pragma once

#include <cstdint>
#include <string>

namespace Clock {

int64_t wallMs();    // since 1970, UTC
int64_t steadyMs();  // never jumps back: for intervals

void setManual(int64_t wallMs);  // stops both clocks; from here on only advance() moves them
void advance(int64_t ms);        // works on a running clock too: time travel
void setReal();
/// Puts the wall clock to "2027-01-06T12:00" of the game's zone, from where it goes on. False: that is no
/// date.
bool setDate(const std::string& date);

}  // namespace Clock
