// The one clock of the program. Tests and scripted runs turn it by hand.
#pragma once

#include <cstdint>
#include <string>

namespace Clock {

int64_t wallMs();    // since 1970, UTC
int64_t steadyMs();  // never jumps back, and goes on while the machine sleeps: for intervals
int64_t awakeMs();   // stands still meanwhile: for patience with others, who couldn't be heard

void setManual(int64_t wallMs);  // stops them all; from here on only advance() moves them
void advance(int64_t ms);        // works on a running clock too: time travel
void setReal();
/// Puts the wall clock to "2027-01-06T12:00" of the game's zone, from where it goes on. False: that is no
/// date.
bool setDate(const std::string& date);

}  // namespace Clock
