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
        int source, srcExt;  // what Func::GetAwardSourceName wants for the title
        std::vector<CGAwardGettedListElement> items;
    };
    /// Prepares the next group; false when nothing is left to show.
    bool NextAgleVec();
    const Group& GetAgleVec() const { return current_; }
    /// Takes the waiting items of one source for somebody else.
    std::vector<CGAwardGettedListElement> ShiftAgleVecBySource(int source);

private:
    bool ParseAgn();
    void SwitchAgle(const CGAwardGettedListElement& entry);
    bool take(int source, Group& group);

    std::deque<CGAwardGettedNotice> notices_;
    std::map<int, std::vector<CGAwardGettedListElement>> items_;  // by source
    std::map<int, std::deque<int>> details_;                      // the sources' SrcExt values
    Group current_{};
};
