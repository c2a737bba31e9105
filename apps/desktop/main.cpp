// The game on a desktop, with a server of its own for who plays alone.
#include "apps/desktop/BuiltInServer.h"
#include "host/Program.h"
#include "shell/Start.h"

int main(int count, char** words) {
    const auto start = [](const Settings& settings) { return startGame(settings, startBuiltInServer); };
    return Program{ASSETS, start}.run(count, words);
}
