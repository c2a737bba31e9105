// Gifts for coming back: the seven days' sign-in, and the month and week cards.
#include <algorithm>

#include "foundation/Clock.h"
#include "server/Platforms.h"
#include "server/Rules.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kDays = 7;
constexpr int kMakeUpGems = 28;

double now() { return static_cast<double>(Clock::wallMs()); }

/// Rounds follow each other; a day that was missed can be made up until the round ends.
CGSevenDaysNotice signIn(Player& player) {
    auto& mine = player.my<PlayerWelfare>();
    const int day = today(now());
    if (!mine.Round || day >= mine.FirstDay + kDays) {
        mine.Round = StaticMgr::GetSevenDaysVec(mine.Round + 1) ? mine.Round + 1 : 1;
        mine.FirstDay = day;
        mine.Signed = 0;
    }
    const int current = day - mine.FirstDay + 1;
    return {.Round = mine.Round,
            .CurDay = current,
            .SignNum = mine.Signed,
            .NotSignNum = std::max(current - mine.Signed - (mine.SignedDay == day ? 0 : 1), 0)};
}

void sign(Player& player, bool missed) {
    const CGSevenDaysNotice state = signIn(player);
    auto& mine = player.my<PlayerWelfare>();
    if (missed ? !state.NotSignNum || player.pay({.gems = kMakeUpGems}) : mine.SignedDay == today(now()))
        return;
    if (!missed) mine.SignedDay = today(now());
    ++mine.Signed;
    const auto& days = StaticMgr::GetSevenDaysVec(mine.Round)->m_vec;
    const auto row = std::ranges::find_if(days, [&](const auto* row) { return row->i(1) == mine.Signed; });
    if (row != days.end()) player.award((*row)->i(2), AWARD_SOURCE_SEVEN_DAYS);
}

void pushCards(Player& player) {
    const auto& mine = player.my<PlayerWelfare>();
    player.push(CGMonthAndWeekCardNotice{.EndTm = mine.MonthEndTm,
                                         .GetTm = mine.MonthNextTm,
                                         .WEndTm = mine.WeekEndTm,
                                         .WGetTm = mine.WeekNextTm});
}

/// Once a day, as long as the card lasts.
void takeCardAward(Player& player, double end, double& next, int group, int source) {
    if (end <= now() || next > now()) return;
    next = startOfDay(today(now()) + 1);
    player.award(group, source);
}
}  // namespace

void addWelfareRules(Rules& rules) {
    rules.on<CGSevenDaysReq>([](Player& player, const CGSevenDaysReq&) { player.push(signIn(player)); });
    rules.on<CGSevenDaysGetAwardReq>([](Player& player, const CGSevenDaysGetAwardReq& request) {
        sign(player, request.Type != 0);
        player.push(signIn(player));
    });
    rules.on<CGMonthAndWeekCardReq>([](Player& player, const CGMonthAndWeekCardReq&) { pushCards(player); });
    rules.on<CGGetMonthCardAwardReq>([](Player& player, const CGGetMonthCardAwardReq& request) {
        constexpr int kMonthAward = 3, kWeekAward = 4;
        auto& mine = player.my<PlayerWelfare>();
        if (request.Type) {
            takeCardAward(player, mine.WeekEndTm, mine.WeekNextTm, kWeekAward, AWARD_SOURCE_WEEK_CARD_AWARD);
        } else {
            takeCardAward(player, mine.MonthEndTm, mine.MonthNextTm, kMonthAward,
                          AWARD_SOURCE_MONTH_CARD_AWARD);
        }
        pushCards(player);
    });
}
