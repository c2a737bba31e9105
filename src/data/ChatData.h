// The newest chat lines of each channel, and the lanes of the lines that fly over the screen.
// Sending, and speakers, are the hub's.
#pragma once

#include <deque>
#include <map>

#include "net/Messages.h"

class ChatData {
 public:
    enum Channel { TAG_WORLD, TAG_ALLI };
    static constexpr int kLines = 50;

    void onMsgChatNotice(const CGChatNotice& notice);
    void onMsgChatRecordNotice(const CGChatRecordNotice& notice);
    const std::deque<CGChatNotice>& getChatData(int channel) const;  // newest first
    void forget(int channel) { lines_.erase(channel); }

    /// The index of a line that starts to fly: counts from 0 since the screen was last empty.
    unsigned onBarrageStart();
    void onBarrageDel();

 private:
    std::map<int, std::deque<CGChatNotice>> lines_;
    unsigned barrageIndex_ = 0, barrageNum_ = 0;
};
