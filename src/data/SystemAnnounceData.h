// The server's announcements: each is shown a number of times, at an interval, until its end.
#pragma once

#include <cstdint>
#include <map>
#include <queue>
#include <string>
#include <string_view>
#include <vector>

#include "net/Messages.h"

class SystemAnnounceData {
 public:
    void SetSan(const CGSystemAnnounceNotice& notice);
    void CheckSan(int64_t now);  // every frame; acts every ten seconds
    // The next text to show, or an empty one
    std::string ShiftInfo() { return general_.shift(); }
    std::string ShiftInfoSys() { return system_.shift(); }

    /// The template of a type with its parameters; empty for an unknown type.
    static std::string GetMsgInfo(int type, const std::vector<CGSysAnnParamListElement>& params);
    /// "agid:12" becomes what that award group gives.
    static std::string FixParam(const std::string& param);

 private:
    struct Announcement {
        std::string text;
        int shown = 0, times = 0;
        int64_t next = 0, interval = 0;
        double end = 0;
    };
    struct Strip {
        std::map<int, Announcement> announcements;
        std::queue<std::string> texts;
        void check(int64_t now);
        std::string shift();
    };
    Strip general_, system_;
    int64_t nextCheck_ = 0;
};
