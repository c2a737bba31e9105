// What a player waits for: from the program's start to the start button, and from there to the game server's
// first question, each at most a second. Frames come as they do on a screen; every round is a process of its
// own.
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "apps/desktop/BuiltInServer.h"
#include "base/Clock.h"
#include "bench/Targets.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Script.h"
#include "shell/Start.h"

namespace {

using RealClock = std::chrono::steady_clock;

void until(const char* text) {
    for (auto next = RealClock::now(); script::tree().find(text) == std::string::npos;
         std::this_thread::sleep_until(next)) {
        next += std::chrono::milliseconds(30);
        director::step(0.03f);
    }
}

/// The two waits.
std::pair<double, double> play() {
    const auto begin = RealClock::now();
    const std::string folder =
        std::filesystem::temp_directory_path() / ("bench_shell_" + std::to_string(getpid()));
    files::setWritablePath(folder);
    files::addSearchPath(ASSETS);
    director::openWindow({.title = "bench", .offscreen = true});
    Clock::setReal();
    startGame({.silent = true, .newGame = true}, startBuiltInServer);
    until("lan1.png");
    const auto pressed = RealClock::now();
    director::touchBegan(0, {SCR_W2, 75});
    director::touchEnded(0, {SCR_W2, 75});
    until("京津冀");  // where does the new player want to begin?
    const std::chrono::duration<double> start = pressed - begin, connect = RealClock::now() - pressed;
    std::filesystem::remove_all(folder);
    return {start.count(), connect.count()};
}

}  // namespace

int main(int count, char** words) {
    if (!knows(count, words, std::vector<std::string>{})) return 1;
    std::vector<double> starts, connects;
    for (int round = 0; round < 5; ++round) {
        int ends[2];
        if (pipe(ends) != 0) return 1;
        std::pair<double, double> seconds;
        if (fork() == 0) {
            seconds = play();
            _exit(write(ends[1], &seconds, sizeof seconds) != sizeof seconds);
        }
        close(ends[1]);
        const bool done = read(ends[0], &seconds, sizeof seconds) == sizeof seconds;
        close(ends[0]);
        wait(nullptr);
        if (!done) return std::puts("MISSED: the game did not get there"), 1;
        starts.push_back(seconds.first);
        connects.push_back(seconds.second);
    }
    judge("from the program's start to the start button", at(0.5, starts), "s", 1);
    judge("from there to the game server's first question", at(0.5, connects), "s", 1);
    return missed;
}
