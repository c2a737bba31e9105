// Gifts for coming back: the seven days' sign-in, and the month and week cards. Gift packs, and the first
// recharge.
#include "server/Welfare.h"

#include <algorithm>

#include "server/Platforms.h"
#include "server/Rules.h"
#include "server/Tally.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kDays = 7;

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
    if (missed ? !state.NotSignNum || player.pay({.gems = Func::kMissedDayGems})
               : mine.SignedDay == today(now()))
        return;
    if (!missed) mine.SignedDay = today(now());
    ++mine.Signed;
    const auto& days = StaticMgr::GetSevenDaysVec(mine.Round)->m_vec;
    const auto row = std::ranges::find_if(days, [&](const auto* row) { return row->day == mine.Signed; });
    if (row != days.end()) player.award((*row)->award, AWARD_SOURCE_SEVEN_DAYS);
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
/// A card that still runs becomes longer.
struct Card {
    int commodity, days;
    double PlayerWelfare::* end;
};
constexpr Card kCards[] = {{250, 30, &PlayerWelfare::MonthEndTm}, {251, 7, &PlayerWelfare::WeekEndTm}};

/// Each is sold once, or once in its season: the player's config tells the client.
struct Pack {
    int commodity;
    int CGUserConfigNotice::* bought;
    int bit;
    const Cycle* season = nullptr;
    int PlayerPacks::* day = nullptr;
};
constexpr Pack kPacks[] = {
    {180, &CGUserConfigNotice::Cfg0, 1},
    {181, &CGUserConfigNotice::Cfg1, 1},
    {324, &CGUserConfigNotice::Cfg2, 1, &calendar::springPack, &PlayerPacks::SpringDay},
    {325, &CGUserConfigNotice::Cfg2, 2, &calendar::summerPack, &PlayerPacks::SummerDay},
    {326, &CGUserConfigNotice::Cfg2, 4, &calendar::winterPack, &PlayerPacks::WinterDay},
};

/// A pack out of season counts as bought: the client opens the gift shop at every login while one isn't.
void offerPacks(Player& player) {
    auto& config = player.my<PlayerProfile>().Config;
    const int before = std::exchange(config.Cfg2, 0);
    for (const Pack& pack : kPacks) {
        if (!pack.season) continue;
        const bool bought =
            pack.season->number(player.peek<PlayerPacks>().*pack.day) == pack.season->number();
        if (bought || !pack.season->isOpen()) config.Cfg2 |= pack.bit;
    }
    if (config.Cfg2 != before) player.push(config);
}
}  // namespace

int rechargedSince(Player& player, double time) {
    int gems = 0;
    for (const CGPeluOrderListElement& order : player.my<PlayerOrders>().List) {
        const StaticCommodityBean* row = StaticMgr::GetCommodity(order.Coid);
        if (row && order.Status == PELU_ORDER_SHOWTAG_DISPATCHED && order.Added >= time) gems += row->amount;
    }
    return time > 0 ? gems : std::max(gems, tallyOfAllTime(player).Recharged);  // old orders are forgotten
}

CGTotalNumAndVipNotice recharges(Player& player) {
    const int all = rechargedSince(player, 0);
    int vip = 0;
    for (const StaticVipBean* level : StaticMgr::GetVipVec()->m_vec) {
        if (all > 0 && all >= level->total) vip = std::max(vip, level->level);
    }
    return {.TotalNum = static_cast<double>(all),
            .WeekNum = rechargedSince(player, startOfDay(firstDayOfWeek())),
            .VipLv = vip};
}

int checkPresent(Player& player, int commodity) {
    if (std::ranges::count(kCards, commodity, &Card::commodity)) return 0;
    const auto pack = std::ranges::find(kPacks, commodity, &Pack::commodity);
    if (pack == std::end(kPacks)) return Error::not_for_sale;
    if (pack->season && !pack->season->isOpen()) return Error::not_for_sale;
    return player.my<PlayerProfile>().Config.*pack->bought & pack->bit ? int{Error::done_already} : 0;
}

void givePresent(Player& player, const StaticCommodityBean& row) {
    if (const auto card = std::ranges::find(kCards, row.id, &Card::commodity); card != std::end(kCards)) {
        double& end = player.my<PlayerWelfare>().*card->end;
        end = std::max(end, now()) + static_cast<double>(card->days * ONE_DAY);
        return pushCards(player);
    }
    auto& config = player.my<PlayerProfile>().Config;
    const auto pack = std::ranges::find(kPacks, row.id, &Pack::commodity);
    config.*pack->bought |= pack->bit;
    if (pack->day) player.my<PlayerPacks>().*pack->day = today();
    player.award(row.award, AWARD_SOURCE_RechargeShop);
    player.push(config);
}

void giveForRecharge(Player& player) {
    constexpr int kFirstRecharge = 5;
    const auto delivered = std::ranges::count(
        player.my<PlayerOrders>().List, int{PELU_ORDER_SHOWTAG_DISPATCHED}, &CGPeluOrderListElement::Status);
    if (delivered == 1) player.award(kFirstRecharge, AWARD_SOURCE_FIRSTRECHARGE);
    player.push(recharges(player));
}

void addWelfareRules(Rules& rules) {
    rules.daily(offerPacks);
    rules.on<CGTotalNumAndVipReq>(
        [](Player& player, const CGTotalNumAndVipReq&) { player.push(recharges(player)); });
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
