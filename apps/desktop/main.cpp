// The game on a desktop, with a server of its own for who plays alone.
#include <SDL_hints.h>

#include "apps/desktop/BuiltInServer.h"
#include "host/Program.h"
#include "shell/Start.h"

int main(int count, char** words) {
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // trains run for hours without anybody watching
    const auto start = [](const Settings& settings) { return startGame(settings, startBuiltInServer); };
    return Program{ASSETS, start}.run(count, words);
}
