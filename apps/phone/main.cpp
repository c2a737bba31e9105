// Where the phone's app enters the game. Its settings name the gate.
#include <SDL_main.h>

#include <cstdlib>
#include <filesystem>

#include "engine/Files.h"
#include "host/Program.h"
#include "shell/Start.h"

/// Phones have fonts, often in one weight only, but no settings of fontconfig that would name them.
static void findFonts() {
    // Fontconfig lists them once for each date of their folder, which an update of the phone doesn't change.
    size_t fingerprint = 0;
    std::error_code none;
    for (const auto& font : std::filesystem::directory_iterator("/system/fonts", none))
        fingerprint += hash_value(font.path()) + font.file_size(none);
    const std::string list = files::writablePath() + "fonts/" + std::to_string(fingerprint);
    const std::string settings = files::writablePath() + "fonts.conf";
    files::writeWhole(settings, R"(<fontconfig>
  <include ignore_missing="yes">/etc/fonts/fonts.conf</include>
  <dir>/system/fonts</dir>
  <cachedir>)" + list + R"(</cachedir>
  <match target="font">
    <test name="weight" compare="less_eq"><const>medium</const></test>
    <test name="weight" compare="more_eq" target="pattern"><const>semibold</const></test>
    <edit name="embolden"><bool>true</bool></edit>
  </match>
</fontconfig>
)");
    setenv("FONTCONFIG_FILE", settings.c_str(), 0);
}

int main(int count, char** words) {
    const auto start = [](const Settings& settings) {
        findFonts();
        return startGame(settings);
    };
    return Program{ASSETS, start}.run(count, words);
}
