// What the programs with a window have in common: settings, the window, a player or a script at it, and the
// end.
#pragma once

#include "host/Settings.h"

struct Program {
    const char* assets;                       // unless the settings name another folder
    bool (*start)(const Settings& settings);  // fills the open window; false, after a log line, when it can't

    /// Gives the program's exit code.
    int run(int count, char** words) const;
};
