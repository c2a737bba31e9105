#include "server/Announcements.h"

#include "server/World.h"

namespace {
CGSystemAnnounceNotice noticeOf(Headline kind, const std::vector<std::string>& values) {
    static int lastId = 0;  // a client shows one id only so often
    CGSystemAnnounceNotice notice{.Annid = ++lastId,
                                  .SysAnnTypeID = static_cast<int>(kind),
                                  .Dailytimes = 1,
                                  .Enddt = now() + 5 * kMinuteMs};
    for (const std::string& value : values) notice.ParamList.push_back({value});
    return notice;
}
}  // namespace

void announce(World& world, Headline kind, const std::vector<std::string>& values) {
    const CGSystemAnnounceNotice notice = noticeOf(kind, values);
    for (Player* player : world.present()) player->push(notice);
}

void announceTo(Player& player, Headline kind, const std::vector<std::string>& values) {
    player.push(noticeOf(kind, values));
}
