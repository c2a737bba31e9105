#include "host/Program.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>

#include "base/Log.h"
#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Script.h"

namespace {

int playScript(const std::string& file) {
    if (file == "-") return script::play(std::cin) ? 0 : 1;
    std::ifstream commands(file);
    if (commands) return script::play(commands) ? 0 : 1;
    log("There is no script " + file);
    return 1;
}

int play(const Settings& settings, const Program& program) {
    files::setWritablePath(settings.dataPath());
    files::addSearchPath(settings.assets.empty() ? program.assets : settings.assets);
    if (settings.silent || settings.offscreen) setenv("SDL_AUDIODRIVER", "dummy", 1);
    const WindowOptions window{"万里铁路 · Velmorandite", settings.width, settings.height, settings.offscreen,
                               !settings.ownSize};
    if (!director::openWindow(window) || !program.start(settings)) return 1;
    if (!settings.script.empty()) return playScript(settings.script);
    if (settings.offscreen) log("Playing unseen until Ctrl-C; --script FILE says what to do.");
    director::run();
    return 0;
}

}  // namespace

int Program::run(int count, char** words) const {
    for (int i = 1; i < count; ++i) {
        if (std::string(words[i]) != "--help") continue;
        std::fputs(Settings::help().c_str(), stdout);
        return 0;
    }
    Settings settings;
    settings.readFile(Settings::filePath());
    if (const char* problem = settings.readCommandLine(count, words)) {
        log(problem);
        return 2;
    }
    // A lost connection is an answer, not the end; so is a file that may not grow.
    for (const int signal : {SIGPIPE, SIGXFSZ}) std::signal(signal, SIG_IGN);
    director::resetScene();  // what a phone's app said after an earlier game's end isn't for this one
    const int result = play(settings, *this);
    http::shutDown();
    director::resetScene();
    audio::shutDown();
    director::closeWindow();
    return result;
}
