/*
 * Stores live and recorded lines by the same path, and numbers the lines in flight.
 */
#include "data/ChatData.h"

void ChatData::onMsgChatNotice(const CGChatNotice& notice) {
    std::deque<CGChatNotice>& lines = lines_[notice.Channel];
    lines.push_front(notice);
    if (lines.size() > kLines) lines.pop_back();
}

void ChatData::onMsgChatRecordNotice(const CGChatRecordNotice& notice) {
    // Each line goes to the front, so the last of a list ends up as the newest.
    for (const auto* list : {&notice.World, &notice.Alli})
        for (const CGChatRecordElement& line : *list)
            onMsgChatNotice({line.Sender, line.Channel, line.Content});
}

const std::deque<CGChatNotice>& ChatData::getChatData(int channel) const {
    // Static, because a reference to it is returned.
    static const std::deque<CGChatNotice> kNothing;
    const auto lines = lines_.find(channel);
    return lines == lines_.end() ? kNothing : lines->second;
}

unsigned ChatData::onBarrageStart() {
    ++barrageNum_;
    return barrageIndex_++;
}

void ChatData::onBarrageDel() {
    // Numbers restart only when the last line is gone: three starts give 0, 1 and 2, and after
    // three ends the next gets 0. An end without a start is ignored.
    if (barrageNum_ > 0 && --barrageNum_ == 0) barrageIndex_ = 0;
}
