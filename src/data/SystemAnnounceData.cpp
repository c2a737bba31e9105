/*
 * Keeps announcements in two strips, one for a single system type and one for the rest, and queues
 * their texts when they fall due. A notice stores the schedule and builds the text once, filling
 * the template of its type with parameters, some of which stand for awards. The periodic check
 * then pushes copies of that text into the queue of the strip, from which shift takes them one at
 * a time.
 */
#include "data/SystemAnnounceData.h"

#include <cctype>
#include <cstdlib>
#include <utility>

#include "foundation/Constants.h"
#include "foundation/OneLine.h"
#include "staticdata/StaticMgr.h"
#include "text/SystemAnnounceData.h"

namespace text = texts::SystemAnnounceData;

namespace {

constexpr int kSystemType = 200;
constexpr int64_t kCheckEvery = 10000, kMinute = 60000;
constexpr std::string_view kAwardGroup = "agid:";

std::string awardText(const StaticAwardBean& award) {
    const std::string least = award.amount, most = award.mostAmount;
    // Compared as numbers, not as text: 5 and 10 give a range, 5 and 5 just the 5.
    const bool range = BigNum(least) < BigNum(most);
    const std::string amount = range ? text::period(least, most) : least;
    const auto named = [&](const auto* row) { return (row ? row->name : "") + "×" + amount; };
    switch (award.itemType) {
        case BagType_Train:
            return named(StaticMgr::GetTrain(award.item));
        case BagType_Part:
            return named(StaticMgr::GetPart(award.item));
        case BagType_Token:
            return text::tokens(amount);
        case BagType_Exp:
            return text::experience(amount);
        case BagType_Gold:
            return text::gold(amount);
        case BagType_Crystal0:
            return text::crystals(amount);
        case BagType_Gem:
            return text::gems(amount);
        case BagType_MoneyScore:
            return text::spendingScore(amount);
        default:
            return "";
    }
}

}  // namespace

std::string SystemAnnounceData::FixParam(const std::string& param) {
    if (!param.starts_with(kAwardGroup)) return param;
    // "agid:12" asks for group 12. Only its first award is described, and an empty group leaves
    // the parameter as it came.
    const auto* awards = StaticMgr::GetAwardVecByGroupId(std::atoi(param.c_str() + kAwardGroup.size()));
    return awards->m_vec.empty() ? param : awardText(*awards->m_vec.front());
}

std::string SystemAnnounceData::GetMsgInfo(int type, const std::vector<CGSysAnnParamListElement>& params) {
    const StaticSystemAnnounceBean* row = StaticMgr::GetSysAnn(type);
    const std::string text = row ? row->text : "";
    std::string out;
    // One pass: what a parameter says is never read as a template again.
    for (size_t at = 0; at < text.size();) {
        char* end = nullptr;
        // The digit test keeps out signs and spaces, which strtoul would accept. A brace at the
        // very end meets the string's terminator, which is no digit.
        const bool number = text[at] == '{' && std::isdigit(static_cast<unsigned char>(text[at + 1]));
        const unsigned long i = number ? std::strtoul(&text[at + 1], &end, 10) : 0;
        // With one parameter, "{0} got {1}" fills the first place and keeps "{1}" as written. end
        // is set only when number holds, so that test must come first.
        if (number && *end == '}' && i < params.size()) {
            out += FixParam(params[i].Param);
            at = end + 1 - text.data();
        } else {
            out += text[at++];
        }
    }
    return out;
}

void SystemAnnounceData::SetSan(const CGSystemAnnounceNotice& notice) {
    Strip& strip = notice.SysAnnTypeID == kSystemType ? system_ : general_;
    Announcement& announcement = strip.announcements[notice.Annid];  // a known one goes on counting
    announcement.times = notice.Dailytimes;
    // Minutes become milliseconds, the unit of the clock: 5 gives 300000.
    announcement.interval = notice.Interval * kMinute;
    announcement.end = notice.Enddt;
    if (!StaticMgr::GetSysAnn(notice.SysAnnTypeID)) return;
    announcement.text = GetMsgInfo(notice.SysAnnTypeID, notice.ParamList);
    makeOneLine(announcement.text);
}

void SystemAnnounceData::CheckSan(int64_t now) {
    // Both strips share this limit, so a due text can wait some ten seconds more.
    if (nextCheck_ >= now) return;
    nextCheck_ = now + kCheckEvery;
    general_.check(now);
    system_.check(now);
}

void SystemAnnounceData::Strip::check(int64_t now) {
    for (auto& [id, a] : announcements) {
        if (a.shown >= a.times || a.end <= static_cast<double>(now) || a.next >= now) continue;
        ++a.shown;
        // Counted from this check and not from the planned time, so a long pause brings one
        // showing, not a burst of missed ones.
        a.next = now + a.interval;
        texts.push(a.text);
    }
}

std::string SystemAnnounceData::Strip::shift() {
    if (texts.empty()) return "";
    // The text must be moved out before pop destroys the front element.
    std::string text = std::move(texts.front());
    texts.pop();
    return text;
}
