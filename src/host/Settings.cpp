#include "host/Settings.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string_view>

#include "foundation/Log.h"

namespace {

using Take = bool (*)(Settings&, const std::string& value);  // false: no such value

template <std::string Settings::*Field>
bool text(Settings& s, const std::string& value) {
    s.*Field = value;
    return true;
}

template <bool Settings::*Field>
bool flag(Settings& s, const std::string& value) {
    s.*Field = value != "no";
    return value.empty() || value == "yes" || value == "no";
}

bool size(Settings& s, const std::string& value) {
    char rest = 0;
    return std::sscanf(value.c_str(), "%dx%d%c", &s.width, &s.height, &rest) == 2 && s.width > 0 && s.height > 0;
}

const struct Setting {
    const char *name, *value, *help;
    Take take;
    bool inFile = true;
} kSettings[] = {
    {"size", "WxH", "size of the window, 1136x640 unless said otherwise", size},
    {"silent", "", "no sound", flag<&Settings::silent>},
    {"data", "FOLDER", "where the game keeps what must last", text<&Settings::data>},
    {"gate", "URL", "play against this gate instead of the built-in server", text<&Settings::gate>},
    {"user", "ID", "user id that the login hands over", text<&Settings::user>},
    {"token", "TOKEN", "login token that goes with it", text<&Settings::token>},
    {"name", "NAME", "the player's name on the platform", text<&Settings::name>},
    {"channel", "WORD", "the channel that this client was handed out through", text<&Settings::channel>},
    {"extension-key", "WORD", "goes to the game server with the login", text<&Settings::extensionKey>},
    {"ask-agreement", "", "ask for the user agreement before the first game", flag<&Settings::askAgreement>},
    {"web", "URL", "host of the policy pages, if not the gate's", text<&Settings::web>},
    {"downloads", "URL", "where updates come from when the login server names no place", text<&Settings::downloads>},
    {"filing-site", "URL", "page behind the filing number of the start screen", text<&Settings::filingSite>},
    {"forum", "URL", "page behind the forum buttons", text<&Settings::forum>},
    {"filing-line", "TEXT", "publication and filing numbers on the start screen", text<&Settings::filingLine>},
    {"app-filing", "TEXT", "filing number of the app on the start screen", text<&Settings::appFiling>},
    {"publisher", "TEXT", "companies on the start screen", text<&Settings::publisher>},
    {"developer", "NAME", "named on the policy pages", text<&Settings::developer>},
    {"application", "NAME", "named on the policy pages", text<&Settings::application>},
    {"assets", "FOLDER", "pictures, texts and sounds, if not those that were built", text<&Settings::assets>},
    {"new-game", "", "begin a new world in the built-in server", flag<&Settings::newGame>, false},
    {"skip-guide", "", "new players of the built-in server begin after the first guide", flag<&Settings::skipGuide>, false},
    {"ask-real-name", "", "the built-in server wants to know every player's name and age", flag<&Settings::askRealName>},
    {"log", "", "show what the game and its built-in server say to each other", flag<&Settings::logTalk>, false},
    {"offscreen", "", "play without a display, as fast as the machine can", flag<&Settings::offscreen>, false},
    {"script", "FILE", "play a script (- reads standard input); src/engine/Script.h lists its commands",
     text<&Settings::script>, false},
};

const Setting* find(std::string_view name) {
    for (const Setting& setting : kSettings)
        if (setting.name == name) return &setting;
    return nullptr;
}

std::string userFolder(const char* variable, const char* fallback) {
    if (const char* folder = std::getenv(variable); folder && *folder) return std::string(folder) + "/railway/";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + fallback + "/railway/";
}

std::string trimmed(const std::string& s) {
    const size_t first = s.find_first_not_of(" \t\r"), last = s.find_last_not_of(" \t\r");
    return first == s.npos ? "" : s.substr(first, last - first + 1);
}

}  // namespace

std::string Settings::filePath() { return userFolder("XDG_CONFIG_HOME", "/.config") + "settings.conf"; }
std::string Settings::dataPath() { return userFolder("XDG_DATA_HOME", "/.local/share"); }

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
    std::ifstream in(path);
    if (!in) {
        std::error_code none;
        std::filesystem::create_directories(std::filesystem::path(path).parent_path(), none);
        std::ofstream out(path);
        out << "# Settings of the railway game. Take the # from a line to change it; ./play --help knows more.\n";
        for (const Setting& setting : kSettings)
            if (setting.inFile)
                out << "\n# " << setting.help << "\n#" << setting.name << " = " << (*setting.value ? setting.value : "yes")
                    << "\n";
        return;
    }
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        line = trimmed(line);
        if (line.empty() || line[0] == '#') continue;
        const size_t equals = line.find('=');
        const Setting* setting = find(trimmed(line.substr(0, equals)));
        if (!setting || !setting->inFile || equals == line.npos || !setting->take(*this, trimmed(line.substr(equals + 1))))
            log(path + ":" + std::to_string(number) + ": not understood, and passed over: " + line);
    }
}
