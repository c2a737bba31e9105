#include "server/Announcements.h"

#include "server/World.h"

namespace {
CGSystemAnnounceNotice noticeOf(Headline kind, const std::vector<std::string>& values) {
    // A client shows one id only so often, also when this news comes from before the server's last start.
    static int lastId = static_cast<int>(now() / kMinuteMs);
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
    CGSystemAnnounceNotice notice = noticeOf(kind, values);
    notice.Enddt = NeverExpiredDt;
    player.tell(notice);
}
