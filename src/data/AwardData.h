// Awards that the player got, handed out one source at a time, with equal items added up.
#pragma once

#include <deque>
#include <map>
#include <vector>

#include "net/Messages.h"

class AwardData {
 public:
    void AddAgn(CGAwardGettedNotice notice) { notices_.push_back(std::move(notice)); }

    struct Group {
        int source;  // Func::GetAwardSourceName gives the title
        std::vector<CGAwardGettedListElement> items;
    };
    /// Prepares the next group; false when nothing is left to show.
    bool NextAgleVec();
    const Group& GetAgleVec() const { return current_; }
    bool isShowing() const { return !current_.items.empty(); }  // until the next one is asked for
    /// Takes the waiting items of one source for somebody else.
    std::vector<CGAwardGettedListElement> ShiftAgleVecBySource(int source);

 private:
    void SwitchAgle(const CGAwardGettedListElement& entry);

    std::deque<CGAwardGettedNotice> notices_;
    std::map<int, std::vector<CGAwardGettedListElement>> items_;  // by source
    Group current_{};
};
