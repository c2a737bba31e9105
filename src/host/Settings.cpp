#include "host/Settings.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string_view>
#include <variant>

#include "base/Log.h"
#include "engine/Files.h"

namespace {

/// What a setting's text becomes; the window's size has two fields.
using Field = std::variant<std::string Settings::*, bool Settings::*, std::monostate>;

const struct Setting {
    const char *name, *value, *help;
    Field field;
    bool inFile = true;

    /// False: no such value.
    bool take(Settings& to, const std::string& text) const {
        if (const auto* word = std::get_if<0>(&field)) return to.**word = text, true;
        if (const auto* flag = std::get_if<1>(&field)) {
            if (!text.empty() && text != "yes" && text != "no") return false;
            return to.**flag = text != "no", true;
        }
        int width = 0, height = 0;
        char rest = 0;
        if (std::sscanf(text.c_str(), "%dx%d%c", &width, &height, &rest) != 2 || width < 1 || height < 1)
            return false;
        return to.width = width, to.height = height, to.ownSize = true;
    }
    std::string read(const Settings& from) const {
        if (const auto* word = std::get_if<0>(&field)) return from.**word;
        if (const auto* flag = std::get_if<1>(&field)) return from.**flag ? "yes" : "no";
        return std::to_string(from.width) + "x" + std::to_string(from.height);
    }
} kSettings[] = {
    {"size", "WxH", "size of the window", std::monostate()},
    {"silent", "", "no sound", &Settings::silent},
    {"data", "FOLDER", "where the game keeps what must last", &Settings::data},
    {"gate", "URL", "play against this gate instead of the built-in server", &Settings::gate},
    {"user", "ID", "user id that the login hands over", &Settings::user},
    {"token", "TOKEN", "login token that goes with it", &Settings::token},
    {"name", "NAME", "the player's name on the platform", &Settings::name},
    {"channel", "WORD", "the channel that this client was handed out through", &Settings::channel},
    {"extension-key", "WORD", "goes to the game server with the login", &Settings::extensionKey},
    {"ask-agreement", "", "ask for the user agreement before the first game", &Settings::askAgreement},
    {"web", "URL", "host of the policy pages, if not the gate's", &Settings::web},
    {"downloads", "URL", "where updates come from when the login server names no place",
     &Settings::downloads},
    {"filing-site", "URL", "page behind the filing number of the start screen", &Settings::filingSite},
    {"forum", "URL", "page behind the forum buttons", &Settings::forum},
    {"filing-line", "TEXT", "publication and filing numbers on the start screen", &Settings::filingLine},
    {"app-filing", "TEXT", "filing number of the app on the start screen", &Settings::appFiling},
    {"publisher", "TEXT", "companies on the start screen", &Settings::publisher},
    {"developer", "NAME", "named on the policy pages", &Settings::developer},
    {"application", "NAME", "named on the policy pages", &Settings::application},
    {"assets", "FOLDER", "pictures, texts and sounds, if not those that were built", &Settings::assets},
    {"new-game", "", "begin a new world in the built-in server; the old one is kept beside it",
     &Settings::newGame, false},
    {"skip-guide", "", "new players of the built-in server begin after the first guide", &Settings::skipGuide,
     false},
    {"begin-as", "NAMES", "new players of the built-in server get these prepared starts, such as rich",
     &Settings::beginAs, false},
    {"date", "TIME", "begin at this time of the game's zone, such as 2027-01-06T12:00", &Settings::date,
     false},
    {"seed", "N", "the same residents and the same luck every time", &Settings::seed, false},
    {"ask-real-name", "", "the built-in server wants to know every player's name and age",
     &Settings::askRealName},
    {"log", "", "show what the game and its built-in server say to each other", &Settings::logTalk, false},
    {"offscreen", "", "play without a display, as fast as the machine can", &Settings::offscreen, false},
    {"script", "FILE", "play a script (- reads standard input); src/engine/Script.h lists its commands",
     &Settings::script, false},
};

const Setting* find(std::string_view name) {
    for (const Setting& setting : kSettings)
        if (setting.name == name) return &setting;
    return nullptr;
}

std::string userFolder(const char* variable, const char* fallback) {
    if (const char* folder = std::getenv(variable); folder && *folder)
        return std::string(folder) + "/railway/";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + fallback + "/railway/";
}

std::string trimmed(const std::string& s) {
    const size_t first = s.find_first_not_of(" \t\r"), last = s.find_last_not_of(" \t\r");
    return first == s.npos ? "" : s.substr(first, last - first + 1);
}

}  // namespace

std::string Settings::webHost() const {
    std::string host = web.empty() ? gate : web;
    // A gate without a scheme is asked by http.
    if (host.find("://") == host.npos) host = (web.empty() ? "http://" : "https://") + host;
    return host.substr(0, host.find('/', host.find("://") + 3));
}

std::string Settings::dataPath() const {
    std::string server = gate.substr(0, gate.find_last_not_of('/') + 1);  // one more / names no other
    std::ranges::replace(server, '/', '_');
    return data.empty() ? userFolder("XDG_DATA_HOME", "/.local/share") + server : data;
}

std::string Settings::filePath() { return userFolder("XDG_CONFIG_HOME", "/.config") + "settings.conf"; }

std::string Settings::help() {
    std::string out = "Usage: ./play [options]\n\n";
    for (const Setting& setting : kSettings) {
        std::string left = std::string("  --") + setting.name + " " + setting.value;
        left.resize(std::max<size_t>(left.size() + 1, 22), ' ');
        out += left + setting.help + "\n";
    }
    return out + "  --help              this text\n\nLasting settings stand in " + filePath() + "\n";
}

const char* Settings::readCommandLine(int count, char** words) {
    static std::string problem;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const Setting* setting = word.starts_with("--") ? find(word.substr(2)) : nullptr;
        if (!setting) return (problem = "There is no option " + word + "; --help lists them.").c_str();
        const bool takesValue = *setting->value;
        if (takesValue && i + 1 >= count) return (problem = word + " needs " + setting->value + ".").c_str();
        if (!setting->take(*this, takesValue ? words[++i] : ""))
            return (problem = word + " can't be " + words[i] + "; it needs " + setting->value + ".").c_str();
    }
    return nullptr;
}

void Settings::readFile(const std::string& path) {
    std::error_code none;
    if (!std::filesystem::exists(path, none) || std::filesystem::is_empty(path, none)) {
        std::ostringstream out;
        out << "# Settings of the railway game. Take the # from a line to change it; ./play --help knows "
               "more.\n";
        for (const Setting& setting : kSettings)
            if (setting.inFile)
                out << "\n# " << setting.help << " (" << (*setting.value ? setting.value : "yes or no")
                    << ")\n#" << setting.name << " = " << setting.read({}) << "\n";
        files::writeWhole(path, out.str());
        return;
    }
    std::ifstream in(path);
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        line = trimmed(line);
        if (line.empty() || line[0] == '#') continue;
        const size_t equals = line.find('=');
        const Setting* setting = find(trimmed(line.substr(0, equals)));
        if (!setting || !setting->inFile || equals == line.npos ||
            !setting->take(*this, trimmed(line.substr(equals + 1))))
            log(path + ":" + std::to_string(number) + ": not understood, and passed over: " + line);
    }
}
