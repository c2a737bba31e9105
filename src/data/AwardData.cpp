/*
 * Turns queued award notices into groups to show, one source at a time. A notice waits unopened
 * until no listed source has items left; then its entries are merged into the lists by source, and
 * the search starts again from the first source. The group found becomes the current one and stays
 * so until the next call. Items of a source that is not listed stay in the map, adding up over
 * several notices, until ShiftAgleVecBySource is called for that source.
 */
#include "data/AwardData.h"

#include <algorithm>
#include <utility>

#include "foundation/Constants.h"

namespace {

// The order in which the groups are shown; other sources are not.
constexpr int kSources[] = {AWARD_SOURCE_ALLIANCE,
                            AWARD_SOURCE_MISSION,
                            AWARD_SOURCE_LADDER_MATCH,
                            AWARD_SOURCE_TOPLIST,
                            AWARD_SOURCE_TRAIN_UPGRADE,
                            AWARD_SOURCE_LEVEL_UP,
                            AWARD_SOURCE_SHARE_STORY,
                            AWARD_SOURCE_INVITE_FRIEND,
                            AWARD_SOURCE_CELEBRATION,
                            AWARD_SOURCE_GOODS,
                            AWARD_SOURCE_SEVEN_DAYS,
                            AWARD_SOURCE_SYSTEM_SEND,
                            AWARD_SOURCE_ADD2_CLIENT,
                            AWARD_SOURCE_ADD2_LOTTERY,
                            AWARD_SOURCE_FREE_TOKEN,
                            AWARD_SOURCE_TLS_PLAYER_TOTAL,
                            AWARD_SOURCE_TLS_IN_STATION,
                            AWARD_SOURCE_GARAGE_VISIT,
                            AWARD_SOURCE_FAME_STORE,
                            AWARD_SOURCE_INVEST,
                            AWARD_SOURCE_MUSEUM,
                            AWARD_SOURCE_ALLIANCE_MATCH,
                            AWARD_SOURCE_STATION_FIGHT,
                            AWARD_SOURCE_ALLIANCE_STORE,
                            AWARD_SOURCE_ALLIANCE_DONATE,
                            AWARD_SOURCE_MONTH_CARD_AWARD,
                            AWARD_SOURCE_WEEK_CARD_AWARD,
                            AWARD_SOURCE_DAILYGEM,
                            AWARD_SOURCE_TOTALGEM,
                            AWARD_SOURCE_FIRSTRECHARGE,
                            AWARD_SOURCE_VIPWEEKAWARD,
                            AWARD_SOURCE_DAILYCITY,
                            AWARD_SOURCE_MONEYSCORE,
                            AWARD_SOURCE_TASK,
                            AWARD_SOURCE_FIGHTGROUP,
                            AWARD_SOURCE_FIGHTGROUP_SHOP,
                            AWARD_SOURCE_AllianceTask,
                            AWARD_SOURCE_DiscountShop,
                            AWARD_SOURCE_RechargeShop,
                            AWARD_SOURCE_AllianceGroupBuy,
                            AWARD_SOURCE_TaskAlliance,
                            AWARD_SOURCE_AllianceOvo,
                            AWARD_SOURCE_AllianceOvosingle,
                            AWARD_SOURCE_NaTaskBuild,
                            AWARD_SOURCE_NaSellMatchShop,
                            AWARD_SOURCE_NaSellMatchTls,
                            AWARD_SOURCE_SvGroupBuy};

// The best comes last.
int rank(const CGAwardGettedListElement& item) {
    // The sort is ascending, so parts (100) end up behind trains (90), and kinds without a case
    // (0) come first.
    switch (item.BagId) {
        case BagType_Exp:
            return 60;
        case BagType_Token:
            return 70;
        case BagType_Gold:
            return 80;
        case BagType_Train:
            return 90;
        case BagType_Part:
            return 100;
        default:
            return 0;
    }
}

}  // namespace

bool AwardData::NextAgleVec() {
    // Each round returns or uses up one notice, so the loop ends even when a notice is empty or
    // holds nothing but unlisted sources.
    for (;;) {
        for (const int source : kSources) {
            std::vector<CGAwardGettedListElement> items = ShiftAgleVecBySource(source);
            if (items.empty()) continue;
            current_ = {source, std::move(items)};
            return true;
        }
        // Reached only when no listed source has items, so what two notices bring from a listed
        // source is not added together.
        if (notices_.empty()) {
            // An empty current group is what makes isShowing false.
            current_ = {};
            return false;
        }
        // The entries are references into the front notice, so it may be popped only after all of
        // them are merged.
        for (const auto& entry : notices_.front().AwardGettedList) SwitchAgle(entry);
        notices_.pop_front();
    }
}

std::vector<CGAwardGettedListElement> AwardData::ShiftAgleVecBySource(int source) {
    // Leaves an empty list behind, so the same items are not handed out twice. A source that was
    // never seen gives an empty result.
    std::vector<CGAwardGettedListElement> items = std::exchange(items_[source], {});
    // Stable, so items of equal rank keep the order in which they arrived.
    std::ranges::stable_sort(items, {}, rank);
    return items;
}

void AwardData::SwitchAgle(const CGAwardGettedListElement& entry) {
    auto& items = items_[entry.Source];
    // Entries are equal when kind and type match; trains must match in Data0 too. Two equal
    // entries of 2 and 3 become one of 5, while trains that differ in Data0 stay apart.
    const auto same = std::ranges::find_if(items, [&](const CGAwardGettedListElement& item) {
        return item.BagId == entry.BagId && item.ItemTypeId == entry.ItemTypeId &&
               (item.BagId != BagType_Train || item.Data0 == entry.Data0);
    });
    if (same == items.end()) items.push_back(entry);
    else same->GetNumber += entry.GetNumber;
}
