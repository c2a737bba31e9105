// Where the phone's app enters the game. Its settings name the gate.
#include <SDL_main.h>

#include "host/Program.h"
#include "shell/Start.h"

int main(int count, char** words) {
    return Program{ASSETS, [](const Settings& settings) { return startGame(settings); }}.run(count, words);
}
