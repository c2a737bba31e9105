// The desktop's side of the platform: a login from the settings, payments that only ask, the system's browser
// and clipboard. It remembers what a phone's platform would: the agreement, and who has shown a real name.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "host/Settings.h"

/// A question over everything else; a tap on an answer closes it, unless that `stays`.
struct HostQuestion {
    std::string text;
    struct Answer {
        std::string text;
        std::function<void()> chosen;
        bool stays = false;
    };
    std::vector<Answer> answers;
};

bool openInBrowser(const std::string& url);  // web pages only

/// `ask` shows a box; the shell knows how.
void useDesktopHost(const Settings& settings, std::function<void(const HostQuestion&)> ask);
